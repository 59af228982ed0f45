/*
 * Shows one of two pictures for a membership grade and hides the badge for other grades.
 * SetMembers stores the player id it is given, and later grade updates are applied only while that
 * id is not empty and equals the player's own.
 */
#include "features/profile/members.h"

#include "app/screen.h"
#include "app/ui/sprite_setter.h"
#include "features/shop/shop_datas.h"
#include "protocol/Kavrin/MEMBERS_GRADE.h"

namespace client {

FIELDS(Members, ImgMebers, goMembers)

void Members::SetMembers(std::string pid, int grade) {
  _pid = std::move(pid);
  using enum Kavrin::MEMBERS_GRADE;
  bool isStandard = grade == static_cast<int>(MEMBERS_GRADE_STANDARD);
  bool isPremium = grade == static_cast<int>(MEMBERS_GRADE_PREMIUM);
  SetShown(goMembers, isStandard || isPremium);
  if (ImgMebers && (isStandard || isPremium)) ImgMebers->Set(isPremium ? 1 : 0);
}

void Members::OnEnabled() {
  Managers::Command().AddCommandListenerUntilDisabled(this, &Members::OnMembersUpdate);
}
void Members::OnMembersUpdate(const MembersUpdateCommand& command) {
  if (!_pid.empty() && _pid == MyInfo::Instance().PID()) SetMembers(_pid, command.membersGrade);
}

}  // namespace client
