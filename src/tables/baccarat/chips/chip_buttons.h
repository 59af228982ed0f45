#pragma once
#include "app/base/singleton.h"
#include "engine/ui/describable.h"
#include "protocol/baccarat.h"

namespace client {

class SpriteSetter;

// One of the chips that the player chooses his next bet from.
class Bct_ButtonChip : public Component, public Describable {
  COMPONENT(Bct_ButtonChip, Component)
 public:
  Ref<SpriteSetter> Image_BctCoin;
  Ref<Text> Text_Val;
  Ref<SceneObject> coinselect, Image_Disable;
  int64_t coinVal = 0;

  void SetCoinBtn(const Kavrin::Baccarat::BetChipConfig& config);
  void SetHide();
  void SetButtonChipEnable(bool enable);
  void SetSelectCoin(bool select);
  void SetCoin_TextColor();

  void Describe(Description& out) override;
};

// A chip that is tossed to a random place of its target.
class Bct_Coin : public Component {
  COMPONENT(Bct_Coin, Component)
 public:
  Ref<SpriteSetter> Image_BctCoin;
  Ref<Text> Text_Val;
  int64_t val = 0;

  void SetCoin(int sprite, int64_t value);
  Routine ShootCoin(float x, float y, Ref<SceneObject> target);
};

class Bct_CoinMGR : public MonoSingleton<Bct_CoinMGR> {
  COMPONENT(Bct_CoinMGR, MonoSingleton<Bct_CoinMGR>)
};

}  // namespace client
