#pragma once
#include "app/base/held.h"
#include "app/navigation/scene_root.h"
#include "protocol/Kavrin/BETBUTTON_INDEX.h"
#include "protocol/Kavrin/BETBUTTON_STATE.h"
#include "protocol/Kavrin/DistCardUser.h"

namespace Kavrin {
struct EnterRoomInfo;
struct PokerReEnterRoomInfo;
struct QuickStart_Ans;
}  // namespace Kavrin

namespace client {

using Kavrin::BETBUTTON_INDEX;
using Kavrin::BETBUTTON_STATE;

class CardPoolHelper;
class FxLevelUp;
class GamePosition;
class PlayerBetState;
class PlayerInfoController;
enum class ANIMATION_CLIP_TYPE : int;
struct CardOrder;
struct DistCardActionInfo;
struct LevelUpCommand;

// The table has three layers for cards and three for effects, from the far side to the player's.
enum class EFF_POS : int { EFF_TOP, EFF_MID, EFF_BOT };
ENUM_NAMES(EFF_POS, EFF_TOP, EFF_MID, EFF_BOT)

// The scene root of a seven-card, joker or Badugi table, as the room's state and the views see it.
// Lists are by screen position; GameRoomInfo turns a server's seat into one.
class GameController : public SceneRootBase {
  COMPONENT(GameController, SceneRootBase)
 public:
  static constexpr int BackCardNum = 52, JokerCardNum = 100;
  // Seconds.
  static constexpr float TurnTime = 5, EmoticonShowTime = 2;
  static constexpr float CardDistMoveTime = 0.27f, CardDistDelayTime = 0.15f;
  static constexpr float CardDistMoveDelayTime = 0.4f;
  static constexpr float ChipThrowTime = 0.4f, GetChipMoveTime = 0.8f;
  static constexpr float ReslutDelayTime = 0.4f, BetweenOpenCardAndResultTime = 1;
  // The sizes of the pools.
  static constexpr int CardMax = 200, CardTarget = 150, ChipMax = 200, ChipTarget = 150;
  static constexpr Vec3 EnemyScale{0.71f, 0.71f, 1};
  static constexpr std::array<Vec3, 16> GameRoom_BetChip_XY{{{0, 0},
                                                             {-25, -40},
                                                             {25, -40},
                                                             {-50, 0},
                                                             {50, 0},
                                                             {-75, -40},
                                                             {75, -40},
                                                             {0, -80},
                                                             {-50, -80},
                                                             {50, -80},
                                                             {-25, 40},
                                                             {25, 40},
                                                             {-100, 0},
                                                             {100, 0},
                                                             {-75, 40},
                                                             {75, 40}}};
  static constexpr std::array<Vec3, 6> GameRoom_BetButton_XY{
      {{-533, -45}, {-320, -45}, {-107, -45}, {107, -45}, {320, -45}, {533, -45}}};

  std::vector<Ref<SceneObject>> PlayerObj;  // the seats' panels
  Ref<SceneObject> ChipPool;
  std::vector<Ref<Animator>> TurnBKAni;
  std::vector<Ref<SceneObject>> TurnTimeBar;
  std::vector<Ref<PlayerBetState>> TurnBetState;
  std::vector<int> bAniIndex;    // only its length counts
  Ref<SceneObject> BetChipRect;  // the pot
  Ref<GamePosition> GamePos;
  Ref<SceneObject> CardCnt;  // the cards left in the deck
  Ref<FxLevelUp> _fxLevelUpPrefab;
  bool MyBettingComplete = false;
  bool bLoading = false;         // messages are parked meanwhile
  bool bCalculateStart = false;  // odds have been asked for and are not shown yet
  Held<Kavrin::DistCardUser> SaveDistCard;
  Ref<client::CardPoolHelper> CardPoolHelper;

  // --- entering
  void SetEnterRoomInfo(const Kavrin::EnterRoomInfo& ei, int64_t dailyLossBlockTime);
  void SetQuickStgart_Ans(const Kavrin::QuickStart_Ans& answer);
  void SetReEntryInfo(const Kavrin::PokerReEnterRoomInfo& info);
  virtual void ReEntry(const Kavrin::PokerReEnterRoomInfo& info);  // back at the table that is open
  Routine LoadResources() override;

  // --- layers and clips
  static EFF_POS GetCardPosObject(int position);
  Ref<SceneObject> GetCardTableObject(EFF_POS layer);
  Ref<SceneObject> GetCardTableObject(int position);
  Ref<SceneObject> GetPlayerEffectObject(EFF_POS layer);
  Ref<SceneObject> GetPlayerEffectObject(int position);
  virtual Ref<SceneObject> GetParentObj(ANIMATION_CLIP_TYPE type, EFF_POS layer);
  void ClearPanelList();
  static void ClearChild(Ref<SceneObject> parent);
  // `addInfo` is the clip's text; "|" separates the parts of a result. With a time of 0 the clip
  // stays until the room removes it.
  void ShowAnimationClip(std::string_view name, Vec3 position, Vec3 scale, ANIMATION_CLIP_TYPE type,
                         const std::string& addInfo, EFF_POS layer, float selfRemoveTime);
  void PlayTurnBackground(int position, std::string_view state) const;

