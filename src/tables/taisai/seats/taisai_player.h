#pragma once
// A seat, and the badges that appear at it.
#include "app/base/held.h"
#include "engine/ui/describable.h"
#include "tables/taisai/taisai_common.h"

namespace Kavrin {
struct CasinoFreeCharge_Ntf;
struct GoldSavingUserData;
namespace Lobby {
struct CasinoFreeCharge_Ans;
}
}  // namespace Kavrin
namespace client {
class Avatar;
class FrameView;
class GoldSavingFull;
class Members;
}  // namespace client

namespace client::taisai {

class TaisaiEmoticon;

// What a round has put into the gold bank.
class TaisaiChipSaving : public Component {
  COMPONENT(TaisaiChipSaving, Component)
 public:
  Ref<SpriteSetter> SprSetter, SprSetterMembers;  // by membership
  Ref<Animator> AniRoot;
  Ref<Text> TxtTitle, TxtDesc;

  void ShowChipSavig(const Kavrin::GoldSavingUserData& data);

 private:
  Routine CorChipSaving();
};

// Free chips for a player who has run out.
class TaisaiChipRefill : public Component {
  COMPONENT(TaisaiChipRefill, Component)
 public:
  Ref<Animator> AniRoot;
  Ref<Text> TxtRefillChip, TxtCount;

  void ShowChipRefill(const Kavrin::Lobby::CasinoFreeCharge_Ans& m, int playerIndex);  // his own
  void ShowChipRefill(const Kavrin::CasinoFreeCharge_Ntf& m, int playerIndex);

 private:
  void Show(int64_t chargeChip, std::string count);
};

// How many rounds the player has let pass, of those that he may.
class TaisaiPass : public Component {
  COMPONENT(TaisaiPass, Component)
 public:
  Ref<Animator> AniRoot;
  Ref<Text> TxtPassCount;
  int CurCount = 0;

  void ShowPass(const NonAction_Ntf& m);
};

class TaisaiPlayer : public Component, public Describable {
  COMPONENT(TaisaiPlayer, Component)
 public:
  Ref<Avatar> ImgProfile;
  Ref<client::Members> Members;
  Ref<Text> TxtMyName, TxtMyChip, TxtOtherName, TxtOtherChip;
  Ref<SceneObject> MyPlayerInfo, OtherPlayerInfo;  // the layouts of the first seat and the others
  Ref<Text> TxtGetChip;
  Ref<Animator> AniGetChip;
  Ref<Text> TxtChipSaving;  // its parent is the display of the gold bank
  // --- the profile panel
  Ref<Text> TxtAccrueChip, TxtProcessCount, TxtWinCount, TxtContinueWinCount;
  Ref<SceneObject> DetailInfo, LevelRoot;
  Ref<Text> TxtLevel;
  Ref<Image> ImgLevelGuage;
  Ref<SceneObject> LevelRewardTooltip;
  std::vector<Ref<SceneObject>> _allowedAreas;  // a touch anywhere else closes it
  // --- marks and badges
  Ref<SceneObject> LeaveReserve, EmoticonRoot, ReadyMark, BossMark, WinEffect;
  Ref<Animator> AniJackpot;
  Ref<TaisaiChipSaving> ChipSaving;
  Ref<TaisaiPass> TSPass;
  Ref<FrameView> frameView;
  Ref<GoldSavingFull> GoldSavingFullScript;
  Ref<SceneObject> HotTimeIcon;
  Ref<SpriteSetter> SprSetterThirdPassword;
  Ref<SceneObject> FxLevelUpRoot;

  Held<EnterPlayerInfo> PlayerInfo;  // stays after he has left
  bool IsSit = false;
  int64_t TotalBetChip = 0;
  int Index = 0;  // 0 is laid out for the own player; 1 and 3 are left, 2 and 4 right
  TJACKPOT_TYPE PrizeType{};
  Ref<Camera> UICamera;

  void SetInfo(Held<EnterPlayerInfo> info);
  void Clear();  // the marks of a round
  void LeaveRoom();
  void EnterMove();
  void LeaveMove();

  void AddBettingChip(int64_t chips) { TotalBetChip += chips; }
  void SetChip(int64_t chips);   // and the account, if it is the player's
  void ShowChip(int64_t chips);  // when the account has taken them already
  void ShowGetChip(int64_t chip);
  void ShowChipSaving(const Kavrin::GoldSavingUserData& data);
  void SetMyChipSaving();

  void SetLeaveReserve(bool isReserved);
  void SetOwnerMark(bool isOwner);
  void SetJackPotPrize(TJACKPOT_TYPE type) { PrizeType = type; }
  void ShowJackPotResult();
  void ShowEmoticon(Ref<TaisaiEmoticon> original);  // none shows nothing

  void OnClickProfile();
  void ShowProfile(const MiniProfile& profile);

  void OnHotTimeBegin(bool isOn) { OnHotTimeChange(isOn); }
  void OnHotTimeEnd(bool) { OnHotTimeChange(false); }
  void OnHotTimeChange(bool isOn);

  void Describe(Description& out) override;

 protected:
  void OnCreated() override;
  void OnDestroyed() override;
  void OnFrame() override;

 private:
  bool IsMine() const;
  bool IsOnRight() const { return Index == 2 || Index == 4; }
  void ShowIdentity();
  void ShowGoldBank();
  void CheckGoldBankFull();
  void HideProfile();
  std::string MarksInWords() const;
  Routine CorSlide(float leftX);
  Routine CorEmoticon(Ref<TaisaiEmoticon> original);

  RoutineHandle profileTime_;
};

}  // namespace client::taisai
