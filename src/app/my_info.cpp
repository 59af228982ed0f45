/*
 * Picks the player's ID: the platform sign-in's, or that in DevelopHelper's data when it is empty.
 */
#include "app/my_info.h"

#include "app/managers.h"
#include "platform_sdk/wrappers.h"
#include "startup/develop_helper.h"

namespace client {

FIELDS(MyInfo)

std::string MyInfo::PID() const {
  std::string pid = Managers::VyrexAuth().GetPID();
  return pid.empty() ? DevelopHelper::Data().ID : pid;
}

}  // namespace client
