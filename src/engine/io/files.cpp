/*
 * Reads, writes, lists and deletes files through POSIX calls and std::filesystem, and turns failed
 * system calls into exceptions that carry the error code. A write fills a temporary file beside
 * the target and then renames it. Join judges a name by its text alone, whereas IsInside resolves
 * links on the disk. The data folder is part of the run's state and, if temporary, is removed with
 * it.
 */
#include "engine/io/files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include "engine/io/crypto.h"

namespace engine::files {

namespace {

namespace fs = std::filesystem;

// The default argument reads errno at the call, before building the exception can change it, so
// this has to follow the failed function directly.
[[noreturn]] void Throw(const char* what, const std::string& path, int error = errno) {
  throw fs::filesystem_error(what, path, std::error_code(error, std::generic_category()));
}

// Closes the file on every way out.
struct Descriptor {
  int value;
  explicit Descriptor(int value) : value(value) {}
  Descriptor(const Descriptor&) = delete;
  ~Descriptor() {
    if (value >= 0) close(value);
  }
};

struct Folder {
  std::string path;
  bool temporary = false;

  Folder() {
    path = App::Current().options.dataFolder;
    if (path.empty()) {
      path = (fs::temp_directory_path() / "client-XXXXXX").string();
      if (!mkdtemp(path.data())) Throw("cannot make a data folder", path);
      temporary = true;
    } else {
      fs::create_directories(path);
      path = fs::canonical(path).string();
    }
  }
  ~Folder() {
    std::error_code ignored;
    if (temporary) fs::remove_all(path, ignored);
  }
};

}  // namespace

const std::string& DataFolder() { return RunState<Folder>().path; }

bool Exists(const std::string& path) {
  std::error_code none;
  return fs::is_regular_file(path, none);
}

uint64_t Size(const std::string& path) { return fs::file_size(path); }

std::optional<std::string> Read(const std::string& path) {
  Descriptor file(open(path.c_str(), O_RDONLY | O_CLOEXEC));
  if (file.value < 0) {
    if (errno == ENOENT || errno == ENOTDIR) return std::nullopt;
    Throw("cannot open", path);
  }
  struct stat info;
  if (fstat(file.value, &info) != 0) Throw("cannot read", path);
  if (S_ISDIR(info.st_mode)) return std::nullopt;
  // A file of 10 bytes gets 11: the first read brings 10, and the second finds the end in the
  // spare byte without growing the buffer. A file that reports size 0 but has content is read in
  // steps of 4096.
  std::string bytes(static_cast<size_t>(info.st_size) + 1, '\0');  // room to read the end
  size_t filled = 0;
  while (true) {
    if (filled == bytes.size()) bytes.resize(filled + 4096);
    ssize_t count = read(file.value, bytes.data() + filled, bytes.size() - filled);
    if (count < 0 && errno == EINTR) continue;
    if (count < 0) Throw("cannot read", path);
    if (count == 0) break;
    filled += static_cast<size_t>(count);
  }
  bytes.resize(filled);
  return bytes;
}

void Write(const std::string& path, std::string_view bytes, Durable durable) {
  fs::path folder = fs::path(path).parent_path();
  if (!folder.empty()) fs::create_directories(folder);
  // In the target's folder, since rename can't cross file systems. mkostemp replaces the X's and
  // creates the file for its owner alone, whatever permissions the old one had.
  std::string part = path + ".part-XXXXXX";
  Descriptor file(mkostemp(part.data(), O_CLOEXEC));
  if (file.value < 0) Throw("cannot write", path);
  try {
    while (!bytes.empty()) {
      ssize_t count = write(file.value, bytes.data(), bytes.size());
      if (count < 0 && errno == EINTR) continue;
      if (count < 0) Throw("cannot write", path);
      bytes.remove_prefix(static_cast<size_t>(count));
    }
    if (durable == Durable::Yes && fsync(file.value) != 0) Throw("cannot write", path);
    // Renaming the finished file over the old one is atomic.
    if (rename(part.c_str(), path.c_str()) != 0) Throw("cannot write", path);
  } catch (...) {
    unlink(part.c_str());
    throw;
  }
  if (durable == Durable::No) return;
  // The new name is an entry of the folder, which has to reach the disk too. If this fails, the
  // path already holds the new content.
  Descriptor parent(open(folder.empty() ? "." : folder.c_str(), O_RDONLY | O_CLOEXEC));
  if (parent.value < 0 || fsync(parent.value) != 0) Throw("cannot write", path);
}

bool Delete(const std::string& path) { return fs::remove_all(path) > 0; }

std::vector<std::string> List(const std::string& folder) {
  std::vector<std::string> names;
  // With an error code, a folder that can't be opened gives an empty list instead of an exception.
  std::error_code none;
  for (const auto& entry : fs::directory_iterator(folder, none))
    if (entry.is_regular_file()) names.push_back(entry.path().filename().string());
  std::sort(names.begin(), names.end());
  return names;
}

std::optional<std::string> Join(std::string_view folder, std::string_view name) {
  if (name.empty() || name.find('\0') != name.npos) return std::nullopt;
  // "a/b" passes; "/a", "a//b" and "../a" don't. For "a/", begin becomes 2, the length, and "<="
  // lets the loop see the empty last part.
  for (size_t begin = 0; begin <= name.size();) {
    size_t end = std::min(name.find('/', begin), name.size());
    std::string_view part = name.substr(begin, end - begin);
    if (part.empty() || part == "." || part == "..") return std::nullopt;
    begin = end + 1;
  }
  std::string path(folder);
  if (!path.ends_with('/')) path += '/';
  return path.append(name);
}

bool IsInside(const std::string& path, const std::string& folder) {
  std::error_code error;
  fs::path inner = fs::weakly_canonical(path, error);
  if (error) return false;
  fs::path outer = fs::weakly_canonical(folder, error);
  if (error) return false;
  // Compared part by part, so "/data2" doesn't lie in "/data". The folder itself counts as inside.
  return std::mismatch(outer.begin(), outer.end(), inner.begin(), inner.end()).first == outer.end();
}

std::string Md5(const std::string& path) {
  std::optional<std::string> bytes = Read(path);
  // Read also gives nothing for a folder, where errno says nothing, so the code is passed.
  if (!bytes) Throw("cannot open", path, ENOENT);
  return crypto::Hex(crypto::Md5(*bytes));
}

}  // namespace engine::files
