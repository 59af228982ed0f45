#pragma once
// How a scene takes touches.
#include "engine/ui/event_system.h"

namespace client {

// Drags on its object begin with the first movement.
class IgnoreDragThreshold : public Component, public PotentialDragHandler {
  COMPONENT(IgnoreDragThreshold, Component)
 public:
  void OnInitializePotentialDrag(PointerEvent& event) override { event.useDragThreshold = false; }
};

// Gives the event system of its object the input of the device.
class UGUIEventSystem : public Component {
  COMPONENT(UGUIEventSystem, Component)
 protected:
  void OnCreated() override;
};

// The same drag threshold on all screens.
class EventSystemDragController : public Component {
  COMPONENT(EventSystemDragController, Component)
 public:
  float dragThresholdCM = 0.5f;

 protected:
  void OnCreated() override;
};

}  // namespace client