  virtual void ShowBanishWindow(int seat);
  void OnLevelUpCommand(const LevelUpCommand& command);

  // --- cards
  virtual void RunDistCardAction(const DistCardActionInfo&) {}
  virtual Ref<SceneObject> CreateCardUserHand(int /*card*/, int /*seat*/, int /*handIndex*/,
                                              bool /*resultOpen*/) {
    return {};
  }
  virtual Ref<SceneObject> CreateCard(int /*card*/, Ref<SceneObject> /*parent*/) { return {}; }
  virtual Ref<SceneObject> CreateCard(const CardOrder&) { return {}; }
  virtual int RemoveHandCards(int /*seat*/, bool /*hide*/) { return 0; }  // how many there were
  virtual void CreateHiddenCard(Ref<SceneObject> /*parent*/) {}
  virtual void ChangePlayerHandGridSpace(int /*seat*/, bool /*folded*/) {}
  virtual void ShowSelectCardWindow(bool /*show*/) {}

  // --- seats
  virtual Ref<PlayerInfoController> GetPlayerInfo(int /*seat*/) { return {}; }
  virtual void ShowAllActivePlayers() {}  // redraws all seats
  virtual void ShowPlayer(int /*seat*/, bool /*show*/) {}
  virtual void RefreshPlayerInfo(int /*seat*/, bool /*refreshGold*/) {}
  virtual void SettingPlayerAvata(int /*seat*/) {}
  virtual void UpdatePlayerLossMoneyLimit(int /*seat*/, bool /*atLimit*/) {}
  virtual void RefreshRoomBoss(int /*seat*/) {}
  virtual void RefreshWaitUser() {}
  virtual void ExitReserve(int /*position*/, bool /*reserved*/) {}
  virtual bool ReserveExitRoom() { return false; }  // the player leaves after this hand
  virtual void Show_Emotion(int /*position*/, int /*imageNo*/) {}
  virtual void Show_AllinIcon(int /*position*/, bool /*show*/) {}
  virtual void Show_MaxIcon(int /*position*/, bool /*show*/) {}
  virtual void Show_SideBetIcon(int /*position*/, bool /*show*/) {}

  // --- bets
  virtual void CreateBetButton(BETBUTTON_INDEX, BETBUTTON_STATE, int /*rawCode*/,
                               int64_t /*amount*/, bool /*enabled*/, bool /*reserveMode*/) {}
  virtual void CreateAllBetButtonDisable() {}
  virtual void RemoveAllBetButtons() {}
  virtual void BetButtonCheck(BETBUTTON_INDEX, bool /*marked*/) {}
  virtual void AllReserveBetButtonNotCheck() {}
  virtual void CheckUserBettingDelay() {}  // arms the automatic fold
  virtual void StopUserBettingDelay() {}
  virtual void PlayBetAnimation(int /*seat*/, BETBUTTON_INDEX, BETBUTTON_STATE) {}
  virtual void RemoveBetState(int /*position*/) {}
  virtual void OtherUserBetAniUpdate(int /*seat*/) {}
  virtual void ThrowChips(int /*seat*/, int64_t /*amount*/) {}
  virtual void CreateChips(int64_t /*amount*/, Ref<SceneObject> /*parent*/) {}
  virtual void RefreshTotalBetInfo() {}
  virtual void RefreshJackpotMoney() {}

  // --- hands
  virtual void ChangeScoreList(int /*code*/) {}
  virtual void RefreshMyFullScore(std::string_view /*name*/, int /*position*/) {}
  virtual void ShowMyFullScore(bool /*show*/) {}
  virtual void RefreshPercent(const DistCardActionInfo* /*deal*/) {}  // null: clears the odds
  virtual void OnHiddenCardShown() {}
  virtual void PlayLoseAnimation(int /*position*/, const std::string& /*name*/, bool /*allIn*/) {}
  virtual void OneGame_Initialize() {}

  // --- the room
  virtual void ShowMovingRoomButton(bool /*show*/) {}
  // At the top of the table, for so many seconds.
  virtual void ShowTopNotice(std::string /*text*/, float /*seconds*/) {}
  virtual void DeleteAllProc() {}

 protected:
  void OnCreated() override;
  void OnEnabled() override;

 private:
  std::array<Ref<SceneObject>, 3> cardLayers_, effectLayers_;  // found at their first use
  Ref<FxLevelUp> _fxLevelUp;
};

}  // namespace client
