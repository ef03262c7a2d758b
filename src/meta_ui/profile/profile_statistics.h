#pragma once

#include "meta_ui/profile/statistics.h"
#include "shell/texts/localization.h"

namespace meta_ui {

// The figures that a game's view lists by the names of their texts: counters of the profile, and shares of them.
//   highlights="GamesFinished WinRatio" rows="GamesFinished WinRatio ChipsWon" rule-sets="skat-kneipe skat-turnier"
class ProfileStatistics final : public PlayerProfilePopupStats {
 public:
  void FillStats(bool isOwnProfile, const shared::PublicProfile& publicProfile,
                 const shared::PublicProfile& myPublicProfile) override;
  void Configure(engine::Attributes& attributes);

 private:
  std::string GetText(const std::string& name, const shared::PublicProfile& profile) const;
  std::string GetFavoriteRuleSet(const shared::PublicProfile& profile) const;

  std::vector<std::string> highlights, rows;
  // The first one counts as the favourite when none is played more than the others.
  std::vector<std::string> ruleSets;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(ProfileStatistics, (PlayerProfilePopupStats), (), (), ())
};

}  // namespace meta_ui
