// Text that the player copies in the game and pastes elsewhere, and back.
#pragma once

#include <string>

class Clipboard {
 public:
  virtual ~Clipboard() = default;
  virtual void Copy(const std::string& text) = 0;
  // What was copied last, here or in another program.
  virtual std::string Text() = 0;
};

class DesktopClipboard final : public Clipboard {
 public:
  void Copy(const std::string& text) override;
  std::string Text() override;

 private:
  // Serves as long as no window is open.
  std::string text_;
};
