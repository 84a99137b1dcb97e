/*
 * Picks a random line of the table for an event and shows it with face, name and voice. She starts
 * hidden, and `Talk` shows her.
 */
#include "battle/classic/screen/OperatorManager.h"

#include <vector>

#include "core/files/FileManager.h"
#include "engine/loop/Time.h"
#include "engine/values/Random.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Sprite.h"
#include "masterdata/cards/PvPLineData.h"
#include "ui/display/audio/CVManager.h"
#include "ui/display/audio/SystemSFX.h"

REGISTER_COMPONENT(OperatorManager);

void OperatorManager::created() {
  ins = this;
  Close();
}

void OperatorManager::Talk(const std::string& dialogueType) {
  constexpr double kQuietSeconds = 4;
  if (!isPVP || (timestamp && Time::Now() - *timestamp < kQuietSeconds)) return;
  // Set before the lookup, so a type without lines starts the quiet time too. At second 10 she
  // speaks, and calls before second 14 are dropped.
  timestamp = Time::Now();

  std::vector<const PvPLineInformation*> lines;
  const auto table = PvPLineData::GetInstance().GetTable();
  for (const auto& line : *table) {
    if (line.dialogueType == dialogueType) lines.push_back(&line);
  }
  if (lines.empty()) return;
  // The upper end is exclusive, and the list is not empty here.
  const PvPLineInformation& line =
      *lines[Random::Shared().Range(0, static_cast<int>(lines.size()))];
  // Anew, for whatever plays when she is shown.
  SetActive(false);
  SetActive(true);
  Name->SetText(line.GetName());
  Message->SetText(line.GetDialogue());
  Sprite->SetSpriteName(line.face);
  if (const auto voice = FileManager::LoadVoice(line.cv)) {
    CVManager::GetManager().PlayVoice(voice);
    SystemSFX::GetInstance().Play("crown1");
  }
}
