#include "features/shop/free_charge_datas.h"

#include "app/screen.h"
#include "protocol/Kavrin/Lobby/FreeCharge_Ntf.h"

namespace client {

FIELDS(FreeChargeDatas)

void FreeChargeDatas::SetFreeChargeInfo(Held<Kavrin::Lobby::FreeCharge_Ntf> notice) {
  constexpr int kOfMembers = 2;  // has no popup
  if (notice && notice->freeChargeType == kOfMembers) {
    MyInfo::Instance().userInfo_client.members_freeChargeCount = notice->remainCount;
    notice = nullptr;
  }
  FreeCharge = std::move(notice);
}

}  // namespace client
