/*
 * Checks the file helpers and the two stores built on them, preferences and protected values,
 * against a real disk. FullDisk provokes failing writes by lowering the process's file size limit
 * for the length of a scope. The tests with StoredTest share one folder between several app runs:
 * a first TestApp writes and is destroyed at the end of its block, then a second one opens the
 * same folder and must find the values. That order matters, since two apps alive at once would not
 * show what survived on the disk.
 */
#include "engine/io/files.h"

#include <sys/resource.h>
#include <sys/stat.h>

#include <csignal>

#include "engine/io/preferences.h"
#include "engine/io/protected_store.h"
#include "test_app.h"

namespace engine {
namespace {

TEST(Files, TheTemporaryDataFolderGoesWithTheRun) {
  std::string folder;
  {
    TestApp app;
    folder = files::DataFolder();
    files::Write(folder + "/a/b/c.txt", "text");
    EXPECT_EQ(files::Read(folder + "/a/b/c.txt"), "text");
    EXPECT_EQ(files::Md5(folder + "/a/b/c.txt"), "1cb251ec0d568de6a929b520c4aed8d1");
    // A folder exists but has no content to read, so it gives nullopt just as a missing file
    // would.
    EXPECT_EQ(files::Read(folder + "/a/b"), std::nullopt);
    EXPECT_TRUE(files::Delete(folder + "/a"));
    EXPECT_FALSE(files::Exists(folder + "/a/b/c.txt"));
  }
  // The app was destroyed at the end of the block above, and its folder went with it.
  EXPECT_FALSE(std::filesystem::exists(folder));
}

// A limit on the size of files stands for it: what is longer is refused.
class FullDisk {
 public:
  explicit FullDisk(rlim_t longest) {
    getrlimit(RLIMIT_FSIZE, &former_);
    // Just the soft limit is lowered. Keeping the hard limit lets the destructor raise the soft
    // one again without special rights.
    rlimit small{.rlim_cur = longest, .rlim_max = former_.rlim_max};
    setrlimit(RLIMIT_FSIZE, &small);
  }
  FullDisk(const FullDisk&) = delete;
  ~FullDisk() {
    setrlimit(RLIMIT_FSIZE, &former_);
    std::signal(SIGXFSZ, onSignal_);
  }

