#pragma once

namespace client {

class SpriteSetter;

// A player's card above his seat at a casino table. Its figures, closing and kicks are each game's.
class CasinoMiniProfile : public Component {
  COMPONENT(CasinoMiniProfile, Component)
 public:
  Ref<Button> BtnClose, BtnBanish, BtnScreenShot, BtnNicknameCopy;
  Ref<SceneObject> BtnRoot;    // on the cards of others
  Ref<SceneObject> LevelRoot;  // on the player's own
  Ref<Text> TxtNickName, TxtLevel, TxtWinChip, TxtLoseChip, TxtTotalPlayCount, TxtCurrentPlayCount;
  Ref<Image> ImgLevelGuage;
  Ref<SpriteSetter> ThirdPasswordIcon;

 protected:
  void OnCreated() override;
  void ShowPlayer(std::string name, bool isMine, bool mayKick);
  void ShowResult(int64_t chips, std::string words);  // a gain and a loss have a text each
  virtual void OnClickClose() = 0;
  virtual void OnClickBanish() = 0;

 private:
  void OnClickScreenShot();
  void OnClickNicknameCopy();

  std::string nickName_;
};

}  // namespace client
