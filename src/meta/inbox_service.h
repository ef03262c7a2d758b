#pragma once

#include <map>

#include "backend/config/feature_flags_service.h"
#include "backend/firebase/firebase_settings.h"
#include "backend/firebase/listeners.h"
#include "interfaces/inbox.h"
#include "interfaces/localization.h"

namespace meta {

// Follows the player's newest letters and keeps those that are meant for this app, in his language.
class InboxService final : public interfaces::IInboxService, public base::Owner {
 public:
  void Initialize();
  void Dispose() { listener.StopListen(); }

  base::Task<> StartService() override;
  std::vector<Letter> GetMessages() const override;
  int GetMessageCount() const override { return static_cast<int>(letters.size()); }
  int GetMaxMessageCount() const override { return MaxMessages; }
  int GetUnreadMessageCount() const override;

 private:
  static constexpr int MaxMessages = 20;

  void OnSnapshot(const platform::QuerySnapshot& snapshot);
  void Apply(const platform::DocumentChange& change);
  void ChooseLanguage(shared::SystemInboxMessage& letter) const;
  void Translate();
  bool IsForThisApp(const shared::SystemInboxMessage& letter) const;

  std::map<std::string, Letter> letters;
  backend::QueryListener listener;
  base::Inject<backend::IFirebaseService> firebaseService;
  base::Inject<backend::FirebaseSettings> firebaseSettings;
  base::Inject<backend::IFeatureFlagsService> featureFlagsService;
  base::Inject<interfaces::ILocalizationService> localizationService;
  base::Inject<foundation::IMessageBus> messageBus;
};

}  // namespace meta
