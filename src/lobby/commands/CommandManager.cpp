/*
 * Turns a navigation command into an open screen of the lobby. Execute first asks
 * PrecheckCanExecute for a reason to refuse, then redirects a quest that belongs to a campaign,
 * and otherwise looks the type up in kDestinations. The entry yields the screen's names, from a
 * key or a function. OpenScreen opens that screen hidden, the entry's setUp passes the command's
 * values to it, and only then is it activated, unless setUp answers false. A sweep (MOBUP) leaves
 * this path before a screen is opened and goes to a feature port.
 */
#include "lobby/commands/CommandManager.h"

#include <algorithm>
#include <optional>

#include "core/Port.h"
#include "core/scenes/CoRoutineHub.h"
#include "core/settings/ConfigStringData.h"
#include "core/texts/Caption.h"
#include "engine/Log.h"
#include "engine/objects/Object.h"
#include "engine/values/TextFormat.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyPanels.h"
#include "lobby/QuestMapScreen.h"
#include "lobby/ScreenName.h"
#include "lobby/commands/CommandData.h"
#include "lobby/commands/Destinations.h"
#include "lobby/ports/FeaturePorts.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CharBaseData.h"
#include "masterdata/items/Stuff.h"
#include "masterdata/lobby/NextData.h"
#include "masterdata/quests/BattleAreaData.h"
#include "masterdata/quests/BattleMapData.h"
#include "masterdata/quests/ExpeditionData.h"
#include "model/ClientData.h"
#include "model/features/CampaignInfo.h"
#include "ui/framework/Ports.h"
#include "ui/framework/screens/UILoading.h"
#include "ui/framework/screens/UIPopUp_.h"
#include "ui/framework/screens/UIViewFlow.h"

