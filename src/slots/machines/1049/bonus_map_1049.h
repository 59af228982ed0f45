#pragma once
#include "engine/animation/curve.h"
#include "engine/ui/describable.h"
#include "slots/framework/ui/lists/base_list_view.h"
#include "slots/machines/1049/feature_info_1049.h"

namespace slots::s1049 {

// One place on the map.
class BonusMapItem1049 : public Component {
  COMPONENT(BonusMapItem1049, Component)
 public:
  Ref<SceneObject> indicatorPoint, jumpEffectPoint;
  Ref<Text> resultText;                                  // optional
  std::vector<Ref<SceneObject>> displayList, clearList;  // by chapter
  std::vector<Ref<SceneObject>> clearExtras;

  void SetChapter(int chapter);
  void SetDisplay(int index);
  void SetClear(bool on);
  void SetResult(std::string_view text);

 private:
  int currentChapter_ = 0;
};

// The whole map: a start, the steps and an end, with the player's indicator on one of them.
class BonusMap1049 : public Component, public Describable {
  COMPONENT(BonusMap1049, Component)
 public:
  static constexpr int LISTVIEW_INDEX_OFFSET = -2;

  int mapCount = 25;  // steps; once it is initialized, items
  float moveDuration = 1;
  Curve moveCurve = Curve::Linear();
  std::vector<int> megaItemIndexList;  // the steps that end a chapter, from 0
  Ref<Animator> rootAnim, indicator;
  Ref<SkeletonGraphic> indicatorSkeleton;
  Ref<SceneObject> jumpEffect;
  Ref<ListView> listView;
  Ref<BonusMapItem1049> mapStartItemReference, mapEndItemReference;
  Ref<BonusMapItem1049> mapItemReference, mapMegaItemReference;
  std::vector<Ref<Button>> closeButtonList;
  Ref<SoundPlayer> indicatorMoveSFX;

  bool IsOpen = false;

  void Initialize();
  void Open(const FeatureInfo1049& info, bool interactable, bool useCloseButton,
            std::function<void()> onClose = {});
  void MoveTo(int index, std::function<void()> onComplete = {});
  void Close(bool animation = true);
  void EndClose();  // called by the closing animation

  void Describe(Description& out) override;

 private:
  void MoveIndicator(int index, float duration, std::function<void()> onComplete);
  bool IsMegaItem(int index) const;

  std::vector<Ref<BonusMapItem1049>> mapItemList_;
  std::function<void()> onClose_;
  bool isClose_ = false;
  int indicatorIndex_ = 0;
};

// The map's background, which drifts with the list.
class BonusMapScroll1049 : public Component {
  COMPONENT(BonusMapScroll1049, Component)
 public:
  Ref<Image> image;
  Ref<ListView> listView;
  float speed = 1, accRate = 0.005f;

 protected:
  void OnEnabled() override;
  void OnDestroyed() override;

 private:
  Routine Scroll();

  Ref<Material> material_;  // a copy of its own
};

}  // namespace slots::s1049
