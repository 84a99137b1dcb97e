/*
 * Opens a viewer for a card's artwork and keeps track of the viewers that were opened. The Open()
 * overloads all end in the one that takes a Subject: it hides the others, loads the piece and lets
 * Show() fill it. The list of viewers and the key of the active one are shared state, through
 * which the static methods and the UI port find their viewer. Hiding a viewer keeps it in the
 * list, so OpenActive() can bring it back.
 */
#include "ui/display/artwork/CharacterCardCG.h"

#include <map>
#include <string>
#include <utility>

#include "core/Port.h"
#include "core/files/FileManager.h"
#include "core/scenes/CoRoutineHub.h"
#include "core/settings/ConfigStringData.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/figures/Figure.h"
#include "engine/widgets/Picture.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "model/ClientData.h"
#include "ui/display/character/MyUnitSprite.h"
#include "ui/framework/Ports.h"

REGISTER_COMPONENT(CharacterCardCG);

namespace {
// The viewers belong to the scene, not to this list. One that was destroyed leaves an empty Ref
// under its key, so each use tests it first.
struct Viewers {
  // By package and asset.
  std::map<std::string, Ref<CharacterCardCG>> cgList;
  std::string activeKey;
};

std::string Configured(const char* key) { return ConfigStringData::GetInstance().GetConfig(key); }

CardAsset PieceOf(const CardInformation& info, bool isAwakened) {
  CardAsset piece = isAwakened ? CardAsset{info.cgPrefab2Bundle, info.cgPrefab2Asset}
                               : CardAsset{info.cgPrefab1Bundle, info.cgPrefab1Asset};
  // Bundle and asset fall back separately: a record that names only a bundle gets the configured
  // asset with it.
  if (piece.bundle.empty()) piece.bundle = Configured("ui_tachei_cgPrefabBundle");
  if (piece.asset.empty()) piece.asset = Configured("ui_tachei_cgPrefabAsset");
  return piece;
}

const FillPort<UIPorts> filled([](UIPorts& ports) {
  ports.showCardArtwork = [](bool shown) {
    shown ? CharacterCardCG::OpenActive() : CharacterCardCG::CloseActive();
  };
});
}  // namespace

// ---- Opening

CharacterCardCG::Subject CharacterCardCG::SubjectOf(CardPtr info, const Card* card) {
  // Without the player's own card she counts as not awakened, at limit 0.
  if (!card) return {std::move(info)};
  return {std::move(info), card->HasExtraQualify(Card::QualifyKey::awaken), card->limit};
}

CharacterCardCG* CharacterCardCG::Open(CardPtr info, const Card* card, Object* root) {
  return Open(SubjectOf(std::move(info), card), root);
}

CharacterCardCG* CharacterCardCG::Open(int cardID, Object* root) {
  return Open(CardData::GetInstance().GetDataInfo(cardID), nullptr, root);
}

CharacterCardCG* CharacterCardCG::Open(const Subject& subject, Object* root) {
  if (!subject.info) return nullptr;
  LogWarning("[Open]" + std::to_string(subject.info->id));
  Viewers& viewers = Singleton<Viewers>();
  for (const auto& [key, viewer] : viewers.cgList) {
    if (viewer) viewer->Close();
  }
  const CardAsset piece = PieceOf(*subject.info, subject.isAwakened);
  const std::string key = piece.bundle + "_" + piece.asset;
  // There is one viewer for each key, and cards may share a key, for instance when both use the
  // configured piece. The earlier one is destroyed before the new one is opened.
  if (auto old = viewers.cgList.extract(key); old && old.mapped()) {
    old.mapped()->GetObject().Destroy();
  }

  Object* object = FileManager::OpenUI(piece.bundle, piece.asset, root, false);
  auto* viewer = object ? object->Get<CharacterCardCG>() : nullptr;
  if (!viewer) {
    // The other viewers are hidden by now, and activeKey still names the former one. OpenActive()
    // can show that again, unless it was destroyed above for having the same key.
    if (object) object->Destroy();
    return nullptr;
  }
  object->SetName("[cg]" + key);
  viewers.cgList[key] = viewer;
  viewers.activeKey = key;
  viewer->Show(subject);
  return viewer;
}

// ---- The active viewer

CharacterCardCG* CharacterCardCG::GetActive() {
  const Viewers& viewers = Singleton<Viewers>();
  const auto active = viewers.cgList.find(viewers.activeKey);
  return active == viewers.cgList.end() ? nullptr : active->second.Get();
}

void CharacterCardCG::CloseActive() {
  if (CharacterCardCG* viewer = GetActive()) viewer->Close();
}

void CharacterCardCG::OpenActive() {
  CharacterCardCG* viewer = GetActive();
  // A viewer that is already shown is left alone, so that its sprite is not set up a second time.
  if (!viewer || viewer->GetObject().IsActiveSelf()) return;
  viewer->SetActive(true);
  if (!viewer->myUnitSprite) return;
  // The limit comes from the stored subject, so a choice made in Setup() still holds when the
  // viewer comes back.
  CoRoutineHub::GetInstance().StartRoutine(viewer->myUnitSprite->Setup_big(
      viewer->cardInfo, ClientData::instance().myProfile, true, {}, viewer->subject_.limit));
}

void CharacterCardCG::PlayCV() {
  if (CharacterCardCG* viewer = GetActive()) viewer->CV();
}

// ---- One viewer

void CharacterCardCG::Setup(const Card* card, CardPtr cInfo, AnimaitonType animationType) {
  Subject subject = SubjectOf(std::move(cInfo), card);
  // The fixed choices replace the card's limit, so that Show() needs only one comparison.
  // ByPlayerCardData leaves the limit as it is.
  if (animationType == AnimaitonType::AlwaysDisable) subject.limit = MyUnitSprite::kNeverMoves;
  if (animationType == AnimaitonType::AlwaysEnable) subject.limit = MyUnitSprite::kAlwaysMoves;
  Show(subject);
}

void CharacterCardCG::Show(const Subject& subject) {
  subject_ = subject;
  cardInfo = subject.info;
  if (!cardInfo) return Close();
  cardID = cardInfo->id;
  if (auto track = spine && spine->Player() ? spine->Player()->At(0) : nullptr) {
    // The figure runs at normal speed or stands still. If the record asks for limit 3, a card at 2
    // gets 0 and a card at 3 gets 1.
    track->timeScale = subject.limit >= cardInfo->tachieSpineUse_limit ? 1 : 0;
  }
  if (myUnitSprite) {
    myUnitSprite->SetActive(true);
    // The hub runs the routine, not the viewer, which is switched on only at the end of this
    // method.
    CoRoutineHub::GetInstance().StartRoutine(
        myUnitSprite->Setup_big(cardInfo, nullptr, true, {}, subject.limit));
  }
  if (bgTextxureRoot) ShowBackground();
  SetActive(true);
}

void CharacterCardCG::ShowBackground() {
  bgTextxureRoot->SetActive(true);
  if (!bgTexture) return;
  // The asset alone decides: if it is empty, the record's bundle is ignored too and both names
  // come from the configuration.
  bgTexture->SetTexture(cardInfo->bgAsset.empty()
                            ? FileManager::LoadTexture(Configured("2_lobby_chara_bgBundle_default"),
                                                       Configured("2_lobby_chara_bgAsset_default"))
                            : FileManager::LoadTexture(cardInfo->bgBundle, cardInfo->bgAsset));
}

void CharacterCardCG::CV() {
  if (cardInfo && myUnitSprite) myUnitSprite->CV_TriggerSpeak(CVManager::Type::stage);
}
