#include "platform/device_info.h"

#include <SDL.h>
#include <array>
#include <charconv>
#include <fstream>
#include <sys/utsname.h>
#include <utility>

#include "base/file.h"
#include "base/identity.h"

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
  static constexpr std::array<std::pair<std::string_view, const char*>, 6> names{
      {{"de", "German"}, {"en", "English"}, {"fr", "French"}, {"it", "Italian"}, {"pl", "Polish"}, {"es", "Spanish"}}};
  const std::string locale = base::Environment::GetLocale();
  for (const auto& [code, name] : names)
    if (locale.starts_with(code)) return name;
  return "English";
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
