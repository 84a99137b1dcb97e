// The colours of a character display, and the shadow that players may have in place of people.
#include "core/settings/ClientConfig.h"
#include "core/settings/ConfigIntData.h"
#include "engine/figures/Figure.h"
#include "engine/values/Contains.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/Sprite.h"
#include "masterdata/cards/CardData.h"
#include "ui/display/character/MyUnitSprite.h"
#include "ui/display/character/SpineOutlineHelper.h"

namespace {
using Setting = ClientConfigKey::ForBool;

constexpr Color kShadow{0, 0, 0, 1};
constexpr Color kShadowOutline{0.29f, 0.28f, 0.86f, 1};
constexpr float kOutlineWidth = 3;

Color Fade(const Color& color, float alpha) { return color.WithAlpha(alpha); }
}  // namespace

// In shadow mode the given colour gives way to black and the fade is skipped, so the end alpha
// applies at once. A fade still running is cancelled first, or it would go on writing its old
// colour over the new one.
void MyUnitSprite::SetColor(const Color& color, float alphaFrom, float alphaTo, float seconds) {
  colorFade_.Cancel();
  const bool isShadow = IsShadowMode();
  const Color shown = isShadow ? kShadow : color;
  if (isShadow || seconds <= 0) return ApplyColor(Fade(shown, alphaTo));
  ApplyColor(Fade(shown, alphaFrom));
  // The motion uses `this` in each step, so it is tied to the component's life.
  colorFade_ =
      Motion::Between<float>(alphaFrom, alphaTo, seconds,
                             [this, shown](float alpha) { ApplyColor(Fade(shown, alpha)); })
          .SetEase(Ease::InOutSine)
          .TieTo(Ref<Instance>(this));
}

void MyUnitSprite::ApplyColor(const Color& color) {
  SetImgColor(color);
  if (texture) texture->SetColor(color);
  if (spineChar) spineChar->color = color;
}

void MyUnitSprite::SetImgColor(const Color& color) {
  if (sprite) sprite->SetColor(color);
  if (spriteSpineVer) spriteSpineVer->SetColor(color);
}

// Without a card the tags are emptied, so that those of an earlier card no longer count.
void MyUnitSprite::SetCardTag(const CardInformation* card) {
  cardTag = card ? card->tag : std::vector<int>();
}

bool MyUnitSprite::HasTag(const char* key) const {
  return !cardTag.empty() && Contains(cardTag, ConfigIntData::GetInstance().GetConfig(key));
}

// Applies to cards tagged as NPC alone. The man's tag is asked first, so a card with both tags
// follows the male setting; one with neither is no shadow.
bool MyUnitSprite::CheckCardTag() const {
  if (!HasTag("tag_npc")) return false;
  if (HasTag("tag_Man")) return ClientConfig::Get<bool>(Setting::system_NPCMaleEventShadowMode);
  return HasTag("tag_Woman") && ClientConfig::Get<bool>(Setting::system_NPCFemaleEventShadowMode);
}

// Little more than an outline, as on the lane.
void MyUnitSprite::PaintLooseShadow() {
  constexpr Color kViolet{0.18f, 0.157f, 0.345f, 1};
  if (spineChar && HasTag("tag_shadow")) spineChar->shader = Shader("flash", kViolet, 0.72f);
}

bool MyUnitSprite::IsShadowMode() const {
  return ClientConfig::Get<bool>(Setting::system_shadowMode) || CheckCardTag();
}

// Asks for the shadow mode in every frame, so a changed setting shows without anyone reporting it.
// The outline of the battle figure follows its flag in the same way.
void MyUnitSprite::afterFrame() {
  if (spineChar) ShowAsShadow(IsShadowMode());
  if (!spineBattleChar) return;
  if (hasOutline_battleChar) {
    SpineOutlineHelper::CreateOutline(*spineBattleChar, outlineColor_battleChar, kOutlineWidth);
  } else {
    SpineOutlineHelper::CloseOutLine(*spineBattleChar);
  }
}

void MyUnitSprite::ShowAsShadow(bool isShadow) {
  // A figure that was no shadow before leaves here with its colour and shader untouched. In the
  // first frame after the mode ends the flag is still true, so the code below runs once more to
  // restore the figure, and the next frame returns here.
  if (!isShadow && !hasBeenShadowMode) return;
  hasBeenShadowMode = isShadow;
  // Who fades in or out goes on doing so.
  spineChar->color = Fade(isShadow ? kShadow : Color(), spineChar->color.a);
  if (isShadow) {
    SpineOutlineHelper::CreateOutline(*spineChar, kShadowOutline, kOutlineWidth);
  } else {
    SpineOutlineHelper::CloseOutLine(*spineChar);
    // The shadow's outline had replaced this look in the shader, so a tagged figure gets it back
    // here.
    PaintLooseShadow();
  }
}
