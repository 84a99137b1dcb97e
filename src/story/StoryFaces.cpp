// The people on a story's stage and in its wipe.
#include <cmath>
#include <utility>

#include "core/files/FileManager.h"
#include "core/settings/ConfigDoubleData.h"
#include "core/settings/ProjectConfig.h"
#include "engine/figures/Figure.h"
#include "engine/loop/Time.h"
#include "engine/tweens/PlaceTweens.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Optional.h"
#include "masterdata/cards/CardData.h"
#include "model/ClientData.h"
#include "model/account/UserInfoPrivate.h"
#include "story/StoryStage.h"
#include "ui/display/character/MyUnitSprite.h"

namespace {

// Also the indexes into sides_, and `1 - side` is used to reach the opposite one, so they have to
// stay 0 and 1.
constexpr int kLeft = 0, kRight = 1;
// Of two who overlap, the one with the greater z stands behind.
constexpr float kSpeakerZ = 0.002f, kListenerZ = 0.001f;

// The prefixes keep faces made for lines apart from those the script registers under its own
// params in the same lists.
std::string SpeakerKey(const EventNode& line) { return "autoFace_" + std::to_string(line.faceID); }
std::string PlayerKey(const EventNode& line) { return "autoWipe_" + std::to_string(line.faceID); }

bool IsMainCharacter(const EventNode& line) {
  return ProjectConfig::EVNET_MAINCHARACTER_USE_WIPE && line.IsSpokenByPlayer();
}

float Configured(const char* key) {
  return static_cast<float>(ConfigDoubleData::GetInstance().GetConfig(key, -1));
}

Color Brightness(bool isHighlight) { return isHighlight ? Color() : Color{0.5f, 0.5f, 0.5f, 1}; }

void Highlight(const Ref<MyUnitSprite>& unit, bool isHighlight) {
  if (unit) unit->SetColor(Brightness(isHighlight), 1, 1, 0);
}

// A null unit is ignored, so the result of Registered can be passed straight in. Without a look in
// the node the unit keeps what it wears.
void Dress(const Ref<MyUnitSprite>& unit, const EventNode& node) {
  if (unit && node.HasLook()) unit->ChangeSkinAndAnimate(node.skin, node.skinAnimate);
}

// By its asset where one is named, else by its card.
Routine SetUp(Ref<MyUnitSprite> unit, std::string assetName, int faceID, EventNode look) {
  const auto [package, asset] = FileManager::AnalysisPath(assetName);
  if (package.empty() || asset.empty()) {
    // With neither an asset nor a card the unit is left as it is, and is not dressed either.
    if (faceID < 0) co_return;
    unit->SetCardTag(CardData::GetInstance().Find(faceID).get());
    co_await unit->Setup_big(faceID, nullptr, {});
  } else if (assetName.find("spine") != assetName.npos) {
    // The word may stand anywhere in the whole asset name, the package included.
    co_await unit->Setup_big_spine(package, asset, {});
    unit->SetSpineRootPosition(nullptr);
  } else {
    unit->Setup_big_texture(package, asset, {});
  }
  // Comes after the loading, so that the look goes to the new figure and not to the one it
  // replaces.
  Dress(unit, look);
}

Routine SpringHome(Ref<Object> object) {
  constexpr float kStrength = 15;
  while (object->Position().x != 0) {
    co_await NextFrame();
    Vec3 place = object->Position();
    // The decay depends on the time passed, not on the number of frames. At 0.02 seconds a frame
    // the factor is about 0.74, so 100 becomes 74, then 55. It would never quite reach 0, hence
    // the snap below 0.5, which ends the loop.
    place.x *= std::exp(-kStrength * Time::Delta());
    if (std::abs(place.x) < 0.5f) place.x = 0;
    object->SetPosition(place);
  }
}

Ref<MyUnitSprite> CopyOf(const MyUnitSprite& original, const std::string& key, Object& parent) {
  Object& copy = Object::Copy(original.GetObject(), {.parent = &parent, .resetPlace = true});
  copy.SetName(key);
  return copy.Get<MyUnitSprite>();
}

}  // namespace

// ---- Making them

