/*
 * Offers the title's service buttons as far as the startup has come, and lets the player hear a
 * piece of music to set the volume by. The buttons are worked out when the panel is shown and
 * again each frame until the title reports itself ready, since the tables that some of them need
 * may arrive meanwhile. Starting and stopping the music both go through ShowPreview, which keeps
 * the playing flag and the two hints in step.
 */
#include "settings/menu/UISystemForTitle.h"

#include "core/settings/ClientConfig.h"
#include "core/settings/ConfigIntData.h"
#include "core/settings/ConfigStringData.h"
#include "core/texts/Caption.h"
#include "core/utilities/MiscUtilities.h"
#include "engine/packages/BuiltInContent.h"
#include "engine/widgets/Optional.h"
#include "settings/menu/LanguageSetting.h"
#include "settings/menu/Switches.h"
#include "settings/menu/UISystem.h"
#include "startup/TitleMode.h"
#include "startup/portal/PlatformSDKManager.h"
#include "startup/web/WebViewPage.h"
#include "ui/display/audio/MusicManager.h"

REGISTER_COMPONENT(UISystemForTitle);

namespace {
bool HasTables() {
  return TitleMode::instance && TitleMode::instance->isMasterDataDownloadFinished;
}
}  // namespace

void UISystemForTitle::created() { StopBGM(); }

void UISystemForTitle::enabled() {
  UIViewAnimate::enabled();
  UISystem::ApplyQualityLevel();
  if (powerSaving) {
    powerSaving->Show(ClientConfig::Get<bool>(ClientConfigKey::ForBool::system_powerSavingMode));
  }
  UpdateServiceButtons();
}

void UISystemForTitle::frame() {
  // Showing the panel again refreshes the buttons even after this has stopped; without a TitleMode
  // the flag stays false and the check goes on each frame.
  if (!isFinal_) UpdateServiceButtons();
}

void UISystemForTitle::UpdateServiceButtons() {
  const bool hasTables = HasTables();
  SetShown(userTreatyBtn, hasTables);
  SetShown(discordBtn, hasTables);
  SetShown(updateAppBtn, hasTables && MiscUtilities::CheckClientVersionIs({-1}));
  SetShown(logOutBtn, PlatformSDKManager::CanLogout());
  // The order of the condition matters: the setting is read only once the tables are there. Zero
  // or less hides the button.
  SetShown(transferBtn,
           hasTables && ConfigIntData::GetInstance().GetConfig("0_title_transferButtonOpen") > 0);
  SetShown(memberCenterBtn, PlatformSDKManager::CanOpenMemberCenter());
  MiscUtilities::UpdateWidget(btnGrid);
  MiscUtilities::UpdateWidget(tableList);
  isFinal_ = TitleMode::instance && TitleMode::instance->isPreparseStartFinished;
}

void UISystemForTitle::PlayBGM() {
  if (bgmName.empty()) return;
  MusicManager::play(bgmName, 1, 1);
  ShowPreview(true);
}

void UISystemForTitle::StopBGM() {
  MusicManager::stop(0);
  ShowPreview(false);
}

void UISystemForTitle::HearBGM() {
  // With no music named, PlayBGM leaves the flag false, so each call tries again and changes
  // nothing.
  if (!isPlaying_) PlayBGM();
}

void UISystemForTitle::ShowPreview(bool isPlaying) {
  isPlaying_ = isPlaying;
  SetShown(bgm_playHint, !isPlaying);
  SetShown(bgm_stopHint, isPlaying);
}

void UISystemForTitle::ContactUs() {
  if (!TitleMode::instance || !TitleMode::instance->webViewPage) return;
  TitleMode::instance->webViewPage->OpenWebview(
      Caption::Get("2_lobby_system_ContactUs@"),
      HasTables() ? ConfigStringData::GetInstance().GetConfig("0_title_supportURL@")
                  : BuiltInContent::Setting("url_support"));
}

void UISystemForTitle::CloseUIForFirstTime() {
  if (language) language->ChangeLauguageByOption();
}
