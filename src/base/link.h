#pragma once

namespace base {

// A node of an intrusive circular list, which it leaves when destroyed. A head alone in its ring is an empty list.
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

  // If `other` is the head of a list, this becomes the list's last element.
  void LinkBefore(Link& other) {
    Unlink();
    before = other.before;
    after = &other;
    before->after = this;
    other.before = this;
  }

  // Takes all elements of the list with the head `other`. This must be the head of an empty list.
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
