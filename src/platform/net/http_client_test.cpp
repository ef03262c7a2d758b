#include "platform/net/http_client.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <sys/stat.h>
#include <thread>
#include <unistd.h>

#include "base/clock.h"

namespace platform {
namespace {

constexpr const char* Fine = "HTTP/1.1 200 OK\r\nX-Mark: yes\r\nContent-Length: 2\r\n\r\n{}";

// Sends each peer the next answer when its request arrives, then hangs up.
class FakeServer {
 public:
  // An empty answer is silence.
  explicit FakeServer(std::vector<std::string> serverAnswers)
      : answers(std::move(serverAnswers)), listener(socket(AF_INET, SOCK_STREAM, 0)) {
    sockaddr_in address{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    bind(listener, reinterpret_cast<sockaddr*>(&address), sizeof(address));
    listen(listener, 5);
    socklen_t size = sizeof(address);
    getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
    port = ntohs(address.sin_port);
    thread = std::thread([this] { Serve(); });
  }
  ~FakeServer() {
    shutdown(listener, SHUT_RDWR);
    thread.join();
    close(listener);
  }
  std::string Url() const { return "http://127.0.0.1:" + std::to_string(port) + "/call"; }

 private:
  void Serve() {
    std::vector<int> silent;
    for (const std::string& answer : answers) {
      const int peer = accept(listener, nullptr, nullptr);
      if (peer < 0) break;
      char request[4096];
      if (recv(peer, request, sizeof(request), 0) <= 0 || answer.empty()) {
        silent.push_back(peer);
        continue;
      }
      send(peer, answer.data(), answer.size(), MSG_NOSIGNAL);
      close(peer);
    }
    for (const int peer : silent) close(peer);
  }

  std::vector<std::string> answers;
  int listener;
  std::uint16_t port = 0;
  std::thread thread;
};

class HttpClientTest : public testing::Test {
 protected:
  HttpReply Send(HttpRequest request) {
    const auto task = client.Send(std::move(request));
    EXPECT_EQ(client.CallsUnderWay(), 1u);
    while (!task.IsDone()) loop.RunFrame();
    return task.Result();
  }

  base::SystemClock clock;
  base::MainLoop loop{clock};
  NetworkThread thread;
  HttpClient client{thread};
};

TEST_F(HttpClientTest, TellsWhyThereIsNoReply) {
  struct Case {
    std::string answer;
    HttpOutcome outcome;
    int status;
  };
  const Case cases[] = {{Fine, HttpOutcome::Success, 200},
                        {"HTTP/1.1 503 Busy\r\nContent-Length: 0\r\n\r\n", HttpOutcome::ProtocolError, 503},
                        {"I am no server", HttpOutcome::DataProcessingError, 0},
                        {"HTTP/1.1 200 OK\r\nContent-Length: 999\r\n\r\n", HttpOutcome::DataProcessingError, 0},
                        {"HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\n{", HttpOutcome::ConnectionError, 0},
                        {"", HttpOutcome::ConnectionError, 0}};
  for (const auto& [answer, outcome, status] : cases) {
    const FakeServer server({answer});
    const auto reply = Send(
        {.Url = server.Url(), .Timeout = std::chrono::milliseconds{answer.empty() ? 50 : 60'000}, .MaxReplySize = 100});
    EXPECT_EQ(reply.Outcome, outcome) << answer;
    EXPECT_EQ(reply.Status, status) << answer;
    EXPECT_EQ(reply.ErrorText.empty(), status != 0) << answer;
  }
}

TEST_F(HttpClientTest, RefusesWhatIsNoAddress) {
  for (const char* url : {"", "ftp://a/", "http://", "http://a:b/", "http://a/\r\nX-Evil: 1"})
    EXPECT_EQ(Send({.Url = url}).Outcome, HttpOutcome::DataProcessingError) << url;
}

// Another player's photo can have such a name. Here its look-up waits for somebody to open the pipe, and nobody does.
TEST_F(HttpClientTest, ANameThatNobodyAnswersForHoldsUpNothing) {
  const std::string pipe = testing::TempDir() + "aliases_" + std::to_string(getpid());
  mkfifo(pipe.c_str(), 0600);
  setenv("HOSTALIASES", pipe.c_str(), 1);
  // If the end of the network waits all the same, this ends the test.
  alarm(60);
  {
    NetworkThread ending;
    HttpClient visitor{ending};
    visitor.Send({.Url = "http://silent"}).Forget();
    const FakeServer server({Fine});
    const auto call = visitor.Send({.Url = server.Url(), .Timeout = std::chrono::seconds{5}});
    while (!call.IsDone()) loop.RunFrame();
    EXPECT_EQ(call.Result().ErrorText, "");
  }
  alarm(0);
  unsetenv("HOSTALIASES");
  unlink(pipe.c_str());
}

TEST_F(HttpClientTest, AKeptConnectionThatTheServerClosedIsReplaced) {
  const FakeServer server({Fine, Fine});
  for (int call = 0; call < 2; ++call) {
    const auto reply = Send({.Url = server.Url(), .Body = "{}"});
    EXPECT_EQ(reply.Outcome, HttpOutcome::Success) << reply.ErrorText;
    EXPECT_EQ(*reply.FindHeader("x-mark"), "yes");
  }
}

TEST_F(HttpClientTest, AnAnswerMayComeAfterTheClient) {
  for (int call = 0; call < 20; ++call) {
    const FakeServer server({Fine, Fine});
    auto mortal = std::make_unique<HttpClient>(thread);
    mortal->Send({.Url = server.Url()}).Forget();
    std::this_thread::sleep_for(std::chrono::microseconds{call * 100});
    mortal.reset();
    // When the second call has its answer, the network thread is done with the first.
    EXPECT_EQ(Send({.Url = server.Url()}).Status, 200);
  }
}

TEST_F(HttpClientTest, WaitersOfAnEndedClientAreCancelled) {
  const FakeServer server({""});
  auto mortal = std::make_unique<HttpClient>(thread);
  const auto task = mortal->Send({.Url = server.Url()});
  mortal.reset();
  while (!task.IsDone()) loop.RunFrame();
  EXPECT_THROW(task.Result(), base::Cancelled);
}

}  // namespace
}  // namespace platform
