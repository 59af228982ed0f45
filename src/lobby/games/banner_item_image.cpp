/*
 * Shows a banner's picture once it has been loaded, and a loading object until then. Each new
 * banner cancels the load of the one before, and a tap hands the banner's action to BannerHelper.
 */
#include "lobby/games/banner_item_image.h"

#include "app/base/extensions.h"
#include "app/screen.h"

namespace client {

FIELDS(BannerItemImage, BannerImg, _objContents, _objLoading)
METHODS(BannerItemImage, OnClick)

void BannerItemImage::ShowPicture(bool isThere) {
  SetShown(_objContents, isThere);
  SetShown(_objLoading, !isThere);
}

void BannerItemImage::Init(int) { ShowPicture(false); }

void BannerItemImage::SetBannerInfo(const BannerData& banner) {
  _bannerData = banner;
  ShowPicture(false);
  // A page can get a new banner while the old picture is still loading; without this the late
  // picture would cover the new one.
  tokenGetSprite.Cancel();
  tokenGetSprite = CancellationSource();
  Forget(SetBannerSpriteAsync(banner.Info.contentURL, tokenGetSprite.Token()));
}

Routine BannerItemImage::SetBannerSpriteAsync(std::string url, CancellationToken token) {
  BannerDatas& banners = Managers::Data().Banner();
  co_await banners.GetBannerSpriteAsync(url, token);
  if (token.IsCancelled()) {
    DebugLog::KELog("SetBannerSpriteAsync() is Canceled ");
    co_return;
  }
  Ref<Sprite> picture = banners.GetBannerSprite(url);
  // Without a picture the loading object simply stays visible.
  if (!picture) {
    DebugLog::KELog("GetBannerSprite() is null ");
    co_return;
  }
  SetShown(BannerImg, true);
  LudraScriptExtension::Set(BannerImg, picture);
  ShowPicture(true);
}

void BannerItemImage::OnClick() {
  BannerHelper::BannerAction(_bannerData.Info.actionType, 0, _bannerData.Info.actionData);
}

void BannerItemImage::OnDestroyed() { tokenGetSprite.Cancel(); }

}  // namespace client
