#pragma once

#include <string>
#include <vector>

#include "engine/views/parts.h"
#include "foundation/ui_presenter.h"
#include "foundation/view_loader.h"
#include "shell/texts/localization.h"

namespace match {

// What a table is made of: views for cloth, wood and decoration, from below to above, and the name that stands on it.
struct TableLook {
  std::vector<std::string> Views;
  std::string NameKey;
  bool operator==(const TableLook&) const = default;
};

// The table below the cards. It stays as it is while the look stays the same, match after match.
class TableBackground : public foundation::UiChildPresenter {
 public:
  // Texts called "TableNameText" show the name. A view that can't be loaded leaves the table without the rest, and the
  // next call tries again.
  base::Task<> Show(TableLook look);

 private:
  engine::Child<engine::Node> Container;
  BOOST_DESCRIBE_CLASS(TableBackground, (foundation::UiChildPresenter), (), (), (Container))

  TableLook shown;
  base::Inject<foundation::IViewLoader> viewLoader;
  base::Inject<shell::L10N> l10n;
};

}  // namespace match
