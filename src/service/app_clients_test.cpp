#include "base/container.h"
#include "base/file.h"
#include "platform/accounts/sign_in_client.h"
#include "platform/documents/document_client.h"
#include "service/service.h"
#include "service/test_service.h"

namespace service {
namespace {

using platform::DocumentChange;
using platform::DocumentSnapshot;

// The sign-in and document clients of an app, against a real service.
class AppClientsTest : public testing::Test {
 protected:
  AppClientsTest() {
    StartService();
    StartApp();
  }
  void StartService() { service = std::make_unique<Service>(TestOptions(folder)); }
  void StartApp() {
    app.emplace();
    const std::string address = shared::GameAddress(service->Info(), "skt");
    app->Instance<platform::HttpClient, platform::IHttpClient>(network.http);
    app->Instance<platform::WebSocketClient, platform::IWebSocketClient>(network.sockets);
    app->Single<platform::SignInClient, platform::ISignInClient>(address,
                                                                 std::filesystem::path(folder.Path()) / "session");
    app->Single<platform::DocumentClient, platform::IDocumentClient>(address);
    app->Start();
  }

  platform::ISignInClient& Accounts() { return app->Get<platform::ISignInClient>(); }
  platform::FirebaseFirestore Documents() { return platform::FirebaseFirestore(app->Get<platform::IDocumentClient>()); }
  platform::DocumentReference Preferences() {
    return Documents().Document("Default/v1/UserPrefs/" + Accounts().CurrentUser()->UserId);
  }
  template <class T>
  T Await(base::Task<T> task) {
    network.RunUntil([&] { return task.IsDone(); });
    return task.Result();
  }

