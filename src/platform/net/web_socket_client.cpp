#include "platform/net/web_socket_client.h"

#include <boost/asio/bind_cancellation_slot.hpp>
#include <boost/asio/cancellation_signal.hpp>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/ssl/host_name_verification.hpp>
#include <boost/asio/ssl/stream.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core/tcp_stream.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <deque>

#include "base/error.h"
#include "platform/net/network_state.h"

namespace platform {
namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace websocket = beast::websocket;

template <class Duration>
auto ToSteady(Duration duration) {
  return std::chrono::duration_cast<std::chrono::steady_clock::duration>(duration);
}

// The main thread's end of the connection. When it is gone, nothing more is reported.
struct Listener {
  WebSocketEvents events;
  std::shared_ptr<const void> connecting;
};

// The network thread's end, for any type of stream.
class Session : public std::enable_shared_from_this<Session> {
 public:
  Session(NetworkThread::State& networkState, std::weak_ptr<Listener> socketListener)
      : network(networkState), listener(std::move(socketListener)) {}
  virtual ~Session() = default;

  virtual asio::awaitable<void> Run(WebSocketRequest request, UrlParts url) = 0;

  // Ends the coroutine of Run(), even during a name look-up.
  asio::cancellation_signal& GetEnd() { return end; }

  void Send(std::string message) {
    if (closing) return;
    outgoing.push_back(std::move(message));
    if (opened && outgoing.size() == 1) WriteNext();
  }

  // Sends what is queued, then says goodbye.
  void Close() {
    if (std::exchange(closing, true)) return;
    if (!opened) return Abort();
    if (outgoing.empty()) SayGoodbye();
  }

  // Nobody listens any more. After Close() the queued messages still go out.
  void Drop() {
    if (!closing) Abort();
  }

  void ReportClosed(std::exception_ptr error) {
    std::string reason = "Closed";
    try {
      if (error) std::rethrow_exception(error);
    } catch (const boost::system::system_error& failure) {
      reason = failure.code().message();
    } catch (const std::exception& failure) {
      reason = failure.what();
    }
    Report([reason, refusal = refusal](Listener& running) {
      running.connecting.reset();
      const auto onClosed = std::exchange(running.events, {}).OnClosed;
      if (onClosed) onClosed(reason, refusal);
    });
  }

 protected:
  virtual void WriteNext() = 0;
  virtual void SayGoodbye() = 0;
  // Cuts the connection without a word.
  virtual void Abort() = 0;

  void Report(std::function<void(Listener&)> report) {
    network.mainLoop.Post([listener = listener, report = std::move(report)] {
      if (const auto running = listener.lock()) report(*running);
    });
  }

  NetworkThread::State& network;
  std::deque<std::string> outgoing;
  bool opened = false;
  bool closing = false;
  int refusal = 0;
  asio::cancellation_signal end;

 private:
  std::weak_ptr<Listener> listener;
};

template <class Stream>
class StreamSession final : public Session {
 public:
  template <class... Arguments>
  StreamSession(NetworkThread::State& networkState, std::weak_ptr<Listener> socketListener, Arguments&... arguments)
      : Session(networkState, std::move(socketListener)), stream(networkState.context, arguments...) {}

  asio::awaitable<void> Run(WebSocketRequest request, UrlParts url) override {
    co_await Open(request, url);
    opened = true;
    Report([](Listener& running) {
      running.connecting.reset();
      if (running.events.OnOpened) running.events.OnOpened();
    });
    if (!outgoing.empty()) WriteNext();
    for (;;) {
      Report([message = co_await Hear()](Listener& running) {
        if (running.events.OnMessage) running.events.OnMessage(message);
      });
    }
  }

 private:
  // Reads the next message in pieces: async_read() fails an assertion when a goodbye begins between two of them.
  asio::awaitable<std::string> Hear() {
    std::string message;
    auto buffer = asio::dynamic_buffer(message);
    do {
      buffer.commit(co_await stream.async_read_some(buffer.prepare(4096), asio::use_awaitable));
    } while (!stream.is_message_done());
    co_return message;
  }

