#pragma once

#include "automation/input.h"
#include "foundation/ui_presenter.h"

// Screens and popups by the names of their views, which are the same in all games.
namespace automation {

inline constexpr base::Duration OptionalWait = std::chrono::seconds{2};

std::string_view NameOf(const foundation::UiPresenter& presenter);
base::Task<Found<foundation::UiPresenter>> WaitForView(RunTimeTester& tester, std::string query, std::string viewName,
                                                       std::optional<base::Duration> maxWaitTime = {},
                                                       Location awaitedAt = Location::current());
// Returns the name of the view that is there first.
base::Task<std::string> WaitForEither(RunTimeTester& tester, std::string query, std::string firstView,
                                      std::string secondView, Location awaitedAt = Location::current());
base::Task<> WaitUntilViewIsGone(RunTimeTester& tester, std::string query, std::string viewName,
                                 Location awaitedAt = Location::current());

// Buttons are named by their place in the view, such as "Header/CloseButton".
base::Task<> ClickInView(RunTimeTester& tester, std::string query, std::string viewName, std::string buttonName,
                         base::Duration expectedSetActiveTime = {}, Location awaitedAt = Location::current());
// False when it can't be pressed in time.
base::Task<bool> ClickOptionalInView(RunTimeTester& tester, std::string query, std::string viewName,
                                     std::string buttonName, base::Duration maxWaitTime = OptionalWait,
                                     Location awaitedAt = Location::current());

}  // namespace automation
