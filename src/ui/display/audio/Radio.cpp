/*
 * Plays pieces from a list read out of a table file and stores the chosen one in the client
 * settings. The list is shared through a singleton, while `instance` refers to the radio created
 * last. Prev and Next only work out an index; Play corrects it, starts the music through
 * MusicManager, saves the choice and updates the label.
 */
#include "ui/display/audio/Radio.h"

#include <algorithm>

#include "core/settings/ClientConfig.h"
#include "core/settings/ConfigDoubleData.h"
#include "core/texts/LanguageLoader.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/widgets/Label.h"
#include "masterdata/Table.h"
#include "ui/display/audio/MusicManager.h"

REGISTER_COMPONENT(Radio);

namespace {
// Silence between the old piece and the new one, in seconds.
constexpr float kPause = 1;

struct Pieces {
  std::vector<Radio::RadioData> table;
};
Ref<Radio> instance;

const TableFile filled("Radio.json", Radio::SetDataInfo);
}  // namespace

bool Radio::SetDataInfo(const std::string& json) {
  std::vector<RadioData> pieces;
  std::string problems;
  if (!json.empty() && !ReadJson(json, pieces, &problems)) {
    LogWarning(problems);
    return false;
  }
  // An empty text gets here too: it clears the list, although the result is false.
  Singleton<Pieces>().table = std::move(pieces);
  return !json.empty();
}

const std::vector<Radio::RadioData>& Radio::table() { return Singleton<Pieces>().table; }
Radio* Radio::Instance() { return instance.Get(); }

void Radio::created() {
  instance = this;
  if (table().empty()) return;
  auto chosen = ClientConfig::Get<std::string>(ClientConfigKey::ForString::RadioCurrentBGM);
  if (chosen.empty()) {
    // With nothing stored yet, the first piece becomes the choice but is not started.
    Save(table().front().bgm);
  } else {
    Select(chosen);
  }
}

void Radio::Select(const std::string& name) {
  currentBGM_ = name;
  auto found = std::ranges::find(table(), name, &RadioData::bgm);
  // A name that is no longer in the list counts as index 0, while currentBGM_ keeps the name.
  index_ = found == table().end() ? 0 : static_cast<int>(found - table().begin());
}

void Radio::Save(const std::string& name) {
  if (name.empty()) return;
  Select(name);
  ClientConfig::Set(ClientConfigKey::ForString::RadioCurrentBGM, name);
}

void Radio::Play(int index) {
  if (table().empty()) return;
  if (index < 0) index = index_;
  // The list may have become shorter.
  if (index >= static_cast<int>(table().size())) index = 0;
  const RadioData piece = table()[static_cast<size_t>(index)];
  double fadeIn = ConfigDoubleData::GetInstance().GetConfig("2_lobby_bgm_fadeInTime", -1);
  // The clamp turns a negative setting, such as the -1 passed above, into no fade-in.
  MusicManager::play(piece.bgm, 0, static_cast<float>(std::max(fadeIn, 0.0)), kPause);
  Save(piece.bgm);
  if (NameLabel) NameLabel->SetText(LanguageLoader::ProcessString(piece.name));
}

// With five pieces, Prev goes from 0 to 4, and Next from 4 to 5, which Play turns into 0. For an
// empty list Prev yields -1, but Play returns before using it.
void Radio::Prev() { Play(index_ > 0 ? index_ - 1 : static_cast<int>(table().size()) - 1); }
void Radio::Next() { Play(index_ + 1); }
