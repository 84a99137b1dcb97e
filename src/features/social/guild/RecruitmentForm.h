// How a guild takes in members, while the player sets it: for founding one, for changing it and for
// searching. It changes nothing but its own copy.
#pragma once

#include <vector>

#include "engine/objects/ComponentType.h"
#include "model/social/KnightInfo.h"

class ConditionUIReach;
class Label;

class RecruitmentForm : public Component {
 public:
  void Show(KnightInfo::Recruit recruitment);
  KnightInfo::Recruit Value() const;

  // A value that is no setting stays.
  void ChangeJoinWay();
  void ChangePolicy();

 private:
  void Redraw();

  std::vector<Ref<Label>> modeLabels, policyLabels;
  // Whether the guild looks for members. May be missing.
  Ref<ConditionUIReach> isOpening;
  // 1 goes through the play styles forwards, -1 backwards.
  int policyStep = 1;

  KnightInfo::Recruit value_;

  FIELDS(RecruitmentForm, Component, modeLabels, policyLabels, isOpening, policyStep)
  OPERATIONS(RecruitmentForm, ChangeJoinWay, ChangePolicy)
};
