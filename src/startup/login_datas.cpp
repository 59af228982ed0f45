/*
 * Finds the last ban entry whose converted nickname matches, or null; the pointer leads into
 * BanList, so clearing that ends it.
 */
#include "startup/login_datas.h"

#include "app/screen.h"

namespace client {

FIELDS(LoginDatas)

const Kavrin::BanStatus* LoginDatas::GetBanStatus(std::string_view nickname) const {
  const Kavrin::BanStatus* last = nullptr;
  for (const Kavrin::BanStatus& status : BanList)
    if (Utils::String::ConvertNickName(status.nickName, true) == nickname) last = &status;
  return last;
}

}  // namespace client
