#include "features/cards/growth/Growth.h"

#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"
#include "engine/Log.h"
#include "engine/values/TextFormat.h"
#include "features/equipment/consume/ItemConsumerForCard.h"
#include "lobby/LobbyMode.h"
#include "lobby/ScreenName.h"
#include "masterdata/equipment/EquipmentData.h"
#include "masterdata/equipment/RefineData.h"
#include "masterdata/items/Asset.h"
#include "masterdata/skills/AttributeKey.h"
#include "model/things/UseItemCache.h"
#include "net/UserDataResponse.h"
#include "ui/framework/screens/Dialogs.h"

// What is shown after a step. It goes by itself, or at a touch.
class GrowthResult : public UIViewFlow {
 public:
  void enabled() override {
    UIViewFlow::enabled();
    StartRoutine(Linger());
  }

 private:
  Routine Linger() {
    co_await Seconds(seconds);
    Close();
  }

  float seconds = 1.2f;

  FIELDS(GrowthResult, UIViewFlow, seconds)
};
REGISTER_COMPONENT(GrowthResult);

namespace Growth {
namespace {
constexpr FailureCaptions kRefinePiece{"2_lobby_character_EnhanceEquipment",
                                       "2_lobby_character_EnhanceEquipmentFailed"};

Routine WhileOpen(Ref<Object> screen) {
  while (screen && screen->IsActiveSelf()) co_await NextFrame();
}

RoutineOf<bool> Agree(Step step) {
  auto* dialog = LobbyMode::instance->OpenUIByConfig<ItemConsumer>(step.dialogKey, false);
  if (!dialog) {
    const ScreenName name = ScreenName::ByKey(step.dialogKey);
    LogError(Format("Cannot find Script. bundle:{0}, asset:{1}", name.bundle, name.asset));
    co_return false;
  }
  if (auto* awakening = dialog->GetComponent<ItemConsumerForCardAwaken>()) {
    awakening->cardQualify = step.cardQualify;
  }
  const auto isAgreed = std::make_shared<bool>(false);
  step.cost.okCB = [isAgreed] { *isAgreed = true; };
  step.cost.noCB = {};
  dialog->Setup(std::move(step.cost));
  dialog->SetActive(true);
  co_await WhileOpen(dialog->GetObject());
  co_return *isAgreed;
}

Routine ShowResult(ScreenName name, std::string asset) {
  if (!name.IsComplete() || !LobbyMode::IsInLobby()) co_return;
  if (!asset.empty()) name.asset = asset;
  if (name.Exists()) co_await WhileOpen(LobbyMode::instance->OpenUI(name.bundle, name.asset, true));
}

// What the two ways of refining a piece differ in.
struct Refinement {
  const char* action;
  const char* titleKey;
  int refineType, level;
  // Before and after, each as its stats and its level.
  std::vector<std::string> lines;
};

RoutineOf<bool> Refine(std::string wearerID, std::shared_ptr<const Asset> piece, Refinement how) {
  const auto info = EquipmentData::GetInstance().GetDataInfo(piece->id);
  Step step{.dialogKey = "2_lobby_itemConsume_enhance",
            .captions = kRefinePiece,
            .send = Action("equip", how.action, piece->assetID)};
  step.cost = {.assetID = wearerID,
               .fixedConsume = RefineData::GetInstance().GetRefineRequire(
                   *info, how.refineType, how.level,
                   {piece->GetAttribute(AttributeKey::Equip::buildID),
                    piece->GetAttribute(AttributeKey::Equip::buildID_suffix)}),
               .title = Caption::Get(how.titleKey) +
                        Caption::Get("2_equip_customize_timesAndContent_link") + info->GetName(),
               .lines = how.lines};
  if (Asks("charaProfile_AskForRefineEquipment")) {
    step.cost.preAsk_title = Caption::Get("2_lobby_character_equipRefine_askTitle");
    step.cost.preAsk_content = Caption::Get("2_lobby_character_equipRefine_askInfo");
  }
  co_return co_await Take(std::move(step));
}

RoutineOf<bool> Refused(std::string captionID) {
  if (!captionID.empty()) co_await Refuse(captionID);
  co_return false;
}
}  // namespace

RoutineOf<bool> Take(Step step) {
  if (!step.dialogKey.empty() && !co_await Agree(step)) co_return false;
  const Answer answer = co_await Asked::Merged({step.captions, true}, step.send);
  if (answer.isLost && step.screen) step.screen->Close();
  if (!answer) co_return false;
  if (step.redraw) step.redraw();
  co_await ShowResult({answer->responsePrefab_uiBundle, answer->responsePrefab_uiAsset},
                      step.resultAsset);
  co_return true;
}

Routine Refuse(std::string captionID) {
  return Inform(Caption::Get("uipop_system"), Caption::Get(captionID));
}

Asked::Send Action(std::string assetType, std::string action, std::string assetID, Json json) {
  return Asked::Bind(ServerAPI::DoAction, assetType, action, Json(assetID), Json(), json);
}

Asked::Send UseItems(std::string assetID, std::vector<Stuff> stuffs) {
  std::erase_if(stuffs, [](const Stuff& line) { return line.amount < 1; });
  return [assetID, stuffs](ServerAPI::callback_sro cb) {
    UseItemCache::instance() = {.stuffs = stuffs, .assetID = assetID};
    ServerAPI::UseItem(UseItemType::USE, -1, std::move(cb));
  };
}

bool Asks(std::string_view configKey) {
  return ConfigIntData::GetInstance().GetConfig(configKey) == 1;
}

RoutineOf<bool> RefineEquipment(std::string wearerID, std::shared_ptr<const Asset> piece) {
  const auto info = piece ? EquipmentData::GetInstance().GetDataInfo(piece->id) : nullptr;
  if (!info) return Refused("");
  const int level = piece->GetAttribute(AttributeKey::Equip::enhance);
  const int bonus = piece->GetAttribute(AttributeKey::Equip::enhanceBonus);
  const int cap = info->GetEnhanceMax(piece->rare);
  if (cap != 0 && level >= cap) return Refused("2_lobby_equip_max_enhance");
  if (info->refineType_enhance == -1) return Refused("2_lobby_enhance_cant_find_refineType");
  Refinement how{"refine", "2_lobby_character_equipEnhance", info->refineType_enhance, level};
  for (const int at : {level, level + 1}) {
    how.lines.push_back(info->GetAbilityString(at, piece->limit, piece->rare, bonus));
    how.lines.push_back(Caption::Get("x_level_format", std::to_string(at + 1)));
  }
  return Refine(std::move(wearerID), piece, std::move(how));
}

RoutineOf<bool> RefineBonusEquipment(std::string wearerID, std::shared_ptr<const Asset> piece) {
  const auto info = piece ? EquipmentData::GetInstance().GetDataInfo(piece->id) : nullptr;
  if (!info) return Refused("");
  const int level = piece->GetAttribute(AttributeKey::Equip::enhance);
  const int bonus = piece->GetAttribute(AttributeKey::Equip::enhanceBonus);
  if (bonus >= info->max_enhanceBonus) return Refused("2_lobby_equip_max_enhanceBonus");
  if (info->refineType_enhanceBonus == -1) {
    return Refused("2_lobby_equip_refineTypeInvalid_enhanceBonus");
  }
  Refinement how{"refineBonus", "2_lobby_asset_equip_refineBonus", info->refineType_enhanceBonus,
                 bonus};
  for (const int at : {bonus, bonus + 1}) {
    how.lines.push_back(info->GetAbilityString(level, piece->limit, piece->rare, at));
    how.lines.push_back(Caption::Get("2_equip_level_type_2", std::to_string(at)));
  }
  return Refine(std::move(wearerID), piece, std::move(how));
}

}  // namespace Growth
