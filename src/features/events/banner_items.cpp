#include "features/events/banner_items.h"

#include "app/base/extensions.h"
#include "app/data/banner.h"
#include "engine/animation/skeleton.h"

namespace client {

FIELDS(BannerItemBase, _spine)
FIELDS(BannerItemPrefab, Banner, _objLoading)
FIELDS(RankingBannerDaily)
FIELDS(RankingBannerSlot)
FIELDS(RankingBannerBaccarat)
FIELDS(RankingBannerBlackJack)

using LudraScriptExtension::SetActiveObject;

void BannerItemBase::SpineAnimationPlay(bool toRight) {
  if (_spine) _spine->SetAnimation(0, toRight ? "animation_right" : "animation_left", false);
}

void BannerItemPrefab::Init(int) { SetActiveObject(_objLoading, true); }

void BannerItemPrefab::SetBannerInfo(const BannerData& banner) {
  SetActiveObject(_objLoading, Banner.empty());
  for (const Ref<SceneObject>& face : Banner)
    SetActiveObject(face, face && face->name == banner.Info.contentURL);
}

}  // namespace client
