#include "service/server.h"

#include <atomic>
#include <boost/asio/as_tuple.hpp>
#include <boost/asio/bind_cancellation_slot.hpp>
#include <boost/asio/cancellation_signal.hpp>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/core/tcp_stream.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket.hpp>
#include <future>

#include "base/error.h"
#include "base/log.h"

namespace service {
namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
namespace websocket = beast::websocket;
using namespace std::chrono_literals;

constexpr std::size_t MaxBody = 64 << 10;
constexpr std::size_t MaxMessage = 512 << 10;
constexpr std::size_t MaxHeaders = 16 << 10;
// Short, since apps connect only when they have something to send.
constexpr auto FirstWordTime = 5s;
constexpr auto IdleTime = 60s;
constexpr auto RequestTime = 10s;
constexpr auto TickTime = 20ms;

using Parser = http::request_parser<http::string_body>;

WebRequest ToWebRequest(Parser& parser) {
  auto& message = parser.get();
  WebRequest request{std::string(message.method_string()), std::string(message.target()), {}, {}};
  for (const auto& field : message) request.headers.emplace_back(field.name_string(), field.value());
  request.body = std::move(message.body());
  return request;
}

http::response<http::string_body> ToResponse(const WebReply& reply, bool keepAlive) {
  http::response<http::string_body> response(static_cast<http::status>(reply.status), 11, reply.body);
  response.set(http::field::content_type, "application/json");
  for (const auto& [name, value] : reply.headers) response.set(name, value);
  response.keep_alive(keepAlive);
  response.prepare_payload();
  return response;
}

std::string ToHost(const asio::ip::address& address) {
  return address.is_v6() ? '[' + address.to_string() + ']' : address.to_string();
}

// With or without a port.
bool IsHost(std::string_view header, std::string_view name) {
  return beast::iequals(header.substr(0, header.find(':', name.size())), name);
}

class WebSocketPeer final : public TextPeer, public std::enable_shared_from_this<WebSocketPeer> {
 public:
  WebSocketPeer(beast::tcp_stream connection, Doorkeeper::Guest& doorGuest, std::chrono::milliseconds timeForGoodbye,
                Backlog& backlog)
      : stream(std::move(connection)),
        guest(doorGuest),
        goodbyeTime(timeForGoodbye),
        goodbyeEnd(stream.get_executor()),
        unread(backlog, [this] { Drop(); }) {
    stream.set_option(websocket::stream_base::timeout{30s, 60s, true});
    stream.read_message_max(MaxMessage);
  }

  asio::awaitable<void> Accept(const http::request<http::string_body>& handshake, bool isAtTable) {
    unread.isAtTable = isAtTable;
    beast::get_lowest_layer(stream).expires_never();
    co_await stream.async_accept(handshake, asio::use_awaitable);
    isOpen = true;
    if (!unread.IsEmpty()) {
      WriteNext();
    } else if (isClosing) {
      SayGoodbye();
    }
  }

  // Reads the next text piece by piece: async_read() fails an assertion when a goodbye begins between two pieces.
  asio::awaitable<std::string> Hear() {
    std::string text;
    auto buffer = asio::dynamic_buffer(text);
    do {
      buffer.commit(co_await stream.async_read_some(buffer.prepare(4096),
                                                    asio::bind_cancellation_slot(reading.slot(), asio::use_awaitable)));
    } while (!stream.is_message_done());
    co_return text;
  }

  void Send(std::string text) override {
    if (isClosing) return;
    const bool isWriting = !unread.IsEmpty();
    unread.Push(std::move(text));
    if (isOpen && !isClosing && !isWriting) WriteNext();
  }

  void Close(std::string reason) override {
    if (isClosing) return;
    isClosing = true;
    closeReason = std::move(reason);
    // From now on this guest can be sent away to make room.
    guest.isBusy = false;
    goodbyeEnd.expires_after(goodbyeTime);
    goodbyeEnd.async_wait([peer = weak_from_this()](beast::error_code) {
      if (const auto self = peer.lock()) self->Drop();
    });
    if (isOpen && unread.IsEmpty()) SayGoodbye();
  }

