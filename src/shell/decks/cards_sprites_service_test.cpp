#include "shell/decks/cards_sprites_service.h"

#include <gtest/gtest.h>
#include <map>

#include "engine/widgets/image.h"
#include "foundation/test_scene.h"

namespace shell {
namespace {

using interfaces::DeckColorType;
using interfaces::SystemLanguage;

class Preferences final : public interfaces::IUserPrefsProvider, public interfaces::IUserPrefsService {
 public:
  base::Task<> Load() override { return base::Task<>::Done(); }
  base::Task<> Save() override { return base::Task<>::Done(); }
  void SetString(const std::string& key, const std::string& value) override { texts[key] = value; }
  std::optional<std::string> GetString(const std::string& key) const override {
    const auto found = texts.find(key);
    return found == texts.end() ? std::nullopt : std::optional{found->second};
  }
  void SetInt(const std::string& key, int value) override { numbers[key] = value; }
  int GetInt(const std::string& key, int defaultValue) const override {
    const auto found = numbers.find(key);
    return found == numbers.end() ? defaultValue : found->second;
  }
  void SetBool(const std::string&, bool) override {}
  bool GetBool(const std::string&, bool defaultValue) const override { return defaultValue; }
  base::Task<> InitializeUserPrefs(const std::string&) override { return base::Task<>::Done(); }
  IUserPrefsProvider* Local() const override { return nullptr; }
  IUserPrefsProvider* Remote() const override { return const_cast<Preferences*>(this); }

  std::map<std::string, std::string> texts;
  std::map<std::string, int> numbers;
};

class Language final : public interfaces::ILocalizationService {
 public:
  base::Task<> Init() override { return base::Task<>::Done(); }
  std::optional<SystemLanguage> CurrentLanguage() const override { return language; }
  const std::vector<SystemLanguage>& AvailableLanguages() const override { return languages; }
  base::Task<> SwitchLanguage(SystemLanguage) override { return base::Task<>::Done(); }
  bool HasKey(std::string_view) const override { return false; }
  std::string GetText(std::string_view key, int) const override { return std::string{key}; }
  std::string GetText(std::string_view key, const std::vector<std::string>&, int) const override {
    return std::string{key};
  }
  SystemLanguage language = SystemLanguage::German;
  std::vector<SystemLanguage> languages;
};

// Two decks of two cards each. "Plain" has one colouring and a back of its own.
class CardsSpritesServiceTest : public testing::Test {
 protected:
  CardsSpritesServiceTest() {
    catalog.AvailableDeckConfigurations = {{.Name = "Rich",
                                            .CardPath = "cards/french/",
                                            .SuitPath = "cards/suit/",
                                            .Suits = {"diamond"},
                                            .Ranks = {"jack", "ace"},
                                            .LocaPrefix = "Default",
                                            .AvailableLanguages = {SystemLanguage::German, SystemLanguage::English}},
                                           {.Name = "Plain",
                                            .CardPath = "cards/german/",
                                            .SuitPath = "cards/suit/german_",
                                            .DeckAtlasPath = "cards/suit/",
                                            .Suits = {"bell"},
                                            .Ranks = {"unter", "daus"},
                                            .Variant = "vintage",
                                            .IsSingleColor = true}};
    catalog.AvailableBacks = {"skat", "rays", "trump"};
    catalog.HandScale = 0.8f;
    scene.container.Instance(catalog);
    scene.container.Instance<interfaces::IUserPrefsService>(preferences);
    scene.container.Instance<interfaces::ILocalizationService>(localization);
    scene.container.Single<CardsSpritesService>([](const std::string& id) { return id == "Old" ? "Plain" : id; });
    scene.Start();
    scene.GetBus().Subscribe<interfaces::DeckSpriteMessages::Loaded>(owner, [this](const auto&) { ++loads; });
  }

  CardsSpritesService& Service() { return scene.container.Get<CardsSpritesService>(); }
  void Finish(const base::Task<>& load) {
    scene.WaitUntil([&] { return load.IsDone(); });
    load.Result();
  }
  std::string Card(std::size_t index) { return Service().GetDeckSprites().FrontCards.at(index)->GetName(); }
  std::string Back() { return Service().GetDeckSprites().BackCard->GetName(); }

