#pragma once
// The developers' panel on the login scene: signs in to a chosen server under a chosen id, without
// the platform.

namespace client {

class DevelopHelper_Page;
struct DevelopHelperUISaveData;

class DevelopHelper : public Component {
  COMPONENT(DevelopHelper, Component)
 public:
  enum class eServerType : int {
    LoginServer,  // tells the lobby server's address
    LobbyServer
  };
  enum class ePageType : int { Dummy, MAX };

  // The choice, for one login.
  struct DevelopHelperData {
    eServerType ServerType = eServerType::LoginServer;
    std::string ID, IP;
    int Port = 0;
    int AssetBundleVersion = -1, SlotAssetBundleVersion = -1;
    void Reset() { *this = {.ServerType = eServerType::LobbyServer}; }
  };
  static DevelopHelperData& Data() { return RunState<DevelopHelperData>(); }
  static Ref<DevelopHelper> Instance();  // shown or not; none outside of the login scene

  std::vector<Ref<Toggle>> Toggle_ZoneTab;
  std::vector<Ref<DevelopHelper_Page>> PageList;
  Ref<Text> TxtMsg;
  Ref<Button> BtnDataReset, BtnDataClose;
  std::shared_ptr<DevelopHelperUISaveData> SaveData;

  static void Show();
  static void Hide();
  void ShowTextMessage(std::string text);
  void HideTextMessage();  // called by name
  void SelectTab();
  void SetActivePage(ePageType type);
  void OnChangeDummyTab(bool on);
  void OnChangeVyrexTab(bool) {}
  void InitUI();
  void DataLoad();

 protected:
  void OnStarted() override;
  void OnDisabled() override;

 private:
  void ResetData();
};
ENUM_NAMES(DevelopHelper::eServerType, LoginServer, LobbyServer)
ENUM_NAMES(DevelopHelper::ePageType, Dummy)

}  // namespace client
