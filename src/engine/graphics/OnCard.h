// Something on the graphics card. It goes with its owner, and reads none once the card has lost it,
// as phones do at a switch of programs. Whoever draws with it then makes it anew, so owners keep
// what it was made of.
#pragma once

#include <cstdint>
#include <utility>

class OnCard {
 public:
  enum class Kind : uint8_t { Texture, Buffer, VertexArray, Framebuffer, Renderbuffer, Program };

  explicit OnCard(Kind kind) : kind_(kind) {}
  OnCard(OnCard&& other) noexcept
      : kind_(other.kind_), name_(std::exchange(other.name_, 0)), life_(other.life_) {}
  ~OnCard() { Free(); }

  // Its name there; 0 for none.
  unsigned Name() const { return life_ == lives_ ? name_ : 0; }
  explicit operator bool() const { return Name() != 0; }
  bool IsLost() const { return name_ != 0 && life_ != lives_; }

  // In place of the one that it was.
  unsigned Make();
  void Free();

  // To be told when the graphics context is a new one.
  static void LoseAll() { ++lives_; }

 private:
  static inline int lives_ = 0;
  const Kind kind_;
  unsigned name_ = 0;
  int life_ = 0;
};
