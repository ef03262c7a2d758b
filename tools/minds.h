#pragma once

#include "base/random.h"
#include "recorded_player.h"
#include "rules/maumau/helper.h"
#include "rules/maumau/model_text.h"
#include "rules/messages.h"
#include "rules/romme/deal.h"
#include "rules/romme/followed_player.h"
#include "rules/skat/messages.h"
#include "rules/skat/state.h"
#include "rules/step_changes.h"
#include "rules/tarot/messages.h"

// Players who decide at random, so that everything happens.
namespace tools {

class SkatMind final : public Mind {
 public:
  explicit SkatMind(std::uint32_t seed) : random(seed) {}

  void Hear(const rules::CoreGameStep& step) override {
    for (const auto& bytes : step.Messages) {
      const auto told = skat::SkatGameServerMessageUtils::GetGameServerMessage(bytes);
      messages.insert(told.Key);
      if (const auto* next = dynamic_cast<const skat::ActionTimeoutMessageValue*>(told.Value.get())) turn = *next;
    }
  }

  rules::ByteLists Decide() override {
    std::vector<int> legal;
    std::vector<int> cards;
    for (const auto& [action, prediction] : std::exchange(turn.LegalActionsClientPrediction, {})) {
      legal.push_back(std::stoi(action));
      if (legal.back() < skat::NumCards) cards.push_back(legal.back());
    }
    if (legal.empty()) return {};
    // Mostly he plays on.
    const bool endsEarly = random.Next(12) == 0;
    std::vector<int> chosen{Take(cards.empty() || endsEarly ? legal : cards)};
    // Discards, game and announcement are sent as one decision. The table ignores what it didn't ask for.
    const bool laysDown = turn.Phase == skat::SimSkatPhase::AnnouncingDiscardSkat;
    if (laysDown) chosen.push_back(Take(cards));
    if (laysDown || turn.Phase == skat::SimSkatPhase::AnnouncingGameType) {
      chosen.push_back(static_cast<int>(skat::SimSkatAnnounceGameTypeAction::DiamondsTrump) + random.Next(6));
      chosen.push_back(static_cast<int>(random.Next(3) == 0 ? skat::SimSkatAnnounceMultiplierAction::Ouvert
                                                            : skat::SimSkatAnnounceMultiplierAction::Basic));
    }
    rules::ByteLists encoded;
    for (const int action : chosen) encoded.push_back(rules::EncodeAction({action}));
    return encoded;
  }

 private:
  // Removes a random action from `actions` and returns it.
  int Take(std::vector<int>& actions) {
    const int index = random.Next(static_cast<int>(actions.size()));
    const int taken = actions[static_cast<std::size_t>(index)];
    actions.erase(actions.begin() + index);
    return taken;
  }

  base::Random random;
  skat::ActionTimeoutMessageValue turn;
};

class RommeMind : public Mind {
 public:
  explicit RommeMind(std::uint32_t seed) : player(static_cast<std::int32_t>(seed)) {}

  void Hear(const rules::CoreGameStep& step) override {
    player.Follow(step);
    messages.insert(player.Heard().Key);
  }
  rules::ByteLists Decide() override { return Encode(player.Decide()); }

 protected:
  static rules::ByteLists Encode(const std::optional<rules::ClientMessage>& message) {
    if (!message) return {};
    return {rules::EncodeMessage(*message, romme::RommeJson())};
  }

  romme::RommePlayer player;
};

// Does what the lesson tells him.
class RommePupil final : public RommeMind {
 public:
  explicit RommePupil(std::uint32_t seed) : RommeMind(seed) {
    rules::CoreGameRandom unseen(0);
    moves = romme::MovesInLesson(romme::DealLesson(3, 0, unseen), 0);
  }
  rules::ByteLists Decide() override {
    if (!player.IsOnTheMove() || next == moves.size()) return {};
    return Encode(player.Ask(moves[next++]));
  }

 private:
  std::vector<romme::Move> moves;
  std::size_t next = 0;
};

// Keeps all cards to himself, until the draw pile runs out.
class RommeHoarder final : public RommeMind {
 public:
  using RommeMind::RommeMind;
  rules::ByteLists Decide() override {
    using Kind = romme::Move::Kind;
    if (!player.IsOnTheMove()) return {};
    const bool hasDrawn = player.Hand().size() > romme::RommeCoreGameSettings::NumberOfDealCardsPerPlayer;
    if (!hasDrawn) return Encode(player.Ask({.kind = Kind::Draw}));
    return Encode(player.Ask({.kind = Kind::Discard, .cardIds = {player.Hand().front().Id}}));
  }
};

// Mostly plays a card, and calls "Mau" more often than not.
class MauMauMind : public Mind {
 public:
  explicit MauMauMind(std::uint32_t seed) : random(seed) {}

