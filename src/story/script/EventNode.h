// One step of a story: a line, or a command with what it needs. The script
// "dress-rehearsal" shows each command with the fields that it reads.
#pragma once

#include <string>
#include <vector>

#include "story/script/Script.h"

struct EventNode;

// One answer of a "switch".
struct EventNodeOption {
  // Who says it in the backlog; empty for the player.
  std::string name;
  std::string message;
  // The tag to go on with. Those for the normal edition come first, then those for a gender.
  std::string to, femaleTo, maleTo;
  std::string normalTo, normalFemaleTo, normalMaleTo;
  // The account's flag that remembers this answer and locks the others.
  std::string pickFlagKey;

  EventNode* next = nullptr;

  FIELDS(EventNodeOption, void, name, message, to, femaleTo, maleTo, normalTo, normalFemaleTo,
         normalMaleTo, pickFlagKey)
};

struct EventNode : ScriptNode {
  EventNode() = default;
  EventNode(std::string name, std::string message, int faceID);

  void Link(const Script<EventNode>& script, int place);
  // Where that option leads; below 0, where the node itself does.
  EventNode* Next(int optionIndex) const;
  void SetNext(EventNode* node) { next = node; }
  bool IsEnd() const { return !next && option.empty(); }
  bool IsSpokenByPlayer() const { return name.find("<name>") != name.npos; }

  // ---- A line.
  std::string style;
  // A picture or a template; "[lang]" stands for the language.
  std::string background;
  // A cut-in of the package "eventprefab".
  std::string prefab;
  // How a new speaker comes in: from how far aside, and between which opacities (below 0: 1).
  int moveFrom = 0;
  float fadeFrom = -1, fadeTo = -1;
  // Seconds after which a line without a border goes on by itself.
  float autoNext = -1;

  // ---- Commands.
  std::string assetName, cg;
  float x = 0, y = 0;
  float duration = 0.45f;
  int lockCount = -1;
  bool isHighlight = true;
  float wipeChaScale = 1, wipeCamX = 0, wipeCamY = 0;
  std::vector<EventNodeOption> option;

  // ---- Links.
  std::string to, femaleTo, maleTo;
  int index = 0;
  EventNode* next = nullptr;

  FIELDS(EventNode, ScriptNode, style, background, prefab, moveFrom, fadeFrom, fadeTo, autoNext,
         assetName, cg, x, y, duration, lockCount, isHighlight, wipeChaScale, wipeCamX, wipeCamY,
         option, to, femaleTo, maleTo)
};
