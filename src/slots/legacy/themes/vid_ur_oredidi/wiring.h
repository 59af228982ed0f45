#pragma once
#include "slots/legacy/themes/vid_ur_oredidi/spheres.h"

namespace client::legacy {

class CasinoText;
class SlotGameModel;
class VidUrOredidiPearlBonusGameManager;

// Binds the design of Vid ur Oredidi by its paths, and hangs the theme into the flow.
class VidUrOredidiResourceFinder : public Component {
  COMPONENT(VidUrOredidiResourceFinder, Component)
 public:
  int version = 2;                                          // of the designs that it understands
  Ref<SlotGameModel> model;                                 // not read
  Ref<VidUrOredidiSphereSpinController> fire, water, free;  // water: none where a part is missing

  void SphereBonusInit();  // the main game
  void PearlBonusInit();   // the free games

  void CheckVersion() const;
  static std::vector<int> SetPaytable(std::span<const Ref<CasinoText>> texts);  // what they show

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
  void HangSpheresIntoFlow();

  void PearlBonusManagerSetting();
  void ButtonSetting();
  void SettingButtonBase(int color);
  void FontSetting();
  void SettingFontManager(const std::string& path);
  static void ChangeSlotGameState();
  void SoundSetting();

  Ref<VidUrOredidiSphereEventMessageReceiver> eventMessageReceiver;
  Ref<VidUrOredidiPearlBonusGameManager> pearlBonusGameManager;
};

}  // namespace client::legacy
