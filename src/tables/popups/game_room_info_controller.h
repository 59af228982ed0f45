#pragma once

namespace client {

// The badge of a card table that plays for chips: number and title of a friend room.
class GameRoomInfoController : public Component {
  COMPONENT(GameRoomInfoController, Component)
 public:
  Ref<SceneObject> FamilyImage;
  Ref<Text> TxtRoomNumber, TxtRoomName;
  Ref<SceneObject> Roombg;

  void RefreshAll();

 protected:
  virtual void SetActiveFamilyImage();
  // Both answer whether there is a text to show.
  virtual bool SetRoomNumberText();
  virtual bool SetRoomNameText();
  void OnCreated() override;
};

}  // namespace client
