// What can be done to equipment, and the presets in which it is kept.
#include "localserver/Account.h"
#include "localserver/Cards.h"
#include "localserver/Kinds.h"

namespace {
// Changes the pieces in the account's "asset" collection and the cards that wear them. Who wears
// what is written down twice, as the asset id in a slot of the card's "reference" and as the
// card's id in the piece's "bindingAssetID"; PutOn and TakeOff keep the two in step, and Discard
// relies on the second. The actions that improve a piece look it up, hold it against the limits in
// its record, pay the price, and only then change it, so a payment that throws leaves the piece as
// it was.
Json& Piece(Account& account, const Json& assetID) {
  return account.Get("asset", "assetID", assetID);
}

// The player's piece holds only what varies; limits, kinds and prices come from the record that
// its "id" names in the data. It serves for cards as well.
const Json& RecordOf(Account& account, const Json& piece) {
  return account.Data().Thing(piece["id"].ToInt());
}

std::string Slot(int number) { return "weaponslot@" + std::to_string(number); }

// Frees both sides of the link. The asset id is read before the slot is removed, since it is the
// only way from there to the piece. If no such piece is found, the card's side is still cleared.
void TakeOff(Account& account, Json& card, const std::string& slot) {
  std::string worn = card["reference"][slot].ToText();
  if (Json* piece = account.Find("asset", "assetID", worn)) piece->Set("bindingAssetID", "");
  card.Member("reference").Remove(slot);
}

void PutOn(Account& account, Json& card, const std::string& assetID, int number) {
  Json& piece = Piece(account, assetID);
  // From whoever wears it now.
  if (Json* wearer = account.Find("card", "assetID", piece["bindingAssetID"])) {
    // A copy, because TakeOff removes entries from the very object that is being walked through.
    Json::Members references = (*wearer)["reference"].Entries();
    for (const auto& [slot, worn] : references) {
      if (worn == assetID) TakeOff(account, *wearer, slot);
    }
  }
  // Whatever was in the slot is released first, so that its piece does not go on naming this card.
  // The new binding is written after both calls of TakeOff, which would otherwise blank it again
  // when a piece only changes slots on the same card.
  TakeOff(account, card, Slot(number));
  card.Member("reference").Set(Slot(number), assetID);
  piece.Set("bindingAssetID", card["assetID"]);
}

// The slot must be of the piece's kind, and opened by the first potential that names it.
void CheckSlot(Account& account, const Json& card, const Json& piece, int number) {
  const Json& wearer = RecordOf(account, card);
  const Json::List& kinds = wearer["equipmentType"].Items();
  // The range must be settled before the list is indexed below. With kinds 1, 1, 3, slot 2 takes a
  // piece of type 3, and slot 3 does not exist.
  const bool isThere = number >= 0 && number < std::ssize(kinds);
  if (!isThere || kinds[static_cast<size_t>(number)] != RecordOf(account, piece)["type"]) {
    throw Refusal("That does not go there.");
  }
  // What is only carried takes no training.
  const int type = RecordOf(account, piece)["type"].ToInt();
  if (account.Data().Find("tables/EquipType", type)["isntEquipment"].ToBool()) return;
  for (const Json& node : account.Data()["tables/CardPotential"].Items()) {
    // Only the first node that fits both the card's potential type and the slot decides. If its
    // level is too low the search ends, and a slot that no node names is refused as well.
    if (node["type"] != wearer["potentialType"] || node["unlockEquipmentIndex"] != number) continue;
    const int level = card["attribute"]["potential@" + std::to_string(node["id"].ToInt())].ToInt();
    if (level >= node["unlockEquipmentLevel"].ToInt()) return;
    break;
  }
  throw Refusal("She has no room for that yet.");
}

// Each piece comes with the number of its slot.
const Action bind("DoAction/equip/bind", [](Account& account, const Json& wanted) {
  Json& card = account.Get("card", "assetID", wanted["targetAssetID"]);
  for (const auto& [assetID, slot] : wanted["json"].Entries()) {
    CheckSlot(account, card, Piece(account, assetID), slot.ToInt());
    PutOn(account, card, assetID, slot.ToInt());
  }
});

const Action unbind("DoAction/equip/unbind", [](Account& account, const Json& wanted) {
  Json& card = account.Get("card", "assetID", wanted["targetAssetID"]);
  for (const Json& slot : wanted["json"]["slotIDs"].Items()) {
    TakeOff(account, card, Slot(slot.ToInt()));
  }
});

// One step more of an attribute, at the price that the record's row in the table Refine gives.
void Improve(Account& account, const Json& wanted, const char* attribute, const char* refineType,
             int max) {
  Json& piece = Piece(account, wanted["assetID"]);
  int level = piece["attribute"][attribute].ToInt();
  // A max of 0 or less means that no limit is checked here.
  if (max > 0 && level >= max) throw Refusal("It could not be any better.");
  // The price is that of the present level, so it has to be worked out before the level is raised.
  account.Pay(account.Costs(piece, refineType, level));
  piece.Member("attribute").Set(attribute, level + 1);
  account.Count("equipenhance", attribute);
}

const Action refine("DoAction/equip/refine", [](Account& account, const Json& wanted) {
  const Json& piece = Piece(account, wanted["assetID"]);
  ServerData& data = account.Data();
  // With a default of 10 and 5 more per rank, a piece of rank 1 stops at level 9 and one of rank 3
  // at 10 - 1 + 5 * 2 = 19. Rareup therefore makes room for more refining.
  int max = data.Config("equipLvMax_rareUp_defaultLevelMax") - 1 +
            data.Config("equipLvMax_rareUp_levelAddPerRare") * (piece["rare"].ToInt() - 1);
  Improve(account, wanted, "enhance", "refineType_enhance", max);
});

const Action refineBonus("DoAction/equip/refineBonus", [](Account& account, const Json& wanted) {
  const Json& record = RecordOf(account, Piece(account, wanted["assetID"]));
  Improve(account, wanted, "enhanceBonus", "refineType_enhanceBonus",
          record["max_enhanceBonus"].ToInt());
});

void Discard(Account& account, const std::string& assetID) {
  const Json& piece = Piece(account, assetID);
  // Locked or worn pieces stay. Refusing the worn ones also keeps a card's slot from naming a
  // piece that is gone.
  bool isInUse = piece["isLocked"].ToBool() || !piece["bindingAssetID"].ToText().empty();
  if (isInUse) throw Refusal("Somebody still needs that one.");
  account["asset"].Remove(assetID);
}

const Action limitBreak("DoAction/equip/limitbreak", [](Account& account, const Json& wanted) {
  const Json& piece = Piece(account, wanted["assetID"]);
  int id = piece["id"].ToInt(), limit = piece["limit"].ToInt();
  if (limit >= RecordOf(account, piece)["limit"].ToInt()) {
    throw Refusal("It could not be any better.");
  }
  Json::List costs = account.Costs(piece, "refineType_limit", limit);
  // Another piece of the kind goes into it: the one that the player has chosen.
  size_t before = costs.size();
  // The price may list the piece's own kind. That line is taken out, since it is met by one
  // particular piece and not by an amount; a shorter list afterwards tells that such a piece is
  // due.
  std::erase_if(costs, [&](const Json& cost) { return cost["id"] == id; });
  if (costs.size() < before) {
    const Json& material = Piece(account, wanted["targetAssetID"]);
    // The same kind is not enough: the piece must not be fed to itself.
    bool fits = material["id"] == id && wanted["targetAssetID"] != wanted["assetID"];
    if (!fits) throw Refusal("This takes another one of the same.");
    Discard(account, wanted["targetAssetID"].ToText());
  }
  account.Pay(costs);
  // Looked up anew, because Discard may have removed an entry from the same collection since the
  // first lookup.
  Raise(Piece(account, wanted["assetID"]), "limit");
  NameResult(account, "limit");
});

const Action rareUp("DoAction/equip/rareup", [](Account& account, const Json& wanted) {
  Json& piece = Piece(account, wanted["assetID"]);
  if (piece["rare"].ToInt() >= RecordOf(account, piece)["rareMax"].ToInt()) {
    throw Refusal("There is no higher rank.");
  }
  account.Pay(account.Costs(piece, "refineType_rare", piece["rare"].ToInt()));
  Raise(piece, "rare");
  NameResult(account, "rare");
});

// ---- Affixes and fittings are drawn.

int DrawAffix(Account& account, int conditionNumber) {
  Json::List affixes;
  for (const Json& affix : account.Data()["tables/Build"].Items()) {
    if (affix["conditionNumber"].ToInt() == conditionNumber) affixes.push_back(affix["id"]);
  }
  // Draw leaves out its upper bound, so the size itself can be passed. Without a matching affix
  // the answer is 0.
  return affixes.empty() ? 0 : affixes[Draw(0, static_cast<int>(affixes.size()))].ToInt();
}

const Action regacha("DoAction/equip/regacha", [](Account& account, const Json& wanted) {
  Json& piece = Piece(account, wanted["assetID"]);
  const Json::List& ways = RecordOf(account, piece)["refineType_regacha"].Items();
  // The first way that the player can pay.
  for (size_t way = 0;; ++way) {
    if (way >= ways.size()) throw Refusal("Not enough to try that again.");
    // Here the way is a number out of the record's list, not the name of a column as in Improve.
    Json::List costs = account.Costs(RecordOf(account, piece), ways[way].ToInt(), 0);
    // A way without any costs passes too, since all_of is true for an empty list.
    bool canPay = std::all_of(costs.begin(), costs.end(), [&](const Json& cost) {
      return account.Amount(cost["id"].ToInt()) >= cost["amount"].ToInt();
    });
    if (!canPay) continue;
    account.Pay(costs);
    break;
  }
  // The better affixes ask for the whole set, and are rarer.
  constexpr int kSetOfTwo = 2, kSetOfFour = 4;
  int set = Chance(25) ? kSetOfFour : kSetOfTwo;
  piece.Member("attribute").Set("buildID", DrawAffix(account, set));
  piece.Member("attribute").Set("buildID_suffix", DrawAffix(account, 0));
});

void DrawFitting(Account& account, Json& piece, int place) {
  const Json& record = RecordOf(account, piece);
  int kinds = static_cast<int>(record["curveAbility_customize"].Size());
  std::string number = std::to_string(place);
  Json& attribute = piece.Member("attribute");
  attribute.Set("customize_curveIndex_" + number, Draw(0, kinds));
  // Grades run from 1 up to and including the record's highest: for 5 the call is Draw(1, 6). A
  // record without that entry gives grade 1.
  attribute.Set("customize_grade_" + number, Draw(1, record["grade_customize"].ToInt(1) + 1));
}

const Action customize("DoAction/equip/customize", [](Account& account, const Json& wanted) {
  Json& piece = Piece(account, wanted["assetID"]);
  int place = wanted["json"]["customize_times"].ToInt();
  if (place < 1 || place > RecordOf(account, piece)["max_customize"].ToInt()) {
    throw Refusal("There is no room for another one.");
  }
  account.Pay(account.Costs(piece, "refineType_customize", place));
  DrawFitting(account, piece, place);
});

const Action reCustomize("DoAction/equip/reCustomize", [](Account& account, const Json& wanted) {
  Json& piece = Piece(account, wanted["assetID"]);
  int place = wanted["json"]["customize_times"].ToInt();
  // DrawFitting writes a grade along with the curve, so a missing grade shows that the place was
  // not filled.
  if (piece["attribute"]["customize_grade_" + std::to_string(place)].IsNull()) {
    throw Refusal("There is nothing there yet.");
  }
  int refine = account.Data().Config("equip_customize_refineID_redo");
  account.Pay(account.Costs(RecordOf(account, piece), refine, place));
  DrawFitting(account, piece, place);
});

const Action clear("DoAction/equip/clearCustomize", [](Account& account, const Json& wanted) {
  Json& piece = Piece(account, wanted["assetID"]);
  int refine = account.Data().Config("equip_customize_refineID_clearAll");
  account.Pay(account.Costs(RecordOf(account, piece), refine, 0));
  // Copied, since entries are removed on the way. The prefix covers both curve and grade of each
  // place and spares levels and affixes.
  Json::Members attributes = piece["attribute"].Entries();
  for (const auto& [name, value] : attributes) {
    if (name.starts_with("customize_")) {
      piece.Member("attribute").Remove(name);
    }
  }
});

// ---- One piece, or a list of them.
const Action sell("DoAction/equip/sell", [](Account& account, const Json& wanted) {
  Json::List pieces = wanted["json"]["assetIDs"].Items();
  if (pieces.empty()) pieces.push_back(wanted["assetID"]);
  Json::List paid;
  for (const Json& assetID : pieces) {
    const Json& record = RecordOf(account, Piece(account, assetID));
    if (!record["canSell"].ToBool()) throw Refusal("Nobody wants to buy that.");
    // The proceeds are gathered and handed out in one go after the loop, once each piece has
    // passed its checks and been removed.
    for (Json& line : Lines(record, "id_sell{0}")) paid.push_back(std::move(line));
    Discard(account, assetID.ToText());
  }
  account.Reward(paid);
});

// The pattern after which Like shapes what the client sends for a preset.
const Json kPreset = Json::Parse(R"({"id": 0, "name": "", "reference": {"*": ""}})");

const Action setPreset("SetPreset", [](Account& account, const Json& wanted) {
  Json& preset = account["preset"].Member("id_" + std::to_string(wanted["id"].ToInt()));
  for (const char* member : {"id", "name", "reference"}) {
    // Members that the request leaves out keep their old value, so a preset can be renamed without
    // touching its pieces.
    if (const Json* value = wanted.Find(member)) preset.Set(member, Like(kPreset[member], *value));
  }
});
}  // namespace
