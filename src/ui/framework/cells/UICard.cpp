/*
 * Adds a character's level, signs, tags, team place and gains to the common cell. Setup runs the
 * base class first and then sets the signs that depend on the card's master data, while RefreshUI
 * draws what depends on the player's card or, without one, on a card at its best. Gains are stored
 * by the two adder setters and read at each redraw, so they must be set before Setup. ResetUI
 * empties the widgets but leaves the stored gains.
 */
#include "ui/framework/cells/UICard.h"

#include <algorithm>

#include "core/Ports.h"
#include "core/settings/ProjectConfig.h"
#include "core/texts/Caption.h"
#include "engine/values/Contains.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/Sprite.h"
#include "engine/widgets/TableLayout.h"
#include "masterdata/account/ExpCurveData.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "model/ClientData.h"
#include "model/battle/Team.h"
#include "ui/framework/Ports.h"
#include "ui/framework/animated/ExpAnimation.h"
#include "ui/framework/widgets/RoleIconDisplayer.h"
#include "ui/framework/widgets/SwitchGOButton.h"

REGISTER_COMPONENT(UICard);

using std::to_string;

namespace {
constexpr char kBond[] = "kizuna";
constexpr int kHeroPosition = 4;

// -1 when she is not in it.
int PositionIn(const Team* team, const Card* card) {
  // An empty assetID is refused first, because it would match an empty entry in the team.
  if (!team || !card || card->assetID.empty()) return -1;
  const auto place = std::ranges::find(team->member, card->assetID);
  return place == team->member.end() ? -1 : static_cast<int>(place - team->member.begin());
}

// Position 0 is the leader and 4 the hero if the project has heroes; other places get the teammate
// text with their number. The empty name for -1 makes UpdateCorrectTeamHint hide its label.
std::string PositionName(int position) {
  if (position == -1) return {};
  if (position == 0) return Caption::Get("2_lobby_choose_team_leader");
  if (ProjectConfig::HERO && position == kHeroPosition) {
    return Caption::Get("2_hero_chooseHero", to_string(position));
  }
  return Caption::Get("2_lobby_choose_team_teaammate", to_string(position));
}
}  // namespace

bool UICard::Setup(const std::string& specifyUUID) {
  if (!UITemplateCard::Setup(specifyUUID)) return false;
  // A cell without card data still counts as set up; it just has none of the signs below.
  if (!info_card) return true;
  InitializeSpriteContent(elemB.Get(), elemB_prefix + to_string(info_card->elem));
  InitializeSpriteContent(elemS.Get(), elemS_prefix + to_string(info_card->elem));
  InitializeSpriteContent(jobS.Get(), jobS_prefix + to_string(info_card->job));
  if (roleIconDisplayer) roleIconDisplayer->Show(info_card->role);
  const bool inTutorial = CorePorts::Current().inTutorial();
  if (inTutorial) NameButtonForTutorial();
  SetShown(doubleClickForCharaProfile, !inTutorial);
  if (checkOwnThisCard) {
    const auto isThis = [this](const auto& card) { return card->id == id; };
    // Compares the card's id, not a single copy's assetID, so owning any copy hides the hint.
    SetShown(notOwnHint, std::ranges::none_of(ClientData::instance().myCards, isThis));
  }
  return true;
}

// The own button does not become `clickContainer`, which the next Setup would name anew.
void UICard::NameButtonForTutorial() {
  Button* button = clickContainer ? nullptr : GetComponent<Button>();
  if (!button) return;
  button->buttonID = "GetCharaProfileUI_" + to_string(id);
  // Registered after the id is set, so that the button is entered under its new name.
  button->RegisterID();
}

void UICard::RefreshUI(const std::string& specifyUUID) {
  if (!info_card) return;
  // One that nobody owns is shown at its best.
  const Card best("", id, info_card->RareMax(), info_card->limit, 0, 0);
  ShowLevel(thisCard ? thisCard->GetLevel(info_card.get()) : CardData::GetMaxLevel(best, false));
  SetShown(spriteBG, true);
  ShowTeams();
  // The gains of a card nobody owns are counted from the best card, whose experience is 0.
  ShowGains(thisCard ? *thisCard : best);
  if (tagPrefab && tagTable) {
    // infoList collects the explanations that WatchInfo looks up later.
    TagLabels::Show(info_card->tag, *tagPrefab, *tagTable, tagList, infoList);
  }
  UITemplateCard::RefreshUI(specifyUUID);
}

// The bar shows the way from the total experience of level - 1 to that of `level`: between 100 and
// 300, a card with 150 fills (150 - 100) / 200 = 0.25. Where the two totals do not differ the bar
// is full, which also avoids a division by zero. Without a player's card nothing counts as gained.
void UICard::ShowLevel(int level) {
  SetText(levelLabel, to_string(level));
  SetShown(levelLabel, true);
  if (!expBar) return;
  const ExpCurveData& curves = ExpCurveData::GetInstance();
  const double lower = curves.GetTotalExpByLevel(level - 1, info_card->expCurve);
  const double upper = curves.GetTotalExpByLevel(level, info_card->expCurve);
  const double gained = thisCard ? thisCard->experience - lower : 0;
  expBar->SetValue(upper > lower ? static_cast<float>(gained / (upper - lower)) : 1);
}

