#include "shell/widgets/info_text.h"

#include <sstream>

#include "engine/nodes/node.h"

namespace shell {
namespace {

constexpr std::string_view Dash = "– ";
constexpr std::string_view NumberSign = "# ";

}  // namespace

void InfoTextWidget::SetKey(const std::string& key) {
  GetNode().DestroyChildren();
  std::istringstream paragraphs{l10n->GetText(key)};
  bool isFirst = true;
  for (std::string paragraph; std::getline(paragraphs, paragraph);) {
    if (paragraph.empty()) continue;
    const bool isPoint = paragraph.starts_with(Dash);
    const bool isHeading = paragraph.starts_with(NumberSign);
    const char* view = isPoint ? "kit/InfoPoint" : isFirst || isHeading ? "kit/InfoHeading" : "kit/InfoParagraph";
    auto* text = viewLoader->Build(view, GetNode()).GetInChildren<engine::Text>(true);
    text->SetText(paragraph.substr(isPoint ? Dash.size() : isHeading ? NumberSign.size() : 0));
    isFirst = false;
  }
}

}  // namespace shell
