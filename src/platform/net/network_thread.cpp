#include "platform/net/network_thread.h"

#include <boost/asio/as_tuple.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <future>
#include <tuple>

#include "base/error.h"
#include "platform/net/network_state.h"

namespace platform {
namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;

struct Scheme {
  std::string_view prefix;
  bool secure;
};
constexpr Scheme Schemes[] = {{"http://", false}, {"https://", true}, {"ws://", false}, {"wss://", true}};

// The system repeats a lost connection request at ever longer intervals. A new attempt starts with short ones again, so
// that a line that is back is noticed within four seconds.
constexpr auto KnockTime = std::chrono::seconds{10};

using Places = asio::ip::tcp::resolver::results_type;

// A look-up can't be interrupted, and lasts for many seconds if nobody answers for a name, as that of a photo's server.
// So each has a thread of its own: neither another look-up nor the end of the app waits for it.
asio::awaitable<Places> Resolve(NetworkThread::State& network, const UrlParts& url, Deadline deadline) {
  std::packaged_task<Places()> search([host = url.host, port = url.port] {
    asio::io_context context;
    return asio::ip::tcp::resolver(context).resolve(host, port);
  });
  auto places = search.get_future();
  std::thread(std::move(search)).detach();
  // The thread may outlive everything here, so it can't report its end.
  asio::steady_timer pause(network.context);
  do {
    if (std::chrono::steady_clock::now() >= deadline) throw boost::system::system_error(asio::error::timed_out);
    pause.expires_after(std::chrono::milliseconds{1});
    co_await pause.async_wait(asio::use_awaitable);
  } while (places.wait_for(std::chrono::seconds{0}) != std::future_status::ready);
  co_return places.get();
}

}  // namespace

NetworkThread::State::State() : mainLoop(base::MainLoop::Current()) {
  tls.set_default_verify_paths();
  tls.set_verify_mode(boost::asio::ssl::verify_peer);
  thread = std::thread([this] { context.run(); });
}

NetworkThread::State::~State() {
  context.stop();
  thread.join();
}

NetworkThread::NetworkThread() : state(std::make_unique<State>()) {}
NetworkThread::~NetworkThread() = default;

std::string UrlParts::HostHeader() const {
  const bool isUsual = port == (secure ? "443" : "80");
  const std::string name = host.find(':') == std::string::npos ? host : '[' + host + ']';
  return isUsual ? name : name + ':' + port;
}

asio::awaitable<void> Connect(NetworkThread::State& network, UrlParts url, Deadline deadline,
                              beast::tcp_stream& stream) {
  const auto places = co_await Resolve(network, url, deadline);
  boost::system::error_code error;
  for (bool isSomebodySilent = true; isSomebodySilent;) {
    isSomebodySilent = false;
    for (const auto& place : places) {
      stream.close();
      stream.expires_at(std::min(deadline, std::chrono::steady_clock::now() + KnockTime));
      std::tie(error) = co_await stream.async_connect(place.endpoint(), asio::as_tuple(asio::use_awaitable));
      if (!error) {
        stream.expires_at(deadline);
        stream.socket().set_option(asio::ip::tcp::no_delay(true));
        co_return;
      }
      if (error == beast::error::timeout && std::chrono::steady_clock::now() < deadline) isSomebodySilent = true;
    }
  }
  throw boost::system::system_error(error);
}

UrlParts ParseUrl(std::string_view url) {
  for (const auto& [prefix, secure] : Schemes) {
    if (!url.starts_with(prefix)) continue;
    const std::string_view rest = url.substr(prefix.size());
    const auto pathStart = std::min(rest.find_first_of("/?"), rest.size());
    std::string_view authority = rest.substr(0, pathStart);
    const std::string_view target = rest.substr(pathStart);

    const bool bracketed = authority.starts_with('[');
    const auto hostEnd = bracketed ? authority.find(']') : authority.find(':');
    const auto portStart = authority.find(':', bracketed ? hostEnd : 0);
    UrlParts parts{.secure = secure};
    parts.host = bracketed ? authority.substr(1, hostEnd - 1) : authority.substr(0, hostEnd);
    parts.port = portStart == std::string_view::npos ? (secure ? "443" : "80") : authority.substr(portStart + 1);
    parts.target = target.starts_with('/') ? std::string(target) : '/' + std::string(target);

    const bool isPort = !parts.port.empty() && parts.port.find_first_not_of("0123456789") == std::string::npos;
    const bool isPrintable = url.find_first_of(std::string_view(" \r\n\t\0", 5)) == std::string_view::npos;
    if (parts.host.empty() || !isPort || !isPrintable) break;
    return parts;
  }
  throw base::Error("Not the address of a server: " + std::string(url));
}

}  // namespace platform
