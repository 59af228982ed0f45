#pragma once

#include "tables/blackjack/declarations.h"

namespace client {

// The Blackjack figures of a player, beside his seat.
class BlackjackMiniProfile : public Component {
  COMPONENT(BlackjackMiniProfile, Component)
 public:
  Ref<SceneObject> GoProfile;
  Ref<SceneObject> BtnRoot;    // for the profiles of others
  Ref<SceneObject> LevelRoot;  // for the player's own
  Ref<Button> BtnClose, BtnBanish, BtnScreenShot, BtnNicknameCopy;
  Ref<Text> TxtNickName, TxtLevel, TxtWinChip, TxtLoseChip, TxtTotalPlayCount, TxtTotalWinRateAndBJ,
      TxtCurrentPlayCount, TxtCurrentWinRateAndBJ;
  Ref<Image> ImgLevelGuage;
  Ref<SpriteSetter> ThirdPasswordIcon;

  void Show(float x, float y, float z);  // at that place in the world
  void Hide();
  bool IsShow() const;
  void SetInfo(Ref<BlackjackPlayer> seat, const bj::PlayerProfile& profile);
  Ref<BlackjackPlayer> Player() const { return player; }
  bool IsMyProfile() const;
  void UpdateThirdPasswordIcon(bool isRoom);

 protected:
  void OnCreated() override;

 private:
  void ShowFigures(const bj::PlayerProfile& profile);
  void OnClickScreenShot();
  void OnClickNicknameCopy();
  void OnClickBanish();

  Ref<BlackjackPlayer> player;
  std::optional<bj::PlayerProfile> playerProfile;
};

}  // namespace client
