#pragma once
#include "engine/ui/camera.h"
#include "slots/legacy/themes/vid_ur_oredidi/belts.h"

namespace client::legacy {

// One symbol of a camera's column.
struct CameraSymbolInfo {
  Ref<SymbolSprite> cameraInSymbol;
  bool isFeverAnimation = false;       // it has set off the fade of the multiplier belt
  float addCameraSymbolPositionY = 0;  // from the cell that it follows
  Vec3 symbolMovedPosition;            // of that cell, at the last step
  int reelstripsSymbolNumber = 0;      // the cell that the whole column follows at first
  bool symbolChange = false;           // that cell has come round; now each follows its own
  bool changeSymbolView = false;       // it has been shown

  void SetBeltType();  // hides it for a new spin
  int GetReelStripsSymbolNumber() const { return reelstripsSymbolNumber; }
  Vec3 GetCameraSymbolLocalPosition() const { return cameraInSymbol->object->LocalPosition(); }
  void SetCameraSymbolLocalPosition(Vec3 at) const { cameraInSymbol->object->SetLocalPosition(at); }
};

// Shows a column of wilds or multipliers, which moves with a reel, over the rows beyond its belt.
class VidUrOredidiTransitionCamera {
 public:
  static constexpr int kSymbols = 5, kMultiplierSymbol = 16;
  static constexpr float imageSymbolSize = 136;

  VidUrOredidiTransitionCamera(Ref<Camera> camera, bool isFever, int symbol);

  Ref<Camera> transformCamera;
  std::array<CameraSymbolInfo, kSymbols> symbolList;
  bool isFeverFade = false;  // passing symbols set off the fade of the belt

  // For the leading belt at that place of that reel.
  void CreateChangingCamera(ReelDirection direction, int reel, int place, int value);
  void CreateSymbolList(ReelDirection direction, const VidUrOredidiTransitionStickybelt& belts,
                        int place);
  void transformCameraActive(bool isActive);  // only switches it on, if it has anything to show
  void SetTypeCameraInSymbol();               // hides its symbols, which appear as the reel moves
  void SwitchOff() { transformCamera->object->SetActive(false); }
  void Reset();  // for a spin that may bring its reel no belt
  void StickyBeltTransitionEvent(ReelDirection direction,
                                 const VidUrOredidiTransitionStickybelt& belts,
                                 const ReelStripsSprite& reel);
  void FadeBelt(ReelDirection direction, const StickyBelt& belt);
  void RestoreStickyBeltTransitionEvent();

  // Puts a multiplier camera over the wild ones, and gives its distance from the machine.
  static float SetCameraType(bool isFever, Camera& camera);
  // The rows that a belt at that place leaves out.
  static int GetViewportIndex(ReelDirection direction, int place);
  static float GetCameraViewportX(int reel);
  static float GetViewPortY(ReelDirection direction, int place);
  static int GetReelstriptSymbolNumber(ReelDirection direction);
  static float GetCameraSymbolPosition(ReelDirection direction, int place);
  static float GetAddCameraSymbolPositionY(ReelDirection direction, int place);

 private:
  void UpdateWildSymbol(CameraSymbolInfo& entry, const StickyBelt& followed);
  static void SetSymbolTransition(ReelDirection direction, const CameraSymbolInfo& entry,
                                  const StickyBelt& own, const ReelStripsSprite& reel);
  void UpdateSymbolEvent(SymbolSprite& symbol) const;

  bool isfeverSymbol;
  int fever = 0;
  bool isVIew = false;  // it has a visible area in this spin
};

}  // namespace client::legacy
