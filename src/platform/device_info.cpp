#include "platform/device_info.h"

#include <SDL.h>
#include <algorithm>
#include <array>
#include <charconv>
#include <fstream>
#include <sys/utsname.h>

#include "base/file.h"
#include "base/identity.h"
#include "base/record.h"

namespace platform {
namespace {

// The value of a line such as "model name : ..." or NAME="...".
std::string FindValue(const char* file, std::string_view key, char separator) {
  std::ifstream lines(file);
  for (std::string line; std::getline(lines, line);) {
    const auto place = line.find(separator);
    if (place == std::string::npos || !line.starts_with(key)) continue;
    const auto start = line.find_first_not_of(" \t\"", place + 1);
    if (start == std::string::npos) return "";
    return line.substr(start, line.find_last_not_of(" \t\"") - start + 1);
  }
  return "";
}

}  // namespace

interfaces::SystemLanguage LanguageOfLocale(const std::string& locale) {
  using interfaces::SystemLanguage;
  // In the order of SystemLanguage.
  static constexpr std::array<std::string_view, 40> codes{"af", "ar", "eu", "be", "bg", "ca", "zh", "cs", "da", "nl",
                                                          "en", "et", "fo", "fi", "fr", "de", "el", "he", "hu", "is",
                                                          "id", "it", "ja", "ko", "lv", "lt", "nb", "pl", "pt", "ro",
                                                          "ru", "sr", "sk", "sl", "es", "sv", "th", "tr", "uk", "vi"};
  const auto found = std::find(codes.begin(), codes.end(), locale.substr(0, locale.find_first_of("_.@")));
  return found == codes.end() ? SystemLanguage::Unknown : static_cast<SystemLanguage>(found - codes.begin());
}

std::string LocalDeviceInfo::GetDeviceModel() const {
  const std::string name = base::ReadFile("/sys/class/dmi/id/product_name").value_or("");
  const std::string model = name.substr(0, name.find('\n'));
  return model.empty() ? "Desktop" : model;
}

std::string LocalDeviceInfo::GetOperatingSystem() const {
  const std::string name = FindValue("/etc/os-release", "PRETTY_NAME", '=');
  utsname kernel{};
  uname(&kernel);
  return (name.empty() ? std::string(kernel.sysname) : name) + " " + kernel.release;
}

std::string LocalDeviceInfo::GetSystemLanguage() const {
  return base::NameOf(LanguageOfLocale(base::Environment::GetLocale()));
}

ScreenMetrics LocalDeviceInfo::GetScreen() const {
  SDL_DisplayMode mode{};
  ScreenMetrics screen;
  if (SDL_GetDesktopDisplayMode(0, &mode) == 0) {
    screen.Width = mode.w;
    screen.Height = mode.h;
  }
  float dpi = 0;
  if (SDL_GetDisplayDPI(0, &dpi, nullptr, nullptr) == 0) screen.Dpi = dpi;
  return screen;
}

HardwareInfo LocalDeviceInfo::GetHardware() const {
  HardwareInfo hardware;
  hardware.SystemMemorySize = SDL_GetSystemRAM();
  hardware.ProcessorCount = SDL_GetCPUCount();
  hardware.ProcessorType = FindValue("/proc/cpuinfo", "model name", ':');
  const std::string frequency = FindValue("/proc/cpuinfo", "cpu MHz", ':');
  std::from_chars(frequency.data(), frequency.data() + frequency.size(), hardware.ProcessorFrequency);
  SDL_RendererInfo renderer{};
  if (SDL_GetRenderDriverInfo(0, &renderer) == 0) hardware.GraphicsDeviceType = renderer.name;
  hardware.RenderingThreadingMode = "SingleThreaded";
  return hardware;
}

}  // namespace platform
