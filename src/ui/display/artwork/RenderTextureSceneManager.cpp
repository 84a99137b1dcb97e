/*
 * Keeps a pool of sets, each found by a key made from what it shows. A request first drops entries
 * whose set is gone, then shares a model's set or makes a new one through Make(), which takes a
 * slot for it. The key that is handed out is what the holder later gives to
 * ReleaseRenderTextureSceneObject(), and the last holder's release destroys the set. The pool also
 * listens for scene changes, some of which empty it whatever the holders.
 */
#include "ui/display/artwork/RenderTextureSceneManager.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "core/files/FileManager.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/objects/Object.h"
#include "engine/objects/Scene.h"
#include "engine/packages/TemplateAsset.h"
#include "engine/values/SteadyClock.h"
#include "engine/values/TextFormat.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "ui/display/artwork/RenderTextureSceneObject.h"

namespace {
constexpr float kFirstSlotAt = 10000;

// These changes of the scene empty the pool; nothing in `from` means any.
constexpr struct {
  std::string_view from, to;
} kEmptying[] = {{"", "0_Initial"},       {"", "0_Title"},        {"1_Download_Avatar", "2_Lobby"},
                 {"2_Lobby", "4_battle"}, {"2_Lobby", "3_Gacha"}, {"3_Gacha", "2_Lobby"},
                 {"4_battle", "2_Lobby"}};

// The weapon is part of the key, so two requests for a card share a set only if its weapon is the
// same too. Without a player's card, card 12 has the key "12_".
std::string ModelKey(int cardID, const Card* card) {
  const std::string key = std::to_string(cardID) + "_";
  if (!card) return key;
  const CardWeapon weapon = card->GetWeapon({});
  return key + Format("{0}_{1}_{2}_{3}", weapon.bundleMain, weapon.assetMain, weapon.bundleSub,
                      weapon.assetSub);
}
}  // namespace

RenderTextureSceneManager& RenderTextureSceneManager::GetInstance() {
  return Singleton<RenderTextureSceneManager>();
}

// The present scene is noted at once, because the event names only the scene that begins, while
// kEmptying also asks which one was left.
RenderTextureSceneManager::RenderTextureSceneManager()
    : scene_(SceneManager::Active().Name()),
      listener_(SceneManager::OnActiveChanged().Add([this](Scene& s) { ChangeScene(s.Name()); })) {}

RenderTextureSceneManager::~RenderTextureSceneManager() {
  // The listener holds `this`, so it must not outlive the manager.
  SceneManager::OnActiveChanged().Remove(listener_);
}

RenderTextureSceneManager::Handed RenderTextureSceneManager::GetRenderTextureSceneObject(
    Shows shows, const CardPtr& cardInfo, const Card* card) {
  if (!cardInfo) return {};
  // Sets go with their scene, also at a change that does not empty the pool.
  std::erase_if(RTSObjects, [](const auto& entry) { return !entry.second.object; });
  const bool isModel = shows == Shows::Model;
  const std::string key =
      isModel ? ModelKey(cardInfo->id, card) : "CG_" + std::to_string(cardInfo->id);
  // The card's former artwork set goes first, whoever holds it. The search below then finds
  // nothing, and a new set is made.
  if (!isModel) ReleaseRenderTextureSceneObject(key, Release::ForAll);

  if (auto held = RTSObjects.find(key); held != RTSObjects.end()) {
    ++held->second.holders;
    // Asking again also renews the time, so a set in demand is not the next to give way.
    held->second.askedAt = SteadyClock::Now();
    return {key, held->second.object->GetRenderTexture()};
  }
  RenderTextureSceneObject* set = Make(key, isModel ? "RenderTextureObj" : "RenderTextureCG");
  if (!set) return {};
  isModel ? set->SetupModel(*cardInfo) : set->Setup(cardInfo, card);
  return {key, set->GetRenderTexture()};
}

RenderTextureSceneObject* RenderTextureSceneManager::Make(const std::string& key,
                                                          std::string_view prefab) {
  const auto original = FileManager::LoadPrefab(prefab);
  if (!original) return nullptr;
  Object& root = Object::Copy(original->Original());
  // The component may sit below the root. The root is what gets moved and destroyed, the component
  // what gets used.
  Set set{root, root.GetInChildren<RenderTextureSceneObject>()};
  if (!set.object) LogInfo("Miss RenderTextureSceneObject in Prefab : " + key);
  // A slot is taken only once the copy has proved usable, because taking one may drive out another
  // set.
  if (set.object && RTSMaxCount > 0) set.slot = TakeSlot();
  if (!set.object || (RTSMaxCount > 0 && !set.slot)) {
    root.Destroy();
    return nullptr;
  }
  // With an offset of 10000, slot 0 lies at 10000 and slot 3 at 40000.
  if (set.slot) root.SetPosition({static_cast<float>(*set.slot * RTSOffset) + kFirstSlotAt, 0, 0});
  set.askedAt = SteadyClock::Now();
  return (RTSObjects[key] = set).object.Get();
}

// Returns the first free slot and on the way notes which set was asked for earliest. With three
// slots asked for at 5, 2 and 9, slot 1 is cleared and returned.
std::optional<int> RenderTextureSceneManager::TakeSlot() {
  std::string oldest;
  std::optional<int> itsSlot;
  DateTime earliest = SteadyClock::Now();
  for (int slot = 0; slot < RTSMaxCount; ++slot) {
    const auto held = std::ranges::find_if(
        RTSObjects, [slot](const auto& entry) { return entry.second.slot == slot; });
    if (held == RTSObjects.end()) return slot;
    // A set asked for at this very moment is not earlier and cannot give way. If that is true of
    // all, there is no slot and Make() gives up.
    if (held->second.askedAt >= earliest) continue;
    oldest = held->first;
    itsSlot = slot;
    earliest = held->second.askedAt;
  }
  LogWarning("RenderTextureSceneManager : 同時存在的物件已超過 RTSMaxCount，移除參考時間最早物件");
  ReleaseRenderTextureSceneObject(oldest, Release::ForAll);
  return itsSlot;
}

RenderTextureSceneObject* RenderTextureSceneManager::GetRenderTextureSceneRawGameObject(
    const std::string& key) const {
  const auto held = RTSObjects.find(key);
  return held == RTSObjects.end() ? nullptr : held->second.object.Get();
}

void RenderTextureSceneManager::ReleaseRenderTextureSceneObject(const std::string& key,
                                                                Release how) {
  const auto held = RTSObjects.find(key);
  if (held == RTSObjects.end()) return;
  // Of two holders the first to release only lowers the count. ForAll skips the count.
  if (how == Release::OneHolder && --held->second.holders > 0) return;
  // The entry leaves the map before the object is destroyed, so whatever that sets off no longer
  // finds it.
  const Ref<Object> root = RTSObjects.extract(held).mapped().root;
  if (root) root->Destroy();
}

void RenderTextureSceneManager::ChangeScene(const std::string& scene) {
  // The name is updated at every change, also one that empties nothing, or the next comparison
  // would start from the wrong scene.
  const std::string before = std::exchange(scene_, scene);
  const bool empties = std::ranges::any_of(kEmptying, [&](const auto& change) {
    return change.to == scene && (change.from.empty() || change.from == before);
  });
  if (!empties) return;
  // The pool is emptied before the walk, so a release during the destruction cannot change the map
  // that is being walked.
  for (const auto& [key, set] : std::exchange(RTSObjects, {})) {
    if (set.root) set.root->Destroy();
  }
}
