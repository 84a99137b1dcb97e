// The screen that shows what a battle has brought, and leads on: back, or into the next battle. Its
// panels are revealed one after the other. The lobby shows other rewards with experience on it too.
// Any of its widgets may be missing.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"
#include "engine/values/VectorFields.h"
#include "lobby/SettleScreens.h"

class BaseScrollView;
class Button;
class ConditionUIStar;
class ExpAnimation;
class Grid;
class Label;
class ProgressBar;
class Sprite;
class StarAnimation;
class UICard;
class UITemplateCard;
struct BattleResult;

class UIBattleRes : public Component, public ResultScreen {
 public:
  using Action = std::function<void()>;
  using Result = std::shared_ptr<BattleResult>;
  using Members = std::vector<std::string>;

  // Each of these shows the screen.
  void Initialize(const std::string& titleKey, Result settle, const Members& memberList,
                  Action close, bool nowExpAlreadyUpdated) override;
  // `isAutoContinuous`: one of a series of the same quest.
  virtual void Initialize(const std::string& titleKey, Result settle, const Members& memberList,
                          Action close, Action next, bool isAutoContinuous);
  // For a campaign's or a boss's loop.
  virtual void Initialize_PVE(const std::string& titleKey, Result settle, const Members& memberList,
                              Action close, Action next);
  void SetPlace(const std::string& path) override;
  // After one of them: nobody goes on, for that reason.
  void WithholdNext(const std::string& reason);

  // The player asks for the next panel.
  void Next();
  // The same without a sound, for a panel that has come in and calls the next one itself.
  void Advance();
  void OpenNext();
  void CloseNext();
  virtual void Close();
  virtual void GoNextQuest();
  int waitNextQuestSec();
  // Called when the crew comes in, if it does. May be empty.
  Action onCrewShown;

  void created() override;
  void enabled() override;
  void frame() override;
  void disabled() override { isInitialize = false; }

 protected:
  // What the next button leads to. It decides on the captions, and on what starts the countdown.
  enum class Onward { NextQuest, Series, Loop, Arena };

  // Fills the panels and opens the screen. False when there is nothing to show.
  bool Show(const std::string& titleKey, const Result& settle, const Members& memberList,
            Action close, bool nowExpAlreadyUpdated);
  void Offer(Onward onward, Action next);
  virtual void ShowOwnParts(const BattleResult& settle) {}

 private:
  void ResetUI();
  void InactiveAll();
  void Open();
  void ShowStars(const BattleResult& settle);
  void ShowCrew(const BattleResult& settle, const Members& memberList, bool isUpdated);
  void ShowStuffList(const BattleResult& settle);

  // -1 when it stands on none.
  int PanelOf(const Object& object) const;
  bool IsRevealed() const { return waterfallCounter >= std::ssize(waterfall); }
  void SetCounter(int counter);
  void NextWaterfallCB();
  void RevealNext();

  void ShowHints();
  // Once a second for each hint that is seen.
  bool CountDown(const Ref<Label>& hint);

  std::vector<Ref<Object>> waterfall;
  // These give way to the panel after them.
  std::vector<Ref<Object>> needCloseWhenNext;
  // The first comes when all is revealed; the second reveals the next panel.
  Ref<Object> closeBtn, continueBtn;
  Ref<Label> title;
  std::vector<Ref<StarAnimation>> starCondition;
  // What the quest asks for each star, and what stands there for a result without stars.
  std::vector<Ref<ConditionUIStar>> starLines;
  Ref<Object> noStarsHint;
  // Hides the hall; after a battle its place is seen instead.
  Ref<Object> lobbyBackdrop;
  Ref<Label> damageLabel;
  Ref<ExpAnimation> playerStatus;
  Ref<Grid> cardGrid;
  std::vector<Ref<UICard>> cardList;
  // The rewards stand in this list, or else in the grid as copies of `itemPrefab`.
  Ref<BaseScrollView> itemScrollView;
  Ref<Grid> itemGrid;
  Ref<Object> itemPrefab;
  Ref<Label> endHint_v1, autoNextHint_click, autoNextHint_end;
  Ref<Button> bt_autoNextBtn, bt_backLobbyBtn;
  Ref<Label> bt_autoNextLabel;
  // Springs back when the screen closes.
  Ref<Object> scrollView;
  Vec3 initScrollViewPos{0, -69, 0};

  Action closeCB, autoNextCB;
  int waterfallCounter = 0, lastWaterfallCounter = 0;
  std::vector<int> skipWaterfall;
  std::vector<Ref<UITemplateCard>> stuffList;
  RoutineHandle firstPanel_;
  Onward onward_ = Onward::NextQuest;
  bool autoNext = false, canCDNextQuest = false, isInitialize = false;
  int _waitNextQuestSec = -1;
  float timePassed = 0, secondCounter = 0;

  FIELDS(UIBattleRes, Component, waterfall, needCloseWhenNext, closeBtn, continueBtn, title,
         starCondition, starLines, noStarsHint, lobbyBackdrop, damageLabel, playerStatus, cardGrid,
         cardList, itemScrollView, itemGrid, itemPrefab, endHint_v1, autoNextHint_click,
         autoNextHint_end, bt_autoNextBtn, bt_autoNextLabel, bt_backLobbyBtn, scrollView,
         initScrollViewPos)
  OPERATIONS(UIBattleRes, Next, Advance, OpenNext, CloseNext, Close, GoNextQuest)
};

// After a bout in the arena: with its points and the rank that they reach.
class UIBattleRes_Playercpu : public UIBattleRes {
 public:
  using UIBattleRes::Initialize;
  void Initialize(const std::string& titleKey, Result settle, const Members& memberList,
                  Action close, Action next, bool isAutoContinuous) override;

 protected:
  void ShowOwnParts(const BattleResult& settle) override;

 private:
  Ref<Label> point_before, point_add, point_after;
  Ref<ProgressBar> point_bar;
  Ref<Label> rank;
  Ref<Sprite> rankIcon;

  FIELDS(UIBattleRes_Playercpu, UIBattleRes, point_before, point_add, point_after, point_bar, rank,
         rankIcon)
};

// On a reward's cell: says why it was given.
class BattleRewardHint : public Component {
 public:
  Ref<Label> hint;

 private:
  FIELDS(BattleRewardHint, Component, hint)
};
