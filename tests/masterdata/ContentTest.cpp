// What the master data names has to be there. Each check lists everything that leads nowhere, with
// the table, the record and the member that name it.
#include <regex>

#include "engine/packages/Package.h"
#include "masterdata/ContentTables.h"
#include "masterdata/account/CurveAbilityData.h"
#include "masterdata/account/CurveData.h"
#include "masterdata/account/ExpCurveData.h"
#include "masterdata/account/KnightFlagData.h"
#include "masterdata/account/KnightJobData.h"
#include "masterdata/account/RewardPointData.h"
#include "masterdata/account/RewardRankData.h"
#include "masterdata/account/VIPCurveData.h"
#include "masterdata/account/YggdrasillData.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/cards/CardPotentialData.h"
#include "masterdata/cards/CharBaseData.h"
#include "masterdata/cards/CharEventData.h"
#include "masterdata/cards/CharGossipData.h"
#include "masterdata/cards/CharInfoData.h"
#include "masterdata/cards/CharLinesData.h"
#include "masterdata/cards/PvPLineData.h"
#include "masterdata/equipment/BuildData.h"
#include "masterdata/equipment/EquipTypeData.h"
#include "masterdata/equipment/EquipmentData.h"
#include "masterdata/equipment/RefineData.h"
#include "masterdata/items/ItemData.h"
#include "masterdata/items/QualificationData.h"
#include "masterdata/lobby/BannerData.h"
#include "masterdata/lobby/CampaignListData.h"
#include "masterdata/lobby/ColorSettingData.h"
#include "masterdata/lobby/HelperData.h"
#include "masterdata/lobby/InvisibleButtonData.h"
#include "masterdata/lobby/NextData.h"
#include "masterdata/lobby/NotificationData.h"
#include "masterdata/lobby/TagData.h"
#include "masterdata/lobby/TipData.h"
#include "masterdata/quests/BattleAreaData.h"
#include "masterdata/quests/BattleMapInformation.h"
#include "masterdata/quests/DefPointData.h"
#include "masterdata/quests/ExpeditionAreaData.h"
#include "masterdata/quests/ExpeditionData.h"
#include "masterdata/quests/TaskData.h"
#include "masterdata/quests/TaskGroupData.h"
#include "masterdata/skills/BuffData.h"
#include "masterdata/skills/SkillData.h"
#include "masterdata/skills/SkillEffectData.h"

