// Reveals a line step by step: a character or a whole mark at a time, and one step a frame at most.
//
//   typewriter.Begin(line);
//   if (typewriter.Advance(Time::Delta(), TypingSpeed)) label->SetText(typewriter.Shown());
#pragma once

#include <string>

class Typewriter {
 public:
  // A backslash followed by "n" is a line break.
  void Begin(const std::string& message);
  // True when more is shown than before.
  bool Advance(float seconds, float secondsPerStep);
  void Finish();

  // A colour that is still open is closed.
  std::string Shown() const;
  std::string ToCome() const { return text_.substr(shown_); }
  bool IsComplete() const { return shown_ == text_.size(); }
  // At most one character is missing, so a tap means "go on" and not "show it all".
  bool IsNearlyComplete() const;
  // How many characters the whole line has.
  int Length() const;

  // Since the last step.
  float Idle() const { return idle_; }
  void ResetIdle() { idle_ = 0; }

 private:
  size_t AfterCharacter(size_t at) const;
  size_t AfterBracket(size_t at) const;
  size_t AfterToken(size_t at) const;

  std::string text_;
  // In bytes.
  size_t shown_ = 0;
  bool isBBCode_ = false;
  float idle_ = 0;
};
