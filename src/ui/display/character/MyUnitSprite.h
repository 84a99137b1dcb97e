// Puts a character on the screen: as a small icon, as a standing picture, as the small figures of
// battles and maps, and with a bubble for what she says. The layout gives it places for the forms
// that it is to show; what has no place is left out.
//
//   { "name": "she", "MyUnitSprite": { "spineCharRoot": "she/place", "spineCharGO": "she/figure" },
//     "children": [ { "name": "place" }, { "name": "figure", "Figure": {} } ] }
//
//   StartRoutine(she->Setup_big(card, nullptr, false, {}, MyUnitSprite::kAlwaysMoves));
//   she->CV_TriggerSpeak(CVManager::Type::home);
//
// Screens may set it up anew at every refresh: a standing picture that is there already stays.
// Without an avatar the player's own character looks as the signed-in player has chosen.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/loop/Routine.h"
#include "engine/objects/ComponentType.h"
#include "engine/tweens/Motion.h"
#include "engine/values/Color.h"
#include "engine/values/VectorFields.h"
#include "ui/display/audio/CVManager.h"
#include "ui/display/character/LayeredIcon.h"
#include "ui/display/character/SpeechBubble.h"
#include "ui/framework/cells/CardFace.h"
#include "ui/framework/screens/Liftable.h"

class Atlas;
class Figure;
class FigureSkin;
class Label;
class Picture;
class SpineAvatarHelper;
class SpineSkinHelper;
class Sprite;
class TweenAlpha;
class Widget;

class MyUnitSprite : public Component, public CardFace, public Liftable {
 public:
  using Action = std::function<void()>;
  using Names = std::vector<std::string>;

  // ---- The small icon. An id that is no card's is that of a picture of a story.
  void Setup_small(int id, AvatarPtr avatar = nullptr);
  void Setup_small(CardPtr card, AvatarPtr avatar) override;
  void Setup_small(const std::string& atlas, const std::string& name);
  // The icon of the small figure; without a card there is none.
  void Setup_smallSD(const CardInformation* card);
  void Clear_small();

  // ---- The standing picture: moving, in 3D, flat or moving but held still, whatever is first to
  // be had. What is asked for last is shown. The callback comes when a picture is ready, but not
  // for one that is there already; by id it also comes at the end.
  Routine Setup_big(int id, AvatarPtr avatar, Action callback);
  // A card shows its moving picture from some limit-break level on. With `setupSD` the small
  // figures are set up as well.
  Routine Setup_big(CardPtr card, AvatarPtr avatar, bool setupSD, Action callback,
                    int limit) override;
  static constexpr int kAlwaysMoves = 9999, kNeverMoves = -9999;
  // Pictures by package and asset. Figures stay hidden until SetSpineRootPosition shows them.
  Routine Setup_big_spine(std::string package, std::string asset, Action callback);
  Routine Setup_big_spine_static(std::string package, std::string asset, Action callback);
  bool Setup_big_texture(const std::string& package, const std::string& asset, Action callback);
  bool Setup_3D(const std::string& package, const std::string& asset);
  bool HasLoadedSpine() const { return loadSpineResult; }
  // `clearMark` forgets what was shown, so that the next setup draws it anew.
  void Clear_big(bool clearMark);
  void Clear(bool clearMark) override;

  // Puts the figure where its card wants it, or without a card in the middle, and shows it.
  void SetSpineRootPosition(const CardInformation* card);
  void CancelSpinePositionOffset();

  // Whether it shows the moving picture of that card, or of a story, already. The record saves a
  // search.
  bool IsSameCard(int id, CardPtr card, AvatarPtr avatar) const;

