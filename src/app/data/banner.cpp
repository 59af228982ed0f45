/*
 * Keeps the lobby's banner list, selects the banners for a placement and fills a sprite cache with
 * their pictures. ReciveBannerList replaces the list and starts DownloadAllBannersTask, which
 * takes the image banners one after another. A picture comes from the bundle's atlas, the disk
 * copy or the web, and ends in dicBannerSprite under the key that KeyOf makes of its address.
 * GetBannerSprite only reads that map and starts no download.
 */
#include "app/data/banner.h"

#include "app/assets/assets.h"
#include "app/assets/file_path.h"
#include "app/base/log.h"
#include "app/device/publisher.h"
#include "app/hub/managers.h"
#include "app/texts/time.h"
#include "engine/io/files.h"
#include "engine/io/http.h"
#include "protocol/Kavrin/Lobby/BannerInfoList.h"

namespace client {

FIELDS(BannerDatas)

using Kavrin::Lobby::PLACEMENT_TYPE;

namespace {

bool IsNamed(std::string_view url) { return url.find("image:") != url.npos; }  // in the atlas

// A picture's cache key: "image:" and a name, or the file name of an address.
std::string_view KeyOf(std::string_view url) {
  if (!IsNamed(url)) return url.substr(url.rfind('/') + 1);
  url.remove_prefix(url.find(':') + 1);
  // A second colon ends the name: "image:gold:2" gives "gold".
  return url.substr(0, url.find(':'));
}

// The cache file of a downloaded picture; none if its name is not a valid file name.
std::optional<std::string> FileOf(std::string_view url) {
  return files::Join(Utils::FilePath::GetDataPath(BannerDatas::subPath), KeyOf(url));
}

// The editor sees what Android sees. A platform not listed here gets no banners, not even those
// meant for all.
bool IsFor(PlatformBase::PlatformType platform, Kavrin::Lobby::BANNER_VIEW_TYPE view) {
  using enum Kavrin::Lobby::BANNER_VIEW_TYPE;
  using enum PlatformBase::PlatformType;
  switch (platform) {
    case LudraEditor:
    case Android: return view == BANNER_ALL || view == BANNER_AOS;
    case iOS: return view == BANNER_ALL || view == BANNER_IOS;
    case Standalone: return view == BANNER_ALL || view == BANNER_PC;
    default: return false;
  }
}

// Keeps the list's order and ignores the period, which GetPlaceBannerDatas checks afterwards. A
// banner with PLACEMENT_None fits every place.
std::vector<BannerData> Select(const std::vector<BannerData>& banners, PLACEMENT_TYPE place) {
  PlatformBase::PlatformType platform = Managers::Publisher().CurrentPlatform().GetPlatformType();
  std::vector<BannerData> selected;
  for (const BannerData& banner : banners)
    if ((banner.Info.Placement == place ||
         banner.Info.Placement == PLACEMENT_TYPE::PLACEMENT_None) &&
        IsFor(platform, banner.Info.viewType))
      selected.push_back(banner);
  return selected;
}

}  // namespace

// The end is exclusive: with dates 100 and 200 the banner shows from 100 to 199.
bool BannerData::IsCheckBannerPeriod() const {
  int64_t now = Utils::Time::GetNowTimeFromServer();
  return Info.startDate <= now && now < Info.endDate;
}

void BannerDatas::ReciveBannerList(const Kavrin::Lobby::BannerInfoList& banner) {
  if (banner.lists.empty()) return;
  LobbyBannerInfoList.clear();
  for (const Kavrin::Lobby::BannerInfo& info : banner.lists) LobbyBannerInfoList.push_back({info});
  StartRoutine(DownloadAllBannersTask());
}

std::vector<BannerData> BannerDatas::GetPlaceBannerDatas(PLACEMENT_TYPE type) const {
  std::vector<BannerData> banners = Select(LobbyBannerInfoList, type);
  std::erase_if(banners, [](const BannerData& banner) { return !banner.IsCheckBannerPeriod(); });
  // The sort must be stable, so that banners of one locType stay in the server's order: locTypes
  // 2, 1, 1 come out as second, third, first.
  std::ranges::stable_sort(banners, {},
                           [](const BannerData& banner) { return banner.Info.locType; });
  return banners;
}
int BannerDatas::GetPlaceBannerDataCount(PLACEMENT_TYPE type) const {
  return static_cast<int>(Select(LobbyBannerInfoList, type).size());
}

Ref<Sprite> BannerDatas::GetBannerSprite(std::string_view url) const {
  auto found = dicBannerSprite.find(KeyOf(url));
  return found == dicBannerSprite.end() ? Ref<Sprite>() : found->second;
}

Routine BannerDatas::DownloadAllBannersTask() {
  // An earlier run holds a token of the old source and ends at its next check. This run needs a
  // new source, since the old one stays cancelled.
  downloadToken.Cancel();
  downloadToken = CancellationSource();
  CancellationToken token = downloadToken.Token();
  // The addresses are copied before the first wait, because ReciveBannerList may clear the list
  // while this routine is suspended.
  std::vector<std::string> pictures;
  for (const BannerData& banner : LobbyBannerInfoList)
    if (banner.Info.BannerType == Kavrin::Lobby::BANNER_TYPE::BANNER_TYPE_IMAGE)
      pictures.push_back(banner.Info.contentURL);
  for (const std::string& url : pictures) {
    co_await GetBannerSpriteAsync(url, token);
    if (token.IsCancelled()) co_return;
  }
}

Routine BannerDatas::GetBannerSpriteAsync(std::string url, CancellationToken token) {
  std::string key(KeyOf(url));
  bool isNamed = IsNamed(url), isOnWeb = url.find("https://") != url.npos;
  // Stops for an address without a usable key, such as one ending in "/", for one that is neither
  // named nor https, and for a picture already in the cache.
  if (key.empty() || (!isNamed && !isOnWeb) || dicBannerSprite.contains(key)) co_return;
  try {
    Ref<Sprite> sprite;
    if (isOnWeb) {
      Ref<Texture> picture;
      if (std::optional<std::string> file = FileOf(url); file && files::Exists(*file))
        picture = co_await RequestBannerTextureTask("file://" + *file, token);
      // Reached when there is no disk copy or it could not be decoded. The request then saves its
      // answer under the same file name.
      if (!picture) picture = co_await RequestBannerTextureTask(url, token);
      // A cancelled request also returns an empty picture, so cancellation is tested first and is
      // not reported as "no picture".
      token.ThrowIfCancelled();
      if (!picture) throw std::runtime_error("no picture");
      sprite = Sprite::Of(picture);
    } else {
      token.ThrowIfCancelled();
      sprite = Managers::AssetBundle().GetSprite("VPX_BannerImage", key);
      if (!sprite) DebugLog::KELog("VPX_BannerImage : " + key + " = null");
    }
    // Another call may have stored this key during the waits; emplace then keeps the sprite that
    // is already there.
    if (sprite) dicBannerSprite.emplace(key, sprite);
  } catch (const std::exception& error) {
    DebugLog::KELog(std::string("GetBannerSpriteAsync() Error : ") + error.what() +
                    " / url : " + url);
  }
}

// Every failure ends in an empty Ref: no address, cancellation, a bad answer or data that is no
// picture. Callers test for that.
Task<Ref<Texture>> BannerDatas::RequestBannerTextureTask(std::string url, CancellationToken token) {
  if (url.empty()) co_return Ref<Texture>();
  DebugLog::KELog("Request : URL = " + url);
  HttpCall call = Http::Send({.url = url});
  co_await Until([&] { return call.IsDone() || token.IsCancelled(); });
  if (token.IsCancelled()) {
    call.Abort();
    co_return Ref<Texture>();
  }
  const HttpAnswer& answer = call.Answer();
  if (!answer.Ok()) {
    DebugLog::KELog(answer.error);
    co_return Ref<Texture>();
  }
  Ref<Texture> picture = Texture::Decode(answer.body);
  if (!picture) {
    DebugLog::KELog("Request is succeed but texture is null : URL = " + url);
    co_return Ref<Texture>();
  }
  std::optional<std::string> file = FileOf(url);
  if (url.starts_with("http") && file) AssetBundles::Utility::TrySaveFile(*file, answer.body);
  co_return picture;
}

}  // namespace client
