#pragma once

#include <memory>
#include <string>
#include <vector>

#include "statechart/fsm.h"

namespace statechart {

class Chart;

// An event of a domain, or a copy of one that carries data.
class FsmEvent final : public IFsmEvent, public IFsmActiveEvent, public std::enable_shared_from_this<FsmEvent> {
 public:
  explicit FsmEvent(std::string eventName);
  FsmEvent(std::shared_ptr<FsmEvent> original, std::any eventData, std::string dataSuffix);

  std::string ToString() const override;
  int GetId() const override { return id; }
  void Trigger() override;
  std::shared_ptr<IFsmEvent> CopyWith(std::any newData, std::string newSuffix) override;
  void Dispose() override;

  void AddUser(Chart& chart);
  void RemoveUser(Chart& chart);

  // How often charts have put it off, over its whole life.
  int deferralCount = 0;

 private:
  const std::any* GetData() const override { return &data; }

  int id;
  std::string name;
  std::string suffix;
  std::any data;
  std::shared_ptr<FsmEvent> root;
  std::vector<std::weak_ptr<Chart>> users;
  bool disposed = false;
};

}  // namespace statechart
