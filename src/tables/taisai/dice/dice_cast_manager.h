#pragma once
// The shaker. The server has decided the faces: a throw is an animation in which each die is turned
// so that its face ends on top.
#include "engine/ui/describable.h"
#include "tables/taisai/taisai_common.h"

namespace client::taisai {

enum class CastState : int { Ready, Cast, Result };

class Dice : public Component {
  COMPONENT(Dice, Component)
 public:
  int Value = 1;  // the face to show
};

class DiceCastManager : public Component, public Describable {
  COMPONENT(DiceCastManager, Component)
 public:
  Ref<SceneObject> Root3DObjects;
  std::vector<Ref<Dice>> DiceArray;
  Ref<SceneObject> DiceRoot;
  std::vector<Ref<SceneObject>> DiceAniRootArray;  // the animated holders of the dice
  Ref<SceneObject> Ground;
  Ref<SceneObject> CastUIObject;  // the owner's controls
  Ref<Animator> AniTimer, AniShaker, AniGauge, AniDice;
  Ref<SceneObject> ResultSum;
  Ref<Animator> AniSum;
  Ref<Text> TxtSum, TxtCastWaitTimer;
  Ref<Image> ImgGauge;  // AniGauge drives its fill
  Ref<Animator> AniShootBtn;
  int AniCountReady = 1, AniCountShoot = 1;  // variants of the animations
  float LimitTick = 0.14f, ShakeUp = 0.61f, ShakeDown = 0.66f;

  DiceInfo DiceResult;
  float CurCastWaitTime = 0;
  std::string OwnerPID;
  CastState State = CastState::Ready;
  int ShootGauge = 1;  // the level of the shake, 1 to 5
  int ShootAniNum = 0;
  Msg<TaisaiDiceBounce_Ntf> Bounce_Ntf;  // another owner's shake
  Msg<TaisaiDice_Ntf> Dice_Ntf;

  void Init();
  void CheckOwner(std::string_view myPID);
  void DiceReset();
  Routine CorUpdateCastWaitTime(Msg<TaisaiDice_Ntf> m);  // until the throw, or the end of its time
  void OnClickDiceCast();
  void DiceCast(bool isAutoShot);  // once a round
  void SetShootGauge(bool isAutoShot);
  Routine ShowResult();
  void SetDiceResult(const DiceInfo& diceInfo);  // for who comes after the throw
  void ShowDice();

  static int LevelOfFill(float fillAmount);
  // The angles that put that face on top, turned by randomAngle and tilted by addRot.
  static Vec3 GetDiceRotation(int num, float randomAngle, float addRot);

  void Describe(Description& out) override;

 protected:
  void OnFixedFrame() override;

 private:
  void SetFaces();
  void SettleHolders();

  float Tick = 0;  // phase of the ground's shaking
};

// Beside the animator of the dice, whose clips call it.
class DiceSoundEvent : public Component {
  COMPONENT(DiceSoundEvent, Component)
 public:
  std::vector<Ref<AudioSource>> SoundList;  // of the shaking; the throw ends them

  void DiceSound(std::string name);
};

}  // namespace client::taisai
