#pragma once
#include "app/hub/my_info.h"
#include "protocol/Kavrin/VIPInfoList.h"

namespace client {

// What the VIP grades give, and what the player has paid toward them.
class VIPDatas : public Component {
  COMPONENT(VIPDatas, Component)
 public:
  static constexpr int MAX_VIP_LEVEL = 6;

  Kavrin::VIPInfoList VIPInfo;
  int PayAmount = 0;
  int NextMonthVipGrade = 0;
  int NextMonthPayAmount = 0;
  int LastMonthVipGrade = 0;

  // Takes over the grades, the payments and the player's own grade from a message.
  template <class Message>
  void SetStanding(const Message& message) {
    VIPInfo = message.listVIPInfo;
    PayAmount = message.payAmount;
    NextMonthVipGrade = message.nextMonthVipGrade;
    NextMonthPayAmount = message.nextMonthPayAmount;
    LastMonthVipGrade = message.lastMonthVipGrade;
    MyInfo::Instance().SetVipGrade(message.vipGrade);
  }

  const Kavrin::VIPInfo* GetVIPGradeBenefit(int grade) const {  // null: none
    auto found = std::ranges::find(VIPInfo.vecVIPInfos, grade, &Kavrin::VIPInfo::vipGrade);
    return found == VIPInfo.vecVIPInfos.end() ? nullptr : &*found;
  }
  // From 0 at grade 1 to 1 at the top grade; the step above `nextGrade` fills with the payments.
  float GetTargetVIPGradeGaugeValue(int nextGrade, int targetGrade) const;
  int GetTargetVIPGradeRequiredAmount(int targetGrade) const;  // what is still to be paid
};

}  // namespace client
