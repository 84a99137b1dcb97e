/*
 * Turns an id and a situation into one spoken line. PlayCV gathers candidates from the lines
 * table, lets VoiceLines narrow or extend them, picks one, and plays its clip through the
 * AudioSource on the manager's own object. GetManager fills a file-wide reference on demand, while
 * IsSpeaking and the stop port only look at it. The volume is read from the client settings
 * whenever the component is enabled.
 */
#include "ui/display/audio/CVManager.h"

#include "core/Port.h"
#include "core/Ports.h"
#include "core/files/FileManager.h"
#include "core/settings/ClientConfig.h"
#include "core/settings/ConfigStringData.h"
#include "core/utilities/MiscUtilities.h"
#include "engine/Log.h"
#include "engine/objects/Object.h"
#include "engine/sound/AudioSource.h"
#include "engine/values/Random.h"
#include "engine/values/TextFormat.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/cards/CharLinesData.h"
#include "ui/display/audio/VoiceLines.h"

REGISTER_COMPONENT(CVManager);

namespace {
Ref<CVManager> ins;

// Lets core code silence the voice without knowing this class; with no manager there is nothing to
// stop, and none is made.
const FillPort<CorePorts> filled([](CorePorts& ports) {
  ports.stopVoice = [] {
    if (ins) ins->Stop();
  };
});

std::shared_ptr<const CardInformation> FindCard(int id) {
  bool isCard = SerialDataInfo::GetDataTypeByID(id) == SerialDataInfo::Type::CARD;
  return isCard ? CardData::GetInstance().GetDataInfo(id) : nullptr;
}

// At the gacha there is more to say while one is offered for a limited time.
void AddLimitedGacha(CharLinesData::Infos& lines, int id) {
  auto limited =
      CharLinesData::GetInstance().GetDataInfo(id, VoiceSituation::enter_gacha_with_timeLimit);
  lines.insert(lines.end(), limited.begin(), limited.end());
}

// `lines` must not be empty. With three lines, index 2 gives the third, while -1 or 3 draws one at
// random.
const CharLinesInformation& Pick(const CharLinesData::Infos& lines, int index) {
  int count = static_cast<int>(lines.size());
  bool isThere = index >= 0 && index < count;
  return *lines[static_cast<size_t>(isThere ? index : Random::Shared().Range(0, count))];
}
}  // namespace

CVManager& CVManager::GetManager() {
  if (!ins) ins = Object::Create("CV Manager").Add<CVManager>();
  return *ins;
}

bool CVManager::IsSpeaking() { return ins && ins->IsPlaying(); }

void CVManager::created() { GetObject().GetOrAdd<AudioSource>(); }

void CVManager::enabled() {
  // SystemSFX puts the effects volume on the listener; voices ignore it so that they follow only
  // their own setting.
  GetAudioSource()->SetIgnoresListenerVolume(true);
  RefreshVolume();
}

AudioSource* CVManager::GetAudioSource() const { return GetObject().Get<AudioSource>(); }

void CVManager::PlayVoice(std::shared_ptr<AudioClip> clip) {
  GetAudioSource()->PlayOneShot(std::move(clip));
}

void CVManager::PlayVoice_canbeCovered(std::shared_ptr<AudioClip> clip) {
  Stop();
  GetAudioSource()->SetClip(std::move(clip));
  GetAudioSource()->Play();
}

bool CVManager::IsPlaying() const { return GetAudioSource()->IsPlaying(); }
void CVManager::Stop() { GetAudioSource()->Stop(); }
void CVManager::SetVolume(float volume) { GetAudioSource()->SetVolume(volume); }
float CVManager::getVolume() const { return GetAudioSource()->Volume(); }
void CVManager::RefreshVolume() {
  SetVolume(ClientConfig::Get<float>(ClientConfigKey::ForNumber::volumn_cv));
}

CVManager::Line CVManager::PlayCV(int id, Type type, const Wish& wish) {
  std::shared_ptr<const CardInformation> card = wish.card ? wish.card : FindCard(id);
  // Those who are no collectible character have no home to speak in.
  const bool isCharacter = card && !card->isMain;
  // A card passed in the wish wins over the `id` argument, so the search below uses the card's own
  // id.
  if (isCharacter) id = card->id;
  if (type == Type::home && !isCharacter) return {};

  CharLinesData& table = CharLinesData::GetInstance();
  CharLinesData::Infos lines = table.GetDataInfo(id, type);
  if (type == Type::crafting_successful) {
    // The default `param`, kNoParam, is the smallest int, so callers who leave it alone get no
    // limited lines.
    lines = VoiceLines::AfterCrafting(std::move(lines), wish.paramList);
  } else if (type == Type::enter_gacha && wish.param >= 0) {
    AddLimitedGacha(lines, id);
  } else if (type == Type::home) {
    // Read once and then kept; an empty setting is asked for again at the next home line.
    if (spTime_string_.empty()) {
      spTime_string_ = ConfigStringData::GetInstance().GetConfig("2_lobby_cv_home_sp_time");
    }
    // `card` cannot be null here, because home without a character has returned above.
    lines = VoiceLines::AtHome(*card, std::move(lines), spTime_string_);
    if (lines.empty()) {
      // Falls back to the stage lines filed under `dialog`. Changing `type` as well makes the
      // warning below name the situation that was searched last.
      type = Type::stage;
      lines = table.GetDataInfo(card->dialog, type);
    }
  }
  if (lines.empty()) {
    LogWarning(Format("Didn't match any type at id:{0} type:{1}.", id, NameOf(type)));
    return {};
  }

  const CharLinesInformation& chosen = Pick(lines, wish.specifyIdx);
  Line line{.text = MiscUtilities::RegText(chosen.GetLines()),
            .faceID = chosen.face,
            .faceAnimation = chosen.faceanimate};
  const std::string& package = isCharacter ? card->cv : chosen.cvBundle;
  // When no clip loads, the text and face are still returned with endSec 0, and a voice already
  // playing goes on.
  if (auto clip = FileManager::LoadCV(package, chosen.GetVoiceAssetName(0))) {
    // The length must be read before the clip is moved away.
    line.endSec = clip->Length();
    PlayVoice_canbeCovered(std::move(clip));
  }
  return line;
}
