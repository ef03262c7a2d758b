#include "backend/firebase/listeners.h"
#include "backend/test_surroundings.h"
#include "base/codec.h"

namespace backend {
namespace {

class TokenTest : public BackendTest {
 protected:
  void SetUp() override {
    container.Start();
    signIn.isSlow = true;
  }
  auto Ask() { return container.Get<IFirebaseService>().GetCurrentUserToken(); }
  std::string TokenFor(std::chrono::seconds life) {
    const auto end = base::ToUnixMilliseconds(clock.UtcNow() + life) / 1000;
    std::string claims = base::ToBase64(base::AsBytes(fmt::format("{{\"exp\":{}}}", end)));
    claims.erase(std::min(claims.find('='), claims.size()));
    return "a." + claims + ".c";
  }
};

TEST_F(TokenTest, AllWhoAskShareOneRequest) {
  const auto first = Ask();
  const auto second = Ask();
  EXPECT_EQ(signIn.pending.size(), 1u);
  signIn.pending[0].SetResult("t");
  EXPECT_EQ(first.Result(), "t");
  EXPECT_EQ(second.Result(), "t");
  Step(57 * 60);
  EXPECT_EQ(Ask().Result(), "t");
  Step(2 * 60);
  Ask().Forget();
  EXPECT_EQ(signIn.pending.size(), 2u);
}

TEST_F(TokenTest, ServesUntilShortlyBeforeItsOwnEnd) {
  const auto asked = Ask();
  signIn.pending[0].SetResult(TokenFor(std::chrono::seconds{600}));
  Step(479);
  EXPECT_TRUE(Ask().IsDone());
  Step(2);
  EXPECT_FALSE(Ask().IsDone());
}

TEST_F(TokenTest, AClockThatWasPutRightEndsTheToken) {
  Ask().Forget();
  signIn.pending[0].SetResult("t");
  clock.SetUtcNow(clock.UtcNow() + std::chrono::minutes{1});
  EXPECT_TRUE(Ask().IsDone());
  clock.SetUtcNow(clock.UtcNow() + std::chrono::hours{4});
  const auto next = Ask();
  ASSERT_EQ(signIn.pending.size(), 2u);
  signIn.pending[1].SetResult("new");
  EXPECT_EQ(next.Result(), "new");
}

TEST_F(TokenTest, EndsInTimeAlsoWhenTheClockWasPutRightBeforeIt) {
  serverClock.SeedUtcServer(clock.UtcNow(), {});
  clock.SetUtcNow(clock.UtcNow() + std::chrono::hours{4});
  Ask().Forget();
  signIn.pending[0].SetResult(TokenFor(std::chrono::hours{1}));
  Step(59 * 60);
  EXPECT_FALSE(Ask().IsDone());
}

TEST_F(TokenTest, AnotherUserEndsTheWait) {
  const auto waiting = Ask();
  signIn.IdTokenChanged.Raise();
  EXPECT_FALSE(waiting.IsDone());
  signIn.Change("bert");
  EXPECT_EQ(waiting.Result(), std::nullopt);
  const auto next = Ask();
  signIn.pending[1].SetResult("bert's");
  signIn.pending[0].SetResult("anna's");
  EXPECT_EQ(next.Result(), "bert's");
  EXPECT_EQ(Ask().Result(), "bert's");
}

TEST_F(TokenTest, GivesUpAfterFourRequestsAndStartsAnewWithTheNextCall) {
  const auto failing = Ask();
  for (std::size_t request = 0; request < 4; ++request) {
    signIn.Fail(request);
    Step(1);
  }
  EXPECT_EQ(signIn.pending.size(), 4u);
  EXPECT_THROW(failing.Result(), platform::SignInError);
  const auto next = Ask();
  signIn.pending.at(4).SetResult("t");
  EXPECT_EQ(next.Result(), "t");
}

class ListenerTest : public BackendTest {
 protected:
  void SetUp() override {
    container.Start();
    listener = container.Create<DocumentListener>();
  }
  platform::DocumentReference Document(const char* path) {
    return container.Get<IFirebaseService>().Firestore().Document(path);
  }
  int Listeners() { return container.Get<IFirebaseService>().FirestoreListenerCount(); }

  std::unique_ptr<DocumentListener> listener;
  std::vector<std::string> heard;
  DocumentListener::Action note = [this](const auto& document) { heard.push_back(document.Path()); };
};

TEST_F(ListenerTest, TheStartEndsWithTheFirstDelivery) {
  const auto start =
      listener->StartListenAsync(Document("a"), note, [](const auto& document) { return document.Exists(); });
  documents.Deliver("a");
  EXPECT_FALSE(start.IsDone());
  documents.contents["a"];
  documents.Deliver("a");
  EXPECT_TRUE(start.IsDone());
  EXPECT_EQ(heard.size(), 1u);
  EXPECT_EQ(container.Get<IFirebaseService>().FirestoreReads, 1);

  // A second start is ignored.
  listener->StartListen(Document("b"), note);
  documents.Deliver("b");
  EXPECT_EQ(heard.size(), 1u);
  EXPECT_EQ(Listeners(), 1);
}

TEST_F(ListenerTest, StoppingCancelsTheStartAndHearsNothingMore) {
  const auto start = listener->StartListenAsync(Document("a"), note);
  listener->StopListen();
  EXPECT_THROW(start.Result(), base::Cancelled);
  EXPECT_EQ(Listeners(), 0);
  listener->StartListen(Document("b"), note);
  documents.Deliver("a");
  documents.Deliver("b");
  EXPECT_EQ(heard, std::vector<std::string>{"b"});
  EXPECT_THROW(container.Create<DocumentListener>()->StartListenAsync({}, note).Result(), base::Cancelled);
}

TEST_F(ListenerTest, AFailingFirstCallbackFailsTheStart) {
  const auto start = listener->StartListenAsync(Document("a"), [](const auto&) { throw base::Error("no"); });
  documents.Deliver("a");
  EXPECT_THROW(start.Result(), base::Error);
  EXPECT_THROW(documents.Deliver("a"), base::Error);
}

TEST_F(ListenerTest, ARefusalFailsTheStart) {
  const auto start = listener->StartListenAsync(Document("a"), note);
  documents.refusals.at(documents.lastId)("No permission");
  EXPECT_THROW(start.Result(), base::Error);
  listener->StopListen();
  EXPECT_EQ(Listeners(), 0);
}

TEST_F(ListenerTest, TheEndOfTheSceneStopsAll) {
  listener->StartListen(Document("a"), note);
  container.Stop();
  EXPECT_TRUE(documents.listeners.empty());
  listener.reset();
}

}  // namespace
}  // namespace backend
