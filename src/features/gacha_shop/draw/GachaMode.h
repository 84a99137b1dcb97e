// The scene of the draw, which BridgeUI_GachaMode loads into the lobby: a carousel of banners, of
// which one is chosen, and the way of a draw from the question to the last message. What is said of
// the chosen banner is up to GachaDetails, the show to GachaPresentation.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/tweens/Motion.h"
#include "features/gacha_shop/draw/GachaRules.h"
#include "ui/display/artwork/CharacterCardCG.h"
#include "ui/framework/screens/Ask.h"

class BaseScrollView;
class BridgeUI_GachaMode;
class CenterOnChild;
class GachaDetails;
class GachaExtraUI;
class GachaPresentation;
class NavigatorController;
class Tweener;
class UIViewAnimate;
struct SerialDataInfo;

class GachaMode : public Component {
 public:
  static GachaMode* GetInstance() { return ins.Get(); }
  static bool IsOpen();
  // The hidden screen that reveals that thing: the named one, its own, or that of its kind. Null
  // where there is none.
  static Object* GetGachaPrefab(const std::string& fromMD_bundle, const std::string& fromMD_asset,
                                const SerialDataInfo* originInfo);
  // The details of a prize, for which the scene steps aside if it is open.
  static void ShowPrize(int id, std::vector<int> idList);
  // The banner at which the scene opens next.
  static inline int preSelectGachaID = -1;

  // ---- The carousel.
  const GachaRules::Banner& Selected() const { return selectInfo; }
  void SelectGacha(int id);
  void LastGacha() { Move(-1); }
  void NextGacha() { Move(1); }
  void LockSelectGacha(bool isLock);
  void LockGachaDrag(bool state);

  // ---- Drawing.
  void GachaOne() { CheckGacha(1); }
  void GachaCombo() { CheckGacha(GachaRules::gachaComboCount); }

  // ---- Ways from here.
  void ShowGachaLog();
  void ShowGachaDatail();
  void ShowCardDetail();
  void ShowGachaURL();
  void ClickBtnShop();
  void ConsumeLackingHint();
  // To the lobby as it was left, or to one that is loaded anew.
  void GoBack();
  void LeaveGacha();

  // Each hiding is undone by one showing.
  void SwitchUIRoot(bool state);

  void created() override;
  void enabled() override;
  void disabled() override;

 private:
  enum class Choice { None, Closed, Accepted };

  Routine Enter();
  void ShowBanners();
  void FillCarousel();
  void Select(int index);
  void Move(int by);
  void Slide(float seconds);
  void UpdateGachaInfo();
  int SelectedIndex() const;
  void StartTutorial();
  void Greet();

  void CheckGacha(int combo);
  Routine Draw(GachaRules::Banner banner, GachaRules::Order order);
  RoutineOf<Answer> AskGachaAns(GachaRules::Order order);
  Routine Present(GachaRules::Banner banner, int amount, Answer answer);
  RoutineOf<Choice> ShowResult(std::string titleKey, std::vector<Stuff> lines, int layout);
  Routine ShowBonus(std::vector<Stuff> lines);
  static Routine ShowMessages();

  void CacheCG();
  void ExtraUICloseCallback();

  static inline Ref<GachaMode> ins;

  // Hidden during a draw.
  Ref<Object> uiroot;
  Ref<UIViewAnimate> uiViewAnimate;
  // The first uncovers the scene; the second covers it and then leaves.
  Ref<Tweener> FadeInGO, FadeOutGO;
  Ref<BaseScrollView> scrollView, dotScrollView;
  Ref<CenterOnChild> centerController;
  Ref<Object> lastBtn, nextBtn;
  // Seconds.
  float movingSpeed = 1;
  // Shown when there is a banner.
  std::vector<Ref<Object>> infoRoot;
  // Brings in what is said of the chosen banner.
  Ref<Tweener> words;
  // Keeps the scene from being touched between the result and the bonus.
  Ref<Object> blockerObj;
  Ref<NavigatorController> navigatorController;
  Ref<GachaDetails> details;
  Ref<GachaPresentation> presentation;

  Ref<BridgeUI_GachaMode> bridgeUI_GachaMode;
  Ref<GachaExtraUI> extraUI;
  std::vector<GachaRules::Banner> list;
  GachaRules::Banner selectInfo;
  Motion slide_;
  int uiroot_activeCount = 0;
  bool isLockGacha = false;
  std::optional<CharacterCardCG::Subject> cachedArtwork_;

  FIELDS(GachaMode, Component, uiroot, uiViewAnimate, FadeInGO, FadeOutGO, scrollView,
         dotScrollView, centerController, lastBtn, nextBtn, movingSpeed, infoRoot, words,
         blockerObj, navigatorController, details, presentation)
  OPERATIONS(GachaMode, LastGacha, NextGacha, GachaOne, GachaCombo, ShowGachaLog, ShowGachaDatail,
             ShowCardDetail, ShowGachaURL, ClickBtnShop, ConsumeLackingHint, GoBack, LeaveGacha)
};
