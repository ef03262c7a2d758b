#pragma once

#include "engine/views/parts.h"
#include "engine/widgets/text.h"
#include "foundation/ui_presenter.h"
#include "interfaces/app_service.h"
#include "interfaces/audio.h"
#include "interfaces/card_sprites.h"
#include "interfaces/interaction_block_service.h"
#include "interfaces/user_prefs.h"
#include "meta_ui/widgets/suit_icon_widget.h"
#include "shell/texts/localization.h"
#include "shell/widgets/buttons.h"

namespace meta_ui {

// A setting that is on or off. Each press changes it at once; the service that owns the setting saves it.
class ToggleWidget : public foundation::UiChildPresenter {
 protected:
  explicit ToggleWidget(std::string nameKey) : FeatureNameKey(std::move(nameKey)) {}

  void OnLoaded() override;
  void OnBeforeOpen() override { Show(IsOn()); }
  virtual bool IsOn() const = 0;
  virtual void OnToggleChanged(bool value) = 0;
  virtual std::string MakeLabel() const;

  std::string FeatureNameKey;
  base::Inject<shell::L10N> l10n;

 private:
  void Show(bool value);

  bool isActive = false;
  engine::Child<engine::Text> Label;
  engine::Child<shell::GenericButton> Button;
  engine::OptionalChild<engine::Node> ToggleOn, ToggleOff, IconOn, IconOff;
  BOOST_DESCRIBE_CLASS(ToggleWidget, (foundation::UiChildPresenter), (), (),
                       (Label, Button, ToggleOn, ToggleOff, IconOn, IconOff))
};

class BatterySaverToggleWidget final : public ToggleWidget {
 public:
  BatterySaverToggleWidget() : ToggleWidget("Settings.BatterySaver") {}

 private:
  bool IsOn() const override { return appService->BatterySaverEnabled(); }
  void OnToggleChanged(bool value) override { appService->EnableBatterySaver(value); }

  base::Inject<interfaces::IAppService> appService;
  BOOST_DESCRIBE_CLASS(BatterySaverToggleWidget, (ToggleWidget), (), (), ())
};

class VibrationToggleWidget final : public ToggleWidget {
 public:
  VibrationToggleWidget() : ToggleWidget("Settings.Vibrations") {}

 private:
  bool IsOn() const override { return appService->VibrationsEnabled(); }
  void OnToggleChanged(bool value) override { appService->EnableVibrations(value); }

  base::Inject<interfaces::IAppService> appService;
  BOOST_DESCRIBE_CLASS(VibrationToggleWidget, (ToggleWidget), (), (), ())
};

// On while a channel can be heard.
class MuteChannelWidget : public ToggleWidget {
 protected:
  explicit MuteChannelWidget(const std::string& channelName)
      : ToggleWidget("Generic.AudioChannel." + channelName), audioChannelName(channelName) {}

 private:
  bool IsOn() const override { return !audioService->IsChannelMuted(audioChannelName); }
  void OnToggleChanged(bool value) override { audioService->SetMuteChannel(audioChannelName, !value); }

  std::string audioChannelName;
  base::Inject<interfaces::IAudioService> audioService;
  BOOST_DESCRIBE_CLASS(MuteChannelWidget, (ToggleWidget), (), (), ())
};

class MuteMusicChannelWidget final : public MuteChannelWidget {
 public:
  MuteMusicChannelWidget() : MuteChannelWidget(interfaces::AudioChannelNames::Music) {}
  BOOST_DESCRIBE_CLASS(MuteMusicChannelWidget, (MuteChannelWidget), (), (), ())
};

class MuteSfxChannelWidget final : public MuteChannelWidget {
 public:
  MuteSfxChannelWidget() : MuteChannelWidget(interfaces::AudioChannelNames::Sfx) {}
  BOOST_DESCRIBE_CLASS(MuteSfxChannelWidget, (MuteChannelWidget), (), (), ())
};

// Whether this device may remind the player while the app is closed.
class NotificationToggleWidget final : public ToggleWidget {
 public:
  NotificationToggleWidget() : ToggleWidget("Settings.Notifications") {}

 private:
  bool IsOn() const override { return userPrefsService->Local()->GetBool(Key, true); }
  void OnToggleChanged(bool value) override { userPrefsService->Local()->SetBool(Key, value); }

  static constexpr const char* Key = interfaces::UserPrefsKeys::NotificationsEnabled;
  base::Inject<interfaces::IUserPrefsService> userPrefsService;
  BOOST_DESCRIBE_CLASS(NotificationToggleWidget, (ToggleWidget), (), (), ())
};

// On while each suit has a colour of its own. The suits beside it show what that looks like.
class CardSuitColorsToggleWidget final : public ToggleWidget {
 public:
  CardSuitColorsToggleWidget() : ToggleWidget("Settings.CardSuit") {}

 private:
  void OnBeforeOpen() override;
  bool IsOn() const override {
    return cardSpritesService->CurrentDeckColorType() == interfaces::DeckColorType::FourColors;
  }
  void OnToggleChanged(bool value) override { Change(value).Forget(); }
  std::string MakeLabel() const override { return l10n->GetText(FeatureNameKey) + ":"; }
  void ShowSuits();
  base::Task<> Change(bool hasFourColors);
  base::Task<> LoadDeck(interfaces::DeckColorType colors);

  engine::Child<SuitIconWidget> DiamondsIcon, HeartsIcon, SpadesIcon, ClubsIcon;
  base::Inject<interfaces::ICardSpritesService> cardSpritesService;
  base::Inject<interfaces::IInteractionBlockService> interactionBlockService;
  BOOST_DESCRIBE_CLASS(CardSuitColorsToggleWidget, (ToggleWidget), (), (),
                       (DiamondsIcon, HeartsIcon, SpadesIcon, ClubsIcon))
};

}  // namespace meta_ui
