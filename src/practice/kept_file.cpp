#include "practice/kept_file.h"

namespace client::practice::kept {

namespace {

struct Refused {
  std::map<std::string, std::string> texts;  // by path
};

}  // namespace

std::string PathOf(std::string_view name) {
  return Format("{0}/practice/{1}.json", files::DataFolder(), name);
}

bool Write(const std::string& path, std::string_view text) {
  // A temporary folder has no next run.
  const bool isTemporary = App::Current().options.dataFolder.empty();
  return Try("practice files", [&] {
    files::Write(path, text, isTemporary ? files::Durable::No : files::Durable::Yes);
    return true;
  });
}

bool Save(const std::string& path, std::string text) {
  auto& refused = RunState<Refused>().texts;
  const bool isWritten = Write(path, text);
  if (isWritten)
    refused.erase(path);
  else
    refused[path] = std::move(text);
  return isWritten;
}

bool SaveRefused() {
  auto& refused = RunState<Refused>().texts;
  std::erase_if(refused, [](const auto& file) { return Write(file.first, file.second); });
  return refused.empty();
}

void DeleteUnfinished() {
  const std::string folder = files::DataFolder() + "/practice/";
  for (const std::string& name : files::List(folder))
    if (name.find(".json.part-") != name.npos) files::Delete(folder + name);
}

void SetAside(const std::string& path, std::string_view damage) {
  std::string aside;
  for (int number = 1; aside.empty() || files::Exists(aside); ++number)
    aside = Format("{0}.damaged-{1}", path, number);
  std::filesystem::rename(path, aside);
  LogWarning(Format("{0} is damaged and begins anew; what it held is now in {1}: {2}", path, aside,
                    damage));
}

}  // namespace client::practice::kept
