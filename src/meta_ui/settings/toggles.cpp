#include "meta_ui/settings/toggles.h"

namespace meta_ui {

using interfaces::DeckColorType;

void ToggleWidget::OnLoaded() {
  Button->Clicked.Subscribe(*this, [this] {
    Show(!isActive);
    OnToggleChanged(isActive);
  });
}

void ToggleWidget::Show(bool value) {
  isActive = value;
  if (ToggleOn) ToggleOn->SetActive(value);
  if (ToggleOff) ToggleOff->SetActive(!value);
  if (IconOn) IconOn->SetActive(value);
  if (IconOff) IconOff->SetActive(!value);
  Label->SetTextMaker([this] { return MakeLabel(); });
}

std::string ToggleWidget::MakeLabel() const {
  return l10n->GetText(FeatureNameKey) + ": <Style=Settings_SelectedOption>" +
         l10n->GetText(isActive ? "Generic.On" : "Generic.Off") + "</Style>";
}

void CardSuitColorsToggleWidget::OnBeforeOpen() {
  ToggleWidget::OnBeforeOpen();
  ShowSuits();
  // In the lobby the deck may still have to be loaded.
  if (cardSpritesService->GetDeckSprites().Suits.empty()) LoadDeck(cardSpritesService->CurrentDeckColorType()).Forget();
}

void CardSuitColorsToggleWidget::ShowSuits() {
  int suit = 0;
  for (SuitIconWidget* icon : {DiamondsIcon.Get(), HeartsIcon.Get(), SpadesIcon.Get(), ClubsIcon.Get()}) {
    icon->SetSuit(suit++);
  }
}

base::Task<> CardSuitColorsToggleWidget::Change(bool hasFourColors) {
  const interfaces::InteractionBlock block{*interactionBlockService};
  co_await LoadDeck(hasFourColors ? DeckColorType::FourColors : DeckColorType::TwoColors);
}

base::Task<> CardSuitColorsToggleWidget::LoadDeck(DeckColorType colors) {
  const std::string front = cardSpritesService->CurrentFrontId();
  // A player without a deck gets one with his first match.
  if (front.empty()) {
    cardSpritesService->SetCurrentValues("", "", colors);
    ShowSuits();
  } else {
    co_await cardSpritesService->LoadCardDeck(front, cardSpritesService->CurrentBackId(), colors);
  }
}

}  // namespace meta_ui
