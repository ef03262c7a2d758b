// Times frames at a table of Skat in full play, compared with bare SDL draws of the same quads, and finds the frames of
// a whole match that are late because of work on the main thread. Run it from the project's folder.

#include "match/gameplay/match_chat_model.h"
#include "match/gameplay/match_messages.h"
#include "measured_match.h"
#include "rules/skat/helper.h"
#include "skat_player.h"

namespace {

using Messages = skat::SkatCoreGameMessages;
using Location = skat::SimSkatCardLocation;

// The liveliest moment of a match, for as long as it is needed: the whole hand moves, a card flies and turns over,
// somebody speaks, and the player's time runs.
class FullPlay {
 public:
  FullPlay(DrivenApp& drivenApp, const skat::SkatLocalModel& playedModel)
      : app(drivenApp), bus(app.Get<foundation::IMessageBus>()), model(playedModel) {}

  void Frame(int number) {
    constexpr int HandMoves = 6;
    constexpr int Flight = 24;
    if (number % HandMoves == 0) SortHand(number / HandMoves);
    if (number % Flight == 0) Fly(number / Flight % 2 == 0);
    if (number % Flight == 0) Speak(number / Flight);
    app.clock.Step(std::chrono::milliseconds{16});
    app.app->GetLoop().RunFrame();
  }

 private:
  void SortHand(int turn) {
    using Game = skat::SimSkatAnnounceGameTypeAction;
    constexpr Game Games[] = {Game::DiamondsTrump, Game::NullGame, Game::HeartsTrump, Game::SpadesTrump};
    bus.Publish(Messages::VisualizationSortLocalPlayerCards{.AnnounceGameType = Games[turn % 4]});
  }
  void Fly(bool away) {
    const Location hand = skat::SimSkatHelper::PlayerIndexToLocation(
        (model.LocalPlayerIndex + 1) % model.NumberOfPlayers, model.CurrentRoundIndex);
    bus.Publish(Messages::VisualizationMoveCard{
        .Source = away ? hand : Location::Trick, .Target = away ? Location::Trick : hand, .CardId = 0});
  }
  void Speak(int turn) {
    bus.Publish(match::MatchChatMessages::MatchChatMessageReceived{
        .PlayerIndex = turn % model.NumberOfPlayers,
        .Context = match::MatchChatContext::Text,
        .Key = turn % 2 == 0 ? "CoreGame.Chat.Hello" : "CoreGame.Chat.GoodLuck"});
  }

  DrivenApp& app;
  foundation::IMessageBus& bus;
  const skat::SkatLocalModel& model;
};

void MeasureFullPlay() {
  DrivenApp app{skat::SkatGame()};
  SkatPlayer player{app};
  player.takesPictures = false;
  if (!player.EnterLobby()) return;
  player.SitDown();
  const bool isHisTurn = app.RunUntil([&] {
    player.Act();
    return player.MayPlayCard();
  });
  if (!isHisTurn) return;
  app.Screen().SetDrawsEveryFrame(true);
  FullPlay play{app, *player.model};
  for (int frame = 0; frame < 120; ++frame) play.Frame(frame);
  bench::MeasureFrames("A table in full play", app.Screen().GetRenderer(), app.Screen().GetSize(), 240,
                       [&](int frame) { play.Frame(frame); });
}

}  // namespace

int main() {
  MeasureFullPlay();
  bench::MeasureMatch<SkatPlayer>(skat::SkatGame(), SkatPlayer::Table());
}