namespace {
// What the records of each table can have.
struct Record {
  // The name also leads to the file, since Rows reads it with ".json" added. "Point" and "Quest"
  // are the exceptions, gathered from the maps.
  std::string_view table;
  // A function is kept instead of its result, so the list can be constexpr and each description is
  // fetched when a check needs it.
  const TypeInfo& (*info)();
};
// EveryMemberIsRead goes through this list alone. "Scene" and "Radio", which other lists below
// name, have no entry, so their members are not compared with a type.
constexpr Record kRecords[] = {
    {"Banner", &BannerInformation::Info},
    {"Map/BattleArea", &BattleAreaInformation::Info},
    {"Buff", &BuffInformation::Info},
    {"Build", &BuildInformation::Info},
    {"CampaignList", &CampaignListInformation::Info},
    {"Card", &CardInformation::Info},
    {"CardPotential", &CardPotentialInformation::Info},
    {"CharBase", &CharBaseInformation::Info},
    {"CharEvent", &CharEventInformation::Info},
    {"CharGossip", &CharGossipInformation::Info},
    {"CharInfo", &CharInfoInformation::Info},
    {"CharLines", &CharLinesInformation::Info},
    {"ColorSetting", &ColorSettingInformation::Info},
    {"Curve", &CurveInformation::Info},
    {"CurveAbility", &CurveAbilityInformation::Info},
    {"DefPoint", &DefPointInformation::Info},
    {"EquipType", &EquipTypeInformation::Info},
    {"Equipment", &EquipmentInformation::Info},
    {"ExpCurve", &ExpCurveInformation::Info},
    {"Expedition", &ExpeditionInformation::Info},
    {"ExpeditionArea", &ExpeditionAreaInformation::Info},
    {"Helper", &HelperInformation::Info},
    {"InvisibleButton", &InvisibleButtonInformation::Info},
    {"Item", &ItemInformation::Info},
    {"KnightFlag", &KnightFlagInformation::Info},
    {"KnightJob", &KnightJobInformation::Info},
    {"Next", &NextInformation::Info},
    {"Notification", &NotificationInformation::Info},
    {"PvPLine", &PvPLineInformation::Info},
    {"Qualification", &QualificationInformation::Info},
    {"Refine", &RefineInformation::Info},
    {"RewardPoint", &RewardPointInformation::Info},
    {"RewardRank", &RewardRankInformation::Info},
    {"Skill", &SkillInformation::Info},
    {"SkillEffect", &SkillEffectInformation::Info},
    {"Tag", &TagInformation::Info},
    {"Task", &TaskInformation::Info},
    {"TaskGroup", &TaskGroupInformation::Info},
    {"Tips", &TipInformation::Info},
    {"VIPCurve", &VIPCurveInformation::Info},
    {"Yggdrasill", &YggdrasillInformation::Info},
    {"Point", &BattleMapPoint::Info},
    {"Quest", &BattleMapInformation::Info},
};

// "#" in a member's name stands for any number.
struct Reference {
  // The member is turned into a pattern that has to match the whole name: "id_gift#" takes
  // id_gift1 and id_gift12, but not id_gift.
  std::string_view table, member;
  // Tables whose ids these are, or TABLE.MEMBER where it is found by something else.
  std::string_view targets;
};
// Several tables are parted by spaces, and an id is accepted if any one of them has it.
constexpr std::string_view kStuff = "Item Equipment Card Qualification";
// The value may be one id or a list of them, and whole numbers up to 0 count as none. Curve types
// are looked up one by one, so a pair of type1 and type2 can pass without a row that has both.
constexpr Reference kReferences[] = {
    {"Buff", "learnRefineType", "Refine.type"},
    {"Buff", "resistBuf", "Buff"},
    {"Buff", "tickEffects", "SkillEffect"},
    {"Build", "buffID", "Buff"},
    {"Card", "awakenRefineType", "Refine.type"},
    {"Card", "awakenSPRefineType", "Refine.type"},
    {"Card", "awakenUltimate", "Skill"},
    {"Card", "dialog", "CharLines"},
    {"Card", "equipmentType", "EquipType"},
    {"Card", "expCurve", "ExpCurve.curve"},
    {"Card", "kizunaCurve", "ExpCurve.curve"},
    {"Card", "id_extraRequire#", "Item"},
    {"Card", "libraryInfo", "CharBase CharInfo"},
    {"Card", "originIDBind", "Card"},
    {"Card", "potentialType", "CardPotential.type"},
    {"Card", "pskill", "Skill"},
    {"Card", "refineType_limitBreak", "Refine.type"},
    {"Card", "refineType_rareUp", "Refine.type"},
    {"Card", "skills", "Skill"},
    {"Card", "tag", "Tag"},
    {"Card", "ultimate", "Skill"},
    {"CardPotential", "curveAbilityType1", "CurveAbility.type1"},
    {"CardPotential", "curveAbilityType2", "CurveAbility.type2"},
    {"CardPotential", "refineType", "Refine.type"},
    {"CharEvent", "cardID", "Card"},
    {"CharEvent", "rewardID", kStuff},
    {"CharGossip", "cardID", "Card"},
    {"CharInfo", "favoriteItem", "Item"},
    {"CharLines", "id", "Card"},
    {"Equipment", "abCurve_enhanceBonus", "CurveAbility.type1"},
    {"Equipment", "curveAbilityType1_enhance", "CurveAbility.type1"},
    {"Equipment", "curveAbilityType1_limitBreak", "CurveAbility.type1"},
    {"Equipment", "curveAbilityType2_enhance", "CurveAbility.type2"},
    {"Equipment", "curveAbilityType2_limitBreak", "CurveAbility.type2"},
    {"Equipment", "curveAbility_customize", "CurveAbility.type1"},
    {"Equipment", "id_sell#", kStuff},
    {"Equipment", "refineType_customize", "Refine.type"},
    {"Equipment", "refineType_enhance", "Refine.type"},
    {"Equipment", "refineType_enhanceBonus", "Refine.type"},
    {"Equipment", "refineType_limit", "Refine.type"},
    {"Equipment", "refineType_rare", "Refine.type"},
    {"Equipment", "refineType_regacha", "Refine.type"},
    {"Equipment", "type", "EquipType"},
    {"Expedition", "areaID", "ExpeditionArea"},
    {"Expedition", "availableCards", "Card"},
    {"Expedition", "id_gift#", kStuff},
    {"Expedition", "id_loots#", kStuff},
    {"Expedition", "limitTag", "Tag"},
    {"Expedition", "mapPreNode", "Expedition"},
    {"Expedition", "reduceCDTimeCurve", "Curve.type"},
    {"Expedition", "refineType", "Refine.type"},
    {"Expedition", "requireCards", "Card"},
    {"ExpeditionArea", "questAreaID", "Map/BattleArea"},
    {"Item", "paramA1", "Card"},
    {"Next", "CardID", "Card"},
    {"Next", "helperKey", "Helper.flag"},
    {"Quest", "areaID", "Map/BattleArea"},
    {"Quest", "cardID", "Card"},
    {"Quest", "id_gift#", kStuff},
    {"Quest", "id_loots#", kStuff},
    {"Quest", "nextArea", "Map/BattleArea"},
    {"Point", "id", "Card"},
    {"RewardPoint", "curve", "ExpCurve.curve"},
    {"RewardPoint", "id_gift#", kStuff},
    {"RewardRank", "id_gift#", kStuff},
    {"Scene", "faceID", "Card"},
    {"Scene", "to", "Scene.tag"},
    {"Skill", "awakenRefineType", "Refine.type"},
    {"Skill", "buf", "Buff"},
    {"Skill", "bufReduce", "Buff"},
    {"Skill", "effects", "SkillEffect"},
    {"Skill", "forgetRefineType", "Refine.type"},
    {"Skill", "learnRefineType", "Refine.type"},
    {"Skill", "refineType", "Refine.type"},
    {"SkillEffect", "buf", "Buff"},
    {"SkillEffect", "bufReduce", "Buff"},
    {"Task", "cardID", "Card"},
    {"Task", "gift_id_#", kStuff},
    {"Task", "groupID", "TaskGroup"},
    {"Task", "qualification", "Qualification"},
    {"VIPCurve", "id_gift#", kStuff},
    {"Yggdrasill", "requireID", "Yggdrasill"},
};

// Members that say together where an asset is: package, asset and, where `inner` is set, what is
// asked for within it. "=" begins what the client puts there itself.
struct AssetReference {
  // The members are parted by spaces and joined with slashes in this order. The last one also
  // decides whether a record is checked: if the record does not have it, it names no asset.
  std::string_view table, members;
  AssetKind kind;
  // This is the key in the asset's text under which the inner names stand. Left empty, it is
  // enough that the asset exists.
  std::string_view inner = {};
};
constexpr std::string_view kSprites = "sprites", kSkins = "skins";
// For PvPLine the path is "portraits/faces/" and the record's face: package "portraits", atlas
// "faces", and the face as a sprite in it.
constexpr AssetReference kAssets[] = {
    {"Banner", "bannerBundle bannerAsset", AssetKind::Template},
    {"Buff", "atlasName iconName", AssetKind::Atlas, kSprites},
    {"Buff", "=effects prefabName", AssetKind::Template},
    {"Build", "atlasName iconName", AssetKind::Atlas, kSprites},
    {"Card", "atlasName iconName", AssetKind::Atlas, kSprites},
    {"Card", "bgBundle bgAsset", AssetKind::Picture},
    {"Card", "borderAtlas borderName", AssetKind::Atlas, kSprites},
    {"Card", "btIconBundle btIconAsset", AssetKind::Picture},
    {"Card", "btSpineBundle btSpineAsset btSpineSkin", AssetKind::Figure, kSkins},
    {"Card", "mapSpineBundle mapSpineAsset mapSpineSkin", AssetKind::Figure, kSkins},
    {"Card", "s_atlasName s_iconName", AssetKind::Atlas, kSprites},
    {"Card", "tachieBundle tachieAsset", AssetKind::Picture},
    {"Card", "tachieSpineBundle tachieSpineAsset", AssetKind::Figure},
    {"Card", "textureBundle textureName", AssetKind::Picture},
    {"CardPotential", "atlasName iconName", AssetKind::Atlas, kSprites},
    {"CharEvent", "=event_en eventName", AssetKind::Text},
    {"CharEvent", "previewBundle previewAsset", AssetKind::Picture},
    {"CharGossip", "=event_en eventName", AssetKind::Text},
    {"CharLines", "cvBundle voice", AssetKind::Sound},
    {"DefPoint", "atlasName iconName", AssetKind::Atlas, kSprites},
    {"EquipType", "atlasName iconName", AssetKind::Atlas, kSprites},
    {"Equipment", "atlasName iconName", AssetKind::Atlas, kSprites},
    {"Equipment", "borderAtlas borderName", AssetKind::Atlas, kSprites},
    {"Expedition", "BattleBG", AssetKind::Picture},
    {"Expedition", "atlasName iconName", AssetKind::Atlas, kSprites},
    {"ExpeditionArea", "bgTexture", AssetKind::Picture},
    {"Helper", "bannerBundle bannerAsset", AssetKind::Picture},
    {"Item", "atlasName iconName", AssetKind::Atlas, kSprites},
    {"Item", "borderAtlas borderName", AssetKind::Atlas, kSprites},
    {"KnightFlag", "bundleName atlasName iconName", AssetKind::Atlas, kSprites},
    {"Map/BattleArea", "atlasName iconName", AssetKind::Atlas, kSprites},
    {"Map/BattleArea", "bgTexture", AssetKind::Picture},
    {"Next", "iconName", AssetKind::Atlas, kSprites},
    {"PvPLine", "=portraits =faces face", AssetKind::Atlas, kSprites},
    {"PvPLine", "cv", AssetKind::Sound},
    {"Qualification", "atlasName iconName", AssetKind::Atlas, kSprites},
    {"Quest", "BG", AssetKind::Template},
    {"Quest", "BattleBG", AssetKind::Picture},
    {"Quest", "atlasName iconName", AssetKind::Atlas, kSprites},
    {"Quest", "=bgm bgm", AssetKind::Sound},
    {"Quest", "=event_en endStory", AssetKind::Text},
    {"Quest", "=event_en story", AssetKind::Text},
    {"Quest", "previewTeamBG", AssetKind::Template},
    {"Quest", "previewTexture", AssetKind::Picture},
    {"Radio", "=bgm bgm", AssetKind::Sound},
    {"RewardPoint", "atlasName iconName", AssetKind::Atlas, kSprites},
    {"Scene", "=bgm music", AssetKind::Sound},
    {"Scene", "=sfx sound", AssetKind::Sound},
    {"Scene", "cv", AssetKind::Sound},
    {"Skill", "atlasName iconName", AssetKind::Atlas, kSprites},
    {"SkillEffect", "=effects hitPrefabName", AssetKind::Template},
    {"SkillEffect", "=effects prefabName", AssetKind::Template},
};

// Members with the address of a picture on the content server.
constexpr std::pair<std::string_view, std::string_view> kDownloads[] = {
    {"CampaignList", "bannerURL"},
    {"CampaignList", "contentBannerURL"},
    {"TaskGroup", "bannerURL"},
};

// Members that complete a caption's id.
struct CaptionReference {
  // The caption is only the beginning of an id, and the member's number is added to it.
  std::string_view table, member, caption;
};
// A cardType of 1 asks for "ui_kizuna_cardType_1". A member may also hold a list, and then each
// number needs its caption.
constexpr CaptionReference kCaptions[] = {
    {"Card", "cardType", "ui_kizuna_cardType_"},
    {"Card", "job", "2_lobby_filter_JOB_"},
    {"Quest", "starType", "2_lobby_btSettle_starCon_"},
    {"Quest", "winType", "2_lobby_btSettle_winCon_"},
};

// The text of an atlas or a figure, without its picture.
template <AssetKind kKind>
struct Plan {
  Json json;
  // The kind and FromAsset are what let Package::Load make a Plan like any other asset. The text
  // of a story is read the same way, as Plan<AssetKind::Text>.
  static constexpr AssetKind kAssetKind = kKind;
  static std::shared_ptr<Plan> FromAsset(AssetBytes bytes) {
    // Only the text part of the bytes is parsed, so the checks need no decoded picture.
    return std::make_shared<Plan>(Plan{Json::Parse(bytes.data)});
  }
};

// ContentTables has downloaded and set up the tables before a test begins. The checks then read
// the raw JSON through Rows, look things up with IsThere and Missing, and hand what they find to
// Report. What has been read is kept for the rest of the test only, since each test has its own
// fixture object.
class ContentTest : public ContentTables {
 protected:
  // The checks do not fail at the first problem. They gather all of them, and the test fails here
  // once with the whole list.
  void TearDown() override {
    std::string all;
    for (const std::string& problem : problems_) all += "\n  " + problem;
    EXPECT_TRUE(problems_.empty()) << all;
  }

