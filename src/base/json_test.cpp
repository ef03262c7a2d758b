#include "base/json.h"

#include <gtest/gtest.h>

#include "base/codec.h"

namespace base {
namespace {

enum class Suit { Club, Spade };
BOOST_DESCRIBE_ENUM(Suit, Club, Spade)

struct Named {
  std::string Name;
  int Secret = 7;
};
BOOST_DESCRIBE_STRUCT(Named, (), (Name, Secret))
constexpr auto FactsOf(const Named*) {
  return std::tuple{NotSent<&Named::Secret>{}};
}

struct Card : Named {
  int Id = 0;
  Suit Kind = Suit::Club;
  std::optional<double> Share;
  std::vector<std::uint8_t> Data;
  std::map<int, std::vector<std::string>> Notes;
  std::shared_ptr<Card> Next;
  std::array<int, 2> Pair{};
};
BOOST_DESCRIBE_STRUCT(Card, (Named), (Id, Kind, Share, Data, Notes, Next, Pair))
constexpr auto FactsOf(const Card*) {
  return std::tuple{DeclaredDefault<&Card::Id, int>{-1}, SentByName<&Card::Kind>{}, SentAs<&Card::Share>{"share"}};
}

struct Message {
  virtual ~Message() = default;
};
BOOST_DESCRIBE_STRUCT(Message, (), ())
struct Hello : Message {
  int Volume = 0;
};
BOOST_DESCRIBE_STRUCT(Hello, (Message), (Volume))
struct Envelope {
  std::shared_ptr<Message> Value;
  FreeValue Extra;
};
BOOST_DESCRIBE_STRUCT(Envelope, (), (Value, Extra))

TEST(JsonTest, WritesMembersOfBasesFirstAndReadsThemBack) {
  Card card;
  card.Name = "Zwölf \"x\"\n";
  card.Id = 12;
  card.Kind = Suit::Spade;
  card.Share = 1;
  card.Data = {1, 2, 255};
  card.Notes[3] = {"a"};
  card.Next = std::make_shared<Card>();
  const std::string text = ToJson(card, {.writeNulls = false});
  EXPECT_TRUE(text.starts_with(R"({"Name":"Zwölf \"x\"\n","Id":12,"Kind":"Spade","share":1.0,"Data":"AQL/",)"
                               R"("Notes":{"3":["a"]},"Next":{"Name":"","Id":0,)"))
      << text;

  const Card read = FromJson<Card>(text);
  EXPECT_EQ(ToJson(read, {.writeNulls = false}), text);
  EXPECT_EQ(read.Secret, 7);
}

TEST(JsonTest, LeavesOutAndRestoresDeclaredDefaults) {
  const JsonProfile profile{.writeDefaults = false};
  Card card;
  card.Id = -1;
  EXPECT_EQ(ToJson(card, profile).find("Id"), std::string::npos);
  EXPECT_EQ(FromJson<Card>("{}", profile).Id, -1);
  EXPECT_EQ(FromJson<Card>("{}").Id, 0);
  card.Id = 0;
  EXPECT_EQ(FromJson<Card>(ToJson(card, profile), profile).Id, 0);
}

TEST(JsonTest, WritesEnumerationsAsThePeerWants) {
  const std::vector<Suit> suits{Suit::Spade, Suit::Club};
  EXPECT_EQ(ToJson(suits), "[1,0]");
  const std::string named = ToJson(suits, {.enumerationsByName = true});
  EXPECT_EQ(named, R"(["Spade","Club"])");
  EXPECT_EQ(FromJson<std::vector<Suit>>(named), suits);
}

TEST(JsonTest, NamesThePlaceOfWhatDoesNotFit) {
  const std::pair<const char*, const char*> cases[] = {
      {R"({"Next":{"Notes":{"1":["a",2]}}})", "Next.Notes.1[1]: not a text"},
      {R"({"Kind":"Rose"})", "Kind: unknown value \"Rose\""},
      {R"({"Id":4294967296})", "Id: number out of range"},
      {R"({"Pair":[1]})", "Pair: not 2 elements"},
      {R"({"Notes":{"x":[]}})", "Notes.x: not a whole number"},
      {R"([])", "not an object"}};
  for (const auto& [text, message] : cases) {
    try {
      FromJson<Card>(text);
      ADD_FAILURE() << text;
    } catch (const JsonError& error) {
      EXPECT_STREQ(error.what(), message);
    }
  }
  EXPECT_THROW(ParseJson(std::string(100'000, '[')), JsonError);
}

TEST(JsonTest, TypeTagsComeFromAClosedList) {
  const TypeRegistry types = TypeRegistry{}.Add<Message, Message, Hello>();
  const JsonProfile profile{.types = &types};
  const auto hello = std::make_shared<Hello>();
  hello->Volume = 3;
  const std::string text = ToJson(Envelope{hello, boost::json::value(true)}, profile);
  EXPECT_EQ(text, R"({"Value":{"$type":"Hello","Volume":3},"Extra":true})");
  const auto read = FromJson<Envelope>(text, profile);
  EXPECT_EQ(dynamic_cast<Hello&>(*read.Value).Volume, 3);
  EXPECT_TRUE(read.Extra.is_bool());
  EXPECT_THROW(FromJson<Envelope>(R"({"Value":{"$type":"Shell"}})", profile), JsonError);
}

TEST(CodecTest, KnownDigestsAndRoundTrips) {
  EXPECT_EQ(ToHex(Md5(AsBytes("abc"))), "900150983cd24fb0d6963f7d28e17f72");
  EXPECT_EQ(ToHex(Sha256(AsBytes(""))).substr(0, 16), "e3b0c44298fc1c14");
  for (const std::string text : {"", "a", "ab", "abc", "abcd"}) {
    EXPECT_EQ(AsText(FromBase64(ToBase64(AsBytes(text))).value()), text);
    EXPECT_EQ(AsText(DecompressBrotli(CompressBrotli(AsBytes(text))).value()), text);
  }
  for (const char* broken : {"a", "ab=c", "====", "a===", "äöü="})
    EXPECT_EQ(FromBase64(broken), std::nullopt) << broken;
}

TEST(CodecTest, RefusesBombsAndBrokenStreams) {
  const Bytes bomb = CompressBrotli(Bytes(5 << 20));
  EXPECT_LT(bomb.size(), 1000u);
  EXPECT_EQ(DecompressBrotli(bomb), std::nullopt);
  EXPECT_EQ(DecompressBrotli(bomb, 5 << 20)->size(), 5u << 20);
  EXPECT_EQ(DecompressBrotli(std::span{bomb}.first(bomb.size() / 2), 5 << 20), std::nullopt);
}

TEST(CodecTest, Utf16RoundTripAndBrokenBytes) {
  const std::string text = "aä€😀";
  EXPECT_EQ(ToUtf16(text), u"aä€😀");
  EXPECT_EQ(FromUtf16(ToUtf16(text)), text);
  EXPECT_EQ(ToUtf16("\xC3(\xFF"), u"\xFFFD(\xFFFD");
  EXPECT_EQ(ToUtf16("\xE2\x82"), u"\xFFFD");
}

}  // namespace
}  // namespace base
