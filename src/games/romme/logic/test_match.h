#pragma once

#include "games/romme/logic/install.h"
#include "games/romme/romme_game.h"
#include "games/romme/table/romme_piles_manager.h"
#include "games/test_gameplay.h"
#include "match/gameplay/match_views.h"
#include "rules/recorded_match.h"
#include "rules/romme/followed_player.h"

namespace romme {

// A recorded match of Romme on its real table.
class RommeMatchTest : public games::GameplayTest {
 protected:
  RommeMatchTest() : GameplayTest({shared::GameId::Romme, "romme", AddRommeWidgets, InstallRomme}) {
    showsViews = true;
  }

  void SetUp() override {
    shared::PublicProfile profile;
    profile.PlayerName = "Annika";
    profile.Avatar = "Avatar_Female_1";
    profile.Statistics["GamesFinished"] = 3;
    Start(profile, {{"item_sc", 5000}});
    auto& decks = Get<interfaces::ICardSpritesService>();
    decks.InitWithUserPrefs();
    const auto loading = decks.LoadCardDeck("ModernEnlarged", "romme", interfaces::DeckColorType::FourColors);
    scene.WaitUntil([&] { return loading.IsDone(); });
  }
  void InstallGame(base::Container& container) override { InstallRommeMatch(container); }

  void Open(const std::string& recording) {
    recorded = rules::ReadRecordedMatch("src/games/romme/recordings/" + recording + ".match");
    nextStep = 0;
    player.emplace(1);
    StartMatch();
    matchModel->Match = recorded.Match;
    matchModel->CreateTicketData = recorded.TicketData;
    matchModel->CreateTicketData.TableGroupId = "FixedEntry_3";
    matchModel->CreateTicketData.TableId = "table_3";
    matchModel->Ticket.TicketData = recorded.TicketData;
    const std::string names[] = {"Annika", "Karl", "Mia"};
    const std::string avatars[] = {"Avatar_Female_1", "Avatar_Male_1", "Avatar_Female_2"};
    for (std::size_t seat = 0; seat < recorded.Match.PlayerOrder.size(); ++seat) {
      shared::PublicProfile& profile = matchModel->PublicProfiles[recorded.Match.PlayerOrder[seat]];
      profile.PlayerName = names[seat];
      profile.Avatar = avatars[seat];
      profile.Level = 10 + static_cast<int>(seat) * 7;
      profile.Region = "BY";
    }
    match::CoreGameScreenUiData data;
    data.MatchModel = matchModel;
    scene.GetUi().Open(Get<interfaces::UiCatalog>().CoreGameScreen, interfaces::UiCanvasList::Screens, data);
    scene.Wait(1);
  }

  bool IsOver() const { return nextStep == recorded.Steps.size(); }
  // As if the service had just made it. Instant: as for a player who comes back.
  void ApplyNext(bool isInstant = false) {
    rules::CoreGameStep step = recorded.Steps.at(nextStep++);
    step.MoveInstant = isInstant;
    player->Follow(step);
    if (!isInstant) MakeOwnMove(*player->Heard().Value);
    Apply(std::move(step));
  }
  // What this player lays down lies there before the service has heard of it.
  void MakeOwnMove(const rules::IGameServerMessageValue& value) {
    using Messages = RommeCoreGameBusMessages;
    const auto* meld = dynamic_cast<const MeldCreatedMessageValue*>(&value);
    if (meld && Model().IsLocalPlayer(meld->ActivePlayerIndex) && !meld->IsAutoMove)
      Bus().Publish(Messages::CreateMeld{{}, meld->CreateMeldAction.MeldIndex, meld->CreateMeldAction.Cards});
    const auto* extension = dynamic_cast<const MeldExtendedMessageValue*>(&value);
    if (extension && Model().IsLocalPlayer(extension->ActivePlayerIndex) && !extension->IsAutoMove)
      Bus().Publish(Messages::ExtendMeld{{}, extension->ExtendMeldAction});
  }
  const std::string& LastKey() const { return player->Heard().Key; }
  RommeClientModel& Model() { return Get<RommeClientModel>(); }
  RommePilesManager& Piles() { return Get<RommePilesManager>(); }
  // The messages that the player has sent.
  std::vector<rules::ClientMessage> Sent() const {
    const std::string method = "ApplyPlayerMessage ";
    std::vector<rules::ClientMessage> sent;
    for (const std::string& told : hub.told) {
      if (!told.starts_with(method)) continue;
      const auto message = base::FromJson<rules::CoreGamePlayerMessage>(told.substr(method.size()));
      if (message.Actions)
        sent.push_back(rules::DecodeMessage<rules::ClientMessage>(message.Actions->front(), RommeJson()));
    }
    return sent;
  }
  void Save(const std::string& name) { scene.stage.SavePicture("romme_" + name); }
  // At the sizes of a monitor, a phone and a tablet.
  void SaveAllSizes(const std::string& name) {
    for (const auto& [suffix, width, height] :
         {std::tuple{"_phone", 2400, 1080}, {"_tablet", 1440, 1080}, {"", 1920, 1080}}) {
      scene.stage.GetScreen().Resize(width, height);
      scene.Wait(0.3);
      Save(name + suffix);
    }
  }

  rules::RecordedMatch recorded;
  std::size_t nextStep = 0;
  // Knows only the steps, and where they lay the cards.
  std::optional<RommePlayer> player;
};

}  // namespace romme
