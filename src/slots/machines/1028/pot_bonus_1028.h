/*
 * Declares the jackpot picking game and its coins. Ready takes the jackpot grade, the win, the
 * dealt picks and the flag for automatic play; Open, ShowMatchingCoin and ShowResult take no
 * arguments, so Ready has to come first in every round. The coins keep their own grade and build
 * their animation names from one prefix, while the game holds the handles of its two automatic
 * routines.
 */
#pragma once
#include "slots/machines/1028/pot_1028.h"

namespace slots::s1028 {

// The player turns coins until three show the same jackpot. The server has dealt what they show in
// the order of the picks, so his choice only decides where.
class PotBonus1028 : public Component, public Describable {
  COMPONENT(PotBonus1028, Component)
 public:
  // The animation calls are const, so they can start a spine but cannot change Grade; Reset is the
  // one method here that may. Hit and Wait loop, Lose plays once.
  struct PickCoin {
    RECORD(PickCoin)
    Ref<Button> button;
    Ref<SkeletonGraphic> spine;
    int Grade = -1;  // face down

    std::string_view GetPrefix() const;
    void PlaySpine(std::string_view name, bool loop) const;
    void Pick() const;
    void Hit() const { PlaySpine(Format("{0}_hit", GetPrefix()), true); }
    void Lose() const { PlaySpine(Format("{0}_dim", GetPrefix()), false); }
    void Wait() const { PlaySpine(Format("{0}_matching", GetPrefix()), true); }
    void Reset();
  };
  static constexpr int kMatch = 3;

  Ref<Pot1028> pot;
  std::vector<Ref<Image>> potBgs;
  Color potBgDefaultColor, potBgDimColor{0.4f, 0.4f, 0.4f, 1};
  float potBgDimDuration = 0.5f;
  Ref<Animator> pickBoard, popup;
  float potIntroDuration = 0.5f, coinFlipDuration = 2, pickCompletedDelay = 2, madeDelay = 2;
  float outDuration = 1, autoSelect = 10, popupAutoCollect = 10;
  std::vector<PickCoin> coins;
  Ref<Text> jackpotValueText;
  Ref<Button> popupCollectButton;
  std::vector<Ref<SkeletonGraphic>> popupDecoes;
  std::vector<Ref<ParticleSystem>> coinParticles;
  Ref<Image> dimmed;
  float dimmedAlpha = 0.7f;
  Ease dimmedEase = Ease::Unset;
  Ref<SoundPlayer> sndPick, sndMatched, sndMatchedPanel, sndCongratulation, sndOutro;

  // The machine runs these four in turn.
  Routine Ready(int grade, int64_t win, std::deque<int64_t> pickQueue, bool autoFeature);
  Routine Open();
  Routine ShowMatchingCoin();
  Routine ShowResult();

  void OnCoinSelect(PickCoin& coin);
  void OnPopupCollect();
  int GetGradeCount(int grade) const;

  void Describe(Description& out) override;

 protected:
  void OnCreated() override;

 private:
  void StartPickGame();
  bool Flip(PickCoin& coin);  // false: that was the last pick
  PickCoin* GetUnSelectedCoin();
  void DisableCoins();
  Routine PotBonusContinue(int grade);
  Routine PotBonusComplete();
  Routine AutoSelect();
  Routine HitJackpot();
  void OpenPopup();
  RoutineHandle AutoCollect();
  Routine ClosePopup();
  void UpdateBGColor(Color color, float duration);

  int jackpotGrade_ = 0;
  int64_t jackpotWin_ = 0;
  // The machine moves its own queue into Ready's by-value parameter, so the grades of a round are
  // dealt once and the machine's copy is left empty.
  std::deque<int64_t> potBonusPickQueue_;
  bool autoFreeGameAndFeature_ = false;
  bool pickCompleted_ = false, popupCollected_ = false;
  RoutineHandle autoSelect_, autoCollect_;
};

}  // namespace slots::s1028
