/*
 * Runs a chat window from opening through requests to rows. OpenChat sets the channel before it
 * activates the panel, because enabled() starts the first load from it. Loads and polls both pass
 * through UpdateChat, which merges the answer into a history; ShowList then brings the rows in
 * line with that history. channel_ is what is wanted and lastSetting_ what the rows belong to, and
 * the two are compared to decide when old content must go.
 */
#include "features/social/chat/UIChatPanel.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "core/settings/ConfigIntData.h"
#include "core/settings/ConfigStringData.h"
#include "core/texts/Caption.h"
#include "engine/Log.h"
#include "engine/loop/Time.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Anchor.h"
#include "engine/widgets/InputField.h"
#include "features/social/SocialAPI.h"
#include "features/social/profile/ProfilePersonal.h"
#include "lobby/LobbyMode.h"
#include "lobby/ScreenName.h"
#include "lobby/ports/FeaturePorts.h"
#include "masterdata/cards/CardData.h"
#include "model/ClientData.h"
#include "model/social/PlayerData.h"
#include "net/UserDataResponse.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/screens/TypedText.h"
#include "ui/framework/screens/UIViewFlow.h"
#include "ui/framework/widgets/TypedByPlayer.h"

REGISTER_COMPONENT(UIChatCard);
REGISTER_COMPONENT(UIChatPanel);

namespace {
// The request stays quiet about a failure because Load passes the outcome to ShowFailure itself,
// with these same captions, after the rows are done.
constexpr Asking kLoad{.captions = {"2_lobby_socialChat_updateChat", ""}, .showsFailure = false};
constexpr Asking kPoll{.covers = false, .showsFailure = false};
// Spreads a long fill over frames: 50 new rows come as 20, 20 and 10.
constexpr int kRowsEachFrame = 20;

const FillPort<FeaturePorts> filled([](FeaturePorts& ports) {
  ports.openWorldChat = [] { UIChatPanel::OpenChat(ChatType::global, ""); };
});

// The name by which a row is found again, padded to six digits: 42 becomes 000042. Lookup and
// SetupUID must use the same form, or messages would be added twice.
std::string UIDOf(int talkID) { return Format("{0:000000}", talkID); }

bool HasTarget(ChatType type) {
  return type == ChatType::knight || type == ChatType::personal || type == ChatType::card;
}

void LongPressChatCardCB(const std::string& UID) {
  const ClientData& account = ClientData::instance();
  // Does nothing for the player's own messages, nor for somebody whose info the client does not
  // hold.
  if (UID != account.myProfile->UID && account.GetPlayerInfo(UID)) ProfilePersonal::Show(UID);
}
}  // namespace

// ---- A message

void UIChatCard::Setup(const ChatLog& chatLog, PlayerPtr sender, UIDCallback watchDetail) {
  talkID = chatLog.talkID;
  ShowTyped(msgLabel, chatLog.msg);
  SetText(timeLabel, Format(Caption::Get("2_lobby_socialChat_sendTime"), chatLog.createdAt));
  Offer offer{.watchDetail = std::move(watchDetail)};
  sender ? Setup(std::move(sender), std::move(offer)) : SetupOwn(std::move(offer));
  // Comes after the text is set, since FitBubble measures the label as printed.
  if (msgLabel && leastWidth > 0) FitBubble();
}

// What is anchored to the label follows at once, since the list measures the row in this frame.
void UIChatCard::FitBubble() {
  Object& text = msgLabel->GetObject();
  // With leastWidth 80 and a label 300 wide, text printed 120.4 wide gets 121 + 1 = 122, text
  // printed 30 wide gets 80, and text that needs 310 stays at 300. The present width is the
  // ceiling, so the label can only shrink here.
  const float needed = std::max(leastWidth, std::ceil(msgLabel->PrintedSize().x) + 1);
  text.SetSize({std::min(needed, text.Size().x), msgLabel->PrintedSize().y});
  for (Object* part : GetObject().Children()) {
    if (auto* anchor = part->Get<Anchor>()) anchor->Hold();
  }
}

