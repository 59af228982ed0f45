/*
 * Gives the Hold'em sources short access to the table, its room and common view effects. The room
 * helpers read shared state at each call and keep no copy.
 */
#include "tables/holdem/holdem_common.h"

#include "app/hub/context_manager.h"
#include "tables/poker/room/game_room_info.h"

namespace client::holdem {

// The Hold'em scene must exist, as its pointer is dereferenced here; Channel depends on this too.
HoldemSceneRoot& TableRoot() { return *Managers::Context().HoldemScene(); }

const Kavrin::RoomInfo& Room() { return GameRoomInfo::Instance().RoomInfo.ri; }

const Kavrin::ChannelConfigInfo* Channel() {
  // The channel code comes from the last table snapshot, so that must have been taken first.
  return GameRoomInfo::Instance().GetHoldemChannelConfig(TableRoot().Data.HDRoomInfo.channelCode);
}

bool IsFriendRoom() { return GameRoomInfo::Instance().IsPrivateRoomNow(); }

bool PlaysForGold() {
  return Room().moneyType == static_cast<int>(Kavrin::MONEYTYPE::MONEYTYPE_GOLD);
}

void Report(THOLDEM_ANIEND_STATE ended) {
  Holdem::HoldemAnimationEnd_Req request;
  request.aniEndState = ended;
  SendToGame(request);
}

void ShowPlaying(const Ref<Animator>& animator, std::string_view state) {
  // The object is activated before its state is played.
  animator->object->SetActive(true);
  animator->Play(state);
}

std::string WinText(int64_t amount) {
  return Utils::Money::GetMoneyMarkShort(amount,
                                         "{0}<color=#FFFFFF><b><size=25>{1}</size></b></color>");
}

}  // namespace client::holdem
