#include "tables/popups/profile_choices.h"

#include "app/hub/my_info.h"
#include "engine/text/format.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "lobby/navigation/locator_helper.h"
#include "protocol/Kavrin/BanStatus.h"

namespace client {

using Kavrin::Lobby::BuddyType;

RelationChoice::RelationChoice(int buddyType)
    : received(static_cast<BuddyType>(buddyType)),
      addBuddyState(ReceivedBuddyState()),
      blockState(ReceivedBlockState()) {}

eBuddyState RelationChoice::ReceivedBuddyState() const {
  return received == BuddyType::BuddyType_Buddy ? eBuddyState::BUDDY : eBuddyState::NOT_BUDDY;
}

eBlockState RelationChoice::ReceivedBlockState() const {
  return received == BuddyType::BuddyType_Block ? eBlockState::BLOCKED : eBlockState::UNBLOCKED;
}

void RelationChoice::ToggleBlock() {
  if (!MayToggleBlock()) return;
  if (IsBlocked()) addBuddyState = ReceivedBuddyState();
  blockState = IsBlocked() ? eBlockState::UNBLOCKED : eBlockState::BLOCKED;
}

void RelationChoice::ToggleBuddy() {
  if (MayToggleBuddy()) addBuddyState = IsBuddy() ? eBuddyState::NOT_BUDDY : eBuddyState::BUDDY;
}

std::vector<RelationChoice::Request> RelationChoice::Requests() const {
  std::vector<Request> requests;
  if (blockState != ReceivedBlockState()) {
    if (IsBlocked()) return {Request::Block};  // which ends a friendship too
    requests.push_back(Request::Unblock);
  }
  if (addBuddyState != ReceivedBuddyState())
    requests.push_back(IsBuddy() ? Request::AddBuddy : Request::DeleteBuddy);
  return requests;
}

KickStep NextKickStep(int ownMembersGrade, const Kavrin::BanStatus* target) {
  if (ownMembersGrade == 0) {
    if (!target || target->banWarningCount == 0) return KickStep::Warn;
    if (target->banWarningCount == 1 && target->isWarningRound) return KickStep::AlreadyWarned;
  }
  return target && target->banReserve ? KickStep::CancelKick : KickStep::Kick;
}

void ShowOwnLevel(Text& level, Image& gauge) {
  const Kavrin::UserInfo_VPClient& me = MyInfo::Instance().userInfo_client;
  bool isChips = LocatorHelper::IsPokerChip();
  auto current = static_cast<float>(isChips ? me.pokerChipCurExp : me.fyxCoinCurExp);
  auto most = static_cast<float>(isChips ? me.pokerChipMaxExp : me.fyxCoinMaxExp);
  level.text = Format("Lv.{0}", isChips ? me.pokerChipLevel : me.fyxCoinLevel);
  gauge.fillAmount = most > 0 ? std::clamp(current / most, 0.f, 1.f) : 0;
}

}  // namespace client
