/*
 * Turns an upgrade of a piece of equipment into a price, a dialog and a server request, all looked
 * up in one table, kRows. Offer finds the row, prices it, lets the row write the dialog and starts
 * Repeat, which waits for the step and may offer the same action again. Exists, IsPossible, Cost
 * and IsAffordable ask the same rows, so a screen and the dialog work from one price. The order
 * matters: a row's price is asked only after its exists and hasRoom have said yes. Sell and
 * Unbinding stand apart from the table.
 */
#include "features/equipment/pieces/EquipActions.h"

#include <algorithm>

#include "core/scenes/CoRoutineHub.h"
#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"
#include "engine/values/Json.h"
#include "features/cards/CardAPI.h"
#include "features/cards/growth/Growth.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyRewards.h"
#include "lobby/ports/ItemDialogPorts.h"
#include "masterdata/account/CurveAbilityData.h"
#include "masterdata/equipment/BuildData.h"
#include "masterdata/equipment/RefineData.h"
#include "masterdata/equipment/RefineTypeAction.h"
#include "masterdata/items/Asset.h"
#include "masterdata/skills/AttributeKey.h"
#include "model/ClientData.h"
#include "net/UserDataResponse.h"
#include "ui/framework/screens/Ask.h"
#include "ui/framework/screens/UIPopUp_.h"

namespace EquipActions {
namespace {
using Dialog = ItemDialogPorts::Consumption;
using Lines = std::vector<Stuff>;
using std::to_string;

// Replaces the row's own dialog when the player has to choose which copy is used up.
constexpr char kCopyDialog[] = "2_lobby_itemConsume_equip_limitbreak";
constexpr FailureCaptions kSale{"", "2_lobby_asset_updateFailed"};

int Config(const char* key) { return ConfigIntData::GetInstance().GetConfig(key); }

// A piece as an action finds it.
struct State {
  // Keeps references only, so a State must not outlive the piece and the record it was made from.
  // A wanted fitting of 0 leaves the choice to Fitting().
  State(const Asset& piece, const EquipmentInformation& record, int wanted)
      : piece(piece), record(record), wanted_(wanted) {}

  // A wanted number wins even when that place is filled, which redoing a fitting needs. Otherwise
  // it is the first free one, and 0 means that none is free.
  int Fitting() const { return wanted_ > 0 ? wanted_ : Pieces::FirstFreeFitting(piece); }
  int Prefix() const { return piece.GetAttribute(AttributeKey::Equip::buildID); }
  int Suffix() const { return piece.GetAttribute(AttributeKey::Equip::buildID_suffix); }
  Lines Require(int type, int level) const {
    return RefineData::GetInstance().GetRefineRequire(record, type, level, {Prefix(), Suffix()});
  }
  // Steps to add to the piece's present values. With enhance at 4, {.enhance = 1} gives the stats
  // at 5 and leaves the other three as they are.
  struct More {
    int enhance = 0, limit = 0, rare = 0, bonus = 0;
  };
  std::string Stats(More more) const {
    return record.GetAbilityString(enhance + more.enhance, piece.limit + more.limit,
                                   piece.rare + more.rare, bonus + more.bonus);
  }
  // A default argument on the overload above could not take its place: the initializers of More
  // may not be used there while State is still being defined.
  std::string Stats() const { return Stats({0}); }
  std::string Title(const char* caption, const std::string& affixes = {}) const {
    return Caption::Get(caption) + Caption::Get("2_equip_customize_timesAndContent_link") +
           affixes + record.GetName();
  }
  std::string FittingsText(const std::vector<EquipmentInformation::Customize>& fittings) const {
    const auto status = record.GetCustomizeAbility(piece.rare, fittings);
    return status ? status->GetAbilityString() : "";
  }

  const Asset& piece;
  const EquipmentInformation& record;
  // Read from the member piece, so these must stay declared after it.
  const int enhance = Pieces::Enhance(piece), bonus = Pieces::Bonus(piece);

