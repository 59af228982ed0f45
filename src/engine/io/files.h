#pragma once
// Files of the run. Failures are thrown as std::filesystem::filesystem_error, whose code() tells a
// full disk (std::errc::no_space_on_device) from the rest.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine::files {

// The persistent folder for preferences, protected values and downloads, without a trailing "/". A
// run that is given none uses a temporary folder and deletes it at the end.
const std::string& DataFolder();

bool Exists(const std::string& path);  // a file, not a folder
uint64_t Size(const std::string& path);
std::optional<std::string> Read(const std::string& path);  // empty if there is no such file
// Writes the whole file atomically, creating its folders: the path holds either the old content or
// the new. A durable write is on the disk when the call returns.
enum class Durable : bool { No, Yes };
void Write(const std::string& path, std::string_view bytes, Durable durable = Durable::No);

bool Delete(const std::string& path);  // a file, or a folder with all in it; false if absent
std::vector<std::string> List(const std::string& folder);  // names of its files, sorted

// Joins a folder and an untrusted name. Empty if the name would escape the folder.
std::optional<std::string> Join(std::string_view folder, std::string_view name);
// Whether the path, links followed, lies in the folder.
bool IsInside(const std::string& path, const std::string& folder);

std::string Md5(const std::string& path);  // 32 lower-case digits

}  // namespace engine::files
