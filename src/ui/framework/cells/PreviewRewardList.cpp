/*
 * Keeps a list of rewards and decides from its size whether the hint is seen. ShowList copies the
 * list into the account's rewardList before it opens the result screen.
 */
#include "ui/framework/cells/PreviewRewardList.h"

#include "engine/objects/Object.h"
#include "model/ClientData.h"
#include "ui/framework/Ports.h"

REGISTER_COMPONENT(PreviewRewardList);

void PreviewRewardList::SetupList(std::vector<Stuff> list) {
  rewardList_ = std::move(list);
  if (previewHint) {
    // Strictly more: with the default of 1, two rewards show the hint and one does not.
    previewHint->SetActive(static_cast<int>(rewardList_.size()) > showHintWhenListSizeBiggerThan);
  }
}

void PreviewRewardList::ShowList() {
  ClientData::instance().rewardList = rewardList_;
  UIPorts::Current().showRewardResult({.titleKey = "2_lobby_preview_reward_list_title",
                                       .closeCB = [] { UIPorts::Current().playGatherEffect(); },
                                       .isRewardList = true});
}
