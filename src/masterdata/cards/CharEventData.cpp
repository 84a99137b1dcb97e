/*
 * Decides which stories a character's card offers, whether a given card has opened one, and what
 * text tells the player what is asked for. CanWatch does the test and GetCannotWatchCondition
 * writes the demands; they read the same fields separately, so a new demand has to be added to
 * both. IsHidden is shared by GetTitle and GetDataInfos, so a story for adults loses its title and
 * its place in the list under the same rule.
 */
#include "masterdata/cards/CharEventData.h"

#include "core/texts/Caption.h"
#include "core/texts/LanguageLoader.h"
#include "engine/values/TextFormat.h"
#include "masterdata/AccountPort.h"
#include "masterdata/account/ExpCurveData.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/equipment/RefineData.h"
#include "masterdata/skills/AttributeKey.h"

REGISTER_TABLE(CharEventData, "CharEvent.json");

namespace {
bool IsHidden(const CharEventInformation& info) {
  return info.isAdult == ProjectConfig::EVENT_TYPE::ADULT &&
         ProjectConfig::isAdult != ProjectConfig::EVENT_TYPE::ADULT;
}

// The bond counts experience; characters' cards show it as a level.
int ShownKizuna(int kizuna, const CardInformation& cardInfo) {
  // Only unit cards have a curve applied here; for other kinds the raw number is shown.
  if (cardInfo.cardType != static_cast<int>(CardType::Unit)) return kizuna;
  return ExpCurveData::GetInstance().GetLevelByExp(kizuna, cardInfo.GetKizunaCurve());
}

// The first of the materials that open the next stage of a memory story.
std::string RefineCondition(int refineType, const Card* card) {
  // The attribute doubles as the stage whose materials are looked up. Without a card the stage is
  // 0, so the text tells what the first step costs.
  int stage = card ? card->GetAttribute(AttributeKey::Card::memoryStory) : 0;
  auto row = RefineData::GetInstance().GetDataInfo(refineType, stage, true);
  std::vector<Stuff> materials = row ? row->GetAllRequire() : std::vector<Stuff>();
  if (materials.empty()) return "no refine stuff";
  std::string caption = "2_lobby_character_story_cantWatch_refine";
  // With two or more materials the caption ending in "_s" is used, but only the first material is
  // still named, with its amount.
  if (materials.size() >= 2) caption += "_s";
  auto material = SerialDataInfo::GetDataInfoByID(materials[0].id);
  return Format(Caption::Get(caption), material ? material->GetName() : "", materials[0].amount);
}
}  // namespace

std::string CharEventInformation::GetTitle() const {
  return IsHidden(*this) ? std::string() : LanguageLoader::GetInstance().GetCaption(title);
}

std::string CharEventInformation::GetOutline() const {
  return LanguageLoader::GetInstance().GetCaption(outline);
}

int CharEventInformation::GetOwnItemCount() const {
  // An item without a written count means one piece: item 7 with count -1 gives 1. Without an item
  // the -1 is returned as it is, and CanWatch relies on that.
  return ownItemCount == -1 && ownItemID != -1 ? 1 : ownItemCount;
}

bool CharEventInformation::CanWatch(const Card& card) const {
  if (card.GetLevel() < level || card.rare < rare) return false;
  // The bond is compared as experience, not as the level that the texts show for units.
  if (kizuna > 0 && card.GetAttribute(AttributeKey::Card::kizuna) < kizuna) return false;
  if (!cardAttributeKey.empty() && card.GetAttribute(AttributeKey::Card::memoryStory) != 1) {
    return false;
  }
  // With no item asked for, held is 0 and the count is -1, so 0 >= -1 passes. The account is asked
  // only for ids from 1 up.
  int held = ownItemID < 1 ? 0 : AccountPort::Current().amount(ownItemID);
  return held >= GetOwnItemCount();
}

std::string CharEventInformation::GetCannotWatchCondition(const CardInformation& cardInfo,
                                                          const Card* card, bool notOwn) const {
  std::string conditions;
  // Puts the joining text between two conditions only, never before the first.
  auto add = [&conditions](std::string condition) {
    if (!conditions.empty()) {
      conditions += Caption::Get("2_lobby_character_story_unlock_condition_combine");
    }
    conditions += condition;
  };

  // The demands are listed whether or not the card already meets them. Level 1 and rarity 1 are
  // left out.
  if (level >= 2) add(Format(Caption::Get("2_lobby_character_story_cantWatch_lv"), level));
  if (rare > 1) add(Format(Caption::Get("2_lobby_character_story_cantWatch_rare"), rare));
  if (kizuna > 1) {
    add(Format(Caption::Get("2_lobby_character_story_cantWatch_kizuna"),
               CardData::GetKizunaNameByCardType(cardInfo), ShownKizuna(kizuna, cardInfo)));
  }
  if (cardAttributeKey == AttributeKey::Card::memoryStory) {
    add(RefineCondition(refineType_unlock, card));
  } else if (!cardAttributeKey.empty()) {
    add(Caption::Get("2_lobby_character_story_cantWatch_invalidParamString"));
  }
  // Not having the card is told only when the story asks for nothing that is listed above.
  if (conditions.empty() && notOwn) return Caption::Get("2_lobby_character_story_cantWatch_Own");
  return conditions;
}

std::vector<RecordPtr<CharEventInformation>> CharEventData::GetDataInfos(int cardID) const {
  // This is a copy of the group, so erasing from it leaves the table as it was.
  auto infos = GetGroup(cardID);
  std::erase_if(infos, [](const auto& info) { return IsHidden(*info); });
  return infos;
}

RecordPtr<CharEventInformation> CharEventData::GetStartedEvent(int cardID) const {
  return FindInGroup(
      cardID, [](const CharEventInformation& info) { return info.level == 0 && info.kizuna == 0; });
}
