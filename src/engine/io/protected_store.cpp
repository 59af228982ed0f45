/*
 * Holds named texts in memory and keeps them in one encrypted file, with its key in a second file
 * beside it. Vault reads both when it is constructed. Set and Delete change the map and then
 * encrypt and write all of it at once, so a change costs as much as the whole store.
 */
#include "engine/io/protected_store.h"

#include "engine/io/crypto.h"
#include "engine/io/files.h"
#include "engine/text/json.h"

namespace engine {

namespace {

struct Vault {
  std::string path = files::DataFolder() + "/protected";
  crypto::Key key;
  std::map<std::string, std::string, std::less<>> values;
  // False only after a failed write, which the destructor then tries once more.
  bool isWritten = true;

  Vault() {
    // Must come first, since Open needs the key.
    ReadKey();
    std::optional<std::string> sealed = files::Read(path);
    if (!sealed) return;
    // A store that has lost its key or was tampered with is discarded, and the player signs in
    // again.
    std::optional<crypto::Bytes> text = crypto::Open(key, *sealed);
    std::optional<Json> all = text ? Json::TryParse(crypto::ToString(*text)) : std::nullopt;
    if (!all)
      LogWarning("The protected values cannot be read and begin anew");
    else
      for (const auto& [name, value] : all->GetMembers()) values[name] = value.Text();
  }

  void ReadKey() {
    std::string keyPath = files::DataFolder() + "/protected.key";
    std::optional<std::string> known = files::Read(keyPath);
    // A missing key or one of the wrong length is replaced by a new random one. The values sealed
    // under the former key then fail to open, and the constructor begins with an empty map.
    if (!known || known->size() != key.size()) {
      known = crypto::ToString(crypto::RandomBytes(key.size()));
      files::Write(keyPath, *known, files::Durable::Yes);
    }
    std::filesystem::permissions(
        keyPath, std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
    std::ranges::copy(*known, key.begin());
  }

  ~Vault() {
    if (!isWritten) Write();
  }

  // On a full disk the run goes on with what is in memory, and the next call writes all of it.
  void Write() {
    Json all = Json::Object();
    for (const auto& [name, value] : values) all.Set(name, value);
    // The lambda's true arrives here only if Write didn't throw.
    isWritten = Try("protected values", [&] {
      files::Write(path, crypto::ToString(crypto::Seal(key, all.Write())), files::Durable::Yes);
      return true;
    });
  }
};

}  // namespace

// An absent name and an empty value look the same here; Has tells them apart.
std::string ProtectedStore::Get(std::string_view name) {
  auto& values = RunState<Vault>().values;
  auto found = values.find(name);
  return found == values.end() ? std::string() : found->second;
}
bool ProtectedStore::Has(std::string_view name) { return RunState<Vault>().values.contains(name); }

void ProtectedStore::Set(std::string_view name, std::string_view value) {
  Vault& vault = RunState<Vault>();
  vault.values.insert_or_assign(std::string(name), std::string(value));
  vault.Write();
}

void ProtectedStore::Delete(std::string_view name) {
  Vault& vault = RunState<Vault>();
  auto found = vault.values.find(name);
  if (found == vault.values.end()) return;
  vault.values.erase(found);
  vault.Write();
}

}  // namespace engine
