#include "games/skat/screens/skat_speech_bubble.h"

#include <random>

#include "base/text.h"
#include "rules/skat/helper.h"

namespace skat {
namespace {

constexpr int FirstBid = 18;

std::string KeyOf(const std::string& line) {
  return "CoreGame.SpeechBubble." + line;
}

// There are three ways to say some things.
std::string AnyOf(const std::string& line) {
  static std::minstd_rand random{std::random_device{}()};
  return KeyOf(line + "_" + std::to_string(std::uniform_int_distribution{1, 3}(random)));
}

}  // namespace

void SkatCoreGameSpeechBubblePresenter::Init(int seat, bool isLocal) {
  playerIndex = seat;
  isLocalPlayer = isLocal;
  TakeSeat(seat);
  ListenToBidding();
  ListenToAnnouncements();
  ListenToEarlyEnds();
  messageBus->Subscribe<Messages::RequestedSpeechBubbleClosing>(WhileSeated(), [this](const auto& message) {
    if (!message.OnlyLocalPlayer || isLocalPlayer) HideMessageText(message.MinOpenTime);
  });
}

template <class Message, class Handler>
void SkatCoreGameSpeechBubblePresenter::WhenMine(Handler handler) {
  messageBus->Subscribe<Message>(WhileSeated(), [this, handler = std::move(handler)](const Message& message) {
    if (message.Player.Value == playerIndex) handler(message);
  });
}

void SkatCoreGameSpeechBubblePresenter::Say(const std::string& key, const AudioClip* sound, bool moveInstant,
                                            Place place) {
  ShowMessageText(l10n->GetText(key), sound, moveInstant, place);
}

void SkatCoreGameSpeechBubblePresenter::ListenToBidding() {
  messageBus->Subscribe<Messages::DealStarted>(WhileSeated(), [this](const auto& message) {
    const auto role = SimSkatHelper::PlayerIndexToLocation(playerIndex, message.RoundIndex);
    if (role == SimSkatCardLocation::Forehand) Say(KeyOf("IamStarting"), nullptr, message.MoveInstant);
  });
  messageBus->Subscribe<Messages::BiddingStarted>(WhileSeated(),
                                                  [this](const auto& message) { OnBiddingStarted(message); });
  WhenMine<Messages::PlayerBiddingAction>([this](const auto& message) { OnPlayerBiddingAction(message); });
}

void SkatCoreGameSpeechBubblePresenter::OnBiddingStarted(const Messages::BiddingStarted& message) {
  const SkatCoreGameBiddingInfo& info = message.BiddingInfo;
  const bool isNext = message.NextPlayer.Value == playerIndex;
  if (!info.BiddingLocationChanged && !info.ListeningLocationChanged && isNext && !isLocalPlayer) {
    Say(KeyOf("Thinking"), nullptr, message.MoveInstant);
  } else if (info.NextBiddingValue != FirstBid) {
    if (isNext && isLocalPlayer) HideMessageText({});
  } else {
    const auto role = SimSkatHelper::PlayerIndexToLocation(playerIndex, message.RoundIndex);
    if (role == info.ListeningLocation) Say(KeyOf("Listening"), nullptr, message.MoveInstant);
    if (role == info.BiddingLocation) Say(KeyOf("Telling"), nullptr, message.MoveInstant);
  }
}

void SkatCoreGameSpeechBubblePresenter::OnPlayerBiddingAction(const Messages::PlayerBiddingAction& message) {
  const std::vector<std::string> value{std::to_string(message.BiddingValue)};
  switch (message.Bidding) {
    case SimSkatBiddingAction::Pass:
      return Say(AnyOf("Pass"), &skatAudioCatalog->BiddingPass, message.MoveInstant);
    case SimSkatBiddingAction::Accept:
      return ShowMessageText(l10n->GetText(AnyOf("Accept"), value), &skatAudioCatalog->BiddingAccept,
                             message.MoveInstant);
    case SimSkatBiddingAction::Bid:
      return ShowMessageText(l10n->GetText(KeyOf("Bid"), value), &skatAudioCatalog->BiddingAsk, message.MoveInstant);
    default:
      return;
  }
}

void SkatCoreGameSpeechBubblePresenter::ListenToAnnouncements() {
  const AudioClip* usual = &skatAudioCatalog->SpeechBubbleDefault;
  WhenMine<Messages::HandGameAnnounced>([this, usual](const auto& message) {
    if (isLocalPlayer || message.AnnounceHandGame == SimSkatAnnounceHandGameAction::Unknown) return;
    Say(KeyOf(base::NameOf(message.AnnounceHandGame)), usual, message.MoveInstant);
  });
  WhenMine<Messages::GrandHandGameAnnounced>([this, usual](const auto& message) {
    if (message.AnnounceGrandHandGame == SimSkatAnnounceGrandHandAction::Unknown) return;
    Say(KeyOf(base::NameOf(message.AnnounceGrandHandGame)), usual, message.MoveInstant);
  });
  WhenMine<Messages::MultiplierAnnounced>([this](const auto& message) { OnMultiplierAnnounced(message); });
  WhenMine<Messages::DeclaringStarted>([this, usual](const auto& message) {
    if (!isLocalPlayer) Say(KeyOf("Declaring"), usual, message.MoveInstant);
  });
  messageBus->Subscribe<Messages::PlayersDecidingContraRe>(WhileSeated(), [this, usual](const auto& message) {
    if (std::ranges::find(message.PlayerIndices, playerIndex) == message.PlayerIndices.end()) return;
    Say(KeyOf("Thinking"), usual, message.MoveInstant);
  });
  WhenMine<Messages::PlayerContraReAction>([this](const auto& message) {
    using Action = SimSkatAnnounceContraReAction;
    if (message.Action == Action::Unknown) return;
    const bool passes = message.Action == Action::PassContra || message.Action == Action::PassRe;
    const char* line = message.Action == Action::PassContra ? "Pass.Contra"
                       : message.Action == Action::PassRe   ? "Pass.Re"
                       : message.Action == Action::Contra   ? "Contra"
                                                            : "Re";
    Say(KeyOf(line), passes ? &skatAudioCatalog->BiddingPass : &skatAudioCatalog->BiddingAccept, message.MoveInstant);
  });
}

void SkatCoreGameSpeechBubblePresenter::OnMultiplierAnnounced(const Messages::MultiplierAnnounced& message) {
  using Multiplier = SimSkatAnnounceMultiplierAction;
  const std::string game = l10n->GetText(SkatLocaKeyHelper::GetAnnounceGameTypeActionKey(
      message.AnnounceGameType, cardSpritesService->CurrentLocaPrefix()));
  const std::string multiplier =
      message.AnnounceMultiplier == Multiplier::Basic
          ? ""
          : " " + l10n->GetText(SkatLocaKeyHelper::GetAnnounceMultiplierTerm(message.AnnounceMultiplier));
  const std::string hand = message.AnnounceHandGameAction == SimSkatAnnounceHandGameAction::HandGame
                               ? " " + l10n->GetText(KeyOf("AnnounceHand"))
                               : "";
  ShowMessageText(base::RemoveDuplicateSpaces(l10n->GetText(KeyOf("Announce"), {game, multiplier, hand})),
                  &skatAudioCatalog->AnnounceGame, message.MoveInstant,
                  message.AnnounceMultiplier == Multiplier::Ouvert ? BelowOpenCards : Usual);
}

void SkatCoreGameSpeechBubblePresenter::ListenToEarlyEnds() {
  const auto say = [this](const auto& message) { SayRequest(message.Action, message.IsNullGame, message.MoveInstant); };
  WhenMine<Messages::PlayerGiftRestAction>(say);
  WhenMine<Messages::PlayerRestIsMineAction>(say);
  WhenMine<Messages::PlayerPlayOpenAction>(say);
}

// Playing with open cards is offered in the words of who claims the rest.
void SkatCoreGameSpeechBubblePresenter::SayRequest(SimSkatPlayAction action, bool isNullGame, bool moveInstant) {
  using Action = SimSkatPlayAction;
  struct Line {
    Action action;
    const char* key;
    bool hasNullForm;
    Place place;
  };
  static constexpr Line Lines[] = {{Action::GiftRest, "GiftRest", true, BelowOpenCards},
                                   {Action::RequestGiftRest, "RequestGiftRest", true, BelowOpenCards},
                                   {Action::AcceptGiftRest, "AcceptGiftRest", false, BelowOpenCards},
                                   {Action::DenyGiftRest, "DenyGiftRest", false, BelowOpenCards},
                                   {Action::RequestRestIsMine, "RequestRestIsMine", true, BelowOpenCards},
                                   {Action::AcceptRestIsMine, "AcceptRestIsMine", false, Usual},
                                   {Action::DenyRestIsMine, "DenyRestIsMine", false, Usual},
                                   {Action::RequestPlayOpen, "RequestRestIsMine", true, BelowOpenCards},
                                   {Action::AcceptPlayOpen, "AcceptRestIsMine", false, Usual},
                                   {Action::DenyPlayOpen, "DenyRestIsMine", false, Usual}};
  const auto line = std::ranges::find(Lines, action, &Line::action);
  if (line == std::end(Lines)) return;
  const std::string key = std::string{isNullGame && line->hasNullForm ? "Null." : ""} + line->key;
  Say(KeyOf(key), &skatAudioCatalog->SpeechBubbleDefault, moveInstant, line->place);
}

}  // namespace skat
