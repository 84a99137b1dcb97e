// What a task says that has to be done. Most tasks have no text of their own: it is put together
// from captions, chosen by the condition and the parameters that it has, and then filled in.
#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "core/texts/LanguageLoader.h"
#include "core/texts/ReplaceAll.h"
#include "engine/values/Contains.h"
#include "engine/values/TextFormat.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/equipment/EquipTypeData.h"
#include "masterdata/lobby/TagData.h"
#include "masterdata/quests/BattleAreaData.h"
#include "masterdata/quests/BattleMapData.h"
#include "masterdata/quests/ExpeditionData.h"
#include "masterdata/quests/TaskData.h"

namespace {
using Information = TaskInformation;
// None leaves the marker as it stands.
using Text = std::optional<std::string>;

// Joins an ID and a number: "2_item_usage_" and 3 look up "2_item_usage_3".
std::string NumberedCaption(std::string_view id, int number) {
  return Caption::Get(std::string(id) + std::to_string(number));
}

template <typename Record>
Text NameOf(const RecordPtr<Record>& record) {
  // No record gives no text, which keeps the marker in place; an empty string would erase it.
  return record ? Text(record->GetName()) : Text();
}

// ---- The caption.

constexpr std::string_view kWithParams[] = {"changestuff",  "cardlimitbreak", "cardenhance",
                                            "skillrefine",  "skillawaken",    "equipenhance",
                                            "equipconsume", "ability"};
// Kept apart from the list above because the two differ: "gacha" names param5 but none of the
// others, and "cardlimitbreak" the reverse.
constexpr std::string_view kWithParam5[] = {"cardenhance", "skillrefine", "equipenhance", "gacha",
                                            "ability"};

// Builds the caption's ID from what the task has set. Condition "cardenhance" with condition2
// "card", param1 101 and param5 10 gives "2_lobby_task_condi_cardenhance_card_param1_param5". The
// order of the endings is part of the ID, so changing it loses the captions.
std::string CaptionKey(const Information& task) {
  std::string key = "2_lobby_task_condi_" + task.condition;
  if (!task.condition2.empty()) {
    // Such a condition2 is itself a text or points to one, so it cannot be part of an ID. A fixed
    // ending takes its place, and Condition2 supplies the text later.
    bool isText = task.condition2.starts_with('#') || task.condition2.starts_with('@');
    key += isText ? "_condition2" : "_" + task.condition2;
  }
  if (Contains(kWithParams, task.condition)) {
    bool isCollection = task.condition2 == "expeditionCollection";
    if (isCollection && !task.pArray1.empty()) key += "_pArray1";
    if (isCollection && !task.pArray2.empty()) key += "_pArray2";
    // Unset is -1, so a parameter of 0 counts as set and adds its ending.
    if (task.param1 >= 0) key += "_param1";
    if (task.param2 >= 0) key += "_param2";
    if (task.param3 >= 0) key += "_param3";
    if (task.param4 >= 0) key += "_param4";
  }
  if (Contains(kWithParam5, task.condition) && task.param5 >= 0) key += "_param5";
  return key;
}

// Puts the prefix of the task's kind, if there is one, before the caption. A caption made for this
// kind and condition together, such as "2_lobby_task_condi_daily_overwrite_gacha", wins over the
// one from CaptionKey.
std::string ComposeText(const Information& task) {
  LanguageLoader& captions = LanguageLoader::GetInstance();
  std::string type = "2_lobby_task_condi_" + task.type();
  std::string prefix = type + "_prefix";
  std::string overwrite = type + "_overwrite_" + task.condition;
  std::string text = captions.IsEmptyCaption(prefix) ? std::string() : Caption::Get(prefix);
  return text + Caption::Get(captions.IsEmptyCaption(overwrite) ? CaptionKey(task) : overwrite);
}

// ---- What takes the place of markers.

Text Deploy(const Information& task) {
  // The empty text removes the marker. It is returned when param4 is unset, or when neither param2
  // nor param3 is set.
  if ((task.param2 < 0 && task.param3 < 0) || task.param4 < 0) return "";
  std::string key = "2_lobby_task_condi_deploy_";
  if (task.param2 >= 0) key += "param2";
  if (task.param3 >= 0) key += "param3";
  return Caption::Get(key);
}

Text Usage(const Information& task) {
  std::string usage = NumberedCaption("2_item_usage_", task.param3);
  // An empty caption leaves the marker visible instead of a gap in the sentence.
  return usage.empty() ? Text() : usage;
}

Text Condition2(const Information& task) {
  const std::string& condition = task.condition2;
  // "#abc" shows the caption "abc"; "@" is followed by JSON with a text for each language;
  // anything else is shown as it is.
  if (condition.starts_with('#')) return Caption::Get(condition.substr(1));
  if (!condition.starts_with('@')) return condition;
  LanguageTable texts;
  if (ReadJson(condition.substr(1), texts)) return LanguageLoader::GetInstance().GetCaption(texts);
  LogWarning("Invalid condition2 format");
  // Text that cannot be read as JSON is shown raw, with its "@".
  return condition;
}

Text Param5(const Information& task) {
  // These two conditions show one more than the stored value: 4 reads as "5" for "skillrefine" and
  // as "4" for "gacha". The marker {star} shows the same field without this step.
  bool isStep = task.condition == "skillrefine" || task.condition == "equipenhance";
  return std::to_string(task.param5 + (isStep ? 1 : 0));
}

Text Battle(const Information& task) {
  std::string key = "2_lobby_task_condi_battle_";
  // A category in param1 goes before the lists, which are then not looked at.
  if (task.param1 >= 0) {
    return Caption::Get(key + "param1", {Caption::GetAreaCategory(task.param1), ""});
  }
  if (task.pArray1.empty()) return Caption::Get(key + "x", {"", ""});
  // Just the first area is named, even when the list has more; the caption chosen below differs
  // for that case.
  int areaID = task.pArray1.front();
  std::string area = BattleAreaData::GetInstance().GetAreaName(areaID);
  key += "pArray1";
  if (task.pArray1.size() != 1) return Caption::Get(key, {area, ""});
  // One area without exactly one quest uses the ending "_-1". So area 3 with quest 7 ends in
  // "pArray1_pArray2", area 3 with no quest or with two in "pArray1_-1", and areas 3 and 4 in
  // "pArray1".
  if (task.pArray2.size() != 1) return Caption::Get(key + "_-1", {area, ""});
  return Caption::Get(key + "_pArray2",
                      {area, BattleMapData::GetInstance().GetQuestName(areaID, task.pArray2[0])});
}

struct Marker {
  std::string_view marker;
  // A plain function pointer, so the lambdas in GetInfo must not capture; what they need comes
  // from the task.
  Text (*text)(const Information& task);
};

// Works through the markers in the order given, on the text as the earlier ones left it. A
// replacement can therefore bring in a later marker, but not one whose turn is over.
void Fill(std::string& text, const Information& task, std::initializer_list<Marker> markers) {
  for (const Marker& marker : markers) {
    // Looks first, so that captions and tables are searched just for markers that occur.
    if (text.find(marker.marker) == std::string::npos) continue;
    if (Text by = marker.text(task)) text = ReplaceAll(std::move(text), marker.marker, *by);
  }
}

// The card, item or the like that a parameter names, and a card's title.
void FillThing(std::string& text, const Information& task) {
  // param1 is tried before param5, and the first marker found ends the search, whether or not its
  // ID is known.
  for (auto [ending, id] :
       {std::pair("#param1}", task.param1), std::pair("#param5}", task.param5)}) {
    std::string marker = std::string("{id") + ending;
    if (text.find(marker) == std::string::npos) continue;
    auto thing = SerialDataInfo::GetDataInfoByID(id);
    if (!thing) return;
    text = ReplaceAll(std::move(text), marker, thing->GetName());
    // The title is filled in for cards alone, and just beside an ID marker with the same ending,
    // since that marker led here.
    if (auto card = std::dynamic_pointer_cast<const CardInformation>(thing)) {
      text = ReplaceAll(std::move(text), std::string("{title") + ending, card->GetTitle());
    }
    return;
  }
}

void FillExpeditions(std::string& text, const Information& task) {
  constexpr std::string_view kOne = "{expedition#param1}", kList = "{expedition#pArray1}";
  bool hasOne = text.find(kOne) != std::string::npos;
  bool hasList = text.find(kList) != std::string::npos;
  std::vector<int> ids;
  // If both markers occur, the name from param1 comes before those of the list.
  if (hasOne) ids.push_back(task.param1);
  if (hasList) ids.insert(ids.end(), task.pArray1.begin(), task.pArray1.end());
  std::string names;
  for (int id : ids) {
    auto expedition = ExpeditionData::GetInstance().GetDataInfo(id);
    // An unknown expedition is passed over before the comma is added, so the names stay evenly
    // joined.
    if (!expedition) continue;
    if (!names.empty()) names += ", ";
    names += expedition->GetName();
  }
  std::string_view marker = hasList ? kList : hasOne ? kOne : "{expedition";
  text = ReplaceAll(std::move(text), marker, names);
}
}  // namespace