// The two hints look at different teams: the first at the one being edited, the second at the
// first normal team. A cell without a player's card is in neither.
void UICard::ShowTeams() {
  if (correctTeamHint) {
    UpdateCorrectTeamHint(PositionIn(UIPorts::Current().teamBeingEdited().get(), thisCard.get()));
  }
  if (isTeamMemberHint) {
    const auto team = ClientData::instance().GetTeam("normal", 0);
    isTeamMemberHint->SetActive(PositionIn(team.get(), thisCard.get()) != -1);
  }
}

void UICard::UpdateCorrectTeamHint(int position) {
  if (!correctTeamHint) return;
  correctTeamHint->SetText(PositionName(position));
  correctTeamHint->SetActive(!correctTeamHint->Text().empty());
}

void UICard::ShowGains(const Card& card) {
  // Experience is counted for the best card as well, but the bond only for a card the player has.
  if (ExpAdder) {
    ExpAdder->Setup(card.experience, addExp, info_card->expCurve,
                    CardData::GetMaxLevel(card, false));
    ExpAdder->Play();
  }
  if (AttributeKizunaAdder && thisCard) {
    // A bond gain that was not set reads as 0, because operator[] adds the missing key.
    AttributeKizunaAdder->Setup(card.GetAttribute(kBond), addAttribute[kBond],
                                info_card->GetKizunaCurve(), info_card->GetKizunaMax());
    AttributeKizunaAdder->Play();
  }
}

// Only stores the gain and hides the bar; ShowGains starts the count at the next redraw. Without
// an ExpAdder nothing is stored.
void UICard::SetExpAdder(int add) {
  if (!ExpAdder) return;
  addExp = add;
  ExpAdder->SetActive(false);
}

void UICard::SetAttributeAdder(const std::string& key, int add) {
  // Stored under any key, though ShowGains reads only the bond.
  addAttribute[key] = add;
  if (key == kBond) SetShown(AttributeKizunaAdder, false);
}

void UICard::ResetUI(const std::string& specifyUUID) {
  UITemplateCard::ResetUI(specifyUUID);
  ResetSpriteContent(elemS.Get(), elemS_emptyName);
  ResetSpriteContent(elemB.Get(), elemB_emptyName);
  ResetSpriteContent(jobS.Get(), jobS_emptyName);
  SetShown(roleIconDisplayer, false);
  SetShown(levelLabel, false);
  if (expBar) expBar->SetValue(0);
  // -1 has no name, so this hides the hint.
  UpdateCorrectTeamHint(-1);
  SetShown(isTeamMemberHint, false);
  SetShown(spriteBG, false);
  for (const Ref<ExpAnimation>& gain : {ExpAdder, AttributeKizunaAdder}) {
    if (!gain) continue;
    // Sets the bars back to no experience and no gain before they are hidden; addExp and
    // addAttribute stay.
    gain->Setup(0, 0, 0, 1);
    gain->SetActive(false);
  }
  for (const Ref<Label>& line : abilityList) SetText(line, "");
}

void UICard::InitializeSpriteContent(Sprite* sprite, const std::string& name) {
  if (!sprite) return;
  // Validity can be asked only after the name is set, since it depends on the sprite that name
  // finds.
  sprite->SetSpriteName(name);
  // A memory has neither element nor class.
  sprite->SetActive(sprite->IsValid());
  sprite->MakePixelPerfect();
}

// With a name it changes only the picture, not whether the sprite is active.
void UICard::ResetSpriteContent(Sprite* sprite, const std::string& name) {
  if (!sprite) return;
  if (name.empty()) return sprite->SetActive(false);
  sprite->SetSpriteName(name);
  sprite->MakePixelPerfect();
}

// Lines are used up only by stats that are shown: if HP is 0 and ATK is 5, ATK stands on the first
// line. The order is that of `keys`, and stats beyond the last line are dropped. Lines left over
// keep their text until ResetUI empties them.
void UICard::SetMemoryCardAbility(const std::vector<std::string>& keys,
                                  const AbilityStatus::ForInt& status) {
  static constexpr std::string_view kShown[] = {"HP", "ATK", "DEF", "AGI", "MAG", "MDEF"};
  auto line = abilityList.begin();
  for (const std::string& key : keys) {
    if (line == abilityList.end()) return;
    const int value = Contains(kShown, key) ? status.GetAbility(key) : 0;
    if (value >= 1) SetText(*line++, Format("{0}：\n{1}", key, value));
  }
}

void UICard::WatchInfo(Ref<Object> tag) {
  // The object's name is the key that TagLabels::InitializeInfo gave it, so renaming a tag's label
  // breaks the lookup.
  if (infoLabel && infoBtn) TagLabels::WatchInfoAction(tag->Name(), infoList, *infoLabel, *infoBtn);
}
