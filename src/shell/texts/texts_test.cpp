#include <fstream>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/log.h"
#include "engine/test_stage.h"
#include "foundation/main_thread_dispatcher.h"
#include "foundation/message_bus.h"
#include "platform/device_info.h"
#include "shell/texts/loca_keys.h"
#include "shell/texts/localization.h"
#include "shell/texts/text_format.h"

namespace shell {
namespace {

using interfaces::SystemLanguage;

TEST(TextFormatTest, FillsPlacesAndShowsBrokenTextsAsTheyStand) {
  SetNumberStyle({".", ","});
  const std::tuple<const char*, std::vector<std::string>, const char*> cases[] = {
      {"{0} of {1}", {"a", "b"}, "a of b"},
      {"{0:n0} Chips", {"1234567"}, "1.234.567 Chips"},
      {"Guest{0:0000}", {"42"}, "Guest0042"},
      {"{{0}} {0}", {"a"}, "{0} a"},
      {"{1} {0", {"a"}, "{1} {0"},
      {"{x} } {0:n0}", {"a"}, "{x} } a"}};
  for (const auto& [text, parameters, expected] : cases) EXPECT_EQ(FormatText(text, parameters), expected);
  EXPECT_EQ(GetFormattedNumber(-1234), "–1.234");
  EXPECT_EQ(GetFormattedNumber(-123), "–123");
}

TEST(TextFormatTest, TwelveComesBeforeOne) {
  SetDateStyle(DateStyleOf("en_US"));
  const std::pair<int, const char*> cases[] = {{0, "12:05 AM"}, {12, "12:05 PM"}, {13, "1:05 PM"}};
  for (const auto& [hour, text] : cases) {
    const auto time = base::FromUnixMilliseconds(0) + std::chrono::hours{hour} + std::chrono::minutes{5};
    EXPECT_EQ(GetFormattedDateTime(time), std::string("1/1/1970, ") + text);
  }
  SetDateStyle({});
}

TEST(TextFormatTest, CountDownsShowTheirTwoLargestUnits) {
  const std::pair<int, const char*> cases[] = {{-5, "1s"},      {0, "1s"},      {59, "59s"},
                                               {60, "1m"},      {61, "1m 1s"},  {3600, "1h"},
                                               {3660, "1h 1m"}, {86'400, "1d"}, {90'060, "1d 1h"}};
  for (const auto& [seconds, text] : cases) EXPECT_EQ(GetFormattedTime(std::chrono::seconds{seconds}), text);
  EXPECT_EQ(GetFormattedElapsedTime(std::chrono::hours{2}), "2h 0m ago");
  EXPECT_EQ(GetFormattedElapsedTime(std::chrono::seconds{330}), "5m ago");
}

TEST(TextFormatTest, WritesDatesAsTheCountryDoes) {
  const base::TimePoint evening{std::chrono::sys_days{std::chrono::year{2026} / 3 / 9} + std::chrono::hours{18}};
  const std::pair<const char*, const char*> cases[] = {{"de_DE.UTF-8", "09.03.2026, 18:00"},
                                                       {"en_GB.UTF-8", "09/03/2026, 18:00"},
                                                       {"en_US", "3/9/2026, 6:00 PM"},
                                                       {"en_CA@x", "2026-03-09, 18:00"},
                                                       {"C", "09.03.2026, 18:00"}};
  for (const auto& [locale, text] : cases) {
    SetDateStyle(DateStyleOf(locale));
    EXPECT_EQ(GetFormattedDateTime(evening), text) << locale;
  }
  SetDateStyle({});
}

TEST(PluralFormTest, EachLanguageCountsItsWay) {
  const std::tuple<SystemLanguage, int, int> cases[] = {
      {SystemLanguage::German, 0, 0},    {SystemLanguage::German, 2, 1},   {SystemLanguage::Russian, 1, 0},
      {SystemLanguage::Russian, 11, 2},  {SystemLanguage::Russian, 21, 0}, {SystemLanguage::Russian, 24, 1},
      {SystemLanguage::Russian, 112, 2}, {SystemLanguage::Turkish, 5, 0}};
  for (const auto& [language, count, form] : cases) EXPECT_EQ(GetPluralForm(language, count), form) << count;
}

TEST(CardLettersTest, FollowTheLanguageOfTheTexts) {
  const std::pair<const char*, const char*> cases[] = {
      {"de_AT.UTF-8", ""}, {"en_GB", "+english"}, {"tr_TR", "+english"}, {"C", "+english"}};
  const platform::LocalPreferences untouched{"no such file"};
  for (const auto& [locale, letters] : cases) {
    EXPECT_EQ(GetCardLetters(GetStartLanguage(untouched, platform::LanguageOfLocale(locale))), letters) << locale;
  }
}

class NoPreferences final : public platform::ILocalPreferences {
 public:
  void SetString(const std::string&, const std::string&) override {}
  std::string GetString(const std::string&, const std::string& defaultValue) const override { return defaultValue; }
  void SetInt(const std::string&, int value) override { language = value; }
  int GetInt(const std::string&, int defaultValue) const override { return language < 0 ? defaultValue : language; }
  bool HasKey(const std::string&) const override { return false; }
  void DeleteKey(const std::string&) override {}
  void Save() override {}
  int language = -1;
};

class LocalizationTest : public testing::Test {
 protected:
  LocalizationTest() {
    container.Instance<engine::Stage>(stage);
    container.Instance<platform::ILocalPreferences>(preferences);
    container.Instance(catalog);
    container.Single<foundation::MainThreadDispatcher, foundation::IMainThreadDispatcher>();
    container.Single<foundation::MessageBus, foundation::IMessageBus>();
    container.Single<LocalizationService, interfaces::ILocalizationService>(engine::TestStage::AssetFolder() / "texts",
                                                                            SystemLanguage::Turkish);
    container.Single<L10N>();
    container.Start();
  }
  void Finish(const base::Task<>& task) {
    while (!task.IsDone()) stage.RunFrame();
  }

