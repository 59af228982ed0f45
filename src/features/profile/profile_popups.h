#pragma once
// What other screens open of the profile. Not built yet.

namespace client {

class PopupProfile {
 public:
  enum class CategoryType : int { None = -1, Basic, Currency, Record, Ranking, Frame };
  static void Open(CategoryType category);
};
class PopupMoreDetails {
 public:
  static void Open();
};

}  // namespace client
