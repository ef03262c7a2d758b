#include "engine/device.h"

#include <SDL_clipboard.h>
#include <SDL_misc.h>
#include <SDL_platform.h>
#include <SDL_video.h>

#include "base/log.h"

namespace engine {

std::string GetPlatformName() {
  return SDL_GetPlatform();
}

void CopyToClipboard(const std::string& text) {
  if (SDL_SetClipboardText(text.c_str()) != 0) base::LogWarning("No clipboard: {}", SDL_GetError());
}

void OpenLink(const std::string& url) {
  const bool isLink = url.starts_with("https://") || url.starts_with("mailto:");
  if (!isLink || SDL_OpenURL(url.c_str()) != 0) base::LogWarning("Can't open {}", url);
}

void KeepScreenOn(bool on) {
  if (on) {
    SDL_DisableScreenSaver();
  } else {
    SDL_EnableScreenSaver();
  }
}

}  // namespace engine
