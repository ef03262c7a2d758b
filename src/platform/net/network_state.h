#pragma once

// Only for the .cpp files of this folder: no other file of the client includes Asio or Beast.

#include <boost/asio/awaitable.hpp>
#include <boost/asio/executor_work_guard.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl/context.hpp>
#include <boost/beast/core/tcp_stream.hpp>
#include <chrono>
#include <string>
#include <thread>

#include "base/main_loop.h"
#include "platform/net/network_thread.h"

namespace platform {

struct NetworkThread::State {
  State();
  ~State();

  base::MainLoop& mainLoop;
  boost::asio::io_context context{1};
  boost::asio::ssl::context tls{boost::asio::ssl::context::tls_client};
  boost::asio::executor_work_guard<boost::asio::io_context::executor_type> work{context.get_executor()};
  std::thread thread;
};

struct UrlParts {
  bool secure = false;
  std::string host;
  std::string port;
  // Path and query, at least "/".
  std::string target;

  std::string HostHeader() const;
};

using Deadline = std::chrono::steady_clock::time_point;

// Looks up the server and connects to it. While nobody answers, it tries again until the deadline.
boost::asio::awaitable<void> Connect(NetworkThread::State& network, UrlParts url, Deadline deadline,
                                     boost::beast::tcp_stream& stream);

// Throws base::Error when `url` isn't the address of a web server.
UrlParts ParseUrl(std::string_view url);

}  // namespace platform
