#pragma once
#include "slots/framework/machine/buy_feature_options.h"

namespace slots {

// Offers the machine's feature for a price.
class BuyFeatureUI : public Component {
  COMPONENT(BuyFeatureUI, Component)
 public:
  void Initialize(const BuyFeatureOptions& buyFeatureOptions);
  void Click();
};

}  // namespace slots
