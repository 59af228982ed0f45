#pragma once
#include "protocol/Kavrin/LawLimitMoneyInfo.h"

namespace Kavrin::Lobby {
struct LawLimitMoneyInfo_Ntf;
}

namespace client {

// The legal loss limits of the games.
class LawLimitMoneyDatas : public Component {
  COMPONENT(LawLimitMoneyDatas, Component)
 public:
  std::vector<Kavrin::LawLimitMoneyInfo> lawLimitMoneyList;  // empty between two sign-ins
  int64_t dailyLoseMoneyLimit = 0;

  void SetLawLimitMoneyInfoNtf(const Kavrin::Lobby::LawLimitMoneyInfo_Ntf& notice);
  void SetLawLimitMoneyInfo(std::vector<Kavrin::LawLimitMoneyInfo> list) {
    lawLimitMoneyList = std::move(list);
  }
  void SetdailyLoseMoneyLimit(int64_t limit) { dailyLoseMoneyLimit = limit; }
};

}  // namespace client
