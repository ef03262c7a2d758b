#include "shell/widgets/celebration.h"

#include <array>

#include "engine/motion/node_tweens.h"
#include "engine/nodes/layout.h"
#include "engine/views/attributes.h"
#include "engine/widgets/image.h"

namespace shell {
namespace {

constexpr std::array<engine::Color, 5> PaperColors{{{0xFF, 0xF7, 0xE6, 255},
                                                    {0xFF, 0xE4, 0x9A, 255},
                                                    {0xFF, 0xC1, 0x3B, 255},
                                                    {0xDF, 0x4A, 0x34, 255},
                                                    {0x8F, 0xE0, 0xD2, 255}}};

}  // namespace

void Confetti::OnEnabled() {
  for (int piece = 0; piece < Pieces; ++piece) Drop();
}

void Confetti::OnDisabled() {
  GetNode().DestroyChildren();
}

void Confetti::Drop() {
  const engine::Rect sky = GetNode().GetRect();
  engine::Node& piece = GetNode().AddChild("Piece");
  const float height = RandomBetween(16, 48);
  piece.SetSize({height * 0.7f, height});
  piece.SetRotation(RandomBetween(-60, 60));
  // Above the screen; the last ones still fall when the first have landed.
  piece.SetLocalPosition({RandomBetween(sky.x, sky.Right()), sky.Top() + height + RandomBetween(0, sky.height * 0.7f)});
  auto& image = piece.Add<engine::Image>();
  image.SetSprite("kit/pulse");
  image.SetColor(PaperColors[static_cast<std::size_t>(random.Next(PaperColors.size()))]);

  const float seconds = RandomBetween(3.5f, 6);
  const engine::Vec2 landing{piece.GetLocalPosition().x + RandomBetween(-120, 120), sky.y - height};
  engine::RotateBy(piece, RandomBetween(-300, 300), seconds).SetEase(engine::Ease::Linear);
  engine::MoveTo(piece, landing, seconds).SetEase(engine::Ease::Linear).OnComplete([&piece] { piece.Destroy(); });
}

void AppearInTurn::Configure(engine::Attributes& attributes) {
  delay = attributes.Number("delay", delay);
  step = attributes.Number("step", step);
}

void AppearInTurn::OnEnabled() {
  engine::GroupOf(GetNode()).Alpha = 0;
  engine::Sequence wait{*this};
  wait.AppendInterval(delay).Append([this] { Appear(); });
}

void AppearInTurn::OnDisabled() {
  engine::KillTweens(*this);
  LetLayoutWork(true);
}

// The layout places the children at their full size, and is off while they grow.
void AppearInTurn::Appear() {
  engine::GroupOf(GetNode()).Alpha = 1;
  if (auto* layout = GetNode().Get<engine::LayoutGroup>()) layout->Arrange();
  LetLayoutWork(false);
  float wait = 0;
  for (const auto& child : GetNode().GetChildren()) {
    if (child->IsDestroyed()) continue;
    child->SetScale(0);
    engine::ScaleTo(*child, 1, PopTime).SetDelay(wait).SetEase(engine::Ease::OutBack);
    wait += step;
  }
  engine::Sequence growth{*this};
  growth.AppendInterval(wait + PopTime).Append([this] { LetLayoutWork(true); });
}

void AppearInTurn::LetLayoutWork(bool works) {
  if (auto* layout = GetNode().Get<engine::LayoutGroup>()) layout->SetEnabled(works);
}

}  // namespace shell
