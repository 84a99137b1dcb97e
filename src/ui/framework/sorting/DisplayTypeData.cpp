/*
 * Tells for a list's display type which keys it can be sorted by, which filters it offers and
 * which direction goes with them. A row of kKinds names the types that share an offer and the
 * function that builds it; KindOf finds the row, SortOffer::Of runs its function, and SettingsKey
 * names the key for the player's choice. The helpers above the table put the strings together.
 * Many ranges come from the master data, which is read when an offer is asked for and not when the
 * table is set up.
 */
#include "ui/framework/sorting/DisplayTypeData.h"

#include <algorithm>
#include <initializer_list>

#include "core/settings/ProjectConfig.h"
#include "engine/values/Contains.h"
#include "masterdata/ValueRange.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/equipment/EquipTypeData.h"
#include "masterdata/equipment/EquipmentData.h"
#include "masterdata/items/ItemData.h"

namespace {

using Type = DisplayTypeData;
using Texts = std::vector<std::string>;

// Keeps the order of the parts; an empty one, as KeyIf gives for a key that isn't offered, leaves
// no gap.
Texts Joined(std::initializer_list<Texts> parts) {
  Texts all;
  for (const Texts& part : parts) all.insert(all.end(), part.begin(), part.end());
  return all;
}

// ---- Sort keys

Texts KeyIf(bool isOffered, const char* key) { return isOffered ? Texts{key} : Texts(); }
Texts Stride() { return KeyIf(ProjectConfig::SORT_INIT_CHECK_NEED_MOV, "MOV"); }
// The default is the general switch, while the card library passes its own. With it off, ATK
// follows HP directly.
Texts Stats(bool hasMP = ProjectConfig::SORT_INIT_CHECK_NEED_MP) {
  return Joined({{"HP"}, KeyIf(hasMP, "MP"), {"ATK", "MAG", "DEF", "MDEF", "AGI"}});
}
Texts MemoryKeys() {
  return Joined({{"PUBLIC", "MEMORY_ID", "RARE", "LIMIT", "MEMORYLEVEL"}, Stats()});
}
Texts EquipmentKeys() {
  return Joined(
      {{"GAIN", "ENHANCE", "EQUIPTYPE", "PUBLIC", "BP", "RARE", "ENHANCEBONUS", "LIMIT",
        "EQUIPBUILD_0", "EQUIPBUILD_1"},
       Stats(),
       {"CRIRATE", "CRIRATEREDUCE", "CRIDAMAGERATE", "CRIDAMAGERATEREDUCE", "DAMAGEREDUCERATE",
        "DAMAGEREDUCERATEREDUCE", "SKILLPOWERRATE", "SKILLPOWERRATEREDUCE", "PENETRATIONREDUCE"}});
}

// ---- Filter entries

Texts Entries(const std::string& group, int from, int to) {
  Texts entries;
  // Both ends count: RARE from 1 to 3 gives RARE_1, RARE_2 and RARE_3. Where `from` is above `to`,
  // the list is empty.
  for (int n = from; n <= to; ++n) entries.push_back(group + "_" + std::to_string(n));
  return entries;
}
Texts Entries(const std::string& group, ValueRange range) {
  // A negative lower end is raised to 0 here, so LibraryLimits, which needs LIMIT_-1, gives its
  // bounds as plain numbers.
  return Entries(group, std::max(range.min, 0), range.max);
}

const CardData& Cards() { return CardData::GetInstance(); }
Texts Limits() { return Entries("LIMIT", Cards().GetLimitRange()); }
// -1 stands for the cards that the player does not have.
Texts LibraryLimits() { return Entries("LIMIT", -1, Cards().GetLimitRange().max); }
Texts Rarities() { return Entries("RARE", Cards().GetRareRange()); }
// Fixed at 1 to 3, not read from the master data as in Rarities; a wider range for memory cards or
// fragments has to be entered here.
Texts LowRarities() { return Entries("RARE", 1, 3); }
Texts Elements() { return Entries("ELEM", Cards().GetElemRange()); }
Texts Jobs() { return Entries("JOB", Cards().GetJobRange()); }
Texts Favourites() { return {"FAVORITE_1"}; }
Texts ItemRarities() { return Entries("RARE", ItemData::GetInstance().GetRareRange()); }

// The flag only chooses which kinds are listed; the build, state and rarity entries are the same
// either way.
Texts EquipmentFilters(bool isntEquipment) {
  Texts kinds;
  for (const auto& kind : EquipTypeData::GetInstance().GetDataInfos(isntEquipment)) {
    kinds.push_back("EQUIPTYPE_" + std::to_string(kind->id));
  }
  return Joined({Entries("EQUIPBUILD", 0, 1), Entries("EQUIPSTATE", 0, 1), kinds,
                 Entries("RARE", EquipmentData::GetInstance().GetRareRange())});
}

// ---- The kinds of list

constexpr SortOrder kUp = SortOrder::ASCENDING, kDown = SortOrder::DESCENDING;

struct Kind {
  // The first name also makes the settings key of a kind that shares its settings, so another
  // order here would look for saved choices under another key.
  std::vector<std::string_view> types;
  // A plain function pointer, so the lambdas in the table can capture nothing; each call builds a
  // fresh offer.
  SortOffer (*offer)();
  // They all keep the player's choice under the first one's name.
  bool sharesSettings = true;
};

// Searched from the top, so a type named in two rows would get the first one's offer.
const Kind kKinds[] = {
    {{Type::CARD, Type::CARD_SELECTOR},
     [] {
       return SortOffer{Joined({{"GAIN", "PUBLIC", "CHAR_ID", "BP", "RARE", "LIMIT", "LEVEL",
                                 "KIZUNA", "BONUSCARD", "ROLE"},
                                Stats(),
                                Stride()}),
                        Joined({Limits(), Rarities(), Elements(), Jobs(), Favourites()}), kDown};
     }},
    {{Type::MOPUP_CARD},
     [] {
       return SortOffer{{"GAIN", "PUBLIC", "CHAR_ID", "RARE", "LIMIT", "LEVEL", "KIZUNA"},
                        Joined({Limits(), Rarities(), Favourites()}),
                        kDown};
     }},
    {{Type::CARD_LIBRARY},
     [] {
       // Shorter than for CARD: no GAIN, LIMIT or LEVEL to sort by, but a LIMIT_-1 filter for the
       // cards that the player lacks.
       return SortOffer{Joined({{"PUBLIC", "CHAR_ID", "RARE"},
                                Stats(ProjectConfig::SORT_INIT_CHECK_NEED_MP_CARDLIBRARY),
                                Stride()}),
                        Joined({LibraryLimits(), Rarities(), Jobs(), Favourites()}), kUp};
     }},
    {.types = {Type::MEMORY_CARD, Type::MEMORY_CARD_SELECTOR},
     .offer =
         [] {
           return SortOffer{Joined({{"GAIN"}, MemoryKeys()}),
                            Joined({Limits(), LowRarities(), Elements(), Favourites()}), kUp};
         },
     .sharesSettings = false},
    {{Type::MEMORY_CARD_LIBRARY},
     [] {
       return SortOffer{MemoryKeys(), Joined({LibraryLimits(), LowRarities(), Favourites()}), kUp};
     }},
    {{Type::EQUIP_ISEQUIPMENT, Type::EQUIP_ISEQUIPMENT_SELL, Type::EQUIP_ISEQUIPMENT_LOCK,
      Type::EQUIP_ISEQUIPMENT_LIMIT_BREAK, Type::EQUIP_ISEQUIPMENT_RARE_UP, Type::EQUIP_SELECTOR},
     [] {
       return SortOffer{EquipmentKeys(), EquipmentFilters(false), kUp};
     }},
    {{Type::EQUIP_ISNT_EQUIP, Type::EQUIP_ISNT_EQUIP_SELL, Type::EQUIP_ISNT_EQUIP_LOCK,
      Type::EQUIP_ISNT_EQUIP_LIMIT_BREAK, Type::EQUIP_ISNT_EQUIP_RARE_UP,
      Type::EQUIP_SELECTOR_ISNT},
     [] {
       // The same keys as in the row above; only the EQUIPTYPE entries among the filters differ.
       return SortOffer{EquipmentKeys(), EquipmentFilters(true), kUp};
     }},
    {{Type::ITEM, Type::ITEM_KIZUNA},
     [] {
       return SortOffer{
           {"GAIN", "PUBLIC", "RARE", "USAGE", "AMOUNT", "TIME"}, ItemRarities(), kDown};
     }},
    {{Type::ITEM_LIBRARY},
     [] {
       return SortOffer{{"PUBLIC", "RARE", "USAGE"}, ItemRarities(), kDown};
     }},
    {{Type::ITEM_FRAGMENT},
     [] {
       return SortOffer{
           {"GAIN", "PUBLIC", "CHAR_ID", "RARE", "AMOUNT"},
           Joined({LowRarities(), Jobs(), Entries("CARDTYPE", Cards().GetCardTypeRange())}),
           kUp};
     }},
    {{Type::ITEM_TITLE},
     [] {
       return SortOffer{Texts{"PUBLIC", "RARE"}, {}, kUp};
     }},
    {{Type::SOCIAL},
     [] {
       // The filter list is empty; KNIGHT_SOCIAL differs from this only in its first key and its
       // direction.
       return SortOffer{{"SOCIAL_DEFAULT", "LOGIN_TIME", "ACCOUNT_LEVEL"}, {}, kDown};
     }},
    {{Type::KNIGHT_SOCIAL},
     [] {
       return SortOffer{{"KNIGHT_DEFAULT", "LOGIN_TIME", "ACCOUNT_LEVEL"}, {}, kUp};
     }},
    {{Type::KNIGHT_MEMBER},
     [] {
       return SortOffer{
           {"POSITION", "LOGIN_TIME", "CONTRIBUTE", "JOIN_TIME", "ACCOUNT_LEVEL"}, {}, kDown};
     }},
};

const Kind* KindOf(std::string_view displayType) {
  for (const Kind& kind : kKinds) {
    if (Contains(kind.types, displayType)) return &kind;
  }
  return nullptr;
}

}  // namespace

std::optional<SortOffer> SortOffer::Of(std::string_view displayType) {
  const Kind* kind = KindOf(displayType);
  // A type in no row gets no offer, though SettingsKey still gives it a key of its own.
  return kind ? std::optional(kind->offer()) : std::nullopt;
}

std::string SortOffer::SettingsKey(std::string_view displayType) {
  const Kind* kind = KindOf(displayType);
  // CARD_SELECTOR gets the key of CARD; MEMORY_CARD_SELECTOR, whose kind doesn't share, gets one
  // made from its own name.
  return "sortkey_" + std::string(kind && kind->sharesSettings ? kind->types[0] : displayType);
}
