// Carries out the use of a skill: cost, buffs on the user, the choice of targets, and an Attack on
// each of them. The order of the steps is the order of the draws, which replays rely on.
#pragma once

#include "battle/classic/TurnField.h"

class LuaBattleController;

class SkillActions {
 public:
  using Skill = RecordPtr<SkillInformation>;

  SkillActions(TurnField& field, LuaBattleController& script) : field(field), script(script) {}
  SkillActions(const SkillActions&) = delete;

  // An action of the turn loop, with all the answers that it draws after it. Only the guild master
  // acts from off the field.
  Routine DoAction(Skill skill, TurnUnit* actor);
  // Counters and follow-ups can call for each other without end, so one action has only so many.
  bool MayAnswer();
  // A counter or follow-up: never confused, never taunted. The target may be null.
  Routine DoAnswer(Skill skill, TurnUnit* actor, TurnUnit* forcedTarget);

  // Lays the shield of one of the skill's two pairs of rates.
  void AddShield(const TurnUnit& caster, const TurnUnit& receiver, double rateAD, double rateAP,
                 const SkillInformation& skill);

  TurnField& field;
  LuaBattleController& script;
  // What the last kill lets the acting unit use next.
  Skill killReActiveSkill;

 private:
  struct Action {
    Skill skill;
    TurnUnit* actor;
    TurnUnit* forcedTarget = nullptr;
    bool isAnswer = false;
  };

  Routine Perform(Action action);
  Routine ShowCutIn(Skill skill, TurnUnit* actor);
  void RollSelfBuffs(TurnUnit& actor, const std::vector<int>& buffIDs);
  TurnField::Units ChooseTargets(const Action& action);
  TurnField::Units Candidates(const SkillInformation& skill, TurnUnit& actor);
  bool DrawConfusion(const TurnUnit& actor);
  TurnUnit* FindTaunter(const TurnUnit& actor);

  int answersLeft_ = 0;
};
