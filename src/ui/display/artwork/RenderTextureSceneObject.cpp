/*
 * Draws a card into a texture and keeps the pictures that show it in order.
 * RenderTextureSceneObject makes the texture, points its camera at it and puts artwork or a model
 * before that camera. UIRenderTargetTexture carries the texture over to a picture each frame.
 * AutoReleaseRenderTexture holds the key under which the manager knows the set, and releases it
 * there when it is destroyed.
 */
#include "ui/display/artwork/RenderTextureSceneObject.h"

#include <utility>

#include "core/settings/ProjectConfig.h"
#include "engine/Log.h"
#include "engine/clips/ClipPlayer.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/objects/Layers.h"
#include "engine/packages/TemplateAsset.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Camera.h"
#include "engine/widgets/Painter.h"
#include "engine/widgets/Picture.h"
#include "masterdata/cards/CardData.h"
#include "ui/display/artwork/CharacterCardCG.h"
#include "ui/display/artwork/RenderTextureSceneManager.h"

REGISTER_COMPONENT(RenderTextureSceneObject);
REGISTER_COMPONENT(UIRenderTargetTexture);
REGISTER_COMPONENT(AutoReleaseRenderTexture);

void RenderTextureSceneObject::created() {
  const Vec2 screen = Painter::ScreenSize();
  // The size is read once and replaces the -1, so a later change of the screen does not reach the
  // texture.
  if (RenderTextureWidth == -1) RenderTextureWidth = static_cast<int>(screen.x);
  if (RenderTextureHeight == -1) RenderTextureHeight = static_cast<int>(screen.y);
  renderTexture = std::make_shared<RenderTexture>(
      RenderTextureWidth, RenderTextureHeight,
      RenderTextureOptions{.depth = true, .samples = RenderTextureAntiAliasing});
  TakeCamera();
}

void RenderTextureSceneObject::started() {
  // A second look, which also finds a camera that came below this object after created().
  TakeCamera();
  if (!_camera) LogInfo("Render Texture Scene : Missing Camera");
}

// From its first frame on, or it would draw onto the screen once.
void RenderTextureSceneObject::TakeCamera() {
  _camera = GetObject().GetInChildren<Camera>();
  if (!_camera) return;
  // Code that looks for a camera by its tag should not come upon this one.
  _camera->GetObject().SetTag("Untagged");
  _camera->targetTexture = renderTexture;
  // The shape follows the texture, not the screen: 1024 by 512 gives 2.
  _camera->aspect = renderTexture->Size().x / renderTexture->Size().y;
}

void RenderTextureSceneObject::Setup(std::shared_ptr<const CardInformation> cardInfo,
                                     const Card* card) {
  // This is the ordinary way to open a viewer, so it also hides the other viewers and makes this
  // one the active one.
  CharacterCardCG* viewer = CharacterCardCG::Open(std::move(cardInfo), card, RTCharRoot.Get());
  if (!viewer) return;
  item = viewer->GetObject();
  // No finger reaches this far.
  for (Button* button : item->GetAllInChildren<Button>()) button->GetObject().Remove(*button);
  SetLayerOfAll(*item, RTCharRoot->Layer());
}

void RenderTextureSceneObject::SetupModel(const CardInformation& cardInfo) {
  const auto model = cardInfo.Get3DModel();
  if (!model) return;
  item = Object::Copy(model->Original(), &*RTCharRoot);
  // The camera of the set has to see the copy, so it takes the layer of the place where it stands.
  SetLayerOfAll(*item, RTCharRoot->Layer());
  item->SetActive(true);
  if (auto* clips = item->GetInChildren<ClipPlayer>()) {
    clips->defaultClip = ProjectConfig::MAP_CHAR_ANIMATE_NAME_IDLE;
    clips->Play(clips->defaultClip);
  }
}

// ---------------------------------------------------------------------------------------------

void UIRenderTargetTexture::frame() {
  const std::shared_ptr<Texture> texture = RTSO ? RTSO->GetRenderTexture() : nullptr;
  // Set only when it differs. If the set is gone, the texture is null and the picture is cleared.
  if (Tex && Tex->GetTexture() != texture) Tex->SetTexture(texture);
}

// ---------------------------------------------------------------------------------------------

void AutoReleaseRenderTexture::SetKey(std::string newKey) {
  for (const Ref<Object>& parent : realeaseChildWhenChangeKey) {
    // The list is a copy, so destroying the children does not disturb the walk.
    const std::vector<Object*> children = parent ? parent->Children() : std::vector<Object*>();
    for (auto child = children.rbegin(); child != children.rend(); ++child) (*child)->Destroy();
  }
  key = std::move(newKey);
}

void AutoReleaseRenderTexture::created() {
  const Vec2 size = GetObject().Size();
  // A picture made 200 wide and 100 high gives 0.5, and at a width of 300 afterFrame() makes it
  // 150 high. Without a picture or a width it stays 0, and the size is left alone.
  if (GetComponent<Picture>() && size.x > 0) proportion_ = size.y / size.x;
}

void AutoReleaseRenderTexture::afterFrame() {
  const float width = GetObject().Size().x;
  if (proportion_ > 0) GetObject().SetSize({width, width * proportion_});
}

void AutoReleaseRenderTexture::destroyed() {
  // This gives up one holder's share; a set that others still show stays. An empty key means that
  // nothing is held.
  if (!key.empty()) RenderTextureSceneManager::GetInstance().ReleaseRenderTextureSceneObject(key);
}
