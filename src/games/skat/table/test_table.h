/*
 * Supplies the fixture for tests that play recorded Skat matches on a table, along with a
 * preference store that lives only in memory. The fixture holds the models, sounds, preferences,
 * languages and scene as members, and GoogleTest builds a new fixture object for each test, so
 * none of this member state carries over.
 */
#pragma once

#include <gtest/gtest.h>
#include <map>

#include "foundation/test_scene.h"
#include "games/skat/logic/server_message_config.h"
#include "games/skat/skat_game.h"
#include "games/test_lobby.h"
#include "match/widgets.h"
#include "platform/device_info.h"
#include "platform/haptics.h"
#include "rules/recorded_match.h"
#include "shell/decks/cards_sprites_service.h"
#include "shell/texts/localization.h"

namespace skat {

class MemoryPreferences final : public interfaces::IUserPrefsProvider, public interfaces::IUserPrefsService {
 public:
  // Nothing is read or written outside the map, so loading and saving finish at once.
  base::Task<> Load() override { return base::Task<>::Done(); }
  base::Task<> Save() override { return base::Task<>::Done(); }
  void SetString(const std::string& key, const std::string& value) override { texts[key] = value; }
  std::optional<std::string> GetString(const std::string& key) const override {
    const auto found = texts.find(key);
    return found == texts.end() ? std::nullopt : std::optional{found->second};
  }
  // Integers share the string map, so a later GetString on the same key returns the decimal text,
  // such as "42" for 42.
  void SetInt(const std::string& key, int value) override { texts[key] = std::to_string(value); }
  int GetInt(const std::string& key, int defaultValue) const override {
    const auto text = GetString(key);
    // The default covers only a missing key; std::stoi throws if the stored text does not start
    // with a number.
    return text ? std::stoi(*text) : defaultValue;
  }
  // A bool passes through the integer form: true is stored as "1", and GetBool reads back 1 != 0.
  // For a missing key, a default of false travels as 0 and comes back false.
  void SetBool(const std::string& key, bool value) override { SetInt(key, value); }
  bool GetBool(const std::string& key, bool defaultValue) const override { return GetInt(key, defaultValue) != 0; }
  base::Task<> InitializeUserPrefs(const std::string&) override { return base::Task<>::Done(); }
  // Local and Remote hand out this same object, so a value set through one is seen through the
  // other. The cast is needed because the method is const but returns a mutable pointer.
  IUserPrefsProvider* Local() const override { return const_cast<MemoryPreferences*>(this); }
  IUserPrefsProvider* Remote() const override { return Local(); }

  std::map<std::string, std::string> texts;
};

// A table of Skat on which recorded matches are played.
class TableTest : public testing::Test {
 protected:
  using Location = SimSkatCardLocation;
  using Messages = SkatCoreGameMessages;

  TableTest();

  void LoadDeck(const std::string& name);
  // Also without animations, as after a rejoin.
  void Apply(const rules::CoreGameStep& step, bool isInstant);
  void PlayUntil(const rules::RecordedMatch& match, const std::function<bool(const SkatLocalModel&)>& condition);
  // Where each card is; fails unless there are 32, each in one place.
  std::map<Location, std::multiset<int>> CountCards();
  static rules::RecordedMatch Read(const std::string& name, int seat);

  interfaces::NotedSounds audio;
  MemoryPreferences preferences;
  shell::LocalizationCatalog languages;
  std::shared_ptr<match::MatchModel> matchModel = std::make_shared<match::MatchModel>();
  std::shared_ptr<SkatCoreGameModel> model = std::make_shared<SkatCoreGameModel>();
  // Members are destroyed in reverse order, so the scene goes before the models, languages,
  // preferences and sounds declared above it.
  foundation::TestScene scene;
  engine::Node* table = nullptr;
};

}  // namespace skat
