/*
 * Runs the editor on private copies of two records, one with the profile and one with the story
 * name. Setup makes the copies and fills the screen; the controls then write to the copies and
 * redraw the texts and figures that depend on them. Accepting reads the typed fields first, then
 * either calls the stored callback (SetOk) or sends a request and waits for the answer
 * (ChangeAvatarOk). A second pair of copies holds the last accepted state, against which changes
 * are measured. The controls use the copies without a check, so Setup must have succeeded before
 * they run.
 */
#include "story/avatar/ChangeAvatar.h"

#include <algorithm>
#include <tuple>
#include <utility>

#include "core/settings/ConfigIntData.h"
#include "core/settings/ConfigStringData.h"
#include "core/settings/ProjectConfig.h"
#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/input/TextEdit.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/ScrollView.h"
#include "lobby/LobbyMode.h"
#include "lobby/ProfileRequest.h"
#include "lobby/ports/StoryPorts.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/cards/CharBaseData.h"
#include "masterdata/equipment/RefineData.h"
#include "masterdata/items/ItemData.h"
#include "model/ClientData.h"
#include "story/avatar/ChooseDate.h"
#include "ui/display/character/MyUnitSprite.h"
#include "ui/framework/screens/TypedText.h"
#include "ui/framework/screens/UIPopUpInput.h"

REGISTER_COMPONENT(ChangeAvatar);

const NameRule NameRule::kName{"1_avatar_nameSize", 8, "1_avatar_createAvatar_nameEmpty",
                               "1_avatar_createAvatar_nameSize"};
const NameRule NameRule::kStoryName{"1_avatar_eventNameSize", 12,
                                    "1_avatar_ui_changeName_nameEmpty",
                                    "1_avatar_ui_changeName_nameSize"};

// A configured value of -1 means that nothing is set for this language, so kName falls back to 8
// and kStoryName to 12. Other values are taken as they are.
int NameRule::Limit() const {
  const int configured = ConfigStringData::GetInstance().GetConfigIntByLang(limitKey);
  return configured == -1 ? usualLimit : configured;
}

// Length is counted in UTF-16 units, so an emoji outside the basic plane counts as two. With a
// limit of 8, 8 units pass and 9 do not. A name shorter than kLeast passes here; TakeFields checks
// that.
std::string NameRule::Problem(const std::string& name) const {
  if (name.empty()) return Caption::Get(whenEmpty);
  return Utf16Length(name) > Limit() ? Caption::Get(whenLong, std::to_string(Limit())) : "";
}

namespace {

const FillPort<StoryPorts> lobby([](StoryPorts& ports) {
  ports.editFirstProfile = [](Object& screen, const StoryPorts::Confirm& confirm) {
    const Ref<ChangeAvatar> editor = screen.Get<ChangeAvatar>();
    // The lobby asks again at each refresh, which must not undo what has been chosen so far.
    if (!editor || editor->IsMakingAvatar()) return;
    const ClientData& account = ClientData::instance();
    // The editor does not send anything on this path: OK hands the finished request to the lobby's
    // `confirm`. Setup duplicates both records, so the account stays as it is while the player
    // edits.
    editor->Setup(ChangeAvatar::Mode::Avatar, account.myProfile, account.myProfilePrivate,
                  [editor, confirm] { confirm(editor->Request()); });
  };
});

UIPopUpInputData RulesFor(const std::string& name, int limit) {
  constexpr int kCanChangeLater = 1;
  return {"",
          name.empty() ? Caption::Get("1_avatar_createAvatar_eventName_Default") : name,
          limit,
          TextValidation::None,
          kCanChangeLater,
          NameRule::kLeast};
}

// Round and round. One that is not in the list counts as standing before its first.
int Neighbour(const CharGenderDiff& looks, Gender gender, int id, int step) {
  const std::vector<int>& ids = gender == Gender::MALE ? looks.MALE : looks.FEMALE;
  const auto found = std::ranges::find(ids, id);
  // With ids {1, 2, 3}, a step of 1 from 3 gives place 3, past the end, and so 1; a step of -1
  // from 1 gives place -1 and so 3. An unknown id starts at -1: forward leads to place 0, backward
  // to the last. The list must hold at least one id.
  const auto place = (found == ids.end() ? -1 : found - ids.begin()) + step;
  return place < 0 ? ids.back() : place < std::ssize(ids) ? ids[place] : ids.front();
}

// A tuple of references, so the same list serves to copy the choices (Request) and to compare them
// (IsChangingAvatar). A new choice belongs here, or it is neither noticed as a change nor put into
// the request.
auto Choices(auto& avatar) {
  return std::tie(avatar.name, avatar.birthMonth, avatar.birthDay, avatar.gender, avatar.hairID,
                  avatar.faceID);
}

// What the player has typed is shown as it is.
void SetName(const Ref<Label>& label, const std::string& name) {
  if (label) label->SetPlain(true);
  SetText(label, name);
}

}  // namespace

