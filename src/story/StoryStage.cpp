/*
 * Puts a story's scenery on screen: a background that is either a flat texture or a copied object,
 * a picture, cut-ins, effects and an animated figure, and shakes the scene. Assets are mostly
 * loaded through FileManager, and templates are copied by CopyBelow, which fits them into the
 * drawing order of their new parent. Background objects and named effects are kept in maps and
 * shown again on the next request, while cut-ins are destroyed and loaded anew. A shake relies on
 * created having stored the resting positions, since jolts are measured from them.
 */
#include "story/StoryStage.h"

#include "core/files/DownloadImgManager.h"
#include "core/files/FileManager.h"
#include "core/settings/ClientConfig.h"
#include "core/settings/ClientConfigKey.h"
#include "core/settings/ProjectConfig.h"
#include "core/texts/LangMaintainData.h"
#include "core/texts/ReplaceAll.h"
#include "engine/figures/Figure.h"
#include "engine/loop/Time.h"
#include "engine/packages/TemplateAsset.h"
#include "engine/values/Random.h"
#include "engine/widgets/ColorTweens.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Picture.h"
#include "ui/display/audio/SystemSFX.h"
#include "ui/display/character/CharacterSpineSkinsMatchController.h"
#include "ui/display/character/MyUnitSprite.h"

REGISTER_COMPONENT(StoryStage);

namespace {
using Setting = ClientConfigKey::ForBool;

// Templates count their sorting orders from 0; on the stage they count from their parent's panel.
Object& CopyBelow(const TemplateAsset& original, Object& parent) {
  Object& copy = Object::Copy(
      original.Original(),
      {.parent = &parent, .active = Object::CopyOptions::Active::Yes, .resetPlace = true});
  const int order = Ref(parent.GetInParents<Panel>())->Order();
  for (Panel* panel : copy.GetAllInChildren<Panel>(true)) panel->sortingOrder += order;
  for (Renderer* renderer : copy.GetAllInChildren<Renderer>(true)) {
    renderer->SetSortingOrder(renderer->SortingOrder() + order);
  }
  return copy;
}

Routine FadeAway(Ref<Picture> picture) {
  constexpr float kSeconds = 0.5f;
  TweenAlpha::Begin(picture->GetObject(), kSeconds, 0);
  // The wait is as long as the tween, so the texture is dropped only when the picture has faded
  // out. Stopping the routine earlier leaves the picture active with its texture.
  co_await RealSeconds(kSeconds);
  picture->SetActive(false);
  picture->SetTexture(nullptr);
}

// Each axis draws its own amount, so a strength of 0.5 moves things by at most 25 units either
// way.
Vec3 Jolt(float strength) {
  const auto any = [] { return static_cast<float>(Random::Shared().Range(-50, 50)); };
  return {any() * strength, any() * strength, 0};
}
}  // namespace

void StoryStage::created() {
  // The roots must be in sides_ before Clear runs below, because Clear hides them through it.
  sides_[0].root = FaceLeftRoot;
  sides_[1].root = FaceRightRoot;
  faceSortOrder_base = FaceChar->spineCharSortOrder;
  BGPos = backgroundRoot->Position();
  CGPos = CGFrame->GetObject().Position();
  SpinePos = SpineRoot->Position();
  Clear();
}

void StoryStage::Clear() {
  SetShown(Wipe, false);
  inWipeMode = false;
  for (Side& side : sides_) {
    side.spring.Stop();
    // The face returns to FaceRoot before the side forgets it; otherwise it would remain a child
    // of the side.
    if (side.face) side.face->GetObject().SetParent(FaceRoot.Get());
    side.face = nullptr;
    SetShown(side.root, false);
  }
  currentSprite = nullptr;
  CGFrame->SetActive(false);
  for (const auto& [key, face] : faceList) SetShown(face.unit, false);
  for (const auto& [key, face] : wipeList) SetShown(face.unit, false);
  for (const auto& [name, effect] : fxList) SetShown(effect, false);
}

// ---- Backgrounds and cut-ins

void StoryStage::ShowBackground(const std::string& name) {
  const std::string fileName =
      ReplaceAll(name, ProjectConfig::KeyWord::LANGUAGE, LangMaintainData::GetLangTag());
  // A texture is tried first, and a name without one is treated as a prefab. The flat background
  // is therefore active only when a texture was found.
  auto texture = FileManager::LoadBG(fileName);
  background->SetActive(texture != nullptr);
  if (!texture) return SetupBackGroundObject(fileName);
  SetShown(currentBackgroundObj, false);
  background->SetTexture(std::move(texture));
}

