#include "foundation/install.h"

#include "foundation/coroutine_provider.h"
#include "foundation/fsm_factory.h"
#include "foundation/main_thread_dispatcher.h"
#include "foundation/message_bus.h"
#include "foundation/ui_system.h"
#include "foundation/view_loader.h"
#include "statechart/fsm_domain.h"

namespace foundation {

void InstallFoundation(base::Container& container) {
  container.Single<MainThreadDispatcher, IMainThreadDispatcher>();
  container.Single<MessageBus, IMessageBus>();
  container.Single<CoroutineProvider, ICoroutineProvider, statechart::IFsmCoroutineRunner>();
  container.Single<FileViews, IViewLoader>();
  container.Single<UiSystem, IUiSystem>();
  container.Single<statechart::FsmDomain, statechart::IFsmDomain>();
  container.Single<FsmFactory, IFsmFactory>();
}

}  // namespace foundation