// ---- Opening and closing

Object* UIChatPanel::OpenChat(ChatType type, const std::string& uid) {
  if (!LobbyMode::instance) return nullptr;
  const std::string own = "2_lobby_socialChat_" + std::string(NameOf(type));
  // A kind of chat with a window configured for it opens that one; the others share the common
  // window.
  const bool hasOwn = ConfigStringData::GetInstance().HasConfig(own + "_uiAsset");
  const ScreenName name = ScreenName::ByKey(hasOwn ? own : "2_lobby_socialChat");
  Object* window = LobbyMode::instance->Screens().OpenUI(name.bundle, name.asset, false);
  return OpenChat(window ? window->Get<UIChatPanel>() : nullptr, type, uid);
}

Object* UIChatPanel::OpenChat(UIChatPanel* ui, ChatType type, const std::string& uid) {
  if (!ui) return nullptr;
  ui->channel_ = {type, uid};
  ui->autoRefreshChat = type == ChatType::global;
  // Must be asked after channel_ is set and before TakeChannel overwrites lastSetting_, for only
  // in between do the two differ.
  if (!ui->IsSameAsLastChat() && type != ChatType::global) {
    // The channel that gives way is read from its start the next time.
    auto& read = ClientData::instance().talkID;
    const std::string key = GetTalkIDKey(ui->lastSetting_.type, ui->lastSetting_.targetUID);
    if (read.Contains(key)) read[key] = 0;
  }
  ui->SetActive(true);
  return &ui->GetObject();
}

bool UIChatPanel::IsSameAsLastChat() const {
  // A panel that has shown nothing yet counts as unchanged, so its first opening has nothing to
  // clear.
  return lastSetting_.type == ChatType::none || lastSetting_ == channel_;
}

void UIChatPanel::created() {
  SetText(titleLabel, "");
  // Serves only as the template from which AddRow creates rows, so it must not be seen itself.
  myChatPrefab->SetActive(false);
  input->SetLimit(ConfigIntData::GetInstance().GetConfig("2_lobby_socialChat_msgSize"));
  input->SetPlaceholder(Caption::Get("2_lobby_socialChat_sendMsg"));
}

void UIChatPanel::enabled() {
  // An activation that did not come through OpenChat has no channel to ask for.
  if (channel_.type == ChatType::none) return;
  isOpen = true;
  timer = 0;
  scrollView->SetSort(chatOrder == SortOrder::ASCENDING ? BaseScrollView::SortByNumericNameAscending
                                                        : BaseScrollView::SortByNumericNameDesc);
  // The first poll comes 3 seconds after the opening load is finished, as the timer stands still
  // during a request.
  if (autoRefreshChat) updateFrequency_now = updateFrequency_first;
  // Clears another channel's rows now, so that they are not on view while the answer is awaited.
  TakeChannel();
  ::StartRoutine(Load(HasTarget(channel_.type) ? ChatTag::all : ChatTag::update, ""));
}

void UIChatPanel::Close() {
  // Out of sight until the window has been filled again.
  if (Object* grid = scrollView->GetGridOrigTransform()) {
    Vec2 size;
    scrollView->GetPanelSize(size.x, size.y);
    // ShowList puts the grid back in its place when it has finished.
    grid->SetPosition(scrollView->GetGridOrigPosition() + Vec3{0, size.y, 0});
  }
  auto* screen = GetComponent<UIViewFlow>();
  // A panel without a UIViewFlow on its object is only hidden, and can be activated again.
  screen ? screen->Close() : SetActive(false);
}

// ---- Asking the server

