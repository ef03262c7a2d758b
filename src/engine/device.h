#pragma once

#include <string>

namespace engine {

// What the device does for the app besides showing it.

// Such as "Linux", without its version.
std::string GetPlatformName();
void CopyToClipboard(const std::string& text);
void OpenLink(const std::string& url);
// While it is on, the screen does not go dark by itself.
void KeepScreenOn(bool on);

}  // namespace engine
