/*
 * Draws the player's own guild on its first page and sends off what the player changes or gives
 * there. The guild, its level and its texts are read from ClientData at each drawing, so redrawing
 * is enough once the data has changed. During an edit the two texts wait in drafts on this page
 * and the other settings in the form; saving joins both into one request, while cancelling draws
 * the stored guild over them. Answers go to the surrounding screen, which takes the guild's new
 * data from them or decides whether the page may go on.
 */
#include "features/social/guild/KnightInfoPage.h"

#include <optional>

#include "core/texts/Caption.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Arrangement.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ProgressBar.h"
#include "features/events/campaigns/CampaignRankings.h"
#include "features/social/chat/UIChatPanel.h"
#include "features/social/guild/GuildAPI.h"
#include "features/social/guild/GuildRules.h"
#include "features/social/guild/RecruitmentForm.h"
#include "features/social/guild/UIKnightCard.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyRewards.h"
#include "masterdata/account/KnightJobData.h"
#include "model/ClientData.h"
#include "model/features/CampaignInfo.h"
#include "ui/framework/screens/Ask.h"
#include "ui/framework/screens/Dialogs.h"
#include "ui/framework/screens/UIPopUpNoReply.h"
#include "ui/framework/widgets/TypedByPlayer.h"

REGISTER_COMPONENT(KnightInfoPage);

namespace {
using GuildRules::GuildID;
using GuildRules::TextQuestion;

// Serves as the title of the question, of a failure and of the list of rewards.
constexpr const char* kDonation = "2_lobby_knight_tab_knight_donate";
constexpr const char* kLongBouts = "player3v3";
constexpr TextQuestion kMessage{"2_lobby_knight_createCondition_recuitTitle",
                                "2_lobby_knight_createCondition_recuitMsg",
                                "2_lobby_knight_hireBoardSize"};
constexpr TextQuestion kBoard{"2_lobby_knight_bulletinBoardMsg_title",
                              "2_lobby_knight_bulletinBoardMsg_msg",
                              "2_lobby_knight_bulletinBoardSize"};

// Null without a guild. Fill stops in that case, so the drawing helpers after it can use the
// pointer unchecked.
const std::shared_ptr<KnightInfo>& Guild() { return ClientData::instance().myKnightInfo; }

// Null as well while no long bouts are on.
std::shared_ptr<RankingKnight> OwnRanking() {
  const ClientData& account = ClientData::instance();
  const auto campaign = account.GetPVPInfo(kLongBouts);
  return campaign ? account.GetKnightRanking(kLongBouts, campaign->id, GuildID()) : nullptr;
}
}  // namespace

// ---- Drawing

void KnightInfoPage::Fill(ListPlace) {
  if (!Guild()) return;
  // Filling ends an edit that is still open. The stored texts then replace the drafts in
  // Info_UpdateEditerInfo below.
  Info_SwitchEditMode(false);
  UIChatPanel::OpenChat(uii_chat.Get(), ChatType::knight, GuildID());
  if (uii_knightRanking) uii_knightRanking->SetInteractable(OwnRanking() != nullptr);
  Info_UpdateKnightLvExp();
  Info_UpdateEditerInfo();
}

// The chat loads when it is shown, so it must not come back before it knows its guild. The card
// stays in sight beside the members, without what was not saved.
void KnightInfoPage::disabled() {
  SetShown(uii_chat, false);
  if (uii_Editing && uii_Editing->GetObject().IsActiveSelf()) Info_EditCancel();
}

void KnightInfoPage::Info_UpdateKnightLvExp() {
  const auto now = static_cast<float>(Guild()->nowLevelContribution());
  const auto next = static_cast<float>(Guild()->nextLevelContribution());
  // A next level that asks for nothing fills the bar and empties its label, which also avoids
  // dividing by zero. With 150 of 600 the bar stands at 0.25.
  if (uii_Exp) uii_Exp->SetValue(next > 0 ? now / next : 1);
  SetText(uii_ExpLabel, next > 0 ? Format(Caption::Get("2_lobby_knight_exp"), now, next) : "");
}

void KnightInfoPage::Info_UpdateEditerInfo() {
  // Setting up the whole card again is what takes back a draft that ShowDraft wrote into its
  // message.
  uii_InfoCard->Setup(Guild());
  ShowTyped(uii_BulletinBoard, Guild()->bulletinBoard);
}

