/*
 * Works out where each story step leads. Link turns the tags of a node and its answers into
 * pointers, weighing edition and gender, and Next follows them while the story plays. The choice
 * is made at linking, so a later change of gender needs the script linked again.
 */
#include "story/script/EventNode.h"

#include <initializer_list>
#include <utility>

#include "core/settings/ProjectConfig.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"

namespace {

// Empty before there is a profile.
std::string_view ForGender(std::string_view female, std::string_view male) {
  const auto& profile = ClientData::instance().myProfile;
  if (!profile) return {};
  return profile->gender == Gender::MALE ? male : female;
}

std::string_view FirstGiven(std::initializer_list<std::string_view> tags) {
  for (std::string_view tag : tags) {
    if (!tag.empty()) return tag;
  }
  return {};
}

EventNode* SuccessorOf(const EventNodeOption& option, const Script<EventNode>& script) {
  std::string_view tag = ForGender(option.femaleTo, option.maleTo);
  if (ProjectConfig::isAdult == ProjectConfig::EVENT_TYPE::NORMAL &&
      ClientData::instance().myProfile) {
    // In the normal edition, with normalTo "a" and maleTo "b" but no normal tag for the gender,
    // "a" wins. The first tag given is used, even if no node bears it; then `to` is the fallback.
    tag = FirstGiven({ForGender(option.normalFemaleTo, option.normalMaleTo), option.normalTo, tag});
  }
  EventNode* found = tag.empty() ? nullptr : script.FindEventNode(tag);
  return found || option.to.empty() ? found : script.FindEventNode(option.to);
}

}  // namespace

EventNode::EventNode(std::string name, std::string message, int faceID)
    : ScriptNode{.name = std::move(name), .message = std::move(message), .faceID = faceID} {}

void EventNode::Link(const Script<EventNode>& script, int place) {
  index = place;
  const std::string_view jump =
      adualtTo.empty() ? FirstGiven({ForGender(femaleTo, maleTo), to}) : EditionJump();
  // Without a jump `next` stays untouched, and Script fills an empty one with the following node.
  // Relinking therefore needs it cleared first, as CutAfter does.
  if (!jump.empty()) next = script.FindEventNode(jump);
  for (EventNodeOption& answer : option) answer.next = SuccessorOf(answer, script);
}

EventNode* EventNode::Next(int optionIndex) const {
  if (optionIndex < 0) return next;
  if (std::cmp_less(optionIndex, option.size())) return option[optionIndex].next;
  LogError("unknown index:" + std::to_string(optionIndex));
  return nullptr;
}
