// The game server. It has no tables yet: whoever comes with a ticket is sent back to the lobby.
#include "practice/rules.h"
#include "protocol/Kavrin/Baccarat/BaccaratQuickStart_Req.h"
#include "protocol/Kavrin/BlackJack/BlackJackQuickStart_Req.h"
#include "protocol/Kavrin/QuickStart_Req.h"
#include "protocol/Kavrin/Taisai/TaisaiQuickStart_Req.h"

namespace client::practice {

namespace {
constexpr int kTableHasEnded = 1801;
}

RULE(Kavrin::QuickStart_Req) {
  answer.errorCode = kTableHasEnded;
  answer.quickStartInfo = request.quickStartInfo;
}
RULE(Kavrin::Baccarat::BaccaratQuickStart_Req) {
  answer.errorCode = kTableHasEnded;
  answer.casinoQuickStartInfo = request.casinoQuickStartInfo;
}
RULE(Kavrin::BlackJack::BlackJackQuickStart_Req) {
  answer.errorCode = kTableHasEnded;
  answer.casinoQuickStartInfo = request.casinoQuickStartInfo;
}
RULE(Kavrin::Taisai::TaisaiQuickStart_Req) {
  answer.errorCode = kTableHasEnded;
  answer.casinoQuickStartInfo = request.casinoQuickStartInfo;
}

}  // namespace client::practice
