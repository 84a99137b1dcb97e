// The pieces of a battle's interface that no battle shows yet, with made-up fighters.
#include <memory>
#include <string>
#include <vector>

#include "battle/classic/screen/Actors.h"
#include "battle/rules/lane/BattleData.h"
#include "battle/session/canvas/BattleUISystem.h"
#include "battle/session/hud/FloatingTexts.h"
#include "battle/session/overlays/UIBuffInfo.h"
#include "battle/session/ultimate/CutscenePlayer.h"
#include "core/files/FileManager.h"
#include "core/files/LocalDatabase.h"
#include "core/settings/SystemConfig.h"
#include "engine/packages/BuiltInContent.h"
#include "engine/widgets/Panel.h"
#include "masterdata/MasterDataManager.h"
#include "masterdata/cards/CardData.h"

using namespace RBattleSystem;

namespace {
// The first two are looked up in CardData by MakeFighter; the other three go to the buff displays.
constexpr int kWenna = 10101, kMarthe = 10104, kBurning = 80001, kRallied = 80011, kSlowed = 80006;

// The workshop begins without an account, and so without the tables.
Routine FetchTables() {
  // Several components ask for the tables when they start; where they are set up already, nothing
  // is downloaded again.
  if (MasterDataManager::instance().IsSetup()) co_return;
  co_await SystemConfig::LoadConfigFromURL();
  SystemConfig::instance().Load();
  co_await LocalDatabase::InitialDownload(BuiltInContent::Setting("local_server") +
                                          "table/clientData.zip");
  co_await MasterDataManager::instance().Setup();
}

// Needs the tables, as the card's entry is looked up here: FetchTables must have ended before. The
// fighter begins unhurt, with hp equal to maxHP.
std::shared_ptr<Data::BattleUnit> MakeFighter(int cardID) {
  const auto unit = std::make_shared<Data::BattleUnit>();
  unit->maxHP = unit->hp = 1000;
  unit->atk = unit->matk = unit->def = unit->mdef = unit->moveSpeed = 100;
  unit->WrapOwnFields();
  unit->data->id = cardID;
  unit->data->infoRef = CardData::GetInstance().GetDataInfo(cardID);
  return unit;
}

Client::ShownUnit MakeShown(int cardID, int index) {
  const auto unit = std::make_shared<Client::ObservableBattleUnitData>(MakeFighter(cardID));
  unit->idx = index;
  return unit;
}
}  // namespace

class SamplePlainBattle : public Component {
 public:
  void started() override { StartRoutine(Begin()); }

  void Hit() {
    // There are no units until Begin has its tables, and a button can be pressed before that. A
    // hit takes 149, the number that pops up, and wraps round within 1 to 1000: 1000 becomes 851,
    // 150 becomes 1, and 149 becomes 1000 again.
    if (units_.empty()) return;
    // Nobody is ever beaten here.
    for (const auto& unit : units_) unit->hp.Set((unit->hp.Value() + 850) % 1000 + 1);
    display->PopDamageText(head->WorldPosition(), 149, 1);
    display->PopSkillText(head->WorldPosition() - Vec3{360, 240, 0}, "A Shorter Way");
    numbers->SpawnText_Dmg(head->WorldPosition(), "12", {1, 1, 1, 1});
  }
  void FillNerve() {
    // Once there are units, Begin has set MaxMP too. Only the first fighter is filled.
    if (!units_.empty()) units_.front()->mp.Set(battle_->settings.MaxMP);
  }
  // The flag is turned within the argument, so each call passes the new value and the next one
  // goes the other way.
  void Darken() { StartRoutine(cutscenePlayer->Transition(isDark_ = !isDark_, 0.5f)); }

 private:
  // Everything waits for the tables, since the fighters are made from them. The limit for mp is
  // set before the display is given the battle.
  Routine Begin() {
    co_await FetchTables();
    battle_->settings.MaxMP = 1000;
    display->SetBattleDataRef(battle_);
    display->CountdownUpdateCallback(75.5f);
    units_ = {MakeShown(kWenna, 0), MakeShown(kMarthe, 1), MakeShown(kMarthe, 2)};
    // Only the first two get a place in the interface. The third, units_.back(), is shown by the
    // bar at `head` and carries the buff.
    for (int i : {0, 1}) {
      display->SetupUIForUnit(units_[i], [this](int index) { StartRoutine(Announce(index)); });
    }
    display->SetupPlayerSkillListUI({64000, 64002}, {});
    display->SetupWorldSpaceHPBar(units_.back(), *head);
    display->HandleBuffStart(units_.back(), kBurning);
  }

  // Leaves the text up for 1.5 seconds, then empties the fighter's mp and hides it. `index` is a
  // place in units_, which is why Begin numbers the fighters in that order.
  Routine Announce(int index) {
    display->ShowUltText("All Twenty");
    co_await Seconds(1.5f);
    units_[index]->mp.Set(0);
    display->HideUltText();
  }

  Ref<Client::BattleUISystem> display;
  Ref<Object> head;
  Ref<Client::PopUpLabelPool> numbers;
  Ref<Client::CutscenePlayer> cutscenePlayer;
  std::shared_ptr<Data::BattleData> battle_ = std::make_shared<Data::BattleData>();
  std::vector<Client::ShownUnit> units_;
  bool isDark_ = false;

  FIELDS(SamplePlainBattle, Component, display, head, numbers, cutscenePlayer)
  OPERATIONS(SamplePlainBattle, Hit, FillNerve, Darken)
};

class SampleBattleParts : public Component {
 public:
  void started() override { StartRoutine(FetchTables()); }

  void ShowBuffList() {
    Object& screen = *FileManager::OpenUI("screens", "UIBuffInfoList", &GetObject());
    // The screen hangs below this object, so it is put at the world's origin wherever this object
    // stands.
    screen.SetWorldPosition({});
    for (Panel* panel : screen.GetAllInChildren<Panel>(true)) panel->sortingOrder = 90;
    screen.Get<UIBuffInfoList>()->Setup_byIDs({kBurning, kRallied, kSlowed});
  }
  void PlayCutscene() { CutsceneObject::Play("Cutscene/Passing"); }

 private:
  FIELDS(SampleBattleParts, Component)
  OPERATIONS(SampleBattleParts, ShowBuffList, PlayCutscene)
};

REGISTER_COMPONENT(SamplePlainBattle);
REGISTER_COMPONENT(SampleBattleParts);
