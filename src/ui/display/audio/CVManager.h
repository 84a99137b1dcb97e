// The voices of the characters. Chooses what one of them says at a moment, plays it, and tells the
// text and the face that go with it:
//
//   CVManager::Line line = CVManager::GetManager().PlayCV(cardID, CVManager::Type::home);
//
// There is one, made when first asked for. It goes with its scene unless its object is kept.
#pragma once

#include <limits>
#include <memory>
#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"
#include "masterdata/cards/VoiceSituation.h"

class AudioClip;
class AudioSource;
struct CardInformation;

class CVManager : public Component {
 public:
  using Type = VoiceSituation;

  static CVManager& GetManager();
  // Whether anybody speaks now; makes no manager.
  static bool IsSpeaking();

  // ---- Clips.
  // Speaks on top of what is playing.
  void PlayVoice(std::shared_ptr<AudioClip> clip);
  // Speaks in place of what is playing.
  void PlayVoice_canbeCovered(std::shared_ptr<AudioClip> clip);
  bool IsPlaying() const;
  void Stop();
  AudioSource* GetAudioSource() const;

  // ---- The volume, 0 to 1.
  void SetVolume(float volume);
  float getVolume() const;
  // Takes over the player's setting.
  void RefreshVolume();

  // ---- Lines.
  struct Line {
    // Empty when there was nothing to say.
    std::string text;
    // How long the voice lasts; 0 without one.
    float endSec = 0;
    std::string faceID;
    std::vector<std::string> faceAnimation;
  };
  static constexpr int kNoParam = std::numeric_limits<int>::min();
  struct Wish {
    // Which of the lines that fit; any of them when there is none of that number.
    int specifyIdx = -1;
    // Saves a search where the caller has the record.
    std::shared_ptr<const CardInformation> card;
    // For `enter_gacha`: 0 or more when one is offered for a limited time.
    int param = kNoParam;
    // For `crafting_successful`: what was made.
    std::vector<int> paramList;
  };
  // `id` is that of a card, or of another character that has lines.
  Line PlayCV(int id, Type type, const Wish& wish);
  Line PlayCV(int id, Type type) { return PlayCV(id, type, {}); }

  void created() override;
  void enabled() override;

 private:
  // The period of special lines in the lobby, once it was asked for.
  std::string spTime_string_;

  FIELDS(CVManager, Component)
};