  void Hear(const rules::CoreGameStep& step) override {
    for (const auto& change : rules::ReadChanges(step)) {
      model = text.Read({change.Patch, change.Hash});
      messages.insert(base::NameOf(model.Phase));
      const auto reason = model.CurrentRound().DrawCardsInfo.DrawCardReason;
      if (model.Phase == maumau::SimMauMauPhase::DrawCards) messages.insert(base::NameOf(reason));
    }
  }

  rules::ByteLists Decide() override {
    std::vector<int> others;
    std::vector<int> cards;
    for (const auto& [name, prediction] : std::exchange(model.LegalActionsClientPrediction, {})) {
      const int action = std::stoi(name);
      (maumau::SimMauMauHelper::IsCardAction(action) ? cards : others).push_back(action);
    }
    const auto call = std::find(others.begin(), others.end(), static_cast<int>(Play::AnnounceLastCard));
    const bool mayCall = call != others.end();
    if (mayCall) others.erase(call);
    if (others.empty() && cards.empty()) return {};
    if (cards.empty() || random.Next(10) < patience) return {EncodeOneOf(others)};
    if (mayCall && random.Next(3) > 0) return {Encode(static_cast<int>(Play::AnnounceLastCard)), EncodeOneOf(cards)};
    return {EncodeOneOf(cards)};
  }

 protected:
  // How many times in ten he draws though he could play.
  int patience = 1;

 private:
  using Play = maumau::SimMauMauPlayAction;

  static std::vector<std::uint8_t> Encode(int action) { return rules::EncodeAction({action}); }
  std::vector<std::uint8_t> EncodeOneOf(const std::vector<int>& actions) {
    return Encode(actions.at(static_cast<std::size_t>(random.Next(static_cast<int>(actions.size())))));
  }

  base::Random random;
  maumau::ModelText text;
  maumau::MauMauClientDataModel model;
};

// Draws until the pile has run out.
class MauMauHoarder final : public MauMauMind {
 public:
  explicit MauMauHoarder(std::uint32_t seed) : MauMauMind(seed) { patience = 7; }
};

// Plays no card at all, so that the round ends when none is left to draw.
class MauMauMiser final : public MauMauMind {
 public:
  explicit MauMauMiser(std::uint32_t seed) : MauMauMind(seed) { patience = 10; }
};

class TarotMind final : public Mind {
 public:
  explicit TarotMind(std::uint32_t seed) : random(seed) {}

  void Hear(const rules::CoreGameStep& step) override {
    told = {};
    if (step.Messages.empty()) return;
    told = rules::DecodeMessage<rules::GameServerMessage>(step.Messages.at(0), tarot::TarotJson());
    messages.insert(told.Key);
    const auto* setup = dynamic_cast<const tarot::GameSetupMessageValue*>(told.Value.get());
    if (setup) seat = setup->LocalPlayerIndex;
  }

  rules::ByteLists Decide() override {
    const auto value = std::exchange(told, {}).Value;
    const auto* turn = dynamic_cast<const rules::IActivePlayerIndexProvider*>(value.get());
    if (!turn || turn->ActivePlayerIndex != seat) return {};
    if (const auto* bidding = dynamic_cast<const tarot::BiddingTurnStartedMessageValue*>(turn)) {
      auto bid = std::make_shared<tarot::BiddingTurnPlayerSelectionMessageValue>();
      // The lower ones more often.
      const int count = random.Next(static_cast<int>(bidding->SelectableContracts.size())) + 1;
      bid->SelectedContract = bidding->SelectableContracts[static_cast<std::size_t>(random.Next(count))];
      return Encode({tarot::ClientMessageKey::BiddingTurnPlayerSelection, bid});
    }
    auto call = std::make_shared<tarot::CallKingTurnPlayerSelectionMessageValue>();
    call->SelectedCard.Rank = dynamic_cast<const tarot::CallKingTurnStartedMessageValue&>(*turn).ValidRank;
    call->SelectedCard.Suit = static_cast<tarot::TarotSuit>(random.Next(4));
    return Encode({tarot::ClientMessageKey::CallKingTurnPlayerSelection, call});
  }

 private:
  static rules::ByteLists Encode(const rules::ClientMessage& message) {
    return {rules::EncodeMessage(message, tarot::TarotJson())};
  }

  base::Random random;
  rules::GameServerMessage told;
  int seat = -1;
};

}  // namespace tools
