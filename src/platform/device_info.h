#pragma once

#include <boost/describe.hpp>
#include <string>

#include "base/task.h"
#include "interfaces/localization.h"

namespace platform {

// The language of a locale such as "de_DE.UTF-8".
interfaces::SystemLanguage LanguageOfLocale(const std::string& locale);

enum class DeviceKind { Unknown, Handheld, Desktop };

struct ScreenMetrics {
  // In pixels.
  int Width = 0;
  int Height = 0;
  // Pixels per inch; 0 when unknown.
  float Dpi = 0;
  // Never 0: an unknown screen counts as an ordinary one.
  float GetDpi() const { return Dpi > 0 ? Dpi : 96; }
};

struct HardwareInfo {
  // In megabytes.
  int SystemMemorySize = 0;
  int GraphicsMemorySize = 0;
  // In megahertz.
  int ProcessorFrequency = 0;
  int ProcessorCount = 0;
  std::string ProcessorType;
  std::string GraphicsDeviceName;
  std::string GraphicsDeviceType;
  std::string GraphicsDeviceVersion;
  std::string RenderingThreadingMode;
  // The longest side of a texture in pixels.
  int MaxTextureSize = 0;
};
BOOST_DESCRIBE_STRUCT(HardwareInfo, (),
                      (SystemMemorySize, GraphicsMemorySize, ProcessorFrequency, ProcessorCount, ProcessorType,
                       GraphicsDeviceName, GraphicsDeviceType, GraphicsDeviceVersion, RenderingThreadingMode,
                       MaxTextureSize))

// What kind of device the app runs on.
class IDeviceInfo {
 public:
  virtual ~IDeviceInfo() = default;
  virtual DeviceKind GetKind() const = 0;
  virtual std::string GetDeviceModel() const = 0;
  virtual std::string GetOperatingSystem() const = 0;
  // Its English name: "German".
  virtual std::string GetSystemLanguage() const = 0;
  virtual ScreenMetrics GetScreen() const = 0;
  virtual HardwareInfo GetHardware() const = 0;
  // The id by which advertisers know the device; empty when the player keeps it to himself.
  virtual base::Task<std::string> RequestAdvertisingId() = 0;
};

// A desktop computer. It has no advertising id.
class LocalDeviceInfo final : public IDeviceInfo {
 public:
  DeviceKind GetKind() const override { return DeviceKind::Desktop; }
  std::string GetDeviceModel() const override;
  std::string GetOperatingSystem() const override;
  std::string GetSystemLanguage() const override;
  ScreenMetrics GetScreen() const override;
  HardwareInfo GetHardware() const override;
  base::Task<std::string> RequestAdvertisingId() override { return base::Task<std::string>::FromResult(""); }
};

}  // namespace platform
