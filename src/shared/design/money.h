#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/json.h"
#include "shared/design/mission_design.h"
#include "shared/design/store.h"

namespace shared {

// A decimal number such as 1.19, kept exactly.
struct Decimal {
  // Throws for a text that isn't a decimal number, or has too many digits.
  static Decimal Parse(std::string_view text);
  std::string ToText() const;

  std::int64_t Digits = 0;
  // A power of ten.
  std::int64_t Divisor = 1;
};

// An amount of real money, counted in millionths of its currency, so that sums are exact.
class Money {
 public:
  static constexpr const char* Eur = "EUR";
  static constexpr const char* Usd = "USD";

  // Zero, without a currency.
  Money() = default;
  static Money FromMicros(std::int64_t micros, std::string currencyCode) {
    return Money(micros, std::move(currencyCode));
  }
  static Money FromCents(std::int64_t cents, std::string currencyCode);
  // Results that aren't a whole number of millionths are rounded half to even, here and below.
  static Money FromDecimal(const Decimal& amount, std::string currencyCode);

  std::int64_t AmountCents() const;
  Decimal AmountDecimal() const;
  double AmountDouble() const { return static_cast<double>(AmountMicros) / 1e6; }
  // The same number in another currency, without conversion.
  Money ChangeCurrency(std::string currencyCode) const { return Money(AmountMicros, std::move(currencyCode)); }

  // Throws when the currencies differ.
  Money operator+(const Money& other) const;
  Money operator-(const Money& other) const;
  Money operator*(const Decimal& factor) const;
  Money operator/(const Decimal& divisor) const;
  bool operator==(const Money&) const = default;

  // "1,234.50 EUR"
  std::string ToString() const;

  // Three capital letters, or empty. Public only for JSON and documents; other code makes a new Money instead.
  std::string CurrencyCode;
  std::int64_t AmountMicros = 0;

 private:
  Money(std::int64_t micros, std::string currencyCode);
  void CheckCurrency(const Money& other) const;
};
BOOST_DESCRIBE_STRUCT(Money, (), (CurrencyCode, AmountMicros))

// What a tier of the shop costs.
struct ShopPriceDefinition {
  // Product ids end with it: "chips_small_t3".
  int TierId = 0;
  std::string TierName;
  // In cents.
  int GooglePlayEur = 0;
  int GooglePlayUsd = 0;
  int AppleEur = 0;
  int AppleUsd = 0;
  int VirtualPrice = 0;
  bool ActiveInStore = false;
  bool operator==(const ShopPriceDefinition&) const = default;
};
BOOST_DESCRIBE_STRUCT(ShopPriceDefinition, (),
                      (TierId, TierName, GooglePlayEur, GooglePlayUsd, AppleEur, AppleUsd, VirtualPrice, ActiveInStore))

// Classifies a player by what he has spent in euros.
struct PayUserClassHelper {
  static PayUserClass GetPayUserClass(const std::optional<Money>& spent);
};

struct PriceUtil {
  using Prices = std::vector<ShopPriceDefinition>;
  static int GetTierFromProductId(std::string_view productId);
  static Money ProductIdToPrice(std::string_view productId, Store store, const Prices& prices,
                                std::string_view currencyCode);
  static int ProductIdToVirtualPrice(std::string_view productId, const Prices& prices);
};

}  // namespace shared
