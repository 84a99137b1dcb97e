// Keeps the screen from going to sleep for as long as one of these lives.
#pragma once

class StayAwake {
 public:
  StayAwake();
  ~StayAwake();
  StayAwake(const StayAwake&) = delete;
  StayAwake& operator=(const StayAwake&) = delete;

  static bool IsHeld();
};