  // Besides the tables there are "Quest", all quests of all areas, "Point", all that stands on
  // their maps, and "Scene", the nodes of all stories.
  const Json::List& Rows(std::string_view table) {
    // The empty entry is made before it is filled. Filling "Quest" or "Point" calls Rows again and
    // adds entries to the map, but a std::map keeps references to its values valid, so `rows`
    // still holds.
    auto [place, isNew] = tables_.try_emplace(std::string(table));
    Json::List& rows = place->second;
    if (!isNew) return rows;
    if (table == "Quest") {
      // Each area names the file with its quests in mapName, and the lists of all these files are
      // put one after another.
      for (const Json& area : Rows("Map/BattleArea")) {
        Append(rows, Read("Map/" + area["mapName"].ToText()));
      }
    } else if (table == "Point") {
      // This goes through "Quest" and so through the areas, whichever of the three is asked for
      // first.
      for (const Json& quest : Rows("Quest")) Append(rows, quest["pointObject"]);
    } else if (table == "Scene") {
      // Each text in this package is a story, written as a list of nodes, and all the lists become
      // one table.
      auto stories = Open("event_en");
      for (const std::string& name : stories->Names(AssetKind::Text)) {
        Append(rows, stories->Load<Plan<AssetKind::Text>>(name)->json);
      }
    } else {
      Append(rows, Read(std::string(table)));
    }
    // A loop over no rows would let every check pass, so an empty or misnamed table counts as a
    // failure of its own. It is told once in a test, because later calls return above.
    EXPECT_FALSE(rows.empty()) << table;
    return rows;
  }

