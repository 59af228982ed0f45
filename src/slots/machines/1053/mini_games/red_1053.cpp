/*
 * Runs a game of free spins whose wins are multiplied by a wheel, and lists them row by row. The
 * wheel is a reel group of its own: it starts with the spin, and is told to stop in
 * MiniGameSpinEndBefore. Its result is not drawn here but read from the extras, which also give
 * the spins left and the coins of each row. MiniGameHit then shows the plain win, multiplies it,
 * and sends it to the win panel; MiniGameNoHit fills the row with 0.
 */
#include "slots/machines/1053/mini_games/red_1053.h"

#include "engine/ui/description.h"
#include "engine/ui/text_mesh.h"
#include "slots/framework/reels/strips/reel_strip_feed.h"
#include "slots/machines/1053/slot_machine_1053.h"
#include "slots/machines/1053/views/trail_manager_1053.h"
#include "slots/machines/common/amounts.h"

namespace slots::s1053 {

// --- the display

FIELDS(MiniGameRedUI1053, extraManager, wheelFrameAnimator, spinCountAnimator, remainSpinCountArr,
       payItemAnimatorArr, trailStartPointArr, payListMultipleArr1, payListMultipleArr2,
       payListMultipleArr3, payListMultipleArr4, payListMultipleArr5, payListWinArr)

const Objects& MiniGameRedUI1053::MarksOf(int index) const {
  // Static because a reference to it is returned for rows outside the five lists, and it must
  // outlive the call.
  static const Objects none;
  return *ItemAt(std::array{&payListMultipleArr1, &payListMultipleArr2, &payListMultipleArr3,
                            &payListMultipleArr4, &payListMultipleArr5},
                 index, &none);
}

void MiniGameRedUI1053::On(bool isEnter) {
  ActiveUI(isEnter);
  ClearUI();
  if (isEnter) {
    SetTrigger(spinCountAnimator, "SkipIntro");
    SetTrigger(wheelFrameAnimator, "SkipIntro");
  }
  SetRemainCount();
  // Clearing has to come before the played spins are filled in, or their amounts would be wiped
  // again.
  ClearPayInfo();
  SetupBeginPayInfo();
}

void MiniGameRedUI1053::ClearUI() {
  ActivateTexts(payListWinArr, false);
  for (int row = 0; row < MiniGameRed1053::RESULT_COUNT; ++row) SetShown(MarksOf(row), false);
}

void MiniGameRedUI1053::Count() {
  SetTrigger(spinCountAnimator, "Count");
  SetRemainCount();
}

void MiniGameRedUI1053::SetRemainCount() {
  // The number is read from the extras and not counted down here, so they must be up to date
  // before Count is called.
  int remain = extraManager->extra.redFreeRemain;
  LogDebug("Spin Count : {0}", remain);
  ShowOnly(remainSpinCountArr, remain);
  ShowLabelFor(remain);
}

void MiniGameRedUI1053::ClearPayInfo() {
  for (const Ref<TextMesh>& text : payListWinArr) {
    CountLongAmount(text, 0, 0);
    // The text is emptied last, so that a cleared row is blank and does not show a 0.
    text->text.clear();
  }
}

void MiniGameRedUI1053::SetupBeginPayInfo() {
  const Extra& extra = extraManager->extra;
  // After two played spins this fills rows 0 and 1, without counting up, and leaves the others
  // blank.
  for (int spin = 0; spin < extra.PlayedRedSpins(); ++spin) {
    SetPayListCoins(spin, extra.RedWin(spin), 0);
    SetPayListMultiple(spin, ItemAt(extra.redMultiples, spin));
  }
}

void MiniGameRedUI1053::SetPayListCoins(int index, int64_t coins, float winsDuration) {
  Ref<TextMesh> text = ItemAt(payListWinArr, index);
  if (!text) return;
  text->object->SetActive(true);
  // Amounts below 1 are shown as 0 straight away; only a real win counts up over the duration.
  CountLongAmount(text, std::max<int64_t>(coins, 0), coins < 1 ? 0 : winsDuration);
}

void MiniGameRedUI1053::SetPayListMultiple(int index, int multiple) {
  // Marks start at x1, so a multiple of 3 shows index 2. A multiple of 0 or less is treated as x1.
  ShowOnly(MarksOf(index), std::max(multiple, 1) - 1);
  SetTrigger(ItemAt(payItemAnimatorArr, index), "Appear");
}

void MiniGameRedUI1053::SetupPayItemMultipleEffectSpeed(int index, float speed) {
  if (Ref<Animator> row = ItemAt(payItemAnimatorArr, index)) row->SetFloat("MultipleSpeed", speed);
}

Vec3 MiniGameRedUI1053::GetTrailPoint(int index) const {
  // A row without a start point lets the trail begin at the display itself.
  return ItemAt(trailStartPointArr, index, object)->Position();
}

void MiniGameRedUI1053::Describe(Description& out) {
  out.HideChildren();
  out.Line(Format("Red game, spins left: {0}", extraManager->extra.redFreeRemain));
  for (int row = 0; row < std::ssize(payListWinArr); ++row) {
    const Objects& marks = MarksOf(row);
    // The active mark tells both that the row has been played and its multiple: the mark at index
    // 2 reads as x3. Rows without an active mark are left out.
    auto mark = std::ranges::find_if(marks, [](const auto& each) { return each->IsActive(); });
    if (mark == marks.end()) continue;
    out.Line(Format("Spin {0} at x{1}: {2}", row + 1, mark - marks.begin() + 1,
                    ItemAt(payListWinArr, row)->text));
  }
}

// --- the game

FIELDS(MiniGameRed1053, trailManager, wheelReelGroup, ui, sfxWheelSpin, sfxWheelHit, sfxWheel5XHit,
       sfxMultiple, sfxCoins, sfxTrail, sfxSweep, payDuration, multiplePayDuration,
       totalPayDuration)

void MiniGameRed1053::OnCreated() {
  Base::OnCreated();
  // The wheel is separate from reelGroup, so its states need a handler of their own.
  wheelReelGroup->OnStateEnd.Add(this, &MiniGameRed1053::OnWheelStateEnd);
}

void MiniGameRed1053::Setup(Ref<SlotMachine1053> owner, MiniGameType type, bool isEnter) {
  Base::Setup(owner, type, isEnter);
  wheelReelGroup->object->SetActive(true);
  // The strip is fed in before the wheel's reel is initialized.
  wheelReelGroup->GetComponent<ReelStripFeed>()->Feed({std::string(WHEEL_REEL_STRIP)});
  InitializeEachReel(*wheelReelGroup);
}

Routine MiniGameRed1053::Intro(MiniGameType type, int64_t, bool isEnter) {
  ui->On(isEnter);
  int64_t won = 0;
  // The start amount is summed from the spins already played; the startCoins passed in are
  // ignored.
  for (int spin = 0; spin < CurrentExtra().PlayedRedSpins(); ++spin)
    won += CurrentExtra().RedWin(spin);
  co_await Base::Intro(type, won, isEnter);
  // The centre reel stays out of the spin, since the wheel turns in its place.
  SpinAllButCentre();
}

Routine MiniGameRed1053::Outro() {
  ui->Off();
  return Base::Outro();
}

// --- the wheel

int MiniGameRed1053::LastMultiple() const {
  // At least 1, so that a missing or zero multiple does not wipe out the win.
  return std::max(ItemAt(CurrentExtra().redMultiples, CurrentExtra().LastRedSpin()), 1);
}

void MiniGameRed1053::MiniGameSpinStart() {
  Play(sfxWheelSpin);
  WheelSpinStart();
}

void MiniGameRed1053::OnReelLanded(int reelIndex, BaseReel&) {
  // Column() - 1 is the reel with the highest index; its landing sets the wheel's frame spinning.
  if (reelIndex == reelGroup->Column() - 1) ui->WheelSpin();
}

Routine MiniGameRed1053::MiniGameSpinEndBefore() {
  WheelSpinStop();
  co_await Seconds(spinEndDelayTime);
}

void MiniGameRed1053::WheelSpinStop() {
  // The wheel's symbol ids are the multiples themselves, so x3 looks for a stop at "3". The cap
  // keeps the id within what the strip holds.
  std::string id = std::to_string(std::min(LastMultiple(), HIGHEST_MULTIPLE));
  int stop = reelStripHelper_.FindStopIndexOnReelStrip(WheelReel()->reelStrip, {id});
  wheelReelGroup->StopSpin({ReelStopInfo{.stopIndexOnReelStrip = stop}});
}

void MiniGameRed1053::OnWheelStateEnd(int, ReelState state, Ref<BaseReel>) {
  if (state == ReelState::Slowdown) ui->WheelIdle();
  if (state == ReelState::Stop) Stop(sfxWheelSpin);
}

// --- the result

Routine MiniGameRed1053::MiniGameHit(MiniGameWin win) {
  constexpr float kRowCountSeconds = 0.5f;
  int row = CurrentExtra().LastRedSpin(), multiple = LastMultiple();
  int64_t coins = ItemAt(CurrentExtra().redCoins, row);
  ui->WheelHit();
  HitWildSymbol();
  Play(sfxWheelHit);
  if (multiple == HIGHEST_MULTIPLE) Play(sfxWheel5XHit);
  ui->SetPayListCoins(row, coins, kRowCountSeconds);
  Play(sfxCoins);
  ui->SetPayListMultiple(row, multiple);
  Play(sfxMultiple);
  co_await Seconds(payDuration);

  // The winning lines stop before the multiplied amount is shown.
  slotMachine->MachineStopRepeatWinningLines();
  IdleWildSymbol();
  // Replaces the coins in this method's own copy of the win, so the popup below gets the
  // multiplied amount: 2000 at x3 becomes 6000.
  win.winCoins = SafeProduct(coins, multiple);
  ui->SetMultipleCoins(row, win.winCoins, multiplePayDuration);
  // At x1 the amount does not change, so the sweep and its pause are left out.
  if (multiple >= 2) {
    Play(sfxSweep);
    ui->MultiplePayItem(row);
    Play(sfxCoins);
    co_await Seconds(multiplePayDuration);
  }
  if (win.HasPopup()) {
    // Speed 0 holds the row's effect still while the popup is up; 1 sets it going again.
    ui->SetupPayItemMultipleEffectSpeed(row, 0);
    co_await Base::MiniGameHit(win);
    ui->SetupPayItemMultipleEffectSpeed(row, 1);
  }
  Play(sfxTrail);
  // The trail is awaited, so the panel starts to count only when it has arrived.
  co_await trailManager->RedRewardTrail(ui->GetTrailPoint(row), winPanel->GetTargetPosition());
  winPanel->AddCoins(win.winCoins, totalPayDuration, true);
  co_await Seconds(totalPayDuration);
}

Routine MiniGameRed1053::MiniGameNoHit() {
  // A spin without a win still fills its row, with 0 and the multiple of the wheel.
  ui->SetPayListCoins(CurrentExtra().LastRedSpin(), 0, 0);
  ui->SetPayListMultiple(CurrentExtra().LastRedSpin(), LastMultiple());
  return Base::MiniGameNoHit();
}

Routine MiniGameRed1053::ResultEnd(bool isLast) {
  co_await Base::ResultEnd(isLast);
  IdleWildSymbol();
  if (isLast) co_await FinalReward();
}

}  // namespace slots::s1053
