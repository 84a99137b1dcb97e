/*
 * Lists the potential nodes of one of the player's cards, compares the chosen node's present level
 * with the next, and sends the upgrade. OpenFor checks the owner and Show takes the card; from
 * there Refresh fills the node list and RefreshUpgradePage the details, price and button.
 * ClickUpgrade runs a Growth step whose redraw fetches the card anew, so that view_ does not keep
 * the old levels. The chosen node is kept in cardPotentialInfo through these refreshes and
 * forgotten when Show gets a card.
 */
#include "features/cards/growth/CharaPotentialPanel.h"

#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Sprite.h"
#include "features/cards/growth/Growth.h"
#include "features/equipment/UIEquipAbility.h"
#include "lobby/LobbyMode.h"
#include "masterdata/account/CurveAbilityData.h"
#include "masterdata/cards/CardPotentialData.h"
#include "masterdata/equipment/EquipTypeData.h"
#include "masterdata/equipment/RefineData.h"
#include "masterdata/skills/AttributeKey.h"
#include "model/ClientData.h"
#include "ui/display/character/MyUnitSprite.h"
#include "ui/display/effects/WidgetSpiritGatherEffect.h"
#include "ui/framework/cells/CostLine.h"
#include "ui/framework/lists/BaseScrollView.h"

REGISTER_COMPONENT(UIPotentialCategoryCard);
REGISTER_COMPONENT(CharaPotentialDetailObject);
REGISTER_COMPONENT(CharaPotentialPanel);

namespace {
using std::to_string;

// Handed to the configuration as the fallback, for cards whose record sets no level of its own.
constexpr int kUsualUnlockLevel = 45;
constexpr FailureCaptions kUpgrade{"2_lobby_character_potential",
                                   "2_lobby_character_potentialFailed"};

// The result may be empty; the panel takes that for a level that does not exist.
auto StatsAt(const CardPotentialInformation& node, int level) {
  return CurveAbilityData::GetInstance().GetDataInfo(node.curveAbilityType1, node.curveAbilityType2,
                                                     level);
}

std::string LevelText(const CardPotentialInformation& node, int level) {
  return Caption::Get("cards_potential_level", {to_string(level), to_string(node.maxLevel)});
}
}  // namespace

// ---- A node, and one of its levels

void UIPotentialCategoryCard::Setup(const CardPotentialInformation& info, int level,
                                    std::function<void()> cb) {
  cb_ = std::move(cb);
  nameLabel->SetText(info.GetName());
  SetText(levelLabel, LevelText(info, level));
  info.GetSprite(iconSprite.Get());
}

void UIPotentialCategoryCard::ShowSelecting(bool show) { selectingObject->SetActive(show); }

void UIPotentialCategoryCard::ClickCard() {
  // Called through a copy, because the click refreshes the list, which can set up this same cell
  // and replace cb_ while the function is still running.
  if (const auto click = cb_) click();
}

void CharaPotentialDetailObject::Setup(const CardPotentialInformation& info, int level,
                                       const std::vector<int>& cardEquipmentType) {
  levelLabel->SetText(LevelText(info, level));
  std::vector<std::pair<std::string, double>> lines;
  if (const auto stats = StatsAt(info, level)) {
    for (const auto& [key, value] : AbilityStatus::ForDouble(*stats).GetAbilityList()) {
      lines.emplace_back(key, value);
    }
  }
  // Shown even when there are no stats, so that the rows of the node before do not stay.
  abilities->Show<UIEquipAbility>(lines, [](UIEquipAbility& row, const auto& line) {
    row.Setup(line.first, line.second, true);
  });

  // A negative index turns into a huge number here, so the one comparison with the size below
  // rules out both ends.
  const auto slot = static_cast<size_t>(info.unlockEquipmentIndex);
  // The slot is named from its unlock level onwards: with unlockEquipmentLevel 3 the label is
  // absent at levels 1 and 2 and present at 3 and above.
  const auto type = slot < cardEquipmentType.size() && level >= info.unlockEquipmentLevel
                        ? EquipTypeData::GetInstance().Find(cardEquipmentType[slot])
                        : nullptr;
  SetShown(weaponSlotUnlockLabel, type != nullptr);
  if (!type) return;
  SetText(weaponSlotUnlockLabel,
          Caption::Get(weaponSlotUnlockKey, {type->GetName(), to_string(type->id)}));
}

