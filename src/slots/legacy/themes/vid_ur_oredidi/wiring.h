#pragma once
#include "slots/legacy/themes/vid_ur_oredidi/spheres.h"

namespace client::legacy {

class VidUrOredidiPearlBonusGameManager;

// Binds the design of Vid ur Oredidi by its paths, and hangs the theme into the flow.
class VidUrOredidiResourceFinder : public Component {
  COMPONENT(VidUrOredidiResourceFinder, Component)
 public:
  int version = 2;  // of the designs that it understands
  Ref<VidUrOredidiSphereSpinController> fire, water, free;

  void SphereBonusInit();  // the main game
  void PearlBonusInit();   // the free games

  static Ref<AudioClip> SoundFinder(std::string_view path);
  static std::vector<Ref<MeshRenderer>> FindMeshRenderer(std::string_view path);  // shows no box
  static Ref<Sprite> SpriteFinder(const SpriteRenderer& renderer) { return renderer.sprite; }
  static Ref<SceneObject> ObjectFinder(std::string_view pearl);  // its point

 private:
  struct SphereSetting {
    std::string path;
    VidUrOredidiSphereSpinManager::Direction direction;
    int speed, loopCount;
    int textureCount, firstTexture;  // cells of an atlas of 8 by 8
    std::string sound;
    std::string (*inWords)(int value);
  };

  void BonusSphereSetting();
  static Ref<VidUrOredidiSphereSpinController> BonusSphereManagerSetting(const SphereSetting&);
  void ControllerSetting();
  static void SetWildEffect();

  void PearlBonusManagerSetting();
  void PearlSetting(int color);
  static void ChangeSlotGameState();
  void SoundSetting();

  Ref<VidUrOredidiSphereEventMessageReceiver> eventMessageReceiver;
  Ref<VidUrOredidiPearlBonusGameManager> pearlBonusGameManager;
};

}  // namespace client::legacy
