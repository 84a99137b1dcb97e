/*
 * Shows the account's name, level and experience when enabled and again after a change. The
 * network side only raises the static flag needForceUpdateUI through its port; frame() notices it
 * and calls UpdateUI, which does the drawing and lowers the flag.
 */
#include "lobby/widgets/LobbyProfileUI.h"

#include "core/Port.h"
#include "core/texts/CountText.h"
#include "engine/loop/Time.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/ProgressBar.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "net/Ports.h"

REGISTER_COMPONENT(LobbyProfileUI);

namespace {

const FillPort<NetPorts> filled([](NetPorts& ports) {
  ports.redrawProfileHeader = [] { LobbyProfileUI::needForceUpdateUI = true; };
});

}  // namespace

void LobbyProfileUI::enabled() { UpdateUI(); }

void LobbyProfileUI::UpdateUI() {
  const auto& profile = ClientData::instance().myProfile;
  if (!profile) return;
  // Lowered only once there is a profile, so a request that comes too early stays pending.
  needForceUpdateUI = false;
  SetText(MyName, profile->name);
  SetText(MyLvel, std::to_string(profile->GetLevel()));
  // With 50 of 200 the share is 0.25 and the rate reads "25.00%".
  const int now = profile->GetNowLevelExperience(), next = profile->GetNextLevelExperience();
  // Nothing follows the highest level.
  const double share = next > 0 ? static_cast<double>(now) / next : 1;
  if (MyExpProgress) MyExpProgress->SetValue(static_cast<float>(share));
  SetText(MyExpRate, Format("{0:0.00%}", share));
  SetText(MyExpLabel, CountText(now) + "/" + CountText(next));
}

void LobbyProfileUI::frame() {
  if (secondsTimer >= 1) {
    secondsTimer = 0;
    return;
  }
  secondsTimer += Time::Delta();
  if (needForceUpdateUI) UpdateUI();
}
