#pragma once
#include "app/data/banner.h"
#include "features/events/banner_items.h"

namespace client {

// A banner whose picture comes from the web or from a bundle. A tap goes where it leads.
class BannerItemImage : public BannerItemBase {
  COMPONENT(BannerItemImage, BannerItemBase)
 public:
  Ref<Image> BannerImg;
  Ref<SceneObject> _objContents;  // with the picture
  Ref<SceneObject> _objLoading;   // until it is there

  void Init(int listIndex);
  void SetBannerInfo(const BannerData& banner);
  void OnClick();

 protected:
  void OnDestroyed() override;

 private:
  Routine SetBannerSpriteAsync(std::string url, CancellationToken token);
  void ShowPicture(bool isThere);

  CancellationSource tokenGetSprite;  // of the picture that is on its way
  BannerData _bannerData;
};

}  // namespace client
