#pragma once

#include "automation/run_time_tester.h"
#include "engine/widgets/text.h"
#include "match/piles/player_panels.h"
#include "meta_ui/shop/package_views.h"

// Reads what the screens show, as a player would.
namespace automation {

// --- Amounts, as their digits alone: "12500" for 12.500 chips

// The coins shown by the shop, the lobby, a shop tile, the thanks for a purchase or a counter; empty for anything else.
// Waits while the amount is still counting up.
base::Task<std::string> GetCoinsValue(RunTimeTester& tester, std::string query, Found<engine::Component> view);
// The points shown by a shop tile or the thanks for a purchase.
std::string GetVipPoints(const engine::Component* view);

// --- Numbers; 0 for what is none

int GetHighestAmountInChildrenTexts(const engine::Node& parent);
int ExtractValueFromCommaSeparated(std::string_view text);
// The first number in a text, after `ignoreText` was taken out of it.
int ExtractValueFromString(std::string text, const std::string& ignoreText = {});

// --- What a part of a view shows. A part is named as in its file; one that isn't seen shows nothing

bool HasTextWithValue(const engine::Node& node, std::string_view value, bool containsIsSufficient = true);
bool ItemHasValue(const engine::Component& presenter, std::string_view value, std::string_view itemName,
                  bool containsIsSufficient = true);
bool ItemHasImage(const engine::Component& presenter, std::string_view imageName, std::string_view itemName);
bool ItemHasImageAndValue(const engine::Component& presenter, std::string_view imageName, std::string_view value,
                          std::string_view itemName, bool containsIsSufficient = true);
bool ItemHasAnyValue(const engine::Node& item, const std::vector<std::string>& values);
bool IsLocalizedText(engine::Text& text, std::string_view key);
// The front-most text at a place beside the node; null where there is none.
engine::Text* GetTextAtTarget(const engine::Node& searchOrigin, engine::Vec2 offset);

// --- Who is who

// A pack of chips that is always on sale.
bool IsRegularShopItem(const meta_ui::ShopPackageView& tile);
// Whether it is the turn of that seat; 0 is the player's own.
bool IsPlayerActive(const match::PlayerPanel& playerPanel, int expectedPanelIndex);

}  // namespace automation
