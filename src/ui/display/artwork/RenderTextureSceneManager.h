// Lets a card appear inside a panel. It hands out small sets (RenderTextureSceneObject), each in a
// slot of its own far to the right of everything; when all slots are taken, the set that was asked
// for longest ago gives way.
//
//   const auto set = sets.GetRenderTextureSceneObject(Shows::Model, info, card.get());
//   picture->SetTexture(set.texture);
//   picture->GetComponent<AutoReleaseRenderTexture>()->SetKey(set.key);
#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/objects/Ref.h"
#include "engine/values/DateTime.h"

class Object;
class RenderTexture;
class RenderTextureSceneObject;
struct Card;
struct CardInformation;

class RenderTextureSceneManager {
 public:
  using CardPtr = std::shared_ptr<const CardInformation>;
  // Both are empty when there is no set to be had.
  struct Handed {
    std::string key;
    std::shared_ptr<RenderTexture> texture;
  };
  enum class Shows { Artwork, Model };
  enum class Release { OneHolder, ForAll };

  static RenderTextureSceneManager& GetInstance();
  RenderTextureSceneManager();
  ~RenderTextureSceneManager();

  // A model's set is shared by all who ask for the same; an artwork's takes the place of the one
  // that the card had. `card` is the player's own, where there is one.
  Handed GetRenderTextureSceneObject(Shows shows, const CardPtr& cardInfo, const Card* card);
  RenderTextureSceneObject* GetRenderTextureSceneRawGameObject(const std::string& key) const;
  void ReleaseRenderTextureSceneObject(const std::string& key, Release how = Release::OneHolder);

  // With no slots a set stays where its template puts it, and none gives way.
  int RTSMaxCount = 10;
  // How far a slot lies from the next, so that no camera sees two.
  int RTSOffset = 10000;

 private:
  struct Set {
    Ref<Object> root;
    Ref<RenderTextureSceneObject> object;
    int holders = 1;
    std::optional<int> slot;
    DateTime askedAt;
  };

  RenderTextureSceneObject* Make(const std::string& key, std::string_view prefab);
  std::optional<int> TakeSlot();
  void ChangeScene(const std::string& scene);

  std::map<std::string, Set> RTSObjects;
  std::string scene_;
  int listener_;
};
