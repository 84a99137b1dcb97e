// The slot machine: three reels, a lever, and an automatic mode that pulls it for as long as the
// player can pay.
#pragma once

#include <memory>
#include <vector>

#include "engine/clips/AnimationClip.h"
#include "features/events/casino/CasinoGame.h"

class Button;
class ClipPlayer;
class Sprite;

// A reel. Its symbols go round from the top downwards as a clip raises `turns`.
class CasinoSlotWheel : public Component {
 public:
  // On the pay line, among symbols drawn by chance.
  void Show(int symbol);

  // At every whole number the fourth symbol stands on the pay line.
  float turns = 0;

  void afterFrame() override;

 private:
  std::vector<Ref<Sprite>> Slots;
  // How far a symbol stands from the next.
  float pitch = 150;

  FIELDS(CasinoSlotWheel, Component, Slots, pitch, turns)
};

class CasioSlotManager : public CasinoGame {
 public:
  Routine Spin();
  void Auto() { isAuto = !isAuto; }
  void UpdateCoin();

  void enabled() override;
  void frame() override;

 private:
  void PutAtRest();
  Routine Open();
  bool CanShow(const CasinoResult& outcome) const override;
  Routine Roll(std::vector<int> symbols);
  Routine Celebrate(int amount);
  void refresh(int a, int b, int c);
  void win(int amount);
  void SetLights(bool hasWon);

  // The pay table, in the order of the server's rows.
  std::vector<Ref<Label>> items;
  std::vector<Ref<CasinoSlotWheel>> wheel;
  Ref<ClipPlayer> Ani, HandelAni;
  std::shared_ptr<AnimationClip> HandleNormalClip, HandlePushClip, Clip;
  Ref<Object> NormalLight, JPLight, WinPanel, Machine;
  Ref<Button> AutoButton;
  Ref<Label> AutoLabel, WinLabel;
  bool CanSpin = false;
  bool isAuto = false;

  FIELDS(CasioSlotManager, CasinoGame, items, wheel, Ani, HandelAni, HandleNormalClip,
         HandlePushClip, Clip, NormalLight, JPLight, AutoButton, AutoLabel, WinPanel, WinLabel,
         Machine)
  OPERATIONS(CasioSlotManager, Spin, Auto)
};
