/*
 * Copies a piece from a package, fills its slots with card models and removes it when its time is
 * up. Open() makes the copy and hands the cards to Setup(), and frame() then counts down to
 * Close(). Close() and destroyed() both lead to CallEnd(), which empties the callback as it takes
 * it.
 */
#include "ui/display/artwork/CardAnimate.h"

#include <algorithm>
#include <utility>

#include "core/files/FileManager.h"
#include "engine/loop/Time.h"
#include "engine/models/MeshRenderer.h"
#include "engine/objects/Layers.h"
#include "engine/packages/TemplateAsset.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Surroundings.h"
#include "masterdata/cards/CardData.h"

REGISTER_COMPONENT(CardAnimate);

CardAnimate* CardAnimate::Open(std::string_view bundle, std::string_view asset,
                               const std::vector<int>& cards, Action endCB) {
  const auto piece = FileManager::LoadPrefab(bundle, asset);
  if (!piece) return nullptr;
  Object& copy = Object::Copy(piece->Original());
  auto* reveal = copy.Get<CardAnimate>();
  // A piece without this component is destroyed again, and the caller gets null.
  reveal ? reveal->Setup(cards, std::move(endCB)) : copy.Destroy();
  return reveal;
}

void CardAnimate::Setup(const std::vector<int>& ids, Action endCB) {
  endCB_ = std::move(endCB);
  MeshRenderer::SetAmbientLight({1, 1, 1, 1});
  // Slots and ids are paired by position. With 3 slots and 5 ids the last two ids are not shown.
  for (size_t i = 0; i < std::min(cards.size(), ids.size()); ++i) {
    if (!cards[i] || ids[i] < 1) continue;
    const auto info = CardData::GetInstance().GetDataInfo(ids[i]);
    const auto model = info ? info->Get3DModel() : nullptr;
    if (!model) continue;
    Object& copy = Object::Copy(model->Original(), {.parent = cards[i].Get(), .resetPlace = true});
    // The model takes the slot's layer, so that the camera that draws the slot draws the model
    // too.
    SetLayerOfAll(copy, cards[i]->Layer());
    // The search starts at the copy, which already hangs below its slot, so a panel above the slot
    // counts.
    const Panel* panel = FindPanel(copy);
    for (Renderer* part : copy.GetAllInChildren<Renderer>(true)) {
      part->SetSortingOrder(panel ? panel->Order() : 0);
    }
  }
}

void CardAnimate::frame() {
  lifeTime -= Time::Delta();
  if (lifeTime <= 0) Close();
}

// It goes first, so that a callback that fails does not leave it on the screen.
void CardAnimate::Close() {
  GetObject().Destroy();
  CallEnd();
}

void CardAnimate::CallEnd() {
  // The member is emptied before the call, so the destroyed() that follows a Close() finds nothing
  // left to run.
  if (const Action end = std::exchange(endCB_, {})) end();
}
