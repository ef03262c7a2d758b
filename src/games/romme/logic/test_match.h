#pragma once

#include "games/romme/logic/install.h"
#include "games/romme/romme_game.h"
#include "games/romme/table/romme_piles_manager.h"
#include "games/test_recorded_match.h"
#include "rules/romme/followed_player.h"

namespace romme {

// A recorded match of Romme on its real table.
class RommeMatchTest : public games::RecordedMatchTest {
 protected:
  RommeMatchTest()
      : RecordedMatchTest({shared::GameId::Romme, "romme", AddRommeWidgets, InstallRomme}, "ModernEnlarged") {}

  void InstallGame(base::Container& container) override { InstallRommeMatch(container); }

  void Open(const std::string& recording) {
    player.emplace(1);
    RecordedMatchTest::Open(recording);
  }
  void ApplyNext(bool isInstant = false) {
    rules::CoreGameStep step = TakeNext(isInstant);
    player->Follow(step);
    if (!isInstant) MakeOwnMove(*player->Heard().Value);
    Apply(std::move(step));
  }
  // What this player lays down is on the table before the service has heard of it.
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

  // Knows only the steps, and from them where the cards are.
  std::optional<RommePlayer> player;
};

}  // namespace romme
