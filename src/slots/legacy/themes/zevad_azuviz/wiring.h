#pragma once
// Binds the design of Zevad Azuviz to its bonus game.
#include "slots/legacy/themes/zevad_azuviz/free_game.h"

namespace client::legacy {

// What the design states.
class ZevadAzuvizFindConnector : public Component {
  COMPONENT(ZevadAzuvizFindConnector, Component)
 public:
  Ref<SceneObject> director;
  Ref<SceneObject> bonusGameObejct;  // gets the game and its reels
  Ref<Camera> freeGameCamera;
  std::vector<Ref<SceneObject>> payTables;  // by game type; their texts state total bets
  std::vector<Ref<CasinoString>> underPanelScores, underPanelCounts;
  Ref<SceneObject> freeGameCameraViewport;  // a child for each level
  Ref<AudioSource> freeGameBGM;
  std::vector<Ref<SceneObject>> freeGamePaytableEffect;
};

class ZevadAzuvizResourceFinder : public Component {
  COMPONENT(ZevadAzuvizResourceFinder, Component)
 public:
  void ZevadAzuvizSetFinder();
  void ZevadAzuvizFreeGameInit() { zevadAzuvizFreeGameManager->ZevadAzuvizFreeGameInit(); }
  void ZevadAzuvizReelManagerInit();  // for a design on the older flow

  // Adds one of the source's class, with the same fields. None if that is no T.
  template <class T>
  static Ref<T> CopyComponent(const Component& source, SceneObject& destination) {
    return dynamic_cast<T*>(AddCopy(source, destination));
  }

 private:
  static Component* AddCopy(const Component& source, SceneObject& destination);
  void AddGame();
  void AddReels();

  Ref<ZevadAzuvizFindConnector> designConnector;
  Ref<ZevadAzuvizFreeGameManager> zevadAzuvizFreeGameManager;
};

}  // namespace client::legacy
