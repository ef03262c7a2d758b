// Shows the pieces that views are built from, in all their states, for whoever draws or changes them.

#include <iostream>
#include <numbers>
#include <string_view>
#include <thread>

#include "engine/app_loop.h"
#include "engine/motion/animator.h"
#include "engine/motion/node_tweens.h"
#include "engine/robot.h"
#include "engine/sound/audio.h"
#include "engine/views/view_loader.h"
#include "engine/widgets/image.h"
#include "engine/widgets/slider.h"
#include "foundation/install.h"
#include "foundation/message_bus.h"
#include "foundation/ui_presenter.h"
#include "foundation/ui_system.h"
#include "foundation/widgets.h"
#include "interfaces/blimp_messages.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "shell/audio/audio_service.h"
#include "shell/screens/popups.h"
#include "shell/texts/localization.h"
#include "shell/themes/app_theme_service.h"
#include "shell/widgets.h"
#include "shell/widgets/buttons.h"
#include "shell/widgets/carousel.h"
#include "shell/widgets/header_bars.h"
#include "shell/widgets/progress.h"

namespace {

using engine::Vec2;
using interfaces::SystemLanguage;
using interfaces::UiCanvasList;
using shell::GenericButton;

class GalleryPreferences final : public interfaces::IUserPrefsService {
 public:
  base::Task<> InitializeUserPrefs(const std::string&) override { return base::Task<>::Done(); }
  interfaces::IUserPrefsProvider* Local() const override { return nullptr; }
  interfaces::IUserPrefsProvider* Remote() const override { return nullptr; }
  base::Task<> Save() override { return base::Task<>::Done(); }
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
    if (GetNode().GetLocalPosition().y > 160) return;
    engine::MoveTo(GetNode(), home, 0.26f).SetEase(engine::Ease::OutCubic);
    engine::RotateTo(GetNode(), homeRotation, 0.26f);
  }

 private:
  Vec2 home;
  float homeRotation = 0;
};

// The frame that the lobby's full screens share.
class GalleryFullScreen final : public foundation::UiPresenter {
  void OnLoaded() override {
    TabBar->Init(1);
    for (const auto* button : {&HeaderBarNavigationPresenter->BackButton, &HeaderBarNavigationPresenter->HomeButton}) {
      (*button)->Clicked.Subscribe(*this, [this] { Close(); });
    }
  }
  engine::Child<shell::HeaderBarNavigationPresenter> HeaderBarNavigationPresenter;
  engine::Child<shell::TabBar> TabBar;
  BOOST_DESCRIBE_CLASS(GalleryFullScreen, (foundation::UiPresenter), (), (), (HeaderBarNavigationPresenter, TabBar))
};

// The frame in which new levels, ranks and trophies are celebrated.
class GalleryCelebration final : public foundation::UiPresenter {
  void OnLoaded() override {
    CloseButton->Clicked.Subscribe(*this, [this] { Close(); });
  }
  void OnBeforeOpen() override { Celebration->SetTrigger("Start"); }
  engine::Child<engine::Animator> Celebration;
  engine::Child<GenericButton> CloseButton;
  BOOST_DESCRIBE_CLASS(GalleryCelebration, (foundation::UiPresenter), (), (), (Celebration, CloseButton))
};

class GalleryScreenPresenter final : public foundation::UiPresenter {
  void OnLoaded() override {
    LayOutHand();
    SetUpSwitches();
    SetUpMessages();
    const std::pair<GenericButton&, const char*> felts[] = {
        {*SkatButton, "skat"}, {*MauMauButton, "maumau"}, {*RommeButton, "romme"}, {*TarotButton, "tarot"}};
    for (const auto& [button, game] : felts) {
      button.Clicked.Subscribe(*this, [this, name = std::string{"felt/"} + game] { Cloth->SetSprite(name); });
    }
    Pages->SetupPages(4);
    Pages->SelectPage(1);
    Amount->ValueChanged.Subscribe(*this, [this](float) { ShowProgress(); });
    ShowProgress();
  }

  // Fans the cards out on a circle.
  void LayOutHand() {
    constexpr float Radius = 1760;
    constexpr float Step = 3.2f;
    for (std::size_t index = 0; index < Card.size(); ++index) {
      const float degrees = ((static_cast<float>(Card.size()) - 1) / 2 - static_cast<float>(index)) * Step;
      const float angle = degrees * std::numbers::pi_v<float> / 180;
      Card[index].SetHome({-std::sin(angle) * Radius, (std::cos(angle) - 1) * Radius}, degrees);
    }
  }

