/*
 * Fills and animates the text parts of the story screen. A dialog is emptied by Setup and then fed
 * through UpdateMessageLabel, which scrolls along when the printed text changes height. Option
 * cards report the picked index to the EventMode above them. The backlog panel copies one entry
 * per line from a template, and each entry keeps its voice clip for replay through PlayVoice.
 */
#include "story/StoryWidgets.h"

#include <utility>

#include "core/files/FileManager.h"
#include "engine/sound/AudioSource.h"
#include "engine/widgets/Arrangement.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ColorTweens.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/ScrollBar.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Sprite.h"
#include "story/EventMode.h"
#include "ui/display/audio/CVManager.h"

REGISTER_COMPONENT(EventDialog);
REGISTER_COMPONENT(EventOptionCard);
REGISTER_COMPONENT(SubTitle);
REGISTER_COMPONENT(UILogObject);
REGISTER_COMPONENT(UILogPanel);

void PlayVoice(AudioSource& source, std::shared_ptr<AudioClip> clip) {
  source.Stop();
  source.SetClip(std::move(clip));
  source.SetVolume(CVManager::GetManager().getVolume());
  // A null clip is allowed: it silences the source and starts nothing.
  if (source.Clip()) source.Play();
}

// ---- The dialog

void EventDialog::Setup(const std::string& name, const std::string& bgStyle) {
  SetShown(nameRoot, !name.empty());
  SetText(nameLabel, name);
  SetText(messageLabel, "");
  if (bgSprite) {
    // The border's own name is saved before the first change, since an empty style has to bring it
    // back later.
    if (origBorderSpriteName.empty()) origBorderSpriteName = bgSprite->SpriteName();
    bgSprite->SetSpriteName(bgStyle.empty() ? origBorderSpriteName : bgStyle);
  }
  ResetScrollBar();
}

void EventDialog::enabled() {
  if (fadeEffect) FadeIn();
  ResetScrollBar();
}

void EventDialog::FadeIn() {
  TweenAlpha& fade = TweenAlpha::Begin(GetObject(), 0.4f, 1);
  fade.from = 0.1f;
  // Setting the start value at once keeps the dialog from showing at its old alpha before the
  // tween's first step.
  fade.SetValue(fade.from);
}

void EventDialog::ResetScrollBar() {
  // A slide still running would move the bar away from the top again, so it is cancelled first.
  currentTween.Cancel();
  if (scrollBar) scrollBar->SetValue(0);
  if (scrollView) scrollView->ResetPosition();
}

void EventDialog::UpdateMessageLabel(const std::string& text, const std::string& toCome) {
  if (!messageLabel) return;
  const float before = messageLabel->PrintedSize().y;
  messageLabel->SetText(text, toCome);
  const float after = messageLabel->PrintedSize().y;
  // Letters that do not change the printed height need no scrolling, so typing within a line stops
  // here.
  if (after == before) return;
  if (scrollView) scrollView->ContentChanged();
  if (scrollBar && IsActive()) StartRoutine(FollowText(after > before));
}

Routine EventDialog::FollowText(bool hasGrown) {
  currentTween.Cancel();
  co_await NextFrame();
  // With the default height of 115, a text 100 high goes back to the top, while one that has grown
  // to 140 slides to the end in half a second. A text that shrank but is still too long keeps its
  // place.
  if (messageLabel->PrintedSize().y <= autoScrollHeight) {
    ResetScrollBar();
  } else if (hasGrown) {
    currentTween = Motion::Between<float>(scrollBar->Value(), 1, 0.5f, [bar = scrollBar](float at) {
                     bar->SetValue(at);
                   }).TieTo(Ref<Instance>(this));
  }
}

// ---- Choices and sub-titles

void EventOptionCard::Setup(int optionIndex, const std::string& text, bool isLocked) {
  index = optionIndex;
  SetText(msgLabel, text);
  SetShown(lockObj, isLocked);
  if (auto* button = GetComponent<Button>()) {
    // The index is part of the ID, so option 2 becomes "story_option2".
    button->buttonID = "story_option" + std::to_string(index);
    button->SetStateCustom(!isLocked);
  }
}

void EventOptionCard::Pick() { Ref(GetObject().GetInParents<EventMode>())->NextTo(index); }

void SubTitle::Setup(const std::string& Title, const std::string& subTitle) {
  SetText(TitleLabel, Title);
  SetText(subTitleLabel, subTitle);
}

// ---- The backlog

void UILogObject::Setup(const std::string& name, const std::string& content,
                        const std::string& cv) {
  SetText(NameLabel, name);
  SetText(Label, content);
  // A clip is loaded only with both a source and a voice name, and the replay button appears only
  // if that gave a clip.
  cvClip = CV_Player && !cv.empty() ? FileManager::LoadVoice(cv) : nullptr;
  SetShown(cvButton, cvClip != nullptr);
}

void UILogObject::ReplayCV() {
  if (cvClip && CV_Player) PlayVoice(*CV_Player, cvClip);
}

void UILogObject::SetTextAlpha(float alpha) {
  if (NameLabel) NameLabel->SetAlpha(alpha);
  if (Label) Label->SetAlpha(alpha);
}

void UILogPanel::Add(const std::string& name, const std::string& log, const std::string& cv) {
  Object& entry =
      Object::Copy(UILogObjectTemplate->GetObject(),
                   {.parent = &Grid->GetObject(), .active = Object::CopyOptions::Active::Yes});
  UILogObjects.emplace_back(entry.Get<UILogObject>())->Setup(name, log, cv);
  // A hidden panel needs no layout now, because enabled lays out the grid when it opens.
  if (IsActive()) Grid->RepositionLater();
}

void UILogPanel::Clear() {
  // The list is emptied before the entries are destroyed, so it does not hold dead ones meanwhile.
  for (const auto& entry : std::exchange(UILogObjects, {})) entry->GetObject().Destroy();
}

void UILogPanel::Close() {
  // Calling a copy lets the callback replace closeCB while it runs.
  if (const auto callback = closeCB) callback();
  SetActive(false);
}

void UILogPanel::enabled() {
  Grid->Reposition();
  StartRoutine(ShowNewest());
}

// The texts are not seen while they find their places.
Routine UILogPanel::ShowNewest() {
  for (const auto& entry : UILogObjects) entry->SetTextAlpha(0.01f);
  Grid->RepositionLater();
  // The bar is moved only after the wait, when the grid has had time to lay itself out. The list
  // is read again afterwards, so entries added or cleared in between are accounted for.
  co_await Seconds(0.1f);
  if (Scroll) Scroll->SetValue(1);
  for (const auto& entry : UILogObjects) entry->SetTextAlpha(1);
}
