#pragma once
#include "slots/framework/ui/popups/feature_popups.h"
#include "slots/machines/1046/quest_1046.h"

namespace slots::s1046 {

// The whole road: at rest for the player to look at, or with a move after which it closes itself.
class QuestMapPopup1046 : public PopupBehaviour {
  COMPONENT(QuestMapPopup1046, PopupBehaviour)
 public:
  enum class Mode { Normal, Free, BonusFree, Reset };
  struct QuestMove {
    QuestPosition start, end;
    float moveInterval = 0, autoCloseTime = 0;
  };

  Ref<QuestHUD1046> questHUD;
  Ref<SceneObject> closeButton;
  float moveStartDelay = 1;
  Ref<SoundPlayer> freeSFX, bonusFreeSFX;

  Mode mode = Mode::Normal;

  void Play(QuestPosition at);
  void PlayForFreeGame(QuestMove move) { PlayMove(Mode::Free, move); }
  void PlayForBonusFreeGame(QuestMove move) { PlayMove(Mode::BonusFree, move); }
  void PlayForReset(QuestMove move) { PlayMove(Mode::Reset, move); }
  void Initialize(QuestPosition at, bool useCloseButton, float autoCloseTime);
  void Initialize(QuestMove move, bool useCloseButton, bool enableSound, bool forceClear);
  void Close() override;

 private:
  void PlayMove(Mode kind, QuestMove move);
  Routine Move(QuestMove move, bool enableSound, bool forceClear);
  Routine CloseLater(float seconds);

  RoutineHandle autoClose_;
};

// A popup whose animation tells the machine when to go on, and then closes it.
class FreeGameIntroPopup1046 : public PopupBehaviour {
  COMPONENT(FreeGameIntroPopup1046, PopupBehaviour)
 public:
  Ref<QuestHUD1046> questHUD;
  Ref<SceneObject> characterRoot;
  float characterShakeDuration = 0.3f, characterShakeStrength = 0.2f;
  int characterShakeVibrato = 10;
  float characterShakeRandomness = 90;

  void Initialize(QuestPosition at, bool isBonus, std::function<void()> onAnimationEnd);

  // --- for its animation
  void EndAnimation();
  void ShakeCharacter();
  void ShakeCharacterOnlyBonus();

 private:
  std::function<void()> onAnimationEnd_;
  bool isBonus_ = false;
};

// Pictures of the symbols that a bonus free game takes off the reels.
class BonusSymbolView1046 : public Component {
  COMPONENT(BonusSymbolView1046, Component)
 public:
  struct BonusSymbol {
    RECORD(BonusSymbol)
    std::string id;
    Ref<SceneObject> target;
  };
  std::vector<BonusSymbol> symbols;

  void SetAllSymbolsActive(bool on);
  void SetSymbolActive(std::string_view id, bool on);
};

class BonusFreeSpinPopup1046 : public FreeSpinPopup {
  COMPONENT(BonusFreeSpinPopup1046, FreeSpinPopup)
 public:
  Ref<BonusSymbolView1046> bonusSymbolView;  // none: the one beside it

  void Initialize(const std::vector<std::string>& syms, int count, bool enableAutoClose,
                  bool useVibrate, bool muteBgm);
};

class JackpotPopup1046 : public JackpotPopup {
  COMPONENT(JackpotPopup1046, JackpotPopup)
 public:
  struct GradeVisual {
    RECORD(GradeVisual)
    std::vector<Ref<SceneObject>> visuals;
  };
  std::vector<GradeVisual> jackpotGrade;

  void Initialize(int jackpotIndex, int64_t coins, bool enableAutoClose,
                  std::function<void()> shareAction, bool vibrate,
                  std::optional<WinSoundInfo> soundInfo);
};

}  // namespace slots::s1046
