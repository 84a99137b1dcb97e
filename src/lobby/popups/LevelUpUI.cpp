/*
 * Fills the hint labels, shows the level-up screen, and closes it by itself as soon as a tutorial
 * runs, which is checked on enabling and in each frame.
 */
#include "lobby/popups/LevelUpUI.h"

#include <utility>

#include "core/Ports.h"
#include "core/texts/Caption.h"
#include "engine/widgets/Optional.h"

REGISTER_COMPONENT(LevelUpUI);

void LevelUpUI::Initialize(const std::vector<std::string>& extraHint, Callback cb) {
  closeCB = std::move(cb);
  for (size_t i = 0; i < hint.size(); ++i) {
    // Labels beyond the given hints are emptied.
    const bool isGiven = i < extraHint.size() && !extraHint[i].empty();
    SetText(hint[i], isGiven ? Caption::Get(extraHint[i]) : "");
  }
  SetActive(true);
}

void LevelUpUI::frame() {
  if (CorePorts::Current().inTutorial()) Close();
}

void LevelUpUI::Close() {
  // Taken out before the call, so a second Close cannot run it again.
  if (const Callback closed = std::exchange(closeCB, {})) closed();
  SetActive(false);
}
