#pragma once

#include "backend/appengine/tracker.h"
#include "foundation/ui_presenter.h"
#include "meta_ui/widgets/inventory_widgets.h"
#include "meta_ui/widgets/items.h"
#include "shell/widgets/header_bars.h"
#include "shell/widgets/page_guide.h"

namespace meta_ui {

// Explains something on one page.
class InfoScreenPresenter final : public foundation::UiPresenter {
 public:
  bool BackButtonPressed() override;

 private:
  void OnLoaded() override;
  void OnBeforeOpen() override;

  engine::Child<shell::InfoHeaderBarPresenter> InfoHeaderBarPresenter;
  base::Inject<backend::ITracker> tracker;
  BOOST_DESCRIBE_CLASS(InfoScreenPresenter, (foundation::UiPresenter), (), (), (InfoHeaderBarPresenter))
};

// Pages that explain something, one beside the other. The last one has a button to leave.
class GenericPagesInfoScreenPresenter final : public foundation::UiPresenter {
  void OnLoaded() override;
  void OnBeforeOpen() override { pageGuide.StartAnew(); }

  engine::Child<shell::InfoHeaderBarPresenter> InfoHeaderBarPresenter;
  engine::Child<engine::PagedScroll> Pages;
  engine::Child<engine::Button> AlternativeCloseButton;
  engine::Child<shell::PaginationWidget> PaginationWidget;
  BOOST_DESCRIBE_CLASS(GenericPagesInfoScreenPresenter, (), (), (),
                       (InfoHeaderBarPresenter, Pages, AlternativeCloseButton, PaginationWidget))

  shell::PageGuide pageGuide;
};

// A feature or table that a new level has opened.
class UnlockItemWidget final : public engine::Component {
 public:
  void Init(const std::string& iconName, const std::string& text);

 private:
  engine::Child<meta_ui::ItemIconImage> ItemIconImage;
  engine::Child<engine::Text> NameText;
  BOOST_DESCRIBE_CLASS(UnlockItemWidget, (), (), (), (ItemIconImage, NameText))
};

}  // namespace meta_ui
