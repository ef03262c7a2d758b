#pragma once

#include <algorithm>
#include <string_view>

#include "shared/design/profile.h"

namespace shared {

// How many rewarded videos a player has watched recently. A video exactly as old as the span no longer counts.
struct VideoAdsHelper {
  using Log = std::vector<VideoWatchInfo>;

  static constexpr int MaxAdsViewsTotalPer24H = 8;

  static int AmountInTimeSpan(const Log& log, base::TimePoint now, base::Duration span) {
    return static_cast<int>(RemoveOlderThanEntries(log, now, span).size());
  }
  static int AmountInTimeSpanByVideo(std::string_view videoId, const Log& log, base::TimePoint now,
                                     base::Duration span) {
    const Log recent = RemoveOlderThanEntries(log, now, span);
    return static_cast<int>(
        std::count_if(recent.begin(), recent.end(), [&](const auto& entry) { return entry.VideoId == videoId; }));
  }
  static Log RemoveOlderThanEntries(Log log, base::TimePoint now, base::Duration spanToKeep) {
    std::erase_if(log, [&](const VideoWatchInfo& entry) { return now - entry.Timestamp >= spanToKeep; });
    return log;
  }
};

}  // namespace shared
