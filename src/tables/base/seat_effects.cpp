/*
 * Drives three effects at a seat: the gold bank's badge, the gold just won for the bank, and the
 * level-up. Each switches its own objects on, and a routine or a delayed call brings it to its
 * resting look or hides it. The objects are used again, so what one showing leaves behind must be
 * reset before the next. The free functions turn thousandths of gold into text and place the
 * level-up effect for a table.
 */
#include "tables/base/seat_effects.h"

#include "app/data/game_code.h"
#include "app/navigation/locator_helper.h"
#include "app/screen.h"
#include "engine/content/localization.h"
#include "engine/ui/description.h"
#include "engine/ui/layout.h"
#include "features/social/tb_item_info_list.h"
#include "lobby/bars/level_commands.h"
#include "protocol/Kavrin/GoldSavingUserData.h"
#include "tables/base/table_common.h"

namespace client {

FIELDS(GoldSavingFull, goldsavingFullAni, ImgGoldSavingFullText, ImgGoldSavingIcon, layoutElement)
FIELDS(eft_goldget, Text_getgold, Text_goldn, eftGet, Evt_Goldn)
FIELDS(FxLevelUp, _rectTransform, _animator, _txtPrevLevel, _txtCurrLevel, _imgReward, _txtReward)
METHODS(FxLevelUp, Hide)

namespace {

std::string NameInAtlases(int gameCode) {
  switch (gameCode) {
    case GAME_CODE_POKER:
    case GAME_CODE_SLOT: return "poker";
    case GAME_CODE_BACCARAT: return "baccarat";
    case GAME_CODE_BLACKJACK: return "blackjack";
    case GAME_CODE_TAISAI: return "taisai";
    default: return {};
  }
}

// Waits a frame before the first check, so that an animation just started can report its own time.
// A normalizedTime of 1 is one full pass. The animator is taken by value because the coroutine
// outlives the call.
Routine PlayedThrough(Ref<Animator> animator) {
  do co_await EndOfFrame();
  while (animator->CurrentState().normalizedTime < 1);
}

}  // namespace

void GoldSavingFull::Init(int gameCode) {
  // A layout element on the badge's own object replaces the assigned one.
  if (Ref<LayoutElement> own = GetComponent<LayoutElement>()) layoutElement = own;
  if (!ImgGoldSavingFullText) return;
  // The {0} parts stay in the names for GetLocalizedSprite to fill; baccarat gives
  // "localize_sprites_baccarat_{0}".
  ImgGoldSavingFullText->sprite = Managers::AssetBundle().GetLocalizedSprite(
      "localize_sprites_" + NameInAtlases(gameCode) + "_{0}", "icon_goldsaving_full_{0}",
      text::ToLower(Localization::Current().LanguageCode()), Utils::Localize::GetCountryName());
}

void GoldSavingFull::CheckBankOverIcon(int64_t goldBank, float minWidth) {
  // A bank exactly at the limit already counts as full.
  if (goldBank < MyInfo::Instance().userInfo_client.members_limitGoldBank)
    return ShowIcon(false, minWidth);
  // An earlier run would otherwise switch the animator off in the middle of the new one.
  fullAni_.Stop();
  fullAni_ = StartRoutine(ShowGoldSavingFullAni());
}

Routine GoldSavingFull::ShowGoldSavingFullAni() {
  goldsavingFullAni->object->SetActive(true);
  goldsavingFullAni->SetEnabled(true);
  goldsavingFullAni->Play("Eft_user_goldsaving_full", -1, 0);
  co_await Seconds(0.733);
  goldsavingFullAni->SetEnabled(false);
  // The full badge has its own width; the caller's minWidth serves only while the bank is below
  // the limit.
  ShowIcon(true, 42);
}

void GoldSavingFull::ShowIcon(bool isFull, float minWidth) {
  layoutElement->minWidth = minWidth;
  ImgGoldSavingIcon->object->SetActive(!isFull);
  SetShown(ImgGoldSavingFullText, isFull);
}

// ------------------------------------------------------------------------------------------------

std::string SavedAmount(const Kavrin::GoldSavingUserData& data) {
  std::string amount = MoneyText(data.savingChips);
  // Below one whole chip the thousandths matter: 0 chips and 25 thousandths append ".025" to the
  // amount.
  return data.savingChips < 1 ? amount + "." + GoldFractionDigits(data.savingChipsFloat) : amount;
}

std::string GoldFractionDigits(int goldFloat) {
  // Padding to three digits keeps the leading zeros, and only trailing zeros are cut: 1250 leaves
  // 250 and gives "25". For 0 nothing but zeros is found, npos + 1 wraps to 0, and the whole text
  // is erased.
  std::string digits = Format("{0:D3}", std::abs(goldFloat % 1000));
  digits.erase(digits.find_last_not_of('0') + 1);
  return digits;
}

std::optional<std::string> GoldWithFraction(int64_t gold, int goldFloat, int fontSize,
                                            std::string_view fractionColor) {
  // At 9999 with 250 thousandths the text is "9,999." in size 17 and "25" in size 15; from 10000
  // on the fraction is dropped.
  if (gold > 9999 || goldFloat == 0) return std::nullopt;
  return Format(
      "<size={0}><color=#f7c53e>{1}.</color></size><size={2}><color={3}>{4}</color></size>",
      fontSize, Utils::Money::GetCommaNumber(gold), fontSize - 2, fractionColor,
      GoldFractionDigits(goldFloat));
}

void eft_goldget::SetGold(int64_t gold, int goldFloat, int eventMultiply) {
  object->SetActive(true);
  Text_getgold->text =
      GoldWithFraction(gold, goldFloat).value_or(Utils::Money::GetCommaNumber(gold));
  if (eventMultiply > 1) {
    Evt_Goldn->object->SetActive(true);
    Text_goldn->text = LocalizeWapper::Format("TEXT_EGG_GETCHIP", eventMultiply);
  }
  StartRoutine(CheckAnimatorEnd());
}

Routine eft_goldget::CheckAnimatorEnd() {
  // The two waits follow each other, so a badge that has finished meanwhile adds little more than
  // a frame.
  co_await PlayedThrough(eftGet);
  if (Evt_Goldn->object->IsActiveSelf()) {
    co_await PlayedThrough(Evt_Goldn);
    // SetGold only ever switches the badge on, so it must go off here, or a later hand without a
    // multiplier would show it.
    Evt_Goldn->object->SetActive(false);
  }
  object->SetActive(false);
}

// ------------------------------------------------------------------------------------------------

void FxLevelUp::Play(const LevelUpCommand& command, std::string_view state) {
  // The old level is derived, not sent: level 5 shows 4 and 5.
  _txtPrevLevel->text = std::to_string(command.LevelDataInfo.level - 1);
  _txtCurrLevel->text = std::to_string(command.LevelDataInfo.level);
  object->SetActive(true);
  _animator->Play(state);
  SetReward(command.LevelDataInfo);
  constexpr float kSecondsOnShow = 5;
  // A second level-up 3 seconds after the first must stay until second 8; the pending Hide would
  // end it at 5.
  CancelInvoke("Hide");
  Invoke("Hide", kSecondsOnShow);
}

void FxLevelUp::SetReward(const Kavrin::LevelDataInfo& levelDataInfo) {
  using enum Kavrin::REWARDTYPE;
  // The effect is used again, and not every level has a reward.
  SetShown(_imgReward, false);
  // DescribeLevelUp reads an empty text as no reward.
  _txtReward->text.clear();
  if (levelDataInfo.rewardList.empty()) return;
  const Kavrin::LevelRewardData& reward = levelDataInfo.rewardList.front();
  AssetBundleManager& assets = Managers::AssetBundle();
  // Currencies are recognised by a range, so this depends on the order of the REWARDTYPE values.
  if (reward.type >= REWARDTYPE_MONEY && reward.type <= REWARDTYPE_CRYSTAL) {
    _txtReward->text = MoneyText(reward.amount);
    _imgReward->sprite =
        assets.GetSprite("VPX_Item_S", Format("Item_S_{0}", static_cast<int>(reward.type)));
  } else if (const auto* item = TB_ItemInfoList::Find(reward.itemID)) {
    _imgReward->sprite =
        assets.GetSprite("VPX_ItemCommon_M", Format("Item_Common_M_{0}", item->MainCategoryID));
    _txtReward->text = LocalizeWapper::GetString(item->Name);
  } else {
    // An item missing from the table leaves the picture hidden and the text empty.
    return;
  }
  _imgReward->SetNativeSize();
  SetShown(_imgReward, true);
}

void FxLevelUp::Hide() { object->SetActive(false); }

void DescribeLevelUp(const Ref<SceneObject>& place, Description& out) {
  Ref<FxLevelUp> effect = place ? place->GetComponentInChildren<FxLevelUp>() : nullptr;
  if (!effect) return;
  const std::string& reward = effect->_txtReward->text;
  out.Add("reaches level " + effect->_txtCurrLevel->text + (reward.empty() ? "" : ": " + reward));
}

void ShowLevelUp(const LevelUpCommand& command, Ref<FxLevelUp>& effect,
                 const Ref<FxLevelUp>& prefab, const Ref<SceneObject>& place, Vec2 position,
                 float scale, void (FxLevelUp::*show)(const LevelUpCommand&)) {
  const bool isOfCoins = command.LevelType == Kavrin::MONEYTYPE::MONEYTYPE_MONEY;
  // A level-up in the currency not played for here is dropped without creating the effect.
  if (isOfCoins != LocatorHelper::IsFyxCoin() || !place || !prefab) return;
  // The reference belongs to the caller, so the new effect is kept there and found at the next
  // level-up.
  if (!effect) effect = Instantiate(prefab, place);
  PlaceUnder(*effect->object, place, {}, {scale, scale, scale});
  effect->object->SetAnchoredPosition(position);
  (effect.Get()->*show)(command);
}

}  // namespace client
