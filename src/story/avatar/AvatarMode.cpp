/*
 * Leads a new player through the prologue and, if that has not created an avatar, through the
 * editor. Show drives the sequence by waiting on the story object and two flags: isDone for giving
 * up and isCreateAvatarSuccess for a finished avatar. The story's tags and input commands, and the
 * editor's confirmation, come in as callbacks that change the shared avatar and privateData. Names
 * pass a NameRule check before they are stored, and the requests then send them.
 */
#include "story/avatar/AvatarMode.h"

#include <utility>

#include "core/Ports.h"
#include "core/files/FileManager.h"
#include "core/settings/ConfigStringData.h"
#include "core/texts/Caption.h"
#include "engine/loop/Called.h"
#include "engine/tweens/Tweener.h"
#include "engine/widgets/Optional.h"
#include "lobby/ProfileRequest.h"
#include "model/ClientData.h"
#include "startup/DownloadMode.h"
#include "story/EventMode.h"
#include "story/avatar/ChangeAvatar.h"
#include "ui/framework/screens/UIPopUpInput.h"
#include "ui/framework/screens/UIPopUpNoReply.h"

REGISTER_COMPONENT(AvatarMode);

namespace {

Ref<AvatarMode> instance;

const FillPort<CorePorts> core([](CorePorts& ports) {
  // The port answers with the story name while an instance is set, and with nothing otherwise.
  ports.enteredName = [] { return instance ? std::optional(instance->StoryName()) : std::nullopt; };
});

std::string Configured(const char* key) { return ConfigStringData::GetInstance().GetConfig(key); }

}  // namespace

AvatarMode* AvatarMode::GetInstance() { return instance.Get(); }

const std::string& AvatarMode::StoryName() const { return privateData->eventName; }

template <typename Screen>
Screen* AvatarMode::Open(const std::string& path, bool isShown) {
  // The path is split into package and asset, and the screen opens below this object. The result
  // is null when the screen could not be opened.
  const auto [package, asset] = FileManager::AnalysisPath(path);
  Object* screen = FileManager::OpenUI(package, asset, &GetObject(), isShown);
  return screen ? screen->Get<Screen>() : nullptr;
}

// ---- The prologue

RoutineOf<bool> AvatarMode::Show() {
  const Ref<DownloadMode> download = DownloadMode::GetInstance();
  isDone = false;
  avatar = std::make_shared<UserInfo>(NewAvatar::Usual());
  // StoryName reads privateData through the instance, so it must exist before the instance is set.
  privateData = std::make_shared<UserInfoPrivate>();
  instance = this;
  download->FadeIn(true);
  if (!BeginStory()) co_return false;
  co_await Until([this] { return !em || !em->IsPreparing(); });
  download->SwitchUI(false);
  download->FadeIn(false);

  // The story is over when its object is gone, which empties em, or when CloseWin has set isDone.
  co_await Until([this] { return !em || isDone; });
  SetShown(fadeOutToSeeChangeAvatar, true);
  // The editor is skipped if the prologue already created the avatar or the player gave up.
  if (!isCreateAvatarSuccess && !isDone) co_await CreateAvatarFlow();
  if (fadeOutToSeeChangeAvatar) {
    fadeOutToSeeChangeAvatar->PlayForward();
    co_await Seconds(0.1f);
  }
  download->SwitchUI(true);
  instance = nullptr;
  co_return isCreateAvatarSuccess;
}

bool AvatarMode::BeginStory() {
  em = Open<EventMode>(storyAsset, true);
  if (!em) {
    LogWarning("EventMode didn't exist.");
    return false;
  }
  const Ref<AvatarMode> self = this;
  em->HideControls();
  // The callbacks are set before Load, so they are in place for whatever the story does from then
  // on.
  em->onLineTag = [self](const std::string& tag) { self->HearTag(tag); };
  em->command_input_callback = [self](const std::string& prompt, std::function<void()> goOn) {
    self->StartRoutine(self->EventModeInputCallback(prompt, std::move(goOn)));
  };
  if (em->Load({.name = Configured("1_avatar_prologueEvent")})) return true;
  em->GetObject().Destroy();
  return false;
}

void AvatarMode::HearTag(const std::string& tag) {
  if (tag.find(Configured("1_avatar_prologueGenderTag")) == tag.npos) return;
  // The search is for "female" because that word also contains "male"; looking for "male" would
  // match both.
  SetGender(tag.find("female") == tag.npos ? Gender::MALE : Gender::FEMALE);
}

