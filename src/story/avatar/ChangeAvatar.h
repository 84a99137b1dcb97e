// Where players say who their Captain is: name, the name in stories, birthday, build, face and
// hair. It edits copies of the two profile records and shows them on the figure at once.
//
//   editor->Setup(ChangeAvatar::Mode::Avatar, profile, own, [editor] {
//     StartRoutine(Save(editor->Request()));
//   });
//
// A screen's OK is SetOk where the caller sends the records, and ChangeAvatarOk where the editor
// does. One that is shown without Setup edits the player's profile.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "masterdata/Table.h"
#include "model/account/UserInfo.h"
#include "model/account/UserInfoPrivate.h"
#include "ui/framework/screens/UIViewAnimate.h"

class Button;
class ChooseDate;
class Label;
class MyUnitSprite;
class ScrollView;
class UIPopUp_;
class UIPopUpInput;
struct Card;
struct CardInformation;
struct CharBaseInformation;
struct CharGenderDiff;
struct ProfileRequest;

// What the name and the name in stories may be.
struct NameRule {
  static const NameRule kName, kStoryName;

  // In the player's language.
  int Limit() const;
  // Empty for a name that is neither empty nor too long.
  std::string Problem(const std::string& name) const;

  const char* limitKey;
  int usualLimit;
  // Captions.
  const char *whenEmpty, *whenLong;
  static constexpr int kLeast = 2;
};

class ChangeAvatar : public UIViewAnimate {
 public:
  // A Captain who is being made cannot leave the editor, and pays nothing for a birthday.
  enum class Mode { Avatar, Profile };
  struct Records {
    std::shared_ptr<UserInfo> profile;
    std::shared_ptr<UserInfoPrivate> own;
  };

  // `cb` is called when the player accepts. Mode::Profile takes missing records from the account.
  void Setup(Mode mode, std::shared_ptr<UserInfo> avatar,
             std::shared_ptr<UserInfoPrivate> avatarPrivate, std::function<void()> cb);
  // Copies, which the caller may keep; none before Setup.
  Records GetChangeInfo() const;
  // Lays what has been chosen onto the player's profile. Only after Setup.
  ProfileRequest Request() const;
  bool IsChangingAvatar() const;
  bool IsMakingAvatar() const { return initializeDone && isAvatarMode && IsActive(); }
  void Close();

  // ---- The screen's controls.
  void ChangeFace_next() { StepFace(1); }
  void ChangeFace_last() { StepFace(-1); }
  void ChangeHair_next() { StepHair(1); }
  void ChangeHair_last() { StepHair(-1); }
  void ChangeGender();
  void ChangeBirth();
  void ChangeName();
  void SetOk();
  Routine ChangeAvatarOk();

  void enabled() override;

 private:
  bool TakeCard();
  void SetupField(const Ref<UIPopUpInput>& field, const NameRule& rule, const std::string& name,
                  void (ChangeAvatar::*update)(const std::string&));
  // False, with a message, when one of them cannot be taken.
  bool TakeFields();
  void UpdateName(const std::string& name);
  void UpdateEventName(const std::string& name);
  void UpdateBirthInfo(int month, int day);
  std::string BirthMessage() const;

  void StepFace(int step);
  void StepHair(int step);
  void ShowLook();
  void ShowFigures();
  void ShowStory();
  void RememberAccepted();
  void Tell(const std::string& title, const std::string& message, std::function<void()> read = {});

  // The scene's own dialogs unless set.
  Ref<UIPopUp_> msgBox;
  Ref<UIPopUpInput> inputBox;
  // Fields that stand in the screen itself.
  Ref<UIPopUpInput> inputBox_playerName, inputBox_eventName;
  Ref<Object> closeBtn;
  Ref<Label> myName, myName_event, birthday, birth_month, birth_date;
  Ref<Object> birthChoose_transform;
  Ref<ChooseDate> birthChoose_panel;
  bool birthChoose_activeWhenEnable = false;
  Ref<ScrollView> info_view;
  Ref<Label> info, faceHint, hairHint, genderHint;
  Ref<MyUnitSprite> spine;

  bool initializeDone = false, isAvatarMode = false;
  std::function<void()> okCB;
  std::shared_ptr<Card> card;
  RecordPtr<CardInformation> cardInfo;
  RecordPtr<CharBaseInformation> charInfo;
  std::shared_ptr<UserInfo> changeInfo;
  std::shared_ptr<UserInfoPrivate> changeInfo_private;
  // The profile as the server has last accepted it.
  UserInfo cacheOriginInfo;
  UserInfoPrivate cacheOriginInfo_private;

  FIELDS(ChangeAvatar, UIViewAnimate, msgBox, inputBox, inputBox_playerName, inputBox_eventName,
         closeBtn, myName, myName_event, birthday, birth_month, birth_date, birthChoose_transform,
         birthChoose_panel, birthChoose_activeWhenEnable, info_view, info, faceHint, hairHint,
         genderHint, spine)
  OPERATIONS(ChangeAvatar, ChangeFace_next, ChangeFace_last, ChangeHair_next, ChangeHair_last,
             ChangeGender, ChangeBirth, ChangeName, SetOk, ChangeAvatarOk, Close)
};
