#pragma once
// Small effects at the player's own seat.
#include "app/data/hot_time.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"

namespace Kavrin {
struct GoldSavingUserData;
struct LevelDataInfo;
}  // namespace Kavrin

namespace client {

struct LevelUpCommand;

// The badge of the gold bank, which changes once the bank has reached the membership's limit.
class GoldSavingFull : public Component {
  COMPONENT(GoldSavingFull, Component)
 public:
  Ref<Animator> goldsavingFullAni;
  Ref<Image> ImgGoldSavingFullText, ImgGoldSavingIcon;
  Ref<LayoutElement> layoutElement;

  void Init(int gameCode);
  void CheckBankOverIcon(int64_t goldBank, float minWidth);

 private:
  Routine ShowGoldSavingFullAni();
  void ShowIcon(bool isFull, float minWidth);
  RoutineHandle fullAni_;
};

// The gold that a hand has put into the bank. Hides itself when its animations have ended.
class eft_goldget : public Component {
  COMPONENT(eft_goldget, Component)
 public:
  Ref<Text> Text_getgold, Text_goldn;
  Ref<Animator> eftGet;
  Ref<Animator> Evt_Goldn;  // the badge of an event's multiplier

  void SetGold(int64_t gold, int goldFloat, int eventMultiply);  // goldFloat: thousandths

 private:
  Routine CheckAnimatorEnd();
};

// The old and the new level, with the first of its rewards.
class FxLevelUp : public Component {
  COMPONENT(FxLevelUp, Component)
 public:
  Ref<SceneObject> _rectTransform;
  Ref<Animator> _animator;
  Ref<Text> _txtPrevLevel, _txtCurrLevel;
  Ref<Image> _imgReward;
  Ref<Text> _txtReward;

  Ref<SceneObject> CachedRectTransform() const { return _rectTransform; }
  void Show(const LevelUpCommand& command) { Play(command, "Common_FX_LVup"); }
  void ShowForTaisai(const LevelUpCommand& command) { Play(command, "Common_FX_LVup_TS"); }
  void SetReward(const Kavrin::LevelDataInfo& levelDataInfo);
  void Hide();

 private:
  void Play(const LevelUpCommand& command, std::string_view state);
};

// Plays a level-up at the player's seat, if it is of the currency that he plays for here. The table
// keeps the effect, which is made at its first use.
void ShowLevelUp(const LevelUpCommand& command, Ref<FxLevelUp>& effect,
                 const Ref<FxLevelUp>& prefab, const Ref<SceneObject>& place, Vec2 position = {},
                 float scale = 1,
                 void (FxLevelUp::*show)(const LevelUpCommand&) = &FxLevelUp::Show);
// "reaches level 5: 10K", while it is on show there: for a seat that speaks for all below it.
void DescribeLevelUp(const Ref<SceneObject>& place, Description& out);

// Tells the seat from now on whether a hot time of that game runs.
template <class Seat>
void WatchHotTime(Ref<Seat> seat, int gameCode) {
  auto telling = [seat](void (Seat::*method)(bool)) {
    return [seat, method](bool isOn) {
      if (seat) (*seat.*method)(isOn);
    };
  };
  HotTimeDatas& hotTime = Managers::Data().HotTimeEvent();
  hotTime.OnTriggerBegin = telling(&Seat::OnHotTimeBegin);
  hotTime.OnTriggerEnd = telling(&Seat::OnHotTimeEnd);
  hotTime.OnTriggerChange = telling(&Seat::OnHotTimeChange);
  hotTime.StartHotTimeEvent(gameCode);
}

// What a hand has put into the gold bank.
std::string SavedAmount(const Kavrin::GoldSavingUserData& data);
// The digits after the point of so many thousandths of gold: "5" for 500, "025" for 25.
std::string GoldFractionDigits(int goldFloat);
// Rich text in two colours for a small amount with thousandths; none for any other. The fraction
// is two points smaller.
std::optional<std::string> GoldWithFraction(int64_t gold, int goldFloat, int fontSize = 17,
                                            std::string_view fractionColor = "#b47b17");

}  // namespace client
