#include "service/deeds.h"

#include <algorithm>
#include <boost/json/serialize.hpp>

namespace service {
namespace {

using shared::MissionsExtensions;
using shared::MissionsTaskProgress;

std::string TextOf(const boost::json::value& value) {
  const auto* text = value.if_string();
  return text ? std::string(*text) : boost::json::serialize(value);
}

// The deed has to meet every parameter of the task.
bool Fits(const MissionsTaskProgress& task, const Deed& deed) {
  const auto fits = [&](const auto& parameter) {
    const auto& [key, wanted] = parameter;
    if (const auto amount = deed.amounts.find(key); amount != deed.amounts.end())
      return MissionsExtensions::GetMissionParameter<int>(task, key) <= amount->second;
    const auto fact = deed.facts.find(key);
    return fact != deed.facts.end() && fact->second == TextOf(wanted);
  };
  return task.MissionType == deed.type &&
         std::all_of(task.MissionParameters.begin(), task.MissionParameters.end(), fits);
}

}  // namespace

void CountDeeds(shared::MissionsSeasonProgress& season, const std::vector<Deed>& deeds) {
  for (const Deed& deed : deeds) {
    for (MissionsTaskProgress& task : season.DailyTasks) {
      if (MissionsExtensions::IsCompleted(task) || !Fits(task, deed)) continue;
      if (deed.isFailure)
        task.ObjectiveCounter = 0;
      else
        MissionsExtensions::CountToObjective(task, deed.count);
    }
  }
}

}  // namespace service