  void SetUpSwitches() {
    LanguageTabs->Init(static_cast<int>(localizationService->CurrentLanguage().value_or(SystemLanguage::German)));
    LanguageTabs->ActiveTabChanged.Subscribe(*this, [this](int language) {
      localizationService->SwitchLanguage(static_cast<SystemLanguage>(language)).Forget();
    });
    MusicSwitch->ValueChanged.Subscribe(*this, [this](bool isOn) {
      if (isOn) {
        audioService->PlayMusic(audioCatalog->HomeScreenMusic, 1);
      } else {
        audioService->StopMusic(1);
      }
    });
    ThemeSwitch->ValueChanged.Subscribe(*this, [this](bool isOn) {
      featureFlags->Values[backend::BaseFeatureFlags::AppThemeEnabled] = isOn;
      shell::AppThemeService::RefreshTheme(GetNode());
    });
    SoundSwitch->ValueChanged.Subscribe(
        *this, [this](bool isOn) { audioService->SetMuteChannel(interfaces::AudioChannelNames::Sfx, !isOn); });
  }

  void SetUpMessages() {
    NoticeButton->Clicked.Subscribe(*this, [this] {
      messageBus->Publish(interfaces::BlimpMessages::Show{{}, l10n->GetText("Settings.CopyPlayerIdToClipboard")});
    });
    AlertButton->Clicked.Subscribe(*this, [this] {
      uiSystem->Open(uiCatalog->AlertPopup, UiCanvasList::Popups,
                     shell::AlertPopupUiData{.HeaderText = l10n->GetText("NotEnoughCurrencyPopup.Header.item_sc"),
                                             .MessageText = l10n->GetText("NotEnoughCurrencyPopup.Copy.item_sc"),
                                             .OkAction = {},
                                             .ButtonText = {}});
    });
    QuestionButton->Clicked.Subscribe(*this, [this] {
      shell::ConfirmPopupUiData question;
      question.HeaderText = l10n->GetText("LeaveTablePopup.Header");
      question.MessageText = l10n->GetText("LeaveTablePopup.Copy");
      question.CloseOnBackButton = true;
      uiSystem->Open(uiCatalog->ConfirmPopup, UiCanvasList::Popups, std::move(question));
    });
    FullScreenButton->Clicked.Subscribe(*this, [this] { uiSystem->Open(fullScreen, UiCanvasList::Popups); });
    CelebrationButton->Clicked.Subscribe(*this, [this] { uiSystem->Open(celebration, UiCanvasList::Popups); });
  }

  void ShowProgress() {
    const int value = static_cast<int>(std::lround(Amount->GetValue() * 20));
    Progress->InitPercent(value, 100);
    DarkProgress->InitPercent(value, 100);
  }

  const interfaces::UiCatalog::View fullScreen{"gallery/FullScreen"};
  const interfaces::UiCatalog::View celebration{"gallery/Celebration"};
  engine::Children<GalleryCard> Card;
  engine::Child<engine::Image> Cloth;
  engine::Child<GenericButton> SkatButton, MauMauButton, RommeButton, TarotButton;
  engine::Child<GenericButton> NoticeButton, AlertButton, QuestionButton, FullScreenButton, CelebrationButton;
  engine::Child<shell::TabBar> LanguageTabs;
  engine::Child<engine::Toggle> MusicSwitch, SoundSwitch, ThemeSwitch;
  engine::Child<engine::Slider> Amount;
  engine::Child<shell::SliderProgressBarWidget> Progress, DarkProgress;
  engine::Child<shell::PaginationWidget> Pages;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<interfaces::ILocalizationService> localizationService;
  base::Inject<interfaces::IAudioService> audioService;
  base::Inject<interfaces::AudioCatalog> audioCatalog;
  base::Inject<backend::DefaultFeatureFlags> featureFlags;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(GalleryScreenPresenter, (foundation::UiPresenter), (), (),
                       (Card, Cloth, SkatButton, MauMauButton, RommeButton, TarotButton, NoticeButton, AlertButton,
                        QuestionButton, FullScreenButton, CelebrationButton, LanguageTabs, MusicSwitch, SoundSwitch,
                        ThemeSwitch, Amount, Progress, DarkProgress, Pages))
};

class Gallery final : public base::Owner {
 public:
  Gallery(engine::Screen& screen, base::MainLoop& loop, const std::filesystem::path& preferences)
      : stage(screen, loop, "assets") {
    engine::AddEngineWidgets(widgets);
    foundation::AddFoundationWidgets(widgets);
    shell::AddShellWidgets(widgets);
    widgets.Add<GalleryCard>();
    widgets.Add<GalleryScreenPresenter>();
    widgets.Add<GalleryFullScreen>();
    widgets.Add<GalleryCelebration>();

    scene.Instance(stage);
    scene.Instance(app.GetPointer());
    scene.Instance(views);
    scene.Instance(mixer);
    scene.Instance(clips);
    foundation::InstallFoundation(scene);
    scene.Single<interfaces::UiCatalog>();
    scene.Single<interfaces::AudioCatalog>();
    scene.Single<platform::LocalPreferences, platform::ILocalPreferences>(preferences);
    scene.Single<GalleryPreferences, interfaces::IUserPrefsService>();
    scene.Single<shell::LocalizationCatalog>();
    scene.Single<shell::LocalizationService, interfaces::ILocalizationService>("assets/texts", SystemLanguage::German);
    scene.Single<shell::L10N>();
    scene.Single<shell::AudioService, interfaces::IAudioService>();
    scene.Instance(serverClock);
    scene.Instance(themes);
    scene.Single<backend::DefaultFeatureFlags>();
    scene.Single<backend::FeatureFlagsService, backend::IFeatureFlagsService>();
    scene.Single<shell::AppThemeService, interfaces::IAppThemeService>();
    scene.Start();
    Open().Forget();
    app.BackPressed.Subscribe(*this, [this] {
      if (!ui().BackButtonPressed()) app.Quit();
    });
  }

