#pragma once

#include <string>

namespace engine {

// What the device does for the app beside showing it.

// Such as "Linux", whichever version of it.
std::string GetPlatformName();
void CopyToClipboard(const std::string& text);
void OpenLink(const std::string& url);
// While it is on, the screen does not go dark by itself.
void KeepScreenOn(bool on);

}  // namespace engine