 private:
  rlimit former_;
  // As a member initializer this runs before the constructor's body, so the signal is already
  // ignored when the limit drops. By default SIGXFSZ would end the process; ignored, the write
  // fails with an error instead.
  void (*onSignal_)(int) = std::signal(SIGXFSZ, SIG_IGN);
};

TEST(Files, AFailedWriteLeavesTheOldContentAndNothingElse) {
  TestApp app;
  std::string file = files::DataFolder() + "/kept";
  files::Write(file, "old");
  {
    FullDisk disk(1000);
    EXPECT_THROW(files::Write(file, std::string(2000, 'x')), std::filesystem::filesystem_error);
  }
  EXPECT_EQ(files::Read(file), "old");
  // The list also shows that the failed write left no partial file beside the old one.
  EXPECT_EQ(files::List(files::DataFolder()), std::vector<std::string>{"kept"});
}

TEST(Files, NamesFromOutsideStayInTheirFolder) {
  EXPECT_EQ(files::Join("/data/", "zuzadudorur/sounds"), "/data/zuzadudorur/sounds");
  EXPECT_EQ(files::Join("/data", "a..b"), "/data/a..b");
  using namespace std::literals;
  // The sv literals carry their length, so the last name keeps its zero byte and is three
  // characters long. A plain C string would end after "a" and be a valid name.
  for (std::string_view name :
       {""sv, "/etc/passwd"sv, "../x"sv, "a/../../x"sv, "a//b"sv, "a/"sv, "."sv, "a/."sv, "a\0b"sv})
    EXPECT_EQ(files::Join("/data", name), std::nullopt) << name;
}

class StoredTest : public testing::Test {
 protected:
  void SetUp() override { folder = testing::TempDir() + "/stored"; }
  void TearDown() override { std::filesystem::remove_all(folder); }
  std::string folder;
  AppOptions Options() const { return {.dataFolder = folder}; }
};

TEST_F(StoredTest, PreferencesKeepTheirKinds) {
  {
    TestApp app(Options());
    Preferences::SetInt("int", -2'000'000'000);
    Preferences::SetFloat("float", 3);
    Preferences::SetString("text", "한\"\n");
    Preferences::SetString("gone", "x");
    Preferences::Delete("gone");
  }
  TestApp app(Options());
  EXPECT_EQ(Preferences::GetInt("int"), -2'000'000'000);
  EXPECT_EQ(Preferences::GetFloat("float"), 3);
  // A float is stored under this key, so asking for an int gives the fallback 7 and not a
  // converted 3.
  EXPECT_EQ(Preferences::GetInt("float", 7), 7);
  EXPECT_EQ(Preferences::GetString("text"), "한\"\n");
  EXPECT_EQ(Preferences::GetString("int", "none"), "none");
  EXPECT_FALSE(Preferences::Has("gone"));
  EXPECT_TRUE(Preferences::Has("int"));
}

TEST_F(StoredTest, PreferencesAreOnTheDiskBeforeAPhoneEndsTheApplicationInTheBackground) {
  TestApp app(Options());
  Preferences::SetInt("level", 1);
  // Nothing calls Save and the app is still alive here, so the pause itself must have written the
  // file.
  app->OnPause.Raise(true);
  EXPECT_NE(files::Read(folder + "/preferences.json").value_or("").find("level"),
            std::string::npos);
}

TEST_F(StoredTest, AFullDiskDelaysOnlyTheStoring) {
  {
    TestApp app(Options());
    ProtectedStore::Set("token", "old");
    {
      // With a limit of 0 not even one byte can be written to a file, so both stores fail to write
      // while their values stay in memory. When the block ends the limit is lifted, and the second
      // app below must find both new values.
      FullDisk disk(0);
      Preferences::SetInt("level", 1);
      Preferences::Save();
      EXPECT_TRUE(app.TookError("preferences"));
      ProtectedStore::Set("token", "new");
      EXPECT_TRUE(app.TookError("protected values"));
    }
    EXPECT_EQ(ProtectedStore::Get("token"), "new");
  }
  TestApp app(Options());
  EXPECT_EQ(Preferences::GetInt("level"), 1);
  EXPECT_EQ(ProtectedStore::Get("token"), "new");
}

TEST_F(StoredTest, ATextThatIsNoUtf8LeavesTheOtherValuesReadable) {
  {
    TestApp app(Options());
    // The byte FC cannot occur in UTF-8. One such value must not spoil the storing of its
    // neighbours.
    Preferences::SetString("path", "/home/M\xFCller");
    Preferences::SetInt("level", 1);
    ProtectedStore::Set("path", "/home/M\xFCller");
    ProtectedStore::Set("token", "1");
  }
  TestApp app(Options());
  EXPECT_EQ(Preferences::GetInt("level"), 1);
  EXPECT_EQ(ProtectedStore::Get("token"), "1");
}

TEST_F(StoredTest, DamagedPreferencesBeginAnew) {
  {
    TestApp app(Options());
    // The file is cut short after the app has started but before the first look-up, which is where
    // the damage is noticed.
    files::Write(folder + "/preferences.json", "{\"a\":");
    EXPECT_FALSE(Preferences::Has("a"));
    EXPECT_TRUE(app.TookError("damaged"));
    Preferences::SetInt("b", 1);
    Preferences::Save();
  }
  TestApp app(Options());
  EXPECT_EQ(Preferences::GetInt("b"), 1);
}

TEST_F(StoredTest, ProtectedValuesAreOnTheDiskAtOnceAndUnreadable) {
  std::string values, file = folder + "/protected";
  {
    TestApp app(Options());
    ProtectedStore::Set("AccessToken", "very secret");
    ProtectedStore::Set("Gone", "x");
    ProtectedStore::Delete("Gone");
    // A copy of the file as it is while the app still runs. It must already hold the first token
    // and lack "Gone", though nothing has been saved explicitly.
    values = *files::Read(file);
    EXPECT_EQ(values.find("secret"), std::string::npos);
    EXPECT_EQ(values.find("Token"), std::string::npos);
    struct stat info;
    ASSERT_EQ(stat((folder + "/protected.key").c_str(), &info), 0);
    EXPECT_EQ(info.st_mode & 0777, 0600u);
    ProtectedStore::Set("AccessToken", "later");
  }
  files::Write(file, values);  // as if the run had ended at that moment
  {
    TestApp app(Options());
    EXPECT_EQ(ProtectedStore::Get("AccessToken"), "very secret");
    EXPECT_FALSE(ProtectedStore::Has("Gone"));
  }
  // One flipped bit in the middle is enough to make the token unreadable. It then reads as empty,
  // and the store still accepts new values.
  values[values.size() / 2] ^= 1;
  files::Write(file, values);
  TestApp app(Options());
  EXPECT_EQ(ProtectedStore::Get("AccessToken"), "");
  ProtectedStore::Set("AccessToken", "new");
  EXPECT_EQ(ProtectedStore::Get("AccessToken"), "new");
}

}  // namespace
}  // namespace engine
