#include "backend/appengine/backend_service.h"

#include "backend/appengine/secret_mask.h"
#include "backend/test_surroundings.h"
#include "shared/domains/meta_game_requests.h"
#include "shared/wire/tracking.h"

namespace backend {
namespace {

using shared::RequestErrorCode;
using GetGuestToken = shared::MetaGameRequests::GetGuestToken;
using DeleteAccount = shared::MetaGameRequests::DeleteAccount;

class BackendServiceTest : public BackendTest {
 protected:
  void SetUp() override { container.Start(); }
  template <class Function = GetGuestToken>
  auto Call(CallOptions options = {}) {
    return container.Get<IBackendService>().Call<Function>(backendSettings.MetaGameInfo, {}, std::move(options));
  }
  std::string Version() { return container.Get<BackendVersionAffinityService>().AffinityVersion().value_or("none"); }
};

TEST_F(BackendServiceTest, TurnsEveryReplyIntoAnEnvelope) {
  struct Case {
    int status;
    std::string body;
    RequestErrorCode code;
    std::string text;
  };
  for (const Case& test :
       {Case{200, R"({"ErrorCode":0,"Payload":"{\"GuestToken\":\"g\"}"})", RequestErrorCode::Success, ""},
        Case{200, R"({"ErrorCode":0})", RequestErrorCode::Success, ""},
        Case{400, R"({"ErrorCode":6,"ErrorText":"name"})", RequestErrorCode::InvalidData, "name"},
        Case{401, R"({"ErrorCode":0})", RequestErrorCode::Failed, "Unauthorized http://host/GetGuestToken"},
        Case{404, "", RequestErrorCode::Failed, "Not found http://host/GetGuestToken"},
        Case{503, "", RequestErrorCode::Failed, "Parsing 503 error http://host/GetGuestToken"},
        Case{200, R"({"Payload":{}})", RequestErrorCode::Failed, "Parsing 200 error http://host/GetGuestToken"},
        Case{200, R"({"Payload":"{\"GuestToken\":[]}"})", RequestErrorCode::Failed,
             "Unreadable payload: GuestToken: not a text"}}) {
    http.Reply(test.status, test.body);
    const auto reply = Call().Result();
    ASSERT_TRUE(reply);
    EXPECT_EQ(reply->ErrorCode, test.code) << test.status << test.body;
    EXPECT_EQ(reply->ErrorText, test.text);
  }
}

TEST_F(BackendServiceTest, TriesAgainWhileTheBudgetAllows) {
  for (int attempt = 0; attempt < 9; ++attempt) http.Reply(attempt % 2 ? 504 : 0);
  const auto call = Call();
  while (!call.IsDone()) Step(1);
  // 30 s: each failure takes the whole time since the start off the budget.
  EXPECT_EQ(http.requests.size(), 5u);
  EXPECT_EQ(call.Result()->ErrorCode, RequestErrorCode::ConnectionError);
  EXPECT_EQ(http.HeaderOf(0, "X-Request-Id"), http.HeaderOf(4, "X-Request-Id"));
  EXPECT_EQ(http.HeaderOf(0, "X-Request-Id").size(), 36u);
  EXPECT_EQ(http.requests[1].Timeout, base::Duration{std::chrono::seconds{30}});

  http.requests.clear();
  EXPECT_TRUE(Call({.Timeout = std::chrono::seconds{8}}).IsDone());
  EXPECT_EQ(http.requests.size(), 1u);
}

TEST_F(BackendServiceTest, PopupsAndBlockerFollowTheErrorCode) {
  struct Case {
    const char* body;
    std::vector<std::string> opened;
  };
  for (const Case& test :
       {Case{R"({"ErrorCode":0})", {}}, Case{R"({"ErrorCode":1})", {"ErrorReloadPopup"}},
        Case{R"({"ErrorCode":2})", {"OutdatedClientPopup"}}, Case{R"({"ErrorCode":3})", {"ErrorReloadPopup"}},
        Case{R"({"ErrorCode":4})", {}}, Case{R"({"ErrorCode":6})", {}}}) {
    views.opened.clear();
    http.Reply(200, test.body);
    Call({.IsBlocking = true}).Forget();
    EXPECT_EQ(views.opened, test.opened) << test.body;
    EXPECT_EQ(blocker.count, 0);
  }
  EXPECT_EQ(blocker.shown, 6);

  views.opened.clear();
  http.Reply(200, R"({"ErrorCode":1})");
  Call().Forget();
  EXPECT_TRUE(views.opened.empty());
  EXPECT_EQ(blocker.shown, 6);
}

TEST_F(BackendServiceTest, TheBlockerGoesAlsoWhenTheCallRaises) {
  const auto call = container.Get<IBackendService>().CallAs<shared::FrontendTrackingRequests::TrackEvent>(
      [] { return base::Task<platform::HttpHeaders>::FromResult({}); }, backendSettings.MetaGameInfo, {},
      {.IsBlocking = true, .RequestParameters = {{"wrongKey", "x"}}});
  EXPECT_THROW(call.Result(), base::Error);
  EXPECT_EQ(blocker.shown, 1);
  EXPECT_EQ(blocker.count, 0);
}

TEST_F(BackendServiceTest, SendsNothingForNobody) {
  signIn.Change("");
  EXPECT_EQ(Call().Result(), std::nullopt);
  EXPECT_TRUE(http.requests.empty());
  EXPECT_THROW(container.Get<IBackendService>().GetHttpRequestHeaders("m").Result(), base::Error);

  http.Reply(200, "{}");
  container.Get<IBackendService>().CallUnauthenticated<GetGuestToken>(backendSettings.MetaGameInfo, {}).Forget();
  EXPECT_EQ(http.HeaderOf(0, "Authorization"), "");
}

TEST_F(BackendServiceTest, ReadsItsExpirationInEachForm) {
  for (const auto& [text, time] : std::initializer_list<std::pair<const char*, const char*>>{
           {"2026-01-29T08:15:00Z", "2026-01-29T08:15:00Z"},
           {"Fri, 30 Jan 2026 08:15:00 GMT", "2026-01-30T08:15:00Z"},
           {"01/31/2026 08:15:00", "2026-01-31T08:15:00Z"},
           {"02/01/2026 08:15:00 PM", "2026-01-31T08:15:00Z"},
           {"soon", "2026-01-31T08:15:00Z"}}) {
    http.Reply(200, "{}", {{"X-Expiration", text}});
    Call().Forget();
    EXPECT_EQ(container.Get<IBackendService>().BackendExpiration(), base::ParseIsoTime(time)) << text;
  }
}

TEST_F(BackendServiceTest, KeepsToTheVersionThatAnswers) {
  const auto call = [&](int status, const char* version) {
    http.Reply(status, "{}", version ? platform::HttpHeaders{{"X-App-Version", version}} : platform::HttpHeaders{});
  };
  call(200, "A");
  Call().Forget();
  call(200, "B");
  Call().Forget();
  EXPECT_EQ(http.requests[1].Url, "http://A-dot-host/GetGuestToken");
  EXPECT_EQ(Version(), "B");

  // A version that is gone is dropped, and the call starts anew after a pause.
  call(404, nullptr);
  call(200, "C");
  const auto retried = Call();
  Step(3);
  EXPECT_TRUE(retried.Result()->IsSuccess());
  EXPECT_EQ(http.requests[3].Url, "http://host/GetGuestToken");
  EXPECT_EQ(Version(), "C");

  // The version itself answers that it does not know the function, so it is not gone.
  call(404, "C");
  Call().Forget();
  EXPECT_EQ(Version(), "C");

  call(200, "D");
  container.Get<IBackendService>()
      .Call<GetGuestToken>(backendSettings.CoreGameInfo, {}, {.BackendVersion = "X"})
      .Forget();
  EXPECT_EQ(http.requests.back().Url, "http://X-dot-coregame-dot-host/GetGuestToken");
  EXPECT_EQ(Version(), "C");
}

TEST_F(BackendServiceTest, ALateAnswerOfAnOldVersionChangesNothing) {
  auto& affinity = container.Get<BackendVersionAffinityService>();
  affinity.SwitchTo("A");
  auto old = affinity.CreateContext(backendSettings.MetaGameInfo);
  old.FullServiceName();
  affinity.SwitchTo("B");
  old.UpdateWith({.Outcome = platform::HttpOutcome::ProtocolError, .Status = 404});
  EXPECT_EQ(Version(), "B");
  // After a rollback the same version can go a second time.
  for (int turn = 0; turn < 2; ++turn) {
    affinity.SwitchTo("A");
    affinity.Drop("A");
    EXPECT_EQ(Version(), "none");
  }
}

TEST(SecretMaskTest, HidesSecretsAlsoInsideTexts) {
  EXPECT_EQ(
      MaskSecrets(R"({"DeviceId":"d","Level":3,"Payload":"{\"GuestToken\":\"g\",\"A\":1}","List":[{"IdToken":"t"}]})"),
      R"({"DeviceId":"","Level":3,"Payload":"{\"GuestToken\":\"\",\"A\":1}","List":[{"IdToken":""}]})");
  EXPECT_EQ(MaskSecrets("DeviceId=d"), "(unreadable)");
}

}  // namespace
}  // namespace backend
