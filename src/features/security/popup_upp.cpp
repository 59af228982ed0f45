/*
 * Shows the play protection notice that fits the account's level and brings it back if something
 * other than the player took it away. CheckUpp drives this: it asks whether the notice is due,
 * opens it, waits until it is gone and then either notes the day or tries again. OnStarted shows
 * the one step control for the level and wires its buttons. Level, flag and amounts come from
 * userInfo_client, and the day of the last showing is kept in the preferences under a key for each
 * player.
 */
#include "features/security/popup_upp.h"

#include "app/data/game_code.h"
#include "app/device/publisher.h"
#include "app/navigation/locator_helper.h"
#include "app/popups/dialogs.h"
#include "app/popups/popup_base.h"
#include "app/screen.h"
#include "app/texts/time.h"
#include "engine/io/preferences.h"
#include "engine/text/datetime.h"
#include "features/security/popup_loss_limit.h"
#include "features/security/upp_step_control.h"
#include "net/network_controller_lobby.h"
#include "platform_sdk/web_view_types.h"
#include "platform_sdk/wrappers.h"

namespace client {

FIELDS(Popup_UPP, btnCloseButton, rtPopupSize, StepControls)

namespace {

// From this level on the close button is hidden, and having seen the notice today no longer holds
// it back.
constexpr int kFirstStrictLevel = 3;

int ProtectionLevel() { return MyInfo::Instance().userInfo_client.uppLevel; }
std::string ShownTodayKey() { return "Upp" + MyInfo::Instance().PID(); }
// The day follows the server's time, and both the writing and the reading of the mark use it.
DateTime ServerToday() {
  return Utils::Time::ConvertTime(Utils::Time::GetNowTimeFromServer()).Date();
}

// Level 0 is never due. Levels 1 and 2 are due once a day, level 3 while uppFlag is below 1, and
// higher levels on each check.
bool IsProtectionNoticeDue() {
  int level = ProtectionLevel();
  if (level < kFirstStrictLevel) return level > 0 && Popup_UPP::IsShowUPPDate();
  return level > kFirstStrictLevel || MyInfo::Instance().userInfo_client.uppFlag < 1;
}

// Keeps what stands before the "T" of each moment, or the whole text if there is none. Both dates
// must be readable, although only the end is shown; otherwise the result is empty.
std::string ProtectionEnd() {
  using namespace Utils::Time;
  auto day = [](const std::string& moment) {
    return DateTime::TryParse(moment.substr(0, moment.find('T')));
  };
  const auto& account = MyInfo::Instance().userInfo_client;
  auto end = day(account.protectionExpireDate);
  return end && day(account.protectionDate)
             ? GetTimeStringSimple(*end, TIME_YEAR | TIME_MONTH | TIME_DAY)
             : "";
}

}  // namespace

Routine Popup_UPP::CheckUpp() {
  // Tells a closing through OnClose from the popup merely being gone, since Gone ends in both
  // cases.
  Completion<> read;
  while (IsProtectionNoticeDue()) {
    auto param = std::make_shared<Popup_Param>();
    param->OnClose = [read](PopupBase&) { read.Set(); };
    Open(param);
    co_await param->Gone;
    // The day is noted at each level, but only levels 1 and 2 look at it.
    if (read.IsDone()) co_return SaveShowUPPDate();
    // The way into a game closes it, and so does an outage. A new lobby asks for it by itself.
    bool isNewScene = false;
    // Ends with a new scene, or without one as soon as the lobby connection stands.
    do isNewScene = co_await Dialogs::WaitForNextScene();
    while (!isNewScene && !Managers::LobbyNetwork().IsLSConnected());
    // In a game the loop goes round and shows the notice again if it is still due. In the same
    // scene it does so only if no such popup is open already, which avoids a second one.
    if (isNewScene ? !LocatorHelper::IsInGame()
                   : static_cast<bool>(Managers::Popup().FindPopup<Popup_UPP>(PopupName)))
      co_return;
  }
}

void Popup_UPP::Open(std::shared_ptr<Popup_Param> PopupParam) {
  Managers::Popup().CreatePopup<Popup_UPP>(PopupName, POPUP_DEPTH::STAGE_00, std::move(PopupParam));
}

// No mark means not shown yet. The comparison is for inequality, so a mark from a later day counts
// as another day too. An unreadable mark gives false.
bool Popup_UPP::IsShowUPPDate() {
  std::string mark = Preferences::GetString(ShownTodayKey());
  auto shown = DateTime::TryParse(mark, CurrentCulture());
  return mark.empty() || (shown && shown->Date() != ServerToday());
}

void Popup_UPP::SaveShowUPPDate() {
  // IsShowUPPDate reads this text back with the current culture, so the format here and the
  // parsing there must change together.
  Preferences::SetString(ShownTodayKey(), ServerToday().ToText("d"));
  Preferences::Save();
}

void Popup_UPP::OnStarted() {
  int level = ProtectionLevel();
  // Levels count from 1 and the controls from 0. Past this test level - 1 is a valid index.
  if (!rtPopupSize || level < 1 || level > std::ssize(StepControls)) return;
  btnCloseButton->object->SetActive(level < kFirstStrictLevel);
  // Exactly one control ends up active. For level 2 the comparisons are 1 == 2, 2 == 2 and 3 == 2.
  for (int each = 1; const auto& control : StepControls)
    control->object->SetActive(each++ == level);
  // One size for each of the first four levels; a higher level keeps the size it has.
  constexpr Vec2 kSizes[] = {{656, 490}, {656, 490}, {656, 511}, {729, 490}};
  if (level <= std::ssize(kSizes)) rtPopupSize->SetSize(kSizes[level - 1]);

  const UPPStepControl& step = *StepControls[level - 1];
  // A step control may lack some of the buttons; those are passed over.
  auto bind = [this](const Ref<Button>& button, auto handler) {
    if (button) button->onClick.Add(this, handler);
  };
  bind(step.ProgramButton, &Popup_UPP::OnClickProgram);
  bind(step.ConfirmButton, &Popup_UPP::OnClickConfirm);
  bind(step.GameStopButton, &Popup_UPP::OnClickGameStop);
  bind(step.UPPTestButton, &Popup_UPP::OnClickUPPTest);

  using namespace Utils::Time;
  const auto& account = MyInfo::Instance().userInfo_client;
  WriteText(step.StepText, LocalizeWapper::Format("POPUP_UPP_STEP_DESC", level));
  WriteText(step.UsageTimeText,
            SetTimeForRoulette(account.uppPlayTime, TIME_HOUR | TIME_MIN, false));
  // Whole units of 10,000, with the rest dropped: 1,234,567 is shown as 123.
  WriteText(step.PurchaseAmountText, LocalizeWapper::Format("POPUP_UPP_PURCHASING_AMOUNT",
                                                            account.uppBillingMoney / 10'000));
  WriteText(step.RestictionTimeText,
            LocalizeWapper::Format("POPUP_UPP_RESTRICTION_DATE", ProtectionEnd()));
}

void Popup_UPP::OnClickProgram() { Forget(Managers::VyrexWebView().ShowUPPInfo({})); }

void Popup_UPP::OnClickConfirm() {
  if (ProtectionLevel() == 1 || ProtectionLevel() == 2)
    OnClickClose();
  else
    OnClickGameStop();
}

void Popup_UPP::OnClickGameStop() { Managers::Publisher().CurrentPlatform().QuitApplication(); }

Routine Popup_UPP::OnClickUPPTest() {
  auto settings = vyrex::WebViewSettings::GetDefaultSettings();
  settings.isShowClose = false;
  auto state = co_await Managers::VyrexWebView().ShowUPPTest(MyInfo::Instance().PID(),
                                                             GetCurrentUPPGameCode(), settings);
  // Any other state leaves the notice open.
  if (state == vyrex::WebState::Close || state == vyrex::WebState::Success) OnClickClose();
}

// Hold'em goes by a separate code on the platform, while other games keep theirs. The range relies
// on the order of the constants, so a code added between baccarat and slot counts as a game.
// Anywhere else gives 0.
int Popup_UPP::GetCurrentUPPGameCode() {
  int code = LocatorHelper::GetLocationGameCode();
  if (code == GAME_CODE_HOLDEM) return kPlatformHoldemCode;
  bool isGame = IsPokerGame(code) || (code >= GAME_CODE_BACCARAT && code <= GAME_CODE_SLOT);
  return isGame ? code : 0;
}

}  // namespace client