// Asks until the server has taken a name.
Routine AvatarMode::EventModeInputCallback(std::string prompt, std::function<void()> goOn) {
  // A refused name or a failed request asks again, unless isDone was set meanwhile. The first
  // success creates the avatar, and a later input only changes its name. The story is told to go
  // on in every case, even without an input box, since it waits for goOn.
  while (InputMsgBox && !isDone) {
    const std::string name = co_await AskName(prompt);
    if (Refuse(SetName(name))) continue;
    if (!isCreateAvatarSuccess) {
      if (co_await CreateAvatar()) break;
    } else {
      if (co_await ChangeProfile({.change = [name](UserInfo& copy) { copy.name = name; }})) break;
    }
  }
  goOn();
}

RoutineOf<std::string> AvatarMode::AskName(std::string prompt) {
  constexpr int kCanChangeLater = 1;
  const UIPopUpInputData rules("", "", NameRule::kName.Limit(), TextValidation::None,
                               kCanChangeLater, NameRule::kLeast);
  // The box's callback shares ownership of the string, so it can write there whenever it is
  // called. The rules stay in this coroutine's frame, which keeps their pointer valid during the
  // wait.
  const auto name = std::make_shared<std::string>();
  co_await Called([&](std::function<void()> done) {
    const auto take = [name, done](const std::string& typed) {
      *name = typed;
      done();
    };
    InputMsgBox->Msg(Caption::Get("1_avatar_createAvatar_nameTitle"), prompt, take, &rules);
  });
  co_return *name;
}

// ---- The editor

Routine AvatarMode::CreateAvatarFlow() {
  changeAvatarUI = Open<ChangeAvatar>(editorAsset, false);
  if (!changeAvatarUI) {
    // Without an editor this counts as a success, so Show answers true.
    isCreateAvatarSuccess = true;
    co_return;
  }
  changeAvatarUI->Setup(ChangeAvatar::Mode::Avatar, avatar, privateData,
                        [self = Ref(this)] { self->StartRoutine(self->AcceptEditor()); });
  changeAvatarUI->SetActive(true);
  // A refused name sets neither flag, so the editor stays open for another try.
  co_await Until([this] { return isCreateAvatarSuccess || isDone || !changeAvatarUI->IsActive(); });
  changeAvatarUI->Close();
}

Routine AvatarMode::AcceptEditor() {
  const auto [profile, own] = changeAvatarUI->GetChangeInfo();
  if (!profile || !own) co_return;
  // The first problem ends the check, so only one message appears. The editor's data replaces the
  // stored data only after both names pass.
  if (Refuse(SetName(profile->name)) || Refuse(SetStoryName(own->eventName))) co_return;
  avatar = profile;
  privateData = own;
  const auto& known = ClientData::instance().myProfile;
  // A player who already has an avatar gets a change request instead of a second creation.
  if (known && known->HasAvatar()) {
    isCreateAvatarSuccess = co_await ChangeProfile(changeAvatarUI->Request());
  } else {
    co_await CreateAvatar();
  }
}

// ---- Names and requests

std::string AvatarMode::SetName(const std::string& name) {
  std::string problem = NameRule::kName.Problem(name);
  if (problem.empty()) avatar->name = name;
  return problem;
}

std::string AvatarMode::SetStoryName(const std::string& name) {
  std::string problem = NameRule::kStoryName.Problem(name);
  if (problem.empty()) privateData->eventName = name;
  return problem;
}

// The answer depends on the text alone, so a problem counts as refused even without a box to show
// it.
bool AvatarMode::Refuse(const std::string& problem) {
  if (!problem.empty() && MsgBoxNoReply) MsgBoxNoReply->QuickMsg(problem);
  return !problem.empty();
}

RoutineOf<bool> AvatarMode::CreateAvatar() {
  // The prologue's input asks only for the name, so the story name may still be empty and gets a
  // default.
  if (privateData->eventName.empty()) {
    privateData->eventName = Caption::Get("1_avatar_createAvatar_eventName_Default");
  }
  const NewAvatar::Result result = co_await NewAvatar::Create(*avatar, privateData->eventName);
  isCreateAvatarSuccess = result.isCreated;
  // A refused name is shown and leaves room for another try. Another failure gives up through
  // CloseWin, which ends the input loop and the waits.
  if (!result && !Refuse(result.nameRefusal)) CloseWin();
  co_return result.isCreated;
}

RoutineOf<bool> AvatarMode::ChangeProfile(ProfileRequest request) {
  // The request's own failure display is turned off because Refuse shows the reason here. A
  // dropped answer shows no message but still counts as a failure.
  request.showsFailure = false;
  const Answer answer = co_await request.Send();
  if (!answer && !answer.isDropped) Refuse(answer.Explain(ProfileRequest::kChangeCaptions));
  co_return static_cast<bool>(answer);
}
