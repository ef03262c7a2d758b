#include "match/screen/table_background.h"

namespace match {

base::Task<> TableBackground::Show(TableLook look) {
  if (look == shown) co_return;
  shown = {};
  for (const std::string& view : look.Views) co_await viewLoader->Load(view);
  Container->DestroyChildren();
  for (const std::string& view : look.Views) viewLoader->Build(view, *Container);
  for (engine::Text* text : Container->GetAllInChildren<engine::Text>(true)) {
    if (text->GetNode().GetName() == "TableNameText") l10n->SetText(text, look.NameKey);
  }
  shown = std::move(look);
}

}  // namespace match
