#include "shared/wire/route_template.h"

#include <gtest/gtest.h>

#include "base/error.h"
#include "shared/wire/app_engine_info.h"
#include "shared/wire/device_id_helper.h"

namespace shared {
namespace {

std::string Fill(const char* text, const RouteValue& value) {
  try {
    return RouteTemplate{text}.Draft().Populate("id", value).Create();
  } catch (const base::Error& error) {
    return error.what();
  }
}

TEST(RouteTemplateTest, FillsPlaceholdersByKeyAndKind) {
  EXPECT_EQ(Fill("Track/{id}", "Ftue"), "Track/Ftue");
  EXPECT_EQ(Fill("{id:int}/{id}/{id:int}", 42), "42/42/42");
  EXPECT_EQ(Fill("{id:bool}{id}", true), "trueTrue");
  EXPECT_EQ(Fill("{id:decimal}", Money::FromCents(-50, "EUR").AmountDecimal()), "-0.5");
  EXPECT_EQ(Fill("{id:datetime}", base::FromUnixMilliseconds(1'790'000'000'123)), "09/21/2026 14:13:20");
  EXPECT_EQ(Fill("{id:int}", "42"), "Template not fully populated ('{id:int}')");
  EXPECT_EQ(Fill("{id:long}", 42), "Template not fully populated ('{id:long}')");
  EXPECT_EQ(Fill("{Id}", "x"), "Template not fully populated ('{Id}')");
}

TEST(AccessTokenTest, ReadsTheClaims) {
  EXPECT_EQ(AccessTokenHelper::Decode("a.eyJleHAiOjE3OTB9.c"), "{\"exp\":1790}");
  EXPECT_EQ(AccessTokenHelper::Decode("a.Pj4-Pz8_.c"), ">>>???");
  EXPECT_EQ(AccessTokenHelper::Decode("a..c"), "");
  EXPECT_EQ(AccessTokenHelper::Decode("a.b"), std::nullopt);
  EXPECT_THROW(AccessTokenHelper::Decode("a.!!!!.c"), base::Error);
}

TEST(DeviceIdTest, DigestDependsOnDeviceAndSalt) {
  // The MD5 digest of "abc".
  EXPECT_EQ(DeviceIdHelper::HashDeviceId("a", "bc"), "900150983cd24fb0d6963f7d28e17f72");
}

TEST(AppEngineInfoTest, ChecksServiceNames) {
  const auto problemOf = [](const char* name) -> std::string {
    try {
      AppEngineInfo{.ServiceName = name}.Validate();
      return "";
    } catch (const base::Error& error) {
      return error.what();
    }
  };
  EXPECT_EQ(problemOf("back-office"), "");
  EXPECT_EQ(problemOf(""), "Invalid service name ''");
  EXPECT_EQ(problemOf("abcdefghijklmnopqr"), "Invalid service name 'abcdefghijklmnopqr' (max length is 17 letters)");
  EXPECT_EQ(problemOf("a-dot-b"), "Invalid service name 'a-dot-b' (it should not contain '-dot-')");
  EXPECT_EQ(problemOf("Skat"), "Invalid service name 'Skat' (service name can only contain letters and hyphens)");
  AppEngineInfo{.DefaultService = true}.Validate();
}

}  // namespace
}  // namespace shared
