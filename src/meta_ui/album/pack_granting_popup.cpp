#include "meta_ui/album/pack_granting_popup.h"

#include "base/collections.h"

namespace meta_ui {

void CollectionsPackGrantingPopupPresenter::OnLoaded() {
  Animator->On("SequenceFinished", *this, [this] { Close(); });
}

void CollectionsPackGrantingPopupPresenter::OnBeforeOpen() {
  Animator->SetTrigger("Reset");
}

void CollectionsPackGrantingPopupPresenter::OnSetUiData() {
  if (!UiData) return;
  for (ItemIconImage* icon : PackIcon) icon->SetItem(UiData->StickerPackId, true);
  const auto* pack = base::FindBy(*configService->Values().StickerPacks, &shared::StickerPackDefinition::StickerPackId,
                                  UiData->StickerPackId);
  if (!pack) throw base::Error("The design has no " + UiData->StickerPackId);
  LayerComposition->SetActiveLayer("T" + std::to_string(static_cast<int>(pack->Rarity) + 1));
  Animator->SetTrigger("Start");
  audioService->PlaySfx(audioCatalog->CollectionFindPack);
}

}  // namespace meta_ui
