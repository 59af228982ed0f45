/*
 * Tests what guards an account: the safe and its password, the second password at login, deletion,
 * loss limits, play protection and the notices that end a session. A fixture runs the app against
 * a practice server, whose answers a test can delay, refuse, drop or replace. The lines given to
 * Play act and check in turn, so they also state the order in which popups must come. Where the
 * screen can't tell enough, the tests look at the request that was sent, the balances or the log.
 */
#include "app/data/game_code.h"
#include "app/hub/managers.h"
#include "app/navigation/login_scene_param.h"
#include "app/popups/loading.h"
#include "app/popups/popup.h"
#include "app/texts/format.h"
#include "app/texts/time.h"
#include "engine/platform/device.h"
#include "engine/ui/button.h"
#include "engine/ui/loop_list_view.h"
#include "features/profile/settings/popup_settings.h"
#include "features/profile/sign_out.h"
#include "features/security/over_money_data.h"
#include "features/security/popup_gold_bank.h"
#include "features/security/popup_over_money.h"
#include "features/security/popup_third_password.h"
#include "features/security/popup_upp.h"
#include "features/security/safe/popup_safe_deposit.h"
#include "features/security/safe/safe_deposit_task.h"
#include "features/security/safe/safe_password_popups.h"
#include "features/support/feature_app.h"
#include "lobby/rooms/create_room_popups.h"
#include "net/network_controller_lobby.h"
#include "platform_sdk/wrappers.h"
#include "practice/missions/activity.h"
#include "practice/security/safeguards.h"
#include "protocol/Kavrin/Lobby/GetSafeInfo_Req.h"
#include "protocol/Kavrin/Lobby/GoldBank_Req.h"
#include "protocol/Kavrin/Lobby/ITEM_SUB_CATEGORY.h"
#include "protocol/Kavrin/Lobby/Lobby_QuickStart_Req.h"
#include "protocol/Kavrin/Lobby/UpdateSafeInfo_Req.h"
#include "protocol/Kavrin/Lobby/ZuzaduDorurWithdraw_Req.h"
#include "protocol/Kavrin/MEMBERS_GRADE.h"

