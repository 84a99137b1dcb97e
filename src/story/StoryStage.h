// What a story shows behind its dialog: the place, a picture, the people on their two sides, the
// small window of the wipe, cut-ins, effects and an animated scene. EventMode tells it each line
// and command. Whatever it has made is kept by its key and only hidden, until the story ends.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "core/scenes/SortingLayers.h"
#include "engine/objects/ComponentType.h"
#include "engine/values/Vector.h"
#include "story/script/EventNode.h"

class Figure;
class FigureTrack;
class Grid;
class MyUnitSprite;
class Picture;
class TemplateAsset;
struct FigureEvent;

class StoryStage : public Component {
 public:
  // Loads everybody whom the nodes show, all at the same time.
  Routine PreSetAssets(Script<EventNode>::Nodes nodes);
  // Everything but the background and the cut-ins.
  void Clear();

  // ---- A line.
  void ShowBackground(const std::string& name);
  void ShowLine(const EventNode& line);
  void ForgetSpeaker();
  void ForgetSides() { LastFacePosition = 0; }

  // ---- The commands, by their names in the scripts.
  void CharOn(const EventNode& node);
  void CharOff(const EventNode& node);
  void CharMove(const EventNode& node);
  void CharChange(const EventNode& node);
  void CharHighlight(const EventNode& node);
  void WipeOn(const EventNode& node);
  void WipeOff() { inWipeMode = false; }
  void WipeClose();
  void ClearBG();
  void ClearPrefab();
  void ImageOn(const EventNode& node);
  void ImageOff();
  void CG(const EventNode& node);
  void FxOpen(const std::string& name, Vec2 place);
  void FxClose(const std::string& name);
  void SpineOn(const EventNode& node);
  // Answers how long it lasts, in seconds; 0 without a scene or such an animation.
  float SpineAnimation(const std::string& name);
  void ClearSpineCG();

  void Shake(float seconds) { ShakeTime = seconds; }
  bool IsShaking() const { return ShakeTime > 0; }

  // Loaded when first asked for; null when there is no such effect.
  Object* GetFx(const std::string& fxName);
  // A copy of that template in front of the people; null without the template.
  Object* AddInFront(const std::shared_ptr<TemplateAsset>& original);
  // The one who is seen beside a choice.
  Routine ShowBeside(Ref<MyUnitSprite> face, EventNode node);

  void created() override;
  void frame() override;

 private:
  struct Face {
    Ref<MyUnitSprite> unit;
    // What it has been set up with.
    std::string assetName;
    int faceID = -1;
    RoutineHandle loading;
  };
  using Faces = std::map<std::string, Face>;
  struct Side {
    Ref<Object> root;
    Ref<MyUnitSprite> face;
    RoutineHandle spring;
  };

  // ---- People (StoryFaces.cpp).
  Face* PreSetAsset(const EventNode& node);
  Face* FetchFace(const std::string& key, const EventNode& node);
  Face* FetchWipeFace(const std::string& key, const EventNode& node);
  void Draw(Face& face, const std::string& assetName, const EventNode& node);
  void ShowSpeaker(const EventNode& line);
  void ShowSpeakerInWipe(const EventNode& line);
  void ShowPlayerInWipe(const EventNode& line);
  void RestoreWipe();
  void ShowOnlyWipe(const std::string& key);
  void MoveWipeCam(Vec2 place);
  void TakeNextSide(MyUnitSprite& speaker, float moveFrom);
  void Place(Side& side, Vec3 from, bool slidesHome);
  void ChangeSpeakingSpineOrder(MyUnitSprite& speaker);

  // ---- All else (StoryStage.cpp).
  void SetupBackGroundObject(const std::string& fileName);
  void ShowCutIn(const std::string& name);
  void FadeImageIn();
  void HandleEvent(const FigureEvent& event);
  Routine SuppressSpinePhysics(Ref<Figure> scene, std::shared_ptr<FigureTrack> entry);
  void StopSpinePhysicsSuppression();
  void ShakeOnce();
  void ComeToRest();

  Ref<Picture> background, CGFrame;
  Ref<Object> backgroundRoot, CutsceneRoot;
  Ref<MyUnitSprite> FaceChar, FaceWipe;
  // Holds the two sides, so that somebody who is alone stands in the middle.
  Ref<Grid> FaceGrid;
  Ref<Object> FaceLeftRoot, FaceRightRoot;
  // Holds the faces of those who stand on neither side.
  Ref<Object> FaceRoot;
  // The window, and in it what moves against its camera.
  Ref<Object> Wipe, WipeRoot;
  Ref<Object> SpineRoot, SpineRootPrefab;
  int spineOrder = OrderOfLayer("stories") + 10;
  // Where cut-ins, effects and sub-titles stand in the drawing order.
  Ref<Object> FxRoot;

  std::map<std::string, Ref<Object>> backgroundObjs, fxList;
  Ref<Object> currentBackgroundObj, cutsceneObject;

  Faces faceList, wipeList;
  // Left and right.
  Side sides_[2];
  int LastFacePosition = 0;
  int CurrentFace = -1;
  Ref<MyUnitSprite> currentSprite;
  int faceSortOrder_base = 0;
  int face_counter = 0;
  bool inWipeMode = false;
  std::string currentWipeKey;
  Vec2 wipeCamCacheOffset;

  Ref<Figure> spineObject;
  RoutineHandle suppression_, imageFade_;

  Vec3 BGPos, CGPos, SpinePos;
  float ShakeTime = 0;

  FIELDS(StoryStage, Component, background, CGFrame, backgroundRoot, CutsceneRoot, FaceChar,
         FaceWipe, FaceGrid, FaceLeftRoot, FaceRightRoot, FaceRoot, Wipe, WipeRoot, SpineRoot,
         SpineRootPrefab, spineOrder, FxRoot)
};
