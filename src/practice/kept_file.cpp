/*
 * Writes texts to disk through a list of those still waiting, so that one which couldn't be
 * written goes out with a later call for any path, and moves damaged files to a free name.
 */
#include "practice/kept_file.h"

namespace client::practice::kept {

namespace {

struct Unwritten {
  std::map<std::string, std::string> texts;  // by path
};

}  // namespace

bool Write(const std::string& path, std::string text) {
  // A temporary folder has no next run.
  const auto durable = files::Durable{!App::Current().options.dataFolder.empty()};
  auto& unwritten = RunState<Unwritten>().texts;
  const bool isNews = unwritten.empty();
  // A newer text replaces one that still waits for the same path.
  unwritten[path] = std::move(text);
  std::string obstacle;
  std::erase_if(unwritten, [&](const auto& file) {
    try {
      files::Write(file.first, file.second, durable);
      return true;
    } catch (const std::filesystem::filesystem_error& error) {
      obstacle = error.what();
      return false;
    }
  });
  if (isNews && !obstacle.empty()) LogError(Format("practice files: {0}", obstacle));
  // The answer is for this path alone; another file may still be waiting.
  return !unwritten.contains(path);
}

void SetAside(const std::string& path, std::string_view damage) {
  std::string aside;
  // If damaged-1 exists, the name becomes damaged-2, so earlier damaged files stay.
  for (int number = 1; aside.empty() || files::Exists(aside); ++number)
    aside = Format("{0}.damaged-{1}", path, number);
  std::filesystem::rename(path, aside);
  LogWarning(Format("{0} is damaged and begins anew; what it held is now in {1}: {2}", path, aside,
                    damage));
}

}  // namespace client::practice::kept