// ---- Opening and closing

void ChangeAvatar::enabled() {
  UIViewAnimate::enabled();
  // ShowFigures does nothing while the screen is inactive, so a Setup made before it was shown has
  // left the figures out. They are made up for here, without touching the choices.
  if (initializeDone) return ShowFigures();
  LobbyMode::instance ? Setup(Mode::Profile, nullptr, nullptr, {}) : Close();
}

void ChangeAvatar::Close() {
  // Makes the next showing start again from the account, and IsMakingAvatar answer false, so that
  // the lobby can set the editor up anew. The copies themselves stay until the next Setup.
  initializeDone = false;
  SetShown(birthChoose_panel, false);
  SetActive(false);
}

void ChangeAvatar::Setup(Mode mode, std::shared_ptr<UserInfo> avatar,
                         std::shared_ptr<UserInfoPrivate> avatarPrivate, std::function<void()> cb) {
  // Comes first because TakeCard, BirthMessage and the fallbacks below depend on the mode.
  isAvatarMode = mode == Mode::Avatar;
  okCB = std::move(cb);
  if (!avatar && !isAvatarMode) avatar = ClientData::instance().myProfile;
  if (!avatarPrivate && !isAvatarMode) avatarPrivate = ClientData::instance().myProfilePrivate;
  // In Mode::Avatar a missing record is not replaced and closes the editor, as does a missing main
  // card entry in either mode.
  if (!avatar || !avatarPrivate || !TakeCard()) return Close();
  changeInfo = std::make_shared<UserInfo>(avatar->Duplicate());
  changeInfo_private = std::make_shared<UserInfoPrivate>(*avatarPrivate);
  SetShown(closeBtn, !isAvatarMode);

  SetName(myName, changeInfo->name);
  SetName(myName_event, changeInfo_private->eventName);
  SetupField(inputBox_playerName, NameRule::kName, changeInfo->name, &ChangeAvatar::UpdateName);
  SetupField(inputBox_eventName, NameRule::kStoryName, changeInfo_private->eventName,
             &ChangeAvatar::UpdateEventName);
  UpdateBirthInfo(changeInfo->birthMonth, changeInfo->birthDay);
  if (!birthChoose_panel) birthChoose_panel = ChooseDate::GetUI(birthChoose_transform.Get());
  if (birthChoose_activeWhenEnable) ChangeBirth();
  ShowLook();
  // Taken at the end, so whatever Setup itself has written counts as accepted and IsChangingAvatar
  // starts out false.
  RememberAccepted();
  initializeDone = true;
}

// The two table entries are looked up once and kept, while `card` is chosen again at each Setup
// because it depends on the mode. A missing charInfo is no failure: ShowStory then shows an empty
// text.
bool ChangeAvatar::TakeCard() {
  if (!cardInfo) cardInfo = CardData::GetInstance().GetDataInfoMain();
  if (!cardInfo) return false;
  if (!charInfo) charInfo = CharBaseData::GetInstance().GetDataInfo(cardInfo->id);
  card = isAvatarMode ? nullptr : ClientData::instance().GetMainCard();
  // Without a card the story would be shown with all its tags.
  if (!card) card = std::make_shared<Card>("", cardInfo->id, cardInfo->rare, 0, 0, 0);
  return true;
}

