/*
 * Sends the one stake argument as "dice" for "Dice", as "cardList" for "Race", and leaves both
 * empty for other games.
 */
#include "features/events/casino/CasinoAPI.h"

bool ServerAPI::GetCasinoResult(const std::string& type, const Bets& dice_card, callback_sro cb) {
  constexpr Request<std::string, Bets, Bets> kRequest{
      "GetCasinoResult", {"type", "dice", "cardList"}, kBusy};
  return kRequest(type, type == "Dice" ? dice_card : Bets(), type == "Race" ? dice_card : Bets(),
                  std::move(cb));
}
