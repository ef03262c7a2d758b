#include "games/romme/table/romme_card_view.h"

#include "engine/motion/node_tweens.h"

namespace romme {

using engine::Ease;

void CardMeldHighlight::SetMeldIndex(int index) {
  if (index == meldIndex) return;
  meldIndex = index;
  for (std::size_t place = 0; place < Highlight.size(); ++place) {
    Highlight[place].SetActive(static_cast<int>(place) == meldIndex);
  }
}

void RommeLastCardEffectView::ShowEffect() {
  if (effect) return;
  effect = viewLoader->Build("romme/table/LastCardEffect", GetNode()).Get<engine::Animator>();
}

void RommeLastCardEffectView::End(const char* trigger) {
  if (!effect) return;
  effect->SetTrigger(trigger);
  effect->OnEnter("Gone", *effect, [node = &effect->GetNode()] { node->Destroy(); });
  // While the table catches up with the match, one glow may follow another at once.
  if (fadingEffect) fadingEffect->GetNode().Destroy();
  fadingEffect = std::exchange(effect, {});
}

// A fading glow would start anew when the card is switched on again, and then never end.
void RommeLastCardEffectView::OnDisabled() {
  if (fadingEffect) fadingEffect->GetNode().Destroy();
}

void RommeCardView::Reset() {
  PileCardView::Reset();
  ShowErrorHighlight(false);
  ShowUpdateHighlight(false, true);
  SetMeldIndex(CardMeldHighlight::None);
  LastCardEffectView->CancelEffect();
}

void RommeCardView::ShowErrorHighlight(bool show, bool intensify) {
  constexpr float Height = 140;
  errorSequence.Complete();
  HighlightError->SetActive(show);
  if (!show || !intensify) return;
  engine::Sequence jump(*this);
  jump.Append(engine::MoveYTo(*CardWrapper, Height, 0.3f).SetEase(Ease::OutExpo))
      .AppendInterval(0.1f)
      .Append(engine::MoveYTo(*CardWrapper, 0, 0.6f).SetEase(Ease::OutBounce))
      // The player may have chosen it meanwhile.
      .Append([this] { CardWrapper->SetLocalPosition({0, GetElevation()}); });
  errorSequence = jump;
}

void RommeCardView::ShowUpdateHighlight(bool show, bool instant) {
  constexpr float FadeTime = 1;
  engine::Node& highlight = HighlightUpdate->GetNode();
  if (show && highlight.IsActive()) return;
  if (!show && !instant) {
    // A fade that is under way goes on.
    if (!highlight.IsActive() || highlightUpdateTween.IsActive()) return;
    highlightUpdateTween =
        engine::FadeTo(*HighlightUpdate, 0, FadeTime).OnComplete([&highlight] { highlight.SetActive(false); });
    return;
  }
  highlightUpdateTween.Kill();
  HighlightUpdate->Alpha = 1;
  highlight.SetActive(show);
}

void RommeCardView::ShowLastCardEffect(bool show, bool finishImmediate) {
  if (show) {
    LastCardEffectView->ShowEffect();
  } else if (finishImmediate) {
    LastCardEffectView->CancelEffect();
  } else {
    LastCardEffectView->FinishEffect();
  }
}

}  // namespace romme
