#include "match/widgets/table_mark.h"

namespace match {

void TableMark::Show() {
  hiding.Stop();
  Animator->SetBool("Show", true);
}

void TableMark::ShowFor(double seconds) {
  Show();
  hiding = base::CallAfter(*this, seconds, [this] { Hide(); });
}

void TableMark::Hide() {
  hiding.Stop();
  Animator->SetBool("Show", false);
}

}  // namespace match