Routine StoryStage::PreSetAssets(Script<EventNode>::Nodes nodes) {
  // All loads are started first and awaited afterwards, so they run side by side instead of one
  // after another.
  std::vector<RoutineHandle> loading;
  for (const auto& node : nodes) {
    if (const Face* face = PreSetAsset(*node)) loading.push_back(face->loading);
  }
  for (const RoutineHandle& one : loading) co_await one;
}

StoryStage::Face* StoryStage::PreSetAsset(const EventNode& node) {
  const auto onStage = [&](const std::string& key) {
    // Only the first node with a key loads here. A later one with another asset would otherwise
    // replace the face before the story has shown the first.
    return faceList.contains(key) ? nullptr : FetchFace(key, node);
  };
  const auto inWipe = [&](const std::string& key) {
    return wipeList.contains(key) ? nullptr : FetchWipeFace(key, node);
  };
  if (node.command == "char on") return onStage(node.param);
  if (node.command == "wipe on") return inWipe(node.param);
  if (!node.IsDialogue() || node.faceID < 0) return nullptr;
  if (!IsMainCharacter(node)) return onStage(SpeakerKey(node));
  const auto& own = ClientData::instance().myProfilePrivate;
  // Only a loaded profile that turns the display off prevents the loading; without a profile the
  // face is prepared anyway.
  return own && !own->displayMainCharOnWipe ? nullptr : inWipe(PlayerKey(node));
}

StoryStage::Face* StoryStage::FetchFace(const std::string& key, const EventNode& node) {
  if (key.empty()) return nullptr;
  Face& face = faceList[key];
  if (!face.unit) face.unit = CopyOf(*FaceChar, key, *FaceRoot);
  // The asset name of a line is not used for its speaker, who is drawn by faceID.
  Draw(face, node.IsDialogue() ? "" : node.assetName, node);
  return &face;
}

StoryStage::Face* StoryStage::FetchWipeFace(const std::string& key, const EventNode& node) {
  if (key.empty() || !FaceWipe) return nullptr;
  Face& face = wipeList[key];
  if (!face.unit) face.unit = CopyOf(*FaceWipe, key, *WipeRoot);
  const float scale = node.wipeChaScale;
  if (scale != 1) face.unit->GetObject().SetScale({scale, scale, 1});
  Draw(face, node.assetName, node);
  return &face;
}

// What it shows already only takes the node's skin and animations.
void StoryStage::Draw(Face& face, const std::string& assetName, const EventNode& node) {
  int64_t number = node.faceID;
  // Without a faceID, a number read from the asset name is used. One that does not fit an int,
  // such as 5000000000, becomes -1 like no number at all.
  if (number < 0 && !(ParseJsonKey(assetName, number) && std::in_range<int>(number))) number = -1;
  const int faceID = static_cast<int>(number);
  const bool isSame = face.assetName == assetName && face.faceID == faceID;
  // While the same face is still loading, the load is started again, because the running one would
  // dress it in the earlier node's look.
  if (isSame && !face.loading.IsRunning()) return Dress(face.unit, node);
  face.assetName = assetName;
  face.faceID = faceID;
  // Stopped before the new one starts, or an older load could finish late and draw over the newer
  // face.
  face.loading.Stop();
  face.loading = StartRoutine(SetUp(face.unit, assetName, faceID, node));
}

Routine StoryStage::ShowBeside(Ref<MyUnitSprite> face, EventNode node) {
  // One above the base, the same order the current speaker gets on the stage.
  face->UpdateSortOrder(faceSortOrder_base + 1);
  co_await SetUp(face, "", node.faceID, node);
}

// ---- A line

void StoryStage::ShowLine(const EventNode& line) {
  if (!line.prefab.empty()) ShowCutIn(line.prefab);
  if (IsMainCharacter(line)) {
    ShowPlayerInWipe(line);
  } else {
    // A line of the player may have moved the wipe and shown another face. This brings back the
    // script's own, or hides the wipe if there is none.
    RestoreWipe();
    if (line.faceID >= 0) ShowSpeaker(line);
  }
  if (FaceGrid) FaceGrid->Reposition();
  CharChange(line);
}

