// The reveal of one thing that was drawn or given: stages that play one after the other.
//
//   reveal->Setup(line, BaseDataInfo(line), {.endCallback = next});
//   reveal->SetActive(true);
//
// It hides itself before it calls back, and one of them serves line after line.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/objects/Object.h"
#include "masterdata/BaseDataInfo.h"
#include "masterdata/items/Stuff.h"
#include "ui/display/artwork/CharacterCardCG.h"

class CutinControllor;
class Grid;
class Label;
class RareVoice;
class Sprite;
class UITemplateCard;
class Widget;

// Artwork and cut-ins are made for other places. This draws all of one with the panel it hangs in.
void DrawWithPanelAbove(Object& guest);

// One stage; its template says which parts it has. With nothing to show it ends in its first frame,
// with a cut-in or a story when that does, and otherwise when CallEndCB is called.
class GachaAnimatePoint : public Component {
 public:
  void Setup(const Stuff& stuff, const BaseDataInfo& baseInfo, std::function<void()> endCallback);
  void CallEndCB();

  void enabled() override;
  void frame() override;
  void afterFrame() override;
  void disabled() override;

 private:
  bool Speak();
  bool OpenArtwork(const Stuff& stuff);
  bool LoadCutIn();
  bool FindStory(const BaseDataInfo& baseInfo);
  void ShowFrame(const Stuff& stuff, const BaseDataInfo& baseInfo);

  // Shown only when the stage has something to show.
  Ref<Object> content;
  bool forHeroines = true, forOthers = true;
  Ref<RareVoice> cv;
  Ref<Object> cgRoot;
  Ref<UITemplateCard> baseCard;
  bool traceEventMode = false, IsCutIn = false;

  RecordPtr<CardInformation> card_;
  std::string eventName;
  Ref<CutinControllor> cutinContorller;
  std::function<void()> endCallback;
  bool isInitialize = false;

  FIELDS(GachaAnimatePoint, Component, content, forHeroines, forOthers, cv, cgRoot, baseCard,
         traceEventMode, IsCutIn)
  OPERATIONS(GachaAnimatePoint, CallEndCB)
};

// A card's title, name and stars, and who she is when she first comes.
class GachaBrand : public Component {
 public:
  void Setup(const CardInformation& cardInfo, bool isNew = false);
  void SwitchState(bool active) { SetActive(active); }

  void enabled() override;

 private:
  Ref<Label> Title, Name, Who;
  // Holds the stars.
  Ref<Grid> StarGrid;
  int Rare = 0;

  FIELDS(GachaBrand, Component, Title, Name, Who, StarGrid)
};

class Gacha : public Component {
 public:
  using NextCB = std::function<void()>;
  struct Caller {
    NextCB endCallback, skipCallback, skipAllCallback;
    // It is the draw's scene, which has its own way to skip.
    bool isGacha = false;
  };

  // The card that the line is, or was drawn as; null for other things.
  static RecordPtr<CardInformation> CardOf(const BaseDataInfo& baseInfo);

  void Setup(const Stuff& stuff, const BaseDataInfo& baseInfo, Caller caller);
  void Skip() { End(caller_.skipCallback); }
  void SkipAll() { End(caller_.skipAllCallback); }
  void PlayEnd() { End(caller_.endCallback); }
  // Ends the stage that plays.
  void Next();

  void disabled() override;

 private:
  void Dress(const Stuff& stuff, const BaseDataInfo& baseInfo);
  void End(NextCB callback);

  // Empty places are passed over.
  std::vector<Ref<GachaAnimatePoint>> gachaAnimatePoints;
  // Any of the following may be missing. The lights take the colour of the rarity, from 1 on.
  std::vector<Ref<Widget>> lights;
  std::vector<std::string> rarityColors;
  // The card that is about to turn, in the colour of its rank.
  Ref<Sprite> face;
  // Shown from the rarity `splendidFrom` on.
  std::vector<Ref<Object>> splendour;
  int splendidFrom = 5;
  Ref<GachaBrand> brand;
  // Shows what a card was turned into.
  Ref<UITemplateCard> instead;
  Ref<Object> newMark, skipControl;

  Caller caller_;
  int animateIndex = -1;
  // For a lobby that shows a card's artwork, whose viewer the reveal takes over.
  std::optional<CharacterCardCG::Subject> lobbysCard_;

  FIELDS(Gacha, Component, gachaAnimatePoints, lights, rarityColors, face, splendour, splendidFrom,
         brand, instead, newMark, skipControl)
  OPERATIONS(Gacha, Skip, SkipAll, PlayEnd, Next)
};
