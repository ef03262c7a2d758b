#include "games/skat/skat_ids.h"
#include "games/test_lobby.h"
#include "shell/screens/popups.h"

namespace skat {
namespace {

using interfaces::UiCanvasList;

// What players are asked during a match, over the table.
class SkatQuestionsTest : public games::LobbyTest {
 protected:
  void Ask(const SkatUiCatalog::View& view, shell::ConfirmPopupUiData data, const std::string& picture) {
    data.ConfirmAction = [this] { ++confirmed; };
    scene.GetUi().Open(view, UiCanvasList::GameplayPopups, std::move(data));
    ASSERT_TRUE(scene.WaitUntil([this] { return scene.finger.Find("ConfirmButton") != nullptr; }));
    scene.Wait(0.5);
    scene.stage.SavePicture(picture);
    scene.Click("ConfirmButton");
    scene.Wait(0.5);
  }
  SkatUiCatalog catalog;
  int confirmed = 0;
};

TEST_F(SkatQuestionsTest, ShowWhatIsAskedAndTakeTheAnswer) {
  Start({}, {});
  const auto text = [this](const char* key) { return Get<shell::L10N>().GetText(key); };
  Ask(catalog.ConfirmCoreGamePopup, {.ConfirmButtonText = "264", .CancelButtonText = text("BiddingPopup.Pass")},
      "skat_bidding");
  Ask(catalog.PickUpSkatPopup,
      {.MessageText = text("PickUpSkatPopup.Title"),
       .ConfirmButtonText = text("PickUpSkatPopup.TakeSkat"),
       .CancelButtonText = text("PickUpSkatPopup.LeaveSkat")},
      "skat_take_skat");
  Ask(catalog.ConfirmWithTextCoreGamePopup, {.MessageText = text("BiddingPopup.Message.RequestPlayOpen.ToPartner")},
      "skat_longest_question");
  Ask(catalog.ConfirmFullCoreGamePopup,
      {.HeaderText = text("GrandHandPopup.Header"), .MessageText = text("GrandHandPopup.Message")}, "skat_grand_hand");
  EXPECT_EQ(confirmed, 4);
}

}  // namespace
}  // namespace skat
