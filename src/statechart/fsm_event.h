#pragma once

#include <memory>
#include <string>
#include <vector>

#include "statechart/fsm.h"

namespace statechart {

class Chart;
class Vertex;

// A chart that has transitions on an event, and the vertices that they leave from, the last added first.
struct EventUser {
  Chart* chart = nullptr;
  std::vector<Vertex*> takers;
};

class FsmEvent;

// An event on its way through one chart.
struct EventInFlight {
  FsmEvent* event = nullptr;
  const EventUser* user = nullptr;
  // Owns a copy with data, but not an event of the domain, to save the reference counting.
  std::shared_ptr<const IFsmActiveEvent> active;
};

// An event of a domain, or a copy of one that carries data.
class FsmEvent final : public IFsmEvent, public IFsmActiveEvent, public std::enable_shared_from_this<FsmEvent> {
 public:
  explicit FsmEvent(std::string eventName);
  FsmEvent(std::shared_ptr<FsmEvent> original, std::any eventData, DataText eventText);

  std::string ToString() const override;
  int GetId() const override { return id; }
  void Trigger() override;
  std::shared_ptr<IFsmEvent> CopyWith(std::any newData, DataText newText) override;
  void Dispose() override;

  void AddUser(EventUser& user);
  void RemoveUser(EventUser& user);

  // How often charts have deferred it, over its whole life.
  int deferralCount = 0;

 private:
  const std::any* GetData() const override { return &data; }

  int id;
  std::string name;
  std::any data;
  DataText dataText = nullptr;
  std::shared_ptr<FsmEvent> root;
  std::vector<EventUser*> users;
  bool disposed = false;
};

}  // namespace statechart