  void Drop() {
    isClosing = true;
    beast::get_lowest_layer(stream).close();
    // After a broken frame during a close, reading and closing wait for each other, and neither the stream's timeout
    // nor closing the socket ends that. Posted, because it destroys the session, which may be the caller.
    asio::post(stream.get_executor(), [self = shared_from_this()] {
      self->closing.emit(asio::cancellation_type::terminal);
      self->reading.emit(asio::cancellation_type::terminal);
    });
  }

  websocket::stream<beast::tcp_stream> stream;

 private:
  void WriteNext() {
    stream.async_write(asio::buffer(unread.Front()),
                       [self = shared_from_this(), this](beast::error_code error, std::size_t) {
                         if (error) return Drop();
                         unread.Pop();
                         if (!unread.IsEmpty()) return WriteNext();
                         if (isClosing) SayGoodbye();
                       });
  }

  void SayGoodbye() {
    const websocket::close_reason reason(websocket::close_code::normal, closeReason.substr(0, 120));
    stream.async_close(reason,
                       asio::bind_cancellation_slot(closing.slot(), [self = shared_from_this()](beast::error_code) {}));
  }

  Doorkeeper::Guest& guest;
  const std::chrono::milliseconds goodbyeTime;
  asio::steady_timer goodbyeEnd;
  asio::cancellation_signal reading;
  asio::cancellation_signal closing;
  Backlog::Queue unread;
  std::string closeReason;
  bool isOpen = false;
  bool isClosing = false;
};

}  // namespace

struct Server::State {
  State(WebHandler& webHandler, const std::string& host, std::uint16_t port, const ServerLimits& serverLimits)
      : handler(webHandler), limits(serverLimits), acceptor(context, {asio::ip::make_address(host), port}) {}

  asio::awaitable<void> Accept() {
    for (asio::steady_timer pause(context);;) {
      auto [error, socket] = co_await acceptor.async_accept(asio::as_tuple(asio::use_awaitable));
      if (error) {
        // Such as too many open files: it passes when others hang up.
        pause.expires_after(100ms);
        co_await pause.async_wait(asio::use_awaitable);
        continue;
      }
      asio::co_spawn(context, Serve(beast::tcp_stream(std::move(socket))),
                     [](std::exception_ptr error) { ReportUnusual(error); });
    }
  }

  // Peers that vanish, time out or send nonsense are normal.
  static void ReportUnusual(std::exception_ptr error) {
    if (!error) return;
    try {
      std::rethrow_exception(error);
    } catch (const boost::system::system_error&) {
    } catch (...) {
      base::LogException(error, "Service");
    }
  }

  asio::awaitable<void> Serve(beast::tcp_stream stream) {
    stream.socket().set_option(asio::ip::tcp::no_delay(true));
    const auto guest =
        door.Enter(HomeOf(stream.socket().remote_endpoint().address().to_string()), [&stream] { stream.close(); });
    if (!guest) co_return;
    bool isWelcome = false;
    for (beast::flat_buffer buffer;;) {
      stream.expires_after(isWelcome ? IdleTime : FirstWordTime);
      if (buffer.size() == 0) {
        const auto read = co_await stream.async_read_some(buffer.prepare(4096), asio::use_awaitable);
        buffer.commit(read);
      }
      stream.expires_after(RequestTime);
      Parser parser;
      parser.body_limit(MaxBody);
      parser.header_limit(MaxHeaders);
      const auto [error, size] = co_await http::async_read(stream, buffer, parser, asio::as_tuple(asio::use_awaitable));
      if (error) co_return co_await RefuseUnreadable(stream, error);

      // Not busy, even while the answer is sent: a peer that never reads it would otherwise keep its place.
      door.Hear(*guest, false);
      if (!IsFromApp(parser.get())) {
        co_await http::async_write(stream, ToResponse(handler.Refuse(403, "Only apps are served here"), false),
                                   asio::use_awaitable);
        break;
      }
      if (websocket::is_upgrade(parser.get())) co_return co_await Talk(std::move(stream), parser, *guest);
      const bool keepAlive = parser.get().keep_alive();
      const auto response = ToResponse(handler.Answer(ToWebRequest(parser)), keepAlive);
      isWelcome = response.result() == http::status::ok;
      co_await http::async_write(stream, response, asio::use_awaitable);
      if (!keepAlive) break;
    }
    beast::error_code ignored;
    stream.socket().shutdown(asio::ip::tcp::socket::shutdown_send, ignored);
  }