// ---- The rules

int CharaPotentialPanel::PotentialUnlockLevel(const CardInformation& info) {
  // Zero counts as a level of its own, open from the start; a negative number means that the
  // record has none.
  if (info.potentialUnlockLevel >= 0) return info.potentialUnlockLevel;
  return ConfigIntData::GetInstance().GetConfig("cardPotentialUnlockLevel", kUsualUnlockLevel);
}

bool CharaPotentialPanel::PotentialIsUnlock(const CardView& view) {
  // An empty view is tested first and counts as locked, so the card behind it is not touched.
  return view && view.card->GetLevel() >= PotentialUnlockLevel(*view.cardInfo);
}

int CharaPotentialPanel::LevelOf(const Card& card, const CardPotentialInformation& node) {
  // Each node's level is an attribute of the card, under the common key followed by the node's id:
  // for node 12 the key ends in 12.
  return card.GetAttribute(AttributeKey::Card::potential + to_string(node.id));
}

// ---- The screen

CharaPotentialPanel* CharaPotentialPanel::GetCharaPotentialUI() {
  return LobbyMode::instance->Screens().GetScreen<CharaPotentialPanel>(LobbyScreen::CharaPotential);
}

void CharaPotentialPanel::OpenFor(const CardView& view, std::function<void()> changed) {
  CharaPotentialPanel* panel = view.IsOwn() ? GetCharaPotentialUI() : nullptr;
  if (!panel) return;
  // One function serves both events: it is moved into onUpgrade and copied from there into
  // closeCB. Both are replaced at each opening, so no earlier caller is told.
  panel->closeCB = panel->onUpgrade = std::move(changed);
  panel->Show(view);
}

void CharaPotentialPanel::Show(CardView view) {
  view_ = std::move(view);
  // The node chosen for the card before may not belong to this one; cleared, it lets Refresh
  // choose the first.
  cardPotentialInfo = nullptr;
  SetActive(true);
  if (host) {
    StartRoutine(host->Setup_big(view_.card->GetSkinInfo(), nullptr, false, {}, view_.card->limit));
  }
  Refresh();
}

void CharaPotentialPanel::Refresh() {
  const auto nodes =
      CardPotentialData::GetInstance().GetDataInfosByType(view_.cardInfo->potentialType);
  // A choice already made survives the refresh. Without one the first node is taken, which also
  // means that the cells below can rely on cardPotentialInfo whenever there is a node to draw.
  if (!cardPotentialInfo && !nodes.empty()) cardPotentialInfo = nodes.front();
  const auto fill = [this](UIPotentialCategoryCard& cell, const NodePtr& node) {
    cell.ShowSelecting(node->id == cardPotentialInfo->id);
    // The closure holds the node by shared pointer, so it stays valid after the local list is
    // gone.
    cell.Setup(*node, LevelOf(*view_.card, *node), [this, node] {
      cardPotentialInfo = node;
      Refresh();
    });
  };
  categoryScrollView->Show<UIPotentialCategoryCard>(nodes, fill, kListStays);
  upgradePageObject->SetActive(cardPotentialInfo != nullptr);
  // Off until RefreshUpgradePage has checked everything; it stays off when there is no node or the
  // node is at its maximum.
  upgradeButton->SetInteractable(false);
  if (cardPotentialInfo) RefreshUpgradePage();
}

