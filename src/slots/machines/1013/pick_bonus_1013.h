#pragma once
#include "engine/animation/tween.h"
#include "engine/ui/describable.h"
#include "slots/framework/foundation/pools.h"
#include "slots/machines/common/common.h"

namespace slots::s1013 {

// One of the four jackpots.
struct PickInfo {
  RECORD(PickInfo)
  std::string name;  // its animations begin with it
  Ref<Text> jackpotText;
  Ref<SkeletonGraphic> jackpotSkel, symbolPrefab;

  int64_t coin = 0;
  GameObjectPool<SkeletonGraphic> pool;
  std::vector<Ref<SkeletonGraphic>> taken;

  void Reset();
  // Plays the first of its animations once, if there is one, and then loops the second.
  void Animate(Ref<SkeletonGraphic> skeleton, std::string_view once, std::string_view loop) const;
};

// Twelve bubbles hide jackpot symbols. The player pops them until the server's jackpot has shown
// three times.
class PickBonus1013 : public Component, public Describable {
  COMPONENT(PickBonus1013, Component)
 public:
  enum class AutoPlayState { None, Ready, Playing };
  using Jackpots = std::array<int64_t, MatchThree::kGrades>;  // grand, major, minor, mini

  Ref<SceneObject> root, symbolRoot, poolRoot;
  float finishDelay = 1, autoPlayDelay = 10;
  PickInfo grandPickInfo, majorPickInfo, minorPickInfo, miniPickInfo;
  Vec2 bubbleIdleAnimCount, bubbleIdleAnimDelay;  // ranges
  float bubbleIntroDelay = 1, bubbleIntroInterval = 0.1f;
  float bubbleOutroInterval = 0.1f, bubbleOutroDuration = 0.4f, bubbleOutroRelativePosY = -600;
  Ease bubbleOutroEase = Ease::OutQuint;
  float bubbleOutroEndDealy = 0.5f;
  Color bubbleDisableColor;
  std::vector<Ref<Button>> bubbleButtonList;  // three rows of four
  Ref<SoundPlayer> bubbleSelectSFX, bubbleAppearedSFX1, bubbleAppearedSFX2, hitSFX, resultSFX;
  Ref<SceneObject> resultRoot, topPick, topResult;
  Ref<SceneObject> resultGrandBG, resultMajorBG, resultMinorBG, resultMiniBG;
  Ref<Text> resultCoinText;
  Ref<SceneObject> collectButton;
  float resultEndDelay = 1.5f;

  void Initialize();  // only the first call counts
  void Show();
  void Hide() { root->SetActive(false); }
  void Reset();
  void Play(bool enableAutoPlay, int jackpotIndex, Jackpots jackpots,
            std::function<void()> onFinishStart, std::function<void(int64_t)> onFinishEnd);
  void Collect();
  PickInfo* GetPickInfo(int jpIndex);  // none for an unknown grade
  void Describe(Description& out) override;

 private:
  struct SymbolInfo {
    int jpIndex = -1;  // while its bubble is whole
    Ref<SkeletonGraphic> symbol;
  };

  std::array<PickInfo*, 4> PickInfos() {
    return {&grandPickInfo, &majorPickInfo, &minorPickInfo, &miniPickInfo};
  }
  void ResetBubbleButtons();
  void HideResult();
  void ShowResultBackground(int jpIndex);
  void ShowResult(int jpIndex, int64_t coins);
  Routine PlayCoroutine();
  Routine RandomBubbleIdleAnimation();
  Routine AutoPlay();
  void OnBubbleButtonClick(size_t index);
  void SelectBubble(size_t index);
  void ShowPickSymbol(int jpIndex, size_t index);  // in place of the bubble
  Routine Finish();
  void RevealOthers();

  bool isInitialized_ = false, isPlay_ = false, enableAutoPlay_ = false;
  MatchThree picks_;
  PickInfo* winInfo_ = nullptr;
  std::vector<SymbolInfo> pickSymbolList_;  // by bubble
  std::function<void()> onFinishStart_;
  std::function<void(int64_t)> onFinishEnd_;
  AutoPlayState autoPlayState_ = AutoPlayState::None;
  RoutineHandle wobble_;
};

}  // namespace slots::s1013
