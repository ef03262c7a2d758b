#pragma once

#include <functional>

#include "base/container.h"
#include "engine/stage.h"
#include "interfaces/market_service.h"
#include "interfaces/tables.h"
#include "interfaces/user_prefs.h"
#include "shell/decks/card_assets_catalog.h"

namespace shell {

class CardsSpritesService final : public interfaces::ICardSpritesService, public base::Owner {
 public:
  using DeckColorType = interfaces::DeckColorType;

  // `updateFrontId` translates deck names that earlier versions of the app have saved.
  explicit CardsSpritesService(std::function<std::string(const std::string&)> updateFrontId = {})
      : updateName(std::move(updateFrontId)) {}
  void Initialize();

  void InitWithUserPrefs() override;
  std::string CurrentFrontId() const override { return frontId; }
  std::string CurrentBackId() const override { return backId; }
  DeckColorType CurrentDeckColorType() const override { return colors; }
  std::string CurrentLocaPrefix() const override { return locaPrefix; }
  bool CurrentDeckIsSingleColor() const override { return isSingleColor; }
  bool HasSavedFrontId() const override;
  base::Task<> LoadNextCardBack() override;
  const interfaces::DeckSprites& GetDeckSprites() const override { return currentDeckSprite; }
  base::Task<> LoadCardDeck(std::string newFrontId, std::string newBackId, DeckColorType newColors) override;
  void SetCurrentValues(const std::string& newFrontId, const std::string& newBackId, DeckColorType newColors) override;

 private:
  static constexpr const char* CardSuitColorsKey = "CardSuitColors";
  static constexpr const char* CardFrontKey = "CardFront";
  static constexpr const char* CardBackKey = "CardBack";
  static constexpr engine::Vec2 CardSize{240, 370};

  void SetFront(const std::string& id);
  void SetBack(const std::string& id);
  void SetColors(DeckColorType newColors);
  // The deck's own, else the one that all decks share.
  std::string FindBack(const CardDeckCatalogCollection& deck) const;
  std::vector<engine::Sprite*> FindSprites(const std::vector<std::string>& names);
  void ShowSuitsInTexts();
  // Lets the settings show two or four colours before the first match has loaded a deck.
  void ShowSuitsOfFirstDeck();

  std::function<std::string(const std::string&)> updateName;
  std::string frontId;
  std::string backId;
  DeckColorType colors = DeckColorType::TwoColors;
  std::string locaPrefix;
  bool isSingleColor = false;
  interfaces::DeckSprites currentDeckSprite;
  // Loads may finish out of order; the last one begun wins.
  int loadsBegun = 0;
  int shownLoad = 0;

  base::Inject<CardAssetsCatalog> catalog;
  base::Inject<engine::Stage> stage;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<interfaces::ILocalizationService> localizationService;
  base::Inject<interfaces::IUserPrefsService> userPrefsService;
};

// For games whose rules and markets don't allow every deck: loads the usual one where the player's own is not allowed.
class CardAssetLoadingStrategy final : public interfaces::ICardAssetLoadingStrategy, public base::Owner {
 public:
  base::Task<> LoadCardAssets(shared::Ticket ticket) override;

 private:
  std::string MigrateCardName(const std::string& frontId, const std::string& ruleSet) const;

  base::Inject<interfaces::ICardSpritesService> cardSpritesService;
  base::Inject<interfaces::IRuleSetService> ruleSetService;
  base::Inject<interfaces::IMarketService> marketService;
};

}  // namespace shell
