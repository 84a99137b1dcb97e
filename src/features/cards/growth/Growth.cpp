/*
 * Takes one growth step from its price to its result. Take lets Agree show the cost dialog if
 * there is one, sends the request, runs the redraw and opens the result screen that the reply
 * names. Dialogs and results are awaited by watching whether they are still active, so an answer
 * has to be noted before its dialog closes. The rest builds requests and small questions for the
 * callers of Take.
 */
#include "features/cards/growth/Growth.h"

#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"
#include "engine/Log.h"
#include "engine/values/TextFormat.h"
#include "features/cards/CardAPI.h"
#include "features/equipment/consume/ItemConsumerForCard.h"
#include "features/equipment/consume/ItemConsumerForEquip.h"
#include "lobby/LobbyAPI.h"
#include "lobby/LobbyMode.h"
#include "lobby/ScreenName.h"
#include "masterdata/items/Asset.h"
#include "model/things/UseItemCache.h"
#include "net/UserDataResponse.h"
#include "ui/framework/screens/Ask.h"
#include "ui/framework/screens/Dialogs.h"

// What is shown after a step. It goes by itself, or at a touch.
class GrowthResult : public UIViewFlow {
 public:
  void enabled() override {
    UIViewFlow::enabled();
    // Reset at each opening, since the same screen can be shown again.
    isOver_ = false;
    StartRoutine(Linger());
  }

  void OnFocus() override {
    // Makes up for the closing that Linger left out because something lay above the screen when
    // its time ran out.
    if (isOver_) Close();
  }

 private:
  // The next step may be offered above it by now, and would close with it.
  Routine Linger() {
    co_await Seconds(seconds);
    isOver_ = true;
    if (GetTop() == this) Close();
  }

  float seconds = 1.2f;
  bool isOver_ = false;

  FIELDS(GrowthResult, UIViewFlow, seconds)
};
REGISTER_COMPONENT(GrowthResult);

namespace Growth {
namespace {
// Checked once a frame through a Ref, so the wait ends when the screen is hidden or destroyed.
// With null it ends at once.
Routine WhileOpen(Ref<Object> screen) {
  while (screen && screen->IsActiveSelf()) co_await NextFrame();
}

// The step is a copy, so its cost can be moved into the dialog while Take keeps its own for the
// request.
RoutineOf<bool> Agree(Step step) {
  // Opened hidden, and shown after it has been set up.
  Object* screen = LobbyMode::instance->Screens().OpenByConfig(step.dialogKey, false);
  auto* dialog = screen ? screen->Get<ItemConsumer>() : nullptr;
  if (!dialog) {
    const ScreenName name = ScreenName::ByKey(step.dialogKey);
    LogError(Format("Cannot find {0}. bundle:{1}, asset:{2}", screen ? "Script" : "GameObject",
                    name.bundle, name.asset));
    co_return false;
  }
  if (auto* awakening = dialog->GetComponent<ItemConsumerForCardAwaken>()) {
    awakening->cardQualify = step.cardQualify;
  }
  // Shared with the callbacks, which the dialog may hold longer than this routine runs. It stays
  // false however the dialog closes, unless the player agrees.
  const auto isAgreed = std::make_shared<bool>(false);
  step.cost.okCB = [isAgreed] { *isAgreed = true; };
  step.cost.noCB = {};
  auto* piece = dialog->GetComponent<ItemConsumerForEquip>();
  if (piece && step.chosen) {
    piece->Setup(std::move(step.cost), [isAgreed, chosen = step.chosen](const auto& copy) {
      *isAgreed = true;
      // The id goes out while the dialog is still open, so that `send` can use it afterwards. It
      // is empty when no copy was chosen.
      chosen(copy ? copy->assetID : "");
    });
  } else {
    dialog->Setup(std::move(step.cost));
  }
  // Has to come before the wait, which would end at once on a hidden dialog and count as a
  // refusal.
  dialog->SetActive(true);
  co_await WhileOpen(dialog->GetObject());
  co_return *isAgreed;
}

// Null where there is none.
Object* ShowResult(ScreenName name, const std::string& asset) {
  if (!name.IsComplete() || !LobbyMode::IsInLobby()) return nullptr;
  if (!asset.empty()) name.asset = asset;
  return name.Exists() ? LobbyMode::instance->Screens().OpenUI(name.bundle, name.asset, true)
                       : nullptr;
}
}  // namespace

RoutineOf<bool> Take(Step step) {
  if (!step.dialogKey.empty() && !co_await Agree(step)) co_return false;
  // `send` is called after the agreement, not before, because it may need what `chosen` has
  // stored.
  const Answer answer = co_await Asked::Merged({step.captions, true}, step.send);
  if (answer.isLost && step.screen) step.screen->Close();
  if (answer.isLost && step.lost) step.lost();
  // Runs before the check below, as it may close the screen.
  if (step.redraw && answer) step.redraw();
  // The screen closes when the account has lost what it shows.
  if (!answer || (step.screen && !step.screen->IsActive())) co_return false;
  const Ref<Object> result = ShowResult(
      {answer->responsePrefab_uiBundle, answer->responsePrefab_uiAsset}, step.resultAsset);
  if (step.waitsForResult) co_await WhileOpen(result);
  co_return true;
}

Routine Refuse(std::string captionID) {
  return Inform(Caption::Get("uipop_system"), Caption::Get(captionID));
}

Asked::Send Action(std::string assetType, std::string action, std::string assetID, Json json,
                   Json other) {
  // DoAction takes the other asset before the json, the reverse of this function's own parameters.
  return Asked::Bind(ServerAPI::DoAction, assetType, action, Json(assetID), other, json);
}

Asked::Send UseItems(std::string assetID, std::vector<Stuff> stuffs) {
  // Lines below 1 are taken out before the list is captured, so neither the cache nor the request
  // sees them.
  std::erase_if(stuffs, [](const Stuff& line) { return line.amount < 1; });
  return [assetID, stuffs](ServerAPI::callback_sro cb) {
    // Filled when the request is sent, not when it is built, so a step that is refused leaves the
    // cache alone.
    UseItemCache::instance() = {.stuffs = stuffs, .assetID = assetID};
    return ServerAPI::UseItem(UseItemType::USE, -1, std::move(cb));
  };
}

bool Asks(std::string_view configKey) {
  // Just the value 1 asks; any other number means no question.
  return ConfigIntData::GetInstance().GetConfig(configKey) == 1;
}

}  // namespace Growth
