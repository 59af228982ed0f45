#pragma once

namespace client {

class SpriteSetter;
struct MembersUpdateCommand;

// The badge of a membership: standard and premium have one. The player's own follows his purchases.
class Members : public Component {
  COMPONENT(Members, Component)
 public:
  Ref<SpriteSetter> ImgMebers;  // the standard one first
  Ref<SceneObject> goMembers;
  void SetMembers(std::string pid, int grade);
  void SetMembers(int grade) { SetMembers({}, grade); }  // never follows

 protected:
  void OnEnabled() override;

 private:
  std::string _pid;
  void OnMembersUpdate(const MembersUpdateCommand& command);
};

}  // namespace client
