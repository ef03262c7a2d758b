#include "platform/device_info.h"

#include <SDL.h>
#include <charconv>
#include <fstream>
#include <map>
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
  using enum interfaces::SystemLanguage;
  static const std::map<std::string, interfaces::SystemLanguage> languages{
      {"af", Afrikaans}, {"ar", Arabic},     {"be", Belarusian}, {"bg", Bulgarian},     {"bs", SerboCroatian},
      {"ca", Catalan},   {"cs", Czech},      {"da", Danish},     {"de", German},        {"el", Greek},
      {"en", English},   {"es", Spanish},    {"et", Estonian},   {"eu", Basque},        {"fi", Finnish},
      {"fo", Faroese},   {"fr", French},     {"he", Hebrew},     {"hi", Hindi},         {"hr", SerboCroatian},
      {"hu", Hungarian}, {"id", Indonesian}, {"is", Icelandic},  {"it", Italian},       {"ja", Japanese},
      {"ko", Korean},    {"lt", Lithuanian}, {"lv", Latvian},    {"nb", Norwegian},     {"nl", Dutch},
      {"nn", Norwegian}, {"no", Norwegian},  {"pl", Polish},     {"pt", Portuguese},    {"ro", Romanian},
      {"ru", Russian},   {"sk", Slovak},     {"sl", Slovenian},  {"sr", SerboCroatian}, {"sv", Swedish},
      {"th", Thai},      {"tr", Turkish},    {"uk", Ukrainian},  {"vi", Vietnamese},    {"zh", Chinese}};
  const auto found = languages.find(locale.substr(0, locale.find_first_of("_.@")));
  return found == languages.end() ? Unknown : found->second;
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
