#pragma once
#include "slots/legacy/hub/user_interface.h"

namespace client::legacy {

// What a bonus game tells the machine's interface. In a scene without one, nothing happens.
class CasinoSender : public Component {
  COMPONENT(CasinoSender, Component)
 public:
  Ref<SlotGameUserInterfaceBase> interfaceManager;

  void OnSTOChangeCallback(Ref<SceneObject> target, std::string methodName) const;
  void OnSTOEventStart() const;
  void OnSTOEventEnd() const;
  void OnGameMessage(std::string_view text) const;
  void OnGameScoreMessage(int64_t score) const;

 protected:
  void OnCreated() override { interfaceManager = FindInScene<SlotGameUserInterfaceBase>(); }
};

}  // namespace client::legacy