  void SayGoodbye() override {
    stream.async_close(websocket::close_code::normal, [self = shared_from_this()](beast::error_code) {});
  }

  void Abort() override {
    end.emit(asio::cancellation_type::terminal);
    beast::get_lowest_layer(stream).cancel();
  }

  asio::awaitable<void> Open(const WebSocketRequest& request, const UrlParts& url) {
    const Deadline deadline = std::chrono::steady_clock::now() + ToSteady(request.ConnectTimeout);
    auto& lowest = beast::get_lowest_layer(stream);
    co_await Connect(network, url, deadline, lowest);
    if constexpr (!std::is_same_v<Stream, beast::tcp_stream>) {
      auto& tls = stream.next_layer();
      SSL_set_tlsext_host_name(tls.native_handle(), url.host.c_str());
      tls.set_verify_callback(asio::ssl::host_name_verification(url.host));
      co_await tls.async_handshake(asio::ssl::stream_base::client, asio::use_awaitable);
    }
    // From here on the WebSocket layer handles the timeouts.
    lowest.expires_never();
    stream.set_option(
        websocket::stream_base::timeout{ToSteady(request.ConnectTimeout), ToSteady(request.IdleTimeout), true});
    stream.set_option(websocket::stream_base::decorator([&request](websocket::request_type& handshake) {
      for (const auto& [name, value] : request.Headers) handshake.set(name, value);
    }));
    stream.read_message_max(request.MaxMessageSize);
    stream.text(true);
    websocket::response_type response;
    try {
      co_await stream.async_handshake(response, url.HostHeader(), url.target, asio::use_awaitable);
    } catch (const boost::system::system_error& error) {
      if (error.code() == websocket::error::upgrade_declined) refusal = static_cast<int>(response.result_int());
      throw;
    }
  }

  void WriteNext() override {
    stream.async_write(asio::buffer(outgoing.front()),
                       [self = shared_from_this(), this](beast::error_code error, std::size_t) {
                         // A failed write means a lost connection, which the reading side reports.
                         if (error) return;
                         outgoing.pop_front();
                         if (!outgoing.empty()) return WriteNext();
                         if (closing) SayGoodbye();
                       });
  }

  websocket::stream<Stream> stream;
};

class WebSocket final : public IWebSocket {
 public:
  WebSocket(NetworkThread::State& networkState, WebSocketRequest request, Listener socketListener)
      : network(networkState), listener(std::make_shared<Listener>(std::move(socketListener))) {
    const UrlParts url = ParseUrl(request.Url);
    if (url.secure) {
      session = std::make_shared<StreamSession<asio::ssl::stream<beast::tcp_stream>>>(network, listener, network.tls);
    } else {
      session = std::make_shared<StreamSession<beast::tcp_stream>>(network, listener);
    }
    asio::co_spawn(
        network.context, session->Run(std::move(request), url),
        asio::bind_cancellation_slot(session->GetEnd().slot(),
                                     [running = session](std::exception_ptr error) { running->ReportClosed(error); }));
  }

  ~WebSocket() override {
    // The network thread uses the stream, so the last reference must be released there.
    Run([](Session& running) { running.Drop(); });
  }

  void Send(std::string message) override {
    Run([message = std::move(message)](Session& running) mutable { running.Send(std::move(message)); });
  }

  void Close() override {
    Run([](Session& running) { running.Close(); });
  }

 private:
  template <class Work>
  void Run(Work work) {
    asio::post(network.context, [running = session, work = std::move(work)]() mutable { work(*running); });
  }

  NetworkThread::State& network;
  std::shared_ptr<Listener> listener;
  std::shared_ptr<Session> session;
};

}  // namespace

std::unique_ptr<IWebSocket> WebSocketClient::Connect(WebSocketRequest request, WebSocketEvents events) {
  return std::make_unique<WebSocket>(thread.GetState(), std::move(request), Listener{std::move(events), underWay});
}

}  // namespace platform
