#pragma once

#include <boost/describe.hpp>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <tuple>
#include <vector>

#include "base/codec.h"
#include "base/json.h"
#include "base/text_patch.h"
#include "base/time.h"
#include "rules/simulation.h"

// The bytes inside the steps and player messages of a match. Some games send the numbers of actions, others messages
// with a key. All of it comes from a peer, so decoding throws if anything is malformed.
namespace rules {

// The content of a message: a record of the game, identified by its type tag.
struct IGameServerMessageValue {
  virtual ~IGameServerMessageValue() = default;
};
BOOST_DESCRIBE_STRUCT(IGameServerMessageValue, (), ())

// Starts somebody's turn.
struct IActivePlayerIndexProvider : IGameServerMessageValue {
  int ActivePlayerIndex = 0;
  base::TimePoint TimeStampNow = base::NoTime;
  base::TimePoint TimeStampTimeOut = base::NoTime;
};
BOOST_DESCRIBE_STRUCT(IActivePlayerIndexProvider, (IGameServerMessageValue),
                      (ActivePlayerIndex, TimeStampNow, TimeStampTimeOut))
constexpr auto FactsOf(const IActivePlayerIndexProvider*) {
  return std::tuple{base::DeclaredDefault<&IActivePlayerIndexProvider::ActivePlayerIndex, int>{-1}};
}

struct IClientMessageValue {
  virtual ~IClientMessageValue() = default;
};
BOOST_DESCRIBE_STRUCT(IClientMessageValue, (), ())

// A move, with the fingerprint of the table on which the player decided it.
struct IHashCodeClientMessageValue : IClientMessageValue {
  std::string PilesHashCode;
};
BOOST_DESCRIBE_STRUCT(IHashCodeClientMessageValue, (IClientMessageValue), (PilesHashCode))

struct GameServerMessage {
  std::string Key;
  std::shared_ptr<IGameServerMessageValue> Value;
};
BOOST_DESCRIBE_STRUCT(GameServerMessage, (), (Key, Value))

struct ClientMessage {
  std::string Key;
  std::shared_ptr<IClientMessageValue> Value;
};
BOOST_DESCRIBE_STRUCT(ClientMessage, (), (Key, Value))

struct CompressionHelper {
  static std::vector<std::uint8_t> CompressBytes(std::span<const std::uint8_t> bytes);
  // Throws if the bytes are damaged, or the result is larger than 4 MB.
  static std::vector<std::uint8_t> DecompressBytes(std::span<const std::uint8_t> bytes);

  static std::vector<std::uint8_t> CreateCompressedPatches(std::string_view previous, std::string_view next);
  // Reports which patches fitted: if one didn't, the text is no longer the same as the peer's.
  static base::PatchedText ApplyCompressedPatches(std::string_view previous, std::span<const std::uint8_t> patches);
};

// A keyed message, as compressed JSON in the profile of its game.
template <class Message>
std::vector<std::uint8_t> EncodeMessage(const Message& message, const base::JsonProfile& profile) {
  return CompressionHelper::CompressBytes(base::AsBytes(base::ToJson(message, profile)));
}
template <class Message>
Message DecodeMessage(std::span<const std::uint8_t> bytes, const base::JsonProfile& profile) {
  const auto text = CompressionHelper::DecompressBytes(bytes);
  return base::FromJson<Message>(base::AsText(text), profile);
}

// An action is sent as its number in four bytes, the lowest first.
std::vector<std::uint8_t> EncodeAction(SimAction action);
SimAction DecodeAction(std::span<const std::uint8_t> bytes);

}  // namespace rules