namespace {

using Options = CommandExecuteOptions;

constexpr char kCharacterSelector[] = "2_lobby_CharacterSelector";
// In place of a campaign's quest.
constexpr int kMapWithoutQuest = -2;

void ShowRefusal(const std::string& reason) {
  UIPopUp_::Open(Caption::Get("uipop_system"), reason, [] {});
}

// Lets code that knows only UIPorts open the item finder. Id and amount travel as param1 and
// param2, from which SetUpFinder makes its Stuff.
const FillPort<UIPorts> filled([](UIPorts& ports) {
  ports.speedAccess = [](int id, int amount) {
    CommandManager::Execute(CommandData(CommandType::SPEED_ACCESS, id, amount));
  };
});

// ---- Which screen it is, where the type alone does not tell.

ScreenName OwnNamesOr(const CommandData& command, const char* key) {
  // The command's pair counts only when it is complete. Otherwise both names come from the key; a
  // lone bundle is not combined with the configured asset.
  const ScreenName own{command.strParam1, command.strParam2};
  return own.IsComplete() ? own : ScreenName::ByKey(key);
}
ScreenName TaskNames(const CommandData& command) { return OwnNamesOr(command, "2_lobby_task"); }
ScreenName TaskGroupNames(const CommandData& command) {
  return OwnNamesOr(command, "2_lobby_taskGroup");
}
ScreenName CampaignNames(const CommandData& command) {
  return {ResolveName(command.strParam1, Hash::IsConfigKey),
          ResolveName(command.strParam2, Hash::IsConfigKey)};
}
// These keys end in a kind.
ScreenName NamesOfKind(const std::string& key, const std::string& kind) {
  // "2a_pve" with "worldboss" reads 2a_pve_uiBundle_worldboss and 2a_pve_uiAsset_worldboss.
  auto& config = ConfigStringData::GetInstance();
  return {config.GetConfig(key + "_uiBundle_" + kind), config.GetConfig(key + "_uiAsset_" + kind)};
}
ScreenName ArenaNames(const CommandData& command) {
  return NamesOfKind("20_pvp_entrance", command.strParam1);
}
ScreenName WorldBossNames(const CommandData&) { return NamesOfKind("2a_pve", "worldboss"); }

bool IsBaseCharacterOpen(int id) {
  const std::string key =
      Format(ConfigStringData::GetInstance().GetConfig("z_next_get_base_character_key"), id);
  // The hint is dropped: CardNames answers a locked character with the selector, not with a
  // dialog.
  std::string hint;
  return NextData::GetInstance().IsUnlock(hint, key);
}

bool OwnsCard(int id) {
  const CardList& cards = ClientData::instance().myCards;
  return id != -1 &&
         std::any_of(cards.begin(), cards.end(), [id](const auto& card) { return card->id == id; });
}

ScreenName CardNames(const CommandData& command) {
  const bool isBase = CharBaseData::GetInstance().IsBaseChar(command.param1);
  // CardRefusal turns away an unowned card before Execute comes here, except for -1, which names
  // no card. HasScreen asks without that check, so unowned ids need an answer too.
  if (!OwnsCard(command.param1)) {
    return ScreenName::ByKey(isBase ? kCharacterSelector : "2_lobby_character");
  }
  if (!isBase) return ScreenName::ByKey("2_lobby_charaProfile");
  return ScreenName::ByKey(IsBaseCharacterOpen(command.param1) ? "2_lobby_baseCharaProfile"
                                                               : kCharacterSelector);
}

RecordPtr<ExpeditionInformation> ExpeditionOf(const CommandData& command) {
  return command.param1 == -1 ? nullptr : ExpeditionData::GetInstance().GetDataInfo(command.param1);
}
// The character whom the expedition belongs to; 0 for none.
int CharacterOf(const CommandData& command) {
  auto expedition = ExpeditionOf(command);
  // Negative ids become 0, because callers use the result as a condition and -1 would count as a
  // character.
  return expedition ? std::max(expedition->referenceBaseCardID, 0) : 0;
}

ScreenName ExpeditionNames(const CommandData& command) {
  // Only "isntEternal" leads on to the expedition screens. Any other word, the empty one included,
  // ends at the idle map.
  if (command.strParam1 == "quickBattle") return ScreenName::ByKey("2_lobby_QuestMapPanel");
  if (command.strParam1 != "isntEternal") return ScreenName::ByKey("2_lobby_IdleGameMapPanel");
  return ScreenName::ByKey(CharacterOf(command) ? "2_lobby_expedition"
                                                : "2_lobby_expeditionOverview");
}

// ---- What the screen is told before it shows. Each answers whether it shall be shown.

void TakeCloseCallback(Object& screen, const CommandData& command) {
  UIViewFlow* flow = screen.Get<UIViewFlow>();
  // A command without a callback leaves the one that the flow already has.
  if (flow && command.closeCB) flow->closeCB = command.closeCB;
}

bool SetUpShop(Object& screen, const CommandData& command, const Options&) {
  if (auto* shop = screen.Get<CommerceScreen>()) {
    shop->PresetSelect("shop", command.param1, command.param2, -1);
  }
  TakeCloseCallback(screen, command);
  return true;
}

bool SetUpShopAbove(Object& screen, const CommandData& command, const Options& options) {
  auto* shop = screen.Get<ShopScreen>();
  // Only a ShopScreen can take the context. Any other screen stays hidden then, rather than
  // showing an offer that ignores it; without a context it is set up like the ordinary shop.
  if (!shop && options.shopOpenContext) {
    LogWarning("ShopOpenContext requires UIShopPanel.");
    return false;
  }
  if (!shop) return SetUpShop(screen, command, options);
  shop->PresetSelect(command.param1, command.param2, "", options.shopOpenContext);
  TakeCloseCallback(screen, command);
  return true;
}

bool SetUpPacks(Object& screen, const CommandData& command, const Options&) {
  if (auto* commerce = screen.Get<CommerceScreen>()) {
    // SHOP opens the same screen with "shop" and its two numbers in the middle. Here those stay -1
    // and the pack's number goes last.
    commerce->PresetSelect("cashier", -1, -1, command.param1);
  }
  TakeCloseCallback(screen, command);
  return true;
}

bool SetUpPack(Object& screen, const CommandData& command, const Options&) {
  auto* card = screen.Get<PackScreen>();
  if (card && command.type == CommandType::CASHIER_BUTTON) {
    card->OfferWhileForSale(command.param1);
  } else if (card) {
    card->Offer(command.param1);
  }
  // Execute therefore does not activate this screen; showing it is left to the PackScreen calls
  // above.
  return false;
}

bool SetUpTask(Object& screen, const CommandData& command, const Options&) {
  if (auto* tasks = screen.Get<TaskScreen>()) {
    tasks->PresetSelect(command.param1, command.param2, command.pArray1);
  }
  return true;
}

bool SetUpTaskGroup(Object& screen, const CommandData& command, const Options&) {
  if (auto* groups = screen.Get<TaskGroupScreen>()) {
    // 0 and every negative number become -1, so the screen gets a single value for "no group".
    groups->PresetSelect(command.param1 < 1 ? -1 : command.param1, command.pArray1);
  }
  return true;
}

bool SetUpGacha(Object& screen, const CommandData& command, const Options&) {
  auto* gacha = screen.Get<GachaScreen>();
  if (gacha && command.param1 != -1) gacha->PresetSelect(command.param1);
  return true;
}

// A locked or missing target leaves the player at the areas of its kind.
void PresetQuest(QuestScreen& quests, int areaID, int questID) {
  auto area = areaID == -1 ? nullptr : BattleAreaData::GetInstance().GetDataInfo(areaID);
  // Without a known area there is no lock to check and no category to fall back on, so the numbers
  // are passed on unchanged.
  if (!area) return quests.PresetSelect(areaID, questID);
  std::string reason = area->GetLockStatus().lockReason;
  // The area's lock comes first; the quest is looked up only in an open area. An open area without
  // a known quest selects the area's category.
  if (reason.empty()) {
    auto quest =
        questID == -1 ? nullptr : BattleMapData::GetInstance().GetDataInfo(areaID, questID);
    if (!quest) return quests.PresetSelect(area->category);
    reason = quest->GetLockStatus().lockReason;
  }
  if (reason.empty()) return quests.PresetSelect(areaID, questID);
  // QuestRefusal checks only the quest's lock when both numbers are given. If quest 12 is open but
  // its area 3 is locked, the command gets this far, the dialog names the area's reason and the
  // screen falls back to the category.
  ShowRefusal(reason);
  quests.PresetSelect(area->category);
}

bool SetUpQuest(Object& screen, const CommandData& command, const Options&) {
  if (auto* quests = screen.Get<QuestScreen>()) {
    PresetQuest(*quests, command.param1, command.param2);
  }
  return true;
}

bool SetUpMemories(Object& screen, const CommandData& command, const Options&) {
  if (auto* memories = screen.Get<QuestScreen>()) memories->PresetSelect(command.param1, -1);
  return true;
}

bool SetUpCard(Object& screen, const CommandData& command, const Options&) {
  // CardNames picks among several screens, so either component may be missing. The one that is
  // there gets set up.
  if (auto* card = screen.Get<CardScreen>()) card->InitialData(command.strParam1);
  if (auto* selector = screen.Get<CharacterSelectorScreen>()) selector->SetupForProfiles();
  return true;
}

bool SetUpEquipment(Object& screen, const CommandData& command, const Options&) {
  UIPorts::Current().fillEquipmentInfo(screen, ClientData::instance().GetAsset(command.strParam1));
  return true;
}

bool SetUpBag(Object& screen, const CommandData& command, const Options&) {
  const bool isItems = command.type == CommandType::BACKPACK_ITEM;
  if (auto* bag = screen.Get<BagScreen>()) {
    bag->PresetPage(isItems ? BagScreen::Page::Items : BagScreen::Page::Equipment);
  }
  return true;
}

bool SetUpExpedition(Object& screen, const CommandData& command, const Options&) {
  if (auto* map = screen.Get<QuestMapScreen>()) {
    const LobbyMode& lobby = *LobbyMode::instance;
    // The quick battle map starts from the lobby's current main area and quest; the command's own
    // numbers are not used.
    map->PresetData(lobby.Panels().GetMain_PlayerAreaID(), lobby.Panels().GetMain_PlayerQuestID());
  } else if (auto* idleMap = screen.Get<IdleMapScreen>()) {
    idleMap->Setup(command.param1);
  } else if (auto* expeditions = screen.Get<ExpeditionScreen>();
             expeditions && CharacterOf(command)) {
    expeditions->SpecifyCharacterID(CharacterOf(command));
    // With a character the screen is not activated by Execute. Without one, an ExpeditionScreen
    // reaches the end and is shown like the others.
    return false;
  }
  return true;
}

// It shows itself, or closes when there is no such item.
bool SetUpFinder(Object& screen, const CommandData& command, const Options&) {
  if (auto* finder = screen.Get<ItemFinder>()) {
    finder->Setup(Stuff(command.param1, command.param2), nullptr, {});
  }
  return false;
}

void GoToMap(Ref<Object> screen, int questID) {
  // The screen must have a CampaignScreen, as the result of Get is used unchecked here and in
  // PVEToMap; both callers look for it first.
  QuestScreen* map = screen->Get<CampaignScreen>()->Map();
  // The quest is chosen before the map appears. A negative number, such as kMapWithoutQuest, skips
  // the choice and still goes to the map.
  if (map && questID >= 0) map->PresetSelect(-1, questID);
  CoRoutineHub::GetInstance().StartRoutine(CommandManager::PVEToMap(screen));
}

bool SetUpWorldBoss(Object& screen, const CommandData& command, const Options&) {
  auto* campaign = screen.Get<CampaignScreen>();
  if (campaign && command.strParam2 == "map") {
    // The screen is still hidden here, so the step to the map waits for its callback. That runs
    // after this function has returned, which is why it holds a Ref and a copy of the number
    // instead of references.
    campaign->SetEnableCB(
        [ref = Ref<Object>(screen), questID = command.param2] { GoToMap(ref, questID); });
  }
  return true;
}

bool SetUpCampaign(Object& screen, const CommandData& command, const Options&) {
  // In lower case the searches below find "Task" and "LoginBonus" in any spelling. The detour
  // through unsigned char is needed because std::tolower is undefined for negative values other
  // than EOF.
  std::string asset = CampaignNames(command).asset;
  std::transform(asset.begin(), asset.end(), asset.begin(),
                 [](unsigned char c) { return static_cast<char>(std::tolower(c)); });
  const std::string& campaignKey = command.strParam3;
  // The asset's name decides the kind of page. "task" is tested first, so a name that holds both
  // words is treated as a task page.
  if (asset.find("task") != std::string::npos) {
    if (auto* tasks = screen.Get<CampaignTaskScreen>()) tasks->SetQualifyID(command.param1);
    return true;
  }
  if (asset.find("loginbonus") != std::string::npos) {
    if (auto* calendar = screen.Get<LoginBonusScreen>()) calendar->Open(campaignKey, {});
    return true;
  }
  // Task pages and login bonuses are done by now; what follows has no use without a campaign's
  // key.
  if (campaignKey.empty()) return true;
  if (screen.Get<CampaignPage>()) screen.Get<UIViewFlow>()->displayType = campaignKey;
  if (auto* campaign = screen.Get<CampaignScreen>()) {
    campaign->SetupCampaign(campaignKey);
    // 12 opens the map at quest 12, -2 opens it without a choice, and the default -1 stays on the
    // campaign's first view.
    if (command.param2 >= 0 || command.param2 == kMapWithoutQuest) GoToMap(screen, command.param2);
  }
  return true;
}

// ---- Why a command is refused before anything opens; empty where it is not.

std::string QuestRefusal(const CommandData& command) {
  // No area is named, so the command just opens the quest screen.
  if (command.param1 == -1) return {};
  const std::string areaID = std::to_string(command.param1);
  auto area = BattleAreaData::GetInstance().GetDataInfo(command.param1);
  if (!area) return Caption::Get("2_lobby_commandManager_invaildHint_quest", areaID);
  // Without a quest the area's own lock decides whether the command may run.
  if (command.param2 == -1) return area->GetLockStatus().lockReason;
  // A locked area is told once the screen is open.
  auto quest = BattleMapData::GetInstance().GetDataInfo(command.param1, command.param2);
  if (quest) return quest->GetLockStatus().lockReason;
  return Caption::Get("2_lobby_commandManager_invaildHint_area",
                      areaID + " " + std::to_string(command.param2));
}

std::string CardRefusal(const CommandData& command) {
  const bool isOpen = command.param1 == -1 || OwnsCard(command.param1);
  return isOpen ? "" : Caption::Get("2_lobby_character_didntOwnThisCard");
}

std::string SweepRefusal(const CommandData& command) {
  // Execute hands param1 to prepareSweep, so a sweep without it is stopped here.
  return command.param1 != -1 ? "" : Caption::Get("2_lobby_commandManager_invaildHint_param1");
}

// ---- The destinations.

struct Destination {
  CommandType type;
  // The configuration's key of its screen.
  const char* screenKey;
  // False keeps the screen hidden. A null pointer means there is nothing to prepare, and the
  // screen is shown.
  bool (*setUp)(Object& screen, const CommandData& command, const Options& options) = nullptr;
  // In place of the key.
  ScreenName (*names)(const CommandData& command) = nullptr;
  // Holds only reasons peculiar to the type; PrecheckCanExecute looks up the feature's lock for
  // every command.
  std::string (*refusal)(const CommandData& command) = nullptr;
};

// One row per type, as DestinationOf takes the first match. A row with an empty key needs a names
// function, which NamesOf prefers to the key. NONE, RUNE and MISSION_EXP have no row, so Execute
// only logs a warning for them.
constexpr Destination kDestinations[] = {
    {CommandType::SHOP, "2_lobby_CommercePanel", SetUpShop},
    {CommandType::SHOP_ABOVE, "2_lobby_shopAbove", SetUpShopAbove},
    {CommandType::CASHIER, "2_lobby_CommercePanel", SetUpPacks},
    {CommandType::CASHIER_BUTTON, "2_lobby_cashierCard", SetUpPack},
    {CommandType::EXPRESS_CASHIER, "2_lobby_cashierCard", SetUpPack},
    {CommandType::TASK, "", SetUpTask, TaskNames},
    {CommandType::TASK_GROUP, "", SetUpTaskGroup, TaskGroupNames},
    {CommandType::GACHA, "2_lobby_gacha", SetUpGacha},
    {CommandType::QUEST, "2_lobby_quest", SetUpQuest, nullptr, QuestRefusal},
    {CommandType::MEMORY_STORY, "2_lobby_memoryPanel", SetUpMemories},
    {CommandType::MOBUP, "2_lobby_mopupPrepare", nullptr, nullptr, SweepRefusal},
    {CommandType::CARD_PROFILE, "", SetUpCard, CardNames, CardRefusal},
    {CommandType::EQUIP_PROFILE, "2_lobby_asset_equipInfo", SetUpEquipment},
    {CommandType::PVP, "", nullptr, ArenaNames},
    {CommandType::PVE, "", SetUpWorldBoss, WorldBossNames},
    {CommandType::CAMPAIGN_UI, "", SetUpCampaign, CampaignNames},
    {CommandType::EXPEDITION, "", SetUpExpedition, ExpeditionNames},
    {CommandType::EXPEDITION_COLLECTION, "2_lobby_expeditionCollection"},
    {CommandType::YGGDRASILL, "2_lobby_yggdrasill"},
    {CommandType::GUILD_SKILL, "2_lobby_GuildSkillPanel"},
    {CommandType::TEAM_TRAINING, "2_lobby_teamTraining"},
    {CommandType::FARMING, "2_lobby_farming"},
    {CommandType::CRAFTING, "2_lobby_crafting"},
    {CommandType::CHARACTER_CARD, "2_lobby_character"},
    {CommandType::CHARACTER_ITEM, "2_lobby_character"},
    {CommandType::BACKPACK_ITEM, "2_lobby_backpack", SetUpBag},
    {CommandType::BACKPACK_EQUIP, "2_lobby_backpack", SetUpBag},
    {CommandType::SPEED_ACCESS, "2_lobby_speedAccess", SetUpFinder},
};

const Destination* DestinationOf(CommandType type) {
  auto found = std::find_if(std::begin(kDestinations), std::end(kDestinations),
                            [type](const Destination& entry) { return entry.type == type; });
  return found == std::end(kDestinations) ? nullptr : found;
}

ScreenName NamesOf(const Destination& destination, const CommandData& command) {
  return destination.names ? destination.names(command) : ScreenName::ByKey(destination.screenKey);
}

// The feature that has to have opened (NextData.h).
std::string LockKey(const CommandData& command) {
  // The enumerator's spelling is part of the key, so renaming a type changes which lock is found.
  // QUEST gives "QUEST". An expedition gives "baseCharacter_7" if it belongs to character 7, and
  // otherwise a key such as "EXPEDITION_quickBattle".
  std::string key = NameOf(command.type);
  if (command.type != CommandType::EXPEDITION) return key;
  if (const int character = CharacterOf(command)) {
    return "baseCharacter_" + std::to_string(character);
  }
  return key + "_" + command.strParam1;
}

// A campaign's quests are found on its own screen.
std::optional<CommandData> WayToCampaignQuest(const CommandData& command) {
  if (command.type != CommandType::QUEST || command.param1 < 1) return {};
  for (const auto& [key, campaign] : ClientData::instance().campaignInfo) {
    // A campaign without a screen of its own is passed over, and its quests stay on the common
    // quest screen.
    if (!campaign || campaign->areaID != command.param1 || campaign->uiPrefabAsset.empty())
      continue;
    // A missing quest becomes -2, since SetUpCampaign takes -1 as a wish not to see the map. Area
    // 3 without a quest thus still ends on its campaign's map.
    CommandData way(CommandType::CAMPAIGN_UI, -1,
                    command.param2 < 0 ? kMapWithoutQuest : command.param2);
    way.strParam1 = campaign->uiPrefabBundle;
    way.strParam2 = campaign->uiPrefabAsset;
    way.strParam3 = key;
    return way;
  }
  return {};
}

// A hidden screen that is ready to be set up; null when there is nothing to open.
Object* OpenScreen(const ScreenName& name) {
  const Object* open = LobbyMode::instance->Screens().GetUI(name.bundle, name.asset);
  const auto* flow = open ? open->Get<UIViewFlow>() : nullptr;
  // Only a screen that is active and uncovered blocks the command. One that lies beneath another
  // is opened again, and one without a UIViewFlow counts as uncovered.
  if (open && open->IsActive() && !(flow && flow->IsCovered())) {
    LogWarning(Format("Already open UI({0}, {1}), don't reopen again.", name.bundle, name.asset));
    return nullptr;
  }
  // Names come from outside too: only what the game's packages hold is opened.
  return name.Exists() ? LobbyMode::instance->Screens().OpenUI(name.bundle, name.asset, false)
                       : nullptr;
}

}  // namespace

