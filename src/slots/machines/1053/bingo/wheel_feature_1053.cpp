/*
 * Runs one spin of a single reel whose result is known beforehand. The line bet turns the wheel's
 * multiples into amounts with ids, the wanted amount or jackpot is traced back to such an id, and
 * the reel is told to stop where the strip has it. StartWheel keeps the order that this needs:
 * strip, amounts, stop, spin. The wheel is still shown when that routine ends, and Unactive hides
 * it.
 */
#include "slots/machines/1053/bingo/wheel_feature_1053.h"

#include "engine/content/word_table.h"
#include "engine/ui/description.h"
#include "slots/framework/reels/strips/reel_strip_feed.h"
#include "slots/machines/1053/bingo/bingo_symbols_1053.h"
#include "slots/machines/1053/info_1053.h"
#include "slots/machines/1053/views/popup_manager_1053.h"
#include "slots/machines/common/amounts.h"

namespace slots::s1053 {

FIELDS(WheelFeature1053, popupManager, extraManager, wheel, animator, reelGroup, reelStripFeed,
       sfxSpinStart, sfxSymbolHit, sfxWheelClose, autoSpinDelay, firstSpinStopDelayTime,
       wheelHitDuration, wheelCloseDuration)
METHODS(WheelFeature1053, OpenWheel, Unactive)

Ref<BaseReel> WheelFeature1053::Reel() const { return reelGroup->GetReel(0); }

Routine WheelFeature1053::StartWheel(int64_t stopWheelSymbolCondition, int64_t lineBet) {
  Initialize();
  SetupDirectPayInfo(lineBet);
  SetupReelStopInfo(stopWheelSymbolCondition);
  wheel->SetActive(true);
  co_await popupManager->OpenWheelSpinStartPopup();
  SpinStart();
  co_await While([this] { return reelGroup->IsBusy(); });
  Play(sfxSymbolHit);
  SetTrigger(animator, "Hit");
  // With the default durations the result stays for 0.7 + 1.5 = 2.2 seconds before the closing
  // starts, and the routine ends 0.7 seconds after that.
  co_await Seconds(wheelHitDuration + wheelCloseDuration);
  SetTrigger(animator, "Close");
  Play(sfxWheelClose);
  co_await Seconds(wheelHitDuration);
}

void WheelFeature1053::OpenWheel() {
  constexpr int64_t kTrialLineBet = 300'000;
  // The id 21 cannot be mistaken for an amount here, since the trial amounts are multiples of
  // 300,000.
  StartRoutine(StartWheel(ToInt(BingoSymbolType::Grand), kTrialLineBet));
}

void WheelFeature1053::Initialize() {
  reelStripFeed->Feed(ReelMode::Regular);
  Reel()->Initialize();
  Reel()->reelStrip.Jump(0);
  for (int index = 0; std::string_view id : START_REEL_STRIP) Reel()->ChangeSymbol(index++, id);
}

// --- amounts

void WheelFeature1053::SetupDirectPayInfo(int64_t lineBet) {
  directPayInfoByCoins_.clear();
  directPayInfoByID_.clear();
  for (int index = 0; int64_t multiple : extraManager->extra.wheelDirectPayResults) {
    std::string id = std::to_string(index++);
    // The id is the place in the list. With a line bet of 1000 and the multiples 5, 10, 5, the ids
    // 0 and 2 both pay 5000; emplace keeps the first entry, so the result 5000 leads to id 0.
    directPayInfoByCoins_.emplace(SafeProduct(lineBet, multiple), id);
    directPayInfoByID_.emplace(id, SafeProduct(lineBet, multiple));
  }
  UpdateDirectPay(*reelGroup);
}

void WheelFeature1053::SetReelstripCoinValue(ReelGroup& reels) const {
  PutAmountsOnStrips(reels, directPayInfoByID_);
}
void WheelFeature1053::SetReelGroupCoinValue(ReelGroup& reels) const {
  PutAmountsOnSymbols(reels, directPayInfoByID_);
}
void WheelFeature1053::UpdateDirectPay(ReelGroup& reels) const {
  SetReelstripCoinValue(reels);
  SetReelGroupCoinValue(reels);
}

// --- the spin

void WheelFeature1053::SetupReelStopInfo(int64_t stopWheelCondition) {
  std::string id;
  if (JackpotGradeOf(stopWheelCondition) >= 0) id = std::to_string(stopWheelCondition);
  // An amount overrules a jackpot: 22 means the Mega unless 22 is itself one of the wheel's
  // amounts.
  if (auto found = directPayInfoByCoins_.find(stopWheelCondition);
      found != directPayInfoByCoins_.end())
    id = found->second;
  // The search would add an empty id to the strip, of which the reel can make no symbol.
  if (id.empty()) LogWarning(Format("[Wheel] No place for the result {0}", stopWheelCondition));
  // Without an id the reel still gets a stop, at index 0.
  int stop = id.empty() ? 0 : reelStripHelper_.FindStopIndexOnReelStrip(Reel()->reelStrip, {id});
  reelStopInfoList_ = {{.stopIndexOnReelStrip = stop}};
}

void WheelFeature1053::SpinStart() {
  Play(sfxSpinStart);
  StartRoutine(Spin());
}

Routine WheelFeature1053::Spin() {
  SetTrigger(animator, "Spin");
  reelGroup->StartSpin({0});
  co_await Seconds(firstSpinStopDelayTime);
  SpinStop();
}

void WheelFeature1053::SpinStop() { reelGroup->StopSpin(reelStopInfoList_); }

void WheelFeature1053::Describe(Description& out) {
  out.HideChildren();
  if (!wheel->IsActive()) return;
  if (reelGroup->IsBusy()) return out.Line("The prize wheel spins");
  const std::string& id = Reel()->GetMainSymbol(0)->id;
  // An id without an amount is taken as a symbol id, so 21 is read out as Grand.
  auto amount = directPayInfoByID_.find(id);
  out.Line(Say("The prize wheel shows {0}",
               amount == directPayInfoByID_.end()
                   ? Say(EnumName(static_cast<BingoSymbolType>(NumberOf(id))))
                   : StringUtils::ToComma(amount->second)));
}

}  // namespace slots::s1053