void KnightInfoPage::Info_SwitchEditMode(bool isEditing) {
  // The right is checked here and not by the callers, so the form stays hidden from a player
  // without it even when Info_Editing runs.
  const bool may = KnightJobData::GetInstance().CheckPermission(KnightJob::ChangeRecruitment);
  const bool isEditMode = may && isEditing;
  SetShown(uii_EditBtn, may && !isEditMode);
  SetShown(uii_EditOkBtn, isEditMode);
  SetShown(uii_EditNoBtn, isEditMode);
  uii_Editing->SetActive(isEditMode);
  for (const Ref<Object>& part : hiddenWhileEditing) part->SetActive(!isEditMode);
  // The buttons above have just come or gone, so the grid has to close the gaps.
  if (ui_buttonGrid) ui_buttonGrid->RepositionLater();
}

// ---- Editing

void KnightInfoPage::Info_Editing() {
  // The drafts start from the stored texts. They must be set before ShowDraft, which reads nothing
  // else.
  message_ = Guild()->recruitment.message;
  bulletinBoard_ = Guild()->bulletinBoard;
  Info_SwitchEditMode(true);
  uii_Editing->Show(Guild()->recruitment);
  ShowDraft();
}

void KnightInfoPage::ShowDraft() {
  // Each draft appears twice, on the page and inside the form, and both labels have to change
  // together.
  for (const auto& label : {uii_InfoCard->hireBoard, editedMessage}) ShowTyped(label, message_);
  for (const auto& label : {uii_BulletinBoard, editedBoard}) ShowTyped(label, bulletinBoard_);
}

Routine KnightInfoPage::Info_SetRecruitmentMsg() {
  // A dialog left without an answer keeps the draft. An empty text that comes back is an answer
  // and clears it. Nothing is sent before Info_EditSave.
  message_ = (co_await GuildRules::AskFor(kMessage, message_)).value_or(message_);
  ShowDraft();
}

Routine KnightInfoPage::Info_SetBulletinBoard() {
  bulletinBoard_ = (co_await GuildRules::AskFor(kBoard, bulletinBoard_)).value_or(bulletinBoard_);
  ShowDraft();
}

Routine KnightInfoPage::Info_EditSave() {
  // The form still holds the message it was opened with, so the draft has to replace it.
  KnightInfo::Recruit recruitment = uii_Editing->Value();
  recruitment.message = message_;
  std::optional flag = uii_InfoCard->flagIcon->GetFlag();
  // A flag that has not changed is left out of the request.
  if (flag == Guild()->flag) flag.reset();
  const Answer answer =
      co_await Ask(UIKnightInfo::kGuildCaptions, ServerAPI::ChangeRecruitmentOfKnight, recruitment,
                   flag, bulletinBoard_);
  Screen().GetMyKnightInfoCB(answer);
}

void KnightInfoPage::Info_EditCancel() {
  Info_SwitchEditMode(false);
  // The page can be hidden because the guild is gone, and then there is nothing to draw again.
  if (Guild() && !GuildID().empty()) Info_UpdateEditerInfo();
}

// ---- The other buttons

Routine KnightInfoPage::DonateKnight() {
  const auto question = GuildRules::DonationQuestion();
  // Without a question there is no donation to offer, and the press ends silently.
  if (!question || !co_await Confirm(Caption::Get(kDonation), *question)) co_return;
  const Answer answer = co_await Ask(FailureCaptions{.title = kDonation}, ServerAPI::DonateKnight);
  // With no answer it is unknown whether the donation counted, so the guild is fetched again
  // instead of showing rewards.
  if (answer.IsUnanswered()) {
    const Answer guild = co_await Ask(UIKnightInfo::kGuildCaptions, ServerAPI::GetMyKnightInfo);
    co_return Screen().GetMyKnightInfoCB(guild);
  }
  if (!answer || !Screen().Accepts(answer)) co_return;
  LobbyMode::instance->Rewards().ShowList({kDonation, RewardsOf(answer)});
  // The donation moves the guild's contribution, which the level bar, the card and the screen's
  // other displays depend on.
  Info_UpdateKnightLvExp();
  Info_UpdateEditerInfo();
  Screen().RefreshContributions();
}

Routine KnightInfoPage::ChatWithKnight() {
  if (GuildID().empty()) {
    co_return co_await Inform(Caption::Get("ui_system"),
                              Caption::Get("2_lobby_knight_emptyCannotChat"));
  }
  UIChatPanel::OpenChat(ChatType::knight, GuildID());
}

void KnightInfoPage::ClickCampaignRankReward_knight() {
  const auto ranking = OwnRanking();
  // The button was enabled when the page was filled. The bouts may have ended since, so the
  // ranking is looked up again.
  if (!ranking) {
    return UIPopUpNoReply::Quick(Caption::Get("2_lobby_knight_clickKnightRankingInvalid"));
  }
  auto* screen = LobbyMode::instance->Screens().OpenUIByConfig<GuildRankRewardScreen>(
      "ui_campaignRankReward_knight", false);
  if (screen) screen->InitializeKnight(ranking, ClientData::instance().GetPVPInfo(kLongBouts));
}