  // ---- How the standing picture looks and moves.
  // For the next figure that is loaded.
  void SetSpineInit(std::string skin, Names animations);
  // Several animations play side by side. Without any it stands and blinks; without a skin it takes
  // the card's own. Answers how long the longest animation lasts, in seconds.
  float ChangeSkinAndAnimate(const std::string& skin, Names animations, float timeScale = 1);
  // The animations alone, on any figure. `tracks` keeps how many play.
  static float PlayTogether(Figure& figure, const Names& animations, float timeScale, int& tracks);
  // In this edition's form where there is one. A figure without that skin stays as it is.
  static void SetSkinCheck(Figure& skeleton, const std::string& skin);
  static std::shared_ptr<const FigureSkin> GetTypeSkin(const Figure& skeleton,
                                                       const std::string& skin);
  // The player's own character can change face and hair without being loaded again.
  bool CanRefreshSpine(Gender gender) const;
  bool RefreshSpine(int hairID, int faceID);

  // ---- For those who need to know that a picture is ready: prepare, set up, then call. The
  // callback comes once both the picture and the caller are there, in either order.
  void PresetBeforeSetup(Action callback);
  void SetupCallback_setup();
  void SetupCallback_calling();

  // ---- The small figures of battles and maps. One that cannot be loaded is replaced by a default.
  void Setup_btChar_spine(CardPtr card, AvatarPtr avatar) override;
  void Setup_mapChar_spine(CardPtr card, AvatarPtr avatar);
  // The picture for lists of fighters. The player's own face stands below `iconParent` in its
  // place, which has a display of its own.
  static void Setup_btChar_icon(CardPtr card, AvatarPtr avatar, Picture* face, Object* iconParent);
  bool CanRefreshBtChar() const;
  bool RefreshBtChar(Gender gender, int hairID, int faceID);

  // Again and again.
  void IdleAnimation();
  void WalkAnimation();
  void AttackAnimation();
  void WoundAnimation();
  // Once, then back to standing; who falls stays down.
  void TriggerAttackAnimation();
  void TriggerWoundAnimation();
  void TriggerDeadAnimation();

  // Keeps the figures of cards loaded for the next battle.
  static void PreloadBtChar(const std::vector<int>& cardIDs);
  // Those of everyone in the player's teams.
  static void PreloadBtChar_team();
  static void DestroyPreloadBtChar();

  // ---- Colours. All that is shown fades to it from one opacity to the other.
  void SetColor(const Color& color, float alphaFrom, float alphaTo, float seconds);
  void SetImgColor(const Color& color);
  // Players may have everyone, or people of some tags, shown as shadows.
  void SetCardTag(const CardInformation* card);
  // By the setting that names it.
  bool HasTag(const char* key) const;
  bool CheckCardTag() const;
  bool IsShadowMode() const;
  void OpenTweener() override;

  // ---- Order.
  void SetOrder(int order);
  // Also for pictures to come.
  void UpdateSortOrder(int order);
  void SetZAxisByIndex(int index);
  std::vector<int> SortingOrders() const override;
  void SetSortingOrders(const std::vector<int>& orders) override;

  // ---- Speech.
  // `param` and `paramList` as in CVManager::Wish.
  void CV_TriggerSpeak(CVManager::Type type, int param = CVManager::kNoParam,
                       std::vector<int> paramList = {});
  // Fades the bubble out; `force` silences her at once.
  void CV_Close(bool force);

  // ---- Places.
  bool HasBigPlace() const override { return spineCharRoot || texture; }
  bool HasBattlePlace() const override { return static_cast<bool>(spineBattleCharRoot); }
  void ShowBattlePlace(bool shown) override;

  void afterFrame() override;
  void disabled() override;

