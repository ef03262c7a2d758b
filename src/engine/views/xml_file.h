#pragma once

#include <filesystem>
#include <functional>
#include <pugixml.hpp>
#include <string>
#include <string_view>

#include "engine/views/attributes.h"

namespace engine {

// A data file written by hand: whatever is wrong in it is reported with its line.
class XmlFile {
 public:
  // `fileTitle` names the file in errors, such as "View kit/Popup".
  XmlFile(std::string fileTitle, const std::filesystem::path& path);

  pugi::xml_node GetRoot() const { return document.document_element(); }
  // Hands over the element's attributes. What `read` throws is reported with the line, and so is an attribute that it
  // did not ask for.
  void Read(pugi::xml_node element, const std::function<void(Attributes&)>& read) const;
  [[noreturn]] void Fail(pugi::xml_node element, std::string_view problem) const;

 private:
  std::size_t LineOf(std::ptrdiff_t offset) const;

  std::string title;
  std::string source;
  pugi::xml_document document;
};

}  // namespace engine
