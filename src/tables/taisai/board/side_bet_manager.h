#pragma once
// The lucky pot: the room's jackpots, and a roulette of prizes for those who have staked enough.
#include "app/base/singleton.h"
#include "tables/taisai/board/chips.h"

namespace client {
class ObjectPool;
class game_roomNumber;
}  // namespace client

namespace client::taisai {

// One prize of the roulette.
class TaisaiJackpotItem : public Component {
  COMPONENT(TaisaiJackpotItem, Component)
 public:
  Ref<SpriteSetter> ImageSetter;
  Ref<Text> TxtRatio;
  TJACKPOT_TYPE Type{};

  void InitItem(TJACKPOT_TYPE type, int64_t baseValue);  // the amount follows the channel alone
};

std::string_view JackPotName(TJACKPOT_TYPE type);  // "Minor", "Major", "Grand"; else empty

class TaisaiSideBetManager : public MonoSingleton<TaisaiSideBetManager>, public Describable {
  COMPONENT(TaisaiSideBetManager, MonoSingleton<TaisaiSideBetManager>)
 public:
  using Items = std::vector<Ref<TaisaiJackpotItem>>;

  Ref<Text> TxtBetChip, TxtTip;
  Ref<Text> TxtGrandChip, TxtMajorChip, TxtMinorChip;
  Ref<Text> TxtGrandPrizeChip, TxtMajorPrizeChip, TxtMinorPrizeChip;  // in the banners
  Ref<Image> ImgGauge, ImgGaugeParticle, ImgGaugeLine;
  Ref<Animator> AniGauge;
  Ref<SceneObject> JackPotPointEffect;  // flies from the gauge to the lucky spot
  Ref<ObjectPool> ChipPool;
  Ref<SceneObject> BetTrans, ResulChipTran;  // where chips lie, and where won ones go
  Ref<Animator> AniSideBet;
  Ref<Animator> AniSideBetResult;  // its parent is the layer of the banners
  Ref<SceneObject> RouletteRoot, JackPotRoot, JackPotToolTip;
  Items JackPotArr1, JackPotArr2, JackPotArr3;  // the first spins, the last holds the prize
  Ref<game_roomNumber> game_RoomNumber;
  Ref<Image> BG;
  float Speed = 750;  // of the roulette, in units a second

  TJACKPOT_TYPE PrizeType{};  // the player's in this round
  bool IsStop = false;
  Ref<TaisaiJackpotItem> TartgetItem;  // its passing ends the spin
  int64_t SideBetValue = 0;
  bool IsPlayPrize = false;
  std::vector<TJACKPOT_TYPE> JackPotTypeList;
  ChipList BetChipList, PrizeChipList;

  void Init(int64_t sideBetValue);
  void Clear();
  void SetPrizeChipText();
  void SetJackPotGuage(int64_t totalStake);
  void MoveJackPotEffect(Vec3 localPosition) { StartRoutine(CorMoveEffect(localPosition)); }
  void PlaySideBetAni(std::string_view state);

  // --- the roulette: spins from the prize's notice until the dice are cast
  void SetPrizeType(TJACKPOT_TYPE type) { PrizeType = type; }
  void PlayPrize();
  void StopPrize() { TartgetItem = JackPotArr1.at(0); }
  void RandomSortJackPot();

  // --- the prize
  Ref<Animator> ShowResultAni(int64_t chips);
  Routine CorMoveResultChip(int64_t chips);
  void ShowResultChip(int64_t chips) { StartRoutine(CorMoveResultChip(chips)); }
  void AddBettingChip(int64_t chips);
  static ChipCounts CreateChipCount(int64_t chips);

  void OnClickToolTip();
  void OnClickSideBetting() {}  // the server decides who takes part
  void Describe(Description& out) override;

 private:
  Routine CorGauge(int64_t totalStake);
  Routine CorMoveEffect(Vec3 localPosition);
  Routine CorRoulette();
  void Spin();
  void LineUpForStop();
  void StopSpinSound();
  void LayStack(ChipList& list, int64_t chips, Vec3 foot);
  void MovePrizeChips(const SceneObject& goal);
  void ReturnToPool(ChipList& list);

  RoutineHandle CorSetGauge, roulette_;
  Ref<AudioSource> spinSound_;
};

inline TaisaiSideBetManager& SideBet() { return TaisaiSideBetManager::Instance(); }

}  // namespace client::taisai