// The title is a caption key and is looked up here; the message must already be finished text.
void ChangeAvatar::Tell(const std::string& title, const std::string& message,
                        std::function<void()> read) {
  if (msgBox) return msgBox->Msg(Caption::Get(title), message, std::move(read));
  UIPopUp_::Open(Caption::Get(title), message, std::move(read));
}

// ---- Names

void ChangeAvatar::SetupField(const Ref<UIPopUpInput>& field, const NameRule& rule,
                              const std::string& name,
                              void (ChangeAvatar::*update)(const std::string&)) {
  if (!field) return;
  const UIPopUpInputData rules = RulesFor(name, rule.Limit());
  // The caption for a name that is too long doubles as the field's message, so the player reads
  // the limit before typing.
  field->Msg(
      "", Caption::Get(rule.whenLong, std::to_string(rules.limit)),
      [self = Ref(this), update](const std::string& text) { (*self.*update)(text); }, &rules);
}

// Accepting goes through here so that text still standing in a field is checked and stored too. A
// field that the screen lacks counts as fine.
bool ChangeAvatar::TakeFields() {
  const auto take = [this](const Ref<UIPopUpInput>& field, const NameRule& rule, auto update) {
    if (!field) return true;
    // Must come before the text is read, or line breaks would count towards the length and end up
    // in the name.
    RemoveLineBreaks(*field->Input);
    const std::string name = field->Input->Text();
    std::string problem = rule.Problem(name);
    // A name of one unit passes Problem and is stopped here. An empty one already has its own
    // message, which this must not replace.
    if (problem.empty() && Utf16Length(name) < NameRule::kLeast) {
      problem = Caption::Get("uipop_inputMin", std::to_string(NameRule::kLeast));
    }
    problem.empty() ? (this->*update)(name) : Tell("uipop_system", problem);
    return problem.empty();
  };
  // The first refusal ends it, so the player gets one message at a time. A player name that was
  // accepted before the story name failed stays stored in the copy.
  return take(inputBox_playerName, NameRule::kName, &ChangeAvatar::UpdateName) &&
         take(inputBox_eventName, NameRule::kStoryName, &ChangeAvatar::UpdateEventName);
}

void ChangeAvatar::UpdateName(const std::string& name) {
  if (name.empty()) return Tell("uipop_system", NameRule::kName.Problem(name));
  changeInfo->name = name;
  SetName(myName, name);
  // The name may come from the dialog of ChangeName. Without this the field would keep the old
  // text, and TakeFields would put it back on OK.
  if (inputBox_playerName) inputBox_playerName->Input->SetText(name);
}

void ChangeAvatar::UpdateEventName(const std::string& name) {
  if (name.empty()) return Tell("uipop_system", NameRule::kStoryName.Problem(name));
  changeInfo_private->eventName = name;
  SetName(myName_event, name);
}

void ChangeAvatar::ChangeName() {
  const std::string title = Caption::Get("2_profile_personal_changeName");
  const std::string message = Caption::Get("1_avatar_ui_changeName_nameTitle");
  const UIPopUpInputData rules =
      RulesFor(changeInfo->name,
               ConfigStringData::GetInstance().GetConfigIntByLang(NameRule::kName.limitKey));
  const auto update = [self = Ref(this)](const std::string& name) { self->UpdateName(name); };
  if (inputBox) return inputBox->Msg(title, message, update, [] {}, &rules);
  UIPopUpInput::Open(title, message, update, [] {}, &rules);
}

// ---- The birthday

