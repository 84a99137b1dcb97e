/*
 * Each frame a pawn asks the shared NewBattleTestMode for the foremost opponent, then walks, idles
 * or strikes by its distance along z. Until that component has started, or while the other row has
 * nobody who counts, the pawn does nothing but let its cooldown run. Animations are chosen through
 * Billboarding, which tells front from back.
 */
#include "devtools/pawns/BattlePawn.h"

#include <cmath>

#include "devtools/pawns/Billboarding.h"
#include "engine/figures/Figure.h"
#include "engine/figures/FigurePlayer.h"
#include "engine/loop/Time.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(BattlePawn);
REGISTER_COMPONENT(NewBattleTestMode);

namespace {
constexpr float kEffectSeconds = 5;

float PlaceOf(const BattlePawn& pawn) { return pawn.GetObject().WorldPosition().z; }

// `ahead` is 1 or -1. Whoever stands 100 or more behind the middle does not count.
BattlePawn* FirstOf(const std::vector<Ref<BattlePawn>>& row, float ahead) {
  // With ahead at -1, enemies at z 5 and 8 become -5 and -8, so the one at 5 wins. In a tie the
  // earlier in the row stays.
  BattlePawn* first = nullptr;
  float furthest = -100;
  for (const Ref<BattlePawn>& pawn : row) {
    if (!pawn || ahead * PlaceOf(*pawn) <= furthest) continue;
    first = pawn.Get();
    furthest = ahead * PlaceOf(*pawn);
  }
  return first;
}
}  // namespace

BattlePawn* NewBattleTestMode::GetNearestAlly() const { return FirstOf(Ally, 1); }
BattlePawn* NewBattleTestMode::GetNearestEnemy() const { return FirstOf(Enemy, -1); }

void BattlePawn::started() {
  Spine = GetObject().GetInChildren<Figure>();
  Billboard = GetObject().GetInChildren<Billboarding>();
}

void BattlePawn::frame() {
  // This also runs on the way, so a pawn that has walked longer than CDTime strikes as soon as it
  // is in range.
  cdtime += Time::Delta();
  const Ref<NewBattleTestMode>& rows = NewBattleTestMode::Instance;
  if (!rows) return;
  const BattlePawn* target = IsAlly ? rows->GetNearestEnemy() : rows->GetNearestAlly();
  if (!target) return;
  if (std::abs(PlaceOf(*target) - PlaceOf(*this)) > Range) {
    SetAnimation("walk", true);
    Object& pawn = GetObject();
    // The gap is measured along z but the step follows the pawn's own forward, so it must be
    // turned towards the other row to close it.
    pawn.SetWorldPosition(pawn.WorldPosition() + ForwardOf(pawn) * (Time::Delta() * MoveSpeed));
  } else if (AttackPrefix.empty()) {
    SetAnimation("idle", true);
  } else if (cdtime > CDTime) {
    // Until the cooldown is over nothing is set, and the last animation stays.
    Attack();
  }
}

void BattlePawn::Attack() {
  SetAnimation("attack_" + AttackPrefix, false);
  cdtime = 0;
  if (CastVFX.empty()) return;
  Object& effect = Object::Copy(*CastVFX.front(), &GetObject());
  effect.SetActive(true);
  effect.DestroyAfter(kEffectSeconds);
}

void BattlePawn::SetAnimation(const std::string& name, bool loop) {
  // IsBack must fit this moment before the suffix is chosen.
  Billboard->Calc();
  std::string animation = name + (Billboard->IsBack ? "_b" : "_f");
  // "attack_saber_f" becomes "attack". The suffix guarantees that there is a "_" to find.
  if (!Spine->HasAnimation(animation)) animation.resize(animation.find('_'));
  const auto playing = Spine->Player()->At(0);
  const FigureAnimation* wanted = Spine->Data()->FindAnimation(animation);
  // Walking asks for its animation every frame; starting it anew each time would hold it at its
  // first pose. Attacks do not loop, so they always restart.
  if (loop && playing && wanted && playing->Name() == wanted->name) return;
  Spine->Player()->Play(0, animation, loop);
  Spine->Refresh();
}
