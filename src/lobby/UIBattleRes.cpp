/*
 * Keeps the two ways on from a result, closeCB and autoNextCB, and shows or hides the screen. The
 * shorter Initialize and Initialize_PVE both end in the six-argument Initialize, so overriding
 * that one changes all three.
 */
#include "lobby/UIBattleRes.h"

#include <utility>

#include "engine/objects/Object.h"

REGISTER_COMPONENT(UIBattleRes);

void UIBattleRes::Initialize(const std::string& titleKey, Result settle, const Members& memberList,
                             Action close, bool nowExpAlreadyUpdated) {
  Initialize(titleKey, std::move(settle), memberList, std::move(close), {}, false);
}

void UIBattleRes::Initialize(const std::string& titleKey, Result settle, const Members& memberList,
                             Action close, Action next, bool isAutoContinuous) {
  closeCB = std::move(close);
  autoNextCB = std::move(next);
  SetActive(true);
}

void UIBattleRes::Initialize_PVE(const std::string& titleKey, Result settle,
                                 const Members& memberList, Action close, Action next) {
  Initialize(titleKey, std::move(settle), memberList, std::move(close), std::move(next), false);
}

void UIBattleRes::Close() {
  // Runs a copy, so that the function stays alive if closeCB is replaced during the call.
  if (const Action close = closeCB) close();
  SetActive(false);
}

void UIBattleRes::GoNextQuest() {
  if (const Action next = autoNextCB) next();
  SetActive(false);
}
