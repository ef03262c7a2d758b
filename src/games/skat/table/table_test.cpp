#include <cmath>
#include <deque>
#include <gmock/gmock.h>

#include "base/random.h"
#include "games/skat/logic/install.h"
#include "games/skat/table/skat_action_buttons.h"
#include "games/skat/table/skat_card_location_container.h"
#include "games/skat/table/skat_card_order.h"
#include "games/skat/table/test_table.h"
#include "games/test_card_indices.h"
#include "games/test_throws.h"
#include "interfaces/ui_catalog.h"
#include "shared/design/design_folder.h"

namespace skat {

TableTest::TableTest() {
  const std::filesystem::path assets = engine::TestStage::AssetFolder();
  base::Container& container = scene.container;
  container.Instance<interfaces::IAudioService>(audio);
  container.Instance<interfaces::IUserPrefsService>(preferences);
  container.Instance(languages);
  container.Instance(*matchModel);
  container.Instance(*model);
  container.Single<platform::LocalPreferences, platform::ILocalPreferences>(std::filesystem::path{testing::TempDir()} /
                                                                            "table_test.json");
  container.Single<platform::LocalDeviceInfo, platform::IDeviceInfo>();
  container.Single<platform::LocalHaptics, platform::IHaptics>();
  container.Single<shell::LocalizationService, interfaces::ILocalizationService>(assets / "texts",
                                                                                 interfaces::SystemLanguage::German);
  container.Single<shell::L10N>();
  container.Single<interfaces::AudioCatalog>();
  container.Single<interfaces::UiCatalog>();
  container.Single<SkatUiCatalog>();
  container.Single<SkatAudioCatalog, match::CardAudioCatalog>();
  container.Single<shell::CardAssetsCatalog>(
      shared::DesignFolder{assets / "design", shared::GameId::Skat}.Read<shell::CardAssetsCatalog>("Decks"));
  container.Single<shell::CardsSpritesService, interfaces::ICardSpritesService>();
  container.Single<match::MatchChatModel>();
  InstallSkatMessages(container);

  shell::AddShellWidgets(scene.widgets);
  match::AddMatchWidgets(scene.widgets);
  AddSkatWidgets(scene.widgets);
  scene.views.SetGameFolder("skat");
  scene.Start();
  const auto texts = container.Get<interfaces::ILocalizationService>().Init();
  scene.WaitUntil([&] { return texts.IsDone(); });
  LoadDeck(SkatDeckNames::Classic);
  scene.views.Load("kit/Felt", scene.stage.GetRoot());
  table = &scene.views.Load("table/Cards", scene.stage.GetRoot(), &container);
  table->Get<SkatCardLocationContainer>()->Init();
}

void TableTest::LoadDeck(const std::string& name) {
  const auto loading = scene.container.Get<interfaces::ICardSpritesService>().LoadCardDeck(
      name, "skat", interfaces::DeckColorType::FourColors);
  scene.WaitUntil([&] { return loading.IsDone(); });
}

void TableTest::Apply(const rules::CoreGameStep& step, bool isInstant) {
  model->LastAppliedStep = step;
  // What the player has discarded himself is not in the recording.
  model->LastAppliedStep.WasRequestedByHuman = false;
  model->AMessageWasHidden = false;
  model->Local->LocalPlayerIndex = step.TargetPlayerIndex;
  for (const auto& message : step.Messages) {
    scene.container.Get<SkatMessageHandler>().HandleGameServerMessage(message, isInstant);
  }
  if (!model->AMessageWasHidden) {
    scene.GetBus().Publish(Messages::CurrentPlayerChanged{{}, model->Local, matchModel, step.Index});
  }
  scene.GetBus().Publish(Messages::GameModelUpdated{{}, model->Local});
}

std::map<SimSkatCardLocation, std::multiset<int>> TableTest::CountCards() {
  std::map<Location, std::multiset<int>> cards;
  std::set<const match::CardView*> seen;
  for (const auto* location : table->GetAllInChildren<match::CardLocation>(true)) {
    for (const match::CardView* card : location->GetCardViews()) {
      EXPECT_TRUE(seen.insert(card).second) << "a card lies in two places";
      cards[static_cast<Location>(location->Location)].insert(card->Id);
    }
  }
  EXPECT_EQ(seen.size(), static_cast<std::size_t>(NumCards));
  return cards;
}

rules::RecordedMatch TableTest::Read(const std::string& name, int seat) {
  auto match = rules::ReadRecordedMatch(fmt::format("src/games/skat/recordings/{}_{}.match", name, seat));
  for (auto& step : match.Steps) step.TargetPlayerIndex = seat;
  return match;
}

void TableTest::PlayUntil(const rules::RecordedMatch& match,
                          const std::function<bool(const SkatLocalModel&)>& condition) {
  for (const auto& step : match.Steps) {
    Apply(step, true);
    if (condition(*model->Local)) return;
  }
  throw base::Error("The match has no such moment");
}

namespace {

using GameType = SimSkatAnnounceGameTypeAction;

class RecordedMatchTest : public TableTest, public testing::WithParamInterface<std::tuple<const char*, int>> {};

TEST_P(RecordedMatchTest, AnimatedAndInstantStepsLeaveTheSameCards) {
  const auto [name, seat] = GetParam();
  const auto match = Read(name, seat);
  std::vector<std::map<Location, std::multiset<int>>> animated;
  for (const bool isInstant : {false, true}) {
    for (const auto& step : match.Steps) {
      Apply(step, isInstant);
      if (model->Local->Phase < SimSkatPhase::Deal) {
        animated.emplace_back();
        continue;
      }
      // Longer than any card takes to reach its place.
      for (int frame = 0; !isInstant && frame < 12; ++frame) scene.stage.Step(0.35);
      const auto cards = CountCards();
      if (!isInstant) animated.push_back(cards);
      // Before the card play, cards that are passed on in Ramsch lie elsewhere after instant steps.
      if (isInstant && model->Local->Phase >= SimSkatPhase::Play) {
        ASSERT_EQ(cards, animated[static_cast<std::size_t>(&step - match.Steps.data())]) << "step " << step.Index;
      }
    }
  }
}

INSTANTIATE_TEST_SUITE_P(All, RecordedMatchTest,
                         testing::Combine(testing::Values("pub", "tournament", "ramsch", "cent_skat"),
                                          testing::Range(0, 3)));

// A finger on the player's hand, in the middle of a round.
class FingerTest : public TableTest {
 protected:
  FingerTest() {
    scene.GetBus().Subscribe<Messages::PlayerMovedCardToLocation>(
        owner, [this](const auto& message) { played.emplace_back(message.CardId, message.Location); });
    PlayUntil(Read("pub", 1), [](const SkatLocalModel& local) {
      return local.Phase == SimSkatPhase::Play && local.IsLocalPlayersTurn() && local.TrickInfo.Cards.size() == 1;
    });
    scene.Wait(1);
  }

