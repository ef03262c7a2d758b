#include "games/skat/screens/skat_speech_bubble.h"

#include <random>

#include "base/collections.h"
#include "rules/skat/helper.h"

namespace skat {
namespace {

constexpr int FirstBid = 18;

std::string KeyOf(const std::string& line) {
  return "CoreGame.SpeechBubble." + line;
}

// Picks one of the three variants of a line.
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
    if (!base::Contains(message.PlayerIndices, playerIndex)) return;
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
  const std::string game = GetAnnouncedGameText(
      *l10n, cardSpritesService->CurrentLocaPrefix(), message.AnnounceGameType, message.AnnounceMultiplier,
      message.AnnounceHandGameAction == SimSkatAnnounceHandGameAction::HandGame);
  ShowMessageText(l10n->GetText(KeyOf("Announce"), {game}), &skatAudioCatalog->AnnounceGame, message.MoveInstant,
                  message.AnnounceMultiplier == SimSkatAnnounceMultiplierAction::Ouvert ? BelowOpenCards : Usual);
}

void SkatCoreGameSpeechBubblePresenter::ListenToEarlyEnds() {
  const auto say = [this](const auto& message) {
    using enum SimSkatPlayAction;
    // A player who answers a claim has closed cards, while the claimer's are being opened.
    constexpr std::array AnswersToClaims{AcceptRestIsMine, DenyRestIsMine, AcceptPlayOpen, DenyPlayOpen};
    const bool answersClaim = base::Contains(AnswersToClaims, message.Action);
    ShowMessageText(
        GetEarlyEndText(*l10n, "CoreGame.SpeechBubble", base::NameOf(message.Action), message.To, message.IsNullGame),
        &skatAudioCatalog->SpeechBubbleDefault, message.MoveInstant, answersClaim ? Usual : BelowOpenCards);
  };
  WhenMine<Messages::PlayerGiftRestAction>(say);
  WhenMine<Messages::PlayerRestIsMineAction>(say);
  WhenMine<Messages::PlayerPlayOpenAction>(say);
}

}  // namespace skat
