/*
 * Declares the popups of the machine, grouped by the framework base they build on. Those that let
 * the machine go on early hold a reference to PopupManager1053, received in Open, and raise its
 * flag in CloseAsync; the others have no such link, and only their closing tells that they are
 * done. Several classes add no code to their base and exist to be types of their own.
 */
#pragma once
#include "slots/machines/1053/types_1053.h"

namespace slots::s1053 {

// Base of the feature popups whose animation says, by CloseAsync, when the machine may go on.
class ReportingPopup1053 : public FeaturePopup {
  COMPONENT(ReportingPopup1053, FeaturePopup)
 public:
  // Only raises the manager's flag and does not close the popup. Open must have run before, since
  // it supplies the manager.
  void CloseAsync();

 protected:
  // Empty until the derived class's Open fills it. A new subclass has to do the same, because this
  // base does not.
  Ref<PopupManager1053> popupManager;
};

class BingoMatchPopup1053 : public ReportingPopup1053 {
  COMPONENT(BingoMatchPopup1053, ReportingPopup1053)
 public:
  std::vector<Ref<SoundPlayer>> sfxPopupSoundArray;  // one of them by chance
  void Open(Ref<PopupManager1053> manager, bool enableAutoClose, bool useVibrate);
};

class SignalNormalFreespinPopup1053 : public ReportingPopup1053 {
  COMPONENT(SignalNormalFreespinPopup1053, ReportingPopup1053)
 public:
  Ref<SoundPlayer> sfxFreespinStartSound, sfxFreespinEndSound;
  void Open(Ref<PopupManager1053> manager, bool isStart, bool enableAutoClose, bool useVibrate);
};

class SignalSpecialFreespinPopup1053 : public ReportingPopup1053 {
  COMPONENT(SignalSpecialFreespinPopup1053, ReportingPopup1053)
 public:
  // The two start sounds are told apart by isMega, while one end sound serves both kinds.
  Ref<SoundPlayer> sfxMegaFreespinStartSound, sfxSuperFreespinStartSound, sfxFreespinEndSound;
  void Open(Ref<PopupManager1053> manager, bool isStart, bool isMega, bool enableAutoClose,
            bool useVibrate);
};

class WheelSpinStartPopup1053 : public ReportingPopup1053 {
  COMPONENT(WheelSpinStartPopup1053, ReportingPopup1053)
 public:
  Ref<Button> button;
  Ref<Animator> animator;

  void Open(Ref<PopupManager1053> manager, bool enableAutoClose, bool useVibrate);
  // Runs on the button's onClick, to which OnCreated ties it.
  void Click();

 protected:
  void OnCreated() override;

 private:
  // Plays the click effect, reports at once, and closes the popup a second later.
  Routine ClickPopup();
};

// Announces symbols that fall on the board. Its animation closes it.
class BingoBoardSignalPopup1053 : public PopupBehaviour {
  COMPONENT(BingoBoardSignalPopup1053, PopupBehaviour)
 public:
  enum class OpenType { Random, Refresh };

  Ref<SoundPlayer> sfxIntro;
  Ref<Animator> animator;

  // Takes no manager, so this popup cannot report early. The type selects the animation trigger;
  // the intro sound is the same for both.
  void Open(OpenType openType);
};

// --- free spins

// The button plays the closing animation, which calls CloseAsync and Close.
class FreespinStartPopup1053 : public FreeSpinPopup {
  COMPONENT(FreespinStartPopup1053, FreeSpinPopup)
 public:
  Ref<Animator> animator;

  void Open(Ref<PopupManager1053> manager, int count, bool enableAutoClose, bool useVibrate,
            bool muteBgm);
  // Neither reports nor closes by itself, so a closing animation without those two calls would
  // leave the popup open.
  void ButtonClick() { SetTrigger(animator, "Close"); }
  void CloseAsync();

 private:
  // Empty until Open; CloseAsync uses it without a check.
  Ref<PopupManager1053> popupManager_;
};
class FreespinNormalPopup1053 : public FreespinStartPopup1053 {
  COMPONENT(FreespinNormalPopup1053, FreespinStartPopup1053)
};
class FreespinMegaPopup1053 : public FreespinStartPopup1053 {
  COMPONENT(FreespinMegaPopup1053, FreespinStartPopup1053)
};
class FreespinSuperPopup1053 : public FreespinStartPopup1053 {
  COMPONENT(FreespinSuperPopup1053, FreespinStartPopup1053)
};

// Not a FreespinStartPopup1053: it has no manager and no CloseAsync, so it never raises
// isPopupClose.
class FreespinExtraPopup1053 : public FreeSpinPopup {
  COMPONENT(FreespinExtraPopup1053, FreeSpinPopup)
 public:
  void Open(int count, bool enableAutoClose, bool useVibrate, bool muteBgm) {
    Initialize(count, enableAutoClose, useVibrate, muteBgm);
  }
};

// The values index the lists of FreespinResultPopup1053, from Normal at 0 to Extra at 3. A value
// put in between shifts those after it, and the lists must then follow.
enum class FreespinPopupType { Normal, Mega, Super, Extra };

class FreespinResultPopup1053 : public ResultWinPopup {
  COMPONENT(FreespinResultPopup1053, ResultWinPopup)
 public:
  Objects bgArray, wordsArray;  // these three by FreespinPopupType
  std::vector<Ref<SoundPlayer>> popupSoundArray;

  void Open(FreespinPopupType type, int64_t won, bool enableAutoClose,
            std::function<void()> shareAction);
};

// --- jackpots

class GradeJackpotPopup1053 : public JackpotPopup {
  COMPONENT(GradeJackpotPopup1053, JackpotPopup)
 public:
  // Shared by the five grades below, which differ only in their type.
  void Open(int64_t coins, bool enableAutoClose, bool vibrate, std::optional<WinSoundInfo> sound) {
    Initialize(coins, enableAutoClose, {}, vibrate, std::move(sound));
  }
};
class JackpotGrandPopup1053 : public GradeJackpotPopup1053 {
  COMPONENT(JackpotGrandPopup1053, GradeJackpotPopup1053)
};
class JackpotMegaPopup1053 : public GradeJackpotPopup1053 {
  COMPONENT(JackpotMegaPopup1053, GradeJackpotPopup1053)
};
class JackpotMajorPopup1053 : public GradeJackpotPopup1053 {
  COMPONENT(JackpotMajorPopup1053, GradeJackpotPopup1053)
};
class JackpotMinorPopup1053 : public GradeJackpotPopup1053 {
  COMPONENT(JackpotMinorPopup1053, GradeJackpotPopup1053)
};
class JackpotMiniPopup1053 : public GradeJackpotPopup1053 {
  COMPONENT(JackpotMiniPopup1053, GradeJackpotPopup1053)
};

}  // namespace slots::s1053
