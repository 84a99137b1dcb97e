/*
 * Shared purchase steps for the screens that sell goods: draw a price, ask for a quantity, ask for
 * a yes. Both questions are coroutines, so a caller awaits the answer and then sends its own
 * request; nothing here spends anything.
 */
#include "features/gacha_shop/shop/Buying.h"

#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/loop/Called.h"
#include "engine/widgets/Arrangement.h"
#include "engine/widgets/Optional.h"
#include "lobby/LobbyMode.h"
#include "model/shop/GoodsInfo.h"
#include "net/CollectionName.h"
#include "ui/framework/cells/UIStuff.h"
#include "ui/framework/quantities/UIQualitySelection.h"
#include "ui/framework/screens/Dialogs.h"

namespace Buying {

void ShowPrice(UIStuff& cell, const Stuff& price, int quantity) {
  cell.Setup(price);
  // Widened before multiplying, since a price of 50,000 taken 50,000 times would already overflow
  // an int.
  SetText(cell.StuffNum, CountText(int64_t{price.amount} * quantity));
  if (auto* row = cell.GetComponent<Arrangement>()) row->RepositionLater();
}

RoutineOf<int> AskQuantity(GoodsPtr goods, std::shared_ptr<const ShopOpenContext> context) {
  // Stays 0 unless the dialog reports a choice, and callers stop at anything below 1.
  const auto quantity = std::make_shared<int>(0);
  co_await Called([&](std::function<void()> done) {
    auto* dialog = LobbyMode::instance->Screens().OpenUIByConfig<UIQualitySelection>(
        "2_lobby_qualitySelection", false);
    if (!dialog) return;
    dialog->Setup(GoodsRules::Line(*goods), GoodsRules::Price(*goods),
                  GoodsRules::MostAtOnce(*goods, context.get()), "2_lobby_shop_qualitySelectionMsg",
                  goods->GetInfo(), [quantity, done](int chosen) {
                    *quantity = chosen;
                    // The number must be stored before this call, which lets the waiting routine
                    // go on and read it.
                    done();
                  });
  });
  co_return *quantity;
}

RoutineOf<bool> ConfirmPrice(std::string titleKey, std::string message) {
  return Confirm(Caption::Get(titleKey), std::move(message), Caption::Get("99_purhcase_askMsg_ok"),
                 Caption::Get("99_purhcase_askMsg_no"));
}

}  // namespace Buying
