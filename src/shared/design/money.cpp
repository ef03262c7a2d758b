#include "shared/design/money.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <fmt/format.h>
#include <limits>

#include "base/collections.h"
#include "base/error.h"
#include "base/text.h"

namespace shared {
namespace {

using Wide = __int128;

constexpr std::int64_t MicrosPerUnit = 1'000'000;
constexpr std::int64_t MicrosPerCent = 10'000;

// The quotient, rounded half to even.
std::int64_t Divide(Wide dividend, Wide divisor) {
  if (divisor == 0) throw base::Error("Money can't be divided by 0");
  if (divisor < 0) {
    dividend = -dividend;
    divisor = -divisor;
  }
  Wide quotient = dividend / divisor;
  const Wide twiceRest = 2 * (dividend < 0 ? -(dividend % divisor) : dividend % divisor);
  if (twiceRest > divisor || (twiceRest == divisor && quotient % 2 != 0)) quotient += dividend < 0 ? -1 : 1;
  if (quotient > std::numeric_limits<std::int64_t>::max() || quotient < std::numeric_limits<std::int64_t>::min()) {
    throw base::Error("An amount of money is too large");
  }
  return static_cast<std::int64_t>(quotient);
}

const ShopPriceDefinition& FindPrice(std::string_view productId, const PriceUtil::Prices& prices) {
  const int tier = PriceUtil::GetTierFromProductId(productId);
  const auto* found = base::FindBy(prices, &ShopPriceDefinition::TierId, tier);
  if (!found) throw base::Error(fmt::format("No price definition for: {}", productId));
  return *found;
}

}  // namespace

Decimal Decimal::Parse(std::string_view text) {
  const auto point = text.find('.');
  const std::size_t places = point == std::string_view::npos ? 0 : text.size() - point - 1;
  std::string digits{text};
  if (point != std::string_view::npos) digits.erase(point, 1);

  const auto value = base::ReadNumber<decltype(Decimal::Digits)>(digits);
  if (!value || places > 18) throw base::Error(fmt::format("Not a decimal number: '{}'", text));
  Decimal number{.Digits = *value};
  for (std::size_t place = 0; place < places; ++place) number.Divisor *= 10;
  return number;
}

std::string Decimal::ToText() const {
  const std::size_t places = std::to_string(Divisor).size() - 1;
  std::string text = fmt::format("{:0{}}", Digits, places + (Digits < 0 ? 2 : 1));
  if (places > 0) text.insert(text.size() - places, 1, '.');
  return text;
}

Money::Money(std::int64_t micros, std::string currencyCode)
    : CurrencyCode(std::move(currencyCode)), AmountMicros(micros) {
  const bool isCode =
      CurrencyCode.size() == 3 &&
      std::all_of(CurrencyCode.begin(), CurrencyCode.end(), [](char letter) { return letter >= 'A' && letter <= 'Z'; });
  if (!CurrencyCode.empty() && !isCode) {
    throw base::Error(fmt::format("Currency code '{}' doesn't comply with ISO 4217 alphanumeric code", CurrencyCode));
  }
}

Money Money::FromCents(std::int64_t cents, std::string currencyCode) {
  return Money(Divide(Wide{cents} * MicrosPerCent, 1), std::move(currencyCode));
}

Money Money::FromDecimal(const Decimal& amount, std::string currencyCode) {
  return Money(Divide(Wide{amount.Digits} * MicrosPerUnit, amount.Divisor), std::move(currencyCode));
}

std::int64_t Money::AmountCents() const {
  return Divide(AmountMicros, MicrosPerCent);
}

Decimal Money::AmountDecimal() const {
  Decimal amount{AmountMicros, MicrosPerUnit};
  for (; amount.Digits % 10 == 0 && amount.Divisor > 1; amount.Divisor /= 10) amount.Digits /= 10;
  return amount;
}

void Money::CheckCurrency(const Money& other) const {
  if (CurrencyCode == other.CurrencyCode) return;
  throw base::Error(fmt::format("Mismatching currencies '{}' and '{}'", CurrencyCode, other.CurrencyCode));
}

Money Money::operator+(const Money& other) const {
  CheckCurrency(other);
  return Money(Divide(Wide{AmountMicros} + other.AmountMicros, 1), CurrencyCode);
}

Money Money::operator-(const Money& other) const {
  CheckCurrency(other);
  return Money(Divide(Wide{AmountMicros} - other.AmountMicros, 1), CurrencyCode);
}

Money Money::operator*(const Decimal& factor) const {
  return Money(Divide(Wide{AmountMicros} * factor.Digits, factor.Divisor), CurrencyCode);
}

Money Money::operator/(const Decimal& divisor) const {
  return Money(Divide(Wide{AmountMicros} * divisor.Divisor, divisor.Digits), CurrencyCode);
}

std::string Money::ToString() const {
  const int places = CurrencyCode.empty() ? 3 : 2;
  std::string text = fmt::format("{:.{}f}", AmountDouble(), places);
  const int firstDigit = text.starts_with('-') ? 1 : 0;
  for (int place = static_cast<int>(text.find('.')) - 3; place > firstDigit; place -= 3) {
    text.insert(static_cast<std::size_t>(place), 1, ',');
  }
  return CurrencyCode.empty() ? text : text + " " + CurrencyCode;
}

PayUserClass PayUserClassHelper::GetPayUserClass(const std::optional<Money>& spent) {
  if (!spent) return PayUserClass::None;
  const std::int64_t cents = spent->AmountCents();
  if (cents < 1000) return PayUserClass::Minnow;
  if (cents < 5000) return PayUserClass::Dolphin;
  return cents < 50000 ? PayUserClass::Whale : PayUserClass::SuperWhale;
}

int PriceUtil::GetTierFromProductId(std::string_view productId) {
  const auto place = productId.rfind('_');
  const std::string_view last = place == std::string_view::npos ? "" : productId.substr(place + 1);
  int tier = 0;
  const auto [end, problem] = std::from_chars(last.data() + (last.empty() ? 0 : 1), last.data() + last.size(), tier);
  const bool startsWithT = last.size() > 1 && std::tolower(static_cast<unsigned char>(last[0])) == 't';
  if (!startsWithT || problem != std::errc{} || end != last.data() + last.size()) {
    throw base::Error(fmt::format("Product ID is not in correct format ('{}')", productId));
  }
  return tier;
}

Money PriceUtil::ProductIdToPrice(std::string_view productId, Store store, const Prices& prices,
                                  std::string_view currencyCode) {
  const ShopPriceDefinition& price = FindPrice(productId, prices);
  if (store != Store::Google && store != Store::Apple) {
    throw base::Error(fmt::format("Invalid store: {}", base::NameOf(store)));
  }
  const bool isGoogle = store == Store::Google;
  if (currencyCode == Money::Eur) return Money::FromCents(isGoogle ? price.GooglePlayEur : price.AppleEur, Money::Eur);
  if (currencyCode == Money::Usd) return Money::FromCents(isGoogle ? price.GooglePlayUsd : price.AppleUsd, Money::Usd);
  throw base::Error(fmt::format("Invalid currency: {}", currencyCode));
}

int PriceUtil::ProductIdToVirtualPrice(std::string_view productId, const Prices& prices) {
  return FindPrice(productId, prices).VirtualPrice;
}

}  // namespace shared