  TemporaryFolder folder;
  AppNetwork network;
  std::unique_ptr<Service> service;
  std::optional<base::Container> app;
};

TEST_F(AppClientsTest, APlayerStaysSignedInUntilHeLeaves) {
  EXPECT_FALSE(Accounts().CurrentUser());
  EXPECT_THROW(Await(Accounts().SignInWithCustomToken("forged")), platform::SignInError);
  const auto user = Await(Accounts().SignInAnonymously());
  EXPECT_TRUE(user.IsAnonymous);

  StartApp();
  ASSERT_TRUE(Accounts().CurrentUser());
  EXPECT_EQ(Accounts().CurrentUser()->UserId, user.UserId);
  EXPECT_FALSE(Await(Accounts().GetIdToken(false)).empty());

  Accounts().SignOut();
  EXPECT_FALSE(Accounts().CurrentUser());
  EXPECT_THROW(Await(Accounts().GetIdToken(false)), platform::SignInError);
  StartApp();
  EXPECT_FALSE(Accounts().CurrentUser());
}

TEST_F(AppClientsTest, AUserWhomTheServiceForgotIsSignedOut) {
  Await(Accounts().SignInAnonymously());
  const std::string session = *base::ReadFile(folder.Path() + "/session");
  Accounts().SignOut();
  network.RunUntil([&] { return network.http.CallsUnderWay() == 0; });
  base::WritePrivateFile(folder.Path() + "/session", session);

  StartApp();
  ASSERT_TRUE(Accounts().CurrentUser());
  EXPECT_THROW(Await(Accounts().GetIdToken(false)), platform::SignInError);
  EXPECT_FALSE(Accounts().CurrentUser());
  EXPECT_EQ(Accounts().LostUserId(), "") << "nobody takes his place";
}

TEST_F(AppClientsTest, WhoBeginsAnewAfterADamageIsKnownToHaveBeenSomebody) {
  const std::string before = Await(Accounts().SignInAnonymously()).UserId;
  service.reset();
  base::WritePrivateFile(folder.Path() + "/skt.db", std::string(5000, 'x'));
  StartService();
  StartApp();
  EXPECT_THROW(Await(Accounts().GetIdToken(false)), platform::SignInError);

  StartApp();
  EXPECT_FALSE(Accounts().CurrentUser());
  const std::string after = Await(Accounts().SignInAnonymously()).UserId;
  StartApp();
  EXPECT_EQ(Accounts().CurrentUser()->UserId, after);
  EXPECT_EQ(Accounts().LostUserId(), before);
  Await(Accounts().SignInAnonymously());
  EXPECT_EQ(Accounts().LostUserId(), "") << "somebody else";
}

TEST_F(AppClientsTest, AListenerOutlivesItsConnection) {
  Await(Accounts().SignInAnonymously());
  std::vector<DocumentSnapshot> heard;
  const auto registration = Preferences().Listen([&](const auto& document) { heard.push_back(document); });
  network.RunUntil([&] { return heard.size() == 1; });
  EXPECT_FALSE(heard[0].Exists());

  Await(Preferences().MergeAsync({{"Music", true}}));
  EXPECT_EQ(heard.at(1).ToDictionary(), (shared::DocumentMap{{"Music", true}}));

  service.reset();
  StartService();
  // Reconnecting doesn't report the same content again.
  Await(Preferences().MergeAsync({{"Deck", "new"}}));
  ASSERT_EQ(heard.size(), 3u);
  EXPECT_EQ(heard[2].ToDictionary(), (shared::DocumentMap{{"Music", true}, {"Deck", "new"}}));
}

TEST_F(AppClientsTest, NothingIsHeardAfterTheStop) {
  Await(Accounts().SignInAnonymously());
  int calls = 0;
  std::unique_ptr<platform::ListenerRegistration> registration;
  registration = Preferences().Listen([&](const auto&) {
    ++calls;
    registration.reset();
  });
  network.RunUntil([&] { return calls == 1; });
  Await(Preferences().MergeAsync({{"Music", true}}));
  Await(Preferences().GetSnapshotAsync());
  EXPECT_EQ(calls, 1);
}

TEST_F(AppClientsTest, WhatWasSeenServesWithoutTheService) {
  Await(Accounts().SignInAnonymously());
  Await(Preferences().MergeAsync({{"Music", true}}));
  EXPECT_FALSE(Await(Preferences().GetSnapshotAsync()).IsFromCache());

  Documents().DisableNetwork();
  const auto known = Await(Preferences().GetSnapshotAsync());
  EXPECT_TRUE(known.IsFromCache());
  EXPECT_EQ(known.ToDictionary().size(), 1u);
  EXPECT_THROW(Await(Preferences().GetSnapshotAsync(platform::Source::Server)), platform::DocumentsUnavailable);
  EXPECT_THROW(Await(Documents().Document("Default/v1/Timer/x").GetSnapshotAsync()), platform::DocumentsUnavailable);

  Documents().EnableNetwork();
  EXPECT_FALSE(Await(Preferences().GetSnapshotAsync()).IsFromCache());
  EXPECT_THROW(Await(Documents().Document("Default/v1/Timer/x").GetSnapshotAsync()), base::Error);

  std::string refusal;
  const auto registration =
      Documents()
          .Document("Default/v1/Timer/x")
          .Listen([](const auto&) { ADD_FAILURE(); }, [&](const std::string& reason) { refusal = reason; });
  network.RunUntil([&] { return !refusal.empty(); });
}

TEST(DocumentChangesTest, NamesWhatCameChangedAndWent) {
  const auto document = [](const char* path, int value) {
    return DocumentSnapshot(path, shared::DocumentMap{{"Value", value}});
  };
  const auto changes = platform::FindChanges({document("c/a", 1), document("c/b", 1), document("c/d", 1)},
                                             {document("c/b", 2), document("c/c", 1), document("c/d", 1)});
  using Type = DocumentChange::Type;
  std::vector<std::tuple<Type, std::string, int, int>> found;
  for (const auto& change : changes) {
    found.emplace_back(change.ChangeType, change.Document.Id(), change.OldIndex, change.NewIndex);
  }
  EXPECT_EQ(found,
            (decltype(found){{Type::Removed, "a", 0, -1}, {Type::Modified, "b", 1, 0}, {Type::Added, "c", -1, 1}}));
}

}  // namespace
}  // namespace service
