// The pay row of 1037: the number that it shows, its lights, and the anticipation of more digits.
#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/machines/1037/slot_machine_1037.h"
#include "slots/machines/common/common.h"

namespace slots::s1037 {

// --- the number

void SlotMachine1037::SaveSyms(const std::vector<int>& syms) {
  size_t columns = latestReelInfos.size();  // the pay row follows the top one
  // With five reels, reel 0 takes syms[5] and reel 4 takes syms[9]. A list that is too short gives
  // the reel an empty id instead of a read past its end.
  for (size_t reel = 0; reel < columns; ++reel)
    latestReelInfos[reel].sym =
        columns + reel < syms.size() ? std::to_string(syms[columns + reel]) : "";
}

// Takes the ids from the symbols standing on the reels, for the moments when no spin answer is at
// hand: on entering the machine and after free spins.
void SlotMachine1037::SaveMainSymbols() {
  for (int reel = 0; reel <= LastReel(); ++reel)
    InfoOf(reel).sym = reelGroup->GetReel(reel)->GetMainSymbol(MAIN_ROW_INDEX, true)->id;
}

// A symbol without an entry in prizeValues gives no digits, so ReadPrize passes over it without
// shifting the number.
std::string_view SlotMachine1037::DigitsOf(int reel) const {
  for (auto [id, digits] : prizeValues)
    if (id == ReadSymbol(reel)) return digits;
  return {};
}

bool SlotMachine1037::IsReelBonus(int reel) const {
  return ReadSymbol(reel) == SYMBOL_ID_BN5 || ReadSymbol(reel) == SYMBOL_ID_BN10;
}

// Multiplying by step lets one test serve both directions, with end included. From 4 to 2 with
// step -1 it visits 4, 3 and 2, then stops at 1 because (2 - 1) * -1 is negative.
bool SlotMachine1037::IsReelPayable(int begin, int end, int step) const {
  for (int reel = begin; (end - reel) * step >= 0; reel += step)
    if (IsReelValuable(reel)) return true;
  return false;
}

// Joins the digits from left to right, whichever way the row is being read: "5" and then "00" go
// 5, 50, 500. The bet is divided before it is multiplied, so a total bet of 50 turns 500 into
// 2500.
PrizeStep SlotMachine1037::ReadPrize(int reelIndex, int first, int last) const {
  int64_t number = 0;
  for (int reel = first; reel <= last; ++reel)
    for (char digit : DigitsOf(reel)) number = number * 10 + (digit - '0');
  return {reelIndex, number, number * (GetCurrentTotalBet() / 10)};
}

void SlotMachine1037::WritePrizeSteps() {
  prizeSteps.clear();
  // A reel adds a step only once a valuable reel stands at or before it, so leading zeros add
  // none. If 5 is valuable and both reels are hittable, 0 then 5 gives one step, while 5 then 0
  // gives 5 and 50.
  for (int reel = 0; reel <= LastReel(); ++reel)
    if (IsReelPayable(0, reel, 1) && IsReelHittable(reel))
      prizeSteps.push_back(ReadPrize(reel, 0, reel));
}

void SlotMachine1037::WritePrizeStepsReversed() {
  prizeStepsReversed.clear();
  // Grows the number from the right end: 1 then 5 gives 5 and then 15, where WritePrizeSteps gives
  // 1 and then 15.
  for (int reel = LastReel(); reel >= 0; --reel)
    if (IsReelPayable(LastReel(), reel, -1) && IsReelHittable(reel))
      prizeStepsReversed.push_back(ReadPrize(reel, reel, LastReel()));
}

// Works from the current prizeSteps, so those must be written first. It can already name the next
// respin while the member respinState still holds the one that the running spin began with.
RespinState SlotMachine1037::GetRespinState() const {
  if (!Info->IsRespin) return RespinState::None;
  return prizeSteps.empty() ? RespinState::Zero : RespinState::Red;
}

void SlotMachine1037::WriteRespinReels() {
  respinReels.clear();
  noneRespinReels.clear();
  for (int i = 0; i <= LastReel(); ++i) {
    // A zero respin lists its reels from right to left. With the last reel at 4 and blanks on 1
    // and 3, respinReels becomes 3, 1; ChooseSpinningReels and ExtendStopDelay rely on this order.
    int reel = GetRespinState() == RespinState::Zero ? LastReel() - i : i;
    bool spinsAgain = ReadSymbol(reel) == SYMBOL_ID_BLK || ReadSymbol(reel) == SYMBOL_ID_DIA;
    (spinsAgain ? respinReels : noneRespinReels).push_back(reel);
  }
  LogDebug("==== Updated Respin Reels : {0}, {1}", respinReels.size(), noneRespinReels.size());
}

// The prize steps come before the respin reels, because WriteRespinReels asks GetRespinState,
// which looks at prizeSteps.
void SlotMachine1037::ReadPayRow() {
  WritePrizeSteps();
  WritePrizeStepsReversed();
  WriteRespinReels();
}

// --- lights

void SlotMachine1037::SetTriggerToReel(int reelIndex, std::string_view trigger, bool hitSound,
                                       float delay) {
  if (!ItemAt(reelAnimators, reelIndex)) return;
  // The trigger is copied into a string, since a delayed action may run after the caller's view
  // has ended.
  After(delay,
        [=, this, trigger = std::string(trigger)] { SwitchLight(reelIndex, trigger, hitSound); });
}

void SlotMachine1037::SwitchLight(int reelIndex, const std::string& trigger, bool hitSound) {
  // A light that already has this trigger is left alone, sound included, so callers may pass over
  // lit reels again.
  if (std::exchange(InfoOf(reelIndex).trigger, trigger) == trigger) return;
  ItemAt(reelAnimators, reelIndex)->SetTrigger(trigger);
  if (!hitSound) return;
  PlaySound(sfxGreenLight);
  int64_t litDigits = 0;
  for (int reel = 0; reel <= LastReel(); ++reel)
    if (IsReelInNoneRespin(reel)) litDigits += ReadDigitCount(reel);
  // Two lit digits pick the first sound and three the second; longer numbers stay on the last one.
  PlaySound(ItemAt(sfxMulties, std::min<int64_t>(litDigits - 2, std::ssize(sfxMulties) - 1)));
}

void SlotMachine1037::SetIdleToReels() {
  for (int reel = 0; reel <= LastReel(); ++reel) SetTriggerToReel(reel, kLightOff, false, 0);
}

void SlotMachine1037::SetIdleToReelsInRespin() {
  // Stops at the first valuable reel from the left. With 0, 0, 5, 0 the first two lights go out
  // and the rest stay; with no valuable reel all go out.
  for (int reel = 0; reel <= LastReel() && !IsReelValuable(reel); ++reel)
    SetTriggerToReel(reel, kLightOff, false, 0);
}

void SlotMachine1037::SetRespinToReelsInIdle() {
  for (int reel : noneRespinReels)
    if (IsReelHittable(reel)) SetTriggerToReel(reel, kLightOn, false, hitDelay);
}

void SlotMachine1037::SetHitToReel(int beginIndex, int endIndex) {
  SetTriggerToReel(endIndex, kLightOn, true, hitDelay);
  for (int reel = beginIndex; reel != endIndex; reel += GetStep(beginIndex, endIndex))
    if (IsReelHittable(reel)) SetTriggerToReel(reel, kLightOn, true, hitDelay);
}

void SlotMachine1037::OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel>) {
  if (state != ReelState::Slowdown) return;
  // In a zero respin the lights are set from the last reel back to this one, so zeros passed on
  // the way light up too; otherwise only the landing reel does. The row was saved from the
  // server's answer, not from the reels.
  if (IsReelPayable(ReadingBegin(), reelIndex, ReadingStep()) && IsReelHittable(reelIndex))
    SetHitToReel(respinState == RespinState::Zero ? LastReel() : reelIndex, reelIndex);
  else
    PlaySound(sfxReelStop);
  if (IsReelBonus(reelIndex))
    PlaySound(sfxBonus);
  else if (IsReelZero(reelIndex))
    PlaySound(ItemAt(sfxZeros, ReadDigitCount(reelIndex) - 1));
}

