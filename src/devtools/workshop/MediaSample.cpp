/*
 * Tries out three kinds of display in the lobby, using the first of the player's lobby cards for
 * two of them. On start it puts the card's artwork and model into two pictures as render textures;
 * the other two operations open the reveal screen and play a video behind this one.
 */
#include "devtools/workshop/MediaSample.h"

#include <memory>

#include "engine/graphics/RenderTexture.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Picture.h"
#include "features/gacha_shop/draw/GachaObject.h"
#include "lobby/LobbyMode.h"
#include "masterdata/cards/Card.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "ui/display/artwork/RenderTextureSceneManager.h"
#include "ui/display/artwork/RenderTextureSceneObject.h"
#include "ui/display/video/VideoController.h"

REGISTER_COMPONENT(MediaSample);

namespace {
using Shows = RenderTextureSceneManager::Shows;

// Needs at least one display card in the profile, because the first is taken without a check.
std::shared_ptr<Card> LobbysCard() {
  return ClientData::instance().myProfile->GetLobbyDisplayCards().at(0);
}

void ShowIn(Picture& picture, Shows shows) {
  const auto card = LobbysCard();
  const auto set = RenderTextureSceneManager::GetInstance().GetRenderTextureSceneObject(
      shows, card->GetSkinInfo(), card.get());
  picture.SetTexture(set.texture);
  // The key goes to a component on the picture's own object, which ties the texture to that
  // object. GetOrAdd keeps it to one such component per picture.
  picture.GetObject().GetOrAdd<AutoReleaseRenderTexture>().SetKey(set.key);
}
}  // namespace

void MediaSample::started() {
  ShowIn(*artwork_, Shows::Artwork);
  ShowIn(*model_, Shows::Model);
}

void MediaSample::ShowLights() {
  Object* screen = LobbyMode::instance->Screens().OpenUI("lobbyui2", "GachaObject", false);
  screen->Get<GachaObject>()->Setup(LobbysCard()->GetSkinInfo(), false, [] {
    // Must name the same package and screen as the OpenUI call above.
    LobbyMode::instance->Screens().ReleaseUI("lobbyui2", "GachaObject");
  });
}

// The page lies below the screens.
Routine MediaSample::PlayVideo() {
  VideoController::Open("stairs");
  // Only made transparent, not switched off, so the video shows through while the component stays
  // active. It is restored after six seconds, just before the video closes.
  GetComponent<Panel>()->alpha = 0;
  co_await Seconds(6);
  GetComponent<Panel>()->alpha = 1;
  VideoController::Close();
}
