// Shows the pieces that views are built from, for whoever draws or changes them.

#include <iostream>
#include <numbers>
#include <string_view>

#include "engine/app_loop.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/node_tweens.h"
#include "engine/view_loader.h"
#include "foundation/main_thread_dispatcher.h"
#include "foundation/message_bus.h"
#include "foundation/ui_presenter.h"
#include "foundation/ui_system.h"
#include "foundation/view_loader.h"
#include "foundation/widgets.h"
#include "interfaces/ui_canvas_list.h"
#include "shell/widgets.h"

namespace {

using engine::Vec2;
using foundation::UiViewDefinition;
using interfaces::UiCanvasList;

struct GalleryNoticeUiData : foundation::IUiData {
  std::string Text;
};

struct GalleryCatalog {
  GalleryCatalog() {
    for (UiViewDefinition* view : {&GalleryScreen, &GalleryPopup, &GalleryQuestion, &GalleryNotice}) {
      view->AssetReference = "gallery/" + view->UiViewName;
    }
    GalleryScreen.FillType = foundation::FillType::Opaque;
    GalleryNotice.UiType = foundation::UiType::Stacked;
  }
  UiViewDefinition GalleryScreen{"GalleryScreen"};
  UiViewDefinition GalleryPopup{"GalleryPopup"};
  UiViewDefinition GalleryQuestion{"GalleryQuestion"};
  UiViewDefinition GalleryNotice{"GalleryNotice"};
};

// A card that follows the pointer and goes home when it is let go over the hand.
class GalleryCard final : public engine::Component, public engine::DragTarget {
 public:
  void SetHome(Vec2 place, float degrees) {
    home = place;
    homeRotation = degrees;
    GetNode().SetLocalPosition(place);
    GetNode().SetRotation(degrees);
  }

  bool OnDragBegin(const engine::PointerEvent&) override {
    engine::KillTweens(GetNode());
    GetNode().SetAsLastSibling();
    engine::ScaleTo(GetNode(), 1.06f, 0.12f);
    engine::RotateTo(GetNode(), 0, 0.12f);
    return true;
  }
  void OnDrag(const engine::PointerEvent& event) override {
    GetNode().SetPosition(GetNode().GetPosition() + event.Delta);
  }
  void OnDragEnd(const engine::PointerEvent&) override {
    engine::ScaleTo(GetNode(), 1, 0.12f);
    if (GetNode().GetLocalPosition().y > 220) return;
    engine::MoveTo(GetNode(), home, 0.26f).SetEase(engine::Ease::OutCubic);
    engine::RotateTo(GetNode(), homeRotation, 0.26f);
  }

 private:
  Vec2 home;
  float homeRotation = 0;
};

class GalleryScreenPresenter final : public foundation::UiPresenter {
  void OnLoaded() override {
    // The hand is held on a wide circle.
    constexpr float Radius = 3150;
    constexpr float Step = 2.6f;
    for (std::size_t index = 0; index < Card.size(); ++index) {
      const float degrees = ((static_cast<float>(Card.size()) - 1) / 2 - static_cast<float>(index)) * Step;
      const float angle = degrees * std::numbers::pi_v<float> / 180;
      Card[index].SetHome({-std::sin(angle) * Radius, (std::cos(angle) - 1) * Radius}, degrees);
    }
    PopupButton->Clicked.Subscribe(*this, [this] { uiSystem->Open(catalog->GalleryPopup, UiCanvasList::Popups); });
    NoticeButton->Clicked.Subscribe(*this, [this] {
      uiSystem->Open(catalog->GalleryNotice, UiCanvasList::Blimps,
                     GalleryNoticeUiData{.Text = "A notice from the table"});
    });
  }

