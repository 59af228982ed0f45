// The way from the reels to the sea and its bubbles, and back.
#include "engine/ui/camera.h"
#include "engine/ui/renderer.h"
#include "slots/machines/1013/my_sea_1013.h"
#include "slots/machines/1013/pick_bonus_1013.h"
#include "slots/machines/1013/slot_machine_1013.h"
#include "slots/machines/common/common.h"

namespace slots::s1013 {

void SeaExtras::Update(const SlotMachine& machine) {
  using M = SlotMachine1013;
  Extras extras = SpinExtras(*machine.Info);
  // The highest index read is 14, so 15 entries are needed. A shorter answer leaves all fields as
  // they were, and the display keeps its last known state.
  if (!extras.Require(M::EXTRAS_MIN_TOTALBET + 1)) return;
  seaLevel = extras.Int(M::EXTRAS_SEA_LEVEL);
  coralLevel = extras.Int(M::EXTRAS_CORAL_LEVEL);
  corals = {extras.Int(M::EXTRAS_CORAL_COUNT_1), extras.Int(M::EXTRAS_CORAL_COUNT_2),
            extras.Int(M::EXTRAS_CORAL_COUNT_3)};
  minTotalBet = extras.At(M::EXTRAS_MIN_TOTALBET);
}

// Has to run while reels and camera are at rest: the places recorded here are the origin of the
// later moves. The previous levels start equal to the current ones, so the first spin has
// something to compare with.
void SlotMachine1013::SetupSea() {
  for (BaseReel& reel : reelGroup->Reels())
    reelPostionList_.push_back(reel.object->LocalPosition());
  defaultCameraPos_ = camera->object->Position();
  seaExtras_.Update(*this);
  prevSeaLevel_ = seaExtras_.seaLevel;
  prevCoralLevel_ = seaExtras_.coralLevel;
  seaHUD->Initialize(*this, SEA_MAX_LEVEL, seaExtras_, GetCurrentTotalBet());
  mySea->Set(seaExtras_.seaLevel);
}

// --- the two layouts

Routine SlotMachine1013::MoveTo(Ref<SceneObject> target, Vec3 pos, float duration,
                                Curve animationCurve, bool useLocalPosition, float delay) {
  Tween move = useLocalPosition ? Tween::LocalMove(target, pos, duration)
                                : Tween::Move(target, pos, duration);
  co_await move.SetEase(animationCurve).SetDelay(delay);
}

Vec3 SlotMachine1013::ReelPlace(int reelIndex, bool isSeaLayout) const {
  // Offsets the recorded place and not the current one, so repeated moves cannot drift.
  return reelPostionList_.at(reelIndex) + Vec3(isSeaLayout ? seaViewReelPosx : 0, 0);
}

// Jumps to the same targets that MoveToLayout glides to.
void SlotMachine1013::SetLayout(bool isSeaLayout) {
  for (int i = 0; i < reelGroup->Column(); ++i)
    reelGroup->GetReel(i)->object->SetLocalPosition(ReelPlace(i, isSeaLayout));
  frontBg->SetLocalPosition({isSeaLayout ? frontBgPosX : 0, 0, 0});
  mySea->object->SetLocalPosition({isSeaLayout ? seaViewPosX : 0, 0, 0});
}

Routine SlotMachine1013::MoveToLayout(bool isSeaLayout) {
  // On leaving, the reels go in this order; on return, in index order. With the default times,
  // reel 6 leaves last, after 8 * 0.02 = 0.16 s, and arrives at 1.36 s; on return reel 8 starts at
  // 0.4 s and arrives at 1 s.
  static constexpr std::array kLeavingOrder{2, 1, 0, 5, 4, 3, 8, 7, 6};
  float time = isSeaLayout ? seaViewReelMoveOutTime : seaViewReelMoveInTime;
  float interval = isSeaLayout ? seaViewReelMoveOutInterval : seaViewReelMoveInInterval;
  for (size_t k = 0; k < kLeavingOrder.size(); ++k) {
    int reel = isSeaLayout ? kLeavingOrder[k] : static_cast<int>(k);
    StartRoutine(MoveTo(reelGroup->GetReel(reel)->object, ReelPlace(reel, isSeaLayout), time,
                        isSeaLayout ? seaViewReelMoveOutCurve : seaViewReelMoveInCurve, true,
                        interval * static_cast<float>(k)));
  }
  StartRoutine(
      MoveTo(frontBg, {isSeaLayout ? frontBgPosX : 0, 0, 0}, frontBgMoveTime, frontBgCurve, true));
  // Only the move of the sea is awaited, so seaViewMoveTime alone decides when the caller goes on.
  co_await MoveTo(mySea->object, {isSeaLayout ? seaViewPosX : 0, 0, 0}, seaViewMoveTime,
                  seaViewMoveCurve, true);
}

Routine SlotMachine1013::Intro() {
  intro->SetActive(true);
  mySea->HideSeaNameText();
  // Starts from the sea layout without a glide, so that the reels can then slide in.
  SetLayout(true);
  co_await Seconds(introDuration);
  co_await MoveToLayout(false);
  mySea->ShowSeaNameText();
  intro->SetActive(false);
}

// --- states

Routine SlotMachine1013::SeaCollectionState() {
  // Without a pick there is no level change to act out, and the HUD takes the new state at once.
  if (!Info->SpinResult.GetFeatureWinInfo(FEATURE_ID_PICK)) {
    seaHUD->UpdateHUD(seaExtras_);
    NextState(GetStateBeforeEnd());
    co_return;
  }
  // The answer has the next level already; first the corals of this one fill up.
  co_await seaHUD->WaitForUpdateHUD(
      {prevSeaLevel_, prevCoralLevel_, {INT32_MAX, INT32_MAX, INT32_MAX}, 0});
  skipResult = false;
  // Tests the level before the spin: a rise from 11 to 12 still plays the upgrade, while a set
  // filled at 12 has nothing left to grow and goes straight to the bubbles.
  NextState(prevSeaLevel_ == SEA_MAX_LEVEL ? STATE_PICK_BONUS : STATE_SEA_UPGRADE);
}

// Leaves the sea layout, the hidden HUD and the disabled UI in place; PickBonusState undoes them.
// Winning lines and symbol animations are stopped before the reels start to move.
Routine SlotMachine1013::SeaUpgradeState() {
  seaHUD->object->SetActive(false);
  Play(mySeaUpgradeSFX);
  SoundSystem::Instance().TurnDownWholeVolume(1, 0.3f, 0);
  SetActiveUI(false, GameUIType::All, true);
  mySea->HideSeaNameText();
  reelGroupHelper->SetVisualAllSymbols(SymbolVisualType::Idle);
  StopRepeatWinningLines(true);
  paylinesHelper->Clear();
  co_await MoveToLayout(true);
  co_await mySea->Upgrade(seaExtras_.seaLevel);
  SoundSystem::Instance().RestoreWholeVolume(1, 1);
  NextState(STATE_PICK_BONUS);
}

Routine SlotMachine1013::PickBonusState() {
  Extras extras = SpinExtras(*Info);
  int type = extras.Int(EXTRAS_JACKPOT_TYPE, -1);
  // The order is that of the jackpot types, since the type serves as index: type 2 is the minor
  // one.
  PickBonus1013::Jackpots jackpots{extras.At(EXTRAS_JACKPOT_GRAND), extras.At(EXTRAS_JACKPOT_MAJOR),
                                   extras.At(EXTRAS_JACKPOT_MINOR), extras.At(EXTRAS_JACKPOT_MINI)};
  // GetPickInfo is asked first, so a type it has no entry for never indexes the array. The cleanup
  // below runs either way.
  if (pickBonus->GetPickInfo(type) && jackpots[type] > 0)
    co_await PlayPickBonus(type, jackpots);
  else
    LogWarning(Format("[SlotMachine1013] no jackpot to pick of the type {0}", type));

  // The layout is reset before the camera travels, so the camera comes back to reels already in
  // place.
  SetLayout(false);
  pickBG1->color = pickBG2->color = Color();
  // The HUD gets the new level only now; SeaCollectionState showed the old one filling up.
  seaHUD->UpdateHUD(seaExtras_);
  co_await MoveTo(camera->object, defaultCameraPos_, pickBonusMoveOutTime, pickBonusMoveOutCurve,
                  false);
  // Hidden after the camera has returned, or the bubbles would vanish in view.
  pickBonus->Hide();
  seaHUD->object->SetActive(true);
  SetActiveUI(true, GameUIType::All, true);
  skipResult = false;
  DispatchEnableSpinButton(true);
  NextState(GetStateBeforeEnd());
}

Routine SlotMachine1013::PlayPickBonus(int jackpotType, PickBonus1013::Jackpots jackpots) {
  bool isInFreespins = Info->IsFreespinResult();
  // Within free spins the total keeps accumulating, so it is not cleared.
  if (!isInFreespins) DispatchTotalWinCoins(0, 0);
  DispatchWinCoins(0, 0, WinGrade::None, true);
  OpenOwnPopup<PopupBehaviour>(*this, POPUP_PICK_BONUS).SetBackgroundAlpha(0).Async();
  co_await Seconds(pickBonusStartDelay);

  pickBonus->Show();
  Vec3 eye = camera->object->Position();
  co_await MoveTo(camera->object, {eye.x, pickBonusPosY, eye.z}, pickBonusMoveInTime,
                  pickBonusMoveInCurve, false);
  SetActiveUI(true, GameUIType::Machine, true);
  SetActiveUI(true, GameUIType::Top, true);
  // The machine UI is back for the pick, but no spin may start until PickBonusState enables the
  // button again.
  DispatchEnableSpinButton(false);

  // Turns the callback of Play into something to await. The delay below is a minimum: a win
  // collected sooner waits in the completion.
  Completion<int64_t> collected;
  pickBonus->Play(
      holdType == HoldType::Off, jackpotType, jackpots,
      [this] {
        Tween::Color(pickBG1, pickBgDisableColor, 0.3);
        Tween::Color(pickBG2, pickBgDisableColor, 0.3);
      },
      [collected](int64_t coins) { collected.Set(coins); });
  co_await Seconds(pickBonusStartDelay);
  int64_t win = co_await collected;
  co_await HitFeatureWin(*this, win, isInFreespins ? Info->TotalWinCoins : win);
  co_await Seconds(1.5);
}

}  // namespace slots::s1013
