#pragma once
// A player's picture and the frame around it. Given the player's own id, they follow his changes.

#include "features/profile/avatar_commands.h"

namespace Kavrin {
enum class PROFILE_TYPE : int32_t;
}

namespace client {

class Avatar : public Component {
  COMPONENT(Avatar, Component)
 public:
  Ref<Image> ImgAvatar;
  Ref<SceneObject> objWaitIndicator;

  // An item of the catalogue; an unknown one changes nothing.
  void SetAvatar(std::string pid, int itemId);
  void SetAvatar(int itemId) { SetAvatar({}, itemId); }
  void SetAvatar(std::string_view atlasName, std::string_view fileName, int itemId);
  // A numbered picture, or the address of an uploaded one, which appears once it is downloaded.
  void SetAvatar(Kavrin::PROFILE_TYPE type, std::string profile, std::string targetPlayerId = {});
  void SetAvatar(std::string_view profile);  // a picture of the built-in resources
  void SetSprite(Ref<Sprite> sprite);
  void SetColor(const Color& color);
  Color GetColor() const;
  void LabelProfile(Description& out, const std::string& name) const;  // where a press opens it

 protected:
  void OnEnabled() override;

 private:
  void OnAvatarUpdate(const AvatarUpdateCommand&);
  void ShowBuiltInProfile(int number);
  Routine SetAvatarAsync(std::string playerId, std::string url);  // the id may be empty
  void ShowWaiting(bool isWaiting);

  CancellationSource tokenSetAvatar, tokenGetSprite;
  std::string _pid;
};

class FrameView : public Component {
  COMPONENT(FrameView, Component)
 public:
  Ref<Image> _imgFrame, _imgBaseFrame;

  // An item of the catalogue; any other shows the plain frame.
  void SetFrame(std::string pid, int itemId);
  void SetFrame(int itemId);

 protected:
  void OnCreated() override;

 private:
  void OnFrameUpdate(const FrameUpdateCommand&);
  std::string _pid;
};

}  // namespace client