void StoryStage::SetupBackGroundObject(const std::string& fileName) {
  // This creates the map entry even when loading fails, but leaves it empty, so the next request
  // tries again. A failure also returns before the switch below and leaves the current object as
  // it was.
  Ref<Object>& wanted = backgroundObjs[fileName];
  if (!wanted) {
    const auto [package, asset] = FileManager::AnalysisPath(fileName);
    const auto original = FileManager::LoadPrefab(package, asset);
    if (!original) return LogWarning("Failed to load prefab: " + fileName);
    wanted = CopyBelow(*original, *backgroundRoot);
  }
  if (currentBackgroundObj != wanted) SetShown(currentBackgroundObj, false);
  currentBackgroundObj = wanted;
  wanted->SetActive(true);
}

void StoryStage::ClearBG() {
  background->SetTexture(nullptr);
  background->SetActive(false);
  SetShown(currentBackgroundObj, false);
}

void StoryStage::ShowCutIn(const std::string& name) {
  // The earlier cut-in goes before the new one is loaded, so a failed load leaves none.
  if (cutsceneObject) cutsceneObject->Destroy();
  const auto original = FileManager::LoadPrefab("eventprefab", name);
  if (!original) return LogWarning("Failed to load prefab: " + name);
  cutsceneObject = CopyBelow(*original, *CutsceneRoot);
}

void StoryStage::ClearPrefab() {
  const std::vector<Object*> cutIns = CutsceneRoot->Children();
  for (auto last = cutIns.rbegin(); last != cutIns.rend(); ++last) (*last)->Destroy();
}

// ---- The picture

void StoryStage::ImageOn(const EventNode& node) {
  CGFrame->SetTexture(FileManager::LoadBG(node.cg));
  FadeImageIn();
}

void StoryStage::CG(const EventNode& node) {
  if (node.cg.empty()) return;
  if (node.cg == "clear") return ImageOff();
  DownloadImgManager::GetInstance().DownloadImg(node.cg, CGFrame.Get(), nullptr, true);
  FadeImageIn();
}

void StoryStage::FadeImageIn() {
  // A FadeAway still waiting would later hide the new picture and clear its texture, so it has to
  // be stopped first.
  imageFade_.Stop();
  CGFrame->SetActive(true);
  CGFrame->SetAlpha(0);
  TweenAlpha::Begin(CGFrame->GetObject(), 1.05f, 1).ease = Ease::InOutSine;
}

void StoryStage::ImageOff() {
  imageFade_.Stop();
  imageFade_ = StartRoutine(FadeAway(CGFrame));
}

// ---- Effects

Object* StoryStage::AddInFront(const std::shared_ptr<TemplateAsset>& original) {
  // Nothing is recorded here, so each call makes another copy; GetFx adds the reuse by name.
  return original ? &CopyBelow(*original, *FxRoot) : nullptr;
}

Object* StoryStage::GetFx(const std::string& fxName) {
  if (fxName.empty()) return nullptr;
  // A failed load leaves the entry empty and is tried again next time. A fresh copy comes out
  // active, so a caller that only wants it ready must hide it.
  Ref<Object>& effect = fxList[fxName];
  if (!effect) effect = AddInFront(FileManager::LoadFX(fxName));
  return effect.Get();
}

void StoryStage::FxOpen(const std::string& name, Vec2 place) {
  Object* effect = GetFx(name);
  if (!effect) return;
  effect->SetPosition({place.x, place.y, 0});
  effect->SetActive(true);
}

void StoryStage::FxClose(const std::string& name) {
  if (Object* effect = GetFx(name)) effect->SetActive(false);
}

// ---- The animated scene

