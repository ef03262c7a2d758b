#pragma once

#include <string>
#include <vector>

#include "base/time.h"
#include "service/document_store.h"
#include "service/functions.h"
#include "service/game_design.h"
#include "shared/design/profile.h"
#include "shared/domains/timers.h"
#include "shared/firebase/document_record.h"

namespace service {

// A described record as a document, with the values of a new record for what is not there.
template <class Record>
Record Load(const DocumentStore& store, const std::string& path) {
  const auto fields = store.Read(path);
  return fields ? shared::FromDocument<Record>(*fields) : Record{};
}

template <class Record>
void Save(DocumentStore& store, const std::string& path, const Record& record) {
  store.Write(path, shared::ToDocument(record));
}

// One player's books while a function changes them: what he has, and what that makes of him.
// Everything is written with the function's transaction.
class Player {
 public:
  Player(DocumentStore& documentStore, const GameDesign& gameDesign, std::string playerId, base::TimePoint callTime);

  const std::string& Id() const { return userId; }
  std::string Own(const char* collection) const;

  template <class Record>
  Record Load(const std::string& path) const {
    return service::Load<Record>(store, path);
  }
  template <class Record>
  void Save(const std::string& path, const Record& record) {
    service::Save(store, path, record);
  }

  shared::PublicProfile Public() const;
  shared::PrivateProfile Private() const;
  std::vector<shared::Item> Inventory() const;

  // Puts each item where it belongs: chips and tickets into the inventory, points onto their ladders.
  void Credit(const std::vector<shared::Item>& items);
  // Refused when he lacks any of it.
  void Pay(const std::vector<shared::Item>& items);

  bool IsTimerRunning(const std::string& timerId) const;
  // `length` is an amount of "item_timer" in seconds or of "item_timer_day" in days, the last one ending at midnight.
  void StartTimer(const std::string& timerId, const shared::Item& length);
  // Takes it off the list, or tells the app again how long it still runs.
  void FinishTimer(const std::string& timerId);

 private:
  void AddXp(int points);
  void AddVipPoints(int points);
  void AddStickerPack(const shared::Item& pack);

  DocumentStore& store;
  const GameDesign& design;
  std::string userId;
  base::TimePoint now;
};

}  // namespace service
