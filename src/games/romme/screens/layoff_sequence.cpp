#include "games/romme/screens/layoff_sequence.h"

#include "base/collections.h"
#include "base/log.h"
#include "engine/motion/node_tweens.h"
#include "shared/domains/matchmaking.h"

namespace romme {
namespace {

// A card of a hand that is laid open, by its id.
const RommeCardVo* FindCard(const RommeRoundResult& result, int seat, int cardId) {
  for (const PlayerCardsData& hand : result.PlayerCardsData) {
    if (hand.PlayerIndex != seat) continue;
    if (const auto* card = base::FindBy(hand.PlayerCards, &RommeCardVo::Id, cardId)) return card;
  }
  return nullptr;
}

std::string ToLoss(int points) {
  return points == 0 ? "0" : "–" + std::to_string(std::abs(points));
}

std::string ToGain(int points) {
  return "+" + std::to_string(points);
}

}  // namespace

void LayoffSequencePresenter::OnLoaded() {
  audioService->PreloadSfx(rommeAudioCatalog->LayoffCardScore);
  Animator->On("PlaySfx", *this, [this](const std::string& soundId) { PlaySfx(soundId); });
}

void LayoffSequencePresenter::PlaySfx(const std::string& soundId) {
  const RommeAudioCatalog& sounds = *rommeAudioCatalog;
  for (const auto* sound :
       {&sounds.LayoffTransitionToScore, &sounds.LayoffScoreCountStep1, &sounds.LayoffScoreCountStep2,
        &sounds.LayoffScoreCalculation, &sounds.LayoffScoreCountStepBonus}) {
    if (sound->AudioClipName == soundId) return audioService->PlaySfx(*sound);
  }
  base::LogWarning("PlaySfx with unknown soundId: {}", soundId);
}

std::vector<LayoffSequencePresenter::Place> LayoffSequencePresenter::GetPlaces() const {
  std::vector<Place> places;
  int loser = 0;
  for (int place = 0; place < rommeClientModel->NumberOfPlayers; ++place) {
    const int seat = rommeClientModel->ConvertFromLocalPlayerBasedIndex(place);
    const bool isWinner = seat == roundResult.RoundWinnerPlayerIndex;
    places.push_back({seat, isWinner ? -1 : loser++});
  }
  return places;
}

int LayoffSequencePresenter::GetRoundScore(int seat) const {
  const auto index = static_cast<std::size_t>(seat);
  return index < roundResult.RoundScores.size() ? roundResult.RoundScores[index] : 0;
}

engine::Node& LayoffSequencePresenter::GetBubble(const Place& place) const {
  return place.Loser < 0 ? *WinnerScoreBubble : *losers->Loser[static_cast<std::size_t>(place.Loser)].ScoreBubble;
}

void LayoffSequencePresenter::ShowLayoffSequence(const RommeRoundResult& result, const match::MatchModel& matchModel) {
  ResetLayoffSequence();
  ReturnBubbles();
  const std::string layer = "PlayerAmount_" + std::to_string(rommeClientModel->NumberOfPlayers);
  PlayerAmounts->SetActiveLayer(layer);
  const engine::Node* layerNode = PlayerAmounts->GetNode().Find(layer);
  losers = layerNode ? layerNode->Get<LayoffLosersWidget>() : nullptr;
  GetNode().SetActive(true);
  roundResult = result;
  // Without a winner, or a layout for this number of players, the scores follow at once.
  if (!losers || result.RoundWinnerPlayerIndex < 0) return EndSequence();

  const auto& options = matchModel.Ticket.TicketData.Data;
  const auto ruleSet = options.find(shared::TicketDataConstants::RulesetKey);
  scoreCalculation = RommeRuleSet::TryGetRulesetOption<const IRommeScoreCalculation*>(
                         ruleSet == options.end() ? "" : ruleSet->second, RommeRulesetOptions::ScoreCalculation)
                         .value_or(nullptr);
  RegisterPiles();
  for (const Place& place : GetPlaces()) {
    engine::Text& name = place.Loser < 0 ? *WinnerName : *losers->Loser[static_cast<std::size_t>(place.Loser)].Name;
    name.SetText(profiles.Get(matchModel, place.Seat).PlayerName);
  }
  for (LayoffLoserWidget* loser : losers->Loser) {
    loser->ScoreTextField->SetText("0");
    loser->MergeScoreTextField->SetText("0");
  }
  WinnerScoreTextField->SetText("0");
  Animator->SetInteger("NumberOfPlayers", rommeClientModel->NumberOfPlayers);
  ListenToAnimator();
  Animator->SetTrigger("Start");
  audioService->PlaySfx(rommeAudioCatalog->LayoffCleanBoard);
}

void LayoffSequencePresenter::HideLayoffSequence() {
  UnregisterPiles();
  ResetLayoffSequence();
  ReturnBubbles();
  GetNode().SetActive(false);
}

void LayoffSequencePresenter::RegisterPiles() {
  UnregisterPiles();
  for (LayoffLoserWidget* loser : losers->Loser) {
    if (pilesManager->IsPileViewRegistered(*loser->Pile)) continue;
    pilesManager->RegisterPileView(*loser->Pile);
    registeredPileViews.push_back(loser->Pile.Get());
  }
}

void LayoffSequencePresenter::UnregisterPiles() {
  if (registeredPileViews.empty()) return;
  // If the table is left during the count, cards that stay here would be lost.
  pilesManager->CollectCards({static_cast<int>(RommePileType::LayOffSequencePile)},
                             static_cast<int>(RommePileType::Temp));
  for (const RommePileView* pile : std::exchange(registeredPileViews, {})) pilesManager->UnregisterPileView(*pile);
}

void LayoffSequencePresenter::ListenToAnimator() {
  const std::string players = "_" + std::to_string(rommeClientModel->NumberOfPlayers) + "Players";
  Animator->OnLeave("Intro" + players, untilReset, [this] {
    SkipButton->Clicked.Subscribe(untilReset, [this] { EndSequence(); });
    StartCardSequence();
  });
  Animator->OnEnter("HandleBonus" + players, untilReset, [this] { HandleBonus(); });
  Animator->OnEnter("BonusScoreHighlight", untilReset, [this] {
    WinnerScoreTextField->SetText(ToGain(GetRoundScore(roundResult.RoundWinnerPlayerIndex)));
  });
  Animator->OnLeave("BonusScoreHighlight", untilReset, [this] { MoveScoreBubbles(); });
  Animator->OnLeave("Outro" + players, untilReset, [this] { EndSequence(); });
}

void LayoffSequencePresenter::StartCardSequence() {
  engine::Sequence sequence{untilReset};
  float start = 0;
  for (const Place& place : GetPlaces()) {
    const int score = GetRoundScore(place.Seat);
    if (place.Loser < 0) {
      const bool hasBonus = scoreCalculation && roundResult.IsHandRummy;
      WinnerScoreTextField->SetText(ToGain(hasBonus ? scoreCalculation->RemoveHandRummyPoints(score) : score));
      continue;
    }
    losers->Loser[static_cast<std::size_t>(place.Loser)].MergeScoreTextField->SetText(ToLoss(score));
    const int hand = rommeClientModel->ConvertToLocalPlayerBasedIndex(place.Seat);
    const RommePileView* source = pilesManager->GetPileView(RommePileType::PlayerHand, hand);
    const int cards = source ? source->AmountCards() : 0;
    const auto points = std::make_shared<int>(0);
    for (int card = 0; card < cards; ++card)
      sequence.Insert(start + static_cast<float>(card) * CardsMovementDelay,
                      [this, place, points] { LayCard(place, *points); });
    start += static_cast<float>(cards) * CardsMovementDelay + DelayBetweenCardSequences;
  }
  sequence.AppendInterval(1);
  sequence.Append([this] { Animator->SetTrigger("AddWinnerPoints"); });
}

void LayoffSequencePresenter::LayCard(const Place& place, int& points) {
  const int hand = rommeClientModel->ConvertToLocalPlayerBasedIndex(place.Seat);
  const RommePileView* source = pilesManager->GetPileView(RommePileType::PlayerHand, hand);
  if (!source || source->AmountCards() == 0) return;
  const LayoffLoserWidget& loser = losers->Loser[static_cast<std::size_t>(place.Loser)];
  match::PileCardView& cardView = *source->GetCardViews().front();
  pilesManager->MoveCardToPile(&cardView, loser.Pile.Get());
  if (const RommeCardVo* card = FindCard(roundResult, place.Seat, cardView.GetId())) {
    cardViewFactory->SetCardValues(cardView, static_cast<int>(card->Suit), static_cast<int>(card->Rank));
    cardView.UpdateCardView(false);
    points += RommeCoreGameSettings::RankScoreValues(card->Rank);
  }
  loser.ScoreTextField->SetText(ToLoss(points));
  audioService->PlaySfx(rommeAudioCatalog->LayoffCardScore);
  audioService->PlaySfx(rommeAudioCatalog->PlaceCard);
}

void LayoffSequencePresenter::HandleBonus() {
  if (!roundResult.IsHandRummy) return MoveScoreBubbles();
  BonusScoreTextField->SetText(scoreCalculation ? scoreCalculation->HandRummyRule().DisplayString() : "");
  Animator->SetTrigger("ShowBonus");
}

void LayoffSequencePresenter::MoveScoreBubbles() {
  Animator->SetTrigger("MoveScoreBubbles");
  engine::Sequence sequence{untilReset};
  for (const Place& place : GetPlaces()) {
    engine::Node& bubble = GetBubble(place);
    const int target = rommeClientModel->ConvertToLocalPlayerBasedIndex(place.Seat);
    const float start = static_cast<float>(target) * DelayBetweenFlights;
    flownBubbles.emplace_back(&bubble, bubble.GetLocalPosition());
    const engine::Vec2 seat = ScoreBubbleTarget[static_cast<std::size_t>(target)].GetPosition();
    sequence.Insert(start, engine::MoveInWorldTo(bubble, seat, FlightTime).SetEase(engine::Ease::InOutCubic));
    sequence.Insert(start, [this] { audioService->PlaySfx(rommeAudioCatalog->LayoffScoreBubbleMovement); });
  }
  sequence.Append([this] { Animator->SetTrigger("AddFinalPoints"); });
}

void LayoffSequencePresenter::EndSequence() {
  ResetLayoffSequence();
  audioService->PlaySfx(rommeAudioCatalog->LayoffTransitionResult);
  messageBus->Publish(RommeCoreGameBusMessages::ShowRoundResult{{}, false});
}

void LayoffSequencePresenter::ResetLayoffSequence() {
  untilReset.EndWork();
  for (const auto& [bubble, position] : flownBubbles) engine::KillTweens(*bubble);
  if (Animator->IsActiveAndEnabled()) Animator->SetTrigger("Reset");
}

// Not called at the end of the sequence: the bubbles are still visible then, and stay where they have landed.
void LayoffSequencePresenter::ReturnBubbles() {
  for (const auto& [bubble, position] : std::exchange(flownBubbles, {})) bubble->SetLocalPosition(position);
}

}  // namespace romme
