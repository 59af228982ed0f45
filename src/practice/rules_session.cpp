// Signing in, signs of life and what a client asks about itself.
#include "practice/house.h"
#include "practice/missions/activity.h"
#include "practice/platform_service.h"
#include "practice/profile/profiles.h"
#include "practice/rules.h"
#include "practice/security/safeguards.h"
#include "practice/shop/shop.h"
#include "practice/tables/tables.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/GameAliveCheck_Req.h"
#include "protocol/Kavrin/Lobby/ClientAliveCheck_Req.h"
#include "protocol/Kavrin/Lobby/ConnectorVersion_Req.h"
#include "protocol/Kavrin/Lobby/GetOneTimeToken_Req.h"
#include "protocol/Kavrin/Lobby/ItemBagList_Req.h"
#include "protocol/Kavrin/Lobby/LevelInfo_Ntf.h"
#include "protocol/Kavrin/Lobby/Login_Req.h"
#include "protocol/Kavrin/Lobby/Logout_Req.h"
#include "protocol/Kavrin/Lobby/MyMoney_Req.h"
#include "protocol/Kavrin/Lobby/PlayerIDConvertCheck_Req.h"
#include "protocol/Kavrin/Lobby/Slot_Leave_Room_Req.h"
#include "protocol/Kavrin/Lobby/UserSleepMode_Req.h"
#include "terminal/commands.h"

namespace client::practice {

using namespace Kavrin;
using namespace Kavrin::Lobby;

namespace {
// Checks the token with the platform. Players unknown to the platform are those of tests, and pass.
bool IsSignedIn(const std::string& pid, const std::string& token) {
  // Without a platform service in the program there is nothing to check against, so everyone
  // passes.
  const auto* platform = App::Current().FindState<PlatformService>();
  if (!platform) return true;
  auto account = std::ranges::find(platform->accounts, pid, &PlatformService::Account::pid);
  // The order of the two tests matters, as the end iterator must not be dereferenced. A known
  // account needs exactly its current access token.
  return account == platform->accounts.end() || account->accessToken == token;
}
}  // namespace

RULE(ConnectorVersion_Req) {
  // Both versions repeat what the client sent, so whatever version it has, it finds the two equal.
  answer.ServerConnectorVersion = answer.ClientConnectorVersion = request.gsConnectorVersion;
}
RULE(GetOneTimeToken_Req) { answer.oneTimeToken = "one-time-token-of-" + request.pid; }
RULE(PlayerIDConvertCheck_Req) { answer.pid = request.pid; }
RULE(Login_Req) {
  // A refusal returns before client.player is set, so the session gets no player from a failed
  // attempt.
  if (!IsSignedIn(request.loginInfo.pid, request.authInfo.token)) {
    answer.errorCode = static_cast<int32_t>(ErrorCode::ErrorCode_InvalidToken);
    return;
  }
  // The session points to the operator's own player and holds no copy, so changes to the account
  // are shared. The calls below rely on this pointer being set.
  client.player = &Operator::Current().Player(request.loginInfo.pid);
  client.player->account.dtLogin = DateText(WallSeconds());
  NoteSignIn(client);
  Profiles::Current().SignIn(*client.player, answer);
  SignInSafeguards(client, answer);
  // The account and the items are copied into the answer after the steps above, so anything these
  // change on the player is already included.
  answer.userInfo_client = client.player->account;
  answer.itemBag = client.player->items;
  answer.message_size = 100;
  answer.gameServiceInfos = House::Tiles();
  answer.reconnectGameServerInfo = Tables::Current().WayBack(*client.player);
  // The answer has no place for the next levels, so one notice goes out for each currency. Each
  // has its own object, as SendLater is given shared ownership.
  for (MONEYTYPE side : {MONEYTYPE::MONEYTYPE_MONEY, MONEYTYPE::MONEYTYPE_GOLD}) {
    auto next = std::make_shared<LevelInfo_Ntf>();
    next->moneyType = static_cast<int32_t>(side);
    next->nextLevelInfo =
        LevelAfter(side == MONEYTYPE::MONEYTYPE_GOLD ? client.player->account.pokerChipLevel
                                                     : client.player->account.fyxCoinLevel,
                   side);
    client.SendLater(0, next);
  }
}
RULE(ClientAliveCheck_Req) { answer.serverTimestamp = WallSeconds(); }
RULE(GameAliveCheck_Req) { answer.serverTimestamp = WallSeconds(); }
RULE(MyMoney_Req) {
  // Type 2 stands for chips, and every other value is answered with the common money. Only chips
  // have a fractional part here; for money it is 0.
  bool isChips = request.moneyType == 2;
  answer.moneyType = request.moneyType;
  answer.money = isChips ? player.account.coin : player.account.money;
  answer.moneyFloat = isChips ? player.account.coinFloat : 0;
}
RULE(ItemBagList_Req) {
  answer.itemBag = player.items;
  answer.periodicItemBag = PeriodicBagOf(player);
}

// Nothing is kept of these: they always succeed.
RULE(Logout_Req) {}
RULE(UserSleepMode_Req) {}
RULE(Slot_Leave_Room_Req) {}

COMMAND(drop, "lobby|game", "practice: that server breaks off its connections") {
  if (arguments != "lobby" && arguments != "game")
    throw CommandError(Say("say drop lobby, or drop game"));
  // Other words have been refused above, so whatever is not the lobby is the game server.
  Server& server = arguments == "lobby" ? Operator::Current().lobby : Operator::Current().game;
  // Nobody being connected is reported as an error, so the command can't seem to have worked. The
  // loop below takes the first session anew each time, because closing one changes the map, and it
  // ends only if Close() removes the session. The copied pointer keeps the session alive during
  // the call.
  if (server.Sessions().empty()) throw CommandError(Say("nobody is connected to that server"));
  while (!server.Sessions().empty()) std::shared_ptr(server.Sessions().begin()->second)->Close();
  return "";
}

// What the next such request gets in place of its answer; "any" is whichever comes next.
static std::string Spoil(const std::string& arguments, std::string_view usage, bool isSilent,
                         bool needsCode) {
  std::istringstream words(arguments);
  // The three commands below differ in two flags: silence sets isSilent, and refuse alone demands
  // a code. With empty, the code keeps its default.
  Operator::Mishap mishap{.isSilent = isSilent};
  // The code is read only where it is needed. A missing or unreadable one, as in "refuse
  // BuyItem_Req abc", brings up the usage, while further words are ignored.
  if (!(words >> mishap.request) || (needsCode && !(words >> mishap.errorCode)))
    throw CommandError(Say("say {0}", usage));
  // An empty name stands for any request, so "refuse any 4030" is stored with the code 4030 and no
  // name.
  if (mishap.request == "any") mishap.request.clear();
  // There is room for one mishap, so a second command before the next request replaces the first.
  Operator::Current().nextMishap = mishap;
  return "";
}
COMMAND(refuse, "REQUEST CODE", "practice: the next such request (or any) gets that error code") {
  return Spoil(arguments, "refuse BuyItem_Req 4030", false, true);
}
COMMAND(empty, "REQUEST", "practice: the next such request (or any) is answered without data") {
  return Spoil(arguments, "empty BuyItem_Req", false, false);
}
COMMAND(silence, "REQUEST", "practice: the next such request (or any) is never answered") {
  return Spoil(arguments, "silence BuyItem_Req", true, false);
}

}  // namespace client::practice
