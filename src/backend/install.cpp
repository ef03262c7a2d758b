#include "backend/install.h"

#include "backend/appengine/backend_service.h"
#include "backend/appengine/tracking_service.h"
#include "backend/config/config_service.h"
#include "backend/config/feature_flags_service.h"
#include "backend/config/user_prefs_service.h"
#include "backend/functions/inbox_functions.h"
#include "backend/functions/leagues_functions.h"
#include "backend/functions/meta_game_functions.h"
#include "backend/functions/missions_functions.h"
#include "backend/functions/sticker_collection_functions.h"
#include "backend/functions/ticket_functions.h"
#include "backend/functions/tournaments_functions.h"
#include "backend/integrations/facebook_service.h"
#include "backend/integrations/notification_service.h"
#include "platform/documents/document_client.h"
#include "platform/haptics.h"
#include "platform/social/local_social.h"

namespace backend {
namespace {

void InstallPlatform(base::Container& container, const BackendPlaces& places) {
  const std::string address = shared::GameAddress(places.Service, shared::ShortIdOf(places.GameId));
  container.Single<platform::LocalDeviceIdentity, platform::IDeviceIdentity>(places.PlayerFolder);
  container.Single<platform::LocalDeviceInfo, platform::IDeviceInfo>();
  container.Single<platform::LocalPreferences, platform::ILocalPreferences>(places.PlayerFolder /
                                                                            BackendPlaces::PreferencesFile);
  container.Single<platform::LocalAnalytics, platform::IAnalytics>();
  container.Single<platform::LocalHaptics, platform::IHaptics>();
  container.Single<platform::LocalPlayGames, platform::IPlayGames>(places.OutsideAccounts);
  container.Single<platform::LocalFacebookSdk, platform::IFacebookSdk>(places.OutsideAccounts);
  container.Single<platform::LocalNotificationCenter, platform::INotificationCenter>();
  container.Single<platform::SignInClient, platform::ISignInClient>(
      address, places.PlayerFolder / ("session_" + places.Project.ProjectId + ".json"));
  container.Single<platform::SecondSignIn, platform::ISecondSignIn>(address);
  container.Single<platform::DocumentClient, platform::IDocumentClient>(address);
}

std::string RouteTemplateOf(const BackendPlaces& places) {
  if (!places.Project.AppEngineRouteTemplate.empty()) return places.Project.AppEngineRouteTemplate;
  return shared::BackendRouteTemplate(places.Service, shared::ShortIdOf(places.GameId));
}

}  // namespace

void InstallFunctions(base::Container& container) {
  container.Single<MetaGameFunctions>();
  container.Single<TicketFunctions>();
  container.Single<InboxFunctions>();
  container.Single<TournamentsFunctions>();
  container.Single<LeaguesFunctions>();
  container.Single<MissionsFunctions>();
  container.Single<StickerCollectionFunctions>();
}

void InstallBackend(base::Container& container, const BackendPlaces& places,
                    const interfaces::BuildTimeSettings& settings) {
  InstallPlatform(container, places);
  container.Single<FirebaseSettings>(FirebaseSettings{places.Project.ProjectId, RouteTemplateOf(places),
                                                      ChooseRootDocumentPath(settings), places.Service.GuestSalt});
  container.Single<BackendSettings>(places.GameId);
  InstallFacebook(container, settings);
  container.Single<NotificationService, INotificationService>();
  container.Single<IdTokenCache>();
  container.Single<FirebaseService, IFirebaseService>();
  container.Single<ClientIdentity>();
  container.Single<BackendVersionAffinityService>();
  container.Single<BackendService, IBackendService>();
  container.Single<ConfigService>(shared::DesignFolder(places.DesignFolder, places.GameId));
  container.Single<FeatureFlagsService, IFeatureFlagsService>();
  container.Single<UserPrefsService, interfaces::IUserPrefsService>();
  container.Single<Tracker, ITracker>();
  InstallFunctions(container);
}

}  // namespace backend
