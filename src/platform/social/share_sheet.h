#pragma once

#include <boost/describe/enum.hpp>
#include <functional>
#include <string>

namespace platform {

enum class ShareResult { Unknown, Shared, NotShared };
BOOST_DESCRIBE_ENUM(ShareResult, Unknown, Shared, NotShared)

// The device's own list of apps that a text can be handed to.
class IShareSheet {
 public:
  virtual ~IShareSheet() = default;
  // Calls back when the player has chosen. `target` names the app that he chose; empty where the device doesn't tell.
  virtual void Share(const std::string& subject, const std::string& text, const std::string& url,
                     std::function<void(ShareResult result, const std::string& target)> onResult) = 0;
};

}  // namespace platform
