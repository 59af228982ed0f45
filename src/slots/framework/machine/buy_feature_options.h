#pragma once
#include "slots/framework/types.h"

namespace slots {

// How the host shows money, where the framework has no better way.
struct CoinDisplay {
  using ToText = std::function<std::string(int64_t)>;
  ToText price, bet, popup;
};
struct BuyFeatureOptions {
  slots::CoinDisplay coinDisplay;
  Ref<Texture> coinIconTexture;
  std::function<void()> onNeedMoreCoins;
  std::function<bool()> isBetChanging;  // the price may change with it
};

}  // namespace slots
