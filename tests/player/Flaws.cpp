/*
 * Turns what is wrong on the shown screen into lines of text, each starting with an object's path.
 * For each shown object, Look hands a widget to the FlawOf of its kind, where an empty answer
 * means that all is well. FindFlaws makes one such pass at the current size and a second on a wide
 * screen, for which it changes the Painter's shared size, lays everything out again and puts the
 * old size back. Both passes fill the same list, so a flaw known from the first is not told twice.
 */
#include "player/Flaws.h"

#include <algorithm>
#include <regex>

#include "core/files/DownloadImgManager.h"
#include "engine/values/Contains.h"
#include "engine/widgets/Anchor.h"
#include "engine/widgets/Areas.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Camera.h"
#include "engine/widgets/InterfaceRoot.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Painter.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/Sprite.h"
#include "engine/widgets/Toggle.h"
#include "player/Covered.h"
#include "player/Sight.h"
#include "story/tutorial/TutorialSystem.h"
#include "ui/framework/screens/UIViewFlow.h"

namespace {

constexpr float kSmallestLetters = 0.7f;
// Shares of the screen: of what covers it, and of a button that is a backdrop to others.
constexpr float kWholeScreen = 0.75f, kBackdrop = 0.15f;

// In pixels; without a size where no camera sees it.
Rect OnScreen(const Object& object) {
  const Camera* camera = Camera::ForLayer(object.Layer());
  if (!camera) return {};
  const TouchArea* touch = object.Get<TouchArea>();
  // A touch area with a size of its own counts before the area of the object.
  const Rect area = touch && touch->area.size != Vec2() ? touch->area : AreaOf(object);
  const Vec2 from = camera->WorldToScreen(object.ToWorld({area.Left(), area.Bottom(), 0}));
  const Vec2 to = camera->WorldToScreen(object.ToWorld({area.Right(), area.Top(), 0}));
  // In a mirrored object the corners change sides, so the size needs its absolute value.
  return {(from + to) * 0.5f, {std::abs(to.x - from.x), std::abs(to.y - from.y)}};
}

// Each side is capped on its own: a strip twice as wide as the screen and 0.3 of its height counts
// as 0.3, not 0.6. Where it stands plays no part.
float ShareOfScreen(const Object& object) {
  const Vec2 size = OnScreen(object).size, screen = Painter::ScreenSize();
  return std::min(size.x / screen.x, 1.f) * std::min(size.y / screen.y, 1.f);
}

// One touch target alone has to be large enough; small ones do not add up.
bool CoversScreen(const Object& object) {
  const auto targets = object.GetAllInChildren<TouchTarget>();
  return std::any_of(targets.begin(), targets.end(), [](const TouchTarget* target) {
    return ShareOfScreen(target->GetObject()) >= kWholeScreen;
  });
}

// The screen right below that one in the stack; for what is in no stack, such as a lesson, the
// topmost. Null for none.
const Object* ScreenBelow(const Object& screen) {
  // Inactive screens are passed over. With A, B and C active in this order, B gives A, A gives
  // null, and a lesson gives C.
  const Object* below = nullptr;
  for (const auto& info : UIViewFlow::openingViewFlowList()) {
    if (!info->viewFlow || !info->viewFlow->IsActive()) continue;
    if (&info->viewFlow->GetObject() == &screen) return below;
    below = &info->viewFlow->GetObject();
  }
  return below;
}

// Whether what was touched belongs to something else than the button does, which covers the screen.
bool IsUnderCover(const Object& button, const Object& touched) {
  // Something that the button itself hangs under is no cover, so this is reported.
  if (button.IsChildOf(touched)) return false;
  // Climbs to the highest object that does not hold the button too. For a button in Root/A and a
  // touched Root/B/C, that is B.
  const Object* other = &touched;
  while (other->Parent() && !button.IsChildOf(*other->Parent())) other = other->Parent();
  if (CoversScreen(*other)) return true;
  // While a lesson points at something, nothing else may be touched.
  if (touched.GetInParents<TutorialSystem>()) return true;
  // A page leaves that to the screen on which it lies.
  const Object* host = ScreenBelow(*other);
  // If the button stands on that host itself, the page in front of it does not excuse it.
  return host && !button.IsChildOf(*host) && CoversScreen(*host);
}

bool IsInAClippingPanel(const Object& object) {
  for (const Object* above = object.Parent(); above; above = above->Parent()) {
    if (above->Get<Panel>() && above->Get<Panel>()->clipping) return true;
  }
  return false;
}

std::string FlawOf(const Label& label) {
  // A caption without a text reads as its id in quotes.
  static const std::regex kMissing(R"re("[\w@#.-]*_[\w@#.-]*"|^"[\w-]*"$|\{\d\})re");
  const std::string& text = label.Text();
  if (text.empty()) return {};
  std::smatch missing;
  // Each form that the pattern knows holds a quote or a brace, so other texts skip the slow
  // search. It finds "quest_title" anywhere, "Start" only as the whole text, and a {0} that was
  // never filled in.
  if (!label.IsPlain() && text.find_first_of("\"{") != text.npos &&
      std::regex_search(text, missing, kMissing)) {
    return "lacks the text for " + missing.str();
  }
  if (label.Layout().IsCut()) return "is cut off: " + text;
  // With a font size of 30, letters drawn at 20 are reported, as the limit is 21.
  if (label.Layout().Style().size < label.FontSize() * kSmallestLetters) {
    return "is shrunk too far: " + text;
  }
  return {};
}

std::string FlawOf(const Sprite& sprite) {
  const bool isMissing = !sprite.SpriteName().empty() && !sprite.IsValid();
  return isMissing ? "lacks the sprite " + sprite.SpriteName() : "";
}

std::string FlawOf(Picture& picture) {
  // A picture that is still on its way is not missing.
  const bool isMissing =
      !picture.GetTexture() && !DownloadImgManager::GetInstance().IsDownloading(&picture);
  return isMissing ? "lacks its picture" : "";
}

std::string FlawOf(const Button& button) {
  const Object& object = button.GetObject();
  const Rect area = OnScreen(object);
  // Backdrops skip all the checks below, the one for sound too. On 1600 x 900, a button of 800 x
  // 300 has a share of 0.17 and is one.
  if (area.size == Vec2() || ShareOfScreen(object) > kBackdrop) return {};
  if (button.playAudioSFX && !button.clickSFX && !button.onClick.IsEmpty()) return "is silent";
  const Vec2 screen = Painter::ScreenSize();
  const bool isOff = area.Left() < -1 || area.Bottom() < -1 || area.Right() > screen.x + 1 ||
                     area.Top() > screen.y + 1;
  // What scrolls may well stand half outside.
  if (isOff) return IsInAClippingPanel(object) ? "" : "is off the screen";
  // A touch that lands on nothing, on the button or on a part of it is fine.
  const Object* touched = TouchedAt(object);
  if (!touched || touched == &object || touched->IsChildOf(object)) return {};
  return IsUnderCover(object, *touched) ? "" : "lies behind " + touched->Path();
}

std::string FlawOf(const Toggle& toggle) {
  return toggle.isInteractable && !toggle.clickSFX ? "is silent" : "";
}

template <typename Kind>
void Look(Object& object, std::string_view where, std::vector<std::string>& flaws) {
  Kind* part = object.Get<Kind>();
  if (!part || !part->IsActiveAndEnabled()) return;
  const std::string flaw = FlawOf(*part);
  // Compared without `where`, since the first pass has written its lines with an empty one.
  if (flaw.empty() || Contains(flaws, object.Path() + " " + flaw)) return;
  flaws.push_back(object.Path() + " " + flaw + std::string(where));
}

void LookAtAll(std::string_view where, std::vector<std::string>& flaws) {
  for (Object* object : ShownObjects()) {
    // This skips what is nearly transparent for the five looks below; FindCovered has its own,
    // higher limit.
    const Widget* widget = object->GetInParents<Widget>();
    if ((widget && widget->FinalAlpha() < 0.05f) || IsClippedAway(*object)) continue;
    Look<Label>(*object, where, flaws);
    Look<Sprite>(*object, where, flaws);
    Look<Picture>(*object, where, flaws);
    Look<Button>(*object, where, flaws);
    Look<Toggle>(*object, where, flaws);
  }
  for (const std::string& flaw : FindCovered()) {
    if (!Contains(flaws, flaw)) flaws.push_back(flaw + std::string(where));
  }
}

void UseScreen(Vec2 size, Rect safeArea) {
  Painter::SetScreen(size, safeArea);
  InterfaceRoot::FitAll();
  // Anchors may hang on each other.
  for (int round = 0; round < 3; ++round) Anchor::HoldAll();
}

}  // namespace

std::vector<std::string> FindFlaws() {
  std::vector<std::string> flaws;
  LookAtAll("", flaws);
  // Only the height is kept: 1600 x 900 becomes 2000 x 900.
  const Vec2 own = Painter::ScreenSize(), wide{own.y * 20 / 9, own.y};
  // Has to be read before UseScreen replaces it, or it could not be put back.
  const Rect safeArea = Painter::SafeArea();
  UseScreen(wide, {wide * 0.5f, wide});
  LookAtAll(" (on a wide screen)", flaws);
  UseScreen(own, safeArea);
  return flaws;
}