// --- anticipation

int SlotMachine1037::GetNextReelIndexInSpin(int begin, int end, int step) const {
  // Both ends count. It gives -1 when no reel in the range is spinning, and also when begin
  // already lies past end, as it does after the final reel.
  for (int reel = begin; (end - reel) * step >= 0; reel += step)
    if (reelGroup->ContainsReelIndexOnSpin(reel)) return reel;
  return -1;
}

void SlotMachine1037::OnSpinStateChange(bool isBusy) {
  if (!isBusy) return;
  firstReelIndexInSpin = GetNextReelIndexInSpin(ReadingBegin(), ReadingEnd(), ReadingStep());
  LogDebug("==== firstReelIndexInSpin : {0}", firstReelIndexInSpin);
}

void SlotMachine1037::OnReelStateStart(int reelIndex, ReelState state, Ref<BaseReel>) {
  constexpr float kSoundOverlap = 0.4f;
  if (state == ReelState::Spin) {
    SetTriggerToReel(reelIndex, kLightOff, false, 0);
  } else if (state == ReelState::Wind && reelIndex == firstReelIndexInSpin) {
    ExtendStopDelay(ReadingBegin(), reelIndex, reelIndex, 0);
  } else if (state == ReelState::Slowdown) {
    // Each reel that slows down prepares the wait for the one after it. The first has none before
    // it, so its turn comes in Wind, where held digits alone can be enough.
    int next = GetNextReelIndexInSpin(reelIndex + ReadingStep(), ReadingEnd(), ReadingStep());
    if (next >= 0) ExtendStopDelay(ReadingBegin(), next, next, kSoundOverlap);
  }
}

