#pragma once
#include "engine/ui/collider.h"
#include "engine/ui/describable.h"
#include "engine/ui/pointer.h"
#include "slots/machines/1064/extra_info_1064.h"

namespace slots::s1064 {

// A coin of the pick board, with one face for each jackpot grade.
class PickCoin1064 : public Component, public PointerClickHandler {
  COMPONENT(PickCoin1064, Component)
 public:
  struct JackpotCoinInfo {
    RECORD(JackpotCoinInfo)
    Ref<SceneObject> obj;
    Ref<Animator> anim;
    Ref<SceneObject> upgrade;
    int JackpotGrade = 0;

    void SetJackpotGrade(int grade) { JackpotGrade = grade; }
    void Open() const;
    void OpenEnd() const;
    void HitReady() const;
    void Hit() const;
  };
  using OnClickEvent = Event<Ref<PickCoin1064>>;

  Ref<SceneObject> defaultCoin;
  std::vector<JackpotCoinInfo> coinInfos;  // by grade
  Ref<Collider> circleCollider;
  const JackpotCoinInfo* CurrentTarget = nullptr;  // the face that it shows
  bool IsOpen = false;
  OnClickEvent OnClickCoin;

  void OnOpen(int jackpotGrade, bool upgrade, bool isOpen);  // isOpen: with its animation
  void ResetObject();
  void OnPickEnd();
  bool Shows(int grade) const { return CurrentTarget && CurrentTarget->JackpotGrade == grade; }
  void OnPointerClick(PointerEvent&) override;

 protected:
  void OnCreated() override { ResetObject(); }
};

// The player opens coins until three show one grade. The order of the faces is drawn beforehand,
// so that this is the grade that the server has awarded.
class PickFeature1064 : public Feature1064, public Describable {
  COMPONENT(PickFeature1064, Feature1064)
 public:
  struct Coin {
    int jackpotGrade = 0;
    bool upgrade = false;
  };
  static constexpr int MAX_RESULT_COUNT = 3, HIT_READY_COUNT = 2;
  static constexpr std::array defaultJackpotList{0, 0, 1, 1, 2, 2, 3, 3, 4, 4};

  std::vector<Ref<PickCoin1064>> pickCoins;
  float endDelayTime = 0, hitTime = 0;

  static std::deque<Coin> DrawQueue(int awardedGrade, int upgradeCount);

  void Initialize(const StartSyms* startSymsList, Ref<ExtraInfo1064> extraInfo) override;
  void SetJackpotUpgradeEvent(std::function<void(int grade)> callback);  // the first one stays
  Routine OnPlay();
  void OnClickedCoin(Ref<PickCoin1064> coin);
  void AddOpenJackpot(int jackpotGrade);
  Routine OnResult();
  void OnReset();
  void Describe(Description& out) override;

 private:
  Coin OpenWithNext(PickCoin1064& coin, bool isPicked);

  std::function<void(int)> OnJackpotUpgrade;
  std::deque<Coin> pickQueue;
  int resultCount = 0;
  int targetJackpot = -1;
  bool isEnd = false;
  std::map<int, int> curOpenJackpots;
};

}  // namespace slots::s1064
