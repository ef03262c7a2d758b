#include "meta_ui/widgets/language_button.h"

#include <algorithm>

#include "shell/texts/loca_keys.h"

namespace meta_ui {

void ChangeLanguageWidget::OnLoaded() {
  Button->Clicked.Subscribe(*this, [this] { SwitchToNextLanguage().Forget(); });
}

void ChangeLanguageWidget::Refresh() {
  const auto language = localizationService->CurrentLanguage();
  if (!language) return;
  ItemIconImage->SetItem(IconHelper::GetLanguageIcon(*language));
  LanguageText->SetText(localizationService->GetText("Settings.Language") + ": <Style=Settings_SelectedOption>" +
                        localizationService->GetText(shell::LocaKeyHelper::GetLanguageKey(*language)) + "</Style>");
}

base::Task<> ChangeLanguageWidget::SwitchToNextLanguage() {
  const auto& languages = localizationService->AvailableLanguages();
  if (languages.empty()) co_return;
  const auto current = std::find(languages.begin(), languages.end(), localizationService->CurrentLanguage());
  const auto next = static_cast<std::size_t>(current - languages.begin() + 1) % languages.size();
  co_await localizationService->SwitchLanguage(languages[next]);
  Refresh();
}

}  // namespace meta_ui
