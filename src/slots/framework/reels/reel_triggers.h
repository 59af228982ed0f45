#pragma once
// What content binds to the states of reels and to the reel mode.
#include "slots/framework/types.h"

namespace slots {

enum class ReelStateTiming { Start, End };
ENUM_NAMES(ReelStateTiming, Start, End)

// Tells when any reel of a group starts or ends a state.
class ReelStateTrigger : public Component {
  COMPONENT(ReelStateTrigger, Component)
 public:
  Ref<ReelGroup> reelGroup;  // none: the machine's first
  ReelState targetReelState = ReelState::Idle;
  ReelStateTiming targetTiming = ReelStateTiming::Start;
  Event<> onReelStateChanged;

 protected:
  void OnStarted() override;
};

// Tells when the machine's reel mode becomes, or no longer is, one of several.
class ReelModeMatchTrigger : public Component {
  COMPONENT(ReelModeMatchTrigger, Component)
 public:
  enum class EventType { Type1, Type2 };
  struct ReelModeMatchInfo {
    RECORD(ReelModeMatchInfo)
    EventType eventType = EventType::Type1;
    Event<> successEvent, failureEvent;  // Type2
    Event<bool> matchEvent;              // Type1
  };

  // Whether respins are modes of their own.
  bool regularRespinEnable = false, freeRespinEnable = false;
  ReelModeMatchInfo regularMatchInfo, freeMatchInfo, respinRegularMatchInfo, respinFreeMatchInfo,
      linkMatchInfo;

 protected:
  void OnCreated() override;

 private:
  ReelMode GetValidReelMode(ReelMode mode) const;
  void OnChangeReelModeHandler(ReelMode mode);

  ReelMode currentReelMode_ = ReelMode::None;
};
ENUM_NAMES(ReelModeMatchTrigger::EventType, Type1, Type2)

}  // namespace slots
