#pragma once
// Types that the developers' test scenes refer to. They have no behaviour.

namespace client {

// A record with a field of each kind, for trying out serialization.
struct TestClass {
  RECORD(TestClass)
  std::string myString;
  Ref<SceneObject> go;
  std::string go_id;
  Vec3 somePosition;
  Color color;
  std::vector<int> myArray{2, 43, 12};
};

class TestCompression : public Component {
  COMPONENT(TestCompression, Component)
};

}  // namespace client
