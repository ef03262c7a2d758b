#include "engine/views/xml_file.h"

#include <algorithm>
#include <fmt/format.h>

#include "base/error.h"
#include "base/file.h"

namespace engine {

XmlFile::XmlFile(std::string fileTitle, const std::filesystem::path& path) : title(std::move(fileTitle)) {
  auto text = base::ReadFile(path);
  if (!text) throw base::Error(fmt::format("{}: there is no such file", title));
  source = std::move(*text);
  const auto result = document.load_buffer(source.data(), source.size());
  if (!result) throw base::Error(fmt::format("{}, line {}: {}", title, LineOf(result.offset), result.description()));
}

std::size_t XmlFile::LineOf(std::ptrdiff_t offset) const {
  const auto end = source.begin() + std::clamp<std::ptrdiff_t>(offset, 0, static_cast<std::ptrdiff_t>(source.size()));
  return 1 + static_cast<std::size_t>(std::count(source.begin(), end, '\n'));
}

void XmlFile::Read(pugi::xml_node element, const std::function<void(Attributes&)>& read) const {
  Attributes attributes;
  for (const pugi::xml_attribute& attribute : element.attributes()) attributes.Set(attribute.name(), attribute.value());
  try {
    read(attributes);
  } catch (const base::Error& error) {
    Fail(element, error.what());
  }
  const auto unused = attributes.GetUnused();
  if (!unused.empty()) Fail(element, fmt::format("unknown attribute \"{}\"", unused.front()));
}

void XmlFile::Fail(pugi::xml_node element, std::string_view problem) const {
  throw base::Error(
      fmt::format("{}, line {}, <{}>: {}", title, LineOf(element.offset_debug()), element.name(), problem));
}

}  // namespace engine