  // Whether a record of these tables has that value.
  bool IsThere(std::string_view targets, const std::string& value) {
    // The whole text of targets is the key, so "Refine.type", which many references share, is
    // gathered from its table once.
    auto [place, isNew] = targets_.try_emplace(std::string(targets));
    std::set<std::string>& known = place->second;
    if (isNew) {
      for (const std::string& target : Split(targets, ' ')) {
        std::vector<std::string> parts = Split(target, '.');
        // Without a dot the records are known by their id. "Refine.type" gathers the type of each
        // row instead.
        std::string member = parts.size() > 1 ? parts[1] : "id";
        // Values are compared as text, so the same form has to be used here and by the caller;
        // both take it from TextOf or Write.
        for (const Json& row : Rows(parts[0])) known.insert(TextOf(row[member]));
      }
    }
    return known.contains(value);
  }

  // What is wrong with the asset of that path; empty when it is there.
  std::string Missing(const AssetReference& asset, std::string path) {
    std::string inner;
    // The last part of the path is then not an asset but something within one.
    // "portraits/faces/smile" becomes the inner name "smile" and the path "portraits/faces", which
    // is split again below.
    if (!asset.inner.empty()) {
      AssetPath split(path);
      inner = split.name;
      path = split.package;
    }
    AssetPath split(path);
    std::shared_ptr<Package> package = Open(std::string(split.package));
    if (!package) return "there is no package " + std::string(split.package);
    // Asking first gives a wrong name or kind its own message and keeps Load to assets that are
    // there.
    if (!package->Has(asset.kind, split.name)) {
      return path + " is no " + std::string(NameOf(asset.kind));
    }
    if (inner.empty()) return {};
    // The kind is a template argument and has to be known when compiling, so a value at run time
    // can only choose between the two calls.
    Json plan = asset.kind == AssetKind::Atlas
                    ? package->Load<Plan<AssetKind::Atlas>>(split.name)->json
                    : package->Load<Plan<AssetKind::Figure>>(split.name)->json;
    // An atlas is searched under "sprites" and a figure under "skins", as the entry in kAssets
    // says.
    return plan[asset.inner].Find(inner) ? "" : path + " has no " + inner;
  }

