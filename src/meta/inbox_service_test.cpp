#include "meta/inbox_service.h"

#include "meta/test_surroundings.h"

namespace meta {
namespace {

using interfaces::SystemLanguage;
using shared::SystemInboxMessage;

constexpr const char* Inbox = "Default/v1/Inbox/anna/SystemMessages";

class InboxTest : public PlayerTest {
 protected:
  InboxTest() {
    container.Single<InboxService, interfaces::IInboxService>();
    container.Start();
    Bus().Subscribe<interfaces::InboxMessages::Updated>(*this, [this](const auto&) { ++updates; });
  }
  void Put(const std::string& id, const SystemInboxMessage& letter) {
    documents.contents[std::string{Inbox} + "/" + id] = shared::ToDocument(letter);
  }
  void Deliver() {
    documents.DeliverCollection(Inbox);
    Step(0.1);
  }
  interfaces::IInboxService& Service() { return container.Get<interfaces::IInboxService>(); }
  std::string TitleOf(const std::string& id) {
    for (const auto& letter : Service().GetMessages()) {
      if (letter->DocumentId == id) return letter->TitleKey;
    }
    return "none";
  }

  int updates = 0;
};

TEST_F(InboxTest, LettersComeInThePlayersLanguage) {
  const shared::IntercomMessageDescriptor english{.Title = "Hello", .Language = "English"};
  const shared::IntercomMessageDescriptor other{.Title = "Salut"};
  Put("both", {.TitleKey = "own", .Descriptor = {english, other}});
  Put("english", {.Descriptor = {english}});
  Put("plain", {.IsRead = true, .TitleKey = "own"});
  const std::tuple<std::optional<SystemLanguage>, const char*, const char*> cases[] = {
      {SystemLanguage::English, "Hello", "Hello"},
      {SystemLanguage::German, "Salut", "Hello"},
      {SystemLanguage::Unknown, "Salut", "Hello"},
      {{}, "Salut", "Hello"}};
  Service().StartService().Forget();
  for (const auto& [language, both, only] : cases) {
    container.Get<KeyTexts>().language = language;
    documents.delivered.clear();
    Deliver();
    EXPECT_EQ(TitleOf("both"), both);
    EXPECT_EQ(TitleOf("english"), only);
    EXPECT_EQ(TitleOf("plain"), "own");
  }
  EXPECT_EQ(Service().GetMessageCount(), 3);
  EXPECT_EQ(Service().GetUnreadMessageCount(), 2);

  container.Get<KeyTexts>().language = SystemLanguage::English;
  Bus().Publish(interfaces::LocalizationMessages::LanguageChanged{{}, SystemLanguage::English});
  EXPECT_EQ(TitleOf("both"), "Hello") << "those that are there already change with the app";
}

TEST_F(InboxTest, OneBadLetterHoldsNobodyUp) {
  Put("a", {.TitleKey = "first"});
  documents.contents[std::string{Inbox} + "/b"] = {{"Time", shared::DocumentValue{"tomorrow"}}};
  Put("c", {.TitleKey = "last"});
  const auto ready = Service().StartService();
  Deliver();
  EXPECT_TRUE(ready.IsDone());
  EXPECT_EQ(updates, 1);
  EXPECT_EQ(TitleOf("a"), "first");
  EXPECT_EQ(TitleOf("c"), "last");
}

TEST_F(InboxTest, OnlyLettersWhoseConditionsHoldAreKept) {
  shared::Condition clubs;
  clubs.LeftSide = "Feature flag: Clubs";
  clubs.FunctionType = shared::FunctionType::Equals;
  clubs.RightSide = "false";
  Put("a", {.TitleKey = "early", .Conditions = {clubs}});
  Service().StartService().Forget();
  Deliver();
  EXPECT_EQ(TitleOf("a"), "early");
  clubs.RightSide = "true";
  Put("a", {.TitleKey = "late", .Conditions = {clubs}});
  Put("b", {.Conditions = {clubs}});
  Deliver();
  EXPECT_EQ(TitleOf("a"), "early") << "the version that held stays";
  EXPECT_EQ(Service().GetMessageCount(), 1);
  documents.contents.clear();
  Deliver();
  EXPECT_EQ(Service().GetMessageCount(), 0);
}

}  // namespace
}  // namespace meta
