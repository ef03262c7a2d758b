#include "match/matchmaking/player_count_popup.h"

#include "base/text.h"

namespace match {

void DEBUG_PlayerCountPopupPresenter::OnLoaded() {
  MessageText->SetText("Human Player Count");
  int count = 0;
  for (shell::GenericButton* button : Buttons) {
    button->SetLabelPlain(std::to_string(++count));
    button->Clicked.Subscribe(*this, [this, count] { Answer(count); });
  }
  RandomSeed->SetFilter([](char32_t letter) { return letter == '-' || (letter >= '0' && letter <= '9'); });
  RandomSeed->ValueChanged.Subscribe(*this, [this](const std::string& seed) { OnSeedTyped(seed); });

  FakeCardSets->GetNode().SetActive(static_cast<bool>(fakeCardSetKeys));
  std::vector<std::string> sets{NoFakeCardSet};
  if (fakeCardSetKeys) {
    for (std::string& key : fakeCardSetKeys->GetKeys()) sets.push_back(std::move(key));
  }
  FakeCardSets->SetOptions(std::move(sets));
  FakeCardSets->ValueChanged.Subscribe(*this, [this](int choice) { OnCardSetChosen(choice); });
}

void DEBUG_PlayerCountPopupPresenter::OnSeedTyped(std::string seed) {
  FakeCardSets->SetInteractable(seed.empty());
  // A minus can only come first.
  if (const auto minus = seed.find('-', 1); minus != std::string::npos) RandomSeed->SetText(seed.erase(minus, 1));
}

void DEBUG_PlayerCountPopupPresenter::OnCardSetChosen(int choice) {
  if (choice > 0) RandomSeed->SetText("");
  SeedGroup->Interactable = choice == 0;
}

void DEBUG_PlayerCountPopupPresenter::OnSetUiData() {
  int count = 0;
  for (shell::GenericButton* button : Buttons) button->GetNode().SetActive(count++ < UiData->MaxPlayers);
  RandomSeed->SetText("");
  FakeCardSets->SetValue(0);
}

void DEBUG_PlayerCountPopupPresenter::Answer(int humanPlayerCount) {
  DEBUG_PlayerCountPopupUiData::Data data{.HumanPlayerCount = humanPlayerCount,
                                          .RandomSeed = base::ReadNumber<int>(RandomSeed->GetText())};
  if (const int choice = FakeCardSets->GetValue(); choice > 0) {
    data.RandomSeed = 0;
    data.FakeCardSet = fakeCardSetKeys->GetKeys().at(static_cast<std::size_t>(choice - 1));
  }
  const auto callback = UiData->TicketDataCallback;
  Close();
  callback(data);
}

}  // namespace match