  engine::Children<GalleryCard> Card;
  engine::Child<engine::Button> PopupButton, NoticeButton;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<GalleryCatalog> catalog;
  BOOST_DESCRIBE_CLASS(GalleryScreenPresenter, (foundation::UiPresenter), (), (), (Card, PopupButton, NoticeButton))
};

class GalleryPopupPresenter final : public foundation::UiPresenter {
  void OnLoaded() override {
    QuestionButton->Clicked.Subscribe(
        *this, [this] { uiSystem->Open(catalog->GalleryQuestion, UiCanvasList::ForegroundScreens); });
    NoticeButton->Clicked.Subscribe(*this, [this] {
      uiSystem->Open(catalog->GalleryNotice, UiCanvasList::Blimps,
                     GalleryNoticeUiData{.Text = "A notice from a popup"});
    });
  }
  bool BackButtonPressed() override {
    Close();
    return true;
  }

  engine::Child<engine::Button> QuestionButton, NoticeButton;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<GalleryCatalog> catalog;
  BOOST_DESCRIBE_CLASS(GalleryPopupPresenter, (foundation::UiPresenter), (), (), (QuestionButton, NoticeButton))
};

class GalleryQuestionPresenter final : public foundation::UiPresenter {
  void OnLoaded() override {
    StayButton->Clicked.Subscribe(*this, [this] { Close(); });
    LeaveButton->Clicked.Subscribe(*this, [this] { uiSystem->CloseAllExceptLayers({&UiCanvasList::Screens}); });
  }
  bool BackButtonPressed() override {
    Close();
    return true;
  }

  engine::Child<engine::Button> StayButton, LeaveButton;
  base::Inject<foundation::IUiSystem> uiSystem;
  BOOST_DESCRIBE_CLASS(GalleryQuestionPresenter, (foundation::UiPresenter), (), (), (StayButton, LeaveButton))
};

class GalleryNoticePresenter final : public foundation::UiPresenterWith<GalleryNoticeUiData> {
  void OnSetUiData() override {
    MessageText->SetText(UiData->Text);
    base::CallAfter(*this, 3, [this] { Close(); }).Forget();
  }

  engine::Child<engine::Text> MessageText;
  BOOST_DESCRIBE_CLASS(GalleryNoticePresenter, (foundation::UiPresenterWith<GalleryNoticeUiData>), (), (),
                       (MessageText))
};

class Gallery final : public base::Owner {
 public:
  Gallery(engine::Screen& screen, base::MainLoop& loop) : stage(screen, loop, "assets") {
    engine::AddEngineWidgets(widgets);
    foundation::AddFoundationWidgets(widgets);
    shell::AddShellWidgets(widgets);
    widgets.Add<GalleryCard>("GalleryCard");
    widgets.Add<GalleryScreenPresenter>("GalleryScreenPresenter");
    widgets.Add<GalleryPopupPresenter>("GalleryPopupPresenter");
    widgets.Add<GalleryQuestionPresenter>("GalleryQuestionPresenter");
    widgets.Add<GalleryNoticePresenter>("GalleryNoticePresenter");

    scene.Instance(stage);
    scene.Instance(views);
    scene.Single<GalleryCatalog>();
    scene.Single<foundation::FileViews, foundation::IViewLoader>();
    scene.Single<foundation::UiSystem, foundation::IUiSystem>();
    scene.Start();
    ui().Open(scene.Get<GalleryCatalog>().GalleryScreen, UiCanvasList::Screens);
    app.BackPressed.Subscribe(*this, [this] {
      if (!ui().BackButtonPressed()) app.Quit();
    });
  }

  void Run() { app.Run(); }

 private:
  friend class Tour;
  foundation::IUiSystem& ui() { return scene.Get<foundation::IUiSystem>(); }

  engine::Stage stage;
  engine::WidgetRegistry widgets;
  engine::ViewLoader views{"assets/views", widgets};
  engine::AppLoop app{stage};
  base::Container scene;
};

// Plays with everything as a person would, and keeps pictures of it.
class Tour {
 public:
  Tour(Gallery& shownGallery, base::SteppedClock& steppedClock, std::filesystem::path pictureFolder)
      : gallery(shownGallery), clock(steppedClock), folder(std::move(pictureFolder)) {
    std::filesystem::create_directories(folder);
  }

