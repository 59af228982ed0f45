#include "features/profile/members.h"

#include "app/base/extensions.h"
#include "app/ui/sprite_setter.h"
#include "protocol/Kavrin/MEMBERS_GRADE.h"

namespace client {

FIELDS(Members, ImgMebers, goMembers)

void Members::SetMembers(int grade) {
  using enum Kavrin::MEMBERS_GRADE;
  bool isStandard = grade == static_cast<int>(MEMBERS_GRADE_STANDARD);
  bool isPremium = grade == static_cast<int>(MEMBERS_GRADE_PREMIUM);
  LudraScriptExtension::SetActiveObject(goMembers, isStandard || isPremium);
  if (ImgMebers && (isStandard || isPremium)) ImgMebers->Set(isPremium ? 1 : 0);
}

}  // namespace client
