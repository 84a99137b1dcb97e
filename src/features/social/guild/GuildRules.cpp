/*
 * Answers what the guild screens have to know: whether a guild may be founded, who may be given
 * which position, what a donation brings and costs, and how an entry of the log reads. The answers
 * are worked out on each call from the configuration, the master data and the account; nothing is
 * kept here. Most of it reads the player's profile, which has to be loaded first.
 */
#include "features/social/guild/GuildRules.h"

#include <utility>

#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "core/texts/LanguageLoader.h"
#include "engine/Log.h"
#include "engine/values/Rounding.h"
#include "masterdata/account/CurveData.h"
#include "masterdata/account/ExpCurveData.h"
#include "masterdata/items/ItemData.h"
#include "masterdata/quests/DefPointData.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "model/social/KnightActionLog.h"
#include "model/social/KnightPositionName.h"
#include "ui/framework/screens/Questions.h"

namespace GuildRules {
namespace {
using std::to_string;

int Config(std::string_view key) { return ConfigIntData::GetInstance().GetConfig(key); }
const UserInfo& Profile() { return *ClientData::instance().myProfile; }

// Gems are compared by amount, other items through IsItemEnough. An amount of 1 takes the caption
// without a number.
Condition Owning(const ItemInformation& item, int amount) {
  const ClientData& account = ClientData::instance();
  const bool isMet = account.CheckItemIsGem(item.id) ? account.GetAmount(item.id) >= amount
                                                     : account.IsItemEnough(item.id, amount);
  if (amount == 1) {
    return {isMet, Caption::Get("2_lobby_knight_createCondition_item", item.GetName())};
  }
  return {isMet, Caption::Get("2_lobby_knight_createCondition_items",
                              {item.GetName(), CountText(amount)})};
}

int DonationCost(const DefPointInformation& point) {
  // Under any rule but "curve", consume_value is the price itself; under "curve" it names the
  // curve to look in.
  if (point.consume_rule != "curve") return point.consume_value;
  constexpr int kBeyondTheCurve = 100;
  // The step on the curve rises as points are used up: with a max_limit of 10, 10 points left give
  // step 1 and 7 left give step 4. The cast clamps a result that does not fit an int.
  const int ordinal =
      SaturatingCast<int>(point.max_limit + 1.0 - RoundToInt(Profile().GetPoint(point.key)));
  const auto step = CurveData::GetInstance().GetDataInfo(point.consume_value, ordinal);
  // A step that the curve does not have costs 100.
  return step ? step->param : kBeyondTheCurve;
}

std::string NameIn(const KnightActionLog& log, const std::string& UID) {
  // An entry without such a person gives an empty text; the player's own id reads as the caption
  // for "me".
  if (UID.empty()) return {};
  return UID == Profile().UID ? Caption::Get("ui_me") : log.nameLibrary.Get(UID);
}

std::string TargetsOf(const KnightActionLog& log) {
  std::string names;
  for (const std::string& UID : log.targetUIDList) {
    // The separator goes between names and not before the first.
    if (!names.empty()) names += Caption::Get("2_lobby_knight_log_name_symbol");
    names += NameIn(log, UID);
  }
  return names;
}
}  // namespace

const std::string& GuildID() { return Profile().knightUID; }

std::vector<Condition> FoundingConditions() {
  std::vector<Condition> conditions;
  // A total below 1 means that no level is required. The level is worked out for the text alone;
  // the test compares experience with experience.
  if (const int total = Config("2_lobby_knight_createCondition_totalExp"); total >= 1) {
    const int level = ExpCurveData::GetInstance().GetLevelByExp(total, Config("playerExpCurve"));
    conditions.push_back({Profile().experience >= total,
                          Caption::Get("2_lobby_knight_createCondition_level", to_string(level))});
  }
  // The keys count from 0, so a count of 2 reads those ending in 0 and 1.
  for (int i = 0; i < Config("2_lobby_knight_createCondition_count"); ++i) {
    const int id = Config("2_lobby_knight_createCond_id_" + to_string(i));
    const int amount = Config("2_lobby_knight_createCond_amount_" + to_string(i));
    if (const auto item = ItemData::GetInstance().Find(id)) {
      conditions.push_back(Owning(*item, amount));
    } else {
      // An unknown item is logged and gives no condition, so the list can be shorter than the
      // count.
      LogError("Invalid create knight condition, item id: " + to_string(id));
    }
  }
  return conditions;
}

// A greater value is a lower rank; an equal one is not below.
bool IsBelowPlayer(KnightPosition position) { return position > Profile().knightPosition; }

bool MayAppoint(KnightPosition position) {
  // The president may give any position, including the president's own; others may give those
  // below themselves.
  return Profile().knightPosition == KnightPosition::President || IsBelowPlayer(position);
}

std::optional<std::string> DonationQuestion() {
  const auto point =
      DefPointData::GetInstance().GetDataInfo(DefPointData::Type::sp_knightcontribute);
  // Without data for the donation there is no question to ask.
  if (!point) return std::nullopt;
  const std::string gain = CountText(Config("2_lobby_knight_donate_addContribute"));
  // With nothing in the play log yet, the question names the gain and no price.
  if (ClientData::instance().GetPlayLogCount(point->playLogKey) == 0) {
    return Caption::Get("2_lobby_knight_donate_first", gain);
  }
  const auto gem = ItemData::GetInstance().Find(Config("itemIDForFreeGem"));
  // If the gem is not found its name stays empty, and the question is asked all the same.
  return Caption::Get("2_lobby_knight_donate_afterFirst",
                      {gain, gem ? gem->GetName() : "", CountText(DonationCost(*point))});
}

std::optional<std::string> Sentence(const KnightActionLog& log) {
  const std::string id = "2_lobby_knight_log_" + log.actionType;
  // An action type without a caption gives a warning and no sentence, so the caller has to expect
  // an empty result.
  if (LanguageLoader::IsEmptyCaption(id, Caption::Get(id))) {
    LogWarning("No this caption (key: " + id + ")");
    return std::nullopt;
  }
  const bool hasPosition = log.knightPosition != KnightPosition::Undefined;
  // The order has to fit the places in the captions: who acted, the target, all targets, the
  // contribution, the position. What an entry lacks is passed as empty text, so the others keep
  // their places.
  return Caption::Get(
      id, {NameIn(log, log.UID), NameIn(log, log.targetUID), TargetsOf(log),
           log.contribution >= 1 ? CountText(log.contribution) : "",
           hasPosition ? Caption::GetKnight_Position(PositionName(log.knightPosition)) : ""});
}

// The question carries the key of its limit, and the number is read from the configuration at each
// call.
RoutineOf<std::optional<std::string>> AskFor(TextQuestion question, std::string value) {
  return AskForText(
      Caption::Get(question.title), Caption::Get(question.message),
      {"", std::move(value), Config(question.limitKey), TextValidation::None, question.changeHint});
}
}  // namespace GuildRules
