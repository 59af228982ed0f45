/*
 * Draws the chips that a bet is picked from and the coin that is tossed to a target. A button chip
 * keeps no flag of its own for being chosen: whether coinselect is shown is that state, and
 * SetCoin_TextColor reads it together with coinVal to pick the sprite, size, colour and text. The
 * mark or the value therefore has to change first and the redraw come after. A tossed coin gets
 * its looks from SetCoin, while ShootCoin only moves it.
 */
#include "tables/baccarat/chips/chip_buttons.h"

#include "app/screen.h"
#include "app/ui/sprite_setter.h"
#include "engine/content/word_table.h"
#include "tables/baccarat/baccarat_common.h"
#include "tables/baccarat/baccarrat_game_scene_root.h"
#include "tables/base/chip_setter.h"

namespace client {

FIELDS(Bct_ButtonChip, Image_BctCoin, Text_Val, coinselect, Image_Disable)
FIELDS(Bct_Coin, Image_BctCoin, Text_Val, val)
FIELDS(Bct_CoinMGR)

void Bct_ButtonChip::SetCoinBtn(const bct::BetChipConfig& config) {
  object->SetActive(true);
  // The mark goes off and the value is set before the redraw, which reads both.
  SetShown(coinselect, false);
  coinVal = config.value;
  SetCoin_TextColor();
}

void Bct_ButtonChip::SetHide() {
  object->SetActive(false);
  SetShown(coinselect, false);
}

void Bct_ButtonChip::SetButtonChipEnable(bool enable) {
  if (!enable) SetShown(coinselect, false);
  SetShown(Image_Disable, !enable);
  GetComponent<Button>()->interactable = enable;
}

void Bct_ButtonChip::SetSelectCoin(bool select) {
  if (!coinselect) return;
  coinselect->SetActive(select);
  SetCoin_TextColor();
}

void Bct_ButtonChip::SetCoin_TextColor() {
  struct Tags {
    std::string_view selected, normal;
  };
  // Indexed by denomination, so a denomination must lie between 0 and 7 and a new one needs its
  // own row.
  static constexpr Tags kByDenomination[] = {
      {"<color=#fe4e00>", "<color=#6A4E12>"}, {"<color=#fe4e00>", "<color=#6A4E12>"},
      {"<color=#fe4e00>", "<color=#6A4E12>"}, {"<color=#c62909>", "<color=#513603>"},
      {"<color=#fe8900>", "<color=#EED044>"}, {"<color=#fe8900>", "<color=#EED044>"},
      {"<color=#fe8900>", "<color=#F9B32C>"}, {"<color=#fe8900>", "<color=#F9B32C>"}};

  const BaccaratData& room = baccarat::TableRoot()->Data;
  if (!room.bctRoomInfo) return;
  if (!room.Channel()) return object->SetActive(false);
  if (!coinselect) return;
  bool isSelected = IsShown(coinselect);
  Text_Val->fontSize = isSelected ? 21 : 19;
  std::optional<int> denomination = ChipSetter::DenominationOf(coinVal);
  Image_BctCoin->Set(denomination.value_or(0));
  // A value without a denomination gets sprite 0 and no text; Describe then falls back on coinVal.
  if (!denomination) return Text_Val->text.clear();
  const Tags& tags = kByDenomination[*denomination];
  Text_Val->text = Format("{0}{1}</color>", isSelected ? tags.selected : tags.normal,
                          room.IsMaxBet(coinVal) ? LocalizeWapper::GetString("TEXT_BETTING_MAX_000")
                                                 : Utils::Money::GetMoneyMarkShort(coinVal));
}

void Bct_ButtonChip::Describe(Description& out) {
  std::string value = Text::WithoutTags(Text_Val->text);
  out.HideChildren();
  out.Label(GetComponent<Button>(), Say("Chip {0}", value.empty() ? MoneyText(coinVal) : value));
  if (IsShown(coinselect)) out.Hint(GetComponent<Button>(), "chosen");
}

// ------------------------------------------------------------------------------------------------

void Bct_Coin::SetCoin(int sprite, int64_t value) {
  val = value;
  Image_BctCoin->Set(sprite);
  // The last sprite is the plain one: of nine, index 8 gets no amount written on it, though val
  // still holds it.
  bool isPlain = sprite == Image_BctCoin->Length() - 1;
  Text_Val->text = isPlain ? std::string() : Utils::Money::GetMoneyMarkShort(value);
}

Routine Bct_Coin::ShootCoin(float x, float y, Ref<SceneObject> target) {
  object->SetPosition({x, y, 0});
  object->SetLocalScale({1, 1, 1});
  // Half the size to either side: a target of 100 by 40 gives offsets of up to 50 across and 20 up
  // or down.
  Vec2 half = target->Size() * 0.5f;
  Vec3 offset{RandomFloat(-half.x, half.x), RandomFloat(-half.y, half.y), 0};
  Tween flight = Tween::Move(object, target->Position() + offset, 1).SetEase(Ease::OutQuint);
  co_await flight;
}

}  // namespace client
