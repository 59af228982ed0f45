/*
 * Declares the two displays of a link game, one for the respins left and one for the win. Each
 * describes itself in words built from its own text field, so the description follows what is on
 * screen.
 */
#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/foundation/string_utils.h"

namespace slots::s1052 {

// The respins that a link game has left.
class LinkHUD1052 : public Component, public Describable {
  COMPONENT(LinkHUD1052, Component)
 public:
  static constexpr std::string_view TRIGGER_CLOSE = "Close", TRIGGER_LAST = "Last",
                                    TRIGGER_RETRIGGER = "Retrigger";
  // At the first count the next respin is the last; at the second, opening plays the full-count
  // sound.
  static constexpr int LAST_COUNT = 1, START_COUNT = 3;

  Ref<Text> count;
  Ref<Animator> anim;
  // Shown for every count but 1, so for 0 as well.
  Ref<SceneObject> plurar;
  Ref<SoundPlayer> resetSound, fullCountSound, resetEffectSounds, lastEffectSound;

  int CurrentCount() const { return currentCount_; }
  void SetCurrentCount(int value);
  void OnStart(int startCount);
  void SetCount();  // a respin begins
  void AddCount();
  void PlayResetAddSound();
  void OnClose();
  void OnOpen();
  void PlayLastSound();
  void Describe(Description& out) override;

 private:
  void ShowLast();

  int currentCount_ = 0;
  // True once a gain has played its effect; SetCount clears it for the next respin.
  bool isPlayAddCountSound = false;
};

// Counts the win of a link game while its symbols are paid.
class LinkBottomUI1052 : public Component, public Describable {
  COMPONENT(LinkBottomUI1052, Component)
 public:
  static constexpr std::string_view TRIGGER_COLLECT = "Collect";

  Ref<Text> coinText;
  Ref<Animator> anim;
  float duration = 0;
  Ref<SoundPlayer> openSound, coinSound;
  int kmbMaxLength = 6;

  void Open();
  Routine SetCoins(int64_t coins);
  void Close() { object->SetActive(false); }
  void Describe(Description& out) override;

 protected:
  // kmbMaxLength is read only here, so a later change does not reach the number format.
  void OnCreated() override { kmbOption.kiloStartingPoint = kmbMaxLength; }

 private:
  KMBOption kmbOption;
};

}  // namespace slots::s1052
