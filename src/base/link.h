#pragma once

namespace base {

// A place in a ring of objects that take themselves off it when they die. A ring of one is an empty list.
class Link {
 public:
  Link() = default;
  Link(const Link&) = delete;
  Link& operator=(const Link&) = delete;
  ~Link() { Unlink(); }

  bool IsAlone() const { return after == this; }
  Link* After() const { return after; }

  void Unlink() {
    before->after = after;
    after->before = before;
    before = after = this;
  }

  // With the head of a list: puts this at the list's end.
  void LinkBefore(Link& other) {
    Unlink();
    before = other.before;
    after = &other;
    before->after = this;
    other.before = this;
  }

  // Moves all that follows `other`, the head of a list, behind this, which must be alone.
  void TakeAll(Link& other) {
    if (other.IsAlone()) return;
    before = other.before;
    after = other.after;
    before->after = this;
    after->before = this;
    other.before = other.after = &other;
  }

 private:
  Link* before = this;
  Link* after = this;
};

}  // namespace base
