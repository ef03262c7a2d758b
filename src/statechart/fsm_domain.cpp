#include "statechart/fsm_domain.h"

namespace statechart {

class FsmDomain::Guid final : public IFsmGuid {
 public:
  Guid(FsmDomain& guidDomain, Key guidKey) : domain(guidDomain), key(std::move(guidKey)) {}
  const std::string& GetId() const override { return key.second; }

  void Dispose() override {
    const std::lock_guard guard{domain.lock};
    const auto own = domain.guids.find(key);
    if (own == domain.guids.end() || own->second.get() != this) return;
    domain.retired.push_back(std::move(own->second));
    domain.guids.erase(own);
    if (event) event->Dispose();
  }

  FsmDomain& domain;
  Key key;
  IFsmEvent* event = nullptr;
};

FsmDomain::FsmDomain() = default;

FsmDomain::~FsmDomain() {
  Dispose();
}

std::shared_ptr<IFsm> FsmDomain::CreateFsm(const FsmCreateDelegate& create, IFsmCoroutineRunner* runner) {
  const std::lock_guard guard{lock};
  auto chart = std::make_shared<Chart>(*this, runner);
  chart->Build(create);
  std::erase_if(charts, [](const auto& known) { return known.use_count() == 1 && !known->IsWorking(); });
  charts.push_back(chart);
  return {chart.get(), [chart](IFsm*) { chart->Dispose(); }};
}

IFsmEvent& FsmDomain::CreateEvent(std::string name) {
  const std::lock_guard guard{lock};
  return *events.emplace_back(std::make_shared<FsmEvent>(std::move(name)));
}

IFsmEvent& FsmDomain::CreateEvent(IFsmGuid& guid, std::string name) {
  const std::lock_guard guard{lock};
  auto& own = dynamic_cast<Guid&>(guid);
  if (!own.event) own.event = &CreateEvent(std::move(name));
  return *own.event;
}

IFsmGuid& FsmDomain::CreateGuid(const std::string& uniqueName, const void* scope) {
  const std::lock_guard guard{lock};
  if (uniqueName.empty()) throw FsmError("An event id needs a name");
  auto& guid = guids[{scope, uniqueName}];
  if (!guid) guid = std::make_unique<Guid>(*this, Key{scope, uniqueName});
  return *guid;
}

void FsmDomain::Dispose() {
  for (const auto& chart : std::exchange(charts, {})) chart->Dispose();
  for (const auto& event : events) event->Dispose();
}

}  // namespace statechart
