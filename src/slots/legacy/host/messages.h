#pragma once
// Receivers that pass on what a design's animations and bonus games say by name.
#include "app/base/singleton.h"

namespace client::legacy {

class SlotGameController;
class SlotGameFiveOfKinds;

class SlotGameSendMessageGate : public MonoSingleton<SlotGameSendMessageGate> {
  COMPONENT(SlotGameSendMessageGate, MonoSingleton<SlotGameSendMessageGate>)
 public:
  Ref<SlotGameFiveOfKinds> slotGameFiveOfKinds;
  void OnEndFiveOfKinds();
};

// Sits beside the hub, on the object that bonus games use as their sender.
class SlotGameControllerMessage : public Component {
  COMPONENT(SlotGameControllerMessage, Component)
 public:
  Ref<SlotGameController> gameController;

  void OnBonusGameSelected(int id);
  void OnBonusGameTotalScore(int64_t total);
  void OnFreeResultBonusGameEnd();
  void OnBonusAutoPlay();
  void OnBonusGameAddScore(int total);
  void OnStopScoring();

 protected:
  void OnStarted() override;
};

}  // namespace client::legacy
