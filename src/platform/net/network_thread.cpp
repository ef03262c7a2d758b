#include "platform/net/network_thread.h"

#include <boost/asio/as_tuple.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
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

// The look-up of names can't be interrupted: after the deadline it goes on, but nobody waits for it any more.
asio::awaitable<asio::ip::tcp::resolver::results_type> Resolve(NetworkThread::State& network, const UrlParts& url,
                                                               Deadline deadline) {
  // One look-up waits for the other, and nobody may answer for the name of a photo's server. So an address, such as
  // that of the service on this machine, isn't looked up.
  boost::system::error_code isName;
  const auto address = asio::ip::tcp::resolver(network.context)
                           .resolve(url.host, url.port, asio::ip::resolver_base::numeric_host, isName);
  // Whoever has given up by now doesn't connect any more.
  co_await asio::post(network.context, asio::use_awaitable);
  if (!isName) co_return address;

  struct Search {
    explicit Search(asio::io_context& context) : resolver(context), end(context) {}
    asio::ip::tcp::resolver resolver;
    // Ends the wait when there is a result, or at the deadline.
    asio::steady_timer end;
    boost::system::error_code error = asio::error::timed_out;
    asio::ip::tcp::resolver::results_type found;
  };
  const auto search = std::make_shared<Search>(network.context);
  search->end.expires_at(deadline);
  search->resolver.async_resolve(url.host, url.port, [search](boost::system::error_code error, auto found) {
    search->error = error;
    search->found = std::move(found);
    search->end.cancel();
  });
  co_await search->end.async_wait(asio::as_tuple(asio::use_awaitable));
  if (search->error) throw boost::system::system_error(search->error);
  co_return search->found;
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
