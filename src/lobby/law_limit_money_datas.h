#pragma once
#include "engine/component.h"
#include "protocol/Kavrin/LawLimitMoneyInfo.h"

namespace client {

// The legal loss limits of the games. Not built yet.
class LawLimitMoneyDatas : public Component {
  COMPONENT(LawLimitMoneyDatas, Component)
 public:
  std::vector<Kavrin::LawLimitMoneyInfo> lawLimitMoneyList;  // empty between two sign-ins
  int64_t dailyLoseMoneyLimit = 0;
};

}  // namespace client
