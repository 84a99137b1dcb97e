/*
 * Opens the lobby's shared panels and hands them their data: the details of a thing by its id, the
 * story map, the gem amounts and two dialogs. Screens come from LobbyScreens by configuration key
 * and are asked for hidden, so that they can be filled before they show. Details of equipment and
 * cards, the player's own profile and the world chat go on to other features through FeaturePorts.
 * The one thing kept between calls is `questMapPanel`: OpenQuestMap sets it, and RefreshQuestMap
 * and IsQuestMapShown rely on it.
 */
#include "lobby/LobbyPanels.h"

#include <optional>

#include "core/settings/ConfigStringData.h"
#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "core/utilities/ClipboardManager.h"
#include "engine/widgets/Label.h"
#include "lobby/IdleGamePanel.h"
#include "lobby/LobbyMode.h"
#include "lobby/QuestMapScreen.h"
#include "lobby/commands/Destinations.h"
#include "lobby/ports/FeaturePorts.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/equipment/EquipTypeData.h"
#include "masterdata/equipment/EquipmentData.h"
#include "masterdata/items/Stuff.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "ui/framework/screens/UIPopUpNoReply.h"
#include "ui/framework/screens/UIPopUp_.h"
#include "ui/framework/screens/UIViewFlow.h"
#include "ui/framework/sorting/UISortNFilter.h"
#include "ui/framework/tabs/UITagSelectPanel.h"

REGISTER_COMPONENT(LobbyPanels);

namespace {

// The screen that shows the details of a thing: the configuration's keys of its package and asset.
struct DetailsKeys {
  std::string bundle, asset;
  // `kind` goes behind the suffix, not before it: "2_lobby_profile" with "_equip" gives
  // "2_lobby_profile_uiBundle_equip" and "2_lobby_profile_uiAsset_equip". The configuration must
  // hold its keys in that form.
  explicit DetailsKeys(const std::string& key, const std::string& kind = {})
      : bundle(key + "_uiBundle" + kind), asset(key + "_uiAsset" + kind) {}
};

DetailsKeys KeysOf(const EquipmentInformation* equipment) {
  // Equipment or a type that the master data does not know leaves `type` null and ends with the
  // "_equip" screen, so an unknown id still gets keys.
  const auto type = equipment ? EquipTypeData::GetInstance().GetDataInfo(equipment->type) : nullptr;
  return DetailsKeys("2_lobby_profile", type && type->isntEquipment ? "_isntequip" : "_equip");
}
DetailsKeys KeysOf(const CardInformation* card) {
  // An unknown card counts as an ordinary one, as does `cardType` 0; any other value leads to the
  // memory card's screen.
  const bool isMemoryCard = card && card->cardType != 0;
  return DetailsKeys(isMemoryCard ? "2_lobby_memoryCardLibraryProfile"
                                  : "2_lobby_cardLibraryProfile");
}

// None for a kind of thing that has no details.
std::optional<DetailsKeys> DetailsOf(int id) {
  switch (SerialDataInfo::GetDataTypeByID(id)) {
    case SerialDataInfo::Type::EQUIPMENT:
      return KeysOf(EquipmentData::GetInstance().GetDataInfo(id).get());
    case SerialDataInfo::Type::ITEM:
      return DetailsKeys("2_lobby_speedAccess");
    case SerialDataInfo::Type::CARD:
      return KeysOf(CardData::GetInstance().GetDataInfo(id).get());
    default:
      return {};
  }
}

}  // namespace

LobbyScreens& LobbyPanels::Screens() const { return GetComponent<LobbyMode>()->Screens(); }

// Falls back on the common dialog only when OpenUI gives no object. A named screen that opens but
// has no UISortNFilter gives null, without a second try.
UISortNFilter* LobbyPanels::GetSortNFilterUI(const std::string& bundleName,
                                             const std::string& assetName) {
  LobbyScreens& screens = Screens();
  Object* named = screens.OpenUI(bundleName, assetName, false);
  return named ? named->Get<UISortNFilter>()
               : screens.GetScreen<UISortNFilter>(LobbyScreen::SortNFilter);
}

UITagSelectPanel* LobbyPanels::GetTagSelectUI() {
  return Screens().GetScreen<UITagSelectPanel>(LobbyScreen::TagSelect);
}

