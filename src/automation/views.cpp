#include "automation/views.h"

namespace automation {
namespace {

using foundation::UiPresenter;

Predicate<UiPresenter> IsView(std::string viewName) {
  return [viewName = std::move(viewName)](UiPresenter& presenter) {
    const foundation::UiViewDefinition* definition = presenter.GetUiViewDefinition();
    return definition && definition->UiViewName == viewName;
  };
}

}  // namespace

base::Task<Found<UiPresenter>> WaitForView(RunTimeTester& tester, std::string query, std::string viewName,
                                           std::optional<base::Duration> maxWaitTime, Location awaitedAt) {
  co_return co_await tester.GetComponentAsync<UiPresenter>(query, IsView(viewName), maxWaitTime, awaitedAt);
}

base::Task<> WaitUntilViewIsGone(RunTimeTester& tester, std::string query, std::string viewName) {
  const auto view = co_await WaitForView(tester, query, viewName, std::chrono::milliseconds{100});
  co_await WaitUntilComponentIsGoneAsync(tester, view.Get());
}

base::Task<> ClickInView(RunTimeTester& tester, std::string query, std::string viewName, std::string buttonName,
                         base::Duration expectedSetActiveTime, Location awaitedAt) {
  co_await ClickButton<UiPresenter>(tester, query, buttonName, IsView(viewName), expectedSetActiveTime, awaitedAt);
}

base::Task<bool> ClickOptionalInView(RunTimeTester& tester, std::string query, std::string viewName,
                                     std::string buttonName, base::Duration maxWaitTime) {
  co_return co_await ClickOptionalButton<UiPresenter>(tester, query, buttonName, IsView(viewName), maxWaitTime);
}

}  // namespace automation
