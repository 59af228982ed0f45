// Signing in, signs of life and what a client asks about itself.
#include "practice/rules.h"
#include "protocol/Kavrin/GameAliveCheck_Req.h"
#include "protocol/Kavrin/Lobby/ClientAliveCheck_Req.h"
#include "protocol/Kavrin/Lobby/ConnectorVersion_Req.h"
#include "protocol/Kavrin/Lobby/ItemBagList_Req.h"
#include "protocol/Kavrin/Lobby/Login_Req.h"
#include "protocol/Kavrin/Lobby/MyMoney_Req.h"

namespace client::practice {

using namespace Kavrin;
using namespace Kavrin::Lobby;

namespace {
int64_t UnixSeconds() { return Clock::WallMicroseconds() / 1'000'000; }
}  // namespace

RULE(ConnectorVersion_Req) {
  answer.ServerConnectorVersion = answer.ClientConnectorVersion = request.gsConnectorVersion;
}
RULE(Login_Req) {
  client.player = &Operator::Current().Player(request.loginInfo.pid);
  answer.userInfo_client = client.player->account;
  answer.itemBag = client.player->items;
}
RULE(ClientAliveCheck_Req) { answer.serverTimestamp = UnixSeconds(); }
RULE(GameAliveCheck_Req) { answer.serverTimestamp = UnixSeconds(); }
RULE(MyMoney_Req) {
  bool isChips = request.moneyType == 2;
  answer.moneyType = request.moneyType;
  answer.money = isChips ? player.account.coin : player.account.money;
  answer.moneyFloat = isChips ? player.account.coinFloat : 0;
}
RULE(ItemBagList_Req) { answer.itemBag = player.items; }

}  // namespace client::practice
