#include "platform/documents/document_client.h"

#include <gtest/gtest.h>
#include <set>

#include "base/clock.h"

namespace platform {
namespace {

class SignInPage final : public IHttpClient {
  base::Task<HttpReply> Send(HttpRequest) override {
    const shared::SignInReply reply{.User = {.UserId = "anna"}, .IdToken = "token", .RefreshToken = "key"};
    return base::Task<HttpReply>::FromResult(
        {.Outcome = HttpOutcome::Success, .Status = 200, .Body = base::ToJson(reply)});
  }
  std::size_t CallsUnderWay() const override { return 0; }
};

// Records when the client tries to connect.
class CutLine final : public IWebSocketClient {
 public:
  std::vector<double> attempts;

 private:
  class Socket final : public IWebSocket {
    void Send(std::string) override {}
    void Close() override {}
  };
  std::unique_ptr<IWebSocket> Connect(WebSocketRequest, WebSocketEvents events) override {
    auto& loop = base::MainLoop::Current();
    attempts.push_back(base::ToSeconds(loop.GetClock().SinceStart()));
    loop.Post([onClosed = events.OnClosed] { onClosed("Cut", 0); });
    return std::make_unique<Socket>();
  }
};

TEST(DocumentClientTest, IsSoonBackAndNotWithAllOthers) {
  std::set<double> comebacks;
  constexpr std::uint32_t Apps = 20;
  for (std::uint32_t app = 0; app < Apps; ++app) {
    base::SteppedClock clock;
    base::MainLoop loop{clock};
    SignInPage page;
    CutLine line;
    base::Container container;
    container.Instance<SignInPage, IHttpClient>(page);
    container.Instance<CutLine, IWebSocketClient>(line);
    container.Single<SignInClient, ISignInClient>("http://cards", "");
    container.Single<DocumentClient, IDocumentClient>("http://cards", base::Random{app});
    container.Start();
    container.Get<ISignInClient>().SignInAnonymously().Forget();
    const auto listener = container.Get<IDocumentClient>().Listen({.Path = "a/b"}, [](const auto&) {}, {});
    for (int frame = 0; frame < 6000; ++frame) {
      clock.Step(std::chrono::milliseconds{10});
      loop.RunFrame();
    }
    ASSERT_GT(line.attempts.size(), 10u);
    for (std::size_t attempt = 1; attempt < line.attempts.size(); ++attempt)
      EXPECT_LT(line.attempts[attempt] - line.attempts[attempt - 1], 5.1);
    comebacks.insert(line.attempts[1]);
  }
  EXPECT_GT(comebacks.size(), Apps / 2);
}

}  // namespace
}  // namespace platform
