// A small set far away from what is seen: a camera that draws into a texture of its own, and the
// place where somebody stands before it. RenderTextureSceneManager hands such sets out.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"

class Camera;
class Picture;
class RenderTexture;
struct Card;
struct CardInformation;

class RenderTextureSceneObject : public Component {
 public:
  // Her artwork.
  void Setup(std::shared_ptr<const CardInformation> cardInfo, const Card* card);
  // Her model, at rest; nothing for a card without one.
  void SetupModel(const CardInformation& cardInfo);

  Object* GetItem() const { return item.Get(); }
  const std::shared_ptr<RenderTexture>& GetRenderTexture() const { return renderTexture; }

  // Pixels; -1 is the screen's.
  int RenderTextureWidth = 1024, RenderTextureHeight = 512;
  int RenderTextureAntiAliasing = 2;
  Ref<Object> RTCharRoot;

  void created() override;
  void started() override;

 private:
  void TakeCamera();

  std::shared_ptr<RenderTexture> renderTexture;
  Ref<Camera> _camera;
  Ref<Object> item;

  FIELDS(RenderTextureSceneObject, Component, RenderTextureWidth, RenderTextureHeight,
         RenderTextureAntiAliasing, RTCharRoot)
};

// Keeps a picture showing the texture of a set.
class UIRenderTargetTexture : public Component {
 public:
  Ref<RenderTextureSceneObject> RTSO;
  Ref<Picture> Tex;

  void frame() override;

  FIELDS(UIRenderTargetTexture, Component, RTSO, Tex)
};

// Stands beside the picture that shows a set, and gives the set back when it is destroyed. The
// picture keeps the proportions that it was made with: its height follows its width.
class AutoReleaseRenderTexture : public Component {
 public:
  // The set that it held before is not given back.
  void SetKey(std::string newKey);

  std::string key;
  // What stands below these is destroyed when the key changes.
  std::vector<Ref<Object>> realeaseChildWhenChangeKey;

  void created() override;
  void afterFrame() override;
  void destroyed() override;

 private:
  // Height by width; 0 without a picture.
  float proportion_ = 0;

  FIELDS(AutoReleaseRenderTexture, Component, key, realeaseChildWhenChangeKey)
};
