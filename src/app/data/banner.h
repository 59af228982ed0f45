#pragma once

#include "engine/content/assets.h"
#include "protocol/Kavrin/Lobby/BannerInfo.h"

namespace Kavrin::Lobby {
struct BannerInfoList;
}

namespace client {

struct BannerData {
  Kavrin::Lobby::BannerInfo Info;
  bool IsCheckBannerPeriod() const;
};

// The lobby's banners and their pictures.
class BannerDatas : public Component {
  COMPONENT(BannerDatas, Component)
 public:
  static constexpr std::string_view subPath = "AssetBundles/banner/";
  std::vector<BannerData> LobbyBannerInfoList;  // in the server's order

  void ReciveBannerList(
      const Kavrin::Lobby::BannerInfoList& banner);  // an empty one changes nothing
  // For this device and this moment, in order.
  std::vector<BannerData> GetPlaceBannerDatas(Kavrin::Lobby::PLACEMENT_TYPE type) const;
  int GetPlaceBannerDataCount(Kavrin::Lobby::PLACEMENT_TYPE type) const;  // at any moment
  Ref<Sprite> GetBannerSprite(std::string_view url) const;  // none while it is not loaded
  Routine GetBannerSpriteAsync(std::string url, CancellationToken token = {});
  Task<Ref<Texture>> RequestBannerTextureTask(std::string url, CancellationToken token = {});
  Routine DownloadAllBannersTask();

 private:
  std::map<std::string, Ref<Sprite>, std::less<>> dicBannerSprite;
  CancellationSource downloadToken;
};

}  // namespace client
