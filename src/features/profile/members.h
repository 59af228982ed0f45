#pragma once

namespace client {

class SpriteSetter;
struct MembersUpdateCommand;

// The badge of a membership: standard and premium have one.
class Members : public Component {
  COMPONENT(Members, Component)
 public:
  Ref<SpriteSetter> ImgMebers;  // the standard one first
  Ref<SceneObject> goMembers;
  void SetMembers(int grade);

 protected:
  void OnEnabled() override;

 private:
  void OnMembersUpdate(const MembersUpdateCommand& command);
};

}  // namespace client
