#pragma once

#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <utility>
#include <vector>

#include "statechart/chart.h"
#include "statechart/fsm.h"

namespace statechart {

class FsmDomain final : public IFsmDomain {
 public:
  FsmDomain();
  ~FsmDomain() override;

  std::shared_ptr<IFsm> CreateFsm(const FsmCreateDelegate& create, IFsmCoroutineRunner* runner = nullptr) override;
  IFsmEvent& CreateEvent(std::string name = {}) override;
  IFsmEvent& CreateEvent(IFsmGuid& guid, std::string name = {}) override;
  IFsmGuid& CreateGuid(const std::string& uniqueName, const void* scope = nullptr) override;

  void Dispose();

 private:
  class Guid;
  using Key = std::pair<const void*, std::string>;

  // Building a chart may create events, ids and further charts.
  std::recursive_mutex lock;
  // A chart stays here for a while after its owner let it go: it may be at work right then.
  std::vector<std::shared_ptr<Chart>> charts;
  std::vector<std::shared_ptr<FsmEvent>> events;
  std::map<Key, std::unique_ptr<Guid>> guids;
  std::vector<std::unique_ptr<Guid>> retired;
};

}  // namespace statechart
