/*
 * Tests the state machine, the AES helpers, the configuration file, asset loading and the two
 * consoles. Where a test needs scene objects, it starts a TestApp first and lets Make put each
 * component on an object of its own. Work that spans frames is driven by app.Step, or by app.Until
 * with a time limit. Files to be loaded are written to the data folder beforehand.
 */
#include "engine/io/files.h"
#include "test_app.h"
#include "zqlibs/assets/load_asset.h"
#include "zqlibs/assets/module_resources.h"
#include "zqlibs/config.h"
#include "zqlibs/consoles/develope_console.h"
#include "zqlibs/crypt_aes.h"
#include "zqlibs/state_machine.h"

namespace client::zq {

// Writes its calls into one string, so that a single comparison checks both their number and their
// order.
class CountingState : public zqState {
  COMPONENT(CountingState, zqState)
 public:
  std::string calls;
  std::string Name() const override { return object->name; }
  void Enter() override { calls += "enter "; }
  void RunLogic() override {}
  void RunGui() override {}
  void RunEvent(int eventID) override { calls += Format("event{0} ", eventID); }
  void Exit() override { calls += "exit "; }
};
FIELDS(CountingState)

namespace {

using Texts = std::vector<std::string>;

template <class T>
Ref<T> Make(std::string name = "Object") {
  return SceneObject::Create(std::move(name))->AddComponent<T>();
}

TEST(ZqStateMachine, AStateHandsOverOnceForEachEntry) {
  TestApp app;
  auto first = Make<CountingState>("First"), second = Make<CountingState>("Second");
  first->nextState = second;
  auto machine = Make<zqStateMachine>();
  machine->startState = first;
  app.Step();
  EXPECT_TRUE(first->GoNextState());
  // First has already handed over since it was entered, so this call is refused. Only SetState
  // below, which enters it anew, lets it hand over again.
  EXPECT_FALSE(first->GoNextState());
  EXPECT_TRUE(second->GoNextState());  // it has no successor
  machine->OnEvent(7);
  EXPECT_EQ(second->calls, "enter event7 ");
  machine->SetState(first);
  EXPECT_TRUE(first->GoNextState());
  EXPECT_EQ(first->calls, "enter exit enter exit ");
  EXPECT_EQ(machine->GetStateName(), "Second");
}

TEST(ZqCipher, MatchesThePublishedVectorAndRefusesBadInput) {
  using namespace zqLudraNetwork::CryptAES;
  constexpr std::string_view key = "2B7E151628AED2A6abf7158809cf4f3c",
                             vector = "000102030405060708090a0b0c0d0e0f";
  const std::string block =
      crypto::ToString(HexaStringToByteArray("6bc1bee22e409f96e93d7e117393172a"));
  const Bytes cipher = Encrypt(block, key, vector);
  // The text fills one block of 16 bytes exactly, and padding adds a whole second one. Only the
  // first 16 bytes can therefore be compared with the published vector.
  EXPECT_EQ(cipher.size(), 32u);
  EXPECT_TRUE(crypto::Hex(cipher).starts_with("7649abac8119b246cee98e9b12e9197d"));
  EXPECT_EQ(Decrypt(Encrypt("보너스", key, vector), key, vector), "보너스");
  EXPECT_THROW(Encrypt("", key, vector), std::invalid_argument);
  EXPECT_THROW(Encrypt("a", key.substr(1), vector), std::invalid_argument);
  EXPECT_THROW(Decrypt("no block", key, vector), std::invalid_argument);
}

TEST(ZqConfig, ChangesAreSavedAndReadBack) {
  TestApp app;
  auto config = Make<zqLoadConfig>();
  config->configFilePath.android = "settings/config.xml";
  config->CreateConfigFile("root");
  for (const char* value : {"a", "<b&>", "c", "c"}) config->AddConfigItem("/root/", "item", value);
  // This list counts from 0, so index 2 is the first of the two equal items. Its Element turns
  // empty once that one is removed, while the other c stays and is saved. The XPath item[2] below
  // counts from 1.
  const zqConfigItem removed = config->GetConfigItemList("/root/item").at(2);
  config->RemoveConfigItem("/root/", "item", "c");
  EXPECT_FALSE(removed.Element);
  config->SetConfigAttribute("/root/item[2]", "kind", "odd");
  config->SaveConfigFile();

  auto again = Make<zqLoadConfig>();
  again->configFilePath = config->configFilePath;
  bool isLoaded = false;
  Forget(again->LoadConfigFile([&](bool succeeded) { isLoaded = succeeded; }));
  EXPECT_TRUE(isLoaded);
  EXPECT_EQ(again->GetConfigValueList("//item"), (Texts{"a", "<b&>", "c"}));
  EXPECT_EQ(again->GetConfigValue("//item[@kind='odd']"), "<b&>");
  EXPECT_EQ(again->GetConfigValue("/root/other"), std::nullopt);
}

TEST(ZqConfig, ExternalEntitiesAreNotRead) {
  TestApp app;
  const std::string secret = files::DataFolder() + "/secret.txt";
  files::Write(secret, "secret");
  const XmlNode document =
      XmlNode::Parse("<!DOCTYPE r [<!ENTITY e SYSTEM \"file://" + secret + "\">]><r>&e;</r>");
  EXPECT_EQ(document.InnerText(), "&e;");
  EXPECT_THROW(XmlNode::Parse("<r><a></r>"), XmlError);
}

TEST(ZqAssets, ASecondDownloadHasTheSameAddress) {
  TestApp app;
  auto loader = Make<zqLoadAssetBundle>();
  loader->path = "file://" + files::DataFolder();
  loader->usePlatformPath = true;
  files::Write(files::DataFolder() + "/android/" + loader->url, AssetBundle::MakeFile("901_help"));
  app.Step();
  for (int download = 0; download < 2; ++download) {
    loader->StartRoutine(loader->StartDownload());
    ASSERT_TRUE(app.Until([&] { return loader->DownloadBundle(); }, 2));
    loader->UnloadResource();
    EXPECT_FALSE(loader->DownloadBundle());
  }
}

TEST(ZqAssets, ADownloadThatIsNoBundleIsAskedForAgain) {
  TestApp app;
  auto loader = Make<zqLoadAssetPrefab>();
  loader->defaultPath = "file://" + files::DataFolder();
  loader->prefabInfos = {{.name = "Help", .url = "help.bundle"}};
  auto load = [&](const std::string& served) {
    zqAssetBundleManager::UnloadAll(true);
    files::Write(files::DataFolder() + "/help.bundle", served);
    RoutineHandle loading = loader->StartRoutine(loader->LoadPrefab("Help"));
    return app.Until([&] { return !loading; }, 2) && loader->bundle;
  };
  EXPECT_FALSE(load("cut short"));
  EXPECT_TRUE(load(AssetBundle::MakeFile("901_help")));
  // The file is no bundle now, so success shows that the good download was cached. The load before
  // it shows that the broken one wasn't.
  EXPECT_TRUE(load("not read, since the cache has it"));
}

TEST(ZqAssets, AnAddressInTheApplicationsArchiveIsRead) {
  TestApp app;
  files::Write(files::DataFolder() + "/assets/packed", "bytes");
  HttpCall call =
      zqAssetBundleManager::BeginDownload("jar:file://" + files::DataFolder() + "!/assets/packed");
  std::string body;
  // A coroutine lambda reaches its captures through the closure, so read needs a name and has to
  // live until the routine has ended.
  auto read = [&]() -> Routine { body = (co_await call).body; };
  Forget(read());
  EXPECT_TRUE(app.Until([&] { return body == "bytes"; }, 2));
}

TEST(ZqAssets, AStreamIsReadWholeAndKeepsItsPosition) {
  std::istringstream stream(std::string(4097, 'x'));
  stream.seekg(10);
  EXPECT_EQ(zqLoadResourceDll::ReadToEnd(stream).size(), 4097u);
  // tellg gives -1 on a stream left at its end or failed, so ReadToEnd must clear that state as
  // well as go back.
  EXPECT_EQ(stream.tellg(), 10);
}

TEST(ZqConsoles, TheLogWindowKeepsItsNewestLines) {
  TestApp app;
  auto console = Make<zqDebugConsole>(), second = Make<zqDebugConsole>();
  console->maxMessageCount = 3;
  app.Step();
  EXPECT_FALSE(second);
  console->object->SetActive(true);
  for (const char* line : {"old", "A", "A", "B", "A"}) LogInfo(line);
  app.Press("Collapse");
  Texts shown;
  for (const ConsoleLabel& label : console->Labels()) shown.push_back(label.text);
  // The newest three of five lines remain. Collapse joins only equal neighbours, and B keeps these
  // two A apart.
  EXPECT_EQ(shown, (Texts{"A", "B", "A"}));
}

TEST(ZqConsoles, TheDeveloperTypesCommandsAndWatchesVariables) {
  TestApp app;
  Texts arguments;
  zqDevelopeConsole::RegisterCommand("Reload", [&](const Texts& given) { arguments = given; });
  Input::Current().PressKey(zqDevelopeConsole::kScrollLock);
  app.Step(3);
  app.Type("Command", "RELOAD All  Now");
  app.Press("Enter");
  // Case is ignored in the command and lowered in its arguments. Every single space separates, so
  // two in a row yield an empty argument.
  EXPECT_EQ(arguments, (Texts{"all", "", "now"}));
  app.Press("Enter");
  // The first Enter ran the command and emptied the field. The second sends an empty line, which
  // is answered as unknown without an echo of its own.
  EXPECT_TRUE(zqDevelopeConsole::Instance().BuildDisplayString().ends_with(
      ">> [command]RELOAD All  Now[/command]\n>> [system]***Unknown Command***[/system]\n"));
  app.Press("Watch Vars");
  {
    // The variable is listed while this object lives. Until then its name is taken, even for
    // another type, and the end of the block removes it from the screen.
    zqWatchInt spins("spins");
    spins.Value = 12;
    EXPECT_THROW(zqWatchBool("spins"), std::invalid_argument);
    EXPECT_TRUE(app.Shows("spins: 12"));
  }
  EXPECT_FALSE(app.Shows("spins"));
}

}  // namespace
}  // namespace client::zq
