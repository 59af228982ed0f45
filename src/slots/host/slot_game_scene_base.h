#pragma once
// What the scenes of all slot machines share: what the lobby server says meanwhile, the way back to
// the lobby, the bundles with the machine's loading screen and help, and the top bar.
#include "protocol/irux_msg.h"
#include "startup/scene_root.h"

namespace engine {
class Canvas;
}
namespace Kavrin::Lobby {
struct OverMoney_Ntf;
struct Restriction_Status_Ntf;
struct Slot_GoldSavingBank_Ntf;
struct Slot_GoldSystemEventRate_Ans;
struct Slot_Leave_Room_Ans;
}  // namespace Kavrin::Lobby

namespace client {

class SlotGameTopUI;
enum class SLOT_ASSET_TYPE : int;

class SlotGameScene_Base : public SceneRootBase {
  COMPONENT(SlotGameScene_Base, SceneRootBase)
 public:
  Ref<Canvas> MainCanvas;
  Ref<SceneObject> UIGameObject;               // around the top bar, in landscape
  Ref<SlotGameTopUI> MenuScript;               // the top bar
  Ref<SceneObject> HelpObject, LoadingObject;  // of the machine's bundles; none without them

  Routine SetUp() override;
  virtual void OnClick_Help();  // shows or hides it
  bool IsActiveHelp() const;

  void ShowMenuUI(float delay);
  void UpdateAllChipInfo();  // to what the open game has
  void UpdateChipInfo();
  void UpdateBankChip();

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

  virtual void OnGameLoadingComplete();
  virtual void LoadPrefabs();
  virtual void OverMoney_Ntf(Msg<Kavrin::Lobby::OverMoney_Ntf> notice);

  // The loading screen or the help, inactive below this object. Without its bundle an error is
  // shown, whose button leaves.
  Routine ZLoadAssetBundle(SLOT_ASSET_TYPE type);

 private:
  void InitPromotion();
  Routine ToggleHelp();
  Routine ShowMenuLater(float delay);
  void OnLeaveRoom(Msg<Kavrin::Lobby::Slot_Leave_Room_Ans> answer);
  void OnSavingRate(Msg<Kavrin::Lobby::Slot_GoldSystemEventRate_Ans> answer);
  void OnSavingBank(Msg<Kavrin::Lobby::Slot_GoldSavingBank_Ntf> notice);
  void OnRestriction(Msg<Kavrin::Lobby::Restriction_Status_Ntf> notice);
};

}  // namespace client
