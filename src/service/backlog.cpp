#include "service/backlog.h"

#include <algorithm>

namespace service {

Backlog::Queue::Queue(Backlog& backlogOfAll, std::function<void()> dropPeer)
    : backlog(backlogOfAll), drop(std::move(dropPeer)) {
  backlog.queues.push_back(this);
}

Backlog::Queue::~Queue() {
  std::erase(backlog.queues, this);
}

void Backlog::Queue::Push(std::string text) {
  size += text.size();
  texts.push_back({std::move(text), ++backlog.latest});
  if (size > backlog.limits.perPeer) return backlog.Drop(*this);
  if (size <= backlog.limits.small) return;
  while (backlog.Size(isAtTable) > backlog.limits.all && backlog.DropSlowest(isAtTable)) {
  }
}

void Backlog::Queue::Pop() {
  size -= texts.front().words.size();
  texts.pop_front();
}

std::size_t Backlog::Size(bool atTables) const {
  std::size_t size = 0;
  for (const Queue* queue : queues) size += queue->isAtTable == atTables ? queue->size : 0;
  return size;
}

bool Backlog::DropSlowest(bool atTables) {
  Queue* slowest = nullptr;
  for (Queue* queue : queues) {
    if (queue->isAtTable != atTables || queue->size <= limits.small) continue;
    if (!slowest || queue->texts.front().number < slowest->texts.front().number) slowest = queue;
  }
  if (slowest) Drop(*slowest);
  return slowest;
}

void Backlog::Drop(Queue& queue) {
  // Its texts no longer count: nobody else is dropped for them.
  std::erase(queues, &queue);
  queue.drop();
}

}  // namespace service
