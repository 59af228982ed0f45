#pragma once

namespace client {

// A row of a table's game history.
class ItemGameHistory : public Component {
  COMPONENT(ItemGameHistory, Component)
 public:
  Ref<Text> txtLeft, txtRight;
  Ref<Image> imgLine;
};

}  // namespace client
