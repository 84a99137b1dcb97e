// The keys of an owned thing's attributes and references that the client reads.
#pragma once

namespace AttributeKey {

namespace Equip {
inline constexpr char enhance[] = "enhance";
inline constexpr char enhanceBonus[] = "enhanceBonus";
inline constexpr char buildID[] = "buildID";
inline constexpr char buildID_suffix[] = "buildID_suffix";
// The place takes the number of the customisation, from 1.
inline constexpr char customize_curveIndex[] = "customize_curveIndex_{0}";
inline constexpr char customize_grade[] = "customize_grade_{0}";
}  // namespace Equip

namespace Card {
inline constexpr char expeditionEventStart[] = "expeditionEventStart";
inline constexpr char expeditionEventEnd[] = "expeditionEventEnd";
inline constexpr char kizuna[] = "kizuna";
inline constexpr char gossip[] = "gossip";
// Begins the references to the worn pieces of equipment.
inline constexpr char weaponSlot[] = "weaponslot@";
// Begins the levels of the card's potentials; the record's id follows.
inline constexpr char potential[] = "potential@";
// Begins the levels of the card's skills, counted from 0, and begins what tells that a skill was
// awakened, above 0; the skill's id follows.
inline constexpr char skill[] = "skill@";
inline constexpr char awakenSkill[] = "awakenSkill@";
inline constexpr char memoryStory[] = "memoryStory";
inline constexpr char skin[] = "skin";
}  // namespace Card

namespace Account {
inline constexpr char cardLvSum[] = "cardLevelSummary";
inline constexpr char cardSize[] = "cardsize";
inline constexpr char titleSize[] = "titlesize";
inline constexpr char friend_[] = "friend";
inline constexpr char pvpHighestRank[] = "pvpHighestRank";
inline constexpr char totalCashier[] = "totalCashier";
inline constexpr char expandAssetTimes[] = "expandAssetTimes";
}  // namespace Account

}  // namespace AttributeKey