// Counts the digits that show before the reel lands: those before it, and those that are held.
void SlotMachine1037::ExtendStopDelay(int beginIndex, int endIndex, int delayIndex,
                                      float stopSoundDelay) {
  LogDebug("==== ExtendStopDelay : {0}, {1}", beginIndex, endIndex);
  std::vector<int> usedReels;
  for (int reel = beginIndex; reel != endIndex; reel += GetStep(beginIndex, endIndex))
    usedReels.push_back(reel);
  int digits = 0;
  // A reel that is both passed and held counts once. With 5 and 0 already shown the sum is 2,
  // enough to draw out the next stop; with 5 alone nothing happens.
  for (int reel = 0; reel <= LastReel(); ++reel)
    if (LudraExtensions::Contains(usedReels, reel) ||
        !LudraExtensions::Contains(latestSpinReelIndexList, reel))
      digits += ReadDigitCount(reel);
  if (digits < 2 || delayIndex < 0 || delayIndex > LastReel()) return;

  // The last entry is the last reel to stop: in a zero respin, the leftmost one that spins.
  // reelEffectDurations needs two entries, the second for this reel.
  bool isLast = !latestSpinReelIndexList.empty() && delayIndex == latestSpinReelIndexList.back();
  Anticipate(REEL_EFFECT_PRESET_INDEX, delayIndex, reelEffectDurations.at(isLast ? 1 : 0));
  StopSound(sfxReelSpin, stopSoundDelay);
  StopSound(sfxRespin2Spin, stopSoundDelay);
  if (isLast && digits > 2) StopSound(ItemAt(sfxReelAcces, 0), stopSoundDelay);
  // On the last reel with exactly two digits, a sound already playing goes on. With three or more,
  // the first sound is stopped and the second one starts.
  if (!isLast || digits > 2 || !sfxReelAccInPlay) PlayReelAccSound(isLast ? 1 : 0);
}

void SlotMachine1037::Anticipate(int presetIndex, int reelIndex, float duration) {
  float interval = reelGroup->GetStopInterval(reelIndex);
  LogDebug("==== _ExtendStopDelay : {0}, {1}, {2}, {3}", reelIndex, duration, interval,
           std::max(0.f, duration - interval));
  reelEffect->ShowWithDuration(presetIndex, reelIndex, duration);
  // All reels stay on the fast setting until IdleState reverts them.
  for (int reel = 0; reel <= LastReel(); ++reel) ApplySpinSetting(reel, "fast");
}

void SlotMachine1037::ApplySpinSetting(int reelIndex, std::string_view type) {
  if (auto settings = ItemAt(verticalReelSpinTranstions, reelIndex))
    type == "fast" ? settings->Set(0) : settings->SetDefault();
  InfoOf(reelIndex).spinSettingType = type;
}

void SlotMachine1037::RevertSpinSettings() {
  for (int reel = 0; reel <= LastReel(); ++reel) ApplySpinSetting(reel, "normal");
}

void SlotMachine1037::PlayReelAccSound(int sfxIndex) {
  PlaySound(sfxReelAccInPlay = ItemAt(sfxReelAcces, sfxIndex));
}

// --- looks

void SlotMachine1037::ChangeSymbolsVisual() {
  if (GetRespinState() == RespinState::Red)
    SetAllSymbolsVisual(SymbolVisualType::Etc1, 1);
  else if (GetRespinState() == RespinState::Zero)  // every zero is held
    SetMainSymbolsVisual([this](int reel) { return IsReelZero(reel); }, SymbolVisualType::Etc1, 0);
}

void SlotMachine1037::SetAllSymbolsVisual(SymbolVisualType type, int index,
                                          std::function<void()> onChange) {
  bool hasChanged = false;
  for (BaseReel& reel : reelGroup->Reels())
    for (const Ref<Symbol>& symbol : reel.symbols) {
      if (!symbol->IsActive()) continue;
      symbol->SetVisual(type, index);
      hasChanged = true;
    }
  if (hasChanged && onChange) onChange();
}

void SlotMachine1037::SetMainSymbolsVisual(std::function<bool(int)> condition,
                                           SymbolVisualType type, int index,
                                           std::function<void()> onChange) {
  bool hasChanged = false;
  for (int reel = 0; reel <= LastReel(); ++reel) {
    if (!condition(reel)) continue;
    Ref<Symbol> symbol = reelGroup->GetReel(reel)->GetMainSymbol(MAIN_ROW_INDEX);
    // An index of -1 keeps the one the symbol has and changes only the type.
    symbol->SetVisual(type, index == -1 ? symbol->GetVisual().index : index);
    hasChanged = true;
  }
  if (hasChanged && onChange) onChange();
}

}  // namespace slots::s1037
