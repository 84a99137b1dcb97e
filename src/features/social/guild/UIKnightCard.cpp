/*
 * Draws a guild's flag and the card around it. Each setter of the flag notes the id in flagInfo
 * and then changes the sprite, so GetFlag returns what was chosen even where no picture was found.
 * The arrows go through the same setters, starting from the index that ShowPart left behind. The
 * card takes a guild with up to two actions, fills its labels and flag, and keeps the callbacks,
 * which a click reaches through Report with the id of the guild held at that moment.
 */
#include "features/social/guild/UIKnightCard.h"

#include <algorithm>
#include <utility>

#include "core/files/FileManager.h"
#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/widgets/Arrangement.h"
#include "engine/widgets/Sprite.h"
#include "masterdata/account/CurveData.h"
#include "masterdata/lobby/ColorSettingData.h"
#include "ui/framework/widgets/TypedByPlayer.h"

REGISTER_COMPONENT(UIKnightFlagIcon);
REGISTER_COMPONENT(UIKnightCard);

namespace {
using std::to_string;

// -1 when there is none.
template <typename Records>
int IndexOf(const Records& records, int id) {
  const auto found = std::ranges::find_if(records, [id](const auto& one) { return one->id == id; });
  return found == records.end() ? -1 : static_cast<int>(found - records.begin());
}

// Round and round; the list is not empty.
template <typename Records>
int IDBeside(const Records& records, int index, int step) {
  // Of three records, index 2 and step 1 give 3, which wraps to the first; index 0 and step -1
  // give -1, which wraps to the last. The -1 of an unknown id works too: a step forward gives 0,
  // the first, and a step back gives -2, the last.
  const int next = index + step;
  return (next < 0                      ? records.back()
          : next >= std::ssize(records) ? records.front()
                                        : records[next])
      ->id;
}

// An unknown id returns before the index changes, so the arrows go on from the last part that was
// found.
void ShowPart(KnightFlagType type, int id, const Ref<Sprite>& sprite, int& index) {
  const KnightFlagData& parts = KnightFlagData::GetInstance();
  const auto part = parts.GetDataInfo(id, type);
  if (!part) return;
  // Set before the sprite is tested, so that stepping works without one.
  index = IndexOf(parts.GetDataInfos(type), id);
  if (!sprite) return;
  sprite->SetAtlas(FileManager::LoadIcon(part->bundleName, part->atlasName));
  sprite->SetSpriteName(part->iconName);
}

void Tint(const Ref<Sprite>& sprite, int colorID) {
  if (sprite) sprite->SetColor(ColorSettingData::GetInstance().GetFlagColor(colorID));
}

// Twelve members under a cap of 30 give "12/30"; without a record for the guild's level it is just
// "12".
std::string MembersOf(const KnightInfo& guild) {
  const int curve = ConfigIntData::GetInstance().GetConfig("2_lobby_knight_memberCurve");
  const auto cap = CurveData::GetInstance().GetDataInfo(curve, guild.level());
  return to_string(guild.memberCount) + (cap ? "/" + to_string(cap->param) : "");
}

// Hides as well as shows, since a row that is filled again may still have the button of its former
// guild.
void Offer(const UIKnightCard::Action& action, const Ref<Object>& button, const Ref<Label>& label) {
  SetShown(button, action.click != nullptr);
  if (action.click) SetText(label, Caption::Get(action.captionID));
}
}  // namespace

// ---- The flag

void UIKnightFlagIcon::Setup(const KnightInfo::Flag& flag) {
  SetBaseID(flag.backgroundID);
  SetBaseColor(flag.backgroundColor);
  SetMainID(flag.iconID);
  SetMainColor(flag.iconColor);
}

void UIKnightFlagIcon::SetBaseID(int id) {
  flagInfo.backgroundID = id;
  ShowPart(KnightFlagType::background, id, baseFlagSprite, baseIndex);
}

void UIKnightFlagIcon::SetMainID(int id) {
  flagInfo.iconID = id;
  ShowPart(KnightFlagType::main, id, mainFlagSprite, mainIndex);
}

void UIKnightFlagIcon::SetBaseColor(int id) {
  flagInfo.backgroundColor = id;
  Tint(baseFlagSprite, id);
}

void UIKnightFlagIcon::SetMainColor(int id) {
  flagInfo.iconColor = id;
  Tint(mainFlagSprite, id);
}

void UIKnightFlagIcon::StepPart(KnightFlagType type, int step) {
  const auto parts = KnightFlagData::GetInstance().GetDataInfos(type);
  // IDBeside reads the first or last record, which an empty list lacks.
  if (parts.empty()) return;
  if (type == KnightFlagType::main) return SetMainID(IDBeside(parts, mainIndex, step));
  SetBaseID(IDBeside(parts, baseIndex, step));
}

// No index is kept for colours, so the place is looked up by id at each step. An empty table gives
// the same colour back.
int UIKnightFlagIcon::ColorBeside(int id, int step) {
  const auto colors = ColorSettingData::GetInstance().FindAll([](const auto&) { return true; });
  return colors.empty() ? id : IDBeside(colors, IndexOf(colors, id), step);
}

// ---- The card

void UIKnightCard::Setup(std::shared_ptr<const KnightInfo> guild, Action apply, Action reject) {
  // Without a guild the card keeps its former one, callbacks included.
  if (!guild) return;
  // The argument is empty after this, so everything below reads knightInfo.
  knightInfo = std::move(guild);
  const KnightInfo::Recruit& recruitment = knightInfo->recruitment;
  ShowTyped(knightName, knightInfo->name);
  ShowTyped(knightLeader, knightInfo->presidentName);
  ShowTyped(hireBoard, recruitment.message);
  ShowTyped(bulletinBoard, knightInfo->bulletinBoard);
  SetText(knightLv, to_string(knightInfo->level()));
  SetText(knightRank, CountText(knightInfo->rank));
  if (memberCount) memberCount->SetText(MembersOf(*knightInfo));
  SetText(policy, Caption::GetKnight_RecruitmentPolicy(static_cast<int>(recruitment.policy)));
  SetText(joinWay, Caption::GetKnight_RecruitmentMode(static_cast<int>(recruitment.mode)));
  if (flagIcon) flagIcon->Setup(knightInfo->flag);

  // Has to come before the callbacks are moved out, as it decides by them whether a button shows.
  Offer(apply, applyBtn, applyLabel);
  Offer(reject, rejectBtn, rejectLabel);
  applyCB = std::move(apply.click);
  rejectCB = std::move(reject.click);
  if (btnTable) btnTable->RepositionLater();
}

// Copies of both, since the row may be given another guild meanwhile.
void UIKnightCard::Report(ClickCallback callback) const {
  // Setup stores callbacks only after it has taken a guild, so a card that was never set up stops
  // at this test and does not read knightInfo.
  if (callback) callback(std::string(knightInfo->knightUID));
}
