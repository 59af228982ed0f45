#pragma once
#include "engine/content/audio.h"
#include "engine/ui/describable.h"
#include "engine/ui/renderer.h"
#include "slots/legacy/texts/casino_text.h"

namespace client::legacy {

class MatchingMaskMessageSender;

// The halves of a mask.
struct MaskType {
  RECORD(MaskType)
  Ref<Sprite> up, down;
};

struct MaskSprites {
  RECORD(MaskSprites)
  std::vector<MaskType> maskType;  // 0 to 3 are of the spins, 4 of the second game
};

// The look of the mask game: three rollers that flap from mask to mask, and the pay table. A code
// is the mask of each roller as a digit, from the top. The driver beside it runs the game.
class MatchingMaskManager : public Component, public Describable {
  COMPONENT(MatchingMaskManager, Component)
 public:
  static constexpr int kRollers = 3, kSecondMask = 4;

  Ref<AudioSource> mainAudioSource, coinAudioSource;
  float fadeInOutTime = 0;
  int rotationSpeed = 0;  // degrees a frame
  int middleRandomSpinCount = 0, bottomRandomSpineCount = 0;
  std::vector<Ref<SceneObject>> roller;
  std::vector<MaskSprites> maskSprites;  // of each roller
  std::vector<Ref<Sprite>> secondSprite;
  Ref<AudioClip> mainBgm, buttonClick, woodSound, secondAppearanceSound, secondActionSound;
  Ref<SceneObject> spinButtonEffect;

  Ref<MatchingMaskMessageSender> sender;
  std::string currentMaskCode;
  bool isEffect = false;  // the spin button blinks

  void ArraySetting();                               // scales the pay table to the bet
  static std::string FindMaskIndex(int multiplier);  // any code that pays it
  void SlotInfoSend() { GameOpening(); }
  void GameOpening();
  void SpinButtonEffectOn(float changeTime);
  void SpinButtonEffectOff();
  void ScoreBoxSetting(std::string_view code);
  void Result();
  void ResultOK();
  void Describe(Description& out) override;

  // --- the rollers
  void SpinBeforeSetting(int index, int mask);
  void SpinAfterSetting(int index, int mask);
  Routine MaskRotation(int index, int mask, bool animate = true);
  Routine MaskShuffle(int count);
  Routine MatchingMask(std::string code, bool animate);
  Routine MaskAnimation() { return MatchingMask(currentMaskCode, true); }
  Routine SecondGame();

 protected:
  void OnCreated() override;

 private:
  struct Flaps {
    Ref<SceneObject> rollerFront;
    Ref<SpriteRenderer> rollerFrontUp, rollerFrontDown, rollerBackUp, rollerBackDown;
    int shown = 0;
  };
  struct Pay {
    Ref<CasinoText> text;
    double multiplier = 0;  // as the design has written it
  };

  Routine TurnAll(std::array<int, kRollers> masks);
  Routine Blink(float changeTime);
  void PlayRollerSound();

  std::vector<Flaps> flaps_;
  std::vector<Pay> convertScores;
  RoutineHandle blinking_;
};

// A design's own states: each starts the method "Do" and its name.
class MatchingMaskFSM : public Component {
  COMPONENT(MatchingMaskFSM, Component)
 public:
  enum class STATE { GameOpening, Hold, Select, Second, Result, Ending };

  STATE GameState = STATE::GameOpening;
  void SetState(STATE state);
};
ENUM_NAMES(MatchingMaskFSM::STATE, GameOpening, Hold, Select, Second, Result, Ending)

}  // namespace client::legacy