  CardAssetsCatalog catalog;
  Preferences preferences;
  Language localization;
  foundation::TestScene scene;
  struct Owner : base::Owner {
  } owner;
  int loads = 0;
};

TEST_F(CardsSpritesServiceTest, StartsWithWhatWasChosenAsFarAsItIsStillThere) {
  struct Case {
    const char *savedFront, *savedBack, *front, *back;
  };
  for (const Case& choice : {Case{"", "", "", "skat"},
                             {"Plain", "rays", "Plain", "rays"},
                             {"Old", "skat", "Plain", "skat"},
                             {"Gone", "gone", "Rich", "skat"}}) {
    preferences.texts.clear();
    if (*choice.savedFront) preferences.texts = {{"CardFront", choice.savedFront}, {"CardBack", choice.savedBack}};
    Service().InitWithUserPrefs();
    EXPECT_EQ(Service().CurrentFrontId(), choice.front);
    EXPECT_EQ(Service().CurrentBackId(), choice.back);
    EXPECT_EQ(Service().HasSavedFrontId(), *choice.savedFront != 0);
    EXPECT_EQ(Service().CurrentDeckColorType(), DeckColorType::FourColors);
  }
}

TEST_F(CardsSpritesServiceTest, WhoHasNoDeckYetSeesTheColoursHeChooses) {
  Service().InitWithUserPrefs();
  Service().SetCurrentValues("", "", DeckColorType::TwoColors);
  ASSERT_FALSE(Service().GetDeckSprites().Suits.empty());
  EXPECT_EQ(Service().GetDeckSprites().Suits.at(0)->GetName(), "cards/suit/diamond+two_colors");
  EXPECT_FALSE(Service().HasSavedFrontId()) << "he is still asked for his cards";
}

TEST_F(CardsSpritesServiceTest, LoadsADeckInItsLanguageAndColours) {
  Finish(Service().LoadCardDeck("Rich", "rays", DeckColorType::FourColors));
  EXPECT_EQ(Card(0), "cards/french/diamond_jack");
  EXPECT_EQ(Back(), "cards/back/rays");
  EXPECT_EQ(loads, 1);
  localization.language = SystemLanguage::English;
  scene.GetBus().Publish(interfaces::LocalizationMessages::LanguageChanged{{}, localization.language});
  scene.WaitUntil([&] { return loads == 2; });
  EXPECT_EQ(Card(0), "cards/french/diamond_jack+english");
  Finish(Service().LoadCardDeck("Rich", "rays", DeckColorType::TwoColors));
  EXPECT_EQ(Card(1), "cards/french/diamond_ace+english+two_colors");
  EXPECT_EQ(Service().GetDeckSprites().Suits.at(0)->GetName(), "cards/suit/diamond+two_colors");
  EXPECT_EQ(scene.stage.FindLetterSprite(U'♦'), Service().GetDeckSprites().Suits.at(0)) << "players say K♦";
  localization.language = SystemLanguage::French;
  Finish(Service().LoadCardDeck("Plain", "trump", DeckColorType::TwoColors));
  EXPECT_EQ(Card(1), "cards/german/bell_daus+vintage");
  EXPECT_EQ(Back(), "cards/suit/trump") << "the deck's own";
  EXPECT_TRUE(Service().CurrentDeckIsSingleColor());
  EXPECT_EQ(preferences.texts, (std::map<std::string, std::string>{{"CardFront", "Plain"}, {"CardBack", "trump"}}));
}

TEST_F(CardsSpritesServiceTest, ADeckThatIsStillLoadingFollowsTheLanguageToo) {
  const auto first = Service().LoadCardDeck("Rich", "rays", DeckColorType::FourColors);
  ASSERT_FALSE(first.IsDone());
  localization.language = SystemLanguage::English;
  scene.GetBus().Publish(interfaces::LocalizationMessages::LanguageChanged{{}, localization.language});
  Finish(first);
  scene.WaitUntil([&] { return Card(0) == "cards/french/diamond_jack+english"; });
  EXPECT_EQ(Card(0), "cards/french/diamond_jack+english");
}

TEST_F(CardsSpritesServiceTest, TheOldDeckStaysUntilTheNewOneIsThere) {
  Finish(Service().LoadCardDeck("Rich", "skat", DeckColorType::FourColors));
  const auto failed = Service().LoadCardDeck("Nothing", "skat", DeckColorType::FourColors);
  EXPECT_THROW(failed.Result(), base::Error);
  EXPECT_EQ(Card(0), "cards/french/diamond_jack");
  EXPECT_EQ(loads, 1);

  const auto first = Service().LoadCardDeck("Plain", "skat", DeckColorType::FourColors);
  const auto second = Service().LoadCardDeck("Rich", "rays", DeckColorType::FourColors);
  EXPECT_EQ(Card(0), "cards/french/diamond_jack");
  Finish(first);
  Finish(second);
  EXPECT_EQ(Card(0), "cards/french/diamond_jack") << "the last choice wins";
  EXPECT_EQ(Back(), "cards/back/rays");
}

// Otherwise they would be made twice, the second time while they are dealt.
TEST_F(CardsSpritesServiceTest, CardsAreMadeForTheSizeInWhichAHandShowsThem) {
  Finish(Service().LoadCardDeck("Rich", "rays", DeckColorType::FourColors));
  engine::Node& card = scene.stage.GetRoot().AddChild("Card");
  card.SetSize({240, 370});
  card.SetScale({catalog.HandScale, catalog.HandScale});
  card.Add<engine::Image>().SetSprite(Card(0));
  scene.stage.GetScreen().SetDrawsEveryFrame(true);
  scene.stage.RunFrame();
  EXPECT_FALSE(scene.stage.GetLoop().HasBackgroundWork());

  int width = 900;
  const auto resize = [&] {
    scene.stage.GetScreen().Resize(++width, 1080);
    scene.stage.RunFrame();
  };
  resize();
  const auto load = Service().LoadCardDeck("Plain", "rays", DeckColorType::FourColors);
  while (!load.IsDone()) resize();
  card.Get<engine::Image>()->SetSprite(Card(0));
  resize();
  EXPECT_FALSE(scene.stage.GetLoop().HasBackgroundWork()) << "also while the window is being resized";
  scene.stage.GetScreen().Resize(1920, 1080);
}

TEST_F(CardsSpritesServiceTest, BacksAreLeafedThroughAndEmptyChoicesChangeNothing) {
  Finish(Service().LoadCardDeck("Rich", "rays", DeckColorType::FourColors));
  for (const char* back : {"trump", "skat", "rays"}) {
    const auto load = Service().LoadNextCardBack();
    scene.WaitUntil([&] { return load.IsDone(); });
    EXPECT_EQ(Service().CurrentBackId(), back);
  }
  Service().SetCurrentValues("", "gone", DeckColorType::TwoColors);
  EXPECT_EQ(Service().CurrentFrontId(), "Rich");
  EXPECT_EQ(preferences.numbers.at("CardSuitColors"), 0);
  const auto load = Service().LoadNextCardBack();
  EXPECT_EQ(Service().CurrentBackId(), "skat");
  scene.WaitUntil([&] { return load.IsDone(); });
}

}  // namespace
}  // namespace shell