void CharaPotentialPanel::RefreshUpgradePage() {
  const CardPotentialInformation& node = *cardPotentialInfo;
  const CardInformation& info = *view_.cardInfo;
  const int level = LevelOf(*view_.card, node);
  // A node also ends where the table has no stats for the next level. With maxLevel 10 but stats
  // up to 8, level 8 is shown as the last.
  const bool isMaxed = level >= node.maxLevel || !StatsAt(node, level + 1);
  currentLevelPotentialDetail->Setup(node, level, info.equipmentType);
  currentLevelPotentialDetail->GetObject().SetPosition(isMaxed ? currentLevelPositionWhenMaxLevel
                                                               : currentLevelPositionWhenLevelUp);
  upgradeDetailObject->SetActive(!isMaxed);
  for (const auto& part : onlyShowingWhenMaxLevel) part->SetActive(isMaxed);
  const bool isUnlocked = PotentialIsUnlock(view_);
  // The lock depends on the card's level, not on the node, so a locked card still shows all its
  // nodes with their stats and prices.
  upgradeLockObject->SetActive(!isUnlocked);
  upgradeLockObject->SetText(
      Caption::Get("cards_potential_locked", to_string(PotentialUnlockLevel(info))));
  // Everything below needs a level above the present one.
  if (isMaxed) return;

  nextLevelPotentialDetail->Setup(node, level + 1, info.equipmentType);
  const RefineData& prices = RefineData::GetInstance();
  // The card's own id_extraRequire1, under key 1, for the price lookup, as the same node can be
  // shared by cards of one potentialType.
  const std::map<int, int> hers{{1, info.id_extraRequire1}};
  // The price is looked up by the level she leaves: a step from 3 to 4 is asked for at 3, though
  // its stats are those of 4.
  const std::vector<Stuff> costs = prices.GetRefineRequire(node, node.refineType, level, {}, &hers);
  upgradeResources->Show<CostLine>(costs, [](CostLine& row, const Stuff& cost) { row.Show(cost); });
  // The button needs an unlocked card, an entry in the price table and enough in the account.
  // ClickUpgrade does not repeat these checks.
  upgradeButton->SetInteractable(isUnlocked && prices.GetDataInfo(node.refineType, level, true) &&
                                 ClientData::instance().IsConsumeEnough(costs));
}

void CharaPotentialPanel::PlayGathering() {
  if (!spiritGatherEffect) return;
  std::vector<Ref<Object>>& sources = spiritGatherEffect->sourcePoints;
  // The points of the last time go first; otherwise the effect would also start from rows that may
  // no longer be there.
  sources.clear();
  for (CostLine* row : upgradeResources->Rows<CostLine>()) sources.emplace_back(row->GetObject());
  // One particle for each cost row: three materials give three.
  spiritGatherEffect->particleCount = static_cast<int>(sources.size());
  spiritGatherEffect->Play();
}

Routine CharaPotentialPanel::ClickUpgrade() {
  if (!cardPotentialInfo) co_return;
  // Played before the request, while the rows still show the price being paid; the redraw replaces
  // them with the next one.
  PlayGathering();
  // Without a dialogKey nothing more is asked, and the click itself sends the request.
  Growth::Step step{.captions = kUpgrade,
                    .screen = this,
                    .send = Growth::Action("card", "potential", view_.card->assetID,
                                           Json::Object({{"id", cardPotentialInfo->id}}))};
  // This panel comes first and the opener's function after it. If the card is gone the panel
  // closes here, and Take then shows no result.
  step.redraw = [this] {
    AccountFetched();
    if (onUpgrade) onUpgrade();
  };
  co_await Growth::Take(std::move(step));
}

void CharaPotentialPanel::AccountFetched() {
  // Looked up again by id, since the old view still holds the card as it was before. An empty view
  // means that the player no longer has her.
  view_ = CardView::Mine(view_.card->assetID);
  view_ ? Refresh() : Close();
}
