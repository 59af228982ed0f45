#pragma once
// A canvas of the screen's size, one unit a pixel, and things on it.
#include "engine/core/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/input.h"
#include "test_app.h"

namespace engine {

class UITest : public testing::Test {
 protected:
  TestApp app;
  Ref<SceneObject> canvas = SceneObject::Create("Canvas");
  void SetUp() override { canvas->AddComponent<Canvas>(); }

  // Placed from its parent's lower left corner.
  Ref<SceneObject> MakeObject(std::string name, Rect place, Ref<SceneObject> parent = {}) {
    Ref<SceneObject> made = SceneObject::Create(std::move(name), parent ? parent : canvas);
    made->SetAnchors({0, 0}, {0, 0});
    made->SetPivot({0, 0});
    made->SetAnchoredPosition({place.x, place.y});
    made->SetSizeDelta(place.Size());
    return made;
  }
  template <class T>
  Ref<T> Make(std::string name, Rect place, Ref<SceneObject> parent = {}) {
    return MakeObject(std::move(name), place, parent)->template AddComponent<T>();
  }

  // A finger goes down, moves in steps of a frame, and leaves.
  void Drag(Vec2 from, Vec2 to, int frames = 10) {
    Input& input = Input::Current();
    input.TouchDown(from);
    app.Step();
    for (int i = 1; i <= frames; ++i) {
      input.TouchMove(Lerp(from, to, static_cast<float>(i) / static_cast<float>(frames)));
      app.Step();
    }
    input.TouchUp(to);
    app.Step();
  }
};

}  // namespace engine
