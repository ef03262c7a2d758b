#include "service/service.h"

#include "service/test_client.h"
#include "service/test_service.h"
#include "shared/wire/document_value.h"

namespace service {
namespace {

using shared::DocumentMap;
using shared::DocumentOperation;

class ServiceTest : public testing::Test {
 protected:
  void Start() { running = std::make_unique<Service>(TestOptions(folder)); }
  void Restart() {
    running.reset();
    Start();
  }
  std::string Address() const { return shared::GameAddress(*shared::ReadServiceInfo(folder.Path()), "skt"); }
  std::uint16_t Port() const {
    const std::string address = running->Info().Address;
    return static_cast<std::uint16_t>(std::stoi(address.substr(address.rfind(':') + 1)));
  }
  TestApp SignedInApp() {
    TestApp app(network, Address());
    app.SignIn();
    return app;
  }
  shared::DocumentRequest PreferenceWrite(const TestApp& app, int id, DocumentMap fields) {
    return {.Id = id,
            .Operation = DocumentOperation::Write,
            .Path = app.Own("UserPrefs"),
            .Fields = base::FreeValue(shared::DocumentToJson(fields))};
  }

  TemporaryFolder folder;
  std::unique_ptr<Service> running;
  AppNetwork network;
};

TEST_F(ServiceTest, ListenersHearAtOnceAndOfEachChange) {
  Start();
  TestApp app = SignedInApp();
  DocumentTalk talk(network, app.address, app.session.IdToken);
  talk.Send({.Id = 1, .Operation = DocumentOperation::Listen, .Path = app.Own("UserPrefs")});
  EXPECT_FALSE(talk.Next().Documents.at(0).Fields);

  talk.Send(PreferenceWrite(app, 2, {{"Music", true}, {"Deck", "old"}}));
  EXPECT_EQ(shared::FieldsFromJson(*talk.Next().Documents.at(0).Fields),
            (DocumentMap{{"Music", true}, {"Deck", "old"}}));
  EXPECT_EQ(talk.Next().Id, 2);

  talk.Send({.Id = 1, .Operation = DocumentOperation::Stop});
  talk.Send(PreferenceWrite(app, 3, {{"Deck", "new"}}));
  EXPECT_EQ(talk.Next().Id, 3);
  talk.Send({.Id = 4, .Path = app.Own("UserPrefs")});
  EXPECT_EQ(shared::FieldsFromJson(*talk.Next().Documents.at(0).Fields),
            (DocumentMap{{"Music", true}, {"Deck", "new"}}));
}

TEST_F(ServiceTest, SessionsAndDocumentsSurviveARestart) {
  Start();
  TestApp app = SignedInApp();
  DocumentTalk before(network, app.address, app.session.IdToken);
  before.Send(PreferenceWrite(app, 1, {{"Music", false}}));
  EXPECT_EQ(before.Next().Error, "");
  Restart();
  EXPECT_EQ(before.WaitForRefusal(), 0);

  app.address = Address();
  const auto refreshed = app.Account(shared::AccountRoutes::RefreshSession, app.session.RefreshToken);
  EXPECT_EQ(refreshed.User.UserId, app.UserId());
  DocumentTalk after(network, app.address, refreshed.IdToken);
  after.Send({.Id = 1, .Path = app.Own("UserPrefs")});
  EXPECT_EQ(shared::FieldsFromJson(*after.Next().Documents.at(0).Fields), (DocumentMap{{"Music", false}}));

  app.Account(shared::AccountRoutes::SignOut, app.session.RefreshToken);
  EXPECT_NE(app.Account(shared::AccountRoutes::RefreshSession, app.session.RefreshToken).Error, "");
}

TEST_F(ServiceTest, AFolderHasOneService) {
  Start();
  EXPECT_THROW(Service(TestOptions(folder)), FolderInUse);
  EXPECT_EQ(Address(), shared::GameAddress(running->Info(), "skt")) << "the first one goes on";
  const auto mode = std::filesystem::status(folder.Path() + "/service.json").permissions();
  EXPECT_EQ(mode, std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
}

TEST_F(ServiceTest, StrangersGetNothing) {
  Start();
  TestApp owner = SignedInApp();
  TestApp stranger = SignedInApp();
  DocumentTalk talk(network, stranger.address, stranger.session.IdToken);
  int id = 0;
  for (const std::string& path :
       {owner.Own("UserPrefs"), owner.Own("PrivateProfile"), owner.Own("Inventory"), owner.Own("BackendProfile"),
        stranger.Own("BackendProfile"), std::string("Default/v1/UserPrefs"), std::string("Default/v1/Matchmaking"),
        std::string("Default/v1/Matchmaking/") + owner.UserId() + "-1", std::string("Default"),
        std::string("Other/v1/UserPrefs/") + stranger.UserId()}) {
    talk.Send({.Id = ++id, .Operation = DocumentOperation::Listen, .Path = path});
    const auto answer = talk.Next();
    EXPECT_TRUE(answer.Error.starts_with("No permission")) << path;
    EXPECT_TRUE(answer.Documents.empty()) << path;
  }
  talk.Send(PreferenceWrite(owner, ++id, {{"Music", true}}));
  EXPECT_TRUE(talk.Next().Error.starts_with("No permission"));

  std::string forged = owner.session.IdToken;
  forged[forged.size() / 2] ^= 1;
  for (const std::string& token : {std::string(), std::string("a.b.c"), forged, owner.session.RefreshToken}) {
    DocumentTalk refused(network, owner.address, token);
    EXPECT_EQ(refused.WaitForRefusal(), 401);
    stranger.session.IdToken = token;
    EXPECT_EQ(stranger.Post("Login", "{}").Status, 401);
  }
}

TEST_F(ServiceTest, SlowClientsKeepNobodyWaiting) {
  Start();
  const std::uint16_t port = Port();
  std::vector<std::unique_ptr<BareClient>> slow;
  // More than the service lets in.
  for (int i = 0; i < 150; ++i) {
    slow.push_back(std::make_unique<BareClient>(port, ""));
    slow.push_back(std::make_unique<BareClient>(port, "POST /skt//Login HTTP/1.1\r\nContent-Length: 100\r\n\r\n{"));
  }
  EXPECT_NE(SignedInApp().UserId(), "");
}

// Answers that an app never reads would fill the memory.
TEST_F(ServiceTest, WhoAsksAndNeverReadsIsDropped) {
  Start();
  TestApp app = SignedInApp();
  DocumentTalk talk(network, app.address, app.session.IdToken);
  talk.Send(PreferenceWrite(app, 1, {{"Notes", std::string(60'000, 'x')}}));
  EXPECT_EQ(talk.Next().Error, "");

  BareClient deaf(Port(),
                  "GET /skt/documents HTTP/1.1\r\nHost: localhost\r\nConnection: Upgrade\r\nUpgrade: websocket\r\n"
                  "Sec-WebSocket-Version: 13\r\nSec-WebSocket-Key: dGhlIHNhbXBsZSBub25jZQ==\r\n"
                  "Authorization: Bearer " +
                      app.session.IdToken + "\r\n\r\n");
  ASSERT_TRUE(deaf.Hear().starts_with("HTTP/1.1 101"));
  const std::string question = base::ToJson(shared::DocumentRequest{.Id = 1, .Path = app.Own("UserPrefs")});
  ASSERT_LT(question.size(), 256u);
  // A whole text frame with its length in two bytes, masked with zeros.
  const std::string frame =
      std::string("\x81\xFE\0", 3) + static_cast<char>(question.size()) + std::string(4, '\0') + question;
  // Enough even for a busy machine, which answers late.
  constexpr int MostQuestions = 20'000;
  int asked = 0;
  while (asked < MostQuestions && deaf.Say(frame)) {
    ++asked;
    std::this_thread::sleep_for(std::chrono::milliseconds{2});
  }
  EXPECT_LT(asked, MostQuestions);
}

// A page in the player's browser reaches this machine too, even by its own domain if that resolves to it.
TEST_F(ServiceTest, WebPagesAreNotServed) {
  Start();
  const std::string port = std::to_string(Port());
  const std::string upgrade =
      " HTTP/1.1\r\nConnection: Upgrade\r\nUpgrade: websocket\r\nSec-WebSocket-Version: 13\r\n"
      "Sec-WebSocket-Key: dGhlIHNhbXBsZSBub25jZQ==\r\nAuthorization: Bearer " +
      SignedInApp().session.IdToken + "\r\n";
  const auto isServed = [&](const std::string& start, const std::string& headers) {
    BareClient client(Port(), start + headers + "\r\n");
    const std::string answer = client.Hear();
    EXPECT_TRUE(answer.starts_with("HTTP/1.1 ")) << answer;
    return answer.find("Only apps are served here") == std::string::npos;
  };
  for (const std::string& start : {std::string("POST /skt//GetVariants HTTP/1.1\r\nContent-Length: 0\r\n"),
                                   "GET /skt/documents" + upgrade, "GET /skt/coregame-dot-/match" + upgrade}) {
    for (const std::string& host : {"127.0.0.1:" + port, "localhost:" + port, std::string("LOCALHOST")}) {
      EXPECT_TRUE(isServed(start, "Host: " + host + "\r\n")) << start << host;
      for (const std::string& origin : {"http://" + host, std::string("null"), std::string()})
        EXPECT_FALSE(isServed(start, "Host: " + host + "\r\nOrigin: " + origin + "\r\n")) << start << origin;
    }
    for (const std::string& host :
         {"cards.example:" + port, std::string("localhost.example"), "127.0.0.1.example:" + port, std::string()})
      EXPECT_FALSE(isServed(start, "Host: " + host + "\r\n")) << start << host;
    EXPECT_FALSE(isServed(start, "")) << start;
  }
}

TEST_F(ServiceTest, NonsenseIsRefusedAndTheServiceLivesOn) {
  Start();
  TestApp app = SignedInApp();
  EXPECT_EQ(app.Post("Nothing", "{}").Status, 400);
  EXPECT_EQ(app.PostJson("Nothing", "{}").ErrorText, "Unknown function \"Nothing\"");
  EXPECT_EQ(app.Post("Login", std::string(2 << 20, 'x')).Status, 413);
  EXPECT_EQ(app.Post("Login", "{}", std::string(60 << 10, 'x')).Status, 431);
  EXPECT_EQ(network.Send({.Url = app.address + "/9.9.9-dot-/Login"}).Status, 404);
  EXPECT_EQ(network.Send({.Url = app.address + "/9.9.9-dot-/Login"}).FindHeader("X-App-Version"), nullptr);
  EXPECT_EQ(network.Send({.Url = app.address + "/../x"}).Status, 404);
  DocumentTalk talk(network, app.address, app.session.IdToken);
  talk.SendText("[[[[");
  talk.WaitForRefusal();
  app.SignIn();
  EXPECT_NE(app.UserId(), "");
}

}  // namespace
}  // namespace service
