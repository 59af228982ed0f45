#pragma once

namespace client::legacy {

class ButtonBase;
class CharacterManager;
class EffectController;
class JackpotTounamentWinPopup;
class ReelManager;
class SlotEventAnimation;
class SlotGameButton;
class SlotGameButtonState;
class SlotGameControllerBonusStandard;
class SlotGameControllerButton;
class SlotGameControllerFreeStandard;
class SlotGameJackpotText;
class SlotGameMoneyBase;
class SlotGameMoneyStandard;
class SlotGameMoneyTextUUI2;
class SlotGameReelEventStandard;
class SlotGameSoundBase;
class SlotGameSoundExtensionStandard;
class SlotGameUserInterfaceStandard;
class SlotScoreResult;
class StickyWildReelEvent;
class SymbolManagerSprite;

// Binds the design of an older machine to the components of its scene, by the paths of the design's
// objects. What is missing is shown in a box; if it can't be done without, the binding ends there.
class SlotResourceFinder : public Component {
  COMPONENT(SlotResourceFinder, Component)
 public:
  int version = 9;  // of the designs that it understands
  Ref<Text> versionText;
  Ref<SceneObject> displayHelpVersion;
  Ref<ReelManager> mainReelManager, freeReelManager;
  Ref<StickyWildReelEvent> stickyWildReelEvent;
  Ref<SlotGameUserInterfaceStandard> slotGameUserInterfaceStandard;
  Ref<SlotGameControllerFreeStandard> slotGameControllerFreeStandard;
  Ref<SlotGameControllerBonusStandard> slotGameControllerBonusStandard;
  Ref<SlotGameButtonState> slotGameButtonState;
  Ref<SlotGameButton> slotGameButton;
  Ref<SlotGameControllerButton> slotGameControllerButton;
  Ref<SlotGameMoneyBase> slotGameMoneyBase;  // not read: the hub has it too
  Ref<SlotGameMoneyStandard> slotGameMoneyStandard;
  Ref<SlotGameMoneyTextUUI2> slotGameMoneyTextUUI2;
  Ref<SlotGameSoundBase> slotGameSoundBase;
  Ref<SlotGameSoundExtensionStandard> slotGameSoundExtensionStandard;
  Ref<SlotGameReelEventStandard> slotGameReelEventStandard;
  Ref<SlotGameJackpotText> slotGameJackpotText;
  Ref<JackpotTounamentWinPopup> JacpotPopupEvent;
  Ref<SlotEventAnimation> slotEventAnimation;
  Ref<SymbolManagerSprite> symbolManagerSprite;
  Ref<CharacterManager> characterManager;
  Ref<SlotScoreResult> slotScoreResult;    // not read: it is on the object "ShowResult"
  Ref<EffectController> effectController;  // not read

  bool SetFinder();           // false: the design lacks what it can't do without
  void RefreshVersionText();  // adds the version of the server's data

  // --- for all machines: what is missing is none, and shown in a box
  static Ref<SceneObject> GetCheckFinderObject(std::string_view path, bool popup);
  static Ref<SceneObject> GetCheckFinderChildObject(Ref<SceneObject> parent, std::string_view path,
                                                    bool popup);
  template <class T>
  static Ref<T> GetCheckFinderComponent(Ref<SceneObject> holder) {
    Ref<T> found = holder->GetComponent<T>();
    if (!found) ReportMissing(*holder, T::StaticClass());
    return found;
  }

  // Makes an object a button that sends a message. Without a target it sends it to itself.
  static Ref<ButtonBase> SetButton(Ref<SceneObject> button, Ref<SceneObject> target,
                                   std::string message, std::string value);
  // One without looks and sound.
  static Ref<ButtonBase> SetButtonPath(std::string_view path, Ref<SceneObject> target,
                                       std::string message, std::string value);

 private:
  class Binder;
  static void ReportMissing(const SceneObject& holder, const Class& type);
};

}  // namespace client::legacy
