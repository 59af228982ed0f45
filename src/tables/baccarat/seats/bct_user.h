#pragma once
#include "engine/ui/describable.h"
#include "protocol/baccarat.h"

namespace Kavrin {
struct GoldSavingUserData;
}
namespace client {

class Avatar;
class BctCoinObjPool;
class Eft_bct_goldmileage;
class Eft_bct_Goldrefil;
class FrameView;
class GoldSavingFull;
class Members;
class MoneyReceiver;
class ShooterObjPool;

// The player on one seat. The panel of an empty seat is inactive.
class Bct_User : public Component, public Describable {
  COMPONENT(Bct_User, Component)
 public:
  int seatNum = 0;
  int64_t money = 0;  // before the bets of this round
  int64_t totalBetMoney = 0;

  Ref<Text> Text_Id, Text_Money, Text_BetMoney;
  Ref<Avatar> Image_Avatar;
  Ref<FrameView> frameVeiw;
  Ref<Members> Image_Members;
  Ref<SceneObject> Image_Dots_Bg;
  std::vector<Ref<SceneObject>> Image_Dots_BetKindBG;  // by spot: he has a stake there
  Ref<BctCoinObjPool> _chipPool;
  Ref<ShooterObjPool> shooterPool;
  Ref<Animator> Eft_bct_userwin, Eft_bct_usermaxwin, Eft_bct_usersit, Eft_bct_me, MaxBetEffectAnim;
  Ref<Text> gainGold, gainMaxwinGold, winCnt;
  std::vector<Ref<Animator>> Eft_bct_emoji;  // by TEMOJI_TYPE
  Ref<SceneObject> Bct_WinAgain, Image_roomking, LimitTalk, HotTimeIcon, FxLevelUpRoot;
  Ref<Eft_bct_Goldrefil> eft_bct_Goldrefil;
  Ref<Eft_bct_goldmileage> eft_bct_goldmileage;
  // --- the gold bank, at the player's own seat
  Ref<SceneObject> GoldSaving;
  Ref<Text> Text_Gold;
  Ref<Animator> goldsavingani;
  Ref<GoldSavingFull> GoldSavingFullScript;

  void SetUser(const Kavrin::Baccarat::PlayerInfo& player);
  void SeatEft();
  void SetStandUp();
  void SetMoney(int64_t chips);
  void SetWinning(int streak);
  void SetRoomKingMark();

  void BetMoney(int64_t amount, int betType);  // -1: on no spot
  void ResetBet();
  void ResetBetMoney();
  void ShootChip(int64_t amount, Ref<MoneyReceiver> receiver);
  bool IsDoneToShootChip() const;  // all have landed
  void StopChips();                // those in the air, and those still to be thrown
  void SetMaxBettingEffect(bool show);
  // Returns the effect of a win that it has started.
  Ref<Animator> SetResultInfo(const Kavrin::Baccarat::GameResultUserInfo& result);

  void SetEmoticon(Kavrin::Baccarat::TEMOJI_TYPE emoticon);
  void AllOffEmoticon();
  void ShowGoldMileageEft(const Kavrin::GoldSavingUserData& saving);
  void OnHotTimeBegin(bool isOn) { OnHotTimeChange(isOn); }
  void OnHotTimeEnd(bool) { OnHotTimeChange(false); }
  void OnHotTimeChange(bool isOn);
  void OnButtonProfile();

  void Describe(Description& out) override;

 protected:
  void OnStarted() override;
  void OnDestroyed() override;

 private:
  bool IsMine() const;
  void ShowGoldBank();
  Routine ShowMaxBet();
};

namespace BctLoadPrefabs {

inline constexpr int MAX_PLAYER = 7;

void LoadUserPrefab(std::vector<Ref<Bct_User>>& seats);  // of the table's mode, one for each anchor
Ref<SceneObject> Load(std::string_view anchorName, std::string_view templateName);

}  // namespace BctLoadPrefabs
}  // namespace client
