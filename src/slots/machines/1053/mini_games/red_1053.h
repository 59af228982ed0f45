/*
 * Declares a game of multiplied free spins and the display that goes with it. The game passes row
 * numbers, coins and multiples to the display, which keeps no count of its own but reads the spins
 * left and the played spins from the extras. Row numbers are spin numbers from 0 on, and the
 * display's lists are all indexed by them. The wheel has a reel group apart from the nine reels.
 */
#pragma once
#include "slots/machines/1053/info_1053.h"
#include "slots/machines/1053/mini_games/mini_game_1053.h"

namespace slots::s1053 {

// The spins left, the wheel's frame, and a list with a row for each spin. Rows that the list does
// not have are passed over.
class MiniGameRedUI1053 : public MiniGameCounter1053 {
  COMPONENT(MiniGameRedUI1053, MiniGameCounter1053)
 public:
  Ref<ExtraManager1053> extraManager;
  Ref<Animator> wheelFrameAnimator, spinCountAnimator;
  // Indexed by the spins left, so it needs one object more than the highest count.
  Objects remainSpinCountArr;  // from 0 on
  std::vector<Ref<Animator>> payItemAnimatorArr;
  Objects trailStartPointArr;
  // The marks x1 to x5 of each row.
  Objects payListMultipleArr1, payListMultipleArr2, payListMultipleArr3;
  Objects payListMultipleArr4, payListMultipleArr5;
  Texts payListWinArr;

  void On(bool isEnter);
  // Hides the amounts and marks of all rows; On calls it before it fills in the played ones.
  void ClearUI();
  void Count();
  void SetRemainCount();

  void ClearPayInfo();
  void SetupBeginPayInfo();  // the spins that have been played
  void SetPayListCoins(int index, int64_t coins, float winsDuration);
  void SetPayListMultiple(int index, int multiple);
  // Runs the same row on to the multiplied amount, after SetPayListCoins has shown the plain one.
  void SetMultipleCoins(int index, int64_t targetCoins, float duration) {
    SetPayListCoins(index, targetCoins, duration);
  }
  void MultiplePayItem(int index) { SetTrigger(ItemAt(payItemAnimatorArr, index), "Pay"); }
  // Speed 0 freezes the row's multiple effect and 1 plays it normally; MiniGameHit uses this
  // around a popup.
  void SetupPayItemMultipleEffectSpeed(int index, float speed);
  Vec3 GetTrailPoint(int index) const;

  void WheelSpin() { SetTrigger(wheelFrameAnimator, "Spin"); }
  void WheelIdle() { SetTrigger(wheelFrameAnimator, "Idle"); }
  void WheelHit() { SetTrigger(wheelFrameAnimator, "Hit"); }

  void Describe(Description& out) override;

 private:
  // The marks of one row, or an empty list for a row out of range, so callers need no check.
  const Objects& MarksOf(int index) const;
};

// Five spins, each multiplied by a wheel that turns in the place of the centre reel.
class MiniGameRed1053 : public MiniGame1053 {
  COMPONENT(MiniGameRed1053, MiniGame1053)
 public:
  // RESULT_COUNT is the number of rows that ClearUI goes through. HIGHEST_MULTIPLE caps the
  // wheel's stop and has a hit sound of its own.
  static constexpr int RESULT_COUNT = Extra::RED_SPIN_COUNT, HIGHEST_MULTIPLE = 5;
  // Each multiple from 1 to 5 is on the strip twice. WheelSpinStop searches it by these ids, so
  // HIGHEST_MULTIPLE must be among them.
  static constexpr std::string_view WHEEL_REEL_STRIP = "5,4,3,2,1,5,4,3,2,1";

  Ref<TrailManager1053> trailManager;
  Ref<ReelGroup> wheelReelGroup;
  Ref<MiniGameRedUI1053> ui;
  Ref<SoundPlayer> sfxWheelSpin, sfxWheelHit, sfxWheel5XHit;
  Ref<SoundPlayer> sfxMultiple, sfxCoins, sfxTrail, sfxSweep;
  float payDuration = 1, multiplePayDuration = 0.5f, totalPayDuration = 1;

  // The symbol on which the wheel rests, asked for afresh each time because a spin can change it.
  Ref<Symbol> WildSymbol() const { return WheelReel()->GetMainSymbol(0); }
  void HitWildSymbol() { WildSymbol()->SetVisual(SymbolVisualType::Hit); }
  void IdleWildSymbol() { WildSymbol()->SetVisual(SymbolVisualType::Idle); }
  void WheelSpinStart() { wheelReelGroup->StartSpin(); }
  void WheelSpinStop();

  void Setup(Ref<SlotMachine1053> owner, MiniGameType type, bool isEnter) override;
  Routine Intro(MiniGameType type, int64_t startCoins, bool isEnter) override;
  Routine Outro() override;
  void Counting() override { ui->Count(); }
  void MiniGameSpinStart() override;
  Routine MiniGameSpinEndBefore() override;
  Routine MiniGameHit(MiniGameWin win) override;
  Routine MiniGameNoHit() override;
  Routine ResultEnd(bool isLast) override;

 protected:
  void OnCreated() override;
  void OnReelLanded(int reelIndex, BaseReel& reel) override;

 private:
  // The wheel is a group with a single reel in use, at index 0.
  Ref<BaseReel> WheelReel() const { return wheelReelGroup->GetReel(0); }
  // The multiple of the latest spin, never below 1.
  int LastMultiple() const;
  void OnWheelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel);

  ReelStripHelper reelStripHelper_;
};

}  // namespace slots::s1053
