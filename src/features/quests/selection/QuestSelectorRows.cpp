/*
 * Fills the rows for areas and quests from their records and reports clicks on them. Initialize
 * stores the id or record with a callback, then sets texts, lock, pictures and the marks for
 * limits, stars and rewards; it may run again on the same row, so each part is set or hidden anew.
 * TriggerThis hands the ids to the callback, and whoever filled the row decides what the click
 * means and which row is marked as selected.
 */
#include "features/quests/selection/QuestSelectorRows.h"

#include "core/settings/ProjectConfig.h"
#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/Log.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Arrangement.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/Sprite.h"
#include "features/quests/entry/PlaysLeft.h"
#include "features/quests/selection/AreaPictures.h"
#include "masterdata/lobby/TagData.h"
#include "ui/framework/bound/ConditionUI.h"
#include "ui/framework/tabs/UITag.h"

REGISTER_COMPONENT(QuestSelectorArea);
REGISTER_COMPONENT(QuestSelectorQuest);

using std::to_string;

namespace {
// Refers to the row's own fields without copying them, so it is good only for the length of the
// ShowLock call.
struct LockWidgets {
  const Ref<Sprite>& sign;
  const Ref<Label>& hint;
  const Ref<Object>& openRoot;
  const Ref<Button>& button;
};

void ShowLock(const LockStatus& status, const LockWidgets& widgets, std::string buttonID) {
  SetShown(widgets.sign, status.isLock);
  SetText(widgets.hint, status.lockReason);
  SetShown(widgets.openRoot, !status.isLock);
  if (!widgets.button) return;
  // The new ID has to be in place before RegisterID, as a row filled before still carries the
  // previous one.
  widgets.button->buttonID = std::move(buttonID);
  widgets.button->RegisterID();
  widgets.button->SetInteractable(!status.isLock);
}
}  // namespace

// ---- An area

bool QuestSelectorArea::Initialize(int id, Callback cb) {
  areaID = id;
  OnClickAreaCB = std::move(cb);
  areaInfo = BattleAreaData::GetInstance().GetDataInfo(id);
  // The id and callback are already replaced at this point, but the widgets still show what they
  // did before.
  if (!areaInfo) return false;
  // Lists get the area's `order`, the button its id: area 12 with order 3 has the UID "3" and the
  // button ID "12".
  SetupUID(to_string(areaInfo->order));
  SetText(areaNameLabel, areaInfo->GetName());
  SetShown(areaNameLabel, true);
  SetText(areaInfoLabel, areaInfo->GetInfo());
  ShowLock(areaInfo->GetLockStatus(), {locker, lockHint, openRoot, button}, to_string(id));
  ShowPictures();
  SetShown(playLogLimit, areaInfo->HasDailyLimit());
  SetShown(playLogInfoBtn, areaInfo->HasDailyLimit());
  SetText(playLogLimit, PlaysLeftText(*areaInfo));
  return true;
}

void QuestSelectorArea::ShowPictures() {
  if (iconSprite) areaInfo->GetSprite(iconSprite.Get());
  ShowAreaPictures(*areaInfo, bgTexture.Get(), logoTexture.Get());
}

void QuestSelectorArea::SelectThis(bool isSelect) { SetShown(selectedSprite, isSelect); }

void QuestSelectorArea::TriggerThis() {
  // The callback is copied before the call, because the click can lead to this row being
  // initialized again, which would replace `OnClickAreaCB` while it runs.
  if (const Callback click = OnClickAreaCB) click(areaID, By::Row);
}

void QuestSelectorArea::CheckPlayLogLimitInfo() {
  if (areaInfo) ExplainPlayLimit(*areaInfo);
}

// ---- A quest

std::string QuestSelectorQuest::NameOf(const BattleMapInformation& quest) {
  // Padding keeps text order equal to number order up to 999: "12_005" comes before "12_010",
  // whereas "12_5" would come after "12_10".
  return Format("{0}_{1:000}", quest.areaID, quest.questID);
}

