/*
 * Defines the record that the panel saves and the page components that edit it. Each kind of page
 * has a data struct derived from PageData, and the panel passes it in through SetData, then calls
 * InitUI to fill the fields. AddEvent, run when a page starts, ties the fields back to the data.
 * Derived pages extend these three steps and call the base version first.
 */
#pragma once
// What the developers' panel keeps between two runs, and its pages.
#include "startup/developer/develop_helper.h"

namespace client {

struct DevelopHelperUISaveData {
  RECORD(DevelopHelperUISaveData)
  static constexpr std::string_view SaveKey = "DEV_HELPER_SAVE_KEY";
  using eServerType = DevelopHelper::eServerType;

  // One entry of the address list; ToString gives the text of its dropdown option.
  struct ServerInfo {
    RECORD(ServerInfo)
    std::string Desc;
    eServerType ServerType = eServerType::LoginServer;
    std::string IP;
    int Port = 0;
    std::string ToString() const;
    // Compares all four fields, so the same address under another description counts as a
    // different entry.
    bool operator==(const ServerInfo&) const = default;
  };
  // The virtual destructor makes the type polymorphic, which the dummy page's dynamic cast needs.
  struct PageData {
    RECORD(PageData)
    virtual ~PageData() = default;
    int AssetBundleVersion = -1, SlotAssetBundleVersion = -1;
  };
  struct VyrexPageData : PageData {
    RECORD(VyrexPageData, PageData)
  };
  struct DummyPageData : PageData {
    RECORD(DummyPageData, PageData)
    std::string ID = "dummy1";
    // Kept in the order of the address dropdown's options, because one index serves both.
    std::vector<ServerInfo> ServerInfoList;
    // Index into ServerInfoList; loading resets it to 0 if it lies past the end.
    int AddressDropdownIndex = 0;
    // As typed in.
    std::string Desc;
    eServerType ServerType = eServerType::LoginServer;
    std::string IP;
    int Port = 0;
  };

  DevelopHelper::ePageType PageType = DevelopHelper::ePageType::Dummy;
  VyrexPageData VyrexPage;
  DummyPageData DummyPage;

  DevelopHelperUISaveData();
  static void Save(const DevelopHelperUISaveData& data);
  static DevelopHelperUISaveData Load();
};

class DevelopHelper_Page : public Component {
  COMPONENT(DevelopHelper_Page, Component)
 public:
  using PageData = DevelopHelperUISaveData::PageData;

  Ref<InputField> InputAssetbundleVersion, InputSlotAssetbundleVersion;
  // Shares ownership of the whole saved record, not just of this part.
  std::shared_ptr<PageData> pageData;
  // Set by InitUI, and needed by the dummy page to show its messages.
  Ref<DevelopHelper> developHelper;

  virtual void SetData(std::shared_ptr<PageData> data);
  virtual void InitUI(Ref<DevelopHelper> helper);
  virtual void AddEvent();

 protected:
  void OnStarted() override { AddEvent(); }
};

// A server and a test player.
class DevelopHelper_PageDummy : public DevelopHelper_Page {
  COMPONENT(DevelopHelper_PageDummy, DevelopHelper_Page)
 public:
  using DummyPageData = DevelopHelperUISaveData::DummyPageData;

  Ref<InputField> InputID, InputDesc, InputIP, InputPort;
  Ref<Dropdown> DropdownConnectAddress, DropdownServerType;
  Ref<Button> BtnAddAddress, BtnDeleteAddress, BtnConnect, BtnConnectWithIPPort;
  // The same object as pageData, or null if that is not dummy data.
  std::shared_ptr<DummyPageData> dummyPageData;

  void SetData(std::shared_ptr<PageData> data) override;
  void InitUI(Ref<DevelopHelper> helper) override;
  void AddEvent() override;
  void InitDropdownAddress();
  void OnClickAddAddress();
  void OnClickDeleteAddress();
  void OnClickConnect();
  void OnClickConnectWithIPPort();

 private:
  // Needs dummyPageData to be set; the click handlers test it first.
  void Connect(DevelopHelper::eServerType type, const std::string& ip, int port);
};

// Starts anew to sign in through the platform. The panel itself never shows it.
class DevelopHelper_PageVyrex : public DevelopHelper_Page {
  COMPONENT(DevelopHelper_PageVyrex, DevelopHelper_Page)
 public:
  std::vector<Ref<Toggle>> ToggleTabs;
  std::vector<Ref<SceneObject>> ToogleList;
  Ref<Button> BtnConnect;

  void AddEvent() override;
  void OnClickConnect();
};

}  // namespace client
