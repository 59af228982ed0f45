#pragma once
// The pages of the lobby's banners. Those with rankings are not built yet.
#include <vector>

#include "engine/core/component.h"

namespace engine {
class SkeletonGraphic;
}

namespace client {

struct BannerData;

class BannerItemBase : public Component {
  COMPONENT(BannerItemBase, Component)
 public:
  Ref<SkeletonGraphic> _spine;
  void SpineAnimationPlay(bool toRight);
};

class RankingBannerDaily : public BannerItemBase {
  COMPONENT(RankingBannerDaily, BannerItemBase)
 public:
  void Init();
  void UpdateItem(const BannerData& banner);
};
class RankingBannerSlot : public BannerItemBase {
  COMPONENT(RankingBannerSlot, BannerItemBase)
 public:
  void Init();
  void UpdateItem(const BannerData& banner);
};
class RankingBannerBaccarat : public BannerItemBase {
  COMPONENT(RankingBannerBaccarat, BannerItemBase)
 public:
  void Init();
  void UpdateItem(const BannerData& banner);
};
class RankingBannerBlackJack : public BannerItemBase {
  COMPONENT(RankingBannerBlackJack, BannerItemBase)
 public:
  void Init();
  void UpdateItem(const BannerData& banner);
};

// One of the faces that content has prepared.
class BannerItemPrefab : public BannerItemBase {
  COMPONENT(BannerItemPrefab, BannerItemBase)
 public:
  std::vector<Ref<SceneObject>> Banner;
  Ref<SceneObject> _objLoading;

  void Init(int listIndex);
  void SetBannerInfo(const BannerData& banner);  // by the name of the face
};

}  // namespace client
