#pragma once
// The parts of the lucky bonus popup and of its games.
#include "engine/animation/tween.h"
#include "engine/ui/describable.h"
#include "features/missions/lucky/lucky_bonus_datas.h"
#include "protocol/Kavrin/Lobby/LuckyBonusType.h"

namespace client {

class SpriteSetter;

// One bonus in the popup.
class LuckyBonusItem : public Component {
  COMPONENT(LuckyBonusItem, Component)
 public:
  Kavrin::Lobby::LuckyBonusType _type = Kavrin::Lobby::LuckyBonusType::LuckyBox;
  Ref<Animator> _animator;
  Ref<Button> _btnCollect;
  Ref<Text> _txtBtnCollect, _txtMaxPrize;

  virtual void UpdateUI() {}  // when the popup shows
  virtual void Init() {}      // when it hides
  virtual void OnClickCollect();
  void SetMaxPrize(const LuckyBonusData& data);
  void SetBonusState(bool isActive);

 protected:
  const LuckyBonusData* Bonus() const;  // null until the server has told it

  RoutineHandle updating_;
};

// A bonus that can be collected again after a time.
class LuckyBonusItemTime : public LuckyBonusItem {
  COMPONENT(LuckyBonusItemTime, LuckyBonusItem)
 public:
  void UpdateUI() override;

 private:
  Routine Wait(int64_t until);
};

// One cell of a progress gauge.
class LuckyBonusItemCountGauge : public Component {
  COMPONENT(LuckyBonusItemCountGauge, Component)
 public:
  enum class AniState : int { OFF_IDLE, ON_IDLE, ON };

  Ref<Animator> _animator;
  std::string _aniOffIdle = "Item_BonusLobbyItemCountGauge_off";
  std::string _aniOnIdle = "Item_BonusLobbyItemCountGauge_on_idle";
  std::string _aniOn = "Item_BonusLobbyItemCountGauge_on";

  void SetState(AniState state) { PlayAnimation(GetAnimation(state)); }
  const std::string& GetAnimation(AniState state) const;
  void PlayAnimation(std::string_view state);
};

// A bonus that other bonuses unlock.
class LuckyBonusItemCount : public LuckyBonusItem, public Describable {
  COMPONENT(LuckyBonusItemCount, LuckyBonusItem)
 public:
  std::vector<Ref<LuckyBonusItemCountGauge>> _gaugeItems;
  Ref<Animator> _animatorCollect;
  Ref<Text> _txtCollectCondition;

  void UpdateUI() override;
  void Init() override;
  void SetEnableCollect(bool isEnable);
  int GetShowCount(int userCount) const;  // no more than was shown last: the rest is animated
  void Describe(Description& out) override;

 private:
  Routine LightUp(int count, int target);

  int _showCollectCount = -1;  // -1: none yet
};

// The gauge of the day's bets, whose head shows the multiple that they have earned.
class LuckyBonusGameMultiple : public Component, public Describable {
  COMPONENT(LuckyBonusGameMultiple, Component)
 public:
  Ref<Image> _imgGauge;
  Ref<SceneObject> _header, _headerUp, _headerMax, _rectTransformHead;
  Ref<SpriteSetter> _spriteSetter;
  std::vector<Ref<SceneObject>> _numbers;  // the marks of the multiples above the first, upwards
  float _fullTime = 2.5f;

  void SetMultiple(int64_t bettingAmount, bool isPlay);
  void SetFillAmount(float height);
  void SetFilledHead(float height);
  float GetFilledHeight(int64_t bettingAmount) const;
  void PlayFillAmount(float height);
  void Describe(Description& out) override;

 protected:
  void OnCreated() override;

 private:
  std::vector<float> _positions;  // the bottom, then the marks
  float _gaugeHeight = 0;
  Tween filling_;
};

// The prize line of a game.
class LuckyBonusGameReward : public Component {
  COMPONENT(LuckyBonusGameReward, Component)
 public:
  Ref<Text> _txtTotalPrize, _txtBasePrize, _txtMultiple;

  void SetRewardInfo(int64_t baseCount, int64_t total, int multiple);
};

// From its start; nothing happens without an animator or a name.
void PlayLuckyAnimation(const Ref<Animator>& animator, std::string_view state);

}  // namespace client
