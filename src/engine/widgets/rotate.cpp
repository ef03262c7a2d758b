#include "engine/widgets/rotate.h"

#include "engine/stage.h"
#include "engine/views/attributes.h"

namespace engine {

void Rotate::Configure(Attributes& attributes) {
  RotationSpeed = attributes.Number("speed", RotationSpeed);
}

void Rotate::OnUpdate() {
  GetNode().SetRotation(GetNode().GetRotation() - RotationSpeed * GetStage().GetClock().DeltaTime());
}

}  // namespace engine