  // A file from which the local server makes its answers.
  Json Answer(const std::string& address) const {
    std::string file = server_.GetOptions().content + "/answers/" + address + ".json";
    // A file that cannot be read is treated as an empty text. ANewPlayerOwnsWhatThereIs notices
    // this for the player's things by expecting more than none.
    return Json::Parse(ReadFile(file).value_or(""));
  }
  bool IsServed(const std::string& address) const {
    constexpr std::string_view kServer = "http://[cdn]/";
    // The local server knows its files by the path behind the placeholder host. An address that
    // does not begin with this host counts as not served, and so does an empty one.
    return address.starts_with(kServer) && server_.Served(address.substr(kServer.size()));
  }

  void Report(std::string_view table, const Json& row, std::string_view member,
              const std::string& problem) {
    // Tables name their records differently, so all of these keys that the row has are written. A
    // quest of area 3 with the number 12 is told as "Quest 3 12, cardID: ...".
    std::string record;
    for (const char* key :
         {"id", "key", "areaID", "questID", "type", "ordinal", "name", "message"}) {
      if (row.Find(key)) record += " " + TextOf(row[key]);
    }
    // The set drops a message that comes twice and sorts the rest, which keeps the problems of a
    // table together.
    problems_.insert(std::string(table) + record + ", " + std::string(member) + ": " + problem);
  }

