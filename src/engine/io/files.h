#pragma once
// Files of the run. Failures are thrown as std::filesystem::filesystem_error, whose code() tells a
// full disk (std::errc::no_space_on_device) from the rest.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine::files {

// The folder that outlasts the run: preferences, protected values, downloads. Without a trailing
// "/". A run that names none has a temporary one, which goes with it.
const std::string& DataFolder();

bool Exists(const std::string& path);  // a file, not a folder
uint64_t Size(const std::string& path);
std::optional<std::string> Read(const std::string& path);  // none if there is no such file
// Writes the whole file, with the folders above it. Whatever happens, the path holds the old
// content or the new one, never a part. A durable write is on the disk when the call returns.
enum class Durable : bool { No, Yes };
void Write(const std::string& path, std::string_view bytes, Durable durable = Durable::No);
// The same for content that comes in parts, from any one thread. Without Finish nothing changes.
class Writer {
 public:
  explicit Writer(std::string path);
  ~Writer();
  Writer(const Writer&) = delete;
  void Add(std::string_view bytes);
  void Finish(Durable durable = Durable::No);

 private:
  std::string path_, part_;
  int file_ = -1;
};

bool Delete(const std::string& path);  // a file, or a folder with all in it; false if absent
std::vector<std::string> List(const std::string& folder);  // names of its files, sorted

// Joins a folder and a name that comes from outside. None where the name would leave the folder.
std::optional<std::string> Join(std::string_view folder, std::string_view name);
// Whether the path, links followed, lies in the folder.
bool IsInside(const std::string& path, const std::string& folder);

std::string Md5(const std::string& path);  // 32 lower-case digits

}  // namespace engine::files
