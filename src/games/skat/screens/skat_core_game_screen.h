#pragma once

#include "games/skat/screens/skat_table.h"
#include "games/skat/table/skat_action_buttons.h"
#include "match/screen/core_game_screen.h"

namespace skat {

// The screen of a match of Skat.
class SkatCoreGameScreenPresenter final : public match::CoreGameScreenPresenter {
  void OnBeforeOpen() override;
  void OnClosed() override { GameContainer->Stop(); }

  void ResetTable() override;
  match::TableLook GetTableLook(const shared::TicketData& ticketData) const override;
  std::string GetWood(const shared::TicketData& ticketData) const override;
  std::string GetDecoration(const shared::TicketData& ticketData) const override;
  void OnModelUpdated(const SkatLocalModel& model);

  engine::Child<SkatCoreGameContainer> GameContainer;
  engine::Child<skat::SkatActionButtonsContainer> SkatActionButtonsContainer;
  BOOST_DESCRIBE_CLASS(SkatCoreGameScreenPresenter, (match::CoreGameScreenPresenter), (), (),
                       (GameContainer, SkatActionButtonsContainer))
};

}  // namespace skat
