#include "automation/views.h"

namespace automation {
namespace {

using foundation::UiPresenter;

Predicate<UiPresenter> IsView(std::string viewName) {
  return [viewName = std::move(viewName)](UiPresenter& presenter) { return NameOf(presenter) == viewName; };
}

}  // namespace

std::string_view NameOf(const UiPresenter& presenter) {
  const foundation::UiViewDefinition* definition = presenter.GetUiViewDefinition();
  return definition ? std::string_view{definition->UiViewName} : std::string_view{};
}

base::Task<Found<UiPresenter>> WaitForView(RunTimeTester& tester, std::string query, std::string viewName,
                                           std::optional<base::Duration> maxWaitTime, Location awaitedAt) {
  co_return co_await tester.GetComponentAsync<UiPresenter>(query, IsView(viewName), maxWaitTime, awaitedAt);
}

base::Task<std::string> WaitForEither(RunTimeTester& tester, std::string query, std::string firstView,
                                      std::string secondView, Location awaitedAt) {
  const auto isOneOfThem = [firstView, secondView](UiPresenter& presenter) {
    return NameOf(presenter) == firstView || NameOf(presenter) == secondView;
  };
  const auto found = co_await tester.GetAllComponentsAsync<UiPresenter>(query, isOneOfThem, {}, awaitedAt);
  const bool hasFirst = std::ranges::any_of(found, [&](const auto& view) { return NameOf(*view) == firstView; });
  co_return hasFirst ? firstView : secondView;
}

base::Task<> WaitUntilViewIsGone(RunTimeTester& tester, std::string query, std::string viewName, Location awaitedAt) {
  const auto view = co_await WaitForView(tester, query, viewName, std::chrono::milliseconds{100}, awaitedAt);
  co_await WaitUntilComponentIsGoneAsync(tester, view.Get(), awaitedAt);
}

base::Task<> ClickInView(RunTimeTester& tester, std::string query, std::string viewName, std::string buttonName,
                         base::Duration expectedSetActiveTime, Location awaitedAt) {
  co_await ClickButton<UiPresenter>(tester, query, buttonName, IsView(viewName), expectedSetActiveTime, awaitedAt);
}

base::Task<bool> ClickOptionalInView(RunTimeTester& tester, std::string query, std::string viewName,
                                     std::string buttonName, base::Duration maxWaitTime, Location awaitedAt) {
  co_return co_await ClickOptionalButton<UiPresenter>(tester, query, buttonName, IsView(viewName), maxWaitTime,
                                                      awaitedAt);
}

}  // namespace automation
