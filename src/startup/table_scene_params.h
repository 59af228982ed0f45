#pragma once
// The parameters of the tables' scenes: the answer to a quick start, or the state of the table that
// the player comes back to.
#include "app/base/held.h"
#include "app/navigation/scene_root.h"

namespace Kavrin {
struct PokerReEnterRoomInfo;
struct QuickStart_Ans;
namespace Baccarat {
struct BaccaratQuickStart_Ans;
struct BaccaratReEntryInfo;
}  // namespace Baccarat
namespace BlackJack {
struct BlackJackQuickStart_Ans;
struct BlackJackReEntryInfo;
}  // namespace BlackJack
namespace Holdem {
struct HoldemReEntryInfo;
}
namespace Taisai {
struct TaisaiQuickStart_Ans;
struct TaisaiReEntryInfo;
}  // namespace Taisai
}  // namespace Kavrin

namespace client {

struct PokerSceneParam : ISceneParam {
  Held<Kavrin::QuickStart_Ans> QuickStgart_Ans;
  Held<Kavrin::PokerReEnterRoomInfo> ReEntryInfo;
};
struct HoldemSceneParam : ISceneParam {
  Held<Kavrin::QuickStart_Ans> QuickStgart_Ans;
  Held<Kavrin::Holdem::HoldemReEntryInfo> ReEntryInfo;
};
struct BaccaratSceneParam : ISceneParam {
  Held<Kavrin::Baccarat::BaccaratQuickStart_Ans> QuickStgart_Ans;
  Held<Kavrin::Baccarat::BaccaratReEntryInfo> ReEntryInfo;
};
struct BlackjackSceneParam : ISceneParam {
  Held<Kavrin::BlackJack::BlackJackQuickStart_Ans> QuickStgart_Ans;
  Held<Kavrin::BlackJack::BlackJackReEntryInfo> ReEntryInfo;
};
struct TaisaiSceneParam : ISceneParam {
  Held<Kavrin::Taisai::TaisaiQuickStart_Ans> QuickStgart_Ans;
  Held<Kavrin::Taisai::TaisaiReEntryInfo> ReEntryInfo;
};

}  // namespace client
