#pragma once
// A player's picture and the frame around it. Given the player's own id, they follow his changes.
#include <string>

#include "engine/core/component.h"
#include "engine/core/math.h"
#include "features/profile/avatar_commands.h"

namespace engine {
class Image;
class Sprite;
}  // namespace engine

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
  void SetSprite(Ref<Sprite> sprite);
  void SetColor(const Color& color);
  Color GetColor() const;

 protected:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void OnAvatarUpdate(const AvatarUpdateCommand&);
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
