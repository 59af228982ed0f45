#pragma once
// The platform's object in the scene: the Android library sends its answers to it, and it does what
// takes time.
#include "platform_sdk/core/mono_singleton.h"
#include "platform_sdk/core/native_callback.h"

namespace vyrex {

class VyrexGameObject : public MonoSingleton<VyrexGameObject> {
  COMPONENT(VyrexGameObject, MonoSingleton<VyrexGameObject>)
 public:
  void SetObject() {}  // for a caller that only wants Instance() to have made the object

  // Renews the web account's token every half hour, as long as the player has such an account.
  void StartVTRefresh();
  int64_t VTRefreshTime = 0;  // when it was last asked for, as Clock::WallMicroseconds; 0: never
  void StopVTRefresh();
  // Asks what became of an order, three times at most, and answers as the Android library would.
  void VPLWebPolling(std::string orderUrl, int callBackNum);

  // --- called by the Android library
  void Callback(std::string json);
  void OnRegisterLocalPush(std::string json);

 protected:
  void OnCreated() override;
  void OnStarted() override;

 private:
  void OnPause(bool paused);
  Routine RefreshVT();
  Routine PollOrder(std::string orderUrl, int callBackNum);
  static Routine SaveTerms(VyrexNativeCallBack answer);

  RoutineHandle refreshVTCoroutine;
  RoutineHandle VPLWebPolling_C;
};

}  // namespace vyrex
