// The lobby's radio: lets the player choose the music there, and remembers it.
#pragma once

#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"

class Label;

class Radio : public Component {
 public:
  struct RadioData {
    std::string name;
    // As MusicManager::play knows it.
    std::string bgm;
    FIELDS(RadioData, void, name, bgm)
  };

  // Replaces the list by a JSON text. False when there is none in it; one that cannot be read
  // leaves the list as it was.
  static bool SetDataInfo(const std::string& json);
  static const std::vector<RadioData>& table();
  // The radio of the present lobby; null where there is none.
  static Radio* Instance();

  // A negative index stands for the piece that was chosen last.
  void Play(int index);
  void Prev();
  void Next();

  const std::string& currentBGM() const { return currentBGM_; }
  int index() const { return index_; }
  Ref<Label> NameLabel;

  void created() override;

 private:
  void Save(const std::string& name);
  void Select(const std::string& name);

  std::string currentBGM_;
  int index_ = 0;

  FIELDS(Radio, Component, NameLabel)
  OPERATIONS(Radio, Play, Prev, Next)
};
