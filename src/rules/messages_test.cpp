#include "rules/messages.h"

#include <gtest/gtest.h>

#include "base/error.h"

namespace rules {
namespace {

struct DealtMessageValue : IGameServerMessageValue {
  std::vector<int> Cards;
};
BOOST_DESCRIBE_STRUCT(DealtMessageValue, (IGameServerMessageValue), (Cards))

base::JsonProfile Profile() {
  static const base::TypeRegistry types = base::TypeRegistry{}.Add<IGameServerMessageValue, DealtMessageValue>();
  return {.types = &types};
}

std::vector<std::uint8_t> Compressed(std::string_view text) {
  return CompressionHelper::CompressBytes(base::AsBytes(text));
}

TEST(MessagesTest, AKeyedMessageTravelsWithItsType) {
  auto value = std::make_shared<DealtMessageValue>();
  value->Cards = {4, 7};
  const auto bytes = EncodeMessage(GameServerMessage{"Dealt", value}, Profile());
  EXPECT_EQ(base::AsText(CompressionHelper::DecompressBytes(bytes)),
            R"({"Key":"Dealt","Value":{"$type":"DealtMessageValue","Cards":[4,7]}})");
  const auto message = DecodeMessage<GameServerMessage>(bytes, Profile());
  EXPECT_EQ(dynamic_cast<const DealtMessageValue&>(*message.Value).Cards, value->Cards);
}

TEST(MessagesTest, RefusesWhatNoPeerShouldSend) {
  const auto decode = [](const std::vector<std::uint8_t>& bytes) {
    DecodeMessage<GameServerMessage>(bytes, Profile());
  };
  EXPECT_THROW(decode({}), base::Error);
  EXPECT_THROW(decode({1, 2, 3}), base::Error);
  EXPECT_THROW(decode(Compressed("{")), base::Error);
  EXPECT_THROW(decode(Compressed(R"({"Key":"Dealt","Value":{"$type":"TurnStartedMessageValue"}})")), base::Error);
  EXPECT_THROW(decode(Compressed(std::string(5 << 20, ' '))), base::Error);
}

TEST(MessagesTest, ActionsAreFourBytes) {
  EXPECT_EQ(EncodeAction({52}), (std::vector<std::uint8_t>{0x34, 0, 0, 0}));
  EXPECT_EQ(EncodeAction(SimAction::NotParticipatedAction), (std::vector<std::uint8_t>{0xfe, 0xff, 0xff, 0xff}));
  EXPECT_EQ(DecodeAction(EncodeAction({-2})).Value, -2);
  EXPECT_THROW(DecodeAction(std::vector<std::uint8_t>{1, 0}), base::Error);
}

TEST(MessagesTest, PatchesLeadFromTextToText) {
  const auto first = CompressionHelper::CreateCompressedPatches("", "Bübe und Äß");
  EXPECT_EQ(CompressionHelper::ApplyCompressedPatches("", first).text, "Bübe und Äß");
  const auto second = CompressionHelper::CreateCompressedPatches("Bübe und Äß", "Bübe und Dame");
  EXPECT_EQ(CompressionHelper::ApplyCompressedPatches("Bübe und Äß", second).text, "Bübe und Dame");
  EXPECT_FALSE(CompressionHelper::ApplyCompressedPatches("", second).AllFitted());
}

}  // namespace
}  // namespace rules
