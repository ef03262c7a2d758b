#include "games/test_recorded_match.h"

#include "interfaces/card_sprites.h"

namespace games {

RecordedMatchTest::RecordedMatchTest(const TestGame& testGame, std::string deckId)
    : GameplayTest(testGame), game(testGame), deck(std::move(deckId)) {
  showsViews = true;
}

void RecordedMatchTest::SetUp() {
  shared::PublicProfile profile;
  profile.PlayerName = Names.front();
  profile.Avatar = "Avatar_Female_1";
  profile.Statistics["GamesFinished"] = 3;
  Start(profile, {{"item_sc", 5000}});
  auto& decks = Get<interfaces::ICardSpritesService>();
  decks.InitWithUserPrefs();
  const auto loading = decks.LoadCardDeck(deck, game.ViewFolder, interfaces::DeckColorType::FourColors);
  scene.WaitUntil([&] { return loading.IsDone(); });
}

void RecordedMatchTest::Open(const std::string& recording) {
  recorded = rules::ReadRecordedMatch("src/games/" + game.ViewFolder + "/recordings/" + recording + ".match");
  nextStep = 0;
  SitDown(recorded.Match, recorded.TicketData);
}

void RecordedMatchTest::SitDown(const shared::Match& record, const shared::TicketData& ticketData) {
  StartMatch();
  matchModel->Match = record;
  matchModel->CreateTicketData = ticketData;
  matchModel->CreateTicketData.TableGroupId = "FixedEntry_" + std::to_string(record.PlayerOrder.size());
  matchModel->CreateTicketData.TableId = "table_3";
  matchModel->Ticket.TicketData = ticketData;
  const std::string avatars[] = {"Avatar_Female_1", "Avatar_Male_1", "Avatar_Female_2", "Avatar_Male_3",
                                 "Avatar_Female_5"};
  for (std::size_t seat = 0; seat < record.PlayerOrder.size(); ++seat) {
    shared::PublicProfile& profile = matchModel->PublicProfiles[record.PlayerOrder[seat]];
    profile.PlayerName = Names[seat];
    profile.Avatar = avatars[seat];
    profile.Level = 10 + static_cast<int>(seat) * 7;
    profile.Region = "BY";
  }
  match::CoreGameScreenUiData data;
  data.MatchModel = matchModel;
  scene.GetUi().Open(Get<interfaces::UiCatalog>().CoreGameScreen, interfaces::UiCanvasList::Screens, data);
  scene.Wait(1);
}

rules::CoreGameStep RecordedMatchTest::TakeNext(bool isInstant) {
  rules::CoreGameStep step = recorded.Steps.at(nextStep++);
  step.MoveInstant = isInstant;
  return step;
}

std::vector<rules::ClientMessage> RecordedMatchTest::Sent() const {
  const std::string method = "ApplyPlayerMessage ";
  std::vector<rules::ClientMessage> sent;
  for (const std::string& told : hub.told) {
    if (!told.starts_with(method)) continue;
    const auto message = base::FromJson<rules::CoreGamePlayerMessage>(told.substr(method.size()));
    if (message.Actions)
      sent.push_back(
          rules::DecodeMessage<rules::ClientMessage>(message.Actions->front(), match->Get<base::JsonProfile>()));
  }
  return sent;
}

void RecordedMatchTest::SaveAllSizes(const std::string& name) {
  for (const auto& [suffix, width, height] :
       {std::tuple{"_phone", 2400, 1080}, {"_tablet", 1440, 1080}, {"", 1920, 1080}}) {
    scene.stage.GetScreen().Resize(width, height);
    scene.Wait(0.3);
    Save(name + suffix);
  }
}

}  // namespace games