void ChangeAvatar::UpdateBirthInfo(int month, int day) {
  changeInfo->birthMonth = month;
  changeInfo->birthDay = day;
  SetText(birthday, CharBaseData::GetBirth(0, month, day));
  SetText(birth_month, std::to_string(month));
  SetText(birth_date, std::to_string(day));
  // The story is built from the edited copy, so it has to follow a new date.
  ShowStory();
}

// Only composes the text; nothing is paid here. The price is left out in Mode::Avatar, and where
// the table has no price the plain message is used. Otherwise the first required item is named,
// with its cost and the amount owned.
std::string ChangeAvatar::BirthMessage() const {
  const int type = ConfigIntData::GetInstance().GetConfig("1_lobby_changeBirth_refineID");
  const auto price = isAvatarMode ? nullptr : RefineData::GetInstance().GetDataInfo(type, 0, false);
  const std::vector<Stuff> lines = price ? price->GetAllRequire() : std::vector<Stuff>();
  if (lines.empty()) return Caption::Get("1_avatar_createAvatar_birth_message");
  const Stuff& cost = lines.front();
  const auto item = ItemData::GetInstance().Find(cost.id);
  return Caption::Get(
      "1_lobby_changeBirth_message",
      {std::to_string(cost.id), item ? item->GetName() : "", CountText(cost.amount),
       CountText(ClientData::instance().GetAmount(cost.id))});
}

void ChangeAvatar::ChangeBirth() {
  if (!birthChoose_panel) return;
  birthChoose_panel->Setup(
      [self = Ref(this)](int month, int day) { self->UpdateBirthInfo(month, day); },
      changeInfo->birthMonth, changeInfo->birthDay,
      Caption::Get("1_avatar_createAvatar_birth_title"), BirthMessage());
}

// ---- The look

void ChangeAvatar::StepFace(int step) {
  UserInfo& avatar = *changeInfo;
  avatar.faceID = Neighbour(ProjectConfig::CHAR_FACE(), avatar.gender, avatar.faceID, step);
  ShowLook();
}

void ChangeAvatar::StepHair(int step) {
  UserInfo& avatar = *changeInfo;
  avatar.hairID = Neighbour(ProjectConfig::CHAR_HAIR(), avatar.gender, avatar.hairID, step);
  ShowLook();
}

void ChangeAvatar::ChangeGender() {
  // The face and hair ids are kept. If the other build's list lacks one, Neighbour treats it as
  // standing before the first, so the next step forward picks the first entry.
  changeInfo->gender = changeInfo->gender == Gender::MALE ? Gender::FEMALE : Gender::MALE;
  ShowLook();
}

void ChangeAvatar::ShowLook() {
  const bool isMale = changeInfo->gender == Gender::MALE;
  const char* gender = isMale ? "male" : "female";
  // A male with faceID 3 gives the caption key "1_avatar_face_male_3"; hair works alike.
  const std::string face = Format("1_avatar_face_{0}_{1}", gender, changeInfo->faceID);
  const std::string hair = Format("1_avatar_hair_{0}_{1}", gender, changeInfo->hairID);
  SetText(faceHint, Caption::Get(face));
  SetText(hairHint, Caption::Get(hair));
  const std::string build =
      Caption::Get(isMale ? "1_avatar_gender_MALE" : "1_avatar_gender_FEMALE");
  SetText(genderHint, Caption::Get("1_avatar_gender", build));
  ShowFigures();
  ShowStory();
}

void ChangeAvatar::ShowFigures() {
  if (!spine || !IsActive()) return;
  const UserInfo& avatar = *changeInfo;
  // Each build is a figure of its own; face and hair are only skins.
  const bool isSameBuild = spine->CanRefreshSpine(avatar.gender);
  if (isSameBuild && spine->CanRefreshBtChar()) {
    spine->RefreshBtChar(avatar.gender, avatar.hairID, avatar.faceID);
  } else {
    spine->Setup_btChar_spine(cardInfo, changeInfo);
  }
  spine->Setup_mapChar_spine(cardInfo, changeInfo);
  spine->Setup_small(cardInfo, changeInfo);
  if (isSameBuild) {
    spine->RefreshSpine(avatar.hairID, avatar.faceID);
  } else {
    // Setup_big is a routine and goes on after this method has returned, unlike the plain calls
    // above.
    StartRoutine(spine->Setup_big(cardInfo, changeInfo, false, {}, MyUnitSprite::kAlwaysMoves));
  }
}

