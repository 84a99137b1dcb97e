/*
 * Builds the head-up display of a lane battle from copies of prefabs and keeps them up to date.
 * SetBattleDataRef has to come first, as it sets the full mp and brings the skill index that the
 * skill list starts with. After that, changes of hp and mp reach a plate through listeners,
 * whereas buffs come by calls that look up the widget by the unit's index. Floating texts turn a
 * place on the battlefield into one on the canvas.
 */
#include "battle/session/canvas/BattleUISystem.h"

#include <utility>

#include "battle/rules/lane/BattleData.h"
#include "battle/rules/lane/MasterDataAdapter.h"
#include "battle/session/AssetDepot.h"
#include "battle/session/canvas/UIBattleUnitController.h"
#include "battle/session/hud/BattleWidgetSystem.h"
#include "battle/session/hud/FloatingTexts.h"
#include "battle/session/hud/PositionTrackers.h"
#include "core/texts/CountText.h"
#include "engine/graphics/Texture.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Arrangement.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Camera.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/ProgressBar.h"

namespace RBattleSystem::Client {

REGISTER_COMPONENT(BattleUISystem);

namespace {
using Data::MasterDataAdapter;

constexpr float kBannerSeconds = 0.5f;
constexpr int kFinestFrameFrom = 50;

std::shared_ptr<Texture> Icon(const std::string& package, const std::string& name) {
  return AssetDepot::GetAssetWithID<Texture>(package, name);
}

// Hidden.
template <typename T>
T& CopyBeside(const T& original) {
  const Object& object = original.GetObject();
  // The row is arranged later, when the copy is among its children. The copy starts hidden, so
  // that it can be filled before it is seen.
  if (auto* row = object.Parent()->Get<Arrangement>()) row->RepositionLater();
  return *Object::Copy(object, {object.Parent(), Object::CopyOptions::Active::No})
              .template Get<T>();
}
}  // namespace

void BattleUISystem::created() {
  autoUltButton->onClick.Add([this] { isAutoUlt.Set(!isAutoUlt.Value()); });
  isAutoUlt.OnValueChangedTo.Add([this](bool isOn) { autoUltText->SetText(isOn ? "On" : "Off"); });
}

void BattleUISystem::SetBattleDataRef(std::shared_ptr<const Data::BattleData> battleData) {
  initBattleData = std::move(battleData);
  // Shared by the unit widgets, and the mark that useIfFull measures by.
  UnitWidget::maxMP = initBattleData->settings.MaxMP;
}

void BattleUISystem::SetupUIForUnit(const ShownUnit& unit, IndexCallback useUltimate) {
  // A copy of the reference, since the list may move its elements when the next unit is added. The
  // listeners hold it too and test it, in case the widget is gone by then.
  const Ref<UnitWidget> widget = battleUnitUIs.emplace_back(&CopyBeside(*battleUnitUIPrefab));
  // A rarity of 49 still gets g1; 50 gets g4.
  const bool isFinest = MasterDataAdapter::GetUnitRarity(*unit->battleUnit) >= kFinestFrameFrom;
  widget->SetIcon(Icon(unitIcons, unit->id));
  widget->SetFrame(Icon(frameIcons, isFinest ? "g4" : "g1"));
  widget->SetIdx(unit->idx);
  widget->SetMaxHP(unit->maxHP);
  widget->SetMP(0);
  if (!IsHeroineIndex(unit->idx)) {
    unit->hp.OnValueChangedTo.Add([widget](int hp) {
      if (widget) widget->SetHP(hp);
    });
  } else if (ProgressBar* bar = widget->GetHPBarSlider()) {
    bar->SetActive(false);
  }

  const auto use = [useUltimate, index = unit->idx] { useUltimate(index); };
  // Holds the unit weakly: the unit's own mp signal keeps this function, and a shared pointer
  // would keep the unit alive in a circle. If full is 100, 99 does nothing and 100 casts.
  const auto useIfFull = [use, known = std::weak_ptr(unit)] {
    const ShownUnit she = known.lock();
    if (she && she->mp.Value() >= UnitWidget::maxMP) use();
  };
  unit->mp.OnValueChangedTo.Add([this, widget, useIfFull](int mp) {
    if (!widget) return;
    widget->SetMP(mp);
    if (isAutoUlt.Value()) useIfFull();
  });
  isAutoUlt.OnValueChanged.Add(useIfFull);
  widget->SetButtonEvent(use);
  widget->SetActive(true);
}

void BattleUISystem::SetupPlayerSkillListUI(const std::vector<int>& skillIDs,
                                            IndexCallback select) {
  if (skillIDs.empty()) return currentIconImg->SetActive(false);
  for (int index = 0; index < std::ssize(skillIDs); ++index) {
    Button& button = CopyBeside(*playerSkillBtnPrefab);
    button.onClick.Add([this, select, index] {
      if (select) select(index);
      PlayerSkillButtonSelectCallback(index);
    });
    const auto icon = Icon(skillIcons, std::to_string(skillIDs[index]));
    if (!icon) LogError(Format("PSkill_{0} icon not found", skillIDs[index]));
    // A button without a picture still takes its place here, so that an index means the same skill
    // in both lists; the button stays hidden.
    const Ref<Picture>& image = playerSkillImgs.emplace_back(button.GetComponent<Picture>());
    if (!image) {
      LogError("???");
      continue;
    }
    image->SetTexture(icon);
    button.SetActive(true);
  }
  PlayerSkillButtonSelectCallback(initBattleData->heroineSkillIndex);
}

void BattleUISystem::PlayerSkillButtonSelectCallback(int index) {
  // An index out of range, or one without a picture, leaves the present icon as it is.
  if (index < 0 || index >= std::ssize(playerSkillImgs) || !playerSkillImgs[index]) return;
  currentIconImg->SetTexture(playerSkillImgs[index]->GetTexture());
}

void BattleUISystem::SetupWorldSpaceHPBar(const ShownUnit& unit, Object& head) {
  UnitWidget& bar = CopyBeside(*hpBarPrefab);
  auto& tracker = *bar.GetComponent<UIPositionTracker>();
  tracker.trackingTarget = head;
  tracker.canvas = canvas;
  bar.SetIdx(unit->idx);
  hpBarObjs.Add(unit, {&bar.GetObject(), bar.GetHPCanvasGroup(), bar.GetHPBarSlider(), {}});
}

void BattleUISystem::CountdownUpdateCallback(float secondsLeft) {
  countdownText->SetText(CountdownText(secondsLeft));
}

Vec2 BattleUISystem::OnCanvas(Vec3 world, float lift) {
  if (!mainCam) mainCam = Camera::Main();
  // The share is a part of the view: 0.5 on a canvas 1920 wide gives 960. The lift is added
  // afterwards, in units of the canvas.
  const Vec2 share = ShareOfView(world, *mainCam), size = canvas->Size();
  return {share.x * size.x, share.y * size.y + lift};
}

void BattleUISystem::PopDamageText(Vec3 position, int number, int colorIndex) {
  popUpTextPool->SpawnText_Dmg(OnCanvas(position, 100), CountText(number),
                               textColorConfig.at(colorIndex));
}

void BattleUISystem::PopSkillText(Vec3 position, const std::string& text) {
  skillTextPool->SpawnText_Skill(OnCanvas(position, 80), text);
}

void BattleUISystem::ShowUltText(const std::string& text) {
  // Transparent before it is switched on, or the banner could flash up before it fades in.
  ultText->SetGroupAlpha(0);
  ultText->SetActive(true);
  ultText->SetText(text);
  ultText->SwitchGroup(true, kBannerSeconds);
}

void BattleUISystem::HideUltText() {
  // Switched off only when the fade has ended, as it would vanish at once otherwise.
  ultText->SwitchGroup(false, kBannerSeconds).OnEnd([banner = ultText] {
    banner->SetActive(false);
  });
}

UIBattleUnitController* BattleUISystem::WidgetOf(const ObservableBattleUnitData& unit) const {
  // The bar over the head goes before the plate: a unit with both gets its buff icons on the bar.
  // An index with neither is logged and gives null, which the callers test.
  if (Object* bar = hpBarObjs.Find(unit.idx)) return bar->Get<UnitWidget>();
  for (const Ref<UnitWidget>& widget : battleUnitUIs) {
    if (widget->ID() == unit.idx) return widget.Get();
  }
  LogError(Format("Unit UI of idx {0} not found", unit.idx));
  return nullptr;
}

void BattleUISystem::HandleBuffStart(const ShownUnit& unit, int buffID) {
  if (UnitWidget* widget = WidgetOf(*unit)) {
    widget->AddBuffIcon(buffID, Icon(buffIcons, MasterDataAdapter::GetBuffIconName(buffID)));
  }
}

void BattleUISystem::HandleBuffEnd(const ShownUnit& unit, int buffID) {
  if (UnitWidget* widget = WidgetOf(*unit)) widget->RemoveBuffIcon(buffID);
}

void BattleUISystem::Shutdown() {
  // With a blocker the plates and the canvas stay as they are beneath it; without one they are
  // hidden.
  if (inputBlocker) return inputBlocker->SetActive(true);
  for (const Ref<UnitWidget>& widget : battleUnitUIs) widget->SetActive(false);
  canvas->SetActive(false);
}

}  // namespace RBattleSystem::Client
