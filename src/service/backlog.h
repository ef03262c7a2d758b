#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <string>
#include <vector>

namespace service {

// The texts that peers have yet to read. When they take too much memory, the peer that has let a text wait longest is
// dropped.
class Backlog {
 public:
  struct Limits {
    // A player who comes back to a long match gets it all at once.
    std::size_t perPeer = 4 << 20;
    // For all players at tables, and as much again for everybody else: neither group can get the other dropped.
    std::size_t all = 64 << 20;
    // A peer for which no more than this waits is never dropped to make room, however slow its line is.
    std::size_t small = 64 << 10;
  };

  // What waits for one peer, oldest first.
  class Queue {
   public:
    Queue(Backlog& backlogOfAll, std::function<void()> dropPeer);
    Queue(const Queue&) = delete;
    Queue& operator=(const Queue&) = delete;
    ~Queue();

    // May drop the peer, or others.
    void Push(std::string text);
    void Pop();
    // Valid until Pop().
    const std::string& Front() const { return texts.front().words; }
    bool IsEmpty() const { return texts.empty(); }

    bool isAtTable = false;

   private:
    friend class Backlog;
    struct Text {
      std::string words;
      // Counts up over all queues: the oldest text has the lowest.
      std::uint64_t number;
    };

    Backlog& backlog;
    const std::function<void()> drop;
    std::deque<Text> texts;
    std::size_t size = 0;
  };

  explicit Backlog(Limits backlogLimits) : limits(backlogLimits) {}
  Backlog() : Backlog(Limits{}) {}

 private:
  std::size_t Size(bool atTables) const;
  // False when there is nobody to drop.
  bool DropSlowest(bool atTables);
  void Drop(Queue& queue);

  const Limits limits;
  std::vector<Queue*> queues;
  std::uint64_t latest = 0;
};

}  // namespace service
