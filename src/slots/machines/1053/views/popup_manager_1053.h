/*
 * Declares the single place from which the machine's popups are opened, by name and with their
 * arguments. Several of the popups get a reference to this manager in their own Open and answer
 * through isPopupClose, so one flag carries the report of whichever popup is open. Initialize must
 * hand over the machine first, since machine_ is empty until then.
 */
#pragma once
#include "slots/machines/1053/views/popups_1053.h"

namespace slots::s1053 {

// Keeps the machine's popups ready, and opens them. Each routine ends when its popup is done.
class PopupManager1053 : public Component, public ISlotMachineListener {
  COMPONENT(PopupManager1053, Component)
 public:
  using Name = std::string_view;
  static constexpr Name POPUP_BINGO_MATCH = "BingoMatchPopup1053",
                        POPUP_BINGOBOARD_SIGNAL = "BingoBoardSignalPopup1053",
                        POPUP_MINIGAME_RED = "MiniGameRedPopup1053",
                        POPUP_MINIGAME_PURPLE = "MiniGamePurplePopup1053",
                        POPUP_MINIGAME_BLUE = "MiniGameBluePopup1053",
                        POPUP_MINIGAME_GREEN = "MiniGameGreenPopup1053",
                        POPUP_GRAND_JACKPOT = "JackpotGrandPopup1053",
                        POPUP_MEGA_JACKPOT = "JackpotMegaPopup1053",
                        POPUP_MAJOR_JACKPOT = "JackpotMajorPopup1053",
                        POPUP_MINOR_JACKPOT = "JackpotMinorPopup1053",
                        POPUP_MINI_JACKPOT = "JackpotMiniPopup1053",
                        POPUP_FREESPIN_NORMAL = "FreespinNormalPopup1053",
                        POPUP_FREESPIN_MEGA = "FreespinMegaPopup1053",
                        POPUP_FREESPIN_SUPER = "FreespinSuperPopup1053",
                        POPUP_FREESPIN_EXTRA = "FreespinExtraPopup1053",
                        POPUP_FREESPIN_RESULT = "FreespinResultPopup1053",
                        POPUP_FREESPIN_EXTRA_RESULT = "FreespinExtraResultPopup1053",
                        POPUP_SIGNAL_NORMAL_FREE = "SignalNormalFreespinPopup1053",
                        POPUP_SIGNAL_SPECIAL_FREE = "SignalSpecialFreespinPopup1053",
                        POPUP_WHEEL_SPIN_START = "WheelSpinStartPopup1053";
  static constexpr Name LAYER_DEFAULT = SlotMachine::DEFAULT_LAYER;
  // Position is the only link between an index and a colour: 0 is red, 1 purple, 2 blue, 3 green.
  // Reordering the list changes what an index picks.
  static constexpr std::array miniGamePopupNameArr{POPUP_MINIGAME_RED, POPUP_MINIGAME_PURPLE,
                                                   POPUP_MINIGAME_BLUE, POPUP_MINIGAME_GREEN};
  // Runs from grand at index 0 to mini at index 4, and the same care with the order applies.
  static constexpr std::array jackpotPopupNameArr{POPUP_GRAND_JACKPOT, POPUP_MEGA_JACKPOT,
                                                  POPUP_MAJOR_JACKPOT, POPUP_MINOR_JACKPOT,
                                                  POPUP_MINI_JACKPOT};

  // One flag serves all popups, so two reporting popups open at once could not be told apart by
  // it.
  bool isPopupClose = false;  // set by a popup that lets the machine go on before it has closed

  // The bundles and the settings for popups are the machine's.
  void Initialize(Ref<SlotMachine1053> machine) { machine_ = machine; }
  void OnSlotMachineStart() override;

  Routine OpenBingoMatchPopup();
  Routine OpenBingoBoardSignalPopup(BingoBoardSignalPopup1053::OpenType openType);
  // Gives nothing to wait on, unlike the routines around it, so a caller cannot learn from it when
  // the popup is done.
  void OpenMiniGameStartPopup(int miniGameType);
  Routine OpenJackpotPopup(int jackpotGrade, int64_t coins);
  Routine OpenWheelSpinStartPopup();
  Routine OpenBigwinPopup(int64_t winCoins, std::string popupName,
                          std::optional<WinSoundInfo> winSoundInfo);

  // These three differ only in the name, because their classes share the Open of
  // FreespinStartPopup1053.
  Routine OpenFreespinNormalPopup(int count) { return OpenStart(POPUP_FREESPIN_NORMAL, count); }
  Routine OpenFreespinMegaPopup(int count) { return OpenStart(POPUP_FREESPIN_MEGA, count); }
  Routine OpenFreespinSuperPopup(int count) { return OpenStart(POPUP_FREESPIN_SUPER, count); }
  // Stands apart from OpenStart because FreespinExtraPopup1053 has another base, and its Open
  // takes no manager.
  Routine OpenFreespinExtraPopup(int count);
  Routine OpenSignalNormalFreespinPopup(bool isStart);
  Routine OpenSignalSpecialFreespinPopup(bool isStart, bool isMega);
  Routine OpenFreespinResultPopup(FreespinPopupType type, int64_t coins);

  void TestOpenSignalRandom();
  void TestOpenSignalRefresh();

 private:
  // A template because the Open of each popup class has its own parameters, such as an OpenType or
  // an amount of coins.
  template <class T, class... Arguments>
  PopupObject<T> Open(Name name, Arguments... arguments);
  template <class T>
  Routine WaitForReport(PopupObject<T> popup);
  Routine OpenStart(Name name, int count);

  Ref<SlotMachine1053> machine_;
};

}  // namespace slots::s1053
