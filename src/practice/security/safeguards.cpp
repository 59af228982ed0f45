/*
 * Answers the lobby's requests about the second password, the safe, the loss limit, the chip bank
 * and closing the account. The state lives in two places: the check of the second password is in
 * the player's profile and is saved with it, while the safe and the limits are in a map of the
 * run, keyed by the account's pid. A safe goes through an order of calls: setting a password
 * creates it, a matching check opens it, and money or chips move only while it is open. Signing in
 * closes it again.
 */
#include "practice/security/safeguards.h"

#include "engine/io/crypto.h"
#include "engine/io/files.h"
#include "practice/missions/activity.h"
#include "practice/platform_service.h"
#include "practice/profile/profiles.h"
#include "practice/rules.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/Lobby/CheckSafeInfoPassword_Req.h"
#include "protocol/Kavrin/Lobby/GetSafeInfo_Req.h"
#include "protocol/Kavrin/Lobby/GoldBank_Req.h"
#include "protocol/Kavrin/Lobby/LawLimitMoneyInfo_Req.h"
#include "protocol/Kavrin/Lobby/LimitMoneyChange_Req.h"
#include "protocol/Kavrin/Lobby/Login_Ans.h"
#include "protocol/Kavrin/Lobby/SAFE_ACTION.h"
#include "protocol/Kavrin/Lobby/SAFE_GOODS.h"
#include "protocol/Kavrin/Lobby/ThirdAuthChangePassword_Req.h"
#include "protocol/Kavrin/Lobby/ThirdAuthJoin_Req.h"
#include "protocol/Kavrin/Lobby/ThirdAuthStatus_Ntf.h"
#include "protocol/Kavrin/Lobby/ThirdAuthTerminate_Req.h"
#include "protocol/Kavrin/Lobby/ThirdAuth_Req.h"
#include "protocol/Kavrin/Lobby/UpdateSafeInfo_Req.h"
#include "protocol/Kavrin/Lobby/UpdateSafePassword_Req.h"
#include "protocol/Kavrin/Lobby/ZuzaduDorurWithdrawCheck_Req.h"
#include "protocol/Kavrin/Lobby/ZuzaduDorurWithdraw_Req.h"
#include "protocol/Kavrin/THIRDAUTHSTATE.h"
#include "protocol/Kavrin/UserInfo_VPClient.h"

