// The result side of a machine, which is not built yet: a win is paid without being shown, and
// features are passed over. Whoever builds one takes its lines from here.
#include "engine/format.h"
#include "slots/framework/machine/slot_machine.h"

namespace slots {

using S = SlotMachineState;

// --- wins
bool SlotMachine::IsJackpot(const SpinResult& spinResult, int enabledGrade) {
  return spinResult.IsJackpot() && jackpotWinType == JackpotWinType::Normal &&
         spinResult.JackpotGrade <= enabledGrade;
}
Routine SlotMachine::HitState() {
  NextState(S::HIT_WIN);
  co_return;
}
Routine SlotMachine::HitNormalState() {
  const SpinResult& result = Info->SpinResult;
  co_await HitNormal(result.WinGrade, result.WinCoinsHit,
                     Info->TotalWinCoins - result.WinCoinsFeature, true);
  NextState(GetStateBeforeEnd());
}
Routine SlotMachine::HitNormal(WinGrade winGrade, int64_t winCoins, int64_t totalWinCoins,
                               bool dispatchWinCoins, bool) {
  if (!dispatchWinCoins) co_return;
  DispatchWinCoins(winCoins, 0, winGrade, true);
  DispatchTotalWinCoins(totalWinCoins, 0);
}
Routine SlotMachine::HitBigwinState() { return HitNormalState(); }
Routine SlotMachine::HitBigwin(WinGrade grade, int64_t coins, int64_t total, bool tell, bool hit) {
  return HitNormal(grade, coins, total, tell, hit);
}
Routine SlotMachine::HitJackpotState() { return HitNormalState(); }
Routine SlotMachine::HitJackpot(int, int64_t coins, int64_t total, bool tell, bool hit) {
  return HitNormal(Info->SpinResult.WinGrade, coins, total, tell, hit);
}
Routine SlotMachine::WaitForBigwinSignalEffect() { co_return; }

// --- winning lines
void SlotMachine::StopRepeatWinningLines(bool) {}
bool SlotMachine::IsRepeatWinningLinesOn() { return false; }
bool SlotMachine::ValidRepeatWinningLines() { return false; }
Routine SlotMachine::RepeatWinningLines(int, const SpinResult&, WinningLinesRepeatType,
                                        PaylineIgnoreType) {
  co_return;
}
float SlotMachine::HitSymbolInRepeatWinningLinesForJackpot(int, const SpinResult::WinInfo&,
                                                           PaylineIgnoreType, float, int) {
  return 0;
}
Routine SlotMachine::HitSymbolInRepeatWinningLinesForSingle(int, const SpinResult::WinInfo&,
                                                            PaylineIgnoreType, bool, float, int) {
  co_return;
}
Routine SlotMachine::HitSymbolInRepeatWinningLinesForAll(int, const SpinResult&, PaylineIgnoreType,
                                                         float, int) {
  co_return;
}
Routine SlotMachine::HitSymbosAllBeforeRepeatWinningLines(const SpinResult&, float, int) {
  co_return;
}
Routine SlotMachine::HitSymbols(float) { co_return; }

const Class& Paylines::StaticClass() {
  static const Class made{
      .name = "Paylines", .fullName = "slots::Paylines", .base = &Component::StaticClass()};
  return made;
}
void Paylines::SetPaylinesData(bool, const std::vector<std::vector<int>>&) {}
void PaylinesHelper::Clear() {}

const Class& WinSoundPlayer::StaticClass() {
  static const Class made{.name = "WinSoundPlayer",
                          .fullName = "slots::WinSoundPlayer",
                          .base = &Component::StaticClass()};
  return made;
}

// --- where the result leads; this is complete
std::string SlotMachine::GetStateBeforeEnd() {
  return GetStateBeforeEnd({.isExtraSpin = Info->IsExtraSpin,
                            .isFreespinStart = Info->IsFreespinStart,
                            .isFreespinEnd = Info->IsFreespinEnd,
                            .isRespin = Info->IsRespin,
                            .isRespinStart = Info->IsRespinStart,
                            .isRespinEnd = Info->IsRespinEnd,
                            .isFreeChoiceStart = Info->IsFreeChoiceStart,
                            .isLinkRespin = Info->IsLinkRespin,
                            .isLinkRespinStart = Info->IsLinkRespinStart,
                            .isLinkRespinEnd = Info->IsLinkRespinEnd});
}
std::string SlotMachine::GetStateBeforeEnd(const StateBeforeEndFlags& flags) {
  LogDebug(
      Format("GetStateBeforeEnd Start : isExtraSpin : {0} , isFreespinStart : {1} , "
             "isFreespinEnd : {2} , isRespin : {3} , isRespinStart : {4} , isRespinEnd : {5} , "
             "isFreeChoiceStart : {6} , isLinkRespin : {7} , isLinkRespinStart : {8} , "
             "isLinkRespinEnd : {9}",
             flags.isExtraSpin, flags.isFreespinStart, flags.isFreespinEnd, flags.isRespin,
             flags.isRespinStart, flags.isRespinEnd, flags.isFreeChoiceStart, flags.isLinkRespin,
             flags.isLinkRespinStart, flags.isLinkRespinEnd));
  std::string_view next = S::RESULT_END;
  if (flags.isRespinStart)
    next = S::RESPIN_START;
  else if (flags.isRespinEnd)
    next = S::RESPIN_END;
  else if (flags.isLinkRespinStart)
    next = S::LINK_RESPIN_SCATTER;
  else if (flags.isLinkRespinEnd)
    next = S::LINK_RESPIN_END;
  else if (flags.isExtraSpin || flags.isFreespinStart || flags.isFreeChoiceStart)
    next = S::SCATTER;
  else if (flags.isFreespinEnd && !flags.isRespin && !flags.isLinkRespin)
    next = S::FREESPIN_END;
  LogDebug(Format("GetStateBeforeEnd End : {0}", next));
  return std::string(next);
}

// --- features
namespace {
Routine PassOver(SlotMachine& machine) {
  LogWarning(machine.CurrentState + " is not built yet");
  machine.NextState(S::RESULT_END);
  co_return;
}
}  // namespace
Routine SlotMachine::RespinStartState() { return PassOver(*this); }
Routine SlotMachine::RespinEndState() { return PassOver(*this); }
Routine SlotMachine::ScatterState() { return PassOver(*this); }
Routine SlotMachine::FreespinStartState() { return PassOver(*this); }
Routine SlotMachine::FreespinEndState() { return PassOver(*this); }
Routine SlotMachine::ChoiceStartState() { return PassOver(*this); }
Routine SlotMachine::ChoiceEndState() { return PassOver(*this); }
Routine SlotMachine::ExtraspinState() { return PassOver(*this); }
Routine SlotMachine::LinkRespinScatterState() { return PassOver(*this); }
Routine SlotMachine::LinkRespinStartState() { return PassOver(*this); }
Routine SlotMachine::LinkRespinEndState() { return PassOver(*this); }
Routine SlotMachine::TotalFreespinBigWin() { co_return; }
void SlotMachine::HitScatterSymbols() {}
void SlotMachine::HitLinkSymbols() {}
void SlotMachine::BeforeOpeningResult() {}
Routine SlotMachine::OpenJackpotPopup(int, int64_t) { co_return; }
Routine SlotMachine::OpenFreespinPopup() { co_return; }
Routine SlotMachine::OpenResultWinPopup() { co_return; }
Routine SlotMachine::OpenResultLosePopup() { co_return; }
Routine SlotMachine::OpenChoicePopup() { co_return; }
Routine SlotMachine::OpenExtraSpinPopup() { co_return; }

}  // namespace slots