// No speaker has -1, as ShowLine passes on only ids from 0 up, so the next one takes a side anew
// even if it is the same person.
void StoryStage::ForgetSpeaker() { CurrentFace = -1; }

void StoryStage::ShowSpeaker(const EventNode& line) {
  if (line.faceID == CurrentFace) {
    // The wipe may have had the word in between.
    const auto speaker = faceList.find(SpeakerKey(line));
    if (speaker != faceList.end()) currentSprite = speaker->second.unit;
    Dress(currentSprite, line);
    // Needed even for an unchanged speaker, since a line of the player in the wipe dims both
    // sides.
    return Highlight(currentSprite, true);
  }
  if (inWipeMode) return ShowSpeakerInWipe(line);
  CurrentFace = line.faceID;
  // The key always has its prefix and is never empty, so FetchFace cannot return null here.
  currentSprite = FetchFace(SpeakerKey(line), line)->unit;
  const auto opacity = [](float given) { return given < 0 ? 1 : given; };
  currentSprite->SetActive(true);
  // A negative opacity means not given and counts as 1: fadeFrom 0 and fadeTo -1 fade in from
  // nothing to full over the line's duration.
  currentSprite->SetColor(Brightness(true), opacity(line.fadeFrom), opacity(line.fadeTo),
                          line.duration);
  TakeNextSide(*currentSprite, static_cast<float>(line.moveFrom));
  ChangeSpeakingSpineOrder(*currentSprite);
}

void StoryStage::TakeNextSide(MyUnitSprite& speaker, float moveFrom) {
  // Sides alternate, so two people talking in turn each keep their own: A on the right, B on the
  // left, then A on the right again.
  LastFacePosition = LastFacePosition == kRight ? kLeft : kRight;
  Side& own = sides_[LastFacePosition];
  Side& other = sides_[1 - LastFacePosition];
  if (own.face && own.face != &speaker) {
    own.face->SetActive(false);
    own.face->GetObject().SetParent(FaceRoot.Get());
  }
  if (other.face == &speaker) {
    // The speaker is changing sides. Its old spring would go on moving it, and if it stayed listed
    // there it would be dimmed below as the listener.
    other.spring.Stop();
    other.face = nullptr;
  }
  // Read before the side is switched on, because makesRoom has to know whether it was empty until
  // now.
  const bool wasShown = own.root->IsActiveSelf();
  own.root->SetActive(true);
  own.face = speaker;
  speaker.GetObject().SetParent(own.root.Get());
  if (speaker.spineChar) {
    // All are drawn looking to the right.
    speaker.spineChar->flipped = LastFacePosition == kRight;
    speaker.spineChar->Pose()->swayShare = 0;
  }
  Place(own, {moveFrom, 0, kSpeakerZ}, true);

  if (!other.face) return;
  Highlight(other.face, false);
  Vec3 place = other.face->GetObject().Position();
  place.z = kListenerZ;
  // Who stood alone in the middle moves over to make room.
  const bool makesRoom = LastFacePosition == kLeft && !wasShown && FaceGrid;
  // Once the left side opens, the right one's home lies half a cell from the middle. With a width
  // of 400, starting at -200 keeps the figure where it stood, and from there it slides home.
  if (makesRoom) place.x = -FaceGrid->cellWidth / 2;
  // Place stops the spring, so one that was still running has to be asked for again, or the
  // listener would stop halfway.
  Place(other, place, makesRoom || other.spring.IsRunning());
}

void StoryStage::Place(Side& side, Vec3 from, bool slidesHome) {
  side.spring.Stop();
  side.face->GetObject().SetPosition(from);
  if (slidesHome) side.spring = StartRoutine(SpringHome(side.face->GetObject()));
}

void StoryStage::ChangeSpeakingSpineOrder(MyUnitSprite& speaker) {
  for (const auto& [key, face] : faceList) {
    // All are set anew each time, so the previous speaker drops back to the base order.
    face.unit->UpdateSortOrder(faceSortOrder_base + (face.unit == &speaker ? 1 : 0));
  }
}

// ---- The wipe

void StoryStage::MoveWipeCam(Vec2 place) {
  // The picture moves against the camera: an offset of (0, 300) puts the root at (0, -300).
  if (WipeRoot) WipeRoot->SetPosition({-place.x, -place.y, 0});
}

