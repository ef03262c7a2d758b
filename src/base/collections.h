#pragma once

#include <algorithm>
#include <concepts>
#include <cstddef>
#include <fmt/ranges.h>
#include <iterator>
#include <optional>
#include <string>
#include <utility>

#include "base/error.h"

namespace base {

// Small operations on lists and maps that the standard library leaves out.

// The first element that fits, or null.
template <class Source, class Predicate>
auto TryGetFirst(Source& source, Predicate predicate) -> decltype(&*std::begin(source)) {
  const auto found = std::find_if(std::begin(source), std::end(source), predicate);
  return found == std::end(source) ? nullptr : &*found;
}

// The first element whose member has this value, or null.
template <class Source, class Member, class Value>
auto FindBy(Source& source, Member member, const Value& value) {
  return TryGetFirst(source, [&](const auto& element) { return element.*member == value; });
}

// The place of the first element that fits, or -1.
template <class Source, class Predicate>
int FindIndex(const Source& source, Predicate predicate) {
  const auto found = std::find_if(std::begin(source), std::end(source), predicate);
  return found == std::end(source) ? -1 : static_cast<int>(std::distance(std::begin(source), found));
}

template <class List, class Value>
bool Contains(const List& list, const Value& value) {
  return std::find(std::begin(list), std::end(list), value) != std::end(list);
}

template <class List, class Comparables>
bool ContainsAll(const List& list, const Comparables& comparables) {
  return std::all_of(std::begin(comparables), std::end(comparables),
                     [&list](const auto& wanted) { return Contains(list, wanted); });
}

template <class List, class Generator>
auto& GetRandomValue(List& list, Generator& random) {
  if (list.empty()) throw Error("An empty list has no random value");
  return list.at(static_cast<std::size_t>(random.Next(static_cast<int>(list.size()))));
}

// Draws a number even for the last element, which can't move: what a seeded generator returns next depends on it.
template <class List, class Generator>
void Shuffle(List& list, Generator& random) {
  for (std::size_t left = list.size(); left > 0; --left) {
    using std::swap;
    swap(list[static_cast<std::size_t>(random.Next(static_cast<int>(left)))], list[left - 1]);
  }
}

// Moves the element so that it ends up at `newIndex`. False when there is nothing to do.
template <class List>
bool MoveItem(List& list, int oldIndex, int newIndex) {
  const int count = static_cast<int>(list.size());
  if (oldIndex < 0 || newIndex < 0 || oldIndex == newIndex || oldIndex >= count || newIndex >= count) return false;
  const auto from = list.begin() + oldIndex;
  const auto to = list.begin() + newIndex;
  if (from < to) {
    std::rotate(from, from + 1, to + 1);
  } else {
    std::rotate(to, from, from + 1);
  }
  return true;
}

// The same for the first element that equals `item`.
template <class List>
  requires(!std::integral<typename List::value_type>)
bool MoveItem(List& list, const typename List::value_type& item, int newIndex) {
  return MoveItem(list, FindIndex(list, [&item](const auto& other) { return other == item; }), newIndex);
}

template <class List>
std::optional<typename List::value_type> RemoveAndReturnFirst(List& list) {
  if (list.empty()) return {};
  std::optional<typename List::value_type> first{std::move(list.front())};
  list.erase(list.begin());
  return first;
}

// Adds to the count under the key, which starts at 0, and returns the new count.
template <class Map>
int CountToDictionary(Map& counts, const typename Map::key_type& key, int value) {
  return counts[key] += value;
}

// For logs: "∑: 3 [3, 7, 9]"
template <class List>
std::string ToItemString(const List& list) {
  return fmt::format("∑: {} [{}]", std::distance(std::begin(list), std::end(list)), fmt::join(list, ", "));
}

}  // namespace base