  void Run() {
    Wait(0.5);
    Save("1_screen");
    Drag("Card3", {-260, 120});
    Drag("Card6", {120, 160});
    Click("NoticeButton");
    Wait(0.3);
    Click("PopupButton");
    Wait(0.1);
    Save("2_popup_opens");
    Wait(0.5);
    Save("3_popup");
    Click("QuestionButton");
    Wait(0.5);
    Save("4_question");
    Back("GalleryQuestion");
    Back("GalleryPopup");
    Save("5_back");
    ShowOn("6_phone", {2400, 1080}, engine::Rect{110, 40, 2180, 1040});
    ShowOn("7_tablet", {1600, 1200}, {});
    if (gallery.ui().BackButtonPressed()) throw base::Error("the screen should leave the back key to the app");
  }

 private:
  void Wait(double seconds) {
    constexpr double Frame = 1.0 / 60;
    for (double waited = 0; waited < seconds; waited += Frame) {
      clock.Step(base::FromSeconds(Frame));
      gallery.app.RunFrame();
    }
  }
  void Save(const std::string& name) { gallery.stage.GetScreen().SavePng(folder / (name + ".png")); }

  void ShowOn(const std::string& name, Vec2 size, std::optional<engine::Rect> safeArea) {
    engine::Screen& screen = gallery.stage.GetScreen();
    screen.Resize(static_cast<int>(size.x), static_cast<int>(size.y));
    screen.SetSafeArea(safeArea);
    Click("PopupButton");
    Wait(0.5);
    Save(name);
    Back("GalleryPopup");
  }

  // The front-most node of that name.
  engine::Node& Find(const std::string& name) {
    engine::Node* found = nullptr;
    for (engine::Button* button : gallery.stage.GetRoot().GetAllInChildren<engine::Button>()) {
      if (button->GetNode().GetName() == name) found = &button->GetNode();
    }
    if (!found) found = gallery.stage.GetRoot().FindBelow(name);
    if (!found) throw base::Error("Nobody sees " + name);
    return *found;
  }
  void Click(const std::string& name) {
    const Vec2 place = Find(name).GetPosition();
    gallery.app.GetPointer().Press(place);
    gallery.app.GetPointer().Release(place);
  }
  void Drag(const std::string& name, Vec2 to) {
    engine::Pointer& pointer = gallery.app.GetPointer();
    const Vec2 from = Find(name).GetPosition();
    pointer.Press(from);
    for (int step = 1; step <= 10; ++step) {
      pointer.Move(from + (to - from) * (static_cast<float>(step) / 10));
      Wait(0.016);
    }
    pointer.Release(to);
    Wait(0.3);
  }
  // The view must be open, and closed by the back key.
  void Back(const std::string& view) {
    const engine::Node& node = Find(view);
    if (!node.IsActive() || !gallery.ui().BackButtonPressed()) throw base::Error(view + " is not open");
    Wait(0.5);
    if (node.IsActive()) throw base::Error(view + " did not close");
  }

  Gallery& gallery;
  base::SteppedClock& clock;
  std::filesystem::path folder;
};

void RunTour(engine::Screen& screen, const std::filesystem::path& pictures) {
  base::SteppedClock clock;
  base::MainLoop loop{clock};
  Gallery gallery{screen, loop};
  Tour{gallery, clock, pictures}.Run();
}

void RunForPlayers(engine::Screen& screen) {
  base::SystemClock clock;
  base::MainLoop loop{clock};
  Gallery gallery{screen, loop};
  gallery.Run();
}

}  // namespace

int main(int count, char** arguments) {
  const bool isTour = count == 3 && std::string_view{arguments[1]} == "--pictures";
  if (count > 1 && !isTour) {
    std::cerr << "gallery [--pictures FOLDER]\n";
    return 2;
  }
  try {
    // Stays open to the end: graphics drivers keep memory behind a closed window.
    static engine::Screen& screen = *new engine::Screen{"Gallery", 1920, 1080};
    if (isTour) {
      RunTour(screen, arguments[2]);
    } else {
      RunForPlayers(screen);
    }
    return 0;
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
}
