// The time that the game runs by. The frame loop moves it; tests step it by hand.
#pragma once

class Time {
 public:
  // Since the last frame, in seconds: game time, which the scale slows and stops, and real time.
  static float Delta() { return delta_; }
  static float UnscaledDelta() { return unscaledDelta_; }
  // Since the start.
  static double Now() { return now_; }
  static double UnscaledNow() { return unscaledNow_; }
  // Real time in which players could look: a frame that took long counts little.
  static double SeenNow() { return seenNow_; }
  static long FrameCount() { return frameCount_; }
  static constexpr float kFixedStep = 0.02f;
  // How many 60ths of a second of real time began with this frame. What is done once in each goes
  // as fast on every screen.
  static int Sixtieths() { return sixtieths_; }

  // 0 freezes waits in game time, but neither input nor the tweens of widgets.
  static float Scale() { return scale_; }
  static void SetScale(float scale) { scale_ = scale < 0 ? 0 : scale; }

 private:
  friend class FrameLoop;
  static inline float delta_ = 0, unscaledDelta_ = 0, scale_ = 1;
  static inline double now_ = 0, unscaledNow_ = 0, seenNow_ = 0;
  static inline long frameCount_ = 0;
  static inline int sixtieths_ = 0;
};
