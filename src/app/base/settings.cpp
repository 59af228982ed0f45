#include "app/base/settings.h"

#include "engine/content/content_builder.h"
#include "engine/io/files.h"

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

void Settings::Load(const std::string& path) {
  std::optional<std::string> text = files::Read(path);
  if (!text) throw ContentError(path + " can't be read");
  ContentFile file(path, std::move(*text));
  const ContentNode& root = file.Root();
  ContentBuilder(Content::Current(), {}).Set(TypeOf<Settings>(), this, root, {});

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
