#include "app/base/settings.h"

#include "engine/content/content_file.h"
#include "engine/io/files.h"
#include "engine/text/json.h"

namespace client {

FIELDS(Settings, contentServer, bundleHashesAreMd5, platformService, packageName,
       oneStorePackageName, oldOneStorePackageName, realMoneyHost, realMoneyAgentKey,
       systemNicknames, playerClass, activityClass, permissionClass, cookieClass, freeChargeUrl,
       freeChargeTestUrl, mainLanguageSource, developmentLobbyServer, qaLookUpServer, slotRecords,
       slotHarness, issueReports)
FIELDS(Settings::PlatformService, configUrl, originConfigUrl, titleId, titleIdDev, titleIdQa,
       titleIdOneStoreReview)
FIELDS(Settings::SlotHarness, apiUrl, contentUrl)
FIELDS(Settings::SlotRecords, key, bitSwapEncodeTable)
FIELDS(Settings::IssueReports, id, apiKey, wikiUrl, rootPageId, jiraUrl, jiraProject, jiraBrowseUrl,
       priorityIconHost, teamsWebhookUrl, teamsWebhookUrlJira, publicIpUrl)

namespace {

void ReadNumber(const ContentNode& from, const Type& type, void* to) {
  try {
    ReadValue(Json(from.Number()), type, to);
  } catch (const JsonError& error) {
    from.Fail(error.what());
  }
}

void ReadSetting(const ContentNode& from, const Type& type, void* to) {
  switch (type.kind) {
    case Kind::Bool: *static_cast<bool*>(to) = from.Bool(); return;
    case Kind::String: *static_cast<std::string*>(to) = from.Text(); return;
    case Kind::Record:
      if (!from.IsObject()) from.Fail("an object is expected");
      for (const ContentNode& member : from) {
        const Field* field = type.record().FindField(member.key);
        if (!field) member.Fail("there is no such setting");
        ReadSetting(member, *field->type, static_cast<char*>(to) + field->offset);
      }
      return;
    case Kind::List: type.resize(to, from.Count()); [[fallthrough]];
    case Kind::Array: {
      if (!from.IsList()) from.Fail("a list is expected");
      if (from.Count() != type.count(to))
        from.Fail(std::to_string(type.count(to)) + " are expected");
      size_t index = 0;
      for (const ContentNode& item : from) ReadSetting(item, *type.element, type.at(to, index++));
      return;
    }
    default: ReadNumber(from, type, to);
  }
}

}  // namespace

void Settings::Load(const std::string& path) {
  std::optional<std::string> text = files::Read(path);
  if (!text) throw ContentError(path + " can't be read");
  ContentFile file(path, std::move(*text));
  const ContentNode& root = file.Root();
  ReadSetting(root, TypeOf<Settings>(), this);

  if (platformService.originConfigUrl.empty())
    platformService.originConfigUrl = platformService.configUrl;
  if (contentServer.empty() != platformService.configUrl.empty())
    root.Fail("an operator needs both contentServer and platformService.configUrl");
  if (const ContentNode* records = root.Find("slotRecords")) {
    constexpr std::array<uint8_t, 8> kBits{0, 1, 2, 3, 4, 5, 6, 7};
    if (slotRecords.key.size() != SlotRecords().key.size())
      records->Fail("the key must have 69 characters");
    if (!std::ranges::is_permutation(slotRecords.bitSwapEncodeTable, kBits))
      records->Fail("bitSwapEncodeTable must name each of the bits 0 to 7 once");
  }
}

}  // namespace client
