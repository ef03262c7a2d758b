#include "shell/conditions/intercom_conditions.h"

#include "shared/conditions/intercom.h"

namespace shell {
namespace {

using Value = shared::ConditionValue<IntercomContext>;

Value FlagValue(const char* flagId) {
  return {shared::ValueKind::Boolean, [flagId](const IntercomContext& context) {
            return shared::ValueContent{context.FeatureFlagsService->IsOn(flagId)};
          }};
}

}  // namespace

const shared::ValueRegistry<IntercomContext>& IntercomConditionValueRegistry::Registry() {
  using Key = shared::IntercomCondition::Key;
  using Flags = backend::BaseFeatureFlags;
  static const shared::ValueRegistry<IntercomContext> registry{
      {{Key::FeatureFlagTournaments, FlagValue(Flags::TournamentsEnabled)},
       {Key::FeatureFlagVipSystem, FlagValue(Flags::VipSystemEnabled)},
       {Key::FeatureFlagStickerCollection, FlagValue(Flags::StickerCollectionEnabled)},
       {Key::FeatureFlagClubs, FlagValue(Flags::ClubsEnabled)}}};
  return registry;
}

}  // namespace shell
