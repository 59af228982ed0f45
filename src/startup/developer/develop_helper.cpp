/*
 * Lets a developer edit, keep and use the connection data for a login. The panel loads one saved
 * record and lends part of it to the page, whose fields write each edit straight into it;
 * disabling the panel stores the record. Connecting copies the choice into the run-wide
 * DevelopHelper::Data, hides the panel and then starts a login or loads the grade scene. The page
 * needs its data before its fields are filled or its events bound, and the server list has to stay
 * in step with the dropdown.
 */
#include "startup/developer/develop_helper.h"

#include "app/base/settings.h"
#include "app/navigation/scene_navigator.h"
#include "app/screen.h"
#include "engine/io/preferences.h"
#include "engine/io/saved.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/input_field.h"
#include "engine/ui/toggle.h"
#include "startup/developer/develop_helper_pages.h"
#include "startup/login_commands.h"

namespace client {

using SaveData = DevelopHelperUISaveData;
using eServerType = DevelopHelper::eServerType;

// --- what is kept -------------------------------------------------------------------------------

FIELDS(SaveData::ServerInfo, Desc, ServerType, IP, Port)
FIELDS(SaveData::PageData, AssetBundleVersion, SlotAssetBundleVersion)
FIELDS(SaveData::VyrexPageData)
FIELDS(SaveData::DummyPageData, ID, ServerInfoList, AddressDropdownIndex, Desc, ServerType, IP,
       Port)
FIELDS(DevelopHelperUISaveData, PageType, VyrexPage, DummyPage)

std::string SaveData::ServerInfo::ToString() const {
  return Format("{0} / {1} / {2} / {3}", Desc, ServerType, IP, Port);
}

// These entries fill a new record, so the list is not blank on a first run or after a reset.
DevelopHelperUISaveData::DevelopHelperUISaveData() {
  const Settings& settings = Settings::Current();
  DummyPage.ServerInfoList = {
      {"VPX DEV", eServerType::LobbyServer, settings.developmentLobbyServer, 13001},
      {"VPX QA", eServerType::LoginServer, settings.qaLookUpServer, 22100}};
}

void DevelopHelperUISaveData::Save(const DevelopHelperUISaveData& data) {
  Preferences::SetString(SaveKey, WriteRecord(data));
}
DevelopHelperUISaveData DevelopHelperUISaveData::Load() {
  std::string saved = Preferences::GetString(SaveKey);
  // An empty text counts as nothing saved and gives the built-in defaults.
  return saved.empty() ? DevelopHelperUISaveData()
                       : ReadSaved<DevelopHelperUISaveData>(SaveKey, saved);
}

// --- the panel ----------------------------------------------------------------------------------

FIELDS(DevelopHelper, Toggle_ZoneTab, PageList, TxtMsg, BtnDataReset, BtnDataClose)
METHODS(DevelopHelper, HideTextMessage)

Ref<DevelopHelper> DevelopHelper::Instance() {
  // The search includes inactive objects, since Show has to find a panel that is hidden.
  return World::Current().FindComponent<DevelopHelper>(true);
}

void DevelopHelper::Show() {
  if (Ref<DevelopHelper> panel = Instance()) panel->object->SetActive(true);
}
void DevelopHelper::Hide() {
  if (Ref<DevelopHelper> panel = Instance()) panel->object->SetActive(false);
}

void DevelopHelper::OnStarted() {
  // Loading comes first, because SelectTab below reads SaveData.
  DataLoad();
  if (!Toggle_ZoneTab.empty())
    Toggle_ZoneTab[0]->onValueChanged.Add(this, &DevelopHelper::OnChangeDummyTab);
  BtnDataReset->onClick.Add(this, &DevelopHelper::ResetData);
  BtnDataClose->onClick.Add(this, [] { Hide(); });
  HideTextMessage();
  SelectTab();
}
void DevelopHelper::OnDisabled() {
  // The panel can be disabled before OnStarted has loaded a record; then there is nothing to
  // store.
  if (SaveData) DevelopHelperUISaveData::Save(*SaveData);
}

void DevelopHelper::DataLoad() {
  SaveData = std::make_shared<DevelopHelperUISaveData>(DevelopHelperUISaveData::Load());
  auto& page = SaveData->DummyPage;
  // The saved index may lie past the end of the list: with 2 servers, 2 falls back to 0 while 1
  // stays.
  if (page.AddressDropdownIndex >= std::ssize(page.ServerInfoList)) page.AddressDropdownIndex = 0;
}
void DevelopHelper::ResetData() {
  // Replaces the record in memory only; the saved one is overwritten when the panel is next
  // disabled. SelectTab then hands the new record to the page, which otherwise would go on editing
  // the old one.
  SaveData = std::make_shared<DevelopHelperUISaveData>();
  HideTextMessage();
  SelectTab();
}

void DevelopHelper::SelectTab() {
  auto tab = static_cast<size_t>(SaveData->PageType);
  // The page type doubles as the index of its toggle. The page is set directly as well, so it is
  // filled even where that toggle is not there.
  if (tab < Toggle_ZoneTab.size()) Toggle_ZoneTab[tab]->SetIsOn(true);
  SetActivePage(SaveData->PageType);
}
void DevelopHelper::InitUI() { SetActivePage(SaveData->PageType); }

void DevelopHelper::SetActivePage(ePageType type) {
  if (PageList.empty()) return;
  DevelopHelper_Page& page = *PageList[0];
  page.object->SetActive(type == ePageType::Dummy);
  if (type == ePageType::Dummy) {
    // This pointer aims at DummyPage but shares ownership of the whole record, so the page keeps
    // the record alive even after the panel has replaced it. The data goes in before InitUI, which
    // returns early without it.
    page.SetData({SaveData, &SaveData->DummyPage});
    page.InitUI(this);
  }
  SaveData->PageType = type;
}
void DevelopHelper::OnChangeDummyTab(bool on) {
  if (on) SetActivePage(ePageType::Dummy);
}

void DevelopHelper::ShowTextMessage(std::string text) {
  // Drops the timer of an earlier message, which would otherwise hide this one too soon.
  CancelInvoke("HideTextMessage");
  // The delay grows with the text by whole-number division: a length of 10 gives 2, and a length
  // of 3 gives 0, raised to 1. It is worked out before the text is moved away below.
  Invoke("HideTextMessage", std::max(1, text::Length(text) / 4));
  TxtMsg->text = std::move(text);
  TxtMsg->object->SetActive(true);
}
void DevelopHelper::HideTextMessage() { TxtMsg->object->SetActive(false); }

// --- pages --------------------------------------------------------------------------------------

FIELDS(DevelopHelper_Page, InputAssetbundleVersion, InputSlotAssetbundleVersion)

namespace {

// Writes the field's edits to the record; a text that is not a number counts as 0.
void Bind(const Ref<InputField>& field, Object* owner, std::function<std::string*()> to) {
  // The target is asked for at each edit instead of being stored as a pointer, so that after a
  // reset the edits reach the new record. A null target drops the edit.
  field->onValueChanged.Add(owner, [to](const std::string& text) {
    if (std::string* at = to()) *at = text;
  });
}
void Bind(const Ref<InputField>& field, Object* owner, std::function<int*()> to) {
  field->onValueChanged.Add(owner, [to](const std::string& text) {
    if (int* at = to()) *at = text::Parse<int>(text).value_or(0);
  });
}

}  // namespace

void DevelopHelper_Page::SetData(std::shared_ptr<PageData> data) { pageData = std::move(data); }
void DevelopHelper_Page::InitUI(Ref<DevelopHelper> helper) {
  // Without data the helper is not stored either, so SetData has to come first.
  if (!pageData) return;
  developHelper = helper;
  InputAssetbundleVersion->SetText(std::to_string(pageData->AssetBundleVersion));
  // The slot version field is optional on a page, unlike the other version field.
  if (InputSlotAssetbundleVersion)
    InputSlotAssetbundleVersion->SetText(std::to_string(pageData->SlotAssetBundleVersion));
}
void DevelopHelper_Page::AddEvent() {
  // Binds nothing without data. As OnStarted calls this, the page has to get its data before it
  // starts.
  if (!pageData) return;
  Bind(InputAssetbundleVersion, this, [this] { return &pageData->AssetBundleVersion; });
  if (InputSlotAssetbundleVersion)
    Bind(InputSlotAssetbundleVersion, this, [this] { return &pageData->SlotAssetBundleVersion; });
}

// --- a server and a test player -----------------------------------------------------------------

FIELDS(DevelopHelper_PageDummy, InputID, InputDesc, InputIP, InputPort, DropdownConnectAddress,
       DropdownServerType, BtnAddAddress, BtnDeleteAddress, BtnConnect, BtnConnectWithIPPort)

void DevelopHelper_PageDummy::SetData(std::shared_ptr<PageData> data) {
  Base::SetData(data);
  // Points at the same object as pageData, seen as its derived type; it becomes null if the data
  // is of another kind, and the methods here then do nothing.
  dummyPageData = std::dynamic_pointer_cast<DummyPageData>(data);
}

void DevelopHelper_PageDummy::InitUI(Ref<DevelopHelper> helper) {
  Base::InitUI(helper);
  if (!dummyPageData) return;
  InputID->SetText(dummyPageData->ID);
  InputDesc->SetText(dummyPageData->Desc);
  DropdownServerType->SetValue(static_cast<int>(dummyPageData->ServerType));
  InputIP->SetText(dummyPageData->IP);
  InputPort->SetText(std::to_string(dummyPageData->Port));
  InitDropdownAddress();
}
void DevelopHelper_PageDummy::InitDropdownAddress() {
  if (!dummyPageData) return;
  std::vector<std::string> options;
  for (const auto& server : dummyPageData->ServerInfoList) options.push_back(server.ToString());
  // Copied before the options are rebuilt, because the dropdown's change handler writes
  // AddressDropdownIndex and could overwrite the selection meanwhile.
  int selected = dummyPageData->AddressDropdownIndex;
  DropdownConnectAddress->ClearOptions();
  DropdownConnectAddress->AddOptions(options);
  DropdownConnectAddress->SetValue(selected);
}

void DevelopHelper_PageDummy::AddEvent() {
  Base::AddEvent();
  if (!dummyPageData) return;
  Bind(InputID, this, [this] { return dummyPageData ? &dummyPageData->ID : nullptr; });
  Bind(InputDesc, this, [this] { return dummyPageData ? &dummyPageData->Desc : nullptr; });
  Bind(InputIP, this, [this] { return dummyPageData ? &dummyPageData->IP : nullptr; });
  Bind(InputPort, this, [this] { return dummyPageData ? &dummyPageData->Port : nullptr; });
  DropdownConnectAddress->onValueChanged.Add(this, [this](int index) {
    if (dummyPageData) dummyPageData->AddressDropdownIndex = index;
  });
  DropdownServerType->onValueChanged.Add(this, [this](int index) {
    // The dropdown's index is taken as the enum value, so its options have to stand in the order
    // of eServerType: 0 for LoginServer, 1 for LobbyServer.
    if (dummyPageData) dummyPageData->ServerType = static_cast<eServerType>(index);
  });
  BtnAddAddress->onClick.Add(this, &DevelopHelper_PageDummy::OnClickAddAddress);
  BtnDeleteAddress->onClick.Add(this, &DevelopHelper_PageDummy::OnClickDeleteAddress);
  BtnConnect->onClick.Add(this, &DevelopHelper_PageDummy::OnClickConnect);
  BtnConnectWithIPPort->onClick.Add(this, &DevelopHelper_PageDummy::OnClickConnectWithIPPort);
}

void DevelopHelper_PageDummy::OnClickAddAddress() {
  if (!dummyPageData) return;
  const std::string &ip = InputIP->GetText(), &port = InputPort->GetText();
  if (ip.empty()) return developHelper->ShowTextMessage("IP를 입력하세요.");
  if (port.empty()) return developHelper->ShowTextMessage("Port를 입력하세요.");
  // Only the number of parts between dots is tested: "a.b.c" gives 3 and is refused, "a.b.c.d"
  // gives 4 and passes.
  if (text::Split(ip, ".").size() < 4)
    return developHelper->ShowTextMessage("IP 주소 형식이 아닙니다.");
  // Takes the values from the widgets; a port that is not a number becomes 0.
  SaveData::ServerInfo server{InputDesc->GetText(),
                              static_cast<eServerType>(DropdownServerType->Value()), ip,
                              text::Parse<int>(port).value_or(0)};
  auto& servers = dummyPageData->ServerInfoList;
  // Ports are compared as they were typed.
  if (port == std::to_string(server.Port) && std::ranges::count(servers, server) > 0)
    return developHelper->ShowTextMessage("추가 실패 (리스트에 같은 값이 추가 되어있음)");
  // The option and the server are both appended, so that one index fits both lists. The text is
  // made before the server is moved away.
  DropdownConnectAddress->AddOptions({server.ToString()});
  servers.push_back(std::move(server));
  // Selects the new entry: with 3 servers after the push the index is 2, and the change handler
  // notes it in the record.
  DropdownConnectAddress->SetValue(static_cast<int>(servers.size()) - 1);
}

void DevelopHelper_PageDummy::OnClickDeleteAddress() {
  if (!dummyPageData) return;
  Dropdown& list = *DropdownConnectAddress;
  if (list.options.empty()) return;
  // The same index is removed from the options and from the servers, before the selection changes;
  // removing from one alone would make later choices connect to the wrong server.
  list.options.erase(list.options.begin() + list.Value());
  dummyPageData->ServerInfoList.erase(dummyPageData->ServerInfoList.begin() + list.Value());
  list.SetValue(0);
  // The options were edited in place, and the index may have been 0 already, so the shown text is
  // refreshed explicitly.
  list.RefreshShownValue();
}

void DevelopHelper_PageDummy::Connect(eServerType type, const std::string& ip, int port) {
  // The choice is complete before the login command is invoked. Callers have checked
  // dummyPageData, which is read here without a test.
  DevelopHelper::Data() = {.ServerType = type,
                           .ID = dummyPageData->ID,
                           .IP = ip,
                           .Port = port,
                           .AssetBundleVersion = dummyPageData->AssetBundleVersion,
                           .SlotAssetBundleVersion = dummyPageData->SlotAssetBundleVersion};
  DevelopHelper::Hide();
  Managers::Command().InvokeCommand(LoginCommand(LoginCommand::eConnectionType::IP));
}
void DevelopHelper_PageDummy::OnClickConnect() {
  if (!dummyPageData) return;
  const auto& servers = dummyPageData->ServerInfoList;
  // As an unsigned number a negative index becomes huge, so the one comparison below rejects it
  // too, and also covers an empty list.
  auto index = static_cast<size_t>(dummyPageData->AddressDropdownIndex);
  if (index < servers.size())
    Connect(servers[index].ServerType, servers[index].IP, servers[index].Port);
}
void DevelopHelper_PageDummy::OnClickConnectWithIPPort() {
  if (!dummyPageData) return;
  // Uses the typed values kept in the record, which need not be in the server list.
  Connect(dummyPageData->ServerType, dummyPageData->IP, dummyPageData->Port);
}

// --- the platform -------------------------------------------------------------------------------

FIELDS(DevelopHelper_PageVyrex, ToggleTabs, ToogleList, BtnConnect)

void DevelopHelper_PageVyrex::AddEvent() {
  Base::AddEvent();
  BtnConnect->onClick.Add(this, &DevelopHelper_PageVyrex::OnClickConnect);
}
void DevelopHelper_PageVyrex::OnClickConnect() {
  // Clears the id, address and port of an earlier choice, so that only the two bundle versions are
  // carried into the platform login.
  DevelopHelper::Data() = {};
  if (pageData) {
    DevelopHelper::Data().AssetBundleVersion = pageData->AssetBundleVersion;
    DevelopHelper::Data().SlotAssetBundleVersion = pageData->SlotAssetBundleVersion;
  }
  DevelopHelper::Hide();
  Managers::Scene().LoadScene("Scene_Grade");
}

}  // namespace client