RoutineOf<UIChatPanel::Update> UIChatPanel::UpdateChat(Asking asking, ChatTag tag,
                                                       std::string message) {
  // The panel may be destroyed while the answer is awaited, so what is needed afterwards is copied
  // first. World messages are stored even then, with the copied `most`.
  const Ref<UIChatPanel> self(this);
  const Channel asked = channel_;
  const int most = uiMaxSize;
  // A count and not a flag, since a message can be sent while another request runs. It drops only
  // after ShowList has finished, so no poll starts while rows are still being added.
  ++requestsInFlight_;
  const Answer answer =
      co_await Ask(asking, ServerAPI::UpdateChat, asked.type, tag, asked.targetUID, message);
  Update update{answer};
  if (answer && answer->chatList) {
    // The server does not tell the world's news twice.
    if (asked.type == ChatType::global) ChatHistory::OfTheWorld().Add(*answer->chatList, most);
    if (self && Shows(asked)) {
      // Must come before the messages are added: it empties history_ when the rows belong to
      // another channel, and if left to ShowList it would wipe what has just arrived.
      TakeChannel();
      if (asked.type != ChatType::global) history_.Add(*answer->chatList, most);
    }
  }
  // Runs for a successful answer without messages too, so that a reopened world chat still shows
  // what its history holds.
  if (answer && self && Shows(asked)) update.added = co_await ShowList();
  if (self) --requestsInFlight_;
  co_return update;
}

Routine UIChatPanel::Load(ChatTag tag, std::string message) {
  const Ref<UIChatPanel> self(this);
  // isSent has to be read before the message is moved into the request.
  const bool isInWindow = GetComponent<UIViewFlow>(), isSent = !message.empty();
  const Update update = co_await UpdateChat(kLoad, tag, std::move(message));
  co_await ShowFailure(kLoad.captions, update.outcome);
  if (!self || !IsActive()) co_return;
  if (update.outcome.isLost) co_return Close();
  // Only a message that got through empties the field; after a failure the text stays for another
  // try.
  if (update.outcome && isSent) input->SetText("");
  // A panel inside another page does not start typing merely because it was loaded.
  if (isInWindow || isSent) BeginTyping(*input);
}

void UIChatPanel::LeaveMessage() {
  // Comes before the test, so that a text of nothing but line breaks counts as empty.
  RemoveLineBreaks(*input);
  if (input->Text().empty()) return BeginTyping(*input);
  ::StartRoutine(Load(ChatTag::all, input->Text()));
}

void UIChatPanel::SetAutoUpdateChat(bool isAuto) {
  autoRefreshChat = isAuto;
  if (isAuto) updateFrequency_now = updateFrequency_min;
}

void UIChatPanel::fixedStep() {
  // Time is not counted during a request, so the interval runs from the end of one to the start of
  // the next and polls cannot pile up behind a slow server.
  if (!autoRefreshChat || requestsInFlight_ > 0) return;
  timer += Time::kFixedStep;
  if (timer < static_cast<float>(updateFrequency_now)) return;
  timer = 0;
  ::StartRoutine(AutoUpdateChat());
}

Routine UIChatPanel::AutoUpdateChat() {
  const Ref<UIChatPanel> self(this);
  const Update update = co_await UpdateChat(kPoll, ChatTag::update, "");
  if (!self) co_return;
  // New rows or a failure bring the pace back to 1 second. Each quiet answer adds one: after the
  // opening's 3 come 4, 5 and so on up to 10.
  updateFrequency_now = update.added > 0 || !update.outcome
                            ? updateFrequency_min
                            : std::min(updateFrequency_now + 1, updateFrequency_max);
}

// ---- Drawing

ChatHistory& UIChatPanel::History() {
  return channel_.type == ChatType::global ? ChatHistory::OfTheWorld() : history_;
}

std::string UIChatPanel::Title() const {
  const std::string key = "2_lobby_socialChat_title_" + std::string(NameOf(channel_.type));
  const std::string& target = channel_.targetUID;
  if (channel_.type == ChatType::personal) {
    const auto player = ClientData::instance().GetPlayerInfo(target);
    return Caption::Get(key, player && player->profile
                                 ? player->profile->name
                                 : Caption::Get("2_lobby_socialChat_noProfileName"));
  }
  if (channel_.type != ChatType::card) return Caption::Get(key);
  // from_chars leaves this at -1 when the target does not begin with a number. A card that is not
  // found gives an empty title.
  int cardID = -1;
  std::from_chars(target.data(), target.data() + target.size(), cardID);
  const auto card = CardData::GetInstance().GetDataInfo(cardID);
  return card ? Caption::Get(key, {card->GetTitle(), card->GetName()}) : "";
}