  // Write would put quotes around a text. Taking texts as they are lets a key such as "quest" be
  // compared and shown plainly, while numbers are written as JSON.
  static std::string TextOf(const Json& value) {
    return value.IsText() ? value.ToText() : value.Write();
  }
  static std::vector<std::string> Split(std::string_view text, char separator) {
    // The list starts with one empty part, so back() has something to add to and the result has at
    // least one element, even for an empty text. Callers rely on this for parts[0] and back().
    std::vector<std::string> parts(1);
    for (char letter : text) {
      if (letter == separator) {
        parts.emplace_back();
      } else {
        parts.back() += letter;
      }
    }
    return parts;
  }

 private:
  // The text comes from the database that SetUp has downloaded, so this works only after it.
  static Json Read(const std::string& table) {
    return Json::Parse(LocalDatabase::GetTable(table + ".json"));
  }
  static void Append(Json::List& rows, const Json& more) {
    rows.insert(rows.end(), more.Items().begin(), more.Items().end());
  }
  std::shared_ptr<Package> Open(const std::string& name) {
    // A package that is not served stays in the map as null. It is asked for once, and each record
    // that names it still gets its message from Missing.
    auto [place, isNew] = packages_.try_emplace(name);
    if (isNew) {
      // The packages are those built for Android, taken straight from the local server's files
      // without a download.
      if (auto bytes = server_.Served("android/" + name)) {
        place->second = Package::OpenBytes(name, std::move(*bytes));
      }
    }
    return place->second;
  }

  std::map<std::string, Json::List> tables_;
  // The keys are the texts of `targets` as the references write them, not single tables, so "Item"
  // and kStuff have a set each.
  std::map<std::string, std::set<std::string>> targets_;
  std::map<std::string, std::shared_ptr<Package>> packages_;
  std::set<std::string> problems_;
};
}  // namespace

TEST(ContentSourcesTest, TheTablesAreWhatTheWorldSays) {
  // The command ends with something other than 0 if there is no python3, and then the test is
  // skipped instead of failing.
  if (std::system("python3 --version >/dev/null")) GTEST_SKIP() << "needs python3";
  // The script's path is relative, so the test has to run from the directory that holds content/.
  EXPECT_EQ(std::system("python3 content/make/tables --check"), 0);
}

TEST_F(ContentTest, EveryMemberIsRead) {
  // A member the type does not know, such as a misspelt one, would have no effect in the client.
  // Comparing the raw rows with the type's description brings it to light.
  for (const Record& record : kRecords) {
    for (const Json& row : Rows(record.table)) {
      for (const auto& [name, value] : row.Entries()) {
        if (!record.info().Find(name)) Report(record.table, row, name, "is read by nobody");
      }
    }
  }
}

