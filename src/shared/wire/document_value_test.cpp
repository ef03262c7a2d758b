#include "shared/wire/document_value.h"

#include <boost/json.hpp>
#include <gtest/gtest.h>

#include "base/json.h"

namespace shared {
namespace {

TEST(DocumentValueTest, EveryKindOfValueSurvivesTheWire) {
  const DocumentMap fields{{"Nothing", {}},
                           {"Yes", true},
                           {"Whole", 3},
                           {"Large", std::int64_t{1} << 60},
                           {"Half", 0.5},
                           {"One", 1.0},
                           {"Text", "Zwölf"},
                           {"Since", base::TimePoint{base::Duration{12345678901234567}}},
                           {"Board", DocumentLink{"Default/v1/Leagues/Permanent"}},
                           {"List", DocumentList{1, "a", DocumentMap{{"b", 2}}}},
                           {"$time", "not a time"},
                           {"Inner", DocumentMap{{"$link", "not a link"}}}};
  const std::string text = boost::json::serialize(DocumentToJson(fields));
  EXPECT_EQ(FieldsFromJson(base::ParseJson(text)), fields) << text;
}

TEST(DocumentValueTest, RefusesWhatIsNoDocument) {
  for (const char* text : {"[]", "null", "1", R"({"$time":"2026-01-01T00:00:00Z"})", R"({"a":{"$time":"today"}})"})
    EXPECT_THROW(FieldsFromJson(base::ParseJson(text)), base::JsonError) << text;
}

TEST(DocumentValueTest, MergingKeepsWhatTheChangesDoNotName) {
  DocumentMap fields{{"A", 1}, {"Map", DocumentMap{{"X", 1}, {"Y", DocumentList{1, 2}}}}};
  MergeFields(fields, {{"B", 2}, {"Map", DocumentMap{{"Y", DocumentList{3}}}}});
  EXPECT_EQ(fields, (DocumentMap{{"A", 1}, {"B", 2}, {"Map", DocumentMap{{"X", 1}, {"Y", DocumentList{3}}}}}));
  EXPECT_EQ(*FindField(fields, "Map.X"), DocumentValue(1));
  EXPECT_EQ(FindField(fields, "A.X"), nullptr);
}

}  // namespace
}  // namespace shared
