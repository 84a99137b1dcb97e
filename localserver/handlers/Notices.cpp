#include "localserver/Notices.h"

#include "localserver/Handler.h"
#include "localserver/ServerTime.h"

void TellNotices(Account& account) {
  const Json::List& waiting = account["_notices"].Items();
  if (!waiting.empty()) account.also.Set("Notify", waiting.front());
  if (!account["popupBanner"].IsNull()) account.also.Set("popupBanner", account["popupBanner"]);
}

void TellButtons(Account& account) {
  Json buttons = account.Data()["account/buttons"];
  for (const auto& [key, button] : account.Data()["account/buttons"].Entries()) {
    const int64_t span = button["_days"].ToInt() * kDay;
    if (span <= 0) continue;
    const int64_t begin = ServerTime() / span * span;
    buttons.Member(key)
        .Set("dateBegin", ServerDate(begin))
        .Set("dateEnd", ServerDateBefore(begin + span));
  }
  account.also.Set("buttonList", buttons);
}

namespace {
// A badge that the player has seen goes out; a notice gives way to the next.
const Action setNotifyFinish("SetNotifyFinish", [](Account& account, const Json& wanted) {
  const Json& notify = wanted["notify"];
  if (notify["type"] == "hint") {
    account["hints"].Set(notify["title"].ToText(), 0);
  } else {
    account.Remove("_notices", "stamp", notify["stamp"]);
  }
  TellNotices(account);
});

// The board, before and after signing in. Each notice bears the date on which it was last hung up.
Json TellBoard(const Call& call) {
  Json board = Json::Array();
  for (Json notice : ServerData::Of(call.server)["account/notices"].Items()) {
    const int64_t span = notice["_days"].ToInt() * kDay;
    notice.Set("date", ServerDate(ServerTime() / span * span));
    board.Add(std::move(notice));
  }
  return Json::Object({{"errorCode", 0}, {"webcontent", board.Write()}});
}
const Handler getAnnouncement("GetAnnouncement", TellBoard);
const Handler getWebviewContent("GetWebviewContent", TellBoard);
}  // namespace