void StoryStage::ShowOnlyWipe(const std::string& key) {
  SetShown(Wipe, !key.empty());
  // No face is stored under an empty key, so an empty key hides them all along with the wipe.
  for (const auto& [name, face] : wipeList) face.unit->SetActive(name == key);
}

void StoryStage::RestoreWipe() {
  MoveWipeCam(wipeCamCacheOffset);
  ShowOnlyWipe(currentWipeKey);
}

void StoryStage::ShowSpeakerInWipe(const EventNode& line) {
  const auto shown = wipeList.find(currentWipeKey);
  if (shown == wipeList.end()) return;
  currentSprite = shown->second.unit;
  // Draws the speaker into the face the script opened, so the key stays the same while the person
  // in it changes. CurrentFace is not touched.
  Draw(shown->second, "", line);
}

void StoryStage::ShowPlayerInWipe(const EventNode& line) {
  const auto& own = ClientData::instance().myProfilePrivate;
  const bool isShown = line.faceID >= 0 && own && own->displayMainCharOnWipe;
  const Face* face = isShown ? FetchWipeFace(PlayerKey(line), line) : nullptr;
  if (!face) return SetShown(Wipe, false);
  const float scale = Configured("eventmode_mainChara_wipeChaScale");
  // Set after the fetch, which may have applied the node's own scale.
  face->unit->GetObject().SetScale({scale, scale, 1});
  MoveWipeCam({Configured("eventmode_mainChara_wipeCam_offset_x"),
               Configured("eventmode_mainChara_wipeCam_offset_y")});
  // currentWipeKey is left alone, so that RestoreWipe can return to the script's face on the next
  // line of someone else.
  ShowOnlyWipe(PlayerKey(line));
  for (const Side& side : sides_) Highlight(side.face, false);
}

void StoryStage::WipeOn(const EventNode& node) {
  constexpr float kAtTheFace = 300;
  if (!FetchWipeFace(node.param, node)) return;
  currentWipeKey = node.param;
  // A height of 0 counts as not given: a camera at (20, 0) is stored as (20, 300).
  wipeCamCacheOffset = {node.wipeCamX, node.wipeCamY == 0 ? kAtTheFace : node.wipeCamY};
  RestoreWipe();
  inWipeMode = true;
}

void StoryStage::WipeClose() {
  // Only the key is forgotten. The faces stay in wipeList, and a later "wipe on" can use them
  // again.
  currentWipeKey.clear();
  ShowOnlyWipe(currentWipeKey);
  inWipeMode = false;
}

// ---- Those whom the script places itself

namespace {
template <typename Faces>
Ref<MyUnitSprite> Registered(const Faces& faces, const std::string& key) {
  // Only looks, unlike FetchFace, so moving or dressing an unknown name creates no face.
  const auto found = faces.find(key);
  return found == faces.end() ? nullptr : found->second.unit;
}
}  // namespace

void StoryStage::CharOn(const EventNode& node) {
  const Face* face = FetchFace(node.param, node);
  if (!face) return;
  face->unit->SetActive(true);
  Highlight(face->unit, node.isHighlight);
  face->unit->GetObject().SetPosition({node.x, node.y, 0});
  // The counter grows with every call, so whoever is placed later gets an index of its own.
  face->unit->SetZAxisByIndex(++face_counter);
}

void StoryStage::CharOff(const EventNode& node) {
  // Hidden but still registered, so a later "char on" with the same asset and card need not load
  // again.
  SetShown(Registered(faceList, node.param), false);
}

void StoryStage::CharMove(const EventNode& node) {
  if (const auto unit = Registered(faceList, node.param)) {
    TweenPosition::Begin(unit->GetObject(), node.duration, {node.x, node.y, 0});
  }
}

void StoryStage::CharChange(const EventNode& node) {
  // While the script's wipe is open, the name is looked up there and not on the stage.
  Dress(Registered(inWipeMode ? wipeList : faceList, node.param), node);
}

void StoryStage::CharHighlight(const EventNode& node) {
  Highlight(Registered(faceList, node.param), node.isHighlight);
}