TEST_F(ContentTest, EveryIdLeadsToARecord) {
  for (const Reference& reference : kReferences) {
    // The names in the list consist of letters, digits and underscores, so "#" is the only
    // character that has to be replaced to make a pattern of them.
    std::regex member(std::regex_replace(std::string(reference.member), std::regex("#"), "[0-9]+"));
    for (const Json& row : Rows(reference.table)) {
      for (const auto& [name, value] : row.Entries()) {
        // The match covers the whole name, so "tag" does not also take a longer name that begins
        // with it.
        if (!std::regex_match(name, member)) continue;
        // A single value is put into a list of one, so both forms share the loop. The list is a
        // temporary that lives until the loop ends.
        for (const Json& id : value.IsArray() ? value.Items() : Json::List{value}) {
          // A refine type of -1 or a gift id of 0 says that there is none. Texts are not skipped
          // here and have to be found.
          if (id.IsInt() && id.ToInt() <= 0) continue;
          if (IsThere(reference.targets, TextOf(id))) continue;
          Report(reference.table, row, name,
                 TextOf(id) + " is in none of " + std::string(reference.targets));
        }
      }
    }
  }
}

// As soon as one caption of a kind has been written, all that the tables number are asked for.
TEST_F(ContentTest, NoCaptionOfAKindIsLeftOut) {
  // The captions are kept in a variable because the loops below refer to their entries.
  Json captions = Json::Parse(LocalDatabase::GetTable("LanguageClient.json"));
  for (const CaptionReference& reference : kCaptions) {
    // One id with this beginning is enough, whichever number it ends in. If there is none, the
    // whole kind is passed over.
    bool isBegun =
        std::any_of(captions.Entries().begin(), captions.Entries().end(),
                    [&](auto& entry) { return entry.first.starts_with(reference.caption); });
    if (!isBegun) continue;
    for (const Json& row : Rows(reference.table)) {
      const Json& value = row[reference.member];
      for (const Json& number : value.IsArray() ? value.Items() : Json::List{value}) {
        std::string id = std::string(reference.caption) + number.Write();
        // A row without the member gives null and asks for nothing. The missing caption's full id
        // stands in the report where the member would be.
        if (!number.IsNull() && !captions.Find(id)) Report(reference.table, row, id, "no caption");
      }
    }
  }
}

TEST_F(ContentTest, EveryQuestThatIsWaitedForCanBeWon) {
  // A quest number counts only within its area, so the pair of both is what identifies a quest.
  std::set<std::pair<int, int>> quests;
  for (const Json& quest : Rows("Quest")) {
    quests.emplace(quest["areaID"].ToInt(), quest["questID"].ToInt());
  }
  for (const char* table : {"Quest", "Map/BattleArea", "Expedition", "ExpeditionArea"}) {
    for (const Json& row : Rows(table)) {
      // preBattle has areas as keys and lists of quests as values: {"3": [1, 2]} waits for quests
      // 3-1 and 3-2. JSON keys are texts, hence stoi before the pair is looked up.
      for (const auto& [area, needed] : row["preBattle"].Entries()) {
        for (const Json& quest : needed.Items()) {
          if (quests.contains({std::stoi(area), quest.ToInt()})) continue;
          Report(table, row, "preBattle", "there is no quest " + area + "-" + quest.Write());
        }
      }
    }
  }
  for (const Json& row : Rows("Next")) {
    // Here the quest stands in two plain members. An area of 0 or less means that the record waits
    // for no quest.
    std::pair<int, int> quest(row["LimitArea"].ToInt(), row["LimitStage"].ToInt());
    if (quest.first > 0 && !quests.contains(quest)) Report("Next", row, "LimitStage", "no quest");
  }
}

TEST_F(ContentTest, EveryAssetIsInItsPackage) {
  for (const AssetReference& asset : kAssets) {
    for (const Json& row : Rows(asset.table)) {
      std::string path;
      for (const std::string& member : Split(asset.members, ' ')) {
        // "=bgm" stands for the word bgm itself, while any other member gives the record's value,
        // which may be empty.
        std::string part = member[0] == '=' ? member.substr(1) : row[member].ToText();
        // An empty part adds no slash. With a bundle "cards" and an asset "ilse" the path is
        // "cards/ilse"; without the bundle it is just "ilse".
        path += path.empty() || part.empty() ? part : "/" + part;
      }
      bool isNamed = row.Find(Split(asset.members, ' ').back());
      // The Captain's are named for two builds at once; the tests of the display load them.
      if (!isNamed || path.find('#') != path.npos) continue;
      // A record can be reported several times here, once for each entry of kAssets that leads
      // nowhere.
      std::string problem = Missing(asset, path);
      if (!problem.empty()) Report(asset.table, row, asset.members, problem);
    }
  }
}

