#pragma once

#include "features/profile/tabbed_popup.h"

namespace client {

// The player's own profile. Each tab asks the lobby server anew whenever it is shown.
class PopupProfile : public TabbedPopup {
  COMPONENT(PopupProfile, TabbedPopup)
 public:
  static constexpr char PopupName[] = "PopupProfile";
  enum class CategoryType : int { None = -1, Basic, Currency, Record, Ranking, Frame, CardDeck };

  static void Open(CategoryType categoryType);
  void SetCatetoryType(CategoryType type) { AskForTab(static_cast<int>(type)); }
};

}  // namespace client
