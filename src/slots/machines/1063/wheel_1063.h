#pragma once
// The wheels of free spins and of jackpots. Each is a single reel with a symbol for every segment.
#include "engine/animation/curve.h"
#include "engine/ui/describable.h"
#include "slots/framework/types.h"

namespace slots::s1063 {

enum class WheelMode { Free, Jackpot };

class FreeGameSymbol1063 : public Component {
  COMPONENT(FreeGameSymbol1063, Component)
 public:
  static constexpr int START_SYMBOL_ID = 44;
  static constexpr std::array FREESPINS{12, 12, 10, 10, 8, 8, 6, 6, 5, 5};
  std::vector<Ref<TextMesh>> countTextList;

 protected:
  void OnFrame() override;

 private:
  std::string shownId_;
};

// An element of the wheel game, whose strip has the ids in descending order.
class WheelGameElement1063 : public Component, public Describable {
  COMPONENT(WheelGameElement1063, Component)
 public:
  Ref<ReelGroup> reelGroup;
  float spinTime = 3;
  int startSymbolID = 44, endSymbolID = 53;
  std::string caption;  // in words, what its segments stand for

  void Initialize();
  void Intro(float time, const Curve& curve);
  void Spin();
  Routine WaitForStop(int index);
  void Hit();
  void Describe(Description& out) override;

 private:
  void OnSymbolAdded(Ref<Symbol> symbol, int position);

  Ref<BaseReel> reel;    // none until it is initialized
  std::string watchId_;  // the reel brakes when this one comes into view
  int stopPosition_ = 0;
};

class WheelGame1063 : public Component {
  COMPONENT(WheelGame1063, Component)
 public:
  enum class State { Ready, Start, Stop };
  static constexpr std::string_view ROOT_ANIM_SPIN = "Spin", ROOT_ANIM_HIT = "Hit",
                                    ROOT_ANIM_OUTRO = "Outro";
  Ref<Animator> rootAnim;
  Ref<WheelGameElement1063> freeGame, jackpotGame;
  float introFadeTime = 0.3f;
  Curve introFadeCurve = Curve::Linear();

  Routine StartGame(WheelMode mode);
  Routine StopGame(int index);

 private:
  Ref<WheelGameElement1063> currentGame;
  State currentState = State::Ready;
};

class WheelUI1063 : public Component {
  COMPONENT(WheelUI1063, Component)
 public:
  Ref<Button> startButton;
  std::function<void()> onStart;

 protected:
  void OnCreated() override;
};

class WheelView1063 : public Component {
  COMPONENT(WheelView1063, Component)
 public:
  using Mode = WheelMode;
  Ref<WheelGame1063> game;
  Ref<WheelUI1063> ui;
  float endDelay = 1.5f;

  void SetActive(bool isOn);
  Routine Play(Mode mode, int index, bool autoEnd);  // waits for the player to start it
  void End() { SetActive(false); }

 protected:
  void OnCreated() override { SetActive(false); }

 private:
  bool isStarted_ = false;
};

}  // namespace slots::s1063
