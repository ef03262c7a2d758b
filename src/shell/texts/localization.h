#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/container.h"
#include "engine/stage.h"
#include "engine/widgets/text.h"
#include "engine/widgets/text_source.h"
#include "foundation/message_bus.h"
#include "interfaces/localization.h"
#include "platform/local_preferences.h"
#include "shared/config/markets.h"

namespace shell {

struct LocalizationDefinition {
  interfaces::SystemLanguage Language;
  // A file of the text folder; empty where the language has no table yet.
  std::string AssetReference;
};

// The languages of a game.
struct LocalizationCatalog {
  interfaces::SystemLanguage DefaultLanguage = interfaces::SystemLanguage::English;
  std::vector<LocalizationDefinition> Definitions{{interfaces::SystemLanguage::German, "de.json"},
                                                  {interfaces::SystemLanguage::English, "en.json"}};
};

// The language that the player chose, else the device's; the default when that has no texts.
interfaces::SystemLanguage GetStartLanguage(const platform::ILocalPreferences& preferences,
                                            interfaces::SystemLanguage deviceLanguage,
                                            const LocalizationCatalog& catalog = {});

// The suffix for card pictures with the letters of a language, such as "+english". Cards are drawn with German letters,
// which need none.
std::string GetCardLetters(interfaces::SystemLanguage language);

// Loads the texts of a language, and announces when the language changes.
class LocalizationService final : public interfaces::ILocalizationService,
                                  public engine::TextSource,
                                  public base::Owner {
 public:
  static constexpr const char* SelectedSystemLanguagePrefsKey = "LocalizationService_CurrentLocale";

  // A game may have texts of its own for some keys, in the sub-folder with its name.
  LocalizationService(std::filesystem::path textFolder, interfaces::SystemLanguage systemLanguage,
                      std::string gameFolder = {})
      : folder(std::move(textFolder)), game(std::move(gameFolder)), deviceLanguage(systemLanguage) {}

  void Initialize() { stage->SetTextSource(this); }
  void Dispose() { stage->SetTextSource(nullptr); }

  base::Task<> Init() override;
  std::optional<interfaces::SystemLanguage> CurrentLanguage() const override { return currentLanguage; }
  const std::vector<interfaces::SystemLanguage>& AvailableLanguages() const override { return availableLanguages; }
  base::Task<> SwitchLanguage(interfaces::SystemLanguage language) override;
  bool HasKey(std::string_view key) const override { return !key.empty() && data.find(key) != data.end(); }
  std::string GetText(std::string_view key, int plural) const override { return Find(key, plural).first; }
  std::string GetText(std::string_view key, const std::vector<std::string>& parameters, int plural) const override;

  std::string Get(std::string_view key) const override { return GetText(key, 0); }
  int GetRevision() const override { return revision; }

 private:
  // The text, and whether it may contain placeholders.
  std::pair<std::string, bool> Find(std::string_view key, int plural) const;

  std::filesystem::path folder;
  std::string game;
  interfaces::SystemLanguage deviceLanguage;
  shared::LanguageTable data;
  std::optional<interfaces::SystemLanguage> currentLanguage;
  std::vector<interfaces::SystemLanguage> availableLanguages;
  int revision = 0;

  base::Inject<engine::Stage> stage;
  base::Inject<LocalizationCatalog> localizationCatalog;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<platform::ILocalPreferences> preferences;
};

// Which plural form a count takes in a language.
int GetPluralForm(interfaces::SystemLanguage language, int count);

// Where screens and services get their texts.
class L10N final {
 public:
  bool HasKey(std::string_view key) const { return localizationService->HasKey(key); }
  bool HasKeyWithContent(std::string_view key) const {
    return HasKey(key) && !localizationService->GetText(key).empty();
  }
  std::string GetText(std::string_view key, int plural = 0) const;
  std::string GetText(std::string_view key, const std::vector<std::string>& parameters, int plural = 0) const;

  // The text stays bound to its key and follows the language.
  void SetText(engine::Text* text, const std::string& key, int plural = 0) const;
  void SetText(engine::Text* text, const std::string& key, std::vector<std::string> parameters, int plural = 0) const;

 private:
  base::Inject<interfaces::ILocalizationService> localizationService;
};

}  // namespace shell
