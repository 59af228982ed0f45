/*
 * Tells which kind of build is running and takes lobby addresses apart. The review check reads the
 * client configuration, which must be loaded before it is asked.
 */
#include "app/device/build.h"

#include "app/data/config.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "engine/text/text.h"

namespace client::Utils::Build {

bool IsDevBuild() { return false; }
bool HasSymbol_QM_QA() { return false; }
bool IsQABuild() { return false; }
bool IsDevHelper() { return false; }
bool IsVantryAppLogin() { return false; }

bool IsReviewBuild() {
  return text::EqualsIgnoreCase(Managers::Data().Config().ConfigData->LsZone, "review");
}
// Every zone other than "review" counts as real, an empty one too.
bool IsRealBuild() { return !IsReviewBuild(); }
bool IsDummy(std::string_view playerId) { return playerId.find("dummy") != playerId.npos; }

std::pair<std::string, int> GetIPAndPort(std::string_view url) {
  std::string address(url);
  for (std::string_view part : {"http://", "https://", "/login"})
    address = text::Replace(address, part, "");
  std::vector<std::string> parts = text::Split(address, ":");
  std::optional<int> port = parts.size() > 1 ? text::Parse<int>(parts[1]) : std::nullopt;
  if (!port) throw std::invalid_argument("no host and port: " + std::string(url));
  return {parts[0], *port};
}

}  // namespace client::Utils::Build
