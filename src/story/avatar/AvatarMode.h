// A new player's first minutes, in the download scene: a prologue that may ask for the Captain's
// name, and the editor where it does not. Editions without it give new players the usual avatar.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/objects/ComponentType.h"
#include "lobby/ProfileRequest.h"
#include "masterdata/cards/Gender.h"
#include "startup/NewAvatar.h"

class ChangeAvatar;
class EventMode;
class Tweener;
class UIPopUpInput;
class UIPopUpNoReply;
struct UserInfoPrivate;

class AvatarMode : public Component, public Prologue {
 public:
  // Null unless one is being shown.
  static AvatarMode* GetInstance();

  RoutineOf<bool> Show() override;
  // Gives up.
  void CloseWin() { isDone = true; }

  // Both answer what is wrong with the name, and take it when nothing is.
  std::string SetName(const std::string& name);
  std::string SetStoryName(const std::string& name);
  void SetGender(Gender gender) { avatar->gender = gender; }
  const std::string& StoryName() const;

  // As "package/name". They are loaded when needed, for their packages come with the download.
  std::string storyAsset, editorAsset;

 private:
  template <typename Screen>
  Screen* Open(const std::string& path, bool isShown);
  bool BeginStory();
  void HearTag(const std::string& tag);
  Routine EventModeInputCallback(std::string prompt, std::function<void()> goOn);
  RoutineOf<std::string> AskName(std::string prompt);
  Routine CreateAvatarFlow();
  Routine AcceptEditor();

  RoutineOf<bool> CreateAvatar();
  RoutineOf<bool> ChangeProfile(ProfileRequest request);
  // False for an empty text.
  bool Refuse(const std::string& problem);

  Ref<UIPopUpNoReply> MsgBoxNoReply;
  Ref<UIPopUpInput> InputMsgBox;
  // Between the story and the editor.
  Ref<Tweener> fadeOutToSeeChangeAvatar;

  Ref<EventMode> em;
  Ref<ChangeAvatar> changeAvatarUI;
  std::shared_ptr<UserInfo> avatar;
  std::shared_ptr<UserInfoPrivate> privateData;
  bool isDone = false, isCreateAvatarSuccess = false;

  FIELDS(AvatarMode, Component, storyAsset, editorAsset, MsgBoxNoReply, InputMsgBox,
         fadeOutToSeeChangeAvatar)
};
