#include "match/connection/cost_of_leaving.h"

#include "match/test_lobby.h"

namespace match {
namespace {

using shared::Ticket;
using shared::TournamentsConstants;

class CostOfLeavingTest : public LobbyTest {
 protected:
  void JoinTournament() {
    Start({.Level = 20}, {});
    const auto started = Get<interfaces::ITournamentsService>().StartService();
    const std::string progresses = TournamentsConstants::GetParticipantProgressCollectionPath(Root, User);
    backend.documents.contents[progresses + "/cup"] =
        shared::ToDocument(shared::TournamentProgress{.DefinitionId = "weekly_list", .HasJoined = true});
    backend.documents.DeliverCollection(progresses);
    backend.documents.DeliverCollection(TournamentsConstants::GetScheduledTournamentsCollectionPath(Root));
    ASSERT_TRUE(scene.WaitUntil([&] { return started.IsDone(); }));
  }
  static Ticket TicketFor(const char* group, std::vector<shared::Item> price, const char* tournament = nullptr) {
    Ticket ticket{.TicketData = {.TableGroupId = group}, .TicketPrice = std::move(price)};
    if (tournament) ticket.TicketData.Data[shared::TicketDataConstants::TournamentIdKey] = tournament;
    return ticket;
  }
};

TEST_F(CostOfLeavingTest, EveryTableNamesWhatIsLostThere) {
  JoinTournament();
  struct Case {
    Ticket ticket;
    // Which of "Einsatz", "Gewinn" and "300 Punkte" the text has to mention.
    std::string lost;
  };
  const std::vector<shared::Item> chips{{"item_sc", 300}};
  const std::vector<Case> cases{{TicketFor("FixedEntryKneipenSkat", chips), "Einsatz "},
                                {TicketFor("FixedEntryKneipenSkat", {{"table_ticket", 1}}), "Einsatz "},
                                {TicketFor("CentSkat", chips), "Einsatz Gewinn "},
                                {TicketFor("Tutorial", {}), ""},
                                {TicketFor("ListTournament", {}, "cup"), "300 Punkte "},
                                {TicketFor("ListTournament", {}, "long ago"), ""}};
  for (const char* key : {"CoreGameInactivePopup.Message", "CoreGameKickedOutPopup.Message", "LeaveTablePopup.Copy",
                          "MissedMatchPopup.CopyTooLate", "RejoinGamePopup.Copy"}) {
    for (const auto& [ticket, lost] : cases) {
      const std::string text = Get<CostOfLeaving>().Describe(key, ticket);
      std::string named;
      for (const std::string word : {"Einsatz", "Gewinn", "300 Punkte"})
        if (text.find(word) != std::string::npos) named += word + " ";
      EXPECT_EQ(named, lost) << text;
      EXPECT_EQ(text.find("Popup"), std::string::npos) << text;
    }
  }
}

}  // namespace
}  // namespace match
