#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "base/container.h"
#include "base/record.h"
#include "engine/nodes/component.h"
#include "engine/nodes/geometry.h"
#include "engine/views/attributes.h"
#include "engine/widgets/text.h"
#include "interfaces/game_config.h"

namespace shell {

// "#RRGGBB", for each of the games.
struct GameColorPreset {
  std::string Skat;
  std::string MauMau;
  std::string Romme;
  std::string Tarot;
};
BOOST_DESCRIBE_STRUCT(GameColorPreset, (), (Skat, MauMau, Romme, Tarot))

struct ColorPreset {
  std::string Name;
  std::string PresetGuid;
  GameColorPreset Colors;
};
BOOST_DESCRIBE_STRUCT(ColorPreset, (), (Name, PresetGuid, Colors))

// The colours of texts in views that all games share.
class TextColorCatalog {
 public:
  explicit TextColorCatalog(std::vector<ColorPreset> presets) : colorPresets(std::move(presets)) {}
  static TextColorCatalog Load(const std::filesystem::path& file);

  std::string GetDefaultColorGuid() const { return colorPresets.empty() ? "" : colorPresets.front().PresetGuid; }
  std::vector<std::string> GetColorNames() const;
  // 0 for an id that no preset has. Where two have it, the later one counts.
  int GetIndexForGuid(const std::string& guid) const;
  std::optional<std::string> GetGuidForIndex(int index) const;
  // White for an unknown preset, or a game without colours.
  engine::Color GetColorByGuid(shared::GameId gameId, const std::string& guid) const;
  // The first one of this colour, or null.
  const ColorPreset* GetColorPresetForColor(shared::GameId gameId, engine::Color color) const;

 private:
  std::vector<ColorPreset> colorPresets;
};

// Goes inside a text, and gives it the preset's colour in the current game.
class TextColorPreset final : public engine::Component {
 public:
  // The first preset of the catalog where the view names none.
  const std::string& GetPresetGuid();
  // White without a preset.
  void RefreshTextColor();
  void SetColor(engine::Color color);
  void Configure(engine::Attributes& attributes);

 private:
  void OnFirstFrame() override { RefreshTextColor(); }

  std::string presetGuid;
  base::Inject<TextColorCatalog> catalog;
  base::Inject<interfaces::GameConfig> gameConfig;
  BOOST_DESCRIBE_CLASS(TextColorPreset, (), (), (), ())
};

// Goes inside a text. When the text needs too many lines, it gets smaller letters and a taller box.
class TextFieldLineLimiterWidget final : public engine::Component {
 public:
  TextFieldLineLimiterWidget() { UpdateEveryFrame(); }
  void Configure(engine::Attributes& attributes);

 private:
  void OnFirstFrame() override;
  void OnLateUpdate() override;

  float maximumLines = 3;
  float maxLineHeight = 210;
  float normalFontSize = 55;
  float scaleDownFontSize = 36;
  float initialHeight = 0;
  engine::Text* text = nullptr;
  std::string textBefore;
};

}  // namespace shell
