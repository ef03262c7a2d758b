#pragma once

#include <string>
#include <vector>

#include "engine/views/parts.h"
#include "foundation/ui_presenter.h"
#include "foundation/view_loader.h"
#include "shell/texts/localization.h"

namespace match {

// The look of a table: views for cloth, wood and decoration, from bottom to top, and the name that is written on it.
struct TableLook {
  std::vector<std::string> Views;
  std::string NameKey;
  bool operator==(const TableLook&) const = default;
};

// The table below the cards. It is rebuilt only when the look changes.
class TableBackground : public foundation::UiChildPresenter {
 public:
  // Texts called "TableNameText" show the name. If a view is missing, this throws and the old table stays; the next
  // call tries again.
  base::Task<> Show(TableLook look);

 private:
  engine::Child<engine::Node> Container;
  BOOST_DESCRIBE_CLASS(TableBackground, (foundation::UiChildPresenter), (), (), (Container))

  TableLook shown;
  base::Inject<foundation::IViewLoader> viewLoader;
  base::Inject<shell::L10N> l10n;
};

}  // namespace match
