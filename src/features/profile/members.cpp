#include "features/profile/members.h"

#include "app/extensions.h"
#include "protocol/Kavrin/MEMBERS_GRADE.h"
#include "tables/base/sprite_setter.h"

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
