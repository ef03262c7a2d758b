#include <gtest/gtest.h>

#include "match/gameplay/client_model.h"
#include "match/gameplay/gameplay.h"
#include "match/gameplay/match_messages.h"
#include "match/gameplay/message_mapper.h"

namespace match {
namespace {

struct Dealt : rules::IGameServerMessageValue {
  int Count = 0;
};
BOOST_DESCRIBE_STRUCT(Dealt, (rules::IGameServerMessageValue), (Count))
struct Played : rules::IGameServerMessageValue {};
BOOST_DESCRIBE_STRUCT(Played, (rules::IGameServerMessageValue), ())

struct Commands final : IServerMessageConfig {
  void BindMessageKeys(MessageMapper& mapper) override {
    mapper.BindMessageKey<Dealt>("deal", [this](const Dealt&, bool) { notes += "replaced "; });
    mapper.BindMessageKey<Dealt>("deal", [this, &mapper](const Dealt& value, bool isInstant) {
      notes += "dealt " + std::to_string(value.Count) + (isInstant ? "! " : " ");
      mapper.UnbindMessageKey("deal");
    });
    mapper.BindMessageKey<Played>("play", [this](const Played&, bool) { notes += "played "; });
  }
  std::string notes;
};

TEST(MessageMapper, RunsTheCommandOfEachKeyAndReadsNoOtherValues) {
  base::Container container;
  container.Single<Commands, IServerMessageConfig>();
  container.Single<MessageMapper>();
  container.Start();
  const auto& mapper = container.Get<MessageMapper>();
  const auto types = base::TypeRegistry{}.Add<rules::IGameServerMessageValue, Dealt, Played>();
  const base::JsonProfile profile{.types = &types};

  EXPECT_TRUE(mapper.Execute(R"({"Key":"deal","Value":{"$type":"Dealt","Count":32}})", profile, true));
  EXPECT_FALSE(mapper.Execute(R"({"Key":"deal","Value":{"$type":"Dealt","Count":32}})", profile, false));
  EXPECT_FALSE(mapper.Execute(R"({"Key":"news","Value":{"$type":"NobodyKnowsIt"}})", profile, false));
  EXPECT_THROW(mapper.Execute(R"({"Key":"play","Value":{"$type":"Dealt"}})", profile, false), base::Error);
  EXPECT_THROW(mapper.Execute("{", profile, false), base::Error);
  EXPECT_EQ(container.Get<Commands>().notes, "dealt 32! ");
}

TEST(BaseClientModel, TurnsTheTableToTheLocalPlayer) {
  BaseClientModel model;
  EXPECT_FALSE(model.IsLocalPlayerActive());
  model.NumberOfPlayers = 3;
  model.LocalPlayerIndex = 2;
  const int seats[][2] = {{2, 0}, {0, 1}, {1, 2}, {-1, -1}};
  for (const auto& [seat, localSeat] : seats) {
    EXPECT_EQ(model.ConvertToLocalPlayerBasedIndex(seat), localSeat);
    EXPECT_EQ(model.ConvertFromLocalPlayerBasedIndex(localSeat), seat);
  }
}

}  // namespace
}  // namespace match
