#pragma once
#include "startup/scene_root.h"
#include "tables/blackjack/blackjack_data.h"

namespace Kavrin::BlackJack {
struct BlackJackReEntryInfo;
}

namespace client {

// Root of the Blackjack scene. Not built yet.
class BlackjackGameSceneRoot : public SceneRootBase {
  COMPONENT(BlackjackGameSceneRoot, SceneRootBase)
 public:
  BlackjackData Data;

  void ReEntry(const Kavrin::BlackJack::BlackJackReEntryInfo& info);  // back at the open table
  void ShowToast1(std::string message, float x, float y);             // at a local position
};

}  // namespace client
