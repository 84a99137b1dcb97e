/*
 * Shows the player a finished draw: one opening animation for the whole draw, then a reveal screen
 * for one prize after another. Play waits for PlayAnimation before it starts the first Reveal, and
 * both wait in turn until their screen reports its end or is gone. The skip flag and the
 * references to the open screens are members, so that a button or the closing of the scene can
 * reach the step that is running. A single reward goes through the port filled here, which opens a
 * reveal without the animation.
 */
#include "features/gacha_shop/draw/GachaPresentation.h"

#include <string>
#include <utility>

#include "core/Port.h"
#include "core/Ports.h"
#include "engine/Log.h"
#include "engine/widgets/Optional.h"
#include "features/gacha_shop/draw/Gacha.h"
#include "features/gacha_shop/draw/GachaMode.h"
#include "features/gacha_shop/draw/UIGachaAnimation.h"
#include "lobby/LobbyMode.h"
#include "lobby/ScreenName.h"
#include "lobby/ports/FeaturePorts.h"
#include "masterdata/cards/CardData.h"

REGISTER_COMPONENT(GachaPresentation);

namespace {
constexpr const char* kAnimations = "lobbyui2";

// Of the first ten lines; 0 for what is no card.
std::vector<int> Rarities(const std::vector<Stuff>& lines) {
  // The list has ten places however many lines came, so a single draw gives its rarity first and
  // then nine zeros.
  std::vector<int> rarities(GachaRules::gachaComboCount);
  for (size_t i = 0; i < lines.size() && i < rarities.size(); ++i) {
    const auto card = Gacha::CardOf(BaseDataInfo(lines[i]));
    rarities[i] = card ? card->rare : 0;
  }
  return rarities;
}

Gacha* RevealOn(Object* screen) {
  Gacha* reveal = screen ? screen->Get<Gacha>() : nullptr;
  if (screen && !reveal) LogWarning("Cannot attach Gacha script.");
  return reveal;
}

ScreenName RevealOfKind(const SerialDataInfo& record) {
  const SerialDataInfo::Type kind = record.GetDataType();
  // A card adds its cardType directly behind the number of its kind: were CARD 3, a cardType of 2
  // would give "ui_gachaAnimate_32".
  std::string key = "ui_gachaAnimate_" + std::to_string(static_cast<int>(kind));
  if (kind == SerialDataInfo::Type::CARD) key += std::to_string(record.cardType);
  return ScreenName::ByKey(key);
}

const FillPort<FeaturePorts> filled([](FeaturePorts& ports) {
  ports.presentReward = [](const Stuff& reward, FeaturePorts::Action end,
                           FeaturePorts::Action skipAll) -> Object* {
    const BaseDataInfo records(reward);
    // No bundle or asset is named here, so the record alone decides which screen opens.
    Gacha* reveal = RevealOn(GachaMode::GetGachaPrefab({}, {}, records.originInfo.get()));
    if (!reveal) return nullptr;
    reveal->Setup(reward, records, {std::move(end), skipAll, skipAll});
    return &reveal->GetObject();
  };
});
}  // namespace

Object* GachaMode::GetGachaPrefab(const std::string& fromMD_bundle, const std::string& fromMD_asset,
                                  const SerialDataInfo* originInfo) {
  ScreenName name{fromMD_bundle, fromMD_asset};
  // The banner's screen goes first, then the one the record names, then the one for its kind. A
  // complete name that does not exist is not replaced by the next choice; it ends in null.
  if (!name.IsComplete() && originInfo) {
    name = originInfo->HasAnimationAsset()
               ? ScreenName{originInfo->animationBundle, originInfo->animationAsset}
               : RevealOfKind(*originInfo);
  }
  if (!name.IsComplete() || !name.Exists()) return nullptr;
  return LobbyMode::instance->Screens().OpenUI(name.bundle, name.asset, false);
}

Routine GachaPresentation::Play(std::shared_ptr<const GachaInfo> banner, int amount,
                                std::vector<Stuff> lines) {
  gachaLoading->SetActive(true);
  co_await PlayAnimation(amount, lines);
  for (const Stuff& line : lines) {
    // The flag is tested before each line, so a skip drops the reveals still to come, while the
    // one on the screen is waited for. A skip during the third of ten leaves seven unopened.
    if (!playerForceSkip) co_await Reveal(banner, line);
  }
  skipBtn->SetActive(false);
  gachaLoading->SetActive(false);
}

Routine GachaPresentation::PlayAnimation(int amount, std::vector<Stuff> lines) {
  // The amount asked for picks the template, not the number of lines: 10 opens
  // "UIGachaAnimation10".
  const std::string name = "UIGachaAnimation" + std::to_string(amount);
  gachaAnimate = LobbyMode::instance->Screens().OpenUI(kAnimations, name, false, false,
                                                       gachaAnimateTransform.Get());
  const Ref<UIGachaAnimation> animation =
      gachaAnimate ? gachaAnimate->Get<UIGachaAnimation>() : nullptr;
  if (!animation) co_return;
  animation->Setup(lines.size() == 1, Rarities(lines));
  animation->SetActive(true);
  // The empty reference is tested first, because disabled() may destroy the animation during this
  // wait.
  co_await Until([animation] { return !animation || animation->IsFinished; });
  SetShown(animation, false);
  LobbyMode::instance->Screens().ReleaseUI(kAnimations, name);
}

Routine GachaPresentation::Reveal(std::shared_ptr<const GachaInfo> banner, Stuff line) {
  const BaseDataInfo records(line);
  if (!records.originInfo) co_return;
  Object* screen = GachaMode::GetGachaPrefab(banner->gachaAnimBundle(), banner->gachaAnimAsset(),
                                             records.originInfo.get());
  if (!screen) LogWarning("Cannot find currectly gacha prefab.");
  gachaUI = RevealOn(screen);
  if (!gachaUI) co_return;
  const auto skip = [self = Ref(this)] { self->SkipGacha(); };
  // Both callbacks just set playerForceSkip, which Play reads once this reveal is over.
  gachaUI->Setup(line, records, {.skipCallback = skip, .skipAllCallback = skip, .isGacha = true});
  gachaLoading->SetActive(false);
  gachaUI->SetActive(true);
  skipBtn->SetActive(!CorePorts::Current().inTutorial());
  // The wait holds its own reference, since disabled() empties the member.
  co_await Until([reveal = gachaUI] { return !reveal || !reveal->IsActive(); });
}

void GachaPresentation::SkipAllGacha() {
  // This acts on the reveal and not on the flag, so it does nothing during the opening animation.
  if (gachaUI && gachaUI->IsActive()) gachaUI->SkipAll();
}

// The scene may be closed in the middle of it. What was drawn is in the account by then.
void GachaPresentation::disabled() {
  // The member is emptied before the reveal is hidden, so a SkipAllGacha that comes meanwhile
  // finds nothing to act on.
  if (const Ref<Gacha> reveal = std::exchange(gachaUI, nullptr)) reveal->SetActive(false);
  if (gachaAnimate) gachaAnimate->Destroy();
  SetShown(skipBtn, false);
  SetShown(gachaLoading, false);
}
