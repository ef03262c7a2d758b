#pragma once

#include <fmt/format.h>

#include "base/error.h"
#include "base/record.h"
#include "engine/views/attributes.h"

namespace match {

// Reads an attribute that names a value of a described enumeration.
template <class Enumeration>
Enumeration ReadNamed(engine::Attributes& attributes, std::string_view attribute, Enumeration fallback) {
  const std::string name = attributes.Text(attribute);
  if (name.empty()) return fallback;
  const auto value = base::ValueOf<Enumeration>(name);
  if (!value) throw base::Error(fmt::format("{}=\"{}\" can't be read", attribute, name));
  return *value;
}

}  // namespace match
