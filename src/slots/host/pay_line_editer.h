#pragma once
#include <vector>

#include "engine/core/component.h"

namespace client {

// For those who lay out machines: shows the points of the paylines below "PayLines" of its object.
class PayLineEditer : public Component {
  COMPONENT(PayLineEditer, Component)
 public:
  bool editModeLock = false;
  std::vector<Ref<SceneObject>> payLinePoint;  // as many as there are paylines

  void LockEditMode();  // shows the points; the next time it hides them

 protected:
  void OnStarted() override;

 private:
  void EditPayLine();
  void SetActiveLine(bool active);
};

}  // namespace client