std::string CommandManager::PrecheckCanExecute(const CommandData& command) {
  const Destination* destination = DestinationOf(command.type);
  std::string refusal =
      destination && destination->refusal ? destination->refusal(command) : std::string();
  std::string unlockHint;
  auto feature = NextData::GetInstance().GetDataInfo(LockKey(command));
  // The feature's lock is checked last and replaces the destination's own reason, so the player
  // reads the unlock hint when both apply. A key without an entry locks nothing.
  if (feature && !feature->IsUnLock(unlockHint)) refusal = unlockHint;
  return refusal;
}

// Looks at the names alone: a locked destination still counts as having a screen, and the lobby
// need not be running.
bool CommandManager::HasScreen(const CommandData& command) {
  const Destination* destination = DestinationOf(command.type);
  return destination && NamesOf(*destination, command).Exists();
}

void CommandManager::Execute(const CommandData& command, const CommandExecuteOptions& options) {
  const std::string refusal = PrecheckCanExecute(command);
  if (!refusal.empty()) return ShowRefusal(refusal);
  if (const auto way = WayToCampaignQuest(command); way && LobbyMode::instance) {
    // That screen may be the one that lies beneath.
    LobbyMode::instance->Screens().CloseAllUI();
    // The new command is of type CAMPAIGN_UI, which WayToCampaignQuest never redirects, so this
    // happens once at most. It passes the precheck again, now under the lock of its own type.
    return Execute(*way, options);
  }
  const Destination* destination = DestinationOf(command.type);
  if (!destination) return LogWarning("No this command type. (" + NameOf(command.type) + ")");
  const ScreenName name = NamesOf(*destination, command);
  const bool isSweep = command.type == CommandType::MOBUP;
  // A sweep is exempt, as it goes through the port below and never uses these names.
  if (!name.IsComplete() && !isSweep) {
    return LogWarning(
        Format("OpenUI check failed. bundle({0}) asset({1})", name.bundle, name.asset));
  }
  // The steps above do without the lobby; OpenScreen dereferences LobbyMode::instance and must not
  // be reached without it.
  if (!LobbyMode::instance) return LogWarning("Didn't maintain other scene's command.");
  if (isSweep) return FeaturePorts::Current().prepareSweep(command.param1);
  Object* screen = OpenScreen(name);
  if (!screen) return;
  // The setup runs while the screen is hidden, so its selection is in place when it becomes
  // active.
  if (!destination->setUp || destination->setUp(*screen, command, options)) {
    screen->SetActive(true);
  }
}

void CommandManager::Execute(const std::string& json) {
  if (json.empty()) return;
  std::optional<CommandData> command;
  std::string problems;
  // Text that cannot be read is only logged, with the reader's problems. Text that reads well but
  // yields no command brings up a dialog instead.
  if (!ReadJson(json, command, &problems)) {
    return LogWarning("CommandData Json Error:" + problems +
                      "\nP.S. empty msg means exception result null.");
  }
  if (!command) return ShowRefusal("找不到指令 (command null)");
  Execute(*command);
}

// The Ref is taken by value, because the routine outlives the call that started it and the screen
// may vanish meanwhile.
Routine CommandManager::PVEToMap(Ref<Object> screen) {
  const auto cover = UILoading::Cover();
  // One frame passes before IsRefreshing is first asked, so that a refresh about to begin is not
  // mistaken for a finished one.
  co_await NextFrame();
  // A vanished screen also ends the wait, hence the second check before its map is entered.
  co_await Until([screen] { return !screen || !screen->Get<CampaignScreen>()->IsRefreshing(); });
  if (screen) screen->Get<CampaignScreen>()->EnterMapMode();
}
