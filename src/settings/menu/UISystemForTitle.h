// The title's settings: the panel behind its menu, with the service buttons, and the one that a
// first start shows by itself. Volumes, language and switches are the components of the lobby's
// menu (UISystem.h). Any of the widgets may be missing.
#pragma once

#include <string>
#include <vector>

#include "ui/framework/screens/UIViewAnimate.h"

class LanguageSetting;
class PowerSavingSwitch;

class UISystemForTitle : public UIViewAnimate {
 public:
  // A piece of music to set the volume by.
  void PlayBGM();
  void StopBGM();
  // Unless it plays already.
  void HearBGM();
  void ContactUs();
  // Takes the language that is marked in the list.
  void CloseUIForFirstTime();

  // Stops the music.
  void created() override;
  void enabled() override;
  void frame() override;

 private:
  void ShowPreview(bool isPlaying);
  void UpdateServiceButtons();

  std::string bgmName;
  Ref<Object> bgm_playHint, bgm_stopHint;
  Ref<LanguageSetting> language;
  Ref<PowerSavingSwitch> powerSaving;
  Ref<Object> userTreatyBtn, discordBtn, updateAppBtn, logOutBtn, transferBtn, memberCenterBtn;
  std::vector<Ref<Object>> btnGrid, tableList;

  bool isPlaying_ = false;
  // The buttons show a title that has made everything ready.
  bool isFinal_ = false;

  FIELDS(UISystemForTitle, UIViewAnimate, bgmName, bgm_playHint, bgm_stopHint, language,
         powerSaving, userTreatyBtn, discordBtn, updateAppBtn, logOutBtn, transferBtn,
         memberCenterBtn, btnGrid, tableList)
  OPERATIONS(UISystemForTitle, PlayBGM, StopBGM, HearBGM, ContactUs, CloseUIForFirstTime)
};
