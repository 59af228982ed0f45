#pragma once
// Jackpots that count up by themselves and then close.
#include "slots/framework/foundation/sound/sound_player.h"
#include "slots/framework/ui/popups/popup_behaviour.h"

namespace slots {

// Its animation says when the count begins.
class CountingJackpotPopup : public PopupBehaviour {
  COMPONENT(CountingJackpotPopup, PopupBehaviour)
 public:
  Ref<Text> jackpotCoin;
  float autoCloseDuration = 0, closeTime = 0.5f;  // closeTime: how long it stays after Close

  void SetCoinCounting();  // event
  void Close() override;

 protected:
  void Begin(int64_t coin, float countingDuration);

  int64_t winCoin = 0;
  float winCoinDuration = 0;
  bool isClosed = false;
};

// Each grade has its own looks, sound and times.
class GradedJackpotPopup : public PopupBehaviour {
  COMPONENT(GradedJackpotPopup, PopupBehaviour)
 public:
  struct Info {
    RECORD(Info)
    float coinDuration = 2, closeTime = 4;
    Ref<SceneObject> target, frame;
    Ref<SoundPlayer> sfx;
  };

  Ref<Text> jackpotCoinText;
  std::vector<Info> infoList;  // by grade; any other has the default times and no objects

  void Open(int grade, int64_t coins);
};

}  // namespace slots