  match::CardView& FindCard(bool isLegal) {
    for (match::CardView* card : Hand().GetCardViews()) {
      if (card->IsLegalMove == isLegal) return *card;
    }
    throw base::Error("There is no such card");
  }
  match::LocalHandLocation& Hand() { return *table->FindBelow("LocalHand")->Get<match::LocalHandLocation>(); }
  // Where no other card covers it.
  static engine::Vec2 CornerOf(const match::CardView& card) { return card.GetNode().ToWorld({-90, 120}); }
  void Drag(engine::Vec2 from, engine::Vec2 way, int frames) {
    scene.pointer.Press(from);
    for (const engine::Vec2 place : engine::WayBetween(from, from + way, frames)) {
      scene.pointer.Move(place);
      scene.Step();
    }
  }

  struct Owner : base::Owner {
  } owner;
  std::vector<std::pair<int, Location>> played;
};

TEST_F(FingerTest, AShortTapPlaysALegalCardAndALongOneDoesNot) {
  match::CardView& card = FindCard(true);
  const engine::Vec2 place = CornerOf(card);
  const float rest = card.GetNode().GetPosition().y;
  scene.pointer.Press(place);
  scene.stage.Step(0.02);
  EXPECT_GT(card.GetNode().GetPosition().y, rest) << "it answers in the next frame";
  scene.Wait(1.1);
  scene.pointer.Release(place);
  EXPECT_TRUE(played.empty());
  scene.Wait(0.5);
  EXPECT_NEAR(card.GetNode().GetPosition().y, rest, 0.1);
  scene.finger.Tap(CornerOf(FindCard(false)));
  EXPECT_TRUE(played.empty());
  scene.Wait(0.5);
  scene.finger.Tap(place);
  EXPECT_EQ(played, (std::vector{std::pair{card.Id, Location::Trick}}));
}

TEST_F(FingerTest, ATremblingHandTapsToo) {
  const match::CardView& card = FindCard(true);
  const engine::Vec2 place = CornerOf(card);
  scene.pointer.Press(place);
  for (const engine::Vec2 way : {engine::Vec2{3, 20}, {-4, -12}, {2, 20}}) {
    scene.pointer.Move(place + way);
    scene.Step();
  }
  scene.pointer.Release(place);
  EXPECT_EQ(played, (std::vector{std::pair{card.Id, Location::Trick}}));
}

TEST_F(FingerTest, ATapMayTrembleOverTheEdgeOfACard) {
  Hand().ShowLegalCards([](const auto&) { return true; }, false);
  const int card = Hand().GetCardViews()[2]->Id;
  const engine::Node& neighbour = Hand().GetCardViews()[3]->GetNode();
  const engine::Vec2 edge = neighbour.ToWorld({neighbour.GetRect().x, 120});
  constexpr engine::Vec2 Tremble{24, -10};
  Drag(edge - Tremble * 0.5f, Tremble, 6);
  scene.pointer.Release(edge + Tremble * 0.5f);
  EXPECT_EQ(played, (std::vector{std::pair{card, Location::Trick}}));
}

TEST_F(FingerTest, ADoubleClickPlaysOneCardThoughThePlayerLeadsAgainAtOnce) {
  const auto click = [this](engine::Vec2 place) {
    scene.pointer.Press(place);
    scene.Wait(0.1);
    scene.pointer.Release(place);
  };
  const auto& cards = Hand().GetCardViews();
  // The match moves each played card at once, and the player's next turn begins.
  scene.GetBus().Subscribe<Messages::PlayerMovedCardToLocation>(owner, [this](const auto& message) {
    scene.GetBus().Publish(Messages::VisualizationMoveCard{
        {}, static_cast<Location>(Hand().Location), Location::Trick, message.CardId, false, true});
    Hand().ShowLegalCards([](const auto&) { return true; }, false);
  });
  Hand().ShowLegalCards([](const auto&) { return true; }, false);
  std::size_t expected = 0;
  for (const double pause : {0.06, 0.2, 0.45}) {
    const engine::Vec2 place = CornerOf(*cards[2]);
    click(place);
    scene.Wait(pause);
    click(place + engine::Vec2{6, -4});
    EXPECT_EQ(played.size(), ++expected) << pause;
    scene.Wait(1);
  }
  // Moves that the player intends, as fast as he can: taps on two different cards, then a throw of the one that has
  // slid to the same place.
  click(CornerOf(*cards[1]));
  scene.Wait(0.15);
  click(CornerOf(*cards[4]));
  EXPECT_EQ(played.size(), expected + 2);
  scene.Wait(0.15);
  const engine::Vec2 place = CornerOf(*cards[4]);
  Drag(place, {0, 300}, 6);
  scene.pointer.Release(place + engine::Vec2{0, 300});
  EXPECT_EQ(played.size(), expected + 3);
}

TEST_F(FingerTest, TwoNeighboursAreDiscardedByTwoQuickTapsAtOnePlace) {
  scene.GetBus().Publish(Messages::ShowAnnouncePopup{});
  Hand().ShowLegalCards([](const auto&) { return true; }, false);
  scene.Wait(1);
  const engine::Vec2 place = CornerOf(*Hand().GetCardViews()[2]);
  for (const std::size_t expected : {1u, 2u}) {
    scene.finger.Tap(place);
    EXPECT_EQ(played.size(), expected);
    scene.Wait(0.3);
  }
}

TEST_F(FingerTest, ACardIsPulledOutByAFlickOrFarEnoughAndDroppedOnTheCloth) {
  match::CardView& card = FindCard(true);
  const engine::Vec2 place = CornerOf(card);
  Drag(place, {0, 60}, 40);
  EXPECT_FALSE(card.IsDragged) << "slow and near";
  scene.pointer.Release(place);
  Drag(place, {0, 60}, 2);
  EXPECT_TRUE(card.IsDragged) << "a flick";
  scene.pointer.Release(place + engine::Vec2{0, 60});
  EXPECT_TRUE(played.empty()) << "it was not dropped on the cloth";
  EXPECT_TRUE(Hand().ContainsCard(card.Id));
  scene.Wait(0.5);
  Drag(place, engine::Vec2{0, 100} - place, 60);
  EXPECT_TRUE(card.IsDragged) << "far enough";
  scene.Wait(0.5);
  EXPECT_NEAR(card.GetNode().GetPosition().y, 100 + 75.6, 1) << "it floats above the finger";
  scene.pointer.Release({0, 100});
  EXPECT_EQ(played, (std::vector{std::pair{card.Id, Location::Trick}}));

  scene.Wait(0.5);
  const match::CardView& illegal = FindCard(false);
  Drag(CornerOf(illegal), {0, 400}, 4);
  EXPECT_FALSE(illegal.IsDragged);
  scene.pointer.Cancel();
}

TEST_F(FingerTest, AFlickReachesTheClothOnATallScreenToo) {
  engine::Screen& screen = scene.stage.GetScreen();
  screen.Resize(1440, 1080);
  scene.Wait(0.5);
  const match::CardView& card = FindCard(true);
  const engine::Vec2 place = CornerOf(card);
  constexpr engine::Vec2 Flick{20, 190};
  Drag(place, Flick, 10);
  scene.pointer.Release(place + Flick);
  screen.Resize(1920, 1080);
  EXPECT_EQ(played, (std::vector{std::pair{card.Id, Location::Trick}}));
}

TEST_F(FingerTest, AShortThrowIsEnoughForEachCard) {
  Hand().ShowLegalCards([](const auto&) { return true; }, false);
  constexpr engine::Vec2 JustAboveTheHand{0, 80};
  for (const match::CardView* card : Hand().GetCardViews()) {
    played.clear();
    const engine::Vec2 place = CornerOf(*card);
    Drag(place, JustAboveTheHand, 4);
    scene.pointer.Release(place + JustAboveTheHand);
    EXPECT_EQ(played, (std::vector{std::pair{card->Id, Location::Trick}}));
    scene.Wait(0.5);
  }
}

TEST_F(FingerTest, WhoeverWipesOverTheHandPlaysNothing) {
  Hand().ShowLegalCards([](const auto&) { return true; }, false);
  const engine::Vec2 first = CornerOf(*Hand().GetCardViews()[2]), last = CornerOf(*Hand().GetCardViews()[6]);
  constexpr engine::Vec2 Cloth{0, 100};
  for (const auto& [from, to, frames] : {std::tuple{Cloth, last, 20}, {first, last, 6}}) {
    Drag(from, to - from, frames);
    scene.pointer.Release(to);
    EXPECT_TRUE(played.empty()) << frames;
    scene.Wait(0.5);
  }
}

TEST_F(FingerTest, WhoeverLetsGoBesideTheHandPlaysNothing) {
  Hand().ShowLegalCards([](const auto&) { return true; }, false);
  const auto& cards = Hand().GetCardViews();
  constexpr engine::Vec2 Left{-60, 0}, Right{250, 0}, OffTheScreen{0, -450}, ToTheCloth{0, 150};
  for (const auto& [card, way, plays] : {std::tuple{cards.front(), Left, 0u},
                                         {cards.back(), Right, 0u},
                                         {cards[3], OffTheScreen, 0u},
                                         {cards[3], ToTheCloth, 1u}}) {
    const engine::Vec2 place = CornerOf(*card);
    Drag(place, way, 20);
    scene.pointer.Release(place + way);
    EXPECT_EQ(played.size(), plays) << way.x << ", " << way.y;
    scene.Wait(0.7);
  }
}

TEST_F(FingerTest, AnOutermostCardMayBeThrownAslant) {
  Hand().ShowLegalCards([](const auto&) { return true; }, false);
  const auto& cards = Hand().GetCardViews();
  for (const auto& [card, way] : {std::pair{cards.front(), engine::Vec2{-150, 450}}, {cards.back(), {250, 450}}}) {
    played.clear();
    const engine::Vec2 place = CornerOf(*card);
    Drag(place, way, 10);
    scene.pointer.Release(place + way);
    EXPECT_EQ(played, (std::vector{std::pair{card->Id, Location::Trick}}));
    scene.Wait(0.5);
  }
}

TEST_F(FingerTest, WhoeverThrowsACardThrowsThatOne) {
  const games::Throws throws = games::ThrowFromEdges(scene, Hand());
  EXPECT_GT(throws.Made, 400);
  EXPECT_EQ(throws.Wrong, 0) << "of " << throws.Made;
}

TEST_F(FingerTest, ACardCanBeTouchedBeforeTheTurnBegins) {
  const match::CardView& card = *Hand().GetCardViews()[2];
  const engine::Vec2 place = card.GetNode().ToWorld({-30, -100});
  Hand().SetIsMyTurn(false);
  scene.pointer.Press(place);
  scene.Step();
  Hand().SetIsMyTurn(false);
  Hand().SetIsMyTurn(true);
  Hand().ShowLegalCards([](const auto&) { return true; }, false);
  Drag(place, {200, 300}, 4);
  EXPECT_TRUE(card.IsDragged);
  scene.pointer.Cancel();
}

TEST_F(FingerTest, AnIllegalCardIsNotPulledOutAsItsNeighbour) {
  const auto& cards = Hand().GetCardViews();
  Hand().ShowLegalCards([&](const auto& card) { return &card != cards[2]; }, true);
  constexpr engine::Vec2 AcrossTheHand{500, 500};
  for (const int frames : {4, 90}) {
    const engine::Vec2 place = cards[2]->GetNode().ToWorld({-90, -100});
    Drag(place, AcrossTheHand, frames);
    scene.pointer.Release(place + AcrossTheHand);
    scene.Wait(0.5);
  }
  EXPECT_TRUE(played.empty());
}

TEST_F(FingerTest, AFingerThatSlidesAlongTheHandChoosesAnotherCard) {
  Hand().ShowLegalCards([](const auto&) { return true; }, false);
  const auto& cards = Hand().GetCardViews();
  // At the bottom of the screen, a raised card uncovers the one behind it.
  for (const float y : {-300.0f, -535.0f}) {
    const engine::Vec2 first{CornerOf(*cards[2]).x, y}, last{CornerOf(*cards[6]).x, y};
    scene.pointer.Press(first);
    audio.played.clear();
    for (const engine::Vec2 place : engine::WayBetween(first, last, 120)) {
      scene.pointer.Move(place);
      scene.Step();
    }
    EXPECT_THAT(audio.played, testing::ElementsAre(testing::Pair(testing::_, 4))) << "one after the other";
    scene.pointer.Move(last + engine::Vec2{30, 60});
    scene.pointer.Move(last + engine::Vec2{60, 120});
    EXPECT_TRUE(cards[6]->IsDragged);
    scene.pointer.Cancel();
    scene.Wait(1);
  }
}

TEST_F(FingerTest, AFastSlideChoosesTheCardForTheThrowAfterIt) {
  Hand().ShowLegalCards([](const auto&) { return true; }, false);
  const auto& cards = Hand().GetCardViews();
  const engine::Vec2 first = cards[2]->GetNode().ToWorld({-90, -40});
  const engine::Vec2 last = cards[6]->GetNode().ToWorld({-90, 60});
  Drag(first, last - first, 10);
  EXPECT_EQ(std::ranges::count(cards, true, &match::CardView::IsDragged), 0);
  for (const engine::Vec2 place : engine::WayBetween(last, {0, 100})) scene.pointer.Move(place);
  const int chosen = cards[6]->Id;
  scene.pointer.Release({0, 100});
  EXPECT_EQ(played, (std::vector{std::pair{chosen, Location::Trick}}));
}

TEST_F(FingerTest, ASlideInASmallWindowPullsNoCardOut) {
  Hand().ShowLegalCards([](const auto&) { return true; }, false);
  const auto& cards = Hand().GetCardViews();
  constexpr engine::Vec2 Slanted{280, 102};
  constexpr float Pixel = 4;
  const auto inPixels = [](engine::Vec2 place) {
    return engine::Vec2{std::round(place.x / Pixel) * Pixel, std::round(place.y / Pixel) * Pixel};
  };
  for (int card = 0; card < 7; ++card) {
    const engine::Vec2 first = inPixels(cards[static_cast<std::size_t>(card)]->GetNode().ToWorld({-90, -60}));
    scene.pointer.Press(first);
    for (const engine::Vec2 place : engine::WayBetween(first, first + Slanted, 24)) {
      scene.pointer.Move(inPixels(place));
      scene.Step();
    }
    EXPECT_EQ(std::ranges::count(cards, true, &match::CardView::IsDragged), 0) << card;
    scene.pointer.Cancel();
    scene.Wait(0.5);
  }
}

TEST_F(FingerTest, TimeRunsOutWithACardUnderTheFinger) {
  constexpr engine::Vec2 PulledOut{0, 500}, OnlyTouched{0, 20};
  for (const engine::Vec2 way : {PulledOut, OnlyTouched}) {
    match::CardView& card = FindCard(true);
    Drag(CornerOf(card), way, 5);
    ASSERT_EQ(card.IsDragged, way == PulledOut);
    scene.GetBus().Publish(Messages::VisualizationMoveCard{
        {}, static_cast<Location>(Hand().Location), Location::Trick, card.Id, false, true});
    // He leads again at once.
    Hand().ShowLegalCards([](const auto&) { return true; }, false);
    scene.pointer.Move({0, 50});
    scene.pointer.Release({0, 100});
    scene.Wait(0.5);
    EXPECT_TRUE(played.empty());
    EXPECT_EQ(CountCards().at(Location::Trick).count(card.Id), 1u);
    EXPECT_EQ(card.GetNode().GetInParents<match::CardLocation>()->Location, static_cast<int>(Location::Trick));
  }
}

TEST_F(FingerTest, ACardThatWasTakenFromTheFingerStaysInTheHand) {
  match::CardView& card = FindCard(true);
  Drag(CornerOf(card), {0, 500}, 5);
  ASSERT_TRUE(card.IsDragged);
  Hand().SetIsMyTurn(false);
  Hand().SetIsMyTurn(true);
  Hand().ShowLegalCards([](const auto&) { return true; }, false);
  scene.Wait(0.5);
  scene.pointer.Move({0, 50});
  scene.pointer.Release({0, 100});
  EXPECT_TRUE(played.empty());
}

TEST_F(FingerTest, ARandomFingerNeverLosesACard) {
  // The match moves each played card at once.
  scene.GetBus().Subscribe<Messages::PlayerMovedCardToLocation>(owner, [this](const auto& message) {
    scene.GetBus().Publish(Messages::VisualizationMoveCard{
        {}, static_cast<Location>(Hand().Location), Location::Trick, message.CardId, false, true});
  });
  base::Random random{7};
  const auto anywhere = [&] {
    return engine::Vec2{static_cast<float>(random.Next(1400) - 700), static_cast<float>(random.Next(900) - 540)};
  };
  for (const auto& step : Read("ramsch", 2).Steps) {
    Apply(step, random.Next(4) == 0);
    if (model->Local->Phase < SimSkatPhase::Deal) continue;
    scene.pointer.Press(anywhere());
    for (int move = random.Next(6); move > 0; --move) {
      scene.pointer.Move(anywhere());
      scene.stage.Step(0.03 * random.Next(5));
    }
    if (random.Next(3) > 0) scene.pointer.Release(anywhere());
    CountCards();
  }
  scene.pointer.Cancel();
  scene.Wait(2);
  for (const auto* location : table->GetAllInChildren<match::CardLocation>(true)) {
    for (const match::CardView* card : location->GetCardViews()) {
      EXPECT_EQ(card->GetNode().GetInParents<match::CardLocation>(), location);
    }
  }
}

TEST_F(TableTest, ANewDeckChangesAllCardsInOneFrame) {
  PlayUntil(Read("pub", 1), [](const SkatLocalModel& local) { return local.LastTrickInfo.AllCardsPlayed(); });
  const auto decksShown = [this] {
    std::set<std::string> decks;
    for (const auto* card : table->GetAllInChildren<match::CardView>(true)) {
      const auto* picture = card->GetNode().FindBelow("CardImage")->Get<engine::Image>()->GetSprite();
      if (!picture) decks.insert("none");
      if (picture && !card->ShowsBack()) decks.insert(picture->GetName().substr(0, picture->GetName().rfind('/')));
    }
    return decks;
  };
  scene.Wait(0.5);
  EXPECT_EQ(decksShown(), std::set<std::string>{"cards/french"});
  const auto loading = scene.container.Get<interfaces::ICardSpritesService>().LoadCardDeck(
      SkatDeckNames::Bavarian, "wood", interfaces::DeckColorType::TwoColors);
  while (!loading.IsDone()) {
    scene.stage.Step(0.01);
    EXPECT_EQ(decksShown().size(), 1u);
  }
  EXPECT_EQ(decksShown(), std::set<std::string>{"cards/german"});
}

TEST(SkatCardOrderTest, HandsAreSortedForTheirGame) {
  const auto sorted = [](GameType game) {
    std::deque<match::CardView> cards(NumCards);
    std::vector<match::CardView*> hand;
    for (match::CardView& card : cards) {
      card.Id = static_cast<int>(hand.size());
      hand.push_back(&card);
    }
    SortCards(hand, game);
    std::vector<SimSkatPlayAction> first;
    for (const std::size_t place : {0, 3, 4, 5, 10, 11, 12, 31}) {
      first.push_back(static_cast<SimSkatPlayAction>(hand[place]->Id));
    }
    return first;
  };
  using enum SimSkatPlayAction;
  using Cards = std::vector<SimSkatPlayAction>;
  const Cards grand{ClubsJack, DiamondsJack, ClubsAce, ClubsTen, ClubsSeven, SpadesAce, SpadesTen, DiamondsSeven};
  EXPECT_EQ(sorted(GameType::Unknown), grand);
  EXPECT_EQ(sorted(GameType::Grand), grand);
  EXPECT_EQ(sorted(GameType::HeartsTrump),
            (Cards{ClubsJack, DiamondsJack, HeartsAce, HeartsTen, HeartsSeven, ClubsAce, ClubsTen, DiamondsSeven}));
  EXPECT_EQ(sorted(GameType::NullGame),
            (Cards{ClubsAce, ClubsJack, ClubsTen, ClubsNine, SpadesQueen, SpadesJack, SpadesTen, DiamondsSeven}));
  EXPECT_EQ(sorted(GameType::Ramsch),
            (Cards{ClubsJack, DiamondsJack, ClubsAce, ClubsTen, ClubsSeven, SpadesAce, SpadesTen, DiamondsSeven}));
}

// The buttons beside the hand, with the life cycle of a part of the screen.
class ActionButtonsTest : public TableTest {
 protected:
  ActionButtonsTest()
      : buttons(*scene.views.Load("table/ActionButtons", scene.stage.GetRoot(), &scene.container)
                     .Get<foundation::UiChildPresenter>()) {
    buttons.OnLoaded();
    buttons.OnBeforeOpen();
  }
  // Returns whether the two buttons can be pressed.
  std::pair<bool, bool> Offer(const std::vector<SimSkatPlayAction>& actions) {
    model->Local->LegalActionsClientPrediction.clear();
    for (const auto action : actions) {
      model->Local->LegalActionsClientPrediction[std::to_string(static_cast<int>(action))] = {};
    }
    scene.GetBus().Publish(Messages::GameModelUpdated{{}, model->Local});
    const auto isOn = [this](const char* name) { return scene.Find(name).Get<engine::Button>()->IsInteractable(); };
    return {isOn("GiftRestButton"), isOn("RestIsMineButton")};
  }
  // The picture of a seat's card in the last trick. Seat 0 is the local player's.
  std::string PictureOf(int seat) {
    return scene.Find(fmt::format("LastTrickCard{}", seat + 1)).Get<engine::Image>()->GetSprite()->GetName();
  }

