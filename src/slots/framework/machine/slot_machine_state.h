/*
 * Gives the states of a machine one shared spelling, so that code can pass a constant to NextState
 * instead of a literal. The hit states' strings equal the names of the SlotMachine routines that
 * run them, such as HitBigwinState. There is no logic here: each routine picks its own successor.
 */
#pragma once

namespace slots {

// The names of the states that every machine has. Machines add their own.
struct SlotMachineState {
  static constexpr std::string_view ENTER = "EnterState";
  static constexpr std::string_view IDLE = "IdleState";
  static constexpr std::string_view SPIN_START = "SpinStartState";
  static constexpr std::string_view SPIN_UPDATE = "SpinUpdateState";
  static constexpr std::string_view SPIN_PRESTOP = "SpinPreStopState";
  static constexpr std::string_view SPIN_STOP = "SpinStopState";
  static constexpr std::string_view SPIN_END = "SpinEndState";
  static constexpr std::string_view RESULT_START = "ResultStartState";
  // A junction that shows nothing itself: after a delay it goes on to exactly one of the three
  // states below.
  static constexpr std::string_view HIT = "HitState";
  // The string says Normal where the constant says WIN, so a search for one does not find the
  // other.
  static constexpr std::string_view HIT_WIN = "HitNormalState";
  static constexpr std::string_view HIT_BIGWIN = "HitBigwinState";
  static constexpr std::string_view HIT_JACKPOT = "HitJackpotState";
  static constexpr std::string_view SCATTER = "ScatterState";
  static constexpr std::string_view RESPIN_START = "RespinStartState";
  static constexpr std::string_view RESPIN_END = "RespinEndState";
  static constexpr std::string_view FREESPIN_START = "FreespinStartState";
  static constexpr std::string_view FREESPIN_END = "FreespinEndState";
  static constexpr std::string_view CHOICE_START = "ChoiceStartState";
  static constexpr std::string_view CHOICE_END = "ChoiceEndState";
  static constexpr std::string_view EXTRA_SPIN = "ExtraspinState";
  static constexpr std::string_view RESULT_END = "ResultEndState";
  static constexpr std::string_view LINK_RESPIN_SCATTER = "LinkRespinScatterState";
  static constexpr std::string_view LINK_RESPIN_START = "LinkRespinStartState";
  static constexpr std::string_view LINK_RESPIN_END = "LinkRespinEndState";
  static constexpr std::string_view KENO_PICK = "KenoPickState";  // of keno machines
  static constexpr std::string_view BUY_FEATURE = "BuyFeatureState";
};

}  // namespace slots
