#include "shell/decks/cards_sprites_service.h"

#include <algorithm>

#include "base/collections.h"
#include "base/log.h"

namespace shell {

using interfaces::DeckColorType;

void CardsSpritesService::Initialize() {
  // The letters on cards depend on the language: a jack is "B" in German. The lobby shows cards, too, so they can't
  // wait until the next match loads a deck.
  messageBus->Subscribe<interfaces::LocalizationMessages::LanguageChanged>(*this, [this](const auto&) {
    if (loadsBegun > 0) LoadCardDeck(frontId, backId, colors).Forget();
  });
}

void CardsSpritesService::InitWithUserPrefs() {
  const interfaces::IUserPrefsProvider& prefs = *userPrefsService->Remote();
  colors = static_cast<DeckColorType>(prefs.GetInt(CardSuitColorsKey, static_cast<int>(DeckColorType::FourColors)));

  frontId = prefs.GetString(CardFrontKey, "");
  if (!frontId.empty() && updateName) frontId = updateName(frontId);
  const auto& decks = catalog->AvailableDeckConfigurations;
  if (!frontId.empty() && !catalog->GetCardDeckCatalogCollection(frontId)) {
    frontId = decks.empty() ? "" : decks.front().Name;
  }

  const auto& backs = catalog->AvailableBacks;
  backId = prefs.GetString(CardBackKey, backs.front());
  if (!base::Contains(backs, backId)) backId = backs.front();
}

bool CardsSpritesService::HasSavedFrontId() const {
  return !userPrefsService->Remote()->GetString(CardFrontKey, "").empty();
}

void CardsSpritesService::SetFront(const std::string& id) {
  frontId = id;
  userPrefsService->Remote()->SetString(CardFrontKey, id);
}

void CardsSpritesService::SetBack(const std::string& id) {
  backId = id;
  userPrefsService->Remote()->SetString(CardBackKey, id);
}

void CardsSpritesService::SetColors(DeckColorType newColors) {
  colors = newColors;
  userPrefsService->Remote()->SetInt(CardSuitColorsKey, static_cast<int>(newColors));
}

void CardsSpritesService::SetCurrentValues(const std::string& newFrontId, const std::string& newBackId,
                                           DeckColorType newColors) {
  if (!newFrontId.empty()) SetFront(newFrontId);
  if (!newBackId.empty()) SetBack(newBackId);
  SetColors(newColors);
  if (frontId.empty()) ShowSuitsOfFirstDeck();
}

void CardsSpritesService::ShowSuitsOfFirstDeck() {
  const auto& decks = catalog->AvailableDeckConfigurations;
  if (decks.empty()) return;
  currentDeckSprite.Suits = FindSprites(decks.front().GetCatalog(interfaces::SystemLanguage::German).GetSuits(colors));
}

base::Task<> CardsSpritesService::LoadNextCardBack() {
  const auto& backs = catalog->AvailableBacks;
  const auto current = std::find(backs.begin(), backs.end(), backId);
  const bool isLast = current == backs.end() || current + 1 == backs.end();
  co_await LoadCardDeck(frontId, isLast ? backs.front() : *(current + 1), colors);
}

std::string CardsSpritesService::FindBack(const CardDeckCatalogCollection& deck) const {
  if (!deck.DeckAtlasPath.empty()) {
    const std::string own = deck.DeckAtlasPath + backId;
    if (stage->GetSprites().Exists(own)) return own;
    base::LogWarning("Card back: {} is not on the deck atlas: {}", backId, deck.DeckAtlasPath);
  }
  return catalog->BackPath + backId;
}

std::vector<engine::Sprite*> CardsSpritesService::FindSprites(const std::vector<std::string>& names) {
  std::vector<engine::Sprite*> sprites;
  for (const std::string& name : names) {
    sprites.push_back(stage->GetSprites().Find(name));
    if (!sprites.back()) throw base::Error("The deck " + frontId + " has no picture " + name);
  }
  return sprites;
}

base::Task<> CardsSpritesService::LoadCardDeck(std::string newFrontId, std::string newBackId, DeckColorType newColors) {
  SetFront(newFrontId);
  SetBack(newBackId);
  SetColors(newColors);
  const CardDeckCatalogCollection* deck = catalog->GetCardDeckCatalogCollection(newFrontId);
  if (!deck) throw base::Error("invalid deck id: " + newFrontId);

  const int load = ++loadsBegun;
  const CardDeckCatalog pictures =
      deck->GetCatalog(localizationService->CurrentLanguage().value_or(interfaces::SystemLanguage::English));
  const std::string back = FindBack(*deck);
  std::vector<std::string> cards = pictures.GetFronts(newColors);
  cards.push_back(back);
  // A hand scales its cards, and the stage rounds the resolution of what is scaled.
  const float resolution =
      stage->GetRasterScale(stage->GetPixelsPerUnit() * catalog->HandScale) / stage->GetSprites().GetPixelsPerUnit();
  co_await stage->GetSprites().Preload(std::move(cards), CardSize * resolution);
  if (load < shownLoad) co_return;

  // Finds all sprites before it shows any: a missing one throws.
  interfaces::DeckSprites loaded{.FrontCards = FindSprites(pictures.GetFronts(newColors)),
                                 .Suits = FindSprites(pictures.GetSuits(newColors)),
                                 .BackCard = stage->GetSprites().Find(back),
                                 .GlowBackground = stage->GetSprites().Find(deck->Glow),
                                 .Shadow = stage->GetSprites().Find(deck->Shadow)};
  currentDeckSprite = std::move(loaded);
  ShowSuitsInTexts();
  shownLoad = load;
  locaPrefix = deck->LocaPrefix;
  isSingleColor = deck->IsSingleColor;
  messageBus->Publish(interfaces::DeckSpriteMessages::Loaded{});
}

// Draws suits in texts such as "K♣" as pictures, since no font has these letters.
void CardsSpritesService::ShowSuitsInTexts() {
  constexpr std::u32string_view Letters = U"♦♥♠♣☆";
  const auto& suits = currentDeckSprite.Suits;
  for (std::size_t suit = 0; suit < std::min(suits.size(), Letters.size()); ++suit) {
    stage->SetLetterSprite(Letters[suit], suits[suit]);
  }
}

std::string CardAssetLoadingStrategy::MigrateCardName(const std::string& frontId, const std::string& ruleSet) const {
  const std::string market = marketService->Market();
  const auto allowed = ruleSetService->GetAvailableDecksForRulesByMarket(ruleSet, market);
  return base::Contains(allowed, frontId) ? frontId : ruleSetService->GetDefaultDeckForRuleSetByMarket(ruleSet, market);
}

base::Task<> CardAssetLoadingStrategy::LoadCardAssets(shared::Ticket ticket) {
  const std::string ruleSet = shared::TicketDataHelper::GetTicketDataString(
      ticket.TicketData.Data, shared::TicketDataConstants::RulesetKey, "");
  co_await cardSpritesService->LoadCardDeck(MigrateCardName(cardSpritesService->CurrentFrontId(), ruleSet),
                                            cardSpritesService->CurrentBackId(),
                                            cardSpritesService->CurrentDeckColorType());
}

}  // namespace shell
