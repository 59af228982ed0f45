/*
 * Runs the popup that lists the lucky bonuses, opened either in view with fresh data or hidden
 * behind a game. The games announce their start and end as events, which OnEnabled turns into Hide
 * and Show, and _isShow records the current state. UpdateUI refreshes the items and the gauge and
 * starts the countdown to the reset; when that has run out, the data is loaded again and UpdateUI
 * begins the next round.
 */
#include "features/missions/lucky/popup_lucky_bonus.h"

#include "app/base/event.h"
#include "app/navigation/locator_helper.h"
#include "app/popups/busy_scope.h"
#include "app/popups/open_popup.h"
#include "app/screen.h"
#include "app/ui/countdown.h"
#include "features/missions/lucky/lucky_bonus_datas.h"
#include "features/missions/lucky/lucky_bonus_task.h"
#include "features/missions/lucky/lucky_bonus_widgets.h"

namespace client {

FIELDS(PopupLuckyBonus, _items, _txtMutipleTime, _container, _bonusMultiple)
METHODS(PopupLuckyBonus, OnClick_MutipleInfo)

namespace {

void ShowLuckyGuide() {
  Managers::Popup().CreateBasicMsgPopup(LocalizeWapper::GetString("LUCKYBONUS_GUIDE_TITLE"),
                                        LocalizeWapper::GetString("LUCKYBONUS_GUIDE"));
}

void ShowLuckyGuideOnce() {
  if (LuckyBonusHelper::CheckFirstOpenLuckyBonus()) ShowLuckyGuide();
}

// Behind a game, the guide waits for the popup to be shown: the game closes all dialogs.
Routine OpenLuckyPopup(bool isShown) {
  if (isShown) {
    BusyScope busy;
    co_await LuckyBonusTask::LoadAsync();
    if (!LocatorHelper::IsLobby()) co_return;  // the player has gone into a game meanwhile
  }
  co_await OpenPopup<PopupLuckyBonus>(POPUP_DEPTH::STAGE_00, [isShown](PopupLuckyBonus& popup) {
    if (!isShown) popup.Hide();
  });
  if (isShown) ShowLuckyGuideOnce();
}

}  // namespace

void PopupLuckyBonus::Open() { Forget(OpenLuckyPopup(true)); }
Routine PopupLuckyBonus::HiddenOpenTask() { return OpenLuckyPopup(false); }
void PopupLuckyBonus::OnClick_MutipleInfo() { ShowLuckyGuide(); }

void PopupLuckyBonus::OnCreatePopup(std::shared_ptr<Popup_Param> param) {
  Base::OnCreatePopup(std::move(param));
  // While hidden, nothing is filled in; Show does that when the game ends.
  if (_isShow) UpdateUI(true);
  PlayLuckyAnimation(Anim, _isShow ? "popup_common_in" : "popup_common_idel");
}

void PopupLuckyBonus::OnEnabled() {
  EventMgr& events = Managers::Event();
  events.AddEventListener(EventName::POPUP_LUCKY_BONUS_FADE_IN_START, object,
                          [this](auto) { Hide(); });
  events.AddEventListener(EventName::POPUP_LUCKY_BONUS_FADE_OUT_START, object,
                          [this](auto) { Show(); });
}

// The container has to be active before UpdateUI refreshes the widgets in it.
void PopupLuckyBonus::Show() {
  _isShow = true;
  _container->SetActive(true);
  UpdateUI(false);
  ShowLuckyGuideOnce();
}

void PopupLuckyBonus::Hide() {
  _isShow = false;
  countdown_.Stop();  // its end would refresh widgets that are inactive
  _container->SetActive(false);
  for (const Ref<LuckyBonusItem>& item : _items)
    if (item) item->Init();
}

void PopupLuckyBonus::UpdateUI(bool isAniMutiple) {
  for (const Ref<LuckyBonusItem>& item : _items)
    if (item) item->UpdateUI();
  // The old countdown is stopped before its handle is overwritten, or two would run at once and
  // both ask for new data.
  countdown_.Stop();
  countdown_ = StartRoutine(CountDownToReset());
  _bonusMultiple->SetMultiple(Managers::Data().LuckyBonus().DailyCasinoBettingAmount, isAniMutiple);
}

Routine PopupLuckyBonus::CountDownToReset() {
  constexpr double kSecondsUntilAsked = 5;  // the answer may still be of the old day, or a refusal
  co_await CountDownOn(_txtMutipleTime, Managers::Data().LuckyBonus().BettingAmountResetTime,
                       ClockText);
  // If the answer carries a reset time that has passed, UpdateUI starts this routine again, so the
  // wait also spaces out the requests.
  co_await Seconds(kSecondsUntilAsked);
  // Started on its own rather than awaited: it calls UpdateUI, which stops countdown_, and that is
  // this very routine.
  StartRoutine(ResetLuckyBonusTime());
}

Routine PopupLuckyBonus::ResetLuckyBonusTime() {
  co_await LuckyBonusTask::LoadAsync();
  // Checked after the load, because a game may have hidden the popup meanwhile, and Hide does not
  // stop this routine.
  if (_isShow) UpdateUI(false);
}

}  // namespace client