namespace client {

using namespace Kavrin::Lobby;
using enum Kavrin::MEMBERS_GRADE;

namespace {

// Inherits the running app, so the tests use its members directly, and each test starts with a new
// one.
struct AccountSecurity : testing::Test, FeatureApp {
  void EnterDigits(std::string_view digits) {
    for (char digit : digits) app.Press(std::string("Digit") + digit);
  }
  // Goes from a safe without a password to one that has 482913, typed a second time to confirm it.
  void SetSafePassword() {
    Forget(SafeDepositTask::Open());
    Play({"press Set a password", "press Prove who you are"});
    EnterDigits("482913");
    Play({"press Next"});
    EnterDigits("482913");
    Play({"press Done", "press OK"});
  }
  void TrySafePassword(std::string_view digits) {
    // After a wrong attempt the password popup stays open, so the safe is opened just when the
    // popup isn't there.
    if (!Find<PopupSafeDepositPassward>()) Forget(SafeDepositTask::Open());
    app.Run(1);
    EnterDigits(digits);
    Play({"press OK"});
  }
};

TEST_F(AccountSecurity, TheSafeMovesExactAmountsAlsoWhenClosedMeanwhile) {
  SetSafePassword();
  TrySafePassword("482913");
  int64_t chips = Me().Coin();
  // The amount is 2 to the 24th plus 1, which a float would round to 16777216.
  Play({"press _switch", "type inputMoney 16777217"});  // a float can't hold it
  app.Press(Find<PopupSafeDeposit>()->BtnConfirm);
  // The popup goes while the request is under way; the amount must still be moved, and just once.
  Managers::Popup().CloseAllPopup();
  app.Run(1);
  EXPECT_EQ(Me().Coin(), chips - 16'777'217);
  Play({"press OK"});

  TrySafePassword("482913");
  // More is asked for than the safe holds. Back closes the notice, and the field then has the most
  // that can be taken, 16,777,217, which brings the chips back to where they began.
  Play({"press _switch", "press Take out", "type inputMoney 99999999", "expect at most", "back",
        "press BtnConfirm"});
  EXPECT_EQ(Me().Coin(), chips);
  // Neither the password nor its hash may be written to the log; both searches have to come back
  // empty.
  EXPECT_EQ(LogLineWith("482913") + LogLineWith(Utils::String::GetHashString("482913")), "");
}

TEST_F(AccountSecurity, AnAmountFromTheChipBankIsTypedDigitByDigit) {
  // Set in the client's data alone, which is enough here because the request is examined and not
  // the balance after it.
  Me().userInfo_client.goldBank = 1'000'000;
  PopupGoldBank::CreatePopup();
  Play({"type ShowGold 150000", "press BtnConfirm"});
  auto request = op.WaitFor<GoldBank_Req>();
  ASSERT_TRUE(request);
  EXPECT_EQ(request->getGoldBank, 150'000);
}

TEST_F(AccountSecurity, FiveWrongPasswordsLockTheSafe) {
  SetSafePassword();
  for (int attempt = 1; attempt <= 5; ++attempt) {
    TrySafePassword("000000");
    EXPECT_EQ(app.Shows("The safe is locked"), attempt == 5);
    Play({"press OK"});
    // The rest is done once, after the fourth attempt, when 5 - 4 = 1 is left and a refusal
    // counted by mistake would lock the safe too early.
    if (attempt != 4) continue;
    op.nextMishap = {.request = "CheckSafeInfoPassword_Req", .errorCode = 7};
    TrySafePassword("000000");  // refused for another reason, which counts no attempt
    Play({"expect (7)", "press OK", "expect 1 of 5", "press resetBtn"});
  }
  EXPECT_FALSE(Find<PopupSafeDepositPassward>());
  // Opening a locked safe leads through the proof of identity straight to a new password.
  Forget(SafeDepositTask::Open());
  Play({"expect The safe is locked", "press OK", "press Prove who you are", "expect New password"});
}

TEST_F(AccountSecurity, ANewSafePasswordBringsNewAttempts) {
  SetSafePassword();
  TrySafePassword("000000");
  Play({"press OK", "expect 4 of 5", "press PasswardBtn", "press Prove who you are"});
  EnterDigits("111213");
  Play({"press Next"});
  EnterDigits("111213");
  // One wrong attempt had left 4; the new password brings the count back to 5.
  Play({"press Done", "press OK", "expect 5 of 5"});
}

TEST_F(AccountSecurity, ATimeOutLeavesNothingLocked) {
  op.Ignore<GetSafeInfo_Req>();
  Forget(SafeDepositTask::Open());
  // Longer than the client waits for an answer, so the time-out has passed when the indicator is
  // checked.
  app.Run(16);
  EXPECT_TRUE(app.TookError(""));
  EXPECT_FALSE(Managers::Indicator().IsShow());
}

TEST_F(AccountSecurity, AConnectionLostDuringAMoveLeavesTheBalancesRight) {
  SetSafePassword();
  TrySafePassword("482913");
  int64_t money = Me().Money();
  // The server hangs up instead of moving the money, so the balance must stay as it was.
  op.On<UpdateSafeInfo_Req>([](practice::Session& client, const auto&) { client.Close(); });
  Play({"type inputMoney 2", "press BtnConfirm"});
  app.Run(20);
  EXPECT_FALSE(Managers::Indicator().IsShow());
  EXPECT_EQ(Me().Money(), money);
  Play({"expect connection to the server was lost", "press OK"});
  EXPECT_TRUE(Reaches("Scene_Login"));
  EXPECT_FALSE(Find<PopupSafeDeposit>());
}

TEST_F(AccountSecurity, TheSecondPasswordIsAskedOfEachAccount) {
  Popup_ThirdPassword_Join::Open();
  Play({"type passwordInput open5esame", "type PasswordConfirmInput open5esame"});
  EXPECT_FALSE(app.Shows("open5esame"));
  // The terminal repeats its lines, so a typed password has to be replaced there as well.
  EXPECT_EQ(TerminalPlayer::Echo("type passwordInput open5esame"), "type passwordInput ***");
  Play({"press OK", "press OK"});
  Managers::LobbyNetwork().Disconnect();
  GoToLoginScene();
  // Back must not get past the question: the next line still types into it, and a wrong password
  // is refused before the right one is accepted.
  Play({"expect Connect again within 60", "press Connect again", "expect Second password within 60",
        "back", "type passwordInput wrong", "press OK", "expect does not match", "press OK",
        "type passwordInput open5esame", "press OK"});
  EXPECT_TRUE(Reaches("Scene_Lobby"));
  EXPECT_TRUE(Popup_ThirdPassword_Login::isLoginComplete());
  EXPECT_EQ(LogLineWith("open5esame") + LogLineWith(Utils::String::GetHashString("open5esame")),
            "");
  // Signing out has to forget that the password was given, or the next account would get in
  // without being asked.
  Forget(SignOutOfPlatform());
  app.Run(2);
  EXPECT_FALSE(Popup_ThirdPassword_Login::isLoginComplete());
  GoToLoginScene();
  Play({"expect Guest within 60", "press Guest", "expect Second password within 60"});
}

TEST_F(AccountSecurity, OnlySuccessDeletesTheAccount) {
  // Expects the account settings to be open and goes through each confirmation up to the last
  // press, leaving the outcome to the caller.
  auto withdraw = [&] {
    Play({"press Delete account", "press OK", "press Prove who you are", "press Go on",
          "type _inputField I want to leave", "press Delete for good"});
  };
  PopupSettings::Open(PopupSettings::CategoryType::Basic);
  Play({"press Account"});
  for (int code : {31, 32, 7}) {
    ZuzaduDorurWithdraw_Ans refusal;
    refusal.errorCode = code;
    op.Answer(refusal);
    withdraw();
    EXPECT_FALSE(app.Shows("Your account is deleted")) << code;
    Play({"press OK"});
    // A refusal must leave him signed in, so that the next turn can start from the same settings.
    EXPECT_TRUE(Managers::VyrexAuth().IsLoggedIn());
  }
  op.Ignore<ZuzaduDorurWithdraw_Req>();
  withdraw();
  Play({"expect The server does not answer within 20", "press OK"});
  EXPECT_TRUE(app.TookError("timed out"));
  // Ends the silence, so that the last attempt is handled by the server's usual rule.
  op.FollowRule<ZuzaduDorurWithdraw_Req>();
  // Remembered now, because the guest who signs in afterwards must get another ID.
  const std::string deleted = Me().PID();
  withdraw();
  Play({"expect Your account is deleted", "press OK"});
  EXPECT_TRUE(Reaches("Scene_Login"));
  EXPECT_FALSE(Managers::VyrexAuth().IsLoggedIn());
  Play({"expect Guest within 60", "press Guest"});
  EXPECT_TRUE(Reaches("Scene_Lobby"));
  EXPECT_NE(Me().PID(), deleted) << "his purchases would count as the new player's";
}

TEST_F(AccountSecurity, LossLimitsWarnAndThenBlock) {
  Play({"account losing"});
  // True means that a popup has come up, both for the warning and at the limit; the difference is
  // that "Play on" is gone once the limit is reached.
  EXPECT_TRUE(Me().ActivateLossLimitMoneyPopup(GAME_CODE_POKER, 0, 0));
  Play({"expect near 330 trillion", "press Play on", "account lost"});
  EXPECT_TRUE(Me().ActivateLossLimitMoneyPopup(GAME_CODE_POKER, 1, 0));
  Play({"expect Loss limit reached", "gone Play on"});
}

TEST_F(AccountSecurity, PlayingOnAfterAWarningLeadsToTheTable) {
  // The losses come after the list of tables is open, so the warning meets the press on Semi-pro.
  Play({"press FyxCoin games", "wait 3", "press Badugi", "account losing", "press Semi-pro"});
  // Holds the answer back for a second, so that the indicator can be seen while the table is
  // awaited.
  op.latency = 1;
  Play({"press Play on"});
  EXPECT_TRUE(Managers::Indicator().IsShow()) << "another table could be pressed meanwhile";
  EXPECT_TRUE(Reaches("Scene_Game_Badugi"));
}

TEST_F(AccountSecurity, PlayingOnAfterAWarningMakesTheRoomThatWasAskedFor) {
  Play({"press FyxCoin games", "wait 3", "press Badugi", "wait 3", "account losing"});
  Forget(Popup_CardGamePokerChipCreateRoom::Open());
  app.Run(1);
  Ref<Popup_CardGamePokerChipCreateRoom> popup = Find<Popup_CardGamePokerChipCreateRoom>();
  popup->OnClick_Seed(popup->seedButtons.back());
  Play({"press Players2", "press Create"});
  // Nothing may be sent before the warning is answered.
  EXPECT_FALSE(op.Take<Lobby_QuickStart_Req>());
  Play({"press Play on"});
  // The request sent after the warning has to keep what was chosen before it: a new room, for 2
  // players.
  auto request = op.WaitFor<Lobby_QuickStart_Req>(5);
  ASSERT_TRUE(request);
  EXPECT_EQ(request->requestType, Kavrin::ROOM_REQUEST_TYPE::ROOM_REQUEST_TYPE_CREATEROOM);
  EXPECT_EQ(request->number, 2);
}

TEST_F(AccountSecurity, PlayProtectionComesOnceADayAtLowLevels) {
  // Each command raises the level by one. Level 1 gives a notice that Back doesn't simply close,
  // level 2 on the same day gives none, and level 3 is shown again.
  Play({"account protected", "expect protection level 1", "back", "press Stay",
        "press ConfirmButton", "account protected", "gone protection level", "account protected",
        "expect protection level 3"});
  // The first four characters are the year, so the check doesn't depend on how the rest of the
  // date is written.
  const std::string end = practice::DayText(30);  // "2030-01-31 00:00:00"
  EXPECT_TRUE(app.Shows("Protected until: " + end.substr(0, 4))) << app.ScreenInWords();
  // Without the close button he can't put the notice of level 3 aside.
  EXPECT_FALSE(Find<Popup_UPP>()->btnCloseButton->IsActive());
}

TEST_F(AccountSecurity, AnOutageDoesNotLeadPastThePlayProtection) {
  Play({"account protected", "press ConfirmButton", "account protected", "account protected",
        "expect protection level 3"});
  // The outage takes the notice away, so it has to return once the connection is back, or he could
  // play on.
  Device::Current().reachability = Reachability::NotReachable;
  app.Run(2);
  EXPECT_FALSE(Find<Popup_UPP>());
  Device::Current().reachability = Reachability::ReachableViaLocalNetwork;
  Play({"expect protection level 3 within 40"});
}

TEST_F(AccountSecurity, AConnectionThatEndsWhileANoticeOpensIsReportedAfterIt) {
  // Try is used instead of Play, so that the connection ends while the notice is still opening.
  EXPECT_EQ(app.Try("account warned"), "");
  op.lobby.Close();
  Play({"expect I understand within 5", "press I understand",
        "expect connection to the server was lost within 5"});
}

TEST_F(AccountSecurity, NoticesOutliveTheChangeOfSceneThatClosesThem) {
  // The command comes while the table is loading, so the change of scene would close the notice;
  // it has to be there at the table.
  Play({"press FyxCoin games", "wait 3", "press Badugi", "expect Semi-pro", "press Semi-pro",
        "expect Start within 30", "press Start", "account protected"});
  EXPECT_TRUE(Reaches("Scene_Game_Badugi"));
  Play({"expect protection level 1 within 30", "press ConfirmButton", "account restricted",
        "account restricted"});
  EXPECT_TRUE(Reaches("Scene_Lobby"));
  Play({"expect Account restricted within 30", "press Use another account"});
  EXPECT_TRUE(Reaches("Scene_Login"));
  // Two restrictions were sent, but reading the notice once settles them; time passes to show that
  // no second one follows.
  app.Run(15);
  EXPECT_FALSE(app.Shows("Account restricted")) << "it has been read";
}

TEST_F(AccountSecurity, AStandardMemberIsOfferedAHigherLimit) {
  auto& account = Me().userInfo_client;
  // Puts the end of the membership an hour ahead, so that the grades set below are in force.
  account.members_expireTime = Utils::Time::GetNowTimeFromServer() + 3600;
  for (auto grade : {MEMBERS_GRADE_STANDARD, MEMBERS_GRADE_PREMIUM}) {
    account.members_grade = static_cast<int>(grade);
    account.overMoney = 500;
    Forget(Popup_OverMoney::OpenAsync(ITEM_SUB_CATEGORY::FYXCOIN, {.overFyxCoin = 500}));
    app.Run(1);
    EXPECT_EQ(Find<Popup_OverMoney>()->_btnBuy->IsActive(), grade == MEMBERS_GRADE_STANDARD);
    // The standard member keeps his 500 over the limit while he is offered more; for the premium
    // member it is cleared.
    EXPECT_EQ(account.overMoney, grade == MEMBERS_GRADE_STANDARD ? 500 : 0);
    Managers::Popup().CloseAllPopup();
    app.Run(1);
  }
}

TEST_F(AccountSecurity, AnEndedSessionLeadsToTheLoginAlsoByTheBackButton) {
  // The kick comes while the restriction is on the screen and takes its place, and Back then has
  // to work like the notice's own button.
  Play({"account restricted", "expect Account restricted", "account kicked",
        "expect ended your session", "back"});
  EXPECT_TRUE(Reaches("Scene_Login"));
  // Left set, the flag would stay in force for the next login.
  EXPECT_FALSE(Managers::LobbyNetwork().dontDispatchMsg);
  app.Run(3);
  EXPECT_FALSE(app.Shows("Account restricted")) << "the later notice counts";
}

}  // namespace

}  // namespace client
