// The chat of the world, of a guild, with one player or about one card. Only the world's asks for
// news by itself, the more rarely the less is said.
//
//   UIChatPanel::OpenChat(ChatType::personal, UID);
//
// A page that holds a chat of its own includes "social/chat" and hands that one over.
#pragma once

#include <string>

#include "battle/session/players/UISocialCard.h"
#include "features/social/chat/ChatHistory.h"
#include "net/ChatType.h"
#include "ui/framework/screens/Ask.h"
#include "ui/framework/sorting/SortOrder.h"

class InputField;

class UIChatCard : public UISocialCard {
 public:
  using UISocialCard::Setup;
  // Without a sender it is the player's own message.
  void Setup(const ChatLog& chatLog, PlayerPtr sender, UIDCallback watchDetail);

  int talkID = 0;

 private:
  void FitBubble();

  Ref<Label> msgLabel, timeLabel;
  // The message's label is made no wider than its text, and no narrower than this; 0 leaves it.
  float leastWidth = 0;

  FIELDS(UIChatCard, UISocialCard, msgLabel, timeLabel, leastWidth)
};

class UIChatPanel : public Component {
 public:
  // The lobby's window for that kind of channel; null when there is none. One that is shown
  // already does not load again.
  static Object* OpenChat(ChatType type, const std::string& uid);
  static Object* OpenChat(UIChatPanel* ui, ChatType type, const std::string& uid);

  bool IsSameAsLastChat() const;
  // Sends what stands in the field.
  void LeaveMessage();
  void SwitchAutoUpdateChat() { SetAutoUpdateChat(!autoRefreshChat); }
  void SetAutoUpdateChat(bool isAuto);
  void Close();

  // The seconds from one poll to the next.
  int updateFrequency_now = updateFrequency_min;
  static constexpr int updateFrequency_min = 1, updateFrequency_first = 3, updateFrequency_max = 10;

  void created() override;
  void enabled() override;
  void fixedStep() override;

 private:
  struct Channel {
    bool operator==(const Channel&) const = default;
    ChatType type = ChatType::none;
    std::string targetUID;
  };
  struct Update {
    Outcome outcome;
    // The rows that it has brought.
    int added = 0;
  };

  // These three go on while the window is hidden or gone, so that no news of the world is lost.
  RoutineOf<Update> UpdateChat(Asking asking, ChatTag tag, std::string message);
  Routine Load(ChatTag tag, std::string message);
  Routine AutoUpdateChat();

  bool Shows(const Channel& channel) const { return IsActive() && channel_ == channel; }
  ChatHistory& History();
  std::string Title() const;
  void TakeChannel();
  RoutineOf<int> ShowList();
  bool AddRow(const ChatLog& message);
  void RemoveForgottenRows();

  // May be missing.
  Ref<Label> titleLabel;
  Ref<::BaseScrollView> scrollView;
  Ref<InputField> input;
  // The row of the player's own messages.
  Ref<Object> myChatPrefab;
  SortOrder chatOrder = SortOrder::ASCENDING;
  // The most rows; 0 or less keeps all.
  int uiMaxSize = 50;

  // What it is to show, and what its rows belong to.
  Channel channel_, lastSetting_;
  // What was said in every channel but the world's.
  ChatHistory history_;
  bool autoRefreshChat = false;
  // It has been shown, and not filled since.
  bool isOpen = false;
  int requestsInFlight_ = 0;
  float timer = 0;

  FIELDS(UIChatPanel, Component, titleLabel, scrollView, input, myChatPrefab, chatOrder, uiMaxSize)
  OPERATIONS(UIChatPanel, LeaveMessage, SwitchAutoUpdateChat, Close)
};