std::string Information::GetInfo() const {
  std::string text = SerialDataInfo::GetInfo();
  // A text of the record's own replaces the composed one but goes through the same filling, so it
  // may use the same markers.
  if (text.empty()) text = ComposeText(*this);

  // What one marker brings in may hold markers that come after it.
  Fill(text, *this,
       {{"{amount}", [](const Information& task) -> Text { return CountText(task.amount); }},
        {"{deploy}", Deploy}});
  // Runs after {deploy} and before the other parameters, so a thing's marker in the deploy caption
  // is still filled.
  FillThing(text, *this);
  Fill(text, *this,
       {{"{tag#param3}",
         [](const Information& task) { return NameOf(TagData::GetInstance().Find(task.param3)); }},
        {"{usage#param3}", Usage},
        {"{equiptype#param4}", [](const Information& task) {
           return NameOf(EquipTypeData::GetInstance().Find(task.param4));
         }}});
  FillExpeditions(text, *this);
  // {condition2} leads this group because its text may hold the markers below it, such as
  // {param2}. Markers from the earlier steps would stay unfilled there.
  Fill(text, *this,
       {{"{condition2}", Condition2},
        {"{param2}", [](const Information& task) -> Text { return std::to_string(task.param2); }},
        {"{param4}", [](const Information& task) -> Text { return std::to_string(task.param4); }},
        {"{param5}", Param5},
        {"{hourBegin}",
         [](const Information& task) -> Text { return task.time().GetTC_HourBegin(); }},
        {"{hourEnd}", [](const Information& task) -> Text { return task.time().GetTC_HourEnd(); }},
        {"{battle}", Battle},
        {"{star}", [](const Information& task) -> Text { return std::to_string(task.param5); }},
        {"{cardType}",
         [](const Information& task) -> Text {
           // What param4 means depends on the marker: here the number of a card type, under
           // {skillType} that of a skill type, and under {param4} the bare number.
           return NumberedCaption("2_lobby_filter_CARDTYPE_", task.param4);
         }},
        {"{rareType}",
         [](const Information& task) -> Text { return Caption::GetRare(task.param2); }},
        {"{skillType}",
         [](const Information& task) -> Text {
           return NumberedCaption("2_lobby_filter_SKILLTYPE_", task.param4);
         }},
        {"{cardKizuna}", [](const Information& task) -> Text {
           return CardData::GetKizunaNameByCardType(task.param4);
         }}});
  return text;
}
