// The real program as a second process, against servers that it knows only from its settings.
#include <fcntl.h>
#include <spawn.h>
#include <sys/file.h>
#include <sys/wait.h>

#include "app/assets/stated_bundles.h"
#include "app/base/settings.h"
#include "engine/content/content_file.h"
#include "engine/io/files.h"
#include "engine/io/io.h"
#include "engine/text/format.h"
#include "startup/start_app.h"

namespace client {
namespace {

class OutsideOperatorTest : public testing::Test, public StartApp {
 protected:
  // Serves the program until it ends; answers its exit status.
  int Play(std::string_view script, std::vector<std::string> arguments = {}) {
    files::Write(folder + "/script.txt", script);
    files::Write(folder + "/settings.jsonc",
                 Format(R"({{"contentServer": "{0}", "platformService": {{"configUrl": "{1}"}} }})",
                        content.Url(), platform.Url()));
    std::string program = std::filesystem::canonical("/proc/self/exe").replace_filename("client");
    arguments.insert(arguments.begin(),
                     {program, "--settings", folder + "/settings.jsonc", "--data", folder + "/data",
                      "--script", folder + "/script.txt", "--locale", "en"});
    std::vector<char*> argv;
    for (std::string& argument : arguments) argv.push_back(argument.data());
    argv.push_back(nullptr);

    posix_spawn_file_actions_t output;
    posix_spawn_file_actions_init(&output);
    posix_spawn_file_actions_addopen(&output, STDOUT_FILENO, (folder + "/out").c_str(),
                                     O_WRONLY | O_CREAT | O_TRUNC, 0600);
    posix_spawn_file_actions_adddup2(&output, STDOUT_FILENO, STDERR_FILENO);
    pid_t child = 0;
    int status = posix_spawn(&child, argv[0], &output, nullptr, argv.data(), environ);
    posix_spawn_file_actions_destroy(&output);
    if (status != 0) return -1;
    while (waitpid(child, &status, WNOHANG) == 0) {
      RunState<Io>().Post([] {});  // or the frame may not look for messages from outside the run
      app.Step();
      std::this_thread::sleep_for(std::chrono::duration<double>(TestApp::kFrame));
    }
    return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
  }
  std::string Output() const { return files::Read(folder + "/out").value_or(""); }

  std::string folder = files::DataFolder() + "/outside";
};

TEST_F(OutsideOperatorTest, AGuestReachesTheLobbyWithATokenOfThatPlatform) {
  for (BundleInfo& bundle : content.bundles.AssetBundles) bundle.hash = "any text";
  EXPECT_EQ(Play("expect guest within 90\npress guest\nexpect chips within 90\n"), 0) << Output();
  EXPECT_EQ(platform.accounts.size(), 1u);
}

TEST_F(OutsideOperatorTest, FastTimeIsRefused) {
  EXPECT_EQ(Play("", {"--fast"}), 2);
  EXPECT_TRUE(Output().starts_with("--fast would outrun")) << Output();
}

TEST_F(OutsideOperatorTest, ASecondRunOnTheSameDataIsRefused) {
  files::Write(folder + "/data/file", "");
  const int held = open((folder + "/data").c_str(), O_RDONLY | O_CLOEXEC);
  ASSERT_EQ(flock(held, LOCK_EX), 0);
  EXPECT_EQ(Play(""), 2);
  EXPECT_TRUE(Output().starts_with("another run is using")) << Output();
  close(held);
}

// An operator has no other bundles than these, whatever our own layouts would like.
TEST_F(OutsideOperatorTest, ContentNeedsOnlyTheBundlesThatOperatorsServe) {
  const std::set<std::string_view> served{
      kCommonBundle,          "zuzadudorur/localdata",    "zuzadudorur/localizedata",
      "zuzadudorur/sounds",   "baccarat/baccarat_sounds", "blackjack/blackjack_sounds",
      "taisai/taisai_sounds", "holdem/holdem_spines",     "submodule/submodule_vantry_game_common"};
  for (std::string_view bundle : Content::Current().Bundles())
    EXPECT_TRUE(IsSlotBundle(bundle) || served.contains(bundle)) << bundle;
}

TEST(SettingsTest, TheExampleIsRead) {
  TestApp app;
  Settings settings;
  settings.Load("settings.example.jsonc");
  EXPECT_EQ(settings.platformService.configUrl, "https://platform.example");
  EXPECT_EQ(settings.slotRecords.bitSwapEncodeTable[7], 7);
  EXPECT_EQ(settings.packageName, Settings().packageName);
}

// A member that FIELDS omits leaves more bytes uncovered than padding could.
void ExpectNoMemberOmitted(const Type& type) {
  std::map<size_t, const Field*> byOffset;
  for (const Field& field : type.record().fields) byOffset[field.offset] = &field;
  size_t end = 0;
  for (auto [offset, field] : byOffset) {
    EXPECT_LT(offset - end, alignof(Settings)) << "before " << field->name;
    end = offset + field->type->size;
    if (field->type->kind == Kind::Record) ExpectNoMemberOmitted(*field->type);
  }
  EXPECT_LT(type.size - end, alignof(Settings)) << "at the end of " << type.record().name;
}

TEST(SettingsTest, AFileCanStateEverySetting) { ExpectNoMemberOmitted(TypeOf<Settings>()); }

TEST(SettingsTest, AMistakeIsNamedWithItsLineAndField) {
  constexpr std::pair<std::string_view, std::string_view> cases[] = {
      {R"("contentSever": "x")", ":2: contentSever: "},
      {R"("platformService": {"titleId": 7})", ":2: platformService.titleId: "},
      {R"("issueReports": {"rootPageId": 1.5})", ":2: issueReports.rootPageId: "},
      {R"("slotRecords": {"bitSwapEncodeTable": [1]})", ":2: slotRecords: bitSwap"},
      {R"("slotRecords": {"bitSwapEncodeTable": [0,0,2,3,4,5,6,7]})", ":2: slotRecords: bitSwap"},
      {R"("slotRecords": {"key": ""})", ":2: slotRecords: the key"},
      {R"("contentServer": "https://content.example")", "platformService.configUrl"},
      {R"("contentServer" "x")", ":2: "},
  };
  TestApp app;
  std::string path = testing::TempDir() + "settings.jsonc";
  for (auto [line, expected] : cases) {
    files::Write(path, Format("{{\n{0}\n}}", line));
    std::string message;
    try {
      Settings().Load(path);
    } catch (const ContentError& error) {
      message = error.what();
    }
    EXPECT_NE(message.find(expected), message.npos) << line << ": " << message;
  }
}

}  // namespace
}  // namespace client
