#pragma once
// What goes with the count-up of a win: the effect of its grade, the jingle and the coins, and the
// spin button's look.
#include "engine/content/audio.h"
#include "slots/legacy/hub/money.h"
#include "slots/legacy/hub/money_text.h"

namespace client::legacy {

class SlotGameButtonState;
class SlotMachineGameButtonState;
class SlotMachineWinScoreEffect;
class WinScoreEffect;

// What both generations do alike.
class SlotGameMoneyCommon : public SlotGameMoneyExtension {
  EXTENSION(SlotGameMoneyCommon, SlotGameMoneyExtension)
 public:
  std::map<std::string, Ref<AudioSource>, std::less<>> scoringSound;  // by name

  void WinScore(int64_t) override {}
  // Takes over their clips, by the names of their objects.
  void SetSound(const std::vector<Ref<AudioSource>>& audioSources);
  void OnShowScore(int64_t score) { StartRoutine(ShowScore(score, {}, {})); }
  void OnSkipScore() { moneyController->SkipShowScore = true; }

 protected:
  virtual bool IsLoop(std::string_view name) const { return name == "CoinLoop"; }
  virtual Routine PlaySoundCoroutine();
  void StartSounds();
  void StopSounds();
  // Silences the music, up to the end of the count-up unless it is to go on without a jingle.
  Routine PlaySoundCongratulation(bool musicWithoutJingle);
  Routine PlayCoins();
  Ref<AudioSource> Play(std::string_view name);  // none where the design lacks it
  static bool AreLinesStillShown();

 private:
  RoutineHandle sounds_;
};

class SlotMachineGameMoneyStandard : public SlotGameMoneyCommon {
  EXTENSION(SlotMachineGameMoneyStandard, SlotGameMoneyCommon)
 public:
  Ref<SlotMachineGameButtonState> slotGameButtonState;
  Ref<SlotMachineWinScoreEffect> slotMachineWinScoreEffect;

  Routine PlaySound(int64_t score) override;
  Routine StopSound() override;

 protected:
  void OnCreated() override;
  bool IsLoop(std::string_view name) const override;
  Routine PlaySoundCoroutine() override;
};

// The variant of the older machines.
class SlotGameMoneyStandard : public SlotGameMoneyCommon {
  EXTENSION(SlotGameMoneyStandard, SlotGameMoneyCommon)
 public:
  Ref<SlotGameButtonState> slotGameButtonState;
  Ref<WinScoreEffect> winScoreEffect;

  Routine PlaySound(int64_t score) override;
  Routine StopSound() override;

 protected:
  void OnCreated() override;
};

// The money texts of the newer machines.
class SlotMachineGameMoneyTextUUI : public SlotGameMoneyTextUUI2 {
  COMPONENT(SlotMachineGameMoneyTextUUI, SlotGameMoneyTextUUI2)
};

}  // namespace client::legacy
