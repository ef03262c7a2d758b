#pragma once

#include <boost/describe.hpp>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/task.h"
#include "foundation/message_bus.h"

namespace interfaces {

// The languages of devices. Their numbers are kept in the player's preferences and never change.
enum class SystemLanguage {
  Afrikaans,
  Arabic,
  Basque,
  Belarusian,
  Bulgarian,
  Catalan,
  Chinese,
  Czech,
  Danish,
  Dutch,
  English,
  Estonian,
  Faroese,
  Finnish,
  French,
  German,
  Greek,
  Hebrew,
  Hungarian,
  Icelandic,
  Indonesian,
  Italian,
  Japanese,
  Korean,
  Latvian,
  Lithuanian,
  Norwegian,
  Polish,
  Portuguese,
  Romanian,
  Russian,
  SerboCroatian,
  Slovak,
  Slovenian,
  Spanish,
  Swedish,
  Thai,
  Turkish,
  Ukrainian,
  Vietnamese,
  ChineseSimplified,
  ChineseTraditional,
  Hindi,
  Unknown
};
BOOST_DESCRIBE_ENUM(SystemLanguage, Afrikaans, Arabic, Basque, Belarusian, Bulgarian, Catalan, Chinese, Czech, Danish,
                    Dutch, English, Estonian, Faroese, Finnish, French, German, Greek, Hebrew, Hungarian, Icelandic,
                    Indonesian, Italian, Japanese, Korean, Latvian, Lithuanian, Norwegian, Polish, Portuguese, Romanian,
                    Russian, SerboCroatian, Slovak, Slovenian, Spanish, Swedish, Thai, Turkish, Ukrainian, Vietnamese,
                    ChineseSimplified, ChineseTraditional, Hindi, Unknown)

struct LocalizationMessages {
  // Published when the texts of the new language are loaded.
  struct LanguageChanged : foundation::IBusMessage {
    SystemLanguage CurrentLanguage = SystemLanguage::English;
  };
};

// The table of texts and its language.
class ILocalizationService {
 public:
  virtual ~ILocalizationService() = default;
  // Takes the language of the last run, else the device's, else the game's own.
  virtual base::Task<> Init() = 0;
  // None until the first table is loaded.
  virtual std::optional<SystemLanguage> CurrentLanguage() const = 0;
  virtual const std::vector<SystemLanguage>& AvailableLanguages() const = 0;
  virtual base::Task<> SwitchLanguage(SystemLanguage language) = 0;
  virtual bool HasKey(std::string_view key) const = 0;
  // Returns the key itself if it has no text. `plural` is the count that chooses the plural form.
  virtual std::string GetText(std::string_view key, int plural = 0) const = 0;
  virtual std::string GetText(std::string_view key, const std::vector<std::string>& parameters,
                              int plural = 0) const = 0;
};

}  // namespace interfaces