  // ---- What the layout has. Figures are copies of the templates, made below the roots.
  Ref<Object> MainCharIconTransform;
  int mainCharIconBaseDepth = 0;
  Ref<Sprite> sprite;
  // The icon is the card's second one.
  bool isSpriteUseV2 = false;
  Ref<Sprite> spriteSpineVer;
  Ref<Picture> texture;
  Ref<TweenAlpha> tweener;
  Ref<Label> CVPopUpName, CVPopUpMessage;
  Ref<Widget> CVPopUpWidget;
  // The bubble stays until somebody closes it.
  bool CVCloseManual = false;
  Ref<Object> spineCharRoot, spineCharGO;
  int spineCharSortOrder = 1;
  bool spineCharAutoDestroyWhenDisable = true;
  Ref<Object> character3DRoot;
  Ref<Object> spineBattleCharRoot, spineBattleCharGO;
  int spineBattleCharSortOrder = 2;
  bool hasOutline_battleChar = false;
  Color outlineColor_battleChar;
  Ref<Object> spineMapCharRoot, spineMapCharGO;
  int spineMapCharSortOrder = 3;

  // ---- What it shows.
  Ref<Figure> spineChar, spineBattleChar, spineMapChar;
  Ref<Object> character3D;
  // Who speaks.
  int unitID_cv = -1;
  std::string unitName_cv;

 private:
  void ShowPlayerIcon(const CardInformation& card, const UserInfo& avatar);
  Routine ShowPlayer(CardPtr card, AvatarPtr avatar, Action callback);
  Routine ShowFigure(std::string package, std::string asset, bool isStill, Action callback);
  bool ShowTexture(const std::string& package, const std::string& asset, const Action& callback);
  // Whether somebody has asked for something else since that turn, or the display is gone.
  bool IsOutdated(int turn) const { return !IsAlive(InstanceID()) || turn != turn_; }
  void RemoveBig();
  void TakeDefaults(const CardInformation& card);
  void MakeFigure(const std::string& package, const std::string& asset);
  void AddExtraEffect(const std::string& path);
  Names DefaultAnimations() const;

  void PlayOnce(const std::string& animation, bool backToIdle);
  void ApplyColor(const Color& color);
  void PaintLooseShadow();
  void ShowAsShadow(bool isShadow);

  // The name of the standing picture that it shows.
  std::string markLast_big;
  int turn_ = 0;
  // The authored ones, for icons that name none.
  std::shared_ptr<Atlas> spriteAtlas_, spriteSpineVerAtlas_;
  LayeredIcon playerIcon_, playerBattleIcon_;
  Ref<SpineSkinHelper> mainCharHelper_big;
  Ref<SpineAvatarHelper> mainCharHelper_btChar;

  bool loadSpineResult = false;
  // How many animations play side by side.
  int tracks_ = 0;
  std::string init_skin;
  Names init_animate;
  std::string tachieSpineDefaultAnimate_idle, tachieSpineDefaultAnimate_emo_wink;
  std::string tachieSpineDefaultSkin;

  Action setupCB;
  bool setup_prepareDone = false, setup_isCalled = false;

  std::vector<int> cardTag;
  bool hasBeenShadowMode = false;
  Motion colorFade_;

  // The last line changed her face.
  bool cv_needToResetFace = false;
  // Closes the bubble when the line is over.
  RoutineHandle cvCoroutine;
  SpeechBubble bubble_;

  FIELDS(MyUnitSprite, Component, MainCharIconTransform, mainCharIconBaseDepth, sprite,
         isSpriteUseV2, spriteSpineVer, texture, tweener, CVPopUpName, CVPopUpMessage,
         CVPopUpWidget, CVCloseManual, spineCharRoot, spineCharGO, spineCharSortOrder,
         spineCharAutoDestroyWhenDisable, character3DRoot, spineBattleCharRoot, spineBattleCharGO,
         spineBattleCharSortOrder, hasOutline_battleChar, outlineColor_battleChar, spineMapCharRoot,
         spineMapCharGO, spineMapCharSortOrder)
  OPERATIONS(MyUnitSprite, CancelSpinePositionOffset, IdleAnimation, WalkAnimation, AttackAnimation,
             WoundAnimation, TriggerAttackAnimation, TriggerWoundAnimation, TriggerDeadAnimation,
             OpenTweener, CV_Close)
};