  void Run() { app.Run(); }

 private:
  friend class Tour;
  foundation::IUiSystem& ui() { return scene.Get<foundation::IUiSystem>(); }
  base::Task<> Open() {
    co_await scene.Get<interfaces::ILocalizationService>().Init();
    ui().Open(galleryScreen, UiCanvasList::Screens);
    ui().Open(scene.Get<interfaces::UiCatalog>().BlimpScreen, UiCanvasList::Blimps);
  }

  interfaces::UiCatalog::View galleryScreen{"gallery/GalleryScreen", foundation::FillType::Opaque};
  engine::Stage stage;
  engine::WidgetRegistry widgets;
  engine::ViewLoader views{"assets/views", widgets};
  engine::AudioMixer mixer{"assets/audio"};
  engine::AudioClips clips{mixer, engine::GetRecordingsFolder()};
  engine::AppLoop app{stage};
  base::ServerClock serverClock{stage.GetClock()};
  // Always in season.
  shell::AppThemeCatalog themes{
      {{base::TimePoint{}, base::TimePoint::max(), {"Autumn", {{"GalleryScreen", "gallery/Autumn"}}, {}}}}};
  base::Container scene;
};

// Plays with everything as a person would, and keeps pictures of it.
class Tour final : public engine::Robot {
 public:
  Tour(Gallery& shownGallery, base::SteppedClock& steppedClock, std::filesystem::path pictureFolder)
      : gallery(shownGallery), clock(steppedClock), folder(std::move(pictureFolder)) {
    std::filesystem::create_directories(folder);
  }

  void Run() {
    Wait(1);
    Save("1_german");
    Drag(Find("Card2").GetPosition(), {-260, -520});
    Wait(0.3);
    Click("NoticeButton");
    Wait(0.6);
    Save("2_notice");
    Click("MusicSwitch");
    PressTab("LanguageTabs", 1);
    Click("RommeButton");
    Click("ThemeSwitch");
    Wait(2);
    Save("3_english");
    Click("QuestionButton");
    Wait(0.1);
    Save("4_question_opens");
    Wait(0.5);
    Save("5_question");
    Back("ConfirmPopup");
    Click("FullScreenButton");
    Wait(0.5);
    PressTab("TabBar", 0);
    Wait(0.5);
    Save("6_full_screen");
    Click("BackButton");
    Wait(0.5);
    Click("CelebrationButton");
    Wait(2.5);
    Save("7_celebration");
    Click("CloseButton");
    Wait(0.5);
    ShowOn("8_phone", {2400, 1080}, engine::Rect{110, 40, 2180, 1040});
    ShowOn("9_tablet", {1600, 1200}, {});
    if (gallery.ui().BackButtonPressed()) throw base::Error("the screen should leave the back key to the app");
  }

 private:
  engine::Finger GetFinger() override { return {gallery.stage, gallery.app.GetPointer()}; }
  void Step() override {
    while (base::MainLoop::Current().HasBackgroundWork()) std::this_thread::yield();
    clock.Step(base::FromSeconds(1.0 / 60));
    gallery.app.RunFrame();
  }
  void Save(const std::string& name) { gallery.stage.GetScreen().SavePng(folder / (name + ".png")); }

  void ShowOn(const std::string& name, Vec2 size, std::optional<engine::Rect> safeArea) {
    engine::Screen& screen = gallery.stage.GetScreen();
    screen.Resize(static_cast<int>(size.x), static_cast<int>(size.y));
    screen.SetSafeArea(safeArea);
    Wait(0.5);
    Save(name);
  }

  void PressTab(const std::string& bar, std::size_t index) {
    GetFinger().Tap(Find(bar).Get<shell::TabBar>()->GetButtons().at(index)->GetNode());
  }
  // Presses the back key, which must close the view.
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
  const auto preferences = pictures / "preferences.json";
  std::filesystem::remove(preferences);
  Gallery gallery{screen, loop, preferences};
  Tour{gallery, clock, pictures}.Run();
}

void RunForPlayers(engine::Screen& screen) {
  base::SystemClock clock;
  base::MainLoop loop{clock};
  Gallery gallery{screen, loop, std::filesystem::temp_directory_path() / "gallery_preferences.json"};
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
    // Never closed: graphics drivers don't free all the memory of a window.
    static engine::Screen& screen = *new engine::Screen{"Gallery", 1920, 1080};
    if (isTour) {
      screen.SetDrawsEveryFrame(false);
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
