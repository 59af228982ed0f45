#include <gtest/gtest.h>

int main(int argc, char** argv) {
  // Test programs run side by side: each gets a testing::TempDir() of its own.
  std::string folder = std::filesystem::temp_directory_path() / "tests-XXXXXX";
  if (!mkdtemp(folder.data())) return perror(folder.c_str()), 1;
  setenv("TEST_TMPDIR", (folder + "/").c_str(), 1);

  testing::InitGoogleTest(&argc, argv);
  int status = RUN_ALL_TESTS();
  std::filesystem::remove_all(folder);
  return status;
}