 private:
  int wanted_;
};

// ---- Costs. Nothing where the table has no row for a customisation.

using Price = std::optional<Lines>;

// No value and an empty list differ: the first means that the step cannot be had, the second that
// it costs nothing. IsAffordable answers false for the first and true for the second.
Price RowOf(int type, int level) {
  const auto row = RefineData::GetInstance().GetDataInfo(type, level, true);
  return row ? Price(row->GetAllRequire()) : std::nullopt;
}

Price BuildPrice(const State& s) {
  int way = 0;
  const Lines payable = RefineTypeAction::GetReplaceStuff(s.record.refineType_regacha, way, 0);
  // When GetReplaceStuff answers nothing, the last entry of refineType_regacha sets the price, so
  // this row always has one to show. That list must not be empty here.
  return payable.empty() ? s.Require(s.record.refineType_regacha.back(), 0) : payable;
}

// ---- What the dialogs say

void AskFirst(Dialog& dialog, const char* setting, const char* title, const char* question) {
  // Any value but 1 leaves the two texts untouched, and with them the extra question unset.
  if (Config(setting) != 1) return;
  dialog.preAsk_title = Caption::Get(title);
  dialog.preAsk_content = Caption::Get(question);
}

void AskBeforeRefining(Dialog& dialog) {
  AskFirst(dialog, "charaProfile_AskForRefineEquipment", "2_lobby_character_equipRefine_askTitle",
           "2_lobby_character_equipRefine_askInfo");
}

void TellRefine(const State& s, Dialog& dialog) {
  dialog.title = s.Title("2_lobby_character_equipEnhance");
  // The stored value counts from 0 and the shown level from 1: an enhance of 4 reads as level 5
  // now and level 6 after. The order is stats and level before, then stats and level after.
  dialog.lines = {s.Stats(), Caption::Get("x_level_format", to_string(s.enhance + 1)),
                  s.Stats({.enhance = 1}),
                  Caption::Get("x_level_format", to_string(s.enhance + 2))};
  AskBeforeRefining(dialog);
}

void TellBonus(const State& s, Dialog& dialog) {
  dialog.title = s.Title("2_lobby_asset_equip_refineBonus");
  // Unlike the enhance level, the bonus is shown as stored: 4 now, 5 after.
  dialog.lines = {s.Stats(), Caption::Get("2_equip_level_type_2", to_string(s.bonus)),
                  s.Stats({.bonus = 1}),
                  Caption::Get("2_equip_level_type_2", to_string(s.bonus + 1))};
  AskBeforeRefining(dialog);
}

void TellLimit(const State& s, Dialog& dialog) {
  const auto limit = [&](int more) {
    return Caption::Get("2_lobby_itemConsume_equip_limitBreak", to_string(s.piece.limit + more));
  };
  // Reads the price from dialog.fixedConsume, so Offer must have filled that in before it calls
  // this.
  const bool takesCopy = RefineData::IsRequireHadOwn(s.record.id, dialog.fixedConsume);
  dialog.title = takesCopy ? s.record.GetName() : s.Title("2_lobby_asset_equip_limitBreak");
  dialog.lines = {s.Stats(), limit(0), s.Stats({.limit = 1}), limit(1)};
  AskFirst(dialog, "equip_AskForLimitBreak", "2_lobby_equip_limitbreak_askTitle",
           "2_lobby_equip_limitbreak_askInfo");
}

void TellRarity(const State& s, Dialog& dialog) {
  dialog.title = s.Title("2_lobby_asset_equip_rareUp");
  // Both numbers come first here and the stats after them, unlike in the three functions above,
  // whose rows share another dialog.
  dialog.lines = {to_string(s.piece.rare), to_string(s.piece.rare + 1), s.Stats(),
                  s.Stats({.rare = 1})};
}

void TellBuild(const State& s, Dialog& dialog) {
  const BuildData& builds = BuildData::GetInstance();
  const std::string name = builds.GetPrefixName(s.Prefix(), s.Suffix());
  const bool hasPrefix = s.record.regachaID_prefix > 0, hasSuffix = s.record.regachaID_suffix > 0;
  std::string drawn = Caption::Get("2_equip_refreshBuild") + "\n";
  if (hasPrefix) drawn += Caption::Get("2_equip_refreshBuild_hasPrefix");
  // The plus stands only between the two: a piece with just a suffix gets the suffix text alone.
  if (hasPrefix && hasSuffix) drawn += Caption::Get("ui_plus");
  if (hasSuffix) drawn += Caption::Get("2_equip_refreshBuild_hasSuffix");
  // The space belongs to the affixes, so a piece without a build gets no stray one before its
  // name.
  const std::string affixes = name.empty() ? "" : name + " ";
  dialog.title = s.Title("2_equip_refreshBuild", affixes);
  // The second and fourth lines stay empty but keep their places, as the other dialogs also pass
  // four.
  dialog.lines = {Caption::Get("2_lobby_itemConsumer_combineBuild",
                               name.empty() ? Caption::Get("x_none") : name) +
                      "\n" + builds.GetStatus(s.piece).GetAbilityString(),
                  "", drawn, ""};
  // Set without asking a setting, unlike the questions that go through AskFirst.
  dialog.preAsk_title = affixes + s.record.GetName();
  dialog.preAsk_content = Caption::Get("2_equip_refreshBuild_doubleCheckMsg");
  dialog.hint = Caption::Get("2_equip_refreshBuild_hint");
}

// "Attack, Magic or Defence"
std::string PossibleStats(const State& s) {
  std::string text;
  for (const int type : s.record.curveAbility_customize) {
    if (!text.empty()) text += Caption::Get("ability_link_conjunction");
    const auto curve = CurveAbilityData::GetInstance().GetDataInfo(type, s.piece.rare, s.Fitting());
    if (!curve) continue;
    std::string link;
    for (const auto& [key, value] : curve->GetAbilityList()) {
      // The exchange hands back the old link, which is empty before a row's first key and the
      // symbol before each later one. Keys A and B give A, symbol, B.
      text += std::exchange(link, Caption::Get("ability_link_symbol")) + Caption::GetAbility(key);
    }
  }
  return text;
}

void TellFitting(Dialog& dialog, std::string before, std::string after) {
  dialog.lines = {std::move(before), Caption::Get("2_lobby_itemConsumer_customize_hint_before"),
                  std::move(after), Caption::Get("2_lobby_itemConsumer_customize_hint_after")};
}

void TellCustomize(const State& s, Dialog& dialog) {
  const auto fittings = Pieces::Fittings(s.piece);
  const int count = static_cast<int>(fittings.size());
  const std::string before = "2_lobby_itemConsumer_customizeBefore";
  TellFitting(dialog,
              Caption::Get(count == 0 ? before + "_empty" : before,
                           {to_string(count), to_string(s.record.max_customize - count),
                            s.FittingsText(fittings)}),
              Caption::Get("2_lobby_itemConsumer_customizeAfter", PossibleStats(s)));
  dialog.title = s.Title("2_equip_customize");
  dialog.preAsk_title = s.record.GetName();
  dialog.preAsk_content = Caption::Get("2_equip_customize_doubleCheckMsg");
  dialog.hint = Caption::Get("2_equip_customize_hint");
}

void TellRedo(const State& s, Dialog& dialog) {
  auto fittings = Pieces::Fittings(s.piece);
  // Only the fitting to be redone stays, so the text before shows its stats alone. This needs
  // offering.fitting to be set: with 0, Fitting() would name a free place instead of a filled one.
  std::erase_if(fittings, [&](const auto& fitting) { return fitting.slot != s.Fitting(); });
  TellFitting(dialog,
              Caption::Get("2_lobby_itemConsumer_customizeReDoBefire",
                           {Caption::Get("2_equip_customize_times", to_string(s.Fitting())),
                            s.FittingsText(fittings)}),
              Caption::Get("2_lobby_itemConsumer_customizeReDoAfter", PossibleStats(s)));
  dialog.title = s.Title("2_equip_customize_redo");
  dialog.hint = Caption::Get("2_equip_customizeReDo_hint");
}

void TellClear(const State& s, Dialog& dialog) {
  dialog.lines = {Caption::Get("2_lobby_itemConsumer_customizeClearBefore",
                               s.FittingsText(Pieces::Fittings(s.piece))),
                  Caption::Get("2_lobby_itemConsumer_customizeClear_hint_before"),
                  Caption::Get("2_lobby_itemConsumer_customizeClearAfter"),
                  Caption::Get("2_lobby_itemConsumer_customizeClear_hint_after")};
  dialog.title = s.Title("2_equip_customize_clear");
  dialog.hint = Caption::Get("2_equip_customizeClear_hint");
}

// ---- The table

bool TakesFittings(const State& s) { return s.record.CanCustomize(); }
// Stands in the table as hasRoom for redoing and clearing, which need a filled place where
// customising needs a free one.
bool HasFittings(const State& s) { return !Pieces::Fittings(s.piece).empty(); }

// How one action is tested, priced, described and sent. The members are plain function pointers,
// so the lambdas in the table can capture nothing and take all they need from State. In the rows
// below, exists looks at the record alone, that is, at the kind of piece, while hasRoom mostly
// asks about this very piece.
struct Row {
  EquipAction action;
  // The server's word for it, and the configuration's key of its dialog.
  const char *request, *dialog;
  bool (*exists)(const State& s);
  bool (*hasRoom)(const State& s);
  Price (*price)(const State& s);
  void (*tell)(const State& s, Dialog& dialog);
  bool repeats = false;
  // What the player reads when it has no room, and when it does not exist.
  const char *full = nullptr, *missing = nullptr;
};

// Prices are looked up by the value before the step: a piece with enhance 4 pays the row of level
// 4 to reach 5. Customising goes by the number of the place to be filled instead. Rows that end
// without captions make Offer return silently when the step cannot be had. The entries are
// positional, so a new member of Row has to go at the end or be added to each row.
constexpr Row kRows[] = {
    {EquipAction::Refine, "refine", "2_lobby_itemConsume_enhance",
     [](const State& s) { return s.record.refineType_enhance > 0; },
     [](const State& s) { return s.enhance < s.record.GetEnhanceMax(s.piece.rare); },
     [](const State& s) -> Price { return s.Require(s.record.refineType_enhance, s.enhance); },
     TellRefine, true, "2_lobby_equip_max_enhance", "2_lobby_enhance_cant_find_refineType"},
    {EquipAction::RefineBonus, "refineBonus", "2_lobby_itemConsume_enhance",
     [](const State& s) { return s.record.refineType_enhanceBonus > 0; },
     [](const State& s) { return s.bonus < s.record.max_enhanceBonus; },
     [](const State& s) -> Price { return s.Require(s.record.refineType_enhanceBonus, s.bonus); },
     TellBonus, true, "2_lobby_equip_max_enhanceBonus",
     "2_lobby_equip_refineTypeInvalid_enhanceBonus"},
    {EquipAction::LimitBreak, "limitbreak", "2_lobby_itemConsume_enhance",
     [](const State& s) { return s.record.refineType_limit > 0; },
     [](const State& s) { return s.piece.limit < s.record.limit; },
     [](const State& s) -> Price { return s.Require(s.record.refineType_limit, s.piece.limit); },
     TellLimit},
    {EquipAction::RareUp, "rareup", "2_lobby_itemConsume_equip_rareup",
     [](const State& s) { return s.record.refineType_rare > 0; },
     [](const State& s) { return s.piece.rare < s.record.RareMax(); },
     [](const State& s) -> Price { return s.Require(s.record.refineType_rare, s.piece.rare); },
     TellRarity},
    {EquipAction::RefreshBuild, "regacha", "2_lobby_itemConsume_regacha",
     [](const State& s) { return s.record.CanRefreshBuild(); }, [](const State&) { return true; },
     BuildPrice, TellBuild, true},
    {EquipAction::Customize, "customize", "2_lobby_itemConsume_customize", TakesFittings,
     [](const State& s) { return s.Fitting() != 0; },
     [](const State& s) { return RowOf(s.record.refineType_customize, s.Fitting()); },
     TellCustomize, true},
    {EquipAction::ReCustomize, "reCustomize", "2_lobby_itemConsume_customizeReDo", TakesFittings,
     HasFittings,
     [](const State& s) { return RowOf(Config("equip_customize_refineID_redo"), s.Fitting()); },
     TellRedo},
    {EquipAction::ClearCustomize, "clearCustomize", "2_lobby_itemConsume_customizeClear",
     TakesFittings, HasFittings,
     [](const State&) { return RowOf(Config("equip_customize_refineID_clearAll"), 0); }, TellClear},
};

// An action needs its row in the table before it is used anywhere here, as the result of the
// search is dereferenced directly.
const Row& RowFor(EquipAction action) { return *std::ranges::find(kRows, action, &Row::action); }

Price PriceOf(EquipAction action, const Asset& piece, int fitting) {
  // This also guards the next line, since it is true only for a piece that has a record.
  if (!IsPossible(action, piece)) return std::nullopt;
  // The record's pointer is a temporary that lasts to the end of this statement. That is long
  // enough, because the price comes back by value and keeps no reference to the State.
  return RowFor(action).price({piece, *Pieces::RecordOf(piece), fitting});
}

// Whether the player chooses the copy that is used up.
bool TakesCopy(EquipAction action, int pieceID, const Lines& price) {
  return action == EquipAction::LimitBreak && RefineData::IsRequireHadOwn(pieceID, price);
}

// Waits for one step and then offers the next. The arguments are taken by value because the
// routine outlives the call to Offer that started it.
Routine Repeat(Step step, Growth::Step growth, Offering offering) {
  if (!co_await Growth::Take(std::move(growth))) co_return;
  // Fetched again by its id, since the step has changed the piece and the one Offer was given may
  // be out of date.
  const Pieces::Piece piece = Pieces::Owned(step.assetID);
  // Refining from 4 with a maximum of 6 offers 5, then 6, and then ends quietly. Without the
  // IsPossible test, that last round would open the popup for a full piece.
  if (piece && RowFor(step.action).repeats && IsPossible(step.action, *piece)) {
    Offer(step.action, *piece, offering);
  }
}
}  // namespace

bool Exists(EquipAction action, const Asset& piece) {
  const Pieces::Record record = Pieces::RecordOf(piece);
  return record && RowFor(action).exists({piece, *record, 0});
}

bool IsPossible(EquipAction action, const Asset& piece) {
  // Exists must come first: it answers false for a piece without a record, which the right side
  // dereferences.
  return Exists(action, piece) && RowFor(action).hasRoom({piece, *Pieces::RecordOf(piece), 0});
}

Lines Cost(EquipAction action, const Asset& piece, int fitting) {
  // A step that cannot be had and one that is free both give an empty list here; IsAffordable
  // tells them apart.
  return PriceOf(action, piece, fitting).value_or(Lines());
}

bool IsAffordable(EquipAction action, const Asset& piece) {
  const Price price = PriceOf(action, piece, 0);
  return price && std::ranges::all_of(*price, [&](const Stuff& line) {
           // A line that asks for the piece's own id is paid with a copy, so the stock of items is
           // not asked; there has to be a copy that may be sold.
           if (line.id != piece.id)
             return ClientData::instance().IsItemEnough(line.id, line.amount);
           return std::ranges::any_of(Pieces::CopiesOf(piece), &Asset::CanSell);
         });
}

void Offer(EquipAction action, const Asset& piece, Offering offering) {
  const Row& row = RowFor(action);
  const Pieces::Record record = Pieces::RecordOf(piece);
  if (!record || !LobbyMode::instance) return;
  const State state(piece, *record, offering.fitting);
  const Price price = PriceOf(action, piece, offering.fitting);
  if (!price) {
    // With room left, the step itself is missing; without room, the piece is full. A piece at its
    // maximum enhance therefore gets the row's full text. A row without that text shows nothing.
    const char* reason = row.hasRoom(state) ? row.missing : row.full;
    if (reason) UIPopUp_::Open(Caption::Get("uipop_system"), Caption::Get(reason), [] {});
    return;
  }

  const bool isNumbered = action == EquipAction::Customize || action == EquipAction::ReCustomize;
  // Just the two numbered actions carry a fitting. The 0 of the others makes RequestOf leave the
  // number out.
  const Step step{action, piece.assetID, isNumbered ? state.Fitting() : 0};
  Dialog dialog{.assetID = piece.assetID, .fixedConsume = *price};
  row.tell(state, dialog);
  const bool showsWearer = action == EquipAction::Refine || action == EquipAction::RefineBonus;
  // Changes only whom the dialog shows. The step above keeps the piece's own id, so the request is
  // still about the piece.
  if (showsWearer && !offering.wearerID.empty()) dialog.assetID = offering.wearerID;

  // Shared by the three callbacks below: chosen writes the copy's id into it, send reads it, and
  // done gets the step with that id. Separate copies would lose the choice.
  const auto taken = std::make_shared<Step>(step);
  Growth::Step growth{.dialogKey = TakesCopy(action, piece.id, *price) ? kCopyDialog : row.dialog,
                      .cost = std::move(dialog),
                      .chosen = [taken](const std::string& copyID) { taken->materialID = copyID; },
                      .lost = offering.lost,
                      .send =
                          [taken](ServerAPI::callback_sro answered) {
                            // Built at the moment of sending, because the copy's id is not known
                            // before the player has chosen.
                            return RequestOf(*taken)(std::move(answered));
                          },
                      .waitsForResult = false};
  // Takes its own copy of done, as offering is moved into the routine next and is needed whole for
  // a repeat.
  if (offering.done) growth.redraw = [taken, done = offering.done] { done(*taken); };
  CoRoutineHub::GetInstance().StartRoutine(Repeat(step, std::move(growth), std::move(offering)));
}

// A Customize step with fitting 3 sends "customize" with customize_times 3. A fitting of 0 or an
// empty materialID goes out as an empty Json.
Asked::Send RequestOf(const Step& step) {
  return Growth::Action(
      "equip", RowFor(step.action).request, step.assetID,
      step.fitting > 0 ? Json::Object({{"customize_times", step.fitting}}) : Json(),
      step.materialID.empty() ? Json() : Json(step.materialID));
}

// The slot goes out as a list of one, so slot 2 becomes slotIDs [2]. The wearer's id takes the
// argument where RequestOf puts the copy's id.
Asked::Send Unbinding(const std::string& assetID, const std::string& wearerID, int slot) {
  return Growth::Action("equip", "unbind", assetID,
                        Json::Object({{"slotIDs", Json::List{Json(slot)}}}), wearerID);
}

// The ids and the callback are taken by value, since the routine goes on after its caller has
// returned. proceedsClosed is handed on only with the list of proceeds; after a failure the caller
// has just the answer to go by.
RoutineOf<Answer> Sell(std::vector<std::string> assetIDs, std::function<void()> proceedsClosed) {
  const Json sold = Json::Object({{"assetIDs", Json::List(assetIDs.begin(), assetIDs.end())}});
  const Answer answer = co_await Ask(kSale, ServerAPI::DoAction, std::string("equip"),
                                     std::string("sell"), Json(""), Json(), sold);
  // The lobby may have gone while the request was under way, so it is tested after the wait.
  if (answer && LobbyMode::instance) {
    LobbyMode::instance->Rewards().ShowList({.titleKey = "2_lobby_resultTitle_equipSell",
                                             .lines = RewardsOf(answer),
                                             .closeCB = proceedsClosed});
  }
  co_return answer;
}
}  // namespace EquipActions
