/*
 * Runs the Christmas popup, from the fetch that precedes it to its closing, and the pages behind
 * its tabs. Choosing a tab calls OnTabChanged, which shows one page and hides the others; the
 * pages bring themselves up to date in OnActivate or OnEnabled. Init must add the tab listener
 * before it chooses the first tab, or OnTabChanged would miss that choice. The package page also
 * keeps a clock going and redraws its prices on shop commands.
 */
#include "features/events/christmas/popup_christmas_event.h"

#include "app/popups/busy_scope.h"
#include "app/popups/open_popup.h"
#include "app/screen.h"
#include "app/texts/time.h"
#include "app/ui/tabs.h"
#include "engine/text/datetime.h"
#include "engine/ui/toggle.h"
#include "features/events/christmas/christmas_event.h"
#include "features/profile/popup_profile.h"
#include "features/shop/goods/popup_goods_info.h"
#include "features/shop/shop_datas.h"

namespace client {

FIELDS(ChristmasEventView)
FIELDS(PopupChristmasEvent, _tabGroup, _contents, _tabOffCaptions_Up, _tabOffCaptions_Down,
       imgNewTicket)
FIELDS(ChristmasEventView_Main, toggleStopWatchingToday)
METHODS(ChristmasEventView_Main, OnValueChanged_StopWatchingToday)
FIELDS(ChristmasEventView_AttendanceDay, goDim, goFocus)
FIELDS(ChristmasEventView_Attendance, days, goTooltip)
METHODS(ChristmasEventView_Attendance, OnClick_Question)
FIELDS(ChristmasEventView_Package, txtRemainTime, txtMarryPrice, txtSnowmanPrice, btnMarry,
       btnSnowman, merryItemCode, snowmanItemCode)
METHODS(ChristmasEventView_Package, OnClick_PurchaseLeft, OnClick_PurchaseRight)
FIELDS(ChristmasEventView_Frame)
METHODS(ChristmasEventView_Frame, OnClickGoToFrameProfile)
FIELDS(ChristmasEventView_HotTime, goNormal, goHotTime)

using namespace ChristmasEvent_Common;

// --- the popup ----------------------------------------------------------------------------------

Routine PopupChristmasEvent::Open(bool isPassive) {
  if (!isPassive && IsStopWatchingTodayState()) co_return;
  Ref<PopupChristmasEvent> popup;
  {
    // The scope ends before the wait below, so the busy state does not last as long as the popup
    // stays open.
    BusyScope busy;
    co_await RecieveMiniGameHistoryData(0);
    co_await OpenPopup<PopupChristmasEvent>(POPUP_DEPTH::STAGE_00, [&](PopupChristmasEvent& made) {
      popup = &made;
      made.Init(isPassive);
    });
  }
  // popup turns null when the object is destroyed, which ends the wait. It is null from the start
  // if no popup was made.
  co_await Until([&] { return !popup; });
}

void PopupChristmasEvent::Init(bool isPassive) {
  _tabGroup->AddTabChangeEventListener(
      [this](int index, int previous) { OnTabChanged(index, previous); });
  SetShown(imgNewTicket, IsNewHistoryTicket());
  SetCatetoryType(isPassive ? CategoryType::MiniGame : CategoryType::Main);
  if (IsChristmasEvent_HotTime() || GetRemainStartHotTime() > TimeSpan())
    StartRoutine(WaitForHotTime());
}

// If the hot time already runs there is no wait, so this replaces the tab that Init has chosen.
// Otherwise the player is moved from whatever page he is on when it starts.
Routine PopupChristmasEvent::WaitForHotTime() {
  if (!IsChristmasEvent_HotTime()) co_await Seconds(GetRemainStartHotTime().TotalSeconds());
  for (CategoryType over : {CategoryType::Attendance, CategoryType::Package, CategoryType::Frame})
    SetShown(_tabGroup->GetTab(static_cast<int>(over)), false);
  SetCatetoryType(CategoryType::HotTime);
}

void PopupChristmasEvent::SetCatetoryType(CategoryType tab) {
  if (_tabGroup->TabIndex() != static_cast<int>(tab)) _tabGroup->SetTabIndex(static_cast<int>(tab));
}

void PopupChristmasEvent::OnTabChanged(int index, int previous) {
  // std::ssize is signed, so index -1 (None) passes this test and hides all pages; an index beyond
  // the pages changes nothing.
  if (index >= std::ssize(_contents)) return;
  for (int i = 0; const Ref<ChristmasEventView>& view : _contents) {
    bool isChosen = i++ == index;
    SetShown(view, isChosen);
    // The page is shown first because OnActivate may play an animation on it. OnDeactivate also
    // reaches pages that were hidden already, so it must bear repeated calls.
    isChosen ? view->OnActivate() : view->OnDeactivate();
  }
  auto paint = [](const std::vector<Ref<Text>>& captions, std::string_view color) {
    for (const Ref<Text>& caption : captions) caption->color = Utils::Color::StrToColor(color);
  };
  bool opensOnMain = index == 0 && previous == -1;
  // Only two changes repaint the captions: the first choice of tab 0, where previous is -1, and
  // leaving tab 0. Going from 2 to 3 keeps their colours.
  if (!opensOnMain && previous != 0) return;
  paint(_tabOffCaptions_Up, opensOnMain ? "#B1C56E" : "#848B6B");
  paint(_tabOffCaptions_Down, opensOnMain ? "#D6FFCF" : "#8E9D8B");
}

Routine PopupChristmasEvent::CloseSoon() {
  Anim->Play("PopupChristmasEventOff");
  co_await Seconds(0.24);
  // Calls the base directly, since the override would start this routine again.
  Base::OnClickClose();
}

// --- the small pages ----------------------------------------------------------------------------

void ChristmasEventView_Main::OnEnabled() {
  // A notifying set would run OnValueChanged_StopWatchingToday and save a new time just for
  // opening the page.
  toggleStopWatchingToday->SetIsOnWithoutNotify(IsStopWatchingTodayState());
}

void ChristmasEventView_Main::OnValueChanged_StopWatchingToday(bool isOn) {
  SaveStopWatchingTodayState(isOn ? Utils::Time::GetNowDateTimeFromServer().ToText(
                                        "yyyy-MM-dd HH:mm:ss", InvariantCulture())
                                  : "");
}

// Example with 7 days: attended 3, not yet seen, dims 1 and 2 and plays the check animation on 3;
// once seen, 3 is dimmed too and gets the loop. Attended 9 is held to day 7.
void ChristmasEventView_Attendance::OnActivate() {
  goTooltip->SetActive(false);
  const int attended = GetAttendanceDays();
  const int today = std::min(attended, static_cast<int>(days.size()));
  // Asked before the save at the end, which would make a first visit look seen already.
  const bool isSeen = IsWatchingAttendanceAni(attended);
  for (int number = 1; const auto& day : days) {
    day->goDim->SetActive(number < today || (number == today && isSeen));
    day->goFocus->SetActive(number++ == today);
  }
  // With no day attended there is no cell to animate, and today - 1 would be out of range.
  if (today < 1) return;
  if (Ref<Animator> check = ItemAt(days, today - 1)->goFocus->GetComponent<Animator>())
    check->Play(isSeen ? "PopupDailyBonus_Check_Loop" : "PopupDailyBonus_Check");
  SaveWatchingAttendanceAni(attended);
}

void ChristmasEventView_Frame::OnClickGoToFrameProfile() {
  PopupProfile::Open(PopupProfile::CategoryType::Frame);
  Managers::Popup().ClosePopup(PopupChristmasEvent::PopupName);
}

void ChristmasEventView_HotTime::OnEnabled() {
  goHotTime->SetActive(IsChristmasEvent_HotTime());
  goNormal->SetActive(!IsChristmasEvent_HotTime());
}

// --- the packages -------------------------------------------------------------------------------

namespace {

int64_t SecondsOnSale() {
  // Whole seconds, cut off: 1.9 s gives 1 and 0.4 s gives 0, so the sale counts as over within its
  // last second.
  return std::max<int64_t>(GetRemainExpirePackageTime().Ticks() / TimeSpan::kTicksPerSecond, 0);
}

ShopDatas::Goods FindPackage(int goodsID) {
  const auto& goods = Managers::Data().Shop().GoodsDict();
  return goods.contains(goodsID) ? goods.at(goodsID) : nullptr;
}

void RefreshPurchaseControls(int goodsID, Text& price, Button& button) {
  ShopDatas::Goods goods = FindPackage(goodsID);
  bool isOnSale = goods && SecondsOnSale() > 0;
  // isOnSale is tested first, so goods is not read when it is null.
  button.interactable = isOnSale && goods->purchaseCount < goods->purchaseLimit;
  auto small = [](const std::string& words) {
    return "<size=22><color=#FF8AF>" + words + "</color></size>";
  };
  if (!isOnSale) {
    price.text = "<size=26><color=#686868>" +
                 LocalizeWapper::GetString("VYREX_IAP_ERROR_PURCHASING_UNAVAILABLE_TITLE") +
                 "</color></size>";
  } else if (!button.interactable) {
    price.text = small(LocalizeWapper::GetString("TEXT_EC_VERIFYTRANSACTIONS_ANS_ITEM_T"));
  } else {
    std::string limit = goods->purchaseLimit == 1
                            ? LocalizeWapper::GetString("EVENT_CHRISTMAS_PACKAGE_ONE_PURCHASE")
                            : Format("{0}/{1}", goods->purchaseCount, goods->purchaseLimit);
    price.text = "<size=26><color=#FF8AF>₩" + ToText(goods->price, "N0") + "</color></size>" +
                 small("(" + limit + ")");
  }
}

void OfferPackage(int goodsID) { Forget(PopupShopItemInfoForCoupon::Open(FindPackage(goodsID))); }

}  // namespace

void ChristmasEventView_Package::OnEnabled() {
  // The listener lasts only until the page is disabled; as it is added at every enabling, lasting
  // ones would pile up.
  Managers::Command().AddCommandListenerUntilDisabled(this, &ChristmasEventView_Package::OnRefresh);
  Refresh();
  StartRoutine(ShowRemainTime());
}

void ChristmasEventView_Package::Refresh() {
  RefreshPurchaseControls(merryItemCode, *txtMarryPrice, *btnMarry);
  RefreshPurchaseControls(snowmanItemCode, *txtSnowmanPrice, *btnSnowman);
}

void ChristmasEventView_Package::OnClick_PurchaseLeft() { OfferPackage(merryItemCode); }
void ChristmasEventView_Package::OnClick_PurchaseRight() { OfferPackage(snowmanItemCode); }

Routine ChristmasEventView_Package::ShowRemainTime() {
  // left starts at 1 so that the text is written at least once, even when the sale is over. 93784
  // seconds read as 1 day, 2 hours, 3 minutes; the remaining 4 are not shown.
  for (int64_t left = 1; left > 0;) {
    left = SecondsOnSale();
    TimeSpan span(left * TimeSpan::kTicksPerSecond);
    txtRemainTime->text = LocalizeWapper::Format(
        "EVENT_CHRISTMAS_PACKAGE_REMAIN_TIME",
        Format("{0}{1} {2}{3} {4}{5}", span.Days(), LocalizeWapper::GetString("TEXT_TIMEUTIL_DAY"),
               span.Hours(), LocalizeWapper::GetString("TEXT_TIMEUTIL_HOUR"), span.Minutes(),
               LocalizeWapper::GetString("TEXT_TIMEUTIL_MIN")));
    co_await Seconds(1);
  }
  // The sale ends by the clock, without a shop command, so the buttons are shut off here.
  Refresh();
}

}  // namespace client
