#pragma once

#include <string>
#include <vector>

#include "base/time.h"
#include "service/deeds.h"
#include "service/document_store.h"
#include "service/functions.h"
#include "service/game_design.h"
#include "shared/design/profile.h"
#include "shared/domains/timers.h"
#include "shared/firebase/document_record.h"

namespace service {

// Reads a document as a described record; members that it lacks keep their defaults.
template <class Record>
Record Load(const DocumentStore& store, const std::string& path) {
  const auto fields = store.Read(path);
  return fields ? shared::FromDocument<Record>(*fields) : Record{};
}

// None also for a document that can't be read, which is logged.
template <class Record>
std::optional<Record> LoadIfWhole(const DocumentStore& store, const std::string& path) {
  try {
    const auto fields = store.Read(path);
    return fields ? std::optional{shared::FromDocument<Record>(*fields)} : std::nullopt;
  } catch (const DatabaseError&) {
    throw;
  } catch (const std::exception&) {
    base::LogException(std::current_exception(), path);
    return std::nullopt;
  }
}

// So that whoever needs the record can begin it anew, and nothing is lost.
template <class Record>
void PutAsideIfDamaged(DocumentStore& store, const std::string& path) {
  if (store.Contains(path) && !LoadIfWhole<Record>(store, path)) store.PutAside(path);
}

template <class Record>
void Save(DocumentStore& store, const std::string& path, const Record& record) {
  store.Write(path, shared::ToDocument(record));
}

// `change` alters the record in place. Nothing is written when it throws.
template <class Record, class Change>
void Update(DocumentStore& store, const std::string& path, Change change) {
  auto record = Load<Record>(store, path);
  change(record);
  Save(store, path, record);
}

// All records of a collection, by path; those that can't be read are left out.
template <class Record>
std::vector<std::pair<std::string, Record>> LoadAll(const DocumentStore& store, std::string_view collection,
                                                    std::string_view nameStart = {}) {
  std::vector<std::pair<std::string, Record>> records;
  for (const Document& document : store.ReadCollection(collection, nameStart)) {
    try {
      records.emplace_back(document.path, shared::FromDocument<Record>(document.fields));
    } catch (const std::exception&) {
      base::LogException(std::current_exception(), document.path);
    }
  }
  return records;
}

// One player's possessions and progress, for a function that changes them. Everything is written with the function's
// transaction.
class Player {
 public:
  Player(DocumentStore& documentStore, const GameDesign& gameDesign, std::string playerId, base::TimePoint callTime);

  const std::string& Id() const { return userId; }

  // The player's own document, such as Own(shared::TimerConstants::GetTimerDocumentPath).
  using PathOfUser = std::string(const std::string& root, const std::string& userId);
  std::string Own(PathOfUser pathOf) const { return pathOf(std::string(Root), userId); }

  template <class Record>
  Record Load(PathOfUser pathOf) const {
    return service::Load<Record>(store, Own(pathOf));
  }
  template <class Record>
  void Save(PathOfUser pathOf, const Record& record) {
    service::Save(store, Own(pathOf), record);
  }
  template <class Record, class Change>
  void Update(PathOfUser pathOf, Change change) {
    service::Update<Record>(store, Own(pathOf), change);
  }
  template <class Change>
  void UpdatePublic(Change change) {
    Update<shared::PublicProfile>(Profiles::GetPublicProfileDocumentPath, change);
  }
  template <class Change>
  void UpdatePrivate(Change change) {
    Update<shared::PrivateProfile>(Profiles::GetPrivateProfileDocumentPath, change);
  }

  shared::PublicProfile Public() const;
  shared::PrivateProfile Private() const;
  std::vector<shared::Item> Inventory() const;

  // Puts each item where it belongs: chips and tickets into the inventory, points onto their ladders.
  void Credit(const std::vector<shared::Item>& items);
  // The same for what was already his, which missions don't count.
  void GiveBack(const std::vector<shared::Item>& items);
  // Throws Refusal when he lacks any of it.
  void Pay(const std::vector<shared::Item>& items);
  // For his missions, if he has any.
  void Count(const std::vector<Deed>& deeds);

  bool IsTimerRunning(const std::string& timerId) const;
  // `length` is an amount of "item_timer" in seconds or of "item_timer_day" in days, the last one ending at midnight.
  void StartTimer(const std::string& timerId, const shared::Item& length);
  // Removes a timer that is over, or tells the app again how long it still runs.
  void FinishTimer(const std::string& timerId);
  void ForgetTimers(const std::vector<std::string>& timerIds);
  // If a clock that was ahead made him wait too long for gifts, he waits no longer than usual, from now.
  void ShortenTimers();

 private:
  using Profiles = shared::PlayerProfileConstants;

  void AddXp(int points);
  void AddVipPoints(int points);
  // False outside of a season: the pack then waits in the inventory.
  bool AddStickerPack(const shared::Item& pack);
  base::TimePoint EndAfter(const shared::Item& length) const;
  template <class Change>
  void UpdateTimers(Change change);

  DocumentStore& store;
  const GameDesign& design;
  std::string userId;
  base::TimePoint now;
};

}  // namespace service
