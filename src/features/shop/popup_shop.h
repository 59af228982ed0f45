#pragma once
#include "app/popups/popup_base.h"

namespace Kavrin {
enum class ShopGroupCode : int32_t;
}

namespace client {

// Not built yet.
class PopupShop : public PopupBase {
 public:
  static constexpr char PopupName[] = "PopupShop";
  static void Open(Kavrin::ShopGroupCode category);
  void SetCatetoryType(Kavrin::ShopGroupCode category);
};

}  // namespace client
