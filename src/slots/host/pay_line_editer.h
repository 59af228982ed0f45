#pragma once

namespace client {

struct PayLineEvent {
  int lineIndex = 0;
  std::vector<int> lineScores;
};

// Marks a layout whose paylines are exported as an asset. It does nothing at run time.
class CreateAssetForPayLine : public Component {
  COMPONENT(CreateAssetForPayLine, Component)
};

// A designer's tool: shows the guide points of the paylines below its child "PayLines".
class PayLineEditer : public Component {
  COMPONENT(PayLineEditer, Component)
 public:
  bool editModeLock = false;
  std::vector<Ref<SceneObject>> payLinePoint;  // as many as there are paylines

  void LockEditMode();  // shows the points; the next time it hides them
  void EditPayLine();
  void FindPayLinePoint(size_t index);
  void SetActiveLine(bool active);

 protected:
  void OnStarted() override;
};

}  // namespace client
