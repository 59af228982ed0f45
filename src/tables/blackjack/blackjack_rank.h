#pragma once
#include "features/events/promotion.h"

namespace client {

// Puts the banner of the running ranking on the Blackjack table.
class BlackjackRank : public Promotion {
 public:
  void OnSceneReady() override;
  void OnSceneGameReady() override;
};

}  // namespace client
