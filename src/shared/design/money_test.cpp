#include "shared/design/money.h"

#include <gtest/gtest.h>

namespace shared {
namespace {

Money Euros(const char* amount) {
  return Money::FromDecimal(Decimal::Parse(amount), Money::Eur);
}

TEST(MoneyTest, HalvesGoToTheEvenNeighbour) {
  EXPECT_EQ(Euros("0.0000005").AmountMicros, 0);
  EXPECT_EQ(Euros("0.0000015").AmountMicros, 2);
  EXPECT_EQ(Euros("-0.0000015").AmountMicros, -2);
  for (const auto& [micros, cents] : std::map<int, int>{{25, 0}, {15'000, 2}, {25'000, 2}, {25'001, 3}}) {
    EXPECT_EQ(Money::FromMicros(micros, "").AmountCents(), cents) << micros;
  }
  EXPECT_EQ((Euros("0.000003") * Decimal::Parse("0.5")).AmountMicros, 2);
  EXPECT_EQ((Euros("0.000005") / Decimal::Parse("2")).AmountMicros, 2);
}

TEST(MoneyTest, RefusesWhatHasNoMeaning) {
  EXPECT_EQ(Euros("1") + Euros("0.99"), Money::FromCents(199, "EUR"));
  EXPECT_THROW(Euros("1") + Money::FromCents(1, "USD"), base::Error);
  EXPECT_THROW(Euros("1") / Decimal::Parse("0.0"), base::Error);
  EXPECT_THROW(Money::FromCents(std::numeric_limits<std::int64_t>::max(), "EUR"), base::Error);
  for (const char* code : {"eur", "EURO", "EU1"}) EXPECT_THROW(Money::FromMicros(1, code), base::Error) << code;
  EXPECT_EQ(Euros("10").ChangeCurrency("USD"), Money::FromCents(1000, "USD"));
}

TEST(MoneyTest, ReadsForPeople) {
  EXPECT_EQ(Euros("1234567.5").ToString(), "1,234,567.50 EUR");
  EXPECT_EQ(Euros("-123.4").ToString(), "-123.40 EUR");
  EXPECT_EQ(Money::FromCents(100000, "").ToString(), "1,000.000");
}

TEST(MoneyTest, PayersAreSortedByWhatTheySpent) {
  EXPECT_EQ(PayUserClassHelper::GetPayUserClass(std::nullopt), PayUserClass::None);
  for (const auto& [spent, payer] : std::map<std::string, PayUserClass>{{"0", PayUserClass::Minnow},
                                                                        {"9.99", PayUserClass::Minnow},
                                                                        {"10.00", PayUserClass::Dolphin},
                                                                        {"49.99", PayUserClass::Dolphin},
                                                                        {"50.00", PayUserClass::Whale},
                                                                        {"500.00", PayUserClass::SuperWhale}}) {
    EXPECT_EQ(PayUserClassHelper::GetPayUserClass(Euros(spent.c_str())), payer) << spent;
  }
}

TEST(PriceUtilTest, ProductsCostWhatTheirTierSays) {
  const PriceUtil::Prices prices{{.TierId = 3, .GooglePlayEur = 299, .AppleUsd = 349, .VirtualPrice = 30}};
  EXPECT_EQ(PriceUtil::ProductIdToPrice("chips_small_T3", Store::Google, prices, "EUR"), Money::FromCents(299, "EUR"));
  EXPECT_EQ(PriceUtil::ProductIdToPrice("chips_t3", Store::Apple, prices, "USD"), Money::FromCents(349, "USD"));
  EXPECT_EQ(PriceUtil::ProductIdToVirtualPrice("chips_t3", prices), 30);
  for (const char* wrong : {"chips", "chips_t", "chips_x3", "chips_t3x", "chips_t4", "t3", ""}) {
    EXPECT_THROW(PriceUtil::ProductIdToVirtualPrice(wrong, prices), base::Error) << wrong;
  }
  EXPECT_THROW(PriceUtil::ProductIdToPrice("chips_t3", Store::Google, prices, "GBP"), base::Error);
}

}  // namespace
}  // namespace shared
