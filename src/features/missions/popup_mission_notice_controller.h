#pragma once

namespace client {

// A banner in a scene. Each time it is activated it slides in, stays, and slides out.
class PopupMissionNoticeController : public Component {
  COMPONENT(PopupMissionNoticeController, Component)
 public:
  float MoveTime = 1, ShowTime = 2;
  Ref<SceneObject> Content;
  bool selfDestroy = true;  // otherwise it is only deactivated
  Ref<Text> missionNotic;

  // Called by name.
  void MoveWindow();
  void HideCard();
  void CloseWindow();
  void HideToggle() { object->SetActive(!object->IsActiveSelf()); }

 protected:
  void OnEnabled() override;
};

}  // namespace client