bool QuestSelectorQuest::Initialize(Quest mapInfo, Callback cb) {
  // The record must not be null; it is dereferenced at once and by each of the Show methods.
  _mapInfo = std::move(mapInfo);
  OnClickQuestCB = std::move(cb);
  const BattleMapInformation& quest = *_mapInfo;
  SetupUID(NameOf(quest));
  SetText(questNameLabel, quest.GetName());
  SetText(questInfoLabel, quest.GetInfo());
  SetText(subName, quest.GetSubName());
  SetShown(subName, !quest.GetSubName().empty());
  // The button's ID is not padded: quest 5 of area 12 has "12_5" here and "12_005" as its UID.
  ShowLock(quest.GetLockStatus(), {locker, lockHint, openRoot, button},
           Format("{0}_{1}", quest.areaID, quest.questID));
  ShowKind();
  ShowStars();
  ShowReward();
  SetShown(playLogLimit, quest.HasDailyLimit());
  SetShown(playLogInfoBtn, quest.HasDailyLimit());
  SetText(playLogLimit, to_string(quest.RestDailyTimes()));
  for (const Ref<Arrangement>& table : uiTable) table->RepositionLater();
  if (uiTag) uiTag->Setup(TagData::GetInstance().GetVisibleDataInfos(quest.storyTag));
  if (questTowerBG && questTowerRandomSize > 0 && !questTowerBGName.empty()) {
    // Quest 7 gives 7 % 3 = 1, which fills the {0} of the name. `questTowerRandomSize` only
    // switches this on and does not set the number of sprites.
    questTowerBG->SetSpriteName(Format(questTowerBGName, quest.questID % 3));
  }
  SetSelected(false);
  return true;
}

void QuestSelectorQuest::ShowKind() {
  const bool isTold = _mapInfo->isPureStory;
  SetShown(BG2, isTold);
  SetShown(isStory, isTold);
  SetShown(isBattle, !isTold);
  SetShown(hasBoss, _mapInfo->hasBoss());
  SetText(questLevel,
          isTold ? "" : Caption::Get("2_lobby_btSettle_level", to_string(_mapInfo->level)));
  if (!questNameLabel || !isOverwritePureStoryAppearance) return;
  // Saved once, before the first change of colour. Reading it again on a reused row could take the
  // story colour for the label's own.
  if (!nameColor_) nameColor_ = questNameLabel->Color();
  questNameLabel->SetColor(isTold ? pureStoryAppear_color : *nameColor_);
  questNameLabel->SetEffect(isTold ? pureStoryAppear_effectStyle : TextEffect::None, *nameColor_,
                            pureStoryAppear_effectDistance);
}

void QuestSelectorQuest::ShowStars() {
  SetShown(Checked, _mapInfo->IsGotStar(0));
  for (int i = 0; i < std::ssize(star); ++i) {
    // With three star widgets and two entries in `starType`, the third is hidden. A pure story
    // hides them all, while `Checked` still follows star 0.
    const bool isShown = !_mapInfo->isPureStory && i < std::ssize(_mapInfo->starType);
    star[i]->SetActive(isShown);
    if (isShown) star[i]->Setup(i, *_mapInfo, _mapInfo->IsGotStar(i));
  }
}

void QuestSelectorQuest::ShowReward() {
  if (!Icon) return;
  const BattleMapInformation& quest = *_mapInfo;
  if (quest.gift.empty()) {
    LogWarning(Format("MapData gift is empty. area/quest at {0}-{1}", quest.areaID, quest.questID));
  }
  // The first gift is offered until star 0 is earned; for quests that are not pure stories, the
  // project setting can withhold it. `front()` is reached only when this holds, so an empty list
  // is never read.
  const bool isOffered = !quest.gift.empty() && !quest.IsGotStar(0) &&
                         (quest.isPureStory || !ProjectConfig::QUEST_ONLY_STORY_SHOW_REWARD);
  const auto gift = isOffered ? SerialDataInfo::GetDataInfoByID(quest.gift.front().id) : nullptr;
  // GetSprite is called for its effect on the icon as well as its result: the icon shows only if
  // there is a record and its picture could be set.
  Icon->SetActive(gift && gift->GetSprite(Icon.Get()));
  SetText(IconAmount, isOffered ? "x" + CountText(quest.gift.front().amount) : "");
}

void QuestSelectorQuest::SetSelected(bool selected) { SetShown(isSelected, selected); }

void QuestSelectorQuest::TriggerThis() {
  // Copied for the same reason as in the area's row. A callback exists only once Initialize has
  // also stored the record, so `_mapInfo` can be read here.
  if (const Callback click = OnClickQuestCB) click(_mapInfo->areaID, _mapInfo->questID);
}

void QuestSelectorQuest::CheckPlayLogLimitInfo() {
  if (_mapInfo) ExplainPlayLimit(*_mapInfo);
}
