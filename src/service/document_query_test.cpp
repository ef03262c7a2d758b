#include "service/document_query.h"

#include <gtest/gtest.h>

namespace service {

TEST(DocumentQueryTest, AChangeConcernsWhoAskedForTheDocumentOrItsCollection) {
  const std::set<std::string> changed{"Inbox/anna/Letters/1", "Inbox/anna2/Letters/2"};
  const auto concerns = [&](const char* path) { return Concerns({.Path = path}, changed); };
  EXPECT_TRUE(concerns("Inbox/anna/Letters/1"));
  EXPECT_TRUE(concerns("Inbox/anna2/Letters"));
  EXPECT_FALSE(concerns("Inbox/anna/Letters/2"));
  EXPECT_FALSE(concerns("Inbox"));
}

}  // namespace service
