/*
 * Declares the Baccarat profile panel, which adds two win-rate texts to the common casino panel
 * and remembers whom it shows.
 */
#pragma once
#include "protocol/baccarat.h"
#include "tables/popups/casino_mini_profile.h"

namespace client {

// Closing it destroys it.
class Bct_MiniProfile : public CasinoMiniProfile {
  COMPONENT(Bct_MiniProfile, CasinoMiniProfile)
 public:
  Ref<Text> TxtTotalWinRate, TxtCurrentWinRateAndWinningStreak;
  int seatNum = -1;
  // Kept beside the seat number because the seat may change hands later.
  std::string playerId;

  void SetInfo(const Kavrin::Baccarat::PlayerProfile& profile,
               const Kavrin::Baccarat::PlayerInfo& player);

 protected:
  void OnClickClose() override;
  void OnClickBanish() override;

 private:
  void ShowRecord(const Kavrin::Baccarat::PlayerProfile& profile, int winning);
};

}  // namespace client