TEST_F(ContentTest, EveryUpgradeHasItsPrice) {
  // The lambda asks for the price of each step from `from` up to, but not including, `to`, since
  // the last level has no next one. A card of rarity 3 that can reach 5 is asked about at 3 and 4.
  auto expect = [this](std::string_view table, const SerialDataInfo& record, int prices, int from,
                       int to) {
    for (int level = from; level < to; ++level) {
      if (!RefineData::GetInstance().GetRefineRequire(record, prices, level).empty()) continue;
      // Report wants a JSON row, and these records come from the tables already read into types,
      // so a small object with the id stands in for it.
      Report(table, Json::Object({{"id", record.id}}), std::to_string(prices),
             "nothing is asked for at level " + std::to_string(level));
    }
  };
  for (const CardInformation& card : *CardData::GetInstance().GetTable()) {
    // With a limit of 0 or less the loop has no steps and nothing is asked for.
    expect("Card", card, card.refineType_limitBreak, 0, card.limit);
    // A negative type means that the card's rarity cannot be raised, so its missing prices are no
    // problem.
    if (card.refineType_rareUp < 0) continue;
    expect("Card", card, card.refineType_rareUp, card.rare, card.RareMax());
  }
  for (const EquipmentInformation& piece : *EquipmentData::GetInstance().GetTable()) {
    // How far a piece can be enhanced depends on its rarity, so the count is taken at the highest
    // one and covers the levels of the lower ones.
    expect("Equipment", piece, piece.refineType_enhance, 0, piece.GetEnhanceMax(piece.RareMax()));
    expect("Equipment", piece, piece.refineType_limit, 0, piece.limit);
    expect("Equipment", piece, piece.refineType_rare, piece.rare, piece.RareMax());
    expect("Equipment", piece, piece.refineType_enhanceBonus, 0, piece.max_enhanceBonus);
  }
  for (const SkillInformation& skill : *SkillData::GetInstance().GetTable()) {
    // Skills with a type below 1 have no prices to look up.
    if (skill.refineType < 1) continue;
    expect("Skill", skill, skill.refineType, 0, skill.GetEnhanceMax(true, true));
  }
}

TEST_F(ContentTest, ANewPlayerOwnsWhatThereIs) {
  auto check = [this](const Json& things, std::string_view table) {
    // An answer that is missing or names nothing would otherwise pass, because the loop below
    // would have nothing to do.
    EXPECT_GT(things.Size(), 0U) << table;
    for (const Json& thing : things.Items()) {
      // The table's name is passed where Report expects a member, so the message tells where the
      // thing was looked for.
      if (!IsThere(table, thing["id"].Write())) Report("new player", thing, table, "no such thing");
    }
  };
  Json account = Answer("account/new");
  check(account["item"], "Item");
  check(account["card"], "Card");
  // Cards and items come as lists, but the equipment is an object with a key for each piece. Its
  // values are gathered into a list so that the same check can take them.
  Json::List equipment;
  for (const auto& [asset, thing] : account["asset"].Entries()) equipment.push_back(thing);
  check(equipment, "Equipment");
  Json coupons = Answer("account/coupons");
  // Each code gives a list of things that may be of any of the four kinds, so an id has to be in
  // one of those tables, and no code may be without a gift.
  for (const auto& [code, things] : coupons.Entries()) check(things, kStuff);
}

TEST_F(ContentTest, EveryDownloadIsServed) {
  for (const auto& [table, member] : kDownloads) {
    for (const Json& row : Rows(table)) {
      std::string address = row[member].ToText();
      // A record may do without a picture, so an empty address passes here.
      if (!address.empty() && !IsServed(address)) Report(table, row, member, address);
    }
  }
  // The answer is kept in a variable because the loop goes over a list inside it, which a
  // temporary could take with it.
  const Json notices = Answer("account/notices");
  for (const Json& notice : notices.Items()) {
    // Unlike the tables' records, each notice needs its picture: an empty address is not served
    // and is reported.
    if (!IsServed(notice["bannerURL"].ToText())) Report("notice", notice, "bannerURL", "");
  }
}