  // Browsers send a page's origin. For a page whose own domain resolves to this machine, they send that domain as host.
  bool IsFromApp(const http::request<http::string_body>& message) const {
    if (message.count(http::field::origin) > 0) return false;
    const auto address = acceptor.local_endpoint().address();
    const std::string host(message[http::field::host]);
    return !address.is_loopback() || IsHost(host, "localhost") || IsHost(host, ToHost(address));
  }

  asio::awaitable<void> RefuseUnreadable(beast::tcp_stream& stream, beast::error_code error) {
    const bool isPeerGone = error.category() != http::make_error_code(http::error::bad_version).category() ||
                            error == http::error::end_of_stream || error == http::error::partial_message;
    if (isPeerGone) co_return;
    const int status = error == http::error::body_limit ? 413 : error == http::error::header_limit ? 431 : 400;
    const auto response = ToResponse(handler.Refuse(status, error.message()), false);
    co_await http::async_write(stream, response, asio::use_awaitable);
    beast::error_code ignored;
    stream.socket().shutdown(asio::ip::tcp::socket::shutdown_send, ignored);
    // Reads and drops the rest for a moment: closing at once would reset the connection before the peer has read why.
    stream.expires_after(1s);
    for (char rest[4096]; !ignored;) co_await stream.async_read_some(asio::buffer(rest), asio::use_awaitable);
  }

  asio::awaitable<void> Talk(beast::tcp_stream stream, Parser& parser, Doorkeeper::Guest& guest) {
    const auto handshake = parser.get();
    const auto peer = std::make_shared<WebSocketPeer>(std::move(stream), guest, limits.goodbyeTime, backlog);
    guest.sendAway = [&peer] { peer->Drop(); };
    WebReply refusal{.status = 403};
    const auto session = handler.Open(ToWebRequest(parser), *peer, refusal);
    if (!session) {
      const auto response = ToResponse(refusal, false);
      co_await http::async_write(peer->stream.next_layer(), response, asio::use_awaitable);
      co_return;
    }
    if (!door.StartConversation(guest, std::string(session->PlayerId()), session->IsAtTable())) co_return;
    co_await peer->Accept(handshake, session->IsAtTable());
    for (;;) {
      const std::string text = co_await peer->Hear();
      door.Hear(guest, guest.isBusy);
      session->OnText(text);
    }
  }

  asio::awaitable<void> Tick(std::function<void()> tick) {
    for (asio::steady_timer timer(context);;) {
      timer.expires_after(TickTime);
      co_await timer.async_wait(asio::use_awaitable);
      hasGuests = door.HasGuests();
      tick();
    }
  }

  WebHandler& handler;
  const ServerLimits limits;
  // Outlive the connections, which end with the context.
  Doorkeeper door{limits.door};
  Backlog backlog{limits.backlog};
  std::atomic<bool> hasGuests = false;
  asio::io_context context{1};
  asio::ip::tcp::acceptor acceptor;
};

Server::Server(WebHandler& webHandler, const std::string& host, std::uint16_t port, const ServerLimits& limits) try
    : state(std::make_unique<State>(webHandler, host, port, limits)) {
} catch (const boost::system::system_error& error) {
  throw base::Error("Cannot listen on " + host + ":" + std::to_string(port) + ": " + error.code().message());
}

Server::~Server() = default;

std::string Server::Address() const {
  const auto endpoint = state->acceptor.local_endpoint();
  return ToHost(endpoint.address()) + ':' + std::to_string(endpoint.port());
}

bool Server::HasGuests() const {
  return state->hasGuests;
}

void Server::Run(std::function<void()> tick) {
  asio::co_spawn(state->context, state->Accept(), asio::detached);
  asio::co_spawn(state->context, state->Tick(std::move(tick)), asio::detached);
  state->context.run();
}

void Server::RunThere(const std::function<void()>& work) {
  std::promise<void> done;
  asio::post(state->context, [&] {
    work();
    done.set_value();
  });
  done.get_future().wait();
}

void Server::Stop() {
  state->context.stop();
}

}  // namespace service