// Looks up the screen by the kind of the id, opens it hidden and then fills it. When the kind has
// no details or the screen does not open, nothing happens and neither callback is called.
void LobbyPanels::ShowProfile(int id, std::vector<int> idList, Action uiCloseCB,
                              Action profileCloseCB) {
  const auto keys = DetailsOf(id);
  if (!keys) return;
  auto& config = ConfigStringData::GetInstance();
  Object* screen =
      Screens().OpenUI(config.GetConfig(keys->bundle), config.GetConfig(keys->asset), false);
  if (!screen) return;
  // Runs only once the new screen is there, so a caller that closes its own screen here does not
  // leave the player with none.
  if (uiCloseCB) uiCloseCB();
  // The item's way: an asset with an ItemFinder must carry a UIViewFlow too, since the close
  // action is stored there. `idList` plays no part here; it matters only to showDetails below.
  if (auto* finder = screen->Get<ItemFinder>()) {
    screen->Get<UIViewFlow>()->closeCB = std::move(profileCloseCB);
    return finder->Setup(Stuff(id, -1), nullptr, {});
  }
  FeaturePorts::Current().showDetails(*screen, id, std::move(idList), std::move(profileCloseCB));
}

void LobbyPanels::OpenMyProfile() {
  // Does nothing until the account's profile is there.
  if (const auto& profile = ClientData::instance().myProfile) {
    FeaturePorts::Current().openProfile(profile->UID);
  }
}

// -1 stands for no place, while there is no idle game panel; OpenQuestMap and RefreshQuestMap pass
// it on to the map as it is.
int LobbyPanels::GetMain_PlayerAreaID() const {
  const auto& idleGame = GetComponent<LobbyMode>()->idleGameUI;
  return idleGame ? idleGame->main_playerAreaID() : -1;
}
int LobbyPanels::GetMain_PlayerQuestID() const {
  const auto& idleGame = GetComponent<LobbyMode>()->idleGameUI;
  return idleGame ? idleGame->main_playerLatestQuestID() : -1;
}

void LobbyPanels::OpenQuestMap() { OpenQuestMap(GetMain_PlayerAreaID(), GetMain_PlayerQuestID()); }

void LobbyPanels::OpenQuestMap(int areaID, int questID) {
  // None comes when the map shows already; it is still the same one.
  if (Object* opened = Screens().OpenByConfig("2_lobby_QuestMapPanel", false, true))
    questMapPanel = opened;
  // `questMapPanel` is still null if the map has never opened, and then there is nothing to fill.
  QuestMapScreen* map = questMapPanel ? questMapPanel->Get<QuestMapScreen>() : nullptr;
  if (!map) return;
  // On a fresh opening the panel is still hidden here, so the place is set before the map is seen.
  // When it shows already, it moves to the new place and SetActive changes nothing.
  map->PresetData(areaID, questID);
  questMapPanel->SetActive(true);
}

void LobbyPanels::RefreshQuestMap() {
  // A hidden map is left as it is, because OpenQuestMap gives it a place again before it shows.
  if (!questMapPanel || !questMapPanel->IsActive()) return;
  if (QuestMapScreen* map = questMapPanel->Get<QuestMapScreen>()) {
    map->RefreshUI(GetMain_PlayerAreaID(), GetMain_PlayerQuestID());
  }
}

void LobbyPanels::ShowGemInfo() {
  using Currency = ItemData::Currency;
  std::vector<std::string> amounts;
  // The amounts are handed to the caption as a plain list, so the order of this loop decides which
  // one stands where in the text.
  for (Currency currency : {Currency::FREE_GEM, Currency::PAID_GEM, Currency::GEM}) {
    amounts.push_back(CountText(ClientData::instance().GetGemAmount(currency)));
  }
  // The alignment is a setting of the class and not an argument of Open, so it has to be made
  // first.
  UIPopUp_::SetMsgAlignment(TextAlign::Left);
  UIPopUp_::Open(Caption::Get("2_lobby_system_gemInfoTitle"),
                 Caption::Get("2_lobby_system_gemInfoMsg", amounts), [] {});
}

void LobbyPanels::ChatWithWorld() { FeaturePorts::Current().openWorldChat(); }

void LobbyPanels::CopyClipboardAndNotice(const std::string& input) {
  UIPopUpNoReply::Quick(Caption::Get("uipop_copy") + " " + input);
  ClipboardManager::CopyToClipboard(input);
}
