// One of the player's saved teams.
#pragma once

#include <string>
#include <vector>

#include "engine/values/Fields.h"

struct Team {
  using AssetIDs = std::vector<std::string>;

  Team() = default;
  explicit Team(int id, AssetIDs member = {}, AssetIDs memoryCard = {})
      : id(id), member(std::move(member)), memoryCard(std::move(memoryCard)) {}

  // "normal", "worldboss" ...: for which battles it was made. The first one that is set stays;
  // another one is logged.
  const std::string& type() const { return type_; }
  void SetType(std::string type);
  // What its cards cost together; a borrowed supporter costs nothing.
  int GetTotalCost() const;

  // The number among the teams of its type.
  int id = 0;
  // The cards by slot; an empty text is an empty slot.
  AssetIDs member;
  AssetIDs memoryCard;
  // Whose cards fill the team, where they are not the player's own.
  std::string UID_origin;
  // The answer to a change was lost, so the server may have another one. Never sent.
  bool isInDoubt = false;

 private:
  std::string type_;
  FIELDS(Team, void, (type, type, SetType), id, member, memoryCard, UID_origin)
};
