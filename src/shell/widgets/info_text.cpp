#include "shell/widgets/info_text.h"

#include <sstream>

#include "engine/nodes/node.h"

namespace shell {
namespace {

constexpr std::string_view Dash = "– ";

}  // namespace

void InfoTextWidget::SetKey(const std::string& key) {
  GetNode().DestroyChildren();
  std::istringstream paragraphs{l10n->GetText(key)};
  bool isFirst = true;
  for (std::string paragraph; std::getline(paragraphs, paragraph);) {
    if (paragraph.empty()) continue;
    const bool isPoint = paragraph.starts_with(Dash);
    const char* view = isPoint ? "kit/InfoPoint" : isFirst ? "kit/InfoHeading" : "kit/InfoParagraph";
    auto* text = viewLoader->Build(view, GetNode()).GetInChildren<engine::Text>(true);
    text->SetText(isPoint ? paragraph.substr(Dash.size()) : paragraph);
    isFirst = false;
  }
}

}  // namespace shell