void ChangeAvatar::ShowStory() {
  SetText(info, charInfo ? charInfo->GetStory(card.get(), changeInfo.get()) : "");
  if (!info_view) return;
  // The new text may have another height, so the view is told of it before it is scrolled back to
  // the start.
  info_view->ContentChanged();
  info_view->ResetPosition();
}

// ---- Accepting

ChangeAvatar::Records ChangeAvatar::GetChangeInfo() const {
  // Setup fills both copies together, so one check covers the two.
  if (!changeInfo) return {};
  return {std::make_shared<UserInfo>(changeInfo->Duplicate()),
          std::make_shared<UserInfoPrivate>(*changeInfo_private)};
}

// The request holds its own snapshot, so later edits do not alter it. It writes just the six
// choices and the story name; other fields of the records it is applied to keep their values.
ProfileRequest ChangeAvatar::Request() const {
  const auto [profile, own] = GetChangeInfo();
  return {.change = [profile](UserInfo& copy) { Choices(copy) = Choices(*profile); },
          .changeOwn = [own](UserInfoPrivate& copy) { copy.eventName = own->eventName; },
          .captions = ProfileRequest::kChangeCaptions};
}

void ChangeAvatar::RememberAccepted() {
  cacheOriginInfo = changeInfo->Duplicate();
  cacheOriginInfo_private = *changeInfo_private;
}

bool ChangeAvatar::IsChangingAvatar() const {
  // Values are compared, not clicks: switching the build twice ends where it began and counts as
  // no change.
  return changeInfo && (Choices(*changeInfo) != Choices(cacheOriginInfo) ||
                        changeInfo_private->eventName != cacheOriginInfo_private.eventName);
}

void ChangeAvatar::SetOk() {
  if (!TakeFields()) return;
  // Called through a copy, because the callback may run Setup, which replaces okCB while it is
  // still executing.
  if (const auto accepted = okCB) accepted();
}

Routine ChangeAvatar::ChangeAvatarOk() {
  if (!TakeFields()) co_return;
  // Must be read before the request is sent: RememberAccepted makes the two states equal, and the
  // steps after it still need the answer.
  const bool hasChanged = IsChangingAvatar();
  if (hasChanged) {
    const auto [profile, own] = GetChangeInfo();
    // A screen without input fields gets past TakeFields with an empty name. Passing "" stores
    // nothing and just shows the message.
    if (profile->name.empty()) co_return UpdateName("");
    if (own->eventName.empty()) co_return UpdateEventName("");
    const bool isOwnNew = own->eventName != cacheOriginInfo_private.eventName;
    ProfileRequest request = Request();
    if (!isOwnNew) request.changeOwn = {};
    const Answer answer = co_await request.Send();
    // A lost answer closes the profile editor, but a Captain being made has to stay. After other
    // failures the editor remains open with its choices, so OK can be pressed again.
    if (answer.isLost && !isAvatarMode) Close();
    if (!answer) co_return;
    RememberAccepted();
  }
  if (isAvatarMode) {
    const auto accepted = okCB;
    // Closed before the callback runs, so that the callback finds IsMakingAvatar false and may
    // open the editor again without its being closed afterwards.
    Close();
    if (accepted) accepted();
    co_return;
  }
  Tell(hasChanged ? "uipop_system" : "2_profile_personal_changeProfile",
       Caption::Get("2_profile_personal_changeProfileSuccess"));
  if (hasChanged && LobbyMode::instance) LobbyMode::instance->SetRefreshTeaammate();
}
