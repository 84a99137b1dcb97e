// The puzzle that the server sets when it suspects a machine: a piece of a picture has to be slid
// into its hole. One screen for the whole game, made when it is first needed, because a session can
// begin anywhere.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/graphics/Texture.h"
#include "engine/objects/ComponentType.h"
#include "engine/packages/AssetField.h"
#include "net/ServerResponseObject.h"

class BackKeyLock;
class Label;
class Panel;
class Picture;
class Slider;

class UICaptcha : public Component {
 public:
  UICaptcha();
  ~UICaptcha() override;

  // With the token that a new session asks for; without one when the player has failed or was too
  // late, and is on the way to the title.
  using Solved = std::function<void(const std::optional<std::string>& token)>;
  // `value` is the hole's place. While a puzzle is open, later callers wait for the same one. False
  // when the screen cannot be had: `callback` is then not called.
  static bool Open(const std::string& value, Solved callback);
  static bool isChecking();
  // Closes an open one for a player who has to sign in again.
  static void GiveWay();
  // Null before the first puzzle.
  static UICaptcha* instance();

  // Lays the puzzle out for a hole so far right of the picture's middle.
  void Setup(float x);
  // Follows the slider.
  void UpdateCachaPositon();
  // Sends the piece's place as the answer.
  void CheckCaptcha();
  void Close();

  void enabled() override;

  Ref<Object> captchaRoot;
  std::vector<std::shared_ptr<Texture>> imgList;
  Ref<Picture> fullImgTex;
  // Shows the same picture, darker, where the piece is missing.
  Ref<Panel> baseImgPanel;
  Ref<Picture> baseImgTex;
  Ref<Object> targetHint;
  // The piece: the picture cut to it.
  Ref<Object> captchaImgRoot;
  Ref<Panel> captchaImgPanel;
  Ref<Picture> captchaImgTex;
  Ref<Object> captchaBorder;
  Ref<Slider> slider;
  // Covers the puzzle while an answer is being checked.
  Ref<Object> blocker;
  Ref<Label> title, explanation, confirm, msgPop;

 private:
  void CheckCaptchaCB(const ServerResponseObject& response);
  void Pass(const std::string& token);
  void GiveUp();
  // Sends the player to a new sign-in.
  void Fail(const std::string& reason);
  // Forgets who waits, having told them.
  void Reset(const std::optional<std::string>& token);
  void ShowMessage(const std::string& text);

  std::vector<Solved> callbacks_;
  std::unique_ptr<BackKeyLock> backKey_;
  bool isChecking_ = false;
  int tryCount_ = 0;
  float x_ = 0;
  float minX_ = 0, maxX_ = 0;
  float timeScaleCache_ = 1;

  FIELDS(UICaptcha, Component, captchaRoot, imgList, fullImgTex, baseImgPanel, baseImgTex,
         targetHint, captchaImgRoot, captchaImgPanel, captchaImgTex, captchaBorder, slider, blocker,
         title, explanation, confirm, msgPop)
  OPERATIONS(UICaptcha, UpdateCachaPositon, CheckCaptcha)
};
