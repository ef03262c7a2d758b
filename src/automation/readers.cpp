#include "automation/readers.h"

#include <boost/algorithm/string/erase.hpp>

#include "automation/hierarchy.h"
#include "base/text.h"
#include "engine/finger.h"
#include "meta_ui/home/home_screen.h"
#include "meta_ui/shop/purchase_popups.h"
#include "meta_ui/shop/shop_screen.h"
#include "shell/texts/text_format.h"
#include "shell/widgets/progress.h"

namespace automation {
namespace {

constexpr std::string_view Digits = "0123456789";

// Digits in the names of inline icons don't count.
std::string DigitsOf(std::string_view text) {
  std::string digits;
  bool isInTag = false;
  for (const char letter : text) {
    if (letter == '<' || letter == '>') isInTag = letter == '<';
    if (!isInTag && Digits.find(letter) != std::string_view::npos) digits += letter;
  }
  return digits;
}

std::string DigitsIn(const engine::Component& view, std::string_view part) {
  const engine::Node* const node = engine::FindSeen(view.GetNode(), part);
  engine::Text* const text = node ? node->Get<engine::Text>() : nullptr;
  return text ? DigitsOf(text->GetText()) : "";
}

int ToNumber(std::string_view text) {
  return base::ReadNumber<int>(text).value_or(0);
}

template <class T>
bool Is(const engine::Component* view) {
  return dynamic_cast<const T*>(view) != nullptr;
}

}  // namespace

base::Task<std::string> GetCoinsValue(RunTimeTester& tester, std::string query, Found<engine::Component> view) {
  const engine::Component* const shown = view.Get();
  if (!shown) co_return "";
  if (Is<meta_ui::ShopScreenPresenter>(shown) || Is<meta_ui::HomeScreenPresenter>(shown)) {
    const auto box =
        co_await tester.GetComponentAsync<meta_ui::CurrencyBoxWidget>(query, [view](const auto& currencyBox) {
          return currencyBox.ItemId() == shared::ItemConstants::SC && !currencyBox.IsCounting() && view &&
                 currencyBox.GetNode().IsBelow(view->GetNode());
        });
    co_return DigitsIn(*box, "AmountText");
  }
  if (const auto* counter = dynamic_cast<const shell::AnimateCountTextWidget*>(shown)) {
    co_return DigitsOf(std::to_string(counter->GetValue()));
  }
  if (Is<meta_ui::ShopPackageView>(shown)) co_return DigitsIn(*shown, "ChipsValueText");
  if (!Is<meta_ui::PurchaseSuccessPopupPresenter>(shown)) co_return "";
  const auto items = shown->GetNode().GetAllInChildren<meta_ui::ItemWidget>();
  co_return items.empty() ? "" : DigitsIn(*items.back(), "LabelText");
}

std::string GetVipPoints(const engine::Component* view) {
  if (!view) return "";
  if (Is<meta_ui::ShopPackageView>(view)) return DigitsIn(*view, "VipPointsValueText");
  if (!Is<meta_ui::PurchaseSuccessPopupPresenter>(view)) return "";
  const auto* const box = view->GetNode().GetInChildren<meta_ui::ItemBoxWidget>();
  return box ? DigitsIn(*box, "ItemBoxItemWidget/LabelText") : "";
}

int GetHighestAmountInChildrenTexts(const engine::Node& parent) {
  int highest = 0;
  for (engine::Text* text : parent.GetAllInChildren<engine::Text>()) {
    highest = std::max(highest, ExtractValueFromCommaSeparated(text->GetText()));
  }
  return highest;
}

int ExtractValueFromCommaSeparated(std::string_view text) {
  return ToNumber(boost::erase_all_copy(std::string{text}, shell::CurrentNumberStyle().GroupSeparator));
}

int ExtractValueFromString(std::string text, const std::string& ignoreText) {
  if (!ignoreText.empty()) boost::erase_all(text, ignoreText);
  const std::size_t start = std::min(text.find_first_of(Digits), text.size());
  return ToNumber(std::string_view{text}.substr(start, text.find_first_not_of(Digits, start) - start));
}

bool HasTextWithValue(const engine::Node& node, std::string_view value, bool containsIsSufficient) {
  return std::ranges::any_of(node.GetAllInChildren<engine::Text>(), [&](engine::Text* text) {
    return containsIsSufficient ? text->GetText().find(value) != std::string::npos : text->GetText() == value;
  });
}

bool ItemHasValue(const engine::Component& presenter, std::string_view value, std::string_view itemName,
                  bool containsIsSufficient) {
  const engine::Node* const item = HasActiveChild(presenter.GetNode(), itemName);
  return item && HasTextWithValue(*item, value, containsIsSufficient);
}

bool ItemHasImage(const engine::Component& presenter, std::string_view imageName, std::string_view itemName) {
  const engine::Node* const item = HasActiveChild(presenter.GetNode(), itemName);
  return item && HasAnyImageNamed(*item, imageName);
}

bool ItemHasImageAndValue(const engine::Component& presenter, std::string_view imageName, std::string_view value,
                          std::string_view itemName, bool containsIsSufficient) {
  const engine::Node* const item = HasActiveChild(presenter.GetNode(), itemName);
  return item && HasTextWithValue(*item, value, containsIsSufficient) &&
         HasAnyImageNamed(*item, imageName, containsIsSufficient);
}

bool ItemHasAnyValue(const engine::Node& item, const std::vector<std::string>& values) {
  return std::ranges::any_of(values, [&](const std::string& value) { return HasTextWithValue(item, value); });
}

bool IsLocalizedText(engine::Text& text, std::string_view key) {
  return text.GetText() == text.GetStage().GetText(key);
}

engine::Text* GetTextAtTarget(const engine::Node& searchOrigin, engine::Vec2 offset) {
  const engine::Vec2 place = searchOrigin.GetPosition() + offset;
  engine::Text* front = nullptr;
  for (engine::Text* text : searchOrigin.GetStage().GetRoot().GetAllInChildren<engine::Text>()) {
    const engine::Node& node = text->GetNode();
    if (node.GetRect().Contains(node.ToLocal(place))) front = text;
  }
  return front;
}

bool IsRegularShopItem(const meta_ui::ShopPackageView& tile) {
  return IsNamed(tile.GetNode(), "ShopTile_SingleChips");
}

bool IsPlayerActive(const match::PlayerPanel& playerPanel, int expectedPanelIndex) {
  const engine::Node* const ring = engine::FindSeen(playerPanel.PlayerPresenter->GetNode(), "ProgressImage");
  return playerPanel.PanelIndex == expectedPanelIndex && ring && ring->Get<engine::Image>()->GetFilledShare() > 0;
}

}  // namespace automation
