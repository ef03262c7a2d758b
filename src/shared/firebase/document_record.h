#pragma once

#include "base/error.h"
#include "base/record.h"
#include "shared/wire/document_value.h"

// Any described record as the fields of a document, and back:
//
//   const DocumentMap fields = ToDocument(timer);
//   const auto timer = FromDocument<TimerVO>(fields);
//
// A record's FactsOf lists members that are not stored (NotStored) or have another name in documents (StoredAs).
namespace shared {

// A field that does not fit its member; the text names the place: "Rewards[2].Amount: not a whole number".
class DocumentError : public base::Error {
 public:
  explicit DocumentError(std::string errorProblem, std::string errorPlace = {})
      : Error(errorPlace.empty() ? errorProblem : errorPlace + ": " + errorProblem),
        problem(std::move(errorProblem)),
        place(std::move(errorPlace)) {}

  // The same error as seen from the record around it.
  DocumentError Below(const std::string& outerPlace) const {
    return DocumentError(problem, outerPlace + (place.empty() || place.starts_with('[') ? "" : ".") + place);
  }

 private:
  std::string problem;
  std::string place;
};

// The base of records whose stored format has changed, see base::UpgradableRecord. Their constructor sets `V` to the
// current version; a stored record without it is of version 0.
struct FirestoreData {
  std::uint32_t V = 0;
  // True after an older record was brought up to date while it was read.
  bool IsUpgraded = false;

  bool operator==(const FirestoreData&) const = default;
};
BOOST_DESCRIBE_STRUCT(FirestoreData, (), (V, IsUpgraded))
constexpr auto FactsOf(const FirestoreData*) {
  return std::tuple{base::NotStored<&FirestoreData::IsUpgraded>{}};
}

// The untyped forms. Writing may change the record: it fills the members that older readers know.
DocumentMap WriteDocument(const base::RecordType& type, void* record);
void ReadDocument(const base::RecordType& type, void* record, const DocumentMap& fields);

template <base::DescribedRecord Record>
DocumentMap ToDocument(Record record) {
  return WriteDocument(base::RecordOf<Record>(), &record);
}

// Members without a field keep the value that a new record has; fields without a member are skipped.
template <base::DescribedRecord Record>
Record FromDocument(const DocumentMap& fields) {
  Record record{};
  ReadDocument(base::RecordOf<Record>(), &record, fields);
  return record;
}

}  // namespace shared
