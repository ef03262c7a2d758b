#pragma once

#include <concepts>
#include <memory>
#include <typeindex>

#include "base/container.h"
#include "base/error.h"

namespace foundation {

// Marks the records that views are opened with:
//   struct AlertPopupUiData : IUiData { std::string Header, Copy; };
struct IUiData {};

// Any view's record on its way to the view, or none.
class AnyUiData {
 public:
  AnyUiData() = default;
  template <std::derived_from<IUiData> Record>
  AnyUiData(Record data) : type(typeid(Record)), record(std::make_shared<Record>(std::move(data))) {}
  template <std::derived_from<IUiData> Record>
  AnyUiData(std::shared_ptr<Record> data) : type(typeid(Record)), record(std::move(data)) {}

  explicit operator bool() const { return record != nullptr; }

  template <std::derived_from<IUiData> Record>
  std::shared_ptr<Record> As() const {
    if (type == typeid(Record)) return std::static_pointer_cast<Record>(record);
    throw base::Error(
        fmt::format("A view wants {}, not {}", base::ReadableName(typeid(Record)), base::ReadableName(type)));
  }

 private:
  std::type_index type = typeid(void);
  std::shared_ptr<void> record;
};

}  // namespace foundation
