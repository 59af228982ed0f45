#pragma once
#include "engine/component.h"

namespace client {

// Goods, offers and lottery displays of the shop. Not built yet.
class ShopDatas : public Component {
  COMPONENT(ShopDatas, Component)
};

}  // namespace client
