#include "shell/widgets/text_colors.h"

#include "base/collections.h"
#include "base/json_file.h"
#include "engine/nodes/node.h"

namespace shell {
namespace {

constexpr engine::Color White;

engine::Color ColorOf(const GameColorPreset& colors, shared::GameId gameId) {
  const auto read = [](const std::string& text) { return engine::Color::FromHex(text).value_or(White); };
  switch (gameId) {
    case shared::GameId::Skat:
      return read(colors.Skat);
    case shared::GameId::MauMau:
      return read(colors.MauMau);
    case shared::GameId::Romme:
      return read(colors.Romme);
    case shared::GameId::Tarot:
      return read(colors.Tarot);
    case shared::GameId::Blankard:
      break;
  }
  return White;
}

}  // namespace

TextColorCatalog TextColorCatalog::Load(const std::filesystem::path& file) {
  return TextColorCatalog{base::ReadJsonFile<std::vector<ColorPreset>>(file)};
}

std::vector<std::string> TextColorCatalog::GetColorNames() const {
  std::vector<std::string> names;
  for (const ColorPreset& preset : colorPresets) names.push_back(preset.Name);
  return names;
}

int TextColorCatalog::GetIndexForGuid(const std::string& guid) const {
  for (std::size_t index = colorPresets.size(); index-- > 0;) {
    if (colorPresets[index].PresetGuid == guid) return static_cast<int>(index);
  }
  return 0;
}

std::optional<std::string> TextColorCatalog::GetGuidForIndex(int index) const {
  if (index < 0 || index >= static_cast<int>(colorPresets.size())) return std::nullopt;
  return colorPresets[static_cast<std::size_t>(index)].PresetGuid;
}

engine::Color TextColorCatalog::GetColorByGuid(shared::GameId gameId, const std::string& guid) const {
  const int index = GetIndexForGuid(guid);
  if (GetGuidForIndex(index) != guid) return White;
  return ColorOf(colorPresets[static_cast<std::size_t>(index)].Colors, gameId);
}

const ColorPreset* TextColorCatalog::GetColorPresetForColor(shared::GameId gameId, engine::Color color) const {
  return base::TryGetFirst(colorPresets,
                           [&](const ColorPreset& preset) { return ColorOf(preset.Colors, gameId) == color; });
}

const std::string& TextColorPreset::GetPresetGuid() {
  if (presetGuid.empty()) presetGuid = catalog->GetDefaultColorGuid();
  return presetGuid;
}

void TextColorPreset::RefreshTextColor() {
  SetColor(catalog->GetColorByGuid(gameConfig->GameId, presetGuid));
}

void TextColorPreset::SetColor(engine::Color color) {
  GetNode().GetInParents<engine::Text>()->SetColor(color);
}

void TextColorPreset::Configure(engine::Attributes& attributes) {
  presetGuid = attributes.Text("preset");
}

void TextFieldLineLimiterWidget::Configure(engine::Attributes& attributes) {
  maximumLines = attributes.Number("lines", maximumLines);
  maxLineHeight = attributes.Number("high", maxLineHeight);
  normalFontSize = attributes.Number("normal-size", normalFontSize);
  scaleDownFontSize = attributes.Number("small-size", scaleDownFontSize);
}

void TextFieldLineLimiterWidget::OnFirstFrame() {
  text = GetNode().GetInParents<engine::Text>();
  initialHeight = text->GetNode().GetParent()->GetSize().y;
}

void TextFieldLineLimiterWidget::OnLateUpdate() {
  if (text->GetText() == textBefore) return;
  textBefore = text->GetText();
  // Counts the lines at the normal size: at the small one a long text would seem to fit again.
  text->SetFontSize(normalFontSize);
  const bool isTooLong = static_cast<float>(text->CountLinesFor(text->GetNode().GetSize().x)) > maximumLines;
  if (isTooLong) text->SetFontSize(scaleDownFontSize);
  engine::Node& parent = *text->GetNode().GetParent();
  parent.SetSize({parent.GetSize().x, isTooLong ? maxLineHeight : initialHeight});
}

}  // namespace shell
