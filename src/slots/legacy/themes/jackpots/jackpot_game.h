#pragma once
#include "engine/content/audio.h"

namespace client::legacy {

// A short game in which a machine of the newer flow reveals its jackpot. The flow waits until the
// game moves it on, which this base never does.
class SlotMachineJackpotGameManager : public Component {
  COMPONENT(SlotMachineJackpotGameManager, Component)
 public:
  virtual void OnStartMainBgm();
  virtual void OnStopMainBgm();
  virtual void OnStartJacktopBGM();
  virtual void OnStopJacktopBGM();

  // --- for the clips of its covers
  virtual void OnJackpotStartCoverIn() {}
  virtual void OnJackpotStartCoverOut() {}
  virtual void OnJackpotEndCoverIn() {}
  virtual void OnJackpotEndCoverOut() {}

  // --- for the flow
  virtual void OnGameStart() { OnGameInit(); }
  virtual void OnGameInit() {}
  virtual void OnGameEnd() {}
  virtual Routine OnGameResult() { co_return; }
  virtual Routine OnGameRestore() { co_return; }

 protected:
  void OnStarted() override { JackpotGameBgm = GetComponent<AudioSource>(); }

 private:
  Ref<AudioSource> JackpotGameBgm;
};

}  // namespace client::legacy
