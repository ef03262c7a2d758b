#include "platform/net/http_client.h"

#include <algorithm>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/ssl/host_name_verification.hpp>
#include <boost/asio/ssl/stream.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/core/tcp_stream.hpp>
#include <boost/beast/http.hpp>
#include <map>
#include <variant>

#include "base/error.h"
#include "platform/net/network_state.h"

namespace platform {
namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;

constexpr std::size_t MaxIdleConnections = 8;
constexpr auto MaxIdleTime = std::chrono::seconds{20};

// A connection that can carry one request after another.
struct Connection {
  using Plain = beast::tcp_stream;
  using Secure = asio::ssl::stream<beast::tcp_stream>;

  std::variant<Plain, Secure> stream;
  beast::flat_buffer buffer;
  Deadline idleSince{};

  beast::tcp_stream& Lowest() {
    if (auto* secure = std::get_if<Secure>(&stream)) return secure->next_layer();
    return std::get<Plain>(stream);
  }
};

asio::awaitable<std::unique_ptr<Connection>> Open(NetworkThread::State& network, UrlParts url, Deadline deadline) {
  std::unique_ptr<Connection> connection;
  if (url.secure) {
    connection.reset(new Connection{Connection::Secure(network.context, network.tls)});
  } else {
    connection.reset(new Connection{Connection::Plain(network.context)});
  }
  co_await Connect(network, url, deadline, connection->Lowest());
  if (auto* secure = std::get_if<Connection::Secure>(&connection->stream)) {
    SSL_set_tlsext_host_name(secure->native_handle(), url.host.c_str());
    secure->set_verify_callback(asio::ssl::host_name_verification(url.host));
    co_await secure->async_handshake(asio::ssl::stream_base::client, asio::use_awaitable);
  }
  co_return connection;
}

using Request = http::request<http::string_body>;
using Parser = http::response_parser<http::string_body>;

template <class Stream>
asio::awaitable<void> Exchange(Stream& stream, beast::flat_buffer& buffer, const Request& request, Parser& parser) {
  co_await http::async_write(stream, request, asio::use_awaitable);
  co_await http::async_read(stream, buffer, parser, asio::use_awaitable);
}

Request MakeRequest(const HttpRequest& request, const UrlParts& url) {
  Request made;
  made.method_string(request.Method);
  made.target(url.target);
  made.version(11);
  made.set(http::field::host, url.HostHeader());
  for (const auto& [name, value] : request.Headers) made.set(name, value);
  made.body() = request.Body;
  made.prepare_payload();
  return made;
}

HttpReply MakeReply(Parser& parser) {
  HttpReply reply;
  auto& message = parser.get();
  reply.Status = static_cast<int>(message.result_int());
  reply.Outcome = reply.Status >= 400 ? HttpOutcome::ProtocolError : HttpOutcome::Success;
  for (const auto& field : message) reply.Headers.emplace_back(field.name_string(), field.value());
  reply.Body = std::move(message.body());
  return reply;
}

bool IsUnreadable(const beast::error_code& error) {
  return error.category() == http::make_error_code(http::error::bad_version).category() &&
         error != http::error::end_of_stream && error != http::error::partial_message;
}

}  // namespace

const std::string* HttpReply::FindHeader(std::string_view name) const {
  const auto found = std::find_if(Headers.begin(), Headers.end(),
                                  [&](const auto& header) { return beast::iequals(header.first, name); });
  return found == Headers.end() ? nullptr : &found->second;
}

struct HttpClient::State {
  explicit State(NetworkThread::State& networkState) : network(networkState) {}

  NetworkThread::State& network;

  // Main thread.
  std::map<std::uint64_t, base::TaskSource<HttpReply>> waiting;
  std::uint64_t nextCall = 0;

  // Network thread: open connections by server, the freshest last.
  std::multimap<std::string, std::unique_ptr<Connection>> idle;

  std::unique_ptr<Connection> TakeIdle(const std::string& server) {
    const auto now = std::chrono::steady_clock::now();
    std::erase_if(idle, [&](const auto& entry) { return now - entry.second->idleSince > MaxIdleTime; });
    const auto end = idle.upper_bound(server);
    if (end == idle.begin() || std::prev(end)->first != server) return nullptr;
    return std::move(idle.extract(std::prev(end)).mapped());
  }

  void Keep(const std::string& server, std::unique_ptr<Connection> connection) {
    connection->Lowest().expires_never();
    connection->idleSince = std::chrono::steady_clock::now();
    if (idle.size() < MaxIdleConnections) idle.emplace(server, std::move(connection));
  }

  asio::awaitable<HttpReply> Run(HttpRequest request) {
    const UrlParts url = ParseUrl(request.Url);
    const std::string server = (url.secure ? "s " : "") + url.host + ' ' + url.port;
    const Deadline deadline =
        std::chrono::steady_clock::now() + std::chrono::duration_cast<Deadline::duration>(request.Timeout);
    const Request message = MakeRequest(request, url);

    // The server may just have closed a kept connection; then a new one gets the same request.
    for (auto connection = TakeIdle(server);; connection = nullptr) {
      const bool wasKept = connection != nullptr;
      if (!connection) connection = co_await Open(network, url, deadline);
      Parser parser;
      parser.body_limit(request.MaxReplySize);
      connection->Lowest().expires_at(deadline);
      try {
        if (auto* secure = std::get_if<Connection::Secure>(&connection->stream)) {
          co_await Exchange(*secure, connection->buffer, message, parser);
        } else {
          co_await Exchange(std::get<Connection::Plain>(connection->stream), connection->buffer, message, parser);
        }
      } catch (const boost::system::system_error& error) {
        if (wasKept && !parser.got_some() && error.code() != beast::error::timeout) continue;
        throw;
      }
      if (parser.get().keep_alive()) Keep(server, std::move(connection));
      co_return MakeReply(parser);
    }
  }

  // The call keeps the state alive: it may end after the client.
  static asio::awaitable<HttpReply> RunToReply(std::shared_ptr<State> state, HttpRequest request) {
    HttpReply failed;
    try {
      co_return co_await state->Run(std::move(request));
    } catch (const boost::system::system_error& error) {
      failed.ErrorText = error.code().message();
      if (IsUnreadable(error.code())) failed.Outcome = HttpOutcome::DataProcessingError;
    } catch (const std::exception& error) {
      failed.ErrorText = error.what();
      failed.Outcome = HttpOutcome::DataProcessingError;
    }
    co_return failed;
  }

  void Finish(std::uint64_t call, HttpReply reply) {
    auto found = waiting.extract(call);
    if (found) found.mapped().TrySetResult(std::move(reply));
  }
};

HttpClient::HttpClient(NetworkThread& thread) : state(std::make_shared<State>(thread.GetState())) {}

HttpClient::~HttpClient() {
  state->waiting.clear();
}

base::Task<HttpReply> HttpClient::Send(HttpRequest request) {
  const std::uint64_t call = state->nextCall++;
  base::Task<HttpReply> task = state->waiting[call].GetTask();
  asio::co_spawn(state->network.context, State::RunToReply(state, std::move(request)),
                 [&network = state->network, client = std::weak_ptr(state), call](std::exception_ptr, HttpReply reply) {
                   network.mainLoop.Post([client, call, reply = std::move(reply)]() mutable {
                     if (const auto running = client.lock()) running->Finish(call, std::move(reply));
                   });
                 });
  return task;
}

std::size_t HttpClient::CallsUnderWay() const {
  return state->waiting.size();
}

}  // namespace platform
