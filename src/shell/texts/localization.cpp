#include "shell/texts/localization.h"

#include <algorithm>

#include "base/collections.h"
#include "base/json_file.h"
#include "base/log.h"
#include "base/record.h"
#include "shell/texts/text_format.h"

namespace shell {
namespace {

using interfaces::SystemLanguage;

NumberStyle StyleOf(SystemLanguage language) {
  switch (language) {
    case SystemLanguage::English:
      return {",", "."};
    case SystemLanguage::Polish:
      return {"\u202F", ",", "%"};
    case SystemLanguage::French:
    case SystemLanguage::Russian:
      return {"\u202F", ",", " %"};
    default:
      return {".", ",", " %"};
  }
}

// The game's own texts go first, since merge() replaces nothing.
shared::LanguageTable ReadTables(const std::filesystem::path& folder, const std::string& game,
                                 const std::string& file) {
  using shared::LanguageTable;
  LanguageTable table;
  if (const auto own = folder / game / file; !game.empty() && std::filesystem::exists(own))
    table = base::ReadJsonFile<LanguageTable>(own);
  table.merge(base::ReadJsonFile<LanguageTable>(folder / file));
  return table;
}

}  // namespace

SystemLanguage GetStartLanguage(const platform::ILocalPreferences& preferences, SystemLanguage deviceLanguage,
                                const LocalizationCatalog& catalog) {
  const auto wanted = static_cast<SystemLanguage>(
      preferences.GetInt(LocalizationService::SelectedSystemLanguagePrefsKey, static_cast<int>(deviceLanguage)));
  const bool isThere = std::any_of(catalog.Definitions.begin(), catalog.Definitions.end(), [&](const auto& known) {
    return known.Language == wanted && !known.AssetReference.empty();
  });
  return isThere ? wanted : catalog.DefaultLanguage;
}

std::string GetCardLetters(SystemLanguage language) {
  if (language == SystemLanguage::German) return "";
  std::string name = base::NameOf(language);
  std::transform(name.begin(), name.end(), name.begin(), [](char letter) { return letter | 0x20; });
  return "+" + name;
}

int GetPluralForm(SystemLanguage language, int count) {
  if (language == SystemLanguage::English || language == SystemLanguage::German) return count > 1 ? 1 : 0;
  if (language != SystemLanguage::Russian) return 0;
  const int ones = count % 10;
  const int hundredth = count % 100;
  if (ones == 1 && hundredth != 11) return 0;
  return ones >= 2 && ones <= 4 && (hundredth < 10 || hundredth > 19) ? 1 : 2;
}

base::Task<> LocalizationService::Init() {
  availableLanguages.clear();
  for (const LocalizationDefinition& definition : localizationCatalog->Definitions) {
    if (!definition.AssetReference.empty()) availableLanguages.push_back(definition.Language);
  }
  co_await SwitchLanguage(GetStartLanguage(*preferences, deviceLanguage, *localizationCatalog));
}

base::Task<> LocalizationService::SwitchLanguage(SystemLanguage language) {
  if (currentLanguage == language) co_return;
  const auto* definition = base::FindBy(localizationCatalog->Definitions, &LocalizationDefinition::Language, language);
  if (!definition || definition->AssetReference.empty()) co_return;

  // Not in the background: it takes a few milliseconds, in which views would open without their texts.
  data = ReadTables(folder, game, definition->AssetReference);
  currentLanguage = language;
  SetNumberStyle(StyleOf(language));
  preferences->SetInt(SelectedSystemLanguagePrefsKey, static_cast<int>(language));
  try {
    preferences->Save();
  } catch (const std::exception&) {
    // Carries on: on a full disk the player needs the texts all the more.
    base::LogException(std::current_exception(), "The language isn't kept");
  }
  // Texts on the screen watch this number, and update themselves.
  ++revision;
  messageBus->Publish(interfaces::LocalizationMessages::LanguageChanged{{}, language});
}

std::pair<std::string, bool> LocalizationService::Find(std::string_view key, int plural) const {
  const auto found = data.find(key);
  if (key.empty() || found == data.end()) return {std::string{key}, !key.empty()};
  const std::vector<std::string>& forms = found->second;
  if (forms.empty()) return {"*" + std::string{key}, false};
  const int form = GetPluralForm(currentLanguage.value_or(SystemLanguage::Unknown), plural);
  return {forms[std::min(static_cast<std::size_t>(form), forms.size() - 1)], true};
}

std::string LocalizationService::GetText(std::string_view key, const std::vector<std::string>& parameters,
                                         int plural) const {
  const auto [text, hasPlaces] = Find(key, plural);
  return hasPlaces ? FormatText(text, parameters) : text;
}

std::string L10N::GetText(std::string_view key, int plural) const {
  return localizationService->GetText(key.empty() ? "IsNullOrEmpty" : key, plural);
}

std::string L10N::GetText(std::string_view key, const std::vector<std::string>& parameters, int plural) const {
  return localizationService->GetText(key.empty() ? "IsNullOrEmpty" : key, parameters, plural);
}

void L10N::SetText(engine::Text* text, const std::string& key, int plural) const {
  if (text) text->SetTextMaker([this, key, plural] { return GetText(key, plural); });
}

void L10N::SetText(engine::Text* text, const std::string& key, std::vector<std::string> parameters, int plural) const {
  if (!text) return;
  text->SetTextMaker(
      [this, key, parameters = std::move(parameters), plural] { return GetText(key, parameters, plural); });
}

}  // namespace shell
