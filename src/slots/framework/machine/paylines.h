#pragma once
#include "slots/framework/machine/paylines_data.h"
#include "slots/framework/machine/spin_result.h"

namespace slots {

// Draws winning lines over the reels, in one of several styles.
class Paylines : public Component, public IPaylinesDataSetter {
  COMPONENT(Paylines, Component)
 public:
  enum class PaylinesType { Line, Object, Railway, ObjectArray };
  enum class DirectionType { Both, LeftToRight, RightToLeft };
  enum class DrawOrder { Default, Position };

  PaylinesType paylinesType = PaylinesType::Line;
  DirectionType directionType = DirectionType::Both;  // which wins it shows
  Ref<ReelGroup> reelGroup;                           // none: the machine's first

  void SetPaylinesData(bool allWays, const std::vector<std::vector<int>>& paylineDatas) override;
  void Draw(int paylineIndex, int hitLength, bool reversed, bool clearFirst);
  void Clear();
  void SetDrawOrder(DrawOrder order, bool force = false);
  DrawOrder GetDrawOrder() const { return drawOrder; }

 private:
  DrawOrder drawOrder = DrawOrder::Default;
};
ENUM_NAMES(Paylines::PaylinesType, Line, Object, Railway, ObjectArray)
ENUM_NAMES(Paylines::DirectionType, Both, LeftToRight, RightToLeft)
ENUM_NAMES(Paylines::DrawOrder, Default, Position)

// All line displays of one grid.
class PaylinesHelper {
 public:
  explicit PaylinesHelper(std::vector<Ref<Paylines>> paylinesList)
      : paylinesList(std::move(paylinesList)) {}

  std::vector<Ref<Paylines>> paylinesList;
  Event<const SpinResult::WinInfo&> OnPaylineDrawEvent;
  Event<> OnPaylineDrawAllEvent;

  void Clear();
  void Draw(const SpinResult::WinInfo& winInfo, PaylineIgnoreType ignore, bool clearFirst = true);
  void DrawAll(const SpinResult& spinResult, PaylineIgnoreType ignore);
};

}  // namespace slots
