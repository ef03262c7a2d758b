#pragma once

#include "backend/config/feature_flags_service.h"
#include "backend/firebase/firebase_service.h"
#include "backend/functions/meta_game_functions.h"
#include "foundation/ui_system.h"
#include "interfaces/account_linking.h"
#include "interfaces/app_service.h"
#include "interfaces/interaction_block_service.h"
#include "interfaces/inventory.h"
#include "interfaces/player_profile.h"
#include "shell/texts/localization.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta {

// Links the player's account to an outside one. If the outside one already opens another account, he chooses which of
// the two to keep. If a step fails, both can still be opened as before.
class AccountLinkingService final : public interfaces::IAccountLinkingService, public base::Owner {
 public:
  bool OffersFacebook() const override;
  bool OffersAccounts() const override;
  void LinkGooglePlay() override;
  void LinkApple() override;
  void LinkFacebook() override;
  void LinkGuestAccountToEmailAndPassword(const std::string&, const std::string&) override {}

 private:
  using Credential = platform::AuthCredential;
  // Asks the player for his outside account. Fails when he declines. A credential is good for one use.
  using CredentialSource = base::Task<Credential> (AccountLinkingService::*)();
  enum class LinkStatus { Success, Failure, CredentialAlreadyLinked };

  base::Task<Credential> AskGooglePlay();
  base::Task<Credential> AskFacebook();

  base::Task<> Link(CredentialSource source);
  base::Task<LinkStatus> TryToLink(CredentialSource source);
  // Signs in to the account that the credential opens, on the second client. False when that fails.
  base::Task<bool> EnterOtherAccount(CredentialSource source);
  base::Task<> ChooseAccount(CredentialSource source);
  base::Task<> KeepCurrentAccount(CredentialSource source);
  base::Task<bool> MoveProvider(CredentialSource source);
  base::Task<> GiveBack(CredentialSource source);
  base::Task<> SignInAgain(CredentialSource source);
  base::Task<> KeepOtherAccount(CredentialSource source);
  base::Task<> FinishLinking(std::string providerId);
  void Tell(const char* textKey) const;

  static constexpr const char* Trigger = "manual";

  base::Inject<platform::ISignInClient> signIn;
  base::Inject<platform::ISecondSignIn> secondSignIn;
  base::Inject<platform::IPlayGames> playGames;
  base::Inject<backend::IFirebaseService> firebaseService;
  base::Inject<backend::IFacebookService> facebookService;
  base::Inject<backend::FacebookIntegrationSettings> facebookSettings;
  base::Inject<backend::IFeatureFlagsService> featureFlagsService;
  base::Inject<backend::MetaGameFunctions> metaGameFunctions;
  base::Inject<interfaces::BuildTimeSettings> buildTimeSettings;
  base::Inject<interfaces::IInteractionBlockService> interactionBlockService;
  base::Inject<interfaces::IAppService> appService;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<interfaces::IInventoryService> inventoryService;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<shell::L10N> l10n;
};

}  // namespace meta
