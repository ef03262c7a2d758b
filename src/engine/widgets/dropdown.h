#pragma once

#include <string>
#include <vector>

#include "engine/views/parts.h"
#include "engine/widgets/button.h"
#include "engine/widgets/text.h"

namespace engine {

// A choice among texts: a click opens the node "List", whose buttons "Option1", "Option2" ... stand for the options.
class Dropdown final : public Button {
 public:
  base::Event<int> ValueChanged;

  void SetOptions(std::vector<std::string> texts);
  int GetValue() const { return value; }
  void SetValue(int newValue);
  void Click() override;

 private:
  void OnFirstFrame() override;

  Child<Text> Caption;
  Child<Node> List;
  Children<Button> Option;
  std::vector<std::string> options;
  int value = 0;
  BOOST_DESCRIBE_CLASS(Dropdown, (), (), (), (Caption, List, Option))
};

}  // namespace engine
