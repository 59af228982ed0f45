#pragma once
#include "protocol/baccarat.h"

namespace client {

class SpriteSetter;

// A player's record, above his seat. Closing it destroys it.
class Bct_MiniProfile : public Component {
  COMPONENT(Bct_MiniProfile, Component)
 public:
  Ref<Button> BtnClose, BtnBanish, BtnScreenShot, BtnNicknameCopy;
  Ref<SceneObject> BtnRoot;    // on the cards of others
  Ref<SceneObject> LevelRoot;  // on the player's own
  Ref<Text> TxtNickName, TxtLevel, TxtWinChip, TxtLoseChip;
  Ref<Text> TxtTotalPlayCount, TxtTotalWinRate;
  Ref<Text> TxtCurrentPlayCount, TxtCurrentWinRateAndWinningStreak;
  Ref<Image> ImgLevelGuage;
  Ref<SpriteSetter> ThirdPasswordIcon;
  int seatNum = -1;
  std::string playerId, nickName;

  void SetInfo(const Kavrin::Baccarat::PlayerProfile& profile,
               const Kavrin::Baccarat::PlayerInfo& player);

 protected:
  void OnCreated() override;

 private:
  void ShowRecord(const Kavrin::Baccarat::PlayerProfile& profile, int winning);
  void OnClickClose();
  void OnClickBanish();
  void OnClickScreenShot();
  void OnClickNicknameCopy();
};

}  // namespace client
