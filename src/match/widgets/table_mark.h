#pragma once

#include "base/task.h"
#include "engine/motion/animator.h"
#include "engine/views/parts.h"

namespace match {

// A sign that pops up on the table and disappears again.
class TableMark : public engine::Component {
 public:
  void Show();
  // Shows the sign for this time. Another call starts the time again.
  void ShowFor(double seconds);
  void Hide();

 private:
  engine::Child<engine::Animator> Animator;
  base::Routine hiding;
  BOOST_DESCRIBE_CLASS(TableMark, (), (), (), (Animator))
};

}  // namespace match