namespace client::practice {

using namespace Kavrin;
using namespace Kavrin::Lobby;

namespace {

int Code(ErrorCode code) { return static_cast<int>(code); }

// What travels in place of a password opens the account as well as the password does, so only a
// check of it is kept.
std::string CheckOf(const Player& player, const std::string& digest) {
  // The pid is the salt, so the same digest gives two players different checks. A stored check can
  // therefore be compared only by computing it again with the same pid.
  return crypto::Hex(crypto::Sha256(player.account.pid + ":" + digest));
}

// Returns 0 on a match. A player without a second password has an empty string stored, which no
// 64-digit hash equals, so he gets the wrong-password error too.
int VerifySecondPassword(const Player& player, const std::string& digest) {
  return Profiles::Current().Of(player).secondPassword == CheckOf(player, digest)
             ? 0
             : Code(ErrorCode::ErrorCode_ThirdAuth_WrongPassword);
}

// Takes a finished check, not the digest from the request. An empty string removes the second
// password, since emptiness is what the other rules test for. Saving at once keeps the profile on
// disk in step.
void KeepSecondPassword(const Player& player, std::string check) {
  Profiles::Current().Of(player).secondPassword = std::move(check);
  Profiles::Current().Save();
}

// Says why the safe can't be used, or 0. With four wrong passwords another try is allowed; from
// the fifth on the safe is blocked, even for the right one.
int SafeObstacle(const Safe& safe) {
  if (safe.password.empty()) return Code(ErrorCode::ErrorCode_Safe_Not_Subscribed);
  return safe.wrongPasswords >= Safe::kAttempts ? Code(ErrorCode::ErrorCode_Safe_Password_5th_Block)
                                                : 0;
}

// Serves different answer types that share these four field names. It copies the balances as they
// are now, so it has to run after a transfer, not before.
void TellBalances(const Player& player, auto& answer) {
  answer.money = player.account.money;
  answer.coin = player.account.coin;
  answer.safeMoney = SafeguardsOf(player).safe.money;
  answer.safeCoin = SafeguardsOf(player).safe.coin;
}

}  // namespace

// The first call for a pid creates a record with the default limits and no safe. Adding other
// players to the map leaves the returned reference valid.
Safeguards& SafeguardsOf(const Player& player) {
  return RunState<std::map<std::string, Safeguards>>()[player.account.pid];
}

void SignInSafeguards(Session& client, Login_Ans& answer) {
  Player& player = *client.player;
  UserInfo_VPClient& account = player.account;
  // For play protection that begins later: its notice has no dates.
  account.protectionDate = DayText(0);
  account.protectionExpireDate = DayText(30);
  Safeguards& safeguards = SafeguardsOf(player);
  // Each login demands the safe's password anew. The count of wrong passwords is left alone, so
  // signing in again does not lift a block.
  safeguards.safe.isOpen = false;
  answer.lawLimitMoneyList = safeguards.losses;
  answer.dailyLoseMoneyLimit = safeguards.dailyLossLimit;
  auto status = std::make_shared<ThirdAuthStatus_Ntf>();
  status->thirdState = Profiles::Current().Of(player).secondPassword.empty()
                           ? THIRDAUTHSTATE::THIRDAUTHSTATE_NONE
                           : THIRDAUTHSTATE::THIRDAUTHSTATE_USE;
  client.SendLater(0, status);
}

// --- the second password

RULE(ThirdAuthJoin_Req) {
  // An existing password is refused first, so joining can't replace it. Replacing goes through
  // ThirdAuthChangePassword_Req, which asks for the old one.
  if (!Profiles::Current().Of(player).secondPassword.empty())
    answer.errorCode = Code(ErrorCode::ErrorCode_ThirdAuth_Not_Create_IsExist);
  else if (request.password != request.passwordCheck)
    answer.errorCode = Code(ErrorCode::ErrorCode_ThirdAuth_DoesNotMatchCheckPassword);
  else
    KeepSecondPassword(player, CheckOf(player, request.password));
}

RULE(ThirdAuth_Req) { answer.errorCode = VerifySecondPassword(player, request.password); }

RULE(ThirdAuthChangePassword_Req) {
  // The two entries of the new password are compared first: if they differ, that is the error
  // reported, whether or not the old password was right.
  answer.errorCode = request.newPassword == request.newPasswordCheck
                         ? VerifySecondPassword(player, request.password)
                         : Code(ErrorCode::ErrorCode_ThirdAuth_DoesNotMatchCheckPassword);
  if (answer.errorCode == 0) KeepSecondPassword(player, CheckOf(player, request.newPassword));
}

RULE(ThirdAuthTerminate_Req) {
  answer.errorCode = VerifySecondPassword(player, request.password);
  // Storing an empty check returns the player to the state without a second password, in which
  // joining is accepted again.
  if (answer.errorCode == 0) KeepSecondPassword(player, {});
}

// --- the safe

RULE(GetSafeInfo_Req) {
  // The count of wrong passwords is sent along whether or not there is an obstacle, so a blocked
  // safe reports it too.
  answer.errorCode = SafeObstacle(SafeguardsOf(player).safe);
  answer.passwordErrorCount = SafeguardsOf(player).safe.wrongPasswords;
}

RULE(UpdateSafePassword_Req) {
  answer.verifyType = request.verifyType;
  if (request.password != request.password_check) {
    answer.errorCode = Code(ErrorCode::ErrorCode_Safe_ConfirmPassword_Mismatched);
    return;
  }
  // This is also what creates the safe: SafeObstacle takes an empty check to mean that there is
  // none.
  SafeguardsOf(player).safe.password = CheckOf(player, request.password);
  SafeguardsOf(player).safe.wrongPasswords = 0;
}

RULE(CheckSafeInfoPassword_Req) {
  Safe& safe = SafeguardsOf(player).safe;
  answer.errorCode = SafeObstacle(safe);
  // Assigned on every request, so a failed check also closes a safe that was open.
  safe.isOpen = answer.errorCode == 0 && safe.password == CheckOf(player, request.password);
  if (safe.isOpen) {
    safe.wrongPasswords = 0;
    TellBalances(player, answer);
    answer.safeMoneyLimit = Safe::kMoneyLimit;
    answer.safeCoinLimit = Safe::kCoinLimit;
  } else if (answer.errorCode == 0) {
    // Only a real mismatch counts; a request stopped by SafeObstacle does not. The fifth wrong
    // password still gets the plain failure with a count of 5, and the sixth request gets the
    // block.
    ++safe.wrongPasswords;
    answer.errorCode = Code(ErrorCode::ErrorCode_Safe_Password_Fail);
  }
  answer.passwordErrorCount = safe.wrongPasswords;
}

RULE(UpdateSafeInfo_Req) {
  Safe& safe = SafeguardsOf(player).safe;
  UserInfo_VPClient& account = player.account;
  bool isChips = request.goods == SAFE_GOODS::SAFE_GOODS_COIN,
       isDeposit = request.action == SAFE_ACTION::SAFE_ACTION_INPUT;
  // The pointers are set up for a deposit, from the account to the safe. A withdrawal swaps them
  // and takes the limit from the account's membership fields instead of the safe's constants.
  int64_t *from = isChips ? &account.coin : &account.money,
          *to = isChips ? &safe.coin : &safe.money;
  int64_t limit = isChips ? Safe::kCoinLimit : Safe::kMoneyLimit;
  if (!isDeposit) {
    std::swap(from, to);
    limit = isChips ? account.members_limitGold : account.members_limitMoney;
  }
  // A count below 1 is refused because a negative one would move the goods the other way.
  if (!safe.isOpen || request.goods_Count < 1 || request.goods_Count > *from) {
    answer.errorCode = Code(ErrorCode::ErrorCode_Safe_Verify_Fail);
  } else if (request.goods_Count > limit - *to) {
    // The room is found by subtraction, so a huge count can't overflow a sum. With 4'999'999'000
    // in the safe and a limit of 5'000'000'000 there is room for 1'000, and a deposit of 2'000
    // ends here.
    answer.errorCode = Code(isDeposit ? ErrorCode::ErrorCode_Safe_LimitOver
                                      : ErrorCode::ErrorCode_Safe_Out_LimitOver);
  } else {
    *from -= request.goods_Count;
    *to += request.goods_Count;
    TellBalances(player, answer);
  }
}

// --- limits, the chip bank, leaving

RULE(LawLimitMoneyInfo_Req) {
  answer.dailyLoseMoneyLimit = SafeguardsOf(player).dailyLossLimit;
  answer.changeCount = SafeguardsOf(player).limitChanges;
}

// The practice page has no field for the amount: each change halves the limit.
RULE(LimitMoneyChange_Req) {
  // The first change takes the limit from 330'000'000'000'000 to 165'000'000'000'000, the second
  // to 82'500'000'000'000.
  SafeguardsOf(player).dailyLossLimit /= 2;
  ++SafeguardsOf(player).limitChanges;
}

RULE(GoldBank_Req) {
  UserInfo_VPClient& account = player.account;
  if (request.getGoldBank < 1 || request.getGoldBank > account.goldBank) {
    answer.errorCode = Code(ErrorCode::ErrorCode_NotEnoughCoin);
    return;
  }
  // The compound assignments change the account and yield the new balance for the answer: taking
  // 200 from a bank of 700 answers 500. The fractional part in goldBankFloat is reported but not
  // touched.
  answer.currentGoldBank = account.goldBank -= request.getGoldBank;
  answer.currentGoldBankFloat = account.goldBankFloat;
  answer.currentGold = account.coin += request.getGoldBank;
}

// Changes nothing. It gathers what the player holds in the account and in the safe; closing the
// account is a request of its own.
RULE(ZuzaduDorurWithdrawCheck_Req) {
  const UserInfo_VPClient& account = player.account;
  answer.nickname = account.nickName;
  answer.pokerChipLevel = account.pokerChipLevel;
  answer.fyxCoinLevel = account.fyxCoinLevel;
  answer.vip_grade = account.vipGrade;
  answer.money = account.money;
  answer.coin = account.coin;
  answer.safe_money = SafeguardsOf(player).safe.money;
  answer.safe_coin = SafeguardsOf(player).safe.coin;
  answer.crystal = account.crystal;
  answer.crystal_purchase = account.crystal_purchase;
  answer.goldBank = account.goldBank;
  answer.goldBankFloat = account.goldBankFloat;
}

// Whoever signs in with the same phone or provider next is a new player.
RULE(ZuzaduDorurWithdraw_Req) {
  // The player is known in two stores: the profile, which holds the check of the second password,
  // and the platform's account. Both have to go.
  Profiles::Current().Erase(player);
  PlatformService::Current().CloseAccount(player.account.pid);
}

}  // namespace client::practice
