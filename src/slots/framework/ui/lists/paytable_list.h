#pragma once
#include "slots/framework/types.h"

namespace slots {

class GameObjectVisibleToggle;
class ListView;

// The pages of a pay table, with a marker for each that leads to it.
class PaytableList : public Component {
  COMPONENT(PaytableList, Component)
 public:
  Ref<ListView> listView;
  Ref<SceneObject> pageIndicatorRoot;
  Ref<GameObjectVisibleToggle> pageIndicatorReference;  // what markers are copies of
  float pageMoveTime = 0.6f;
  Ref<Text> titleText;

  void Add(std::string title, Ref<SceneObject> page);
  void GoTo(int index, bool animation);

 protected:
  void OnCreated() override;

 private:
  void OnTargetIndexChanged(int index);

  struct PageInfo {
    std::string title;
    Ref<GameObjectVisibleToggle> indicator;
  };
  std::vector<PageInfo> infoList_;
};

}  // namespace slots
