/*
 * Declares the blackjack form of the casino mini profile, which remembers the seat it describes
 * and shows its figures.
 */
#pragma once

#include "tables/blackjack/declarations.h"
#include "tables/popups/casino_mini_profile.h"

namespace client {

class BlackjackMiniProfile : public CasinoMiniProfile {
  COMPONENT(BlackjackMiniProfile, CasinoMiniProfile)
 public:
  // Its visibility is what IsShow reports, not that of the component's own object.
  Ref<SceneObject> GoProfile;
  Ref<Text> TxtTotalWinRateAndBJ, TxtCurrentWinRateAndBJ;

  void Show(float x, float y, float z);  // at that place in the world
  void Hide();
  bool IsShow() const;
  void SetInfo(Ref<BlackjackPlayer> seat, const bj::PlayerProfile& profile);
  Ref<BlackjackPlayer> Player() const { return player; }
  bool IsMyProfile() const;
  void UpdateThirdPasswordIcon(bool isRoom);

 protected:
  void OnCreated() override;
  void OnClickClose() override { Hide(); }
  void OnClickBanish() override;

 private:
  void ShowFigures(const bj::PlayerProfile& profile);

  // Empty until the first SetInfo; Hide does not clear it, so Player() still returns the last
  // seat.
  Ref<BlackjackPlayer> player;
};

}  // namespace client
