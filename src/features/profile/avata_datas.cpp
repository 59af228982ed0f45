/*
 * Keeps players' picture addresses and sprites in maps, and downloads pictures to fill them. A
 * caller first asks IsChanged, which also records the address, then runs GetSpriteAsync, or
 * GetSpriteAsyncViaURL where no player is known. Both go through Download, which marks the address
 * as in progress, fetches a texture within the limits and stores its sprite under the address and,
 * if given, the player. A cancelled request removes its map entry, so that a later one fetches
 * again.
 */
#include "features/profile/avata_datas.h"

#include "app/screen.h"
#include "engine/io/http.h"
#include "net/network_controller_lobby.h"

namespace client {

FIELDS(AvataDatas)

namespace {

constexpr double kPictureSeconds = 15;
constexpr size_t kPictureBytes = 2 << 20;
constexpr int kPictureSide = 2048;

bool MayFetchPicture(std::string_view url) {
  // Plain http reaches only this machine, which is of use only where the operator runs here too.
  bool isOperatorLocal = Managers::LobbyNetwork().LSIP == "127.0.0.1";
  if (!url.starts_with("https://") && !(isOperatorLocal && url.starts_with("http://")))
    return false;
  std::string_view rest = url.substr(url.find("//") + 2);
  std::string_view host = rest.substr(0, rest.find_first_of("/?#"));
  // An '@' before the first '/', '?' or '#' would mark credentials, so it is refused; one further
  // on belongs to the path or query and passes.
  return !host.empty() && host.find('@') == host.npos;
}

template <class T>
T FindOrEmpty(const std::map<std::string, T>& map, const std::string& key) {
  // Reads with find, since operator[] would add an empty entry, and IsExistURL takes a key for a
  // stored picture.
  auto found = map.find(key);
  return found == map.end() ? T() : found->second;
}

}  // namespace

std::string AvataDatas::GetUserProfileURL(const std::string& userId) const {
  return FindOrEmpty(dictUserProfileURL, userId);
}

bool AvataDatas::IsChanged(const std::string& playerId, const std::string& url) {
  if (playerId.empty() || url.empty()) return false;
  // A player not seen before gets an empty entry here, so his first address counts as changed; the
  // same one again does not.
  bool isChanged = std::exchange(dictUserProfileURL[playerId], url) != url;
  DebugLog::KELog(
      Format("Profile IsChanged : {0} / playerId : {1} / url : {2}\ndictUserProfileURL.Count : {3}",
             isChanged, playerId, url, dictUserProfileURL.size()));
  return isChanged;
}

void AvataDatas::SetSprite(const std::string& playerId, Ref<Sprite> sprite) {
  // An empty id is expected: Download passes one when only the address is known.
  if (playerId.empty() || !sprite) return;
  // Stored before the event, so that a listener calling GetSprite gets the new one.
  dictUserProfileSprite[playerId] = sprite;
  OnProfileSpriteChanged.Raise(playerId, sprite);
}

Ref<Sprite> AvataDatas::GetSprite(const std::string& playerId) const {
  return FindOrEmpty(dictUserProfileSprite, playerId);
}

void AvataDatas::SetSpriteViaURL(const std::string& url, Ref<Sprite> sprite) {
  if (!url.empty() && sprite) dictUrlProfileSprite[url] = sprite;
}

Ref<Sprite> AvataDatas::GetSpriteViaURL(const std::string& url) const {
  return FindOrEmpty(dictUrlProfileSprite, url);
}

// --- downloads ----------------------------------------------------------------------------------

Routine AvataDatas::GetSpriteAsync(std::string playerId, std::string url, CancellationToken token) {
  if (playerId.empty() || url.empty()) co_return;
  std::string error = co_await Download(playerId, url, token);
  // Without its record the address counts as new in IsChanged, and the next request downloads it
  // again.
  if (token.IsCancelled()) dictUserProfileURL.erase(playerId);
  if (!error.empty())
    DebugLog::KELog("GetSpriteAsync() Error : " + error + " / playerId : " + playerId +
                    " / url : " + url);
}

Routine AvataDatas::GetSpriteAsyncViaURL(std::string url, CancellationToken token) {
  if (url.empty()) co_return;
  std::string error = co_await Download({}, url, token);
  if (token.IsCancelled()) dictUrlProfileSprite.erase(url);
  if (!error.empty())
    DebugLog::KELog("GetSpriteAsyncViaURL() Error : " + error + " / url : " + url);
}

// Returns the error; an empty text if the picture was stored.
Task<std::string> AvataDatas::Download(std::string playerId, std::string url,
                                       CancellationToken token) {
  // Set before the first suspension, so that others can poll them and wait instead of fetching the
  // same address twice.
  IsProcessing = true;
  ProcessingURL = url;
  Ref<Texture> texture = co_await RequestProfileTexture(url, token);
  IsProcessing = false;
  ProcessingURL.clear();
  if (!texture) co_return token.IsCancelled() ? "Canceled" : "no picture";
  Ref<Sprite> sprite = Sprite::Of(texture);
  SetSprite(playerId, sprite);
  SetSpriteViaURL(url, sprite);
  co_return "";
}

Task<Ref<Texture>> AvataDatas::RequestProfileTexture(std::string url, CancellationToken token) {
  if (!MayFetchPicture(url)) co_return nullptr;
  HttpAnswer answer =
      co_await Http::Send({.url = url, .timeout = kPictureSeconds, .maxBytes = kPictureBytes});
  if (!answer.Ok()) DebugLog::KELog(answer.error);
  // The request does not take the token, so a cancellation is noticed only here, after the answer
  // has come.
  if (!answer.Ok() || token.IsCancelled()) co_return nullptr;
  Ref<Texture> texture = Texture::Decode(answer.body);
  // The longer side decides: 2048 x 100 is kept, 2049 x 100 is destroyed.
  if (texture && std::max(texture->width, texture->height) > kPictureSide) DestroyAsset(texture);
  if (!texture) DebugLog::KELog("Request is succeed but texture is null : URL = " + url);
  co_return texture;
}

// ------------------------------------------------------------------------------------------------

void AvataDatas::LoadProfileURLViaVyrex() { DebugLog::KELog("LoadProfileURLViaVyrex()"); }

void AvataDatas::SetProfileImageViaVyrex(const std::function<void(std::string)>&) {
  DebugLog::KELog("SetProfileImageViaVyrex()");
}

}  // namespace client
