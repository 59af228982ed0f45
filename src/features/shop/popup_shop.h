#pragma once
#include <cstdint>

namespace Kavrin {
enum class ShopGroupCode : int32_t;
}

namespace client {

class PopupShop {
 public:
  static void Open(Kavrin::ShopGroupCode category);
};

}  // namespace client