void StoryStage::SpineOn(const EventNode& node) {
  // This must run while spineObject is still the old figure, so that the old one gets its sway
  // back. If the new data cannot be loaded, that figure stays in use.
  StopSpinePhysicsSuppression();
  auto data = FileManager::LoadSpineAsset(node.param);
  if (!data) return;
  Object& holder = Object::Copy(
      *SpineRootPrefab,
      {.parent = SpineRoot.Get(), .active = Object::CopyOptions::Active::Yes, .resetPlace = true});
  spineObject = holder.GetOrAdd<Figure>();
  spineObject->SetData(std::move(data));
  spineObject->SetSortingOrder(spineOrder);
  spineObject->Player()->AddEventHandler(
      [self = Ref(this)](FigureTrack&, const FigureEvent& event) { self->HandleEvent(event); });
  if (ClientConfig::Get<bool>(Setting::system_shadowMode)) spineObject->color = {0, 0, 0, 1};
  MyUnitSprite::SetSkinCheck(*spineObject,
                             node.skin.empty() ? ProjectConfig::CG_SKIN_NAME() : node.skin);
  if (ClientConfig::Get<bool>(Setting::system_MainCharGhostMode) ||
      ClientConfig::Get<bool>(Setting::system_CrossSectionMode)) {
    holder.Add<CharacterSpineSkinsMatchController>();
  }
}

void StoryStage::HandleEvent(const FigureEvent& event) {
  if (event.name == "SFX") SystemSFX::GetInstance().Play(event.text);
  if (event.name == "FX") AddInFront(FileManager::LoadFX(event.text));
}

float StoryStage::SpineAnimation(const std::string& name) {
  if (!spineObject || !spineObject->HasAnimation(name)) return 0;
  FigurePlayer& player = *spineObject->Player();
  // Comparing the track before and after SetAnimation tells whether a new one began. If not, a
  // running suppression is left alone.
  const auto before = player.At(0);
  spineObject->loop = true;
  spineObject->SetAnimation(name);
  const auto entry = player.At(0);
  if (entry != before) {
    StopSpinePhysicsSuppression();
    if (entry->mixDuration > 0) {
      suppression_ = StartRoutine(SuppressSpinePhysics(spineObject, entry));
    }
  }
  return entry->Length();
}

// Hair and coats hang still while one animation flows into the next.
Routine StoryStage::SuppressSpinePhysics(Ref<Figure> scene, std::shared_ptr<FigureTrack> entry) {
  scene->Pose()->swayShare = 0;
  scene->Pose()->CalmSway();
  // With a mixDuration of 0.2, sway stays off until the track's time reaches 0.2, or until the
  // track ends sooner. Sway then returns through the same method that an interruption uses.
  co_await Until([entry] { return entry->HasEnded() || entry->time >= entry->mixDuration; });
  StopSpinePhysicsSuppression();
}

void StoryStage::StopSpinePhysicsSuppression() {
  // Sway is restored only if a suppression was running, so other calls do not calm a figure that
  // is moving normally.
  if (!suppression_.IsRunning()) return;
  suppression_.Stop();
  if (!spineObject) return;
  spineObject->Pose()->swayShare = 1;
  spineObject->Pose()->CalmSway();
}

void StoryStage::ClearSpineCG() {
  suppression_.Stop();
  if (spineObject) spineObject->GetObject().Destroy();
}

// ---- The shake

void StoryStage::frame() {
  if (!IsShaking()) return;
  // The remaining seconds double as the strength, so the shake weakens as it runs out. The frame
  // that reaches zero calls ComeToRest once, and later frames return above.
  ShakeTime -= Time::Delta();
  IsShaking() ? ShakeOnce() : ComeToRest();
}

void StoryStage::ShakeOnce() {
  // With 0.4 seconds left the jolt is at most 20 units per axis: the background moves up to 5, the
  // picture 19 and the animated scene 0.5. Offsets start from the stored positions, so they do not
  // add up over frames.
  const Vec3 jolt = Jolt(ShakeTime);
  backgroundRoot->SetPosition(BGPos + jolt * 0.25f);
  CGFrame->GetObject().SetPosition(CGPos + jolt * 0.95f);
  SpineRoot->SetPosition(SpinePos + jolt * 0.025f);
  for (const Side& side : sides_) {
    // Faces rest at zero below their side, so the jolt itself is the position, and each face gets
    // its own.
    if (side.face) side.face->GetObject().SetPosition(Jolt(ShakeTime * 0.95f));
  }
}

void StoryStage::ComeToRest() {
  backgroundRoot->SetPosition(BGPos);
  CGFrame->GetObject().SetPosition(CGPos);
  SpineRoot->SetPosition(SpinePos);
  for (const Side& side : sides_) {
    if (side.face) side.face->GetObject().SetPosition({});
  }
}
