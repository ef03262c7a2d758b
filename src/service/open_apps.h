#pragma once

#include <algorithm>
#include <functional>
#include <set>
#include <string>
#include <vector>

namespace service {

// An app that a player has open.
struct OpenApp {
  std::string userId;
  // Stays the same when the app connects again.
  std::string runId;
};

// All apps that are open: each is there as long as its conversation about documents.
class OpenApps {
 public:
  void Add(const OpenApp& app) { apps.push_back(&app); }
  void Remove(const OpenApp& app) {
    std::erase(apps, &app);
    if (onClosed) onClosed(app.userId);
  }

  const std::vector<const OpenApp*>& All() const { return apps; }
  // Whether the player has one of these open; without ids, whether he has any.
  bool Has(const std::string& userId, const std::set<std::string>& runIds = {}) const {
    return std::ranges::any_of(apps, [&](const OpenApp* app) {
      return app->userId == userId && (runIds.empty() || runIds.contains(app->runId));
    });
  }

  std::function<void(const std::string& userId)> onClosed;

 private:
  std::vector<const OpenApp*> apps;
};

}  // namespace service
