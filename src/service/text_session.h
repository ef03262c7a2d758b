#pragma once

#include <memory>
#include <string>
#include <string_view>

namespace service {

// The other side of a WebSocket.
class TextPeer {
 public:
  virtual ~TextPeer() = default;
  virtual void Send(std::string text) = 0;
  // What was sent before still goes out.
  virtual void Close(std::string reason) = 0;
};

// What the service does with one WebSocket. It is destroyed when the connection ends.
class TextSession {
 public:
  virtual ~TextSession() = default;
  virtual void OnText(const std::string& text) = 0;
  virtual std::string_view PlayerId() const { return {}; }
  // Whether it connects the player to a table: he would lose his game without it.
  virtual bool IsAtTable() const { return false; }
};

}  // namespace service
