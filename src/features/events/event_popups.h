#pragma once
// What other screens open of rankings and events. Not built yet.
#include <string>

#include "engine/core/task.h"

namespace Kavrin::Lobby {
enum class LINK_ACTION_TYPE : int32_t;
}

namespace client {

class PopupRanking {
 public:
  static void Open(int rankingID = 0, int channelCode = 0);  // 0: its own choice
};
class Popup_ChannelFeatureRanking {
 public:
  static void Open(int rankType, int channelCode);
};
class PopupChristmasEvent {
 public:
  static Routine Open(bool isPassive);  // ends when it has closed
};

namespace BannerHelper {
// Goes where a banner leads.
void BannerAction(Kavrin::Lobby::LINK_ACTION_TYPE type, int bannerID, std::string actionData);
}  // namespace BannerHelper

}  // namespace client
