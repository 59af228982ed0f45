/*
 * Draws the VIP grades as benefit cards, as columns of a table, as marks along a gauge and as two
 * short rows in the profile. Cards and profile share the text helpers at the top, so their wording
 * agrees, while the table mostly has keys of its own. The figures come from a VIPInfo that is
 * passed in or looked up by grade in VIPDatas. For the gauge, PopupNextVIPInfo first locks all
 * marks and then unlocks them one by one as the filling passes them.
 */
#include "features/shop/vip/vip_views.h"

#include "app/screen.h"
#include "features/shop/goods_display.h"
#include "features/shop/vip/vip_popups.h"
#include "features/shop/vip_datas.h"

namespace client {

using Kavrin::VIPInfo;
using LocalizeWapper::GetString;
using LocalizeWapper::GetTextFormat;
using Utils::Color::StrToColor;

FIELDS(PopupVIPBenefitInfo, _txtDealerDiscount, _txtFreeMsg, _txtFyxCoinFreeCharge_User,
       _txtFyxCoinFreeCharge_Reward, _txtBonusCoupon, _txtAutoPass, _txtCardDeck, _txtInGameBank,
       _txtCustomerService)
FIELDS(PopupCurrentVIPInfo, _benefits)
FIELDS(PopupVIPGradeBenefit, _imgEffect, _txtVIPGrade, _txtDealerDiscount, _txtBonusCoupon,
       _txtFreeMsg, _txtFyxCoinFreeCharge, _txtAutoPass, _txtCardDeck, _txtCustomerService)
FIELDS(PopupNextVIPGrade, _imgVIPGrade, _imgLock, _txtVIPGradeValue, _objOn, _objOff)
FIELDS(PopupNextVIPInfo, _imgGauge, _txtRequiredAmount, _nextVIPGrade)
FIELDS(PlayerInfoVipView, _btnVipRewardView, _vipRoot, _txtVipRewardName, _txtVipRewardValue)

namespace {

// Has to be tested before a count is formatted, or the player would read -1 as the number of
// messages.
constexpr int kUnlimitedMessages = -1;

std::string InUnits(int64_t amount) { return Utils::Money::GetMoneyMarkString(amount, 0); }
std::string Highlighted(const std::string& text) { return "<color=#ffb879>" + text + "</color>"; }

std::string DiscountOf(const VIPInfo& info) {
  return GetTextFormat("LOBBY_VIP_GRADEBENEFIT_DEALERDISCOUNT_VALUE", info.feeDiscountRate);
}
std::string MessagesOf(const VIPInfo& info) {
  if (info.freeMessageCount == kUnlimitedMessages)
    return GetString("LOBBY_VIPBENEFIT_FREEMSGDELIVERY_UNLIMITED");
  return GetTextFormat("LOBBY_VIP_GRADEBENEFIT_FREEMSGDELIVERY_VALUE", info.freeMessageCount);
}
std::string CouponsOf(const VIPInfo& info) {
  return GetTextFormat("LOBBY_VIP_GRADEBENEFIT_BONUSCOUPON_VALUE",
                       PopupVIPBenefitInfo::GetBonusCouponRate(info), info.rewardCouponCount);
}
std::string AutoPassesOf(const VIPInfo& info) {
  return GetTextFormat("LOBBY_VIP_GRADEBENEFIT_AUTOPASS_VALUE", info.autoPassCount);
}
std::string ChargeOf(const VIPInfo& info) {
  return GetTextFormat("LOBBY_VIPBENEFIT_FYXCOINFREECHARGE_CHARGEVALUE",
                       InUnits(info.freeChargeRewardMoney));
}
std::string ChargeThresholdOf(const VIPInfo& info) {
  return GetTextFormat("LOBBY_VIP_GRADEBENEFIT_FYXCOINFREECHARGE_USERVALUE",
                       InUnits(info.freeChargeUserMoney));
}

}  // namespace

// --- one grade's card ---------------------------------------------------------------------------

int PopupVIPBenefitInfo::GetBonusCouponRate(const VIPInfo& info) {
  return GoodsDisplay::CouponRate(info.rewardCouponItemId);
}

// Card i belongs to grade i + 1, so grade 3 shows cards[2]. A grade outside the list hides them
// all.
void PopupVIPBenefitInfo::ShowOnly(const std::vector<Ref<PopupVIPBenefitInfo>>& cards,
                                   int vipGrade) {
  for (int i = 0; i < std::ssize(cards); ++i) {
    if (i + 1 == vipGrade)
      cards[i]->SetBenefitInfo(vipGrade);
    else
      cards[i]->object->SetActive(false);
  }
}

void PopupVIPBenefitInfo::SetBenefitInfo(int vipGrade) {
  const VIPInfo* info = Managers::Data().VIP().GetVIPGradeBenefit(vipGrade);
  // Without data the card stays as it is, neither filled nor switched on; ShowOnly doesn't hide it
  // either.
  if (!info) return;
  object->SetActive(true);
  WriteText(_txtDealerDiscount, Highlighted(DiscountOf(*info)));
  WriteText(_txtFyxCoinFreeCharge_Reward, ChargeOf(*info));
  WriteText(_txtFyxCoinFreeCharge_User, ChargeThresholdOf(*info));
  WriteText(_txtBonusCoupon, CouponsOf(*info));
  // Only the two highest grades go past this branch and fill the deck, bank and service texts.
  // With a maximum of 5, for example, grade 3 returns here while 4 and 5 go on.
  if (vipGrade < VIPDatas::MAX_VIP_LEVEL - 1) {
    WriteText(_txtFreeMsg, MessagesOf(*info));
    WriteText(_txtAutoPass, AutoPassesOf(*info));
    return;
  }
  WriteText(_txtFreeMsg, GetString("TEXT_VIP_UNLIMITED"));
  WriteText(_txtAutoPass,
            GetTextFormat("LOBBY_VIP_GRADEBENEFIT_VIP45_AUTOPASS", info->autoPassCount));
  // At this point only two grades are left, so this test separates the second highest from the
  // highest.
  WriteText(_txtCardDeck, Highlighted(GetString(vipGrade < VIPDatas::MAX_VIP_LEVEL
                                                    ? "LOBBY_VIP_GRADEBENEFIT_GOLDCARDDECK"
                                                    : "LOBBY_VIP_GRADEBENEFIT_DIAMONDCARDDECK")));
  WriteText(_txtInGameBank, GetString("LOBBY_VIP_GRADEBENEFIT_VIP45_INGAMEBANK"));
  WriteText(_txtCustomerService, GetString("LOBBY_VIP_GRADEBENEFIT_VIP5_CUSTOMERSERVICE"));
}

// --- the table of all grades --------------------------------------------------------------------

int PopupVIPGradeBenefit::GetBonusCouponRate(const VIPInfo& info) {
  const auto* coupon = TB_ItemInfoList::Find(info.rewardCouponItemId);
  return coupon ? GoodsDisplay::CouponRate(coupon->SubCategoryID) : 0;
}

// Fills one grade's entry and sets it off in brighter colours, with the effect image, if it is the
// player's own. Each colour is set in both cases, so a second call for another grade leaves no old
// highlight.
void PopupVIPGradeBenefit::SetVIPGradeBenefit(const VIPInfo& info) {
  const bool isMine = MyInfo::Instance().GetVipGrade() == info.vipGrade;
  const std::string_view valueColor = isMine ? "#d1c5ff" : "#aaa0de";
  _imgEffect->object->SetActive(isMine);
  _txtVIPGrade->color = StrToColor(isMine ? "#f7e8fd" : "#9380e3");
  for (const Ref<Text>& value : {_txtDealerDiscount, _txtBonusCoupon, _txtFreeMsg, _txtAutoPass,
                                 _txtCardDeck, _txtCustomerService})
    value->color = StrToColor(valueColor);

  // The text is built before the call even when the dash is shown, so each text expression must
  // also work for a value of 0.
  auto orDash = [](bool has, std::string text) { return has ? text : "-"; };
  // Outside the known grades no key is put together, and the name stays empty.
  const bool isNamed = info.vipGrade >= 1 && info.vipGrade <= VIPDatas::MAX_VIP_LEVEL;
  _txtVIPGrade->text = isNamed ? GetString(Format("LOBBY_VIP_GRADE{0}", info.vipGrade)) : "";
  _txtDealerDiscount->text =
      orDash(info.feeDiscountRate != 0,
             GetTextFormat("LOBBY_VIPBENEFIT_DEALERDISCOUNT_VALUE", info.feeDiscountRate));
  _txtBonusCoupon->text = orDash(info.rewardCouponItemId != 0,
                                 GetTextFormat("LOBBY_VIPBENEFIT_BONUSCOUPON_VALUE",
                                               GetBonusCouponRate(info), info.rewardCouponCount));
  // No dash here: a count of 0 is written as a number.
  _txtFreeMsg->text =
      info.freeMessageCount == kUnlimitedMessages
          ? GetString("LOBBY_VIPBENEFIT_FREEMSGDELIVERY_UNLIMITED")
          : GetTextFormat("LOBBY_VIPBENEFIT_FREEMSGDELIVERY_VALUE", info.freeMessageCount);
  _txtAutoPass->text = orDash(info.autoPassCount != 0,
                              GetTextFormat("LOBBY_VIPBENEFIT_AUTOPASS_VALUE", info.autoPassCount));
  if (const auto* deck = TB_ItemInfoList::Find(info.rewardCardDeckItemId))
    _txtCardDeck->text = orDash(info.rewardCardDeckItemId != 0, GetString(deck->Name));
  _txtCustomerService->text =
      orDash(info.privateCS, GetString("LOBBY_VIPBENEFIT_CUSTOMERSERVICE_VALUE"));
  // Placeholders 0 and 2 are colours, 1 and 3 are texts: the reward on the first line, and below
  // it, smaller, the balance it depends on.
  _txtFyxCoinFreeCharge->text =
      orDash(info.freeChargeRewardMoney != 0,
             Format("<color={0}>{1}</color>\n<color={2}><size=15>{3}</size></color>", valueColor,
                    ChargeOf(info), isMine ? "#9380e3" : "#614cb8",
                    GetTextFormat("LOBBY_VIPBENEFIT_FYXCOINFREECHARGE_USERVALUE",
                                  InUnits(info.freeChargeUserMoney))));
}

// --- the gauge ----------------------------------------------------------------------------------

void PopupNextVIPGrade::InitVipGrade(int vipGrade) {
  // Remembered so that SetReachedVIPGrade can tell whether this mark is the coming grade.
  _vipGrade = vipGrade;
  const VIPInfo* info = Managers::Data().VIP().GetVIPGradeBenefit(vipGrade);
  _txtVIPGradeValue->color = StrToColor("#635aa4");
  // A grade without data shows an amount of 0.
  _txtVIPGradeValue->text = "₩" + Utils::Money::GetCommaNumber(info ? info->payAmount : 0);
  _txtVIPGradeValue->object->SetActive(true);
  // The active lock is more than a picture: SetReachedVIPGrade reads it as the sign that the mark
  // has not been reached.
  _imgLock->object->SetActive(true);
  // Dimmed while locked; the fade in SetReachedVIPGrade brings it to full opacity.
  _imgVIPGrade->color.a = 0.4f;
  SetShown(_objOn, false);
  SetShown(_objOff, true);
}

void PopupNextVIPGrade::SetReachedVIPGrade(int nextVipGrade) {
  // A mark that is already open ignores further calls. The lock is switched off only at the end of
  // its fade of 0.2 seconds, so during the fade it is MarkReached that prevents a second start.
  if (!_imgLock->object->IsActiveSelf()) return;
  unlocking_ = Tween::Fade(_imgLock, 0, 0.2).OnComplete(this, [this] {
    _imgLock->object->SetActive(false);
  });
  lighting_ = Tween::Fade(_imgVIPGrade, 1, 0.6).SetEase(Ease::OutCubic);
  SetShown(_objOn, true);
  SetShown(_objOff, false);
  // Of the reached marks only the coming grade keeps a text, and it changes from the amount to the
  // notice for next month. With 3 as the coming grade, marks 1 and 2 hide theirs.
  _txtVIPGradeValue->object->SetActive(nextVipGrade == _vipGrade);
  if (nextVipGrade != _vipGrade) return;
  _txtVIPGradeValue->color = StrToColor("#ffb879");
  _txtVIPGradeValue->text = GetString("LOBBY_VIP_SCHEDULENETMONTH");
}

// Finishes both fades early, so that a mark hidden halfway isn't left half unlocked when it is
// shown again.
void PopupNextVIPGrade::OnDisabled() {
  unlocking_.Complete();
  lighting_.Complete();
}

void PopupNextVIPInfo::SetNextVIPInfo(int nextVipGrade, float gauge, int requiredAmount) {
  // Must come before the gauge starts, because InitVipGrade would lock marks that were already
  // reached. Slot i is grade i + 1.
  for (int i = 0; i < std::ssize(_nextVIPGrade); ++i) _nextVIPGrade[i]->InitVipGrade(i + 1);
  _imgGauge->fillAmount = 0;
  // Starts the marking over, or a second call would leave the marks it has just locked unopened.
  marked_ = 0;
  // The filling takes a quarter of a second for each grade, so 3 takes 0.75 seconds. A gauge of 0
  // gets no tween and thus no updates, so the first mark is set directly.
  if (gauge > 0)
    filling_ = Tween::Fill(_imgGauge, gauge, nextVipGrade * 0.25)
                   .SetEase(Ease::OutCubic)
                   .OnUpdate([view = Ref<PopupNextVIPInfo>(this), nextVipGrade] {
                     // The tween may still run when the view is gone, so the reference is tested
                     // on each update.
                     if (view) view->MarkReached(nextVipGrade);
                   });
  else
    MarkReached(nextVipGrade);
  // At the highest grade there is no further one to name, so a fixed message replaces the amount.
  _txtRequiredAmount->text = nextVipGrade == VIPDatas::MAX_VIP_LEVEL
                                 ? GetString("LOBBY_VIP_MSG_REQUIREDAMOUNT_MAX")
                                 : GetTextFormat("LOBBY_VIP_MSG_REQUIREDAMOUNT", nextVipGrade + 1,
                                                 Utils::Money::GetCommaNumber(requiredAmount));
}

void PopupNextVIPInfo::MarkReached(int nextVipGrade) {
  // Each mark stands for 0.2 of the gauge. A filling of 0.45 gives 2, so marks 0 to 2 are reached,
  // which are grades 1 to 3. An empty gauge gives 0, so the first grade counts as reached.
  const int last = static_cast<int>(std::floor(_imgGauge->fillAmount / 0.2f));
  // marked_ keeps its place between updates: a frame that passes several marks opens them all, and
  // none is opened twice. The size check is needed because a full gauge can give an index past the
  // last mark.
  for (; marked_ <= last && marked_ < std::ssize(_nextVIPGrade); ++marked_)
    _nextVIPGrade[marked_]->SetReachedVIPGrade(nextVipGrade);
}

// --- in the profile -----------------------------------------------------------------------------

void PlayerInfoVipView::OnCreated() {
  _btnVipRewardView->onClick.Add(this, &PlayerInfoVipView::OnBtnVipRewardView);
}

void PlayerInfoVipView::OnBtnVipRewardView() { Forget(Popup_VIP::Open()); }

void PlayerInfoVipView::SetData(int vipGrade, const VIPInfo& vipInfo) {
  // The view can be filled repeatedly, so the former emblem goes first; otherwise they would pile
  // up under the root.
  for (SceneObject* old : _vipRoot->Children()) old->Destroy();
  if (Ref<SceneObject> emblem =
          Managers::AssetBundle().InstantiateFromBundle(Format("VipItem_{0}", vipGrade), _vipRoot))
    emblem->SetLocalScale({0.45f, 0.45f, 0});
  // Protects the index vipGrade - 1 below. The emblem has been replaced by then, but the texts
  // keep what they had.
  if (vipGrade < 1 || vipGrade > VIPDatas::MAX_VIP_LEVEL) return;

  struct Row {
    std::string_view titleKey;
    std::string value;
  };
  const Row messages{"LOBBY_VIP_GRADEBENEFIT_FREEMSGDELIVERY_TITLE", MessagesOf(vipInfo)};
  const Row autoPass{"LOBBY_VIP_GRADEBENEFIT_AUTOPASS_TITLE", AutoPassesOf(vipInfo)};
  const Row coupon{"LOBBY_VIP_GRADEBENEFIT_BONUSCOUPON_TITLE", CouponsOf(vipInfo)};
  const Row discount{"LOBBY_VIP_GRADEBENEFIT_DEALERDISCOUNT_TITLE", DiscountOf(vipInfo)};
  const Row charge{"LOBBY_VIP_GRADEBENEFIT_FYXCOINFREECHARGE_TITLE",
                   ChargeThresholdOf(vipInfo) + "\n" + ChargeOf(vipInfo)};
  const Row* byGrade[][2] = {{&messages, &autoPass}, {&coupon, &messages},   {&discount, &messages},
                             {&discount, &coupon},   {&discount, &messages}, {&discount, &charge}};
  for (size_t i = 0; i < 2; ++i) {
    const Row& row = *byGrade[vipGrade - 1][i];
    // Expects at least two name texts and two value texts; at() throws if there are fewer, rather
    // than reading past the end.
    _txtVipRewardName.at(i)->text = GetString(row.titleKey);
    _txtVipRewardValue.at(i)->text = row.value;
  }
}

}  // namespace client
