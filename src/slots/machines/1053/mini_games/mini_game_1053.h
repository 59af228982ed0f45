#pragma once
// What the four mini games share. Each is played with the machine's own spins, on nine reels.
#include "engine/ui/describable.h"
#include "slots/machines/1053/types_1053.h"

namespace slots::s1053 {

struct Extra;

// The win of one spin, and how a big one is shown.
struct MiniGameWin {
  float winDuration;
  WinGrade winGrade;
  int64_t winCoins;
  std::string popupName;
  std::optional<WinSoundInfo> winSoundInfo;

  bool HasPopup() const { return winGrade != WinGrade::Normal && winGrade != WinGrade::Mini; }
};

// Base of the displays that open and close with a game.
class MiniGameDisplay1053 : public Component {
  COMPONENT(MiniGameDisplay1053, Component)
 public:
  Ref<Animator> animator;

  void ActiveUI(bool isEnter);  // when entering, without its opening animation
  void Off() { SetTrigger(animator, "Close"); }
  void Unactive() { object->SetActive(false); }
  void ClearUI() {}  // only the red game's display keeps anything from one game to the next
};

// Base of the displays that count spins.
class MiniGameCounter1053 : public MiniGameDisplay1053, public Describable {
  COMPONENT(MiniGameCounter1053, MiniGameDisplay1053)
 public:
  Ref<SceneObject> singularCount, pluralCount;  // labels

 protected:
  void ShowLabelFor(int count);
};

// What the game has won so far.
class MiniGameWinPanel1053 : public MiniGameDisplay1053, public Describable {
  COMPONENT(MiniGameWinPanel1053, MiniGameDisplay1053)
 public:
  Ref<TextMesh> coinsText;
  Objects backgrounds;      // by game
  Ref<SceneObject> target;  // of the trails
  Ref<WinSoundPlayer> winSoundPlayer;
  int64_t coins = 0;

  void On(MiniGameType type, int64_t startCoins, bool isEnter);
  void ActiveWinPanel(bool isEnter) { ActiveUI(isEnter); }
  void SetBackgroud(MiniGameType type) { ShowOnly(backgrounds, ToInt(type) - 1); }
  void SetText(int64_t total, float duration);  // 0 is shown as no text
  void AddCoins(int64_t added, float duration, bool isSound);
  void Reward(int64_t total, float duration, bool isEffect, bool isSound);
  Vec3 GetTargetPosition() const { return target->Position(); }

  void Describe(Description& out) override;
};

class MiniGame1053 : public Component {
  COMPONENT(MiniGame1053, Component)
 public:
  static constexpr std::array<std::string_view, 10> NORMAL_SYMBOL_ID{"41", "42", "43", "44", "45",
                                                                     "46", "47", "48", "49", "50"};
  static constexpr auto LOW_SYMBOL_ID = std::span(NORMAL_SYMBOL_ID).first<7>();
  static constexpr int SPIN_ORDERS[] = {0, 3, 6, 1, 4, 7, 2, 5, 8};  // column by column

  bool isWildReel = false;  // one reel stands still below a wild
  int wildReelIndex = 4;
  std::string wildSymbolID;
  Ref<ExtraManager1053> extraManager;
  Ref<PopupManager1053> popupManager;
  Ref<SceneObject> machine;  // its cabinet
  Ref<Animator> machineAnimator;
  Ref<ReelGroup> reelGroup;
  Ref<MiniGameWinPanel1053> winPanel;
  Ref<SoundPlayer> sfxOutro, sfxReelStop;
  float miniGameEnterDelayTime = 2;
  float introReelActiveDelayTime = 1.3f, introWildAppearDelayTime = 0.7f, introDelayTime = 0;
  float outroReelUnactiveDelayTime = 0, outroUnactiveDelayTime = 0;
  float spinEndDelayTime = 0.5f, noPayDuration = 0.5f, finalPayAfterDuration = 1;

  Ref<ReelGroup> GetReelGroup() const { return reelGroup; }

  // isEnter: the player has come back into the running game.
  virtual void Setup(Ref<SlotMachine1053> owner, MiniGameType type, bool isEnter);
  virtual Routine Intro(MiniGameType type, int64_t startCoins, bool isEnter);
  virtual Routine Outro();
  virtual void Unsetup();

  // --- a spin, in this order
  virtual void MiniGamePreSpinStart() {}
  virtual void Counting() {}  // the answer has come
  virtual void MiniGameSpinStart() {}
  virtual void MiniGamePreStop() {}
  virtual void SetupReelStopInfo();
  virtual Routine MiniGameSpinEndBefore();
  virtual void MiniGameSpinEnd() {}
  virtual Routine MiniGameHit(MiniGameWin win);
  virtual Routine MiniGameNoHit();
  virtual Routine ResultEnd(bool isLast);
  virtual Routine FinalReward();

 protected:
  void OnCreated() override;
  virtual void OnReelLanded(int /*reelIndex*/, BaseReel& /*reel*/) {}

  const Extra& CurrentExtra() const;
  void SpinAllButCentre();
  void RemoveStickySymbols();
  void ActiveMachine(bool isEnter);
  void UnactiveWildReel();
  void AppearWildSymbol(bool isEnter);

  Ref<SlotMachine1053> slotMachine;

 private:
  void OnReelStateStart(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel);

  Ref<BaseReel> wildReel_;
  Ref<Symbol> wildSymbol_;
};

// Holds the games, and passes the machine's steps to the one that runs. Without one, they do
// nothing.
class MiniGameFeature1053 : public Component {
  COMPONENT(MiniGameFeature1053, Component)
 public:
  std::vector<Ref<MiniGame1053>> miniGames;  // from Red on

  MiniGameType CurrentMiniGameType = MiniGameType::None;
  Ref<MiniGame1053> CurrentMiniGame;

  void Initialize(Ref<SlotMachine1053> slotMachine, MiniGameType type, bool isEnter);
  void SetMiniGame(MiniGameType type);  // throws for one that there is not
  Routine OpenMiniGame(bool isEnter);
  Routine CloseMiniGame() { return CurrentMiniGame->Outro(); }
  void Release(SlotMachine1053& slotMachine);

  void MiniGamePreSpinStart();
  void MiniGameSpinStart();
  void MiniGamePreStop();
  void SetupSpinStop();
  Routine MiniGameSpinEnd();
  Routine HitMiniGame(MiniGameWin win);
  Routine NoHitMiniGame();
  Routine ResultEnd(bool isLast);
};

}  // namespace slots::s1053
