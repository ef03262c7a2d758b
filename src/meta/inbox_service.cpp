#include "meta/inbox_service.h"

#include <algorithm>

#include "base/log.h"
#include "shell/conditions/intercom_conditions.h"

namespace meta {

using shared::SystemInboxMessage;
using Change = platform::DocumentChange;

void InboxService::Initialize() {
  messageBus->Subscribe<interfaces::LocalizationMessages::LanguageChanged>(*this, [this](const auto&) { Translate(); });
}

base::Task<> InboxService::StartService() {
  const std::string path = shared::InboxConstants::GetSystemMessagesCollectionPath(firebaseSettings->RootDocumentPath,
                                                                                   firebaseService->GetCurrentUserId());
  const auto newest = firebaseService->Firestore().Collection(path).OrderByDescending("Time").Limit(MaxMessages);
  co_await listener.StartListenAsync(
      newest, [this](const auto& snapshot) { OnSnapshot(snapshot); }, "SystemMessagesSnapshot");
}

void InboxService::OnSnapshot(const platform::QuerySnapshot& snapshot) {
  for (const Change& change : snapshot.Changes) {
    // The start of the app waits for the first snapshot: one letter that can't be read must not lock the player out.
    try {
      Apply(change);
    } catch (const base::Error& error) {
      base::LogError("The letter {} can't be read: {}", change.Document.Id(), error.what());
    }
  }
  messageBus->PublishOnMainThread(interfaces::InboxMessages::Updated{});
}

void InboxService::Apply(const Change& change) {
  const std::string id = change.Document.Id();
  if (change.ChangeType == Change::Type::Removed) {
    letters.erase(id);
    return;
  }
  auto letter = std::make_shared<SystemInboxMessage>(change.Document.ConvertTo<SystemInboxMessage>().value());
  letter->DocumentId = id;
  ChooseLanguage(*letter);
  if (IsForThisApp(*letter)) letters[id] = std::move(letter);
}

void InboxService::ChooseLanguage(SystemInboxMessage& letter) const {
  if (letter.Descriptor.empty()) return;
  const auto find = [&](const std::optional<std::string>& language) {
    return std::find_if(letter.Descriptor.begin(), letter.Descriptor.end(),
                        [&](const auto& version) { return version.Language == language; });
  };
  const auto language = localizationService->CurrentLanguage();
  auto version = letter.Descriptor.end();
  if (language && *language != interfaces::SystemLanguage::Unknown) version = find(base::NameOf(*language));
  if (version == letter.Descriptor.end()) version = find(std::nullopt);
  if (version == letter.Descriptor.end()) version = letter.Descriptor.begin();
  letter.TitleKey = version->Title;
  letter.MessageKey = version->Message;
  letter.DeepLinkKey = version->DeepLink;
  letter.Deeplink = version->DeeplinkId;
}

// Replaces the letters with translated copies: a view keeps the one that it shows.
void InboxService::Translate() {
  for (auto& [id, letter] : letters) {
    letter = std::make_shared<SystemInboxMessage>(*letter);
    ChooseLanguage(*letter);
  }
  messageBus->PublishOnMainThread(interfaces::InboxMessages::Updated{});
}

bool InboxService::IsForThisApp(const SystemInboxMessage& letter) const {
  using Condition = shared::CompiledCondition<shell::IntercomContext>;
  shell::IntercomContext context;
  context.FeatureFlagsService = &*featureFlagsService;
  return std::all_of(letter.Conditions.begin(), letter.Conditions.end(), [&](const shared::Condition& condition) {
    return Condition{shell::IntercomConditionValueRegistry::Registry(), condition}.Evaluate(context);
  });
}

std::vector<InboxService::Letter> InboxService::GetMessages() const {
  std::vector<Letter> all;
  for (const auto& [id, letter] : letters) all.push_back(letter);
  return all;
}

int InboxService::GetUnreadMessageCount() const {
  return static_cast<int>(
      std::count_if(letters.begin(), letters.end(), [](const auto& entry) { return !entry.second->IsRead; }));
}

}  // namespace meta