  foundation::UiChildPresenter& buttons;
};

TEST_F(ActionButtonsTest, TheRestIsOfferedAsTheRulesAllow) {
  using enum SimSkatPlayAction;
  using Offered = std::pair<bool, bool>;
  model->Local->Round = {{.SoloPlayerIndex = 2}};
  model->Local->LocalPlayerIndex = 0;
  EXPECT_EQ(Offer({}), Offered(false, false));
  EXPECT_EQ(Offer({RequestGiftRest}), Offered(true, false));
  EXPECT_EQ(Offer({GiftRest, RequestPlayOpen}), Offered(true, true));
  model->Local->AnnouncedGameType = GameType::NullGame;
  EXPECT_EQ(Offer({RequestRestIsMine}), Offered(false, false)) << "only the soloist claims a Null";
  model->Local->LocalPlayerIndex = 2;
  EXPECT_EQ(Offer({RequestRestIsMine}), Offered(false, true));
}

TEST_F(ActionButtonsTest, TheLastTrickShowsWhoPlayedWhat) {
  scene.Click("ShowLastTrickButton");
  scene.Wait(0.5);
  EXPECT_TRUE(scene.Find("LastTrickEmptyContainer").IsActive());
  scene.Click("HideLastTrickButton");
  scene.Wait(0.5);
  EXPECT_EQ(scene.finger.Find("LastTrick"), nullptr);

  PlayUntil(Read("pub", 1), [](const SkatLocalModel& local) {
    return local.LastTrickInfo.AllCardsPlayed() && local.IsLocalPlayersTurn();
  });
  scene.Click("ShowLastTrickButton");
  scene.Wait(0.5);
  const SkatCoreGameTrickInfo& trick = model->Local->LastTrickInfo;
  const auto& deck = scene.container.Get<interfaces::ICardSpritesService>().GetDeckSprites();
  for (int card = 0; card < NumCardsInTrick; ++card) {
    const auto played = static_cast<std::size_t>(trick.Cards[static_cast<std::size_t>(card)]);
    EXPECT_EQ(PictureOf((trick.LeaderIndex + card - model->Local->LocalPlayerIndex + NumPlayers) % NumPlayers),
              deck.FrontCards[played]->GetName());
  }
  for (const auto& [suffix, width, height] :
       {std::tuple{"_phone", 2400, 1080}, {"_tablet", 1440, 1080}, {"", 1920, 1080}}) {
    scene.stage.GetScreen().Resize(width, height);
    scene.Wait(0.2);
    scene.stage.SavePicture(std::string{"skat_cards"} + suffix);
  }
  Offer({SimSkatPlayAction::RequestGiftRest});
  scene.Click("GiftRestButton");
  scene.Wait(0.5);
  EXPECT_EQ(scene.finger.Find("LastTrick"), nullptr) << "the partner's answer appears there";
}

// Some decks have their index in one corner only.
TEST_F(ActionButtonsTest, EveryDeckCanBeRead) {
  const auto check = [this](const std::string& place) {
    const auto& decks = scene.container.Get<shell::CardAssetsCatalog>();
    EXPECT_THAT(games::FindHiddenIndices(scene.stage.GetRoot(), decks), testing::IsEmpty()) << place;
  };
  const auto match = Read("pub", 1);
  PlayUntil(match, [](const SkatLocalModel& local) { return local.Phase == SimSkatPhase::Bidding; });
  const auto takeSkat = [this](SimSkatPlayAction card) {
    scene.GetBus().Publish(Messages::VisualizationMoveCard{
        {},
        Location::Skat,
        static_cast<Location>(table->FindBelow("LocalHand")->Get<match::CardLocation>()->Location),
        static_cast<int>(card),
        false,
        true});
  };
  takeSkat(SimSkatPlayAction::ClubsTen);
  takeSkat(SimSkatPlayAction::SpadesTen);
  scene.GetBus().Publish(Messages::ShowAnnouncePopup{});
  scene.Wait(1);
  check("hand below a popup");
  scene.GetBus().Publish(Messages::HideAnnouncePopup{});

  scene.Click("ShowLastTrickButton");
  for (const auto& step : match.Steps) {
    const bool completesTrick = model->Local->TrickInfo.Cards.size() == NumCardsInTrick - 1;
    Apply(step, !completesTrick);
    if (!completesTrick) continue;
    scene.Wait(0.6);
    check("trick");
  }
}

TEST_F(FingerTest, ACardIsDiscardedAndTakenBack) {
  scene.GetBus().Publish(Messages::ShowDiscardSkatPopup{});
  scene.GetBus().Publish(Messages::ShowPushSkatPreviewOutlines{{}, true});
  const auto hand = static_cast<Location>(Hand().Location);
  const int card = Hand().GetCardViews().front()->Id;
  scene.GetBus().Publish(Messages::VisualizationMoveCard{{}, hand, Location::PushSkat, card, false, true});
  scene.Wait(1);
  scene.stage.SavePicture("skat_cards_discard");
  const engine::Node& slot = scene.Find("Slot1");
  scene.finger.Tap(slot.GetPosition());
  EXPECT_EQ(played, (std::vector{std::pair{card, hand}}));
}

TEST_F(FingerTest, ACardThatIsDroppedOnTheFullSkatChangesPlacesWithTheNearerOne) {
  const auto hand = static_cast<Location>(Hand().Location);
  const auto skat = [this]() -> const std::vector<match::CardView*>& {
    return scene.Find("PushSkat").Get<match::CardLocation>()->GetCardViews();
  };
  // Moves the card as the match would.
  const auto move = [&](int card) {
    const bool isInHand = Hand().ContainsCard(card);
    scene.GetBus().Publish(Messages::VisualizationMoveCard{
        {}, isInHand ? hand : Location::PushSkat, isInHand ? Location::PushSkat : hand, card, false, true});
  };
  scene.GetBus().Subscribe<Messages::PlayerMovedCardToLocation>(owner,
                                                                [&](const auto& message) { move(message.CardId); });
  scene.GetBus().Publish(Messages::ShowPushSkatPreviewOutlines{{}, true});
  for (int discarded = 0; discarded < NumCardsInSkat; ++discarded) move(Hand().GetCardViews().back()->Id);
  // Drops a card on the cloth below the first one there.
  const auto drop = [&](int frames) {
    scene.Wait(1);
    match::CardView* brought = &FindCard(true);
    const engine::Vec2 target = skat().front()->GetNode().ToWorld({0, -240});
    Drag(CornerOf(*brought), target - CornerOf(*brought), frames);
    scene.pointer.Release(target);
    scene.Wait(1);
    return brought;
  };
  constexpr int ShortPress = 10, LongPress = 60;
  for (const int frames : {ShortPress, LongPress}) {
    const match::CardView* nearer = skat().front();
    match::CardView* other = skat().back();
    match::CardView* brought = drop(frames);
    EXPECT_TRUE(Hand().ContainsCard(nearer->Id)) << frames;
    EXPECT_EQ(skat(), (std::vector{other, brought})) << frames;
  }
  move(skat().front()->Id);
  match::CardView* only = skat().front();
  match::CardView* brought = drop(ShortPress);
  EXPECT_EQ(skat(), (std::vector{only, brought})) << "there was a free place";
}

TEST_F(FingerTest, TheCardOfTheSkatThatWasTouchedIsTakenBack) {
  scene.GetBus().Publish(Messages::ShowPushSkatPreviewOutlines{{}, true});
  const auto hand = static_cast<Location>(Hand().Location);
  for (int discarded = 0; discarded < NumCardsInSkat; ++discarded) {
    const int card = Hand().GetCardViews().back()->Id;
    scene.GetBus().Publish(Messages::VisualizationMoveCard{{}, hand, Location::PushSkat, card, false, true});
  }
  scene.Wait(1);
  match::CardView& touched = *scene.Find("PushSkat").Get<match::CardLocation>()->GetCardViews().front();
  // The drag leads across the other card.
  const engine::Vec2 edge = touched.GetNode().ToWorld({115, -100});
  constexpr engine::Vec2 Way{160, -200};
  Drag(edge, Way, 3);
  EXPECT_TRUE(touched.IsDragged);
  scene.pointer.Release(edge + Way);
  EXPECT_EQ(played, (std::vector{std::pair{touched.Id, hand}}));
}

TEST_F(FingerTest, ACardIsDrawnOutOfTheSkatHoweverSlowlyAndAlsoAJackInRamsch) {
  scene.GetBus().Publish(Messages::ShowPushSkatPreviewOutlines{{}, true});
  const auto hand = static_cast<Location>(Hand().Location);
  const int id = Hand().GetCardViews().front()->Id;
  scene.GetBus().Publish(Messages::VisualizationMoveCard{{}, hand, Location::PushSkat, id, false, true});
  scene.Wait(1);
  match::CardView& card = *scene.Find("PushSkat").Get<match::CardLocation>()->GetCardViews().front();
  const engine::Vec2 place = card.GetNode().GetPosition();
  const engine::Vec2 toHand = CornerOf(*Hand().GetCardViews().back()) - place;
  // The drag passes over cards that he could discard, but doesn't want to.
  Hand().ShowLegalCards([](const auto&) { return true; }, false);
  for (const bool isLegal : {true, false}) {
    for (const int frames : {5, 200}) {
      card.IsLegalMove = isLegal;
      played.clear();
      Drag(place, toHand, frames);
      EXPECT_TRUE(card.IsDragged) << frames;
      scene.pointer.Release(place + toHand);
      EXPECT_EQ(played, (std::vector{std::pair{id, hand}})) << frames;
      scene.Wait(1);
    }
  }
}

}  // namespace
}  // namespace skat
