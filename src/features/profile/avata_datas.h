#pragma once

namespace client {

enum class GENDERTYPE : int32_t { MALE = 1, FEMALE = 2 };

// The profile pictures that players have uploaded, kept for the run by player and by address.
class AvataDatas : public Component {
  COMPONENT(AvataDatas, Component)
 public:
  Event<const std::string&, Ref<Sprite>> OnProfileSpriteChanged;  // with the player's id
  // The download that began last, until any download ends.
  bool IsProcessing = false;
  std::string ProcessingURL;
  std::string VyrexProfileURL;  // of the player's own picture on the platform

  std::string GetUserProfileURL(const std::string& userId) const;  // empty: none
  // Records the player's address. Returns whether it differs from the one recorded before.
  bool IsChanged(const std::string& playerId, const std::string& url);
  void SetSprite(const std::string& playerId, Ref<Sprite> sprite);
  Ref<Sprite> GetSprite(const std::string& playerId) const;
  bool IsExistURL(const std::string& url) const { return dictUrlProfileSprite.contains(url); }
  void SetSpriteViaURL(const std::string& url, Ref<Sprite> sprite);
  Ref<Sprite> GetSpriteViaURL(const std::string& url) const;

  // These download and store a picture. Failures are logged.
  Routine GetSpriteAsync(std::string playerId, std::string url, CancellationToken token);
  Routine GetSpriteAsyncViaURL(std::string url, CancellationToken token);
  // None after a failure or a cancellation. The address comes from another player: only https is
  // fetched, without credentials, and within limits of time, bytes and pixels.
  static Task<Ref<Texture>> RequestProfileTexture(std::string url, CancellationToken token);

  bool IsExistUploadProfile() const { return !VyrexProfileURL.empty(); }
  void SetVyrexProfileURL(std::string url) { VyrexProfileURL = std::move(url); }
  // The platform takes no uploads: these two only log.
  void LoadProfileURLViaVyrex();
  void SetProfileImageViaVyrex(const std::function<void(std::string url)>& callback);
  static GENDERTYPE GetAvataGender(int /*AvataCode*/) { return GENDERTYPE::MALE; }

 private:
  Task<std::string> Download(std::string playerId, std::string url, CancellationToken token);

  std::map<std::string, std::string> dictUserProfileURL;
  std::map<std::string, Ref<Sprite>> dictUserProfileSprite, dictUrlProfileSprite;
};

}  // namespace client