  engine::TestStage stage;
  NoPreferences preferences;
  LocalizationCatalog catalog;
  base::Container container;
};

TEST_F(LocalizationTest, ShownTextsFollowTheLanguageAndAFailedTableChangesNothing) {
  auto& service = container.Get<interfaces::ILocalizationService>();
  const auto& texts = container.Get<L10N>();
  const std::string faulty = testing::TempDir() + "faulty.json";
  std::ofstream{faulty} << "{\n  \"Generic.Cancel\": [\"no comma\"]\n  \"Generic.Ok\": []\n}";
  catalog.Definitions.push_back({SystemLanguage::Greek, faulty});
  EXPECT_EQ(texts.GetText("Generic.Cancel"), "Generic.Cancel");
  Finish(service.Init());
  EXPECT_EQ(service.CurrentLanguage(), SystemLanguage::English) << "the device's language has no table";
  EXPECT_EQ(preferences.language, 10);

  engine::Node& hidden = stage.GetRoot().AddChild("Hidden");
  hidden.SetActive(false);
  auto& text = hidden.Add<engine::Text>();
  texts.SetText(&text, "Generic.Cancel");
  const std::string english = text.GetText();
  Finish(service.SwitchLanguage(SystemLanguage::German));
  EXPECT_EQ(text.GetText(), texts.GetText("Generic.Cancel"));
  EXPECT_NE(text.GetText(), english);

  const base::Task<> failing = service.SwitchLanguage(SystemLanguage::Greek);
  Finish(failing);
  EXPECT_THAT(base::MessageOf(failing.Error()), testing::HasSubstr("faulty.json:3: "));
  EXPECT_EQ(service.CurrentLanguage(), SystemLanguage::German);
}

TEST_F(LocalizationTest, AGameSaysSomeThingsItsOwnWay) {
  const auto read = [this](const std::string& game) {
    base::Container ofGame{&container};
    ofGame.Single<LocalizationService, interfaces::ILocalizationService>(engine::TestStage::AssetFolder() / "texts",
                                                                         SystemLanguage::German, game);
    ofGame.Start();
    const auto& service = ofGame.Get<interfaces::ILocalizationService>();
    Finish(ofGame.Get<interfaces::ILocalizationService>().Init());
    const std::pair texts{service.GetText("CoreGameInactivePopup.MessageWithoutStake"),
                          service.GetText("LeaveTablePopup.Header")};
    ofGame.Stop();
    return texts;
  };
  const auto [skatCopy, skatHeader] = read("skat");
  const auto [tarotCopy, tarotHeader] = read("tarot");
  EXPECT_NE(tarotCopy, skatCopy) << "the table plays on by itself";
  EXPECT_EQ(tarotHeader, skatHeader);
}

}  // namespace
}  // namespace shell
