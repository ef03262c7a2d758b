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

// The bytes inside the steps and player messages of a match. Some games send numbers of actions, others messages with a
// key. All of it comes from a peer, so whatever does not fit is refused with an error.
namespace rules {

// What a message says, as a record of the game that is told apart by its type tag.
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

// A move that was decided on a table with these piles.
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
  // At most 4 MB.
  static std::vector<std::uint8_t> DecompressBytes(std::span<const std::uint8_t> bytes);

  static std::vector<std::uint8_t> CreateCompressedPatches(std::string_view previous, std::string_view next);
  // Tells which patches fitted: a text without one of them is no longer that of the peer.
  static base::PatchedText ApplyCompressedPatches(std::string_view previous, std::span<const std::uint8_t> patches);
};

// A keyed message as the profile of its game writes it.
template <class Message>
std::vector<std::uint8_t> EncodeMessage(const Message& message, const base::JsonProfile& profile) {
  return CompressionHelper::CompressBytes(base::AsBytes(base::ToJson(message, profile)));
}
template <class Message>
Message DecodeMessage(std::span<const std::uint8_t> bytes, const base::JsonProfile& profile) {
  const auto text = CompressionHelper::DecompressBytes(bytes);
  return base::FromJson<Message>(base::AsText(text), profile);
}

// An action travels as its number in four bytes, the lowest first.
std::vector<std::uint8_t> EncodeAction(SimAction action);
SimAction DecodeAction(std::span<const std::uint8_t> bytes);

}  // namespace rules