// Nothing of another channel stays.
void UIChatPanel::TakeChannel() {
  if (titleLabel) ShowTyped(titleLabel, Title());
  // For an unchanged channel only the title is written again, so repeated calls do no harm. A
  // change also drops a text that was not sent yet.
  if (!IsSameAsLastChat()) {
    scrollView->Clear();
    history_.Clear();
    input->SetText("");
  }
  lastSetting_ = channel_;
}

// Answers how many rows it has added.
RoutineOf<int> UIChatPanel::ShowList() {
  const Ref<UIChatPanel> self(this);
  const Channel shown = channel_;
  TakeChannel();
  RemoveForgottenRows();
  // Copied out before any row is added, because the loop below waits between batches and another
  // update may change the history meanwhile.
  std::vector<ChatLog> missing;
  for (const auto& [talkID, message] : History().Messages()) {
    if (!scrollView->GetObject(UIDOf(talkID))) missing.push_back(message);
  }
  int added = 0;
  for (const ChatLog& message : missing) {
    // The count rises only for rows really added, so skipped messages do not use up a batch.
    if (!AddRow(message) || ++added % kRowsEachFrame != 0) continue;
    co_await NextFrame();
    // After each wait the window may be gone, hidden or on another channel; the rest of the fill
    // is then given up.
    if (!self || !Shows(shown)) co_return added;
  }
  scrollView->SetEmptyHint(static_cast<int>(scrollView->GetObjects().size()));
  scrollView->GetGridOrigTransform()->SetPosition(scrollView->GetGridOrigPosition());
  // Scrolls down for new rows or at the first fill after opening. A poll without news leaves the
  // reader's place alone.
  if (added > 0 || isOpen) scrollView->Refresh(kListToEnd);
  isOpen = false;
  co_return added;
}

// A message of somebody unknown gets none.
bool UIChatPanel::AddRow(const ChatLog& message) {
  const ClientData& account = ClientData::instance();
  const std::string uid = UIDOf(message.talkID);
  const bool isOwn = message.UID == account.myProfile->UID;
  const auto sender = isOwn ? nullptr : account.GetPlayerInfo(message.UID);
  // Setup takes a null sender for the player's own message, so an unknown one must be turned away
  // here.
  if (scrollView->GetObject(uid) || (!isOwn && (!sender || !sender->profile))) return false;

  BaseScrollViewObject* row =
      isOwn ? scrollView->CreateObject(*myChatPrefab) : scrollView->CreateObject();
  if (!row) return LogWarning("Create object failed (uid:" + uid + ")"), false;
  auto* card = row->GetComponent<UIChatCard>();
  if (!card) {
    LogWarning("Didn't attach UIChatCard script. (uid: " + uid + ")");
    // Not in the list yet, so it has to be destroyed here.
    row->GetObject().Destroy();
    return false;
  }
  card->Setup(message, sender, LongPressChatCardCB);
  // Names the row by its message and not by its sender, who may have several rows.
  card->SetupUID(uid);
  scrollView->AddObject(*card);
  return true;
}

void UIChatPanel::RemoveForgottenRows() {
  // Gathered first, so that no row is removed while the rows are walked. With a full history of
  // 50, two new messages push out the two oldest, whose rows go here.
  std::vector<std::string> forgotten;
  for (const UIChatCard* row : scrollView->Rows<UIChatCard>()) {
    if (!History().Messages().contains(row->talkID)) forgotten.push_back(row->GetUID());
  }
  if (!forgotten.empty()) scrollView->RemoveList(forgotten);
}
