#pragma once
#include "app/base/singleton.h"

namespace client::legacy {

// Made at its first use where no scene holds one.
template <class T>
using CasinoSingleton = MonoSingleton<T>;

// Tells the loading screen and the host how the loading of a machine goes.
class CasinoController : public CasinoSingleton<CasinoController> {
  COMPONENT(CasinoController, CasinoSingleton<CasinoController>)
 public:
  Event<> onGameLoadingStart;
  Event<float> onGameLoadingProgress;
  Event<> onGameLoadingComplete;

  void OnGameLoadingStart() { onGameLoadingStart.Raise(); }
  void OnGameLoadingProgress(float progress) { onGameLoadingProgress.Raise(progress); }
  void OnGameLoadingComplete() { onGameLoadingComplete.Raise(); }
};

}  // namespace client::legacy
