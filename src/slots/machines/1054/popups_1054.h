/*
 * Declares the jackpot and super free spin popups and the manager that opens them. Callers await
 * the manager's routines; the popups' own Open methods are run from there as initializers.
 */
#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/ui/popups/feature_popups.h"
#include "slots/framework/ui/popups/popup_system.h"
#include "slots/machines/1054/types_1054.h"

namespace slots::s1054 {

class JackpotPopup1054 : public JackpotPopup, public Describable {
  COMPONENT(JackpotPopup1054, JackpotPopup)
 public:
  Ref<Animator> animator;
  std::vector<Ref<SoundPlayer>> sfxIntroArray;  // by grade
  Ref<SceneObject> multipleObject;
  std::vector<Ref<SceneObject>> multipleNumArray;  // by multiplier

  // Takes the place of Initialize as the entry point: it sets grade and multiplier, then calls
  // Initialize itself.
  void Open(int jackpotGrade, int64_t coins, int multipleValue, bool enableAutoClose, bool vibrate,
            std::optional<WinSoundInfo> soundInfo);
  void Close() override;
  void Describe(Description& out) override;

 private:
  // Shows or hides the multiplier; does nothing when it is 0 or 1.
  void ShowMultiple(bool on);

  // Kept after Open for the use of Close and Describe. A multiple of 0 or 1 means none.
  int grade_ = 0, multiple = 0;
};

class SuperFreeSpinPopup1054 : public FreeSpinPopup {
  COMPONENT(SuperFreeSpinPopup1054, FreeSpinPopup)
 public:
  std::vector<Ref<SoundPlayer>> sfxIntroArray;

  void Open(int count, bool enableAutoClose, bool useVibrate, bool muteBgm);
};

// Each routine ends when its popup has closed.
class PopupManager1054 : public Component, public ISlotMachineListener {
  COMPONENT(PopupManager1054, Component)
 public:
  static constexpr std::string_view POPUP_FREESPIN = "FreespinPopup1054",
                                    POPUP_FREESPIN_RESULT = "FreespinResultPopup1054",
                                    POPUP_JACKPOT = "JackpotPopup1054";
  // Despite its name, this popup announces the super free spins; their result has the ordinary
  // popup.
  static constexpr std::string_view POPUP_SUPER_FREESPIN_RESULT = "SuperFreeSpinPopup1054";

  Ref<SlotMachine1054> slotMachine;

  Routine OpenFreespinPopup(int count);
  Routine OpenSuperFreespinPopup(int count);
  Routine OpenFreespinResultPopup(int64_t coins);
  Routine OpenJackpotPopup(int jackpotGrade, int64_t coins, int multiple);
  // Has to run before the Open routines, which ask for the popups by name.
  void SetupPopups();

  void OnSlotMachineAwake() override { SetupPopups(); }

 private:
  template <class T>
  PopupObject<T> Open(std::string_view name);
};

}  // namespace slots::s1054
