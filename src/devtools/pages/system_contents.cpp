/*
 * Fills one text with the uptime, version, device, graphics, heap and asset bundle figures, and
 * rewrites it once a second while the page is on. Two routines share uptimeSec: UpdateUptime,
 * started when the page is created, counts it up, and UpdateSystemInfo, started and stopped by
 * SetActive, prints it. The group functions return finished lines, which UpdateSystemInfo joins.
 */
#include "devtools/pages/system_contents.h"

#include <malloc.h>

#include "app/screen.h"
#include "engine/core/screen.h"
#include "engine/platform/device.h"
#include "slots/framework/foundation/assets/asset_bundle_system.h"

namespace slots::devtools {

FIELDS(SystemContents, systemText)
METHODS(SystemContents, UpdateSystemInfo)

namespace {

std::string Entry(std::string_view title, std::string_view value = {}) {
  return Format("<color=#FF6A00>{0}  :  </color>{1}\n", title, value);
}

std::string UptimeGroup(int64_t seconds) {
  // The hours wrap at a day: 90061 seconds are 25 hours, 1 minute and 1 second, and show as 01h
  // 01m 01s.
  return Entry("Uptime", Format("{0:D2}h {1:D2}m {2:D2}s", seconds / 3600 % 24, seconds / 60 % 60,
                                seconds % 60));
}

// The engine is built with the application and has no version of its own.
std::string VersionGroup() {
  const std::string& version = Device::Current().appVersion;
  return Entry("App Version", version) + Entry("Ludra Version", version);
}

std::string DeviceGroup() {
  const Device& device = Device::Current();
  const Screen& screen = Screen::Current();
  Rect safe = screen.SafeArea();
  return Entry("OS", device.operatingSystem) +
         Entry("Screen Size", Format("{0} x {1}", screen.width, screen.height)) +
         Entry("Screen SafeArea", Format("(x:{0:F2}, y:{1:F2}, width:{2:F2}, height:{3:F2})",
                                         safe.x, safe.y, safe.width, safe.height)) +
         Entry("Device Model", device.model) + Entry("Device Name", device.name) +
         Entry("Device Type", "Handheld");
}

// The engine draws nothing, so it opens no graphics device.
std::string GraphicsGroup() {
  return Entry("Graphics Device Name", "None") + Entry("Graphics Device Memory Size", "0") +
         Entry("Graphics Device Vendor", "None");
}

std::string MemoryGroup() {
  auto megabytes = [](size_t bytes) { return Format("{0}mb", bytes >> 20); };
  struct mallinfo2 heap = mallinfo2();
  // Blocks that malloc maps on their own lie outside the arena, so hblkhd is added to both the
  // reserved and the allocated figure. The shift rounds down: 1.9 MiB shows as 1mb.
  return Entry("Reserved Memory", megabytes(heap.arena + heap.hblkhd)) +
         Entry("Unused Reserved Memory", megabytes(heap.fordblks)) +
         Entry("Allocated Memory", megabytes(heap.uordblks + heap.hblkhd));
}

std::string BundleStatus(const AssetBundleSystem& bundles, std::string_view name) {
  Ref<AssetBundle> bundle = bundles.GetLoadedAssetBundle(name);
  if (!bundle) return " (null) ";
  if (!bundles.GetLoadedOriginalAssetBundle(name)) return " (origin null) ";
  return Format(" hash: {0} ", bundle->Hash.empty() ? std::string(32, '0') : bundle->Hash);
}

std::string BundleGroup(const AssetBundleSystem& bundles) {
  std::string group = Entry("Loaded AssetBundles - Not Addressable");
  for (const std::string& name : bundles.GetAllLoadedAssetBundleNames())
    group += " - " + name + BundleStatus(bundles, name) + "\n";
  return group;
}

}  // namespace

void SystemContents::OnCreated() {
  // Started on DeveloperTools, not on this page, so it is apart from the routine that SetActive
  // stops. It writes to a member of the page, hence OnDestroyed has to stop it.
  uptime_ = DeveloperTools::Instance().StartRoutine(UpdateUptime());
}

void SystemContents::SetActive(bool isOn) {
  Base::SetActive(isOn);
  // Stopping first leaves one routine at most when the page is turned on twice. The quoted text
  // has to match the method's name in METHODS.
  StopRoutine("UpdateSystemInfo");
  if (IsOn) StartRoutine("UpdateSystemInfo");
}

// The terminal would join the lines of one text.
void SystemContents::Describe(Description& out) {
  if (!IsOn) return;
  out.HideChildren();
  for (std::string& line :
       text::Split(Text::WithoutTags(systemText->text), "\n", text::Empty::Skip))
    out.Line(std::move(line));
}

// Counts from the clock: waits of one second each would fall behind at a high time scale.
Routine SystemContents::UpdateUptime() {
  // With next at 10 and the clock at 12.5, the inner loop adds three seconds and leaves next at
  // 13. While game time stands still it adds none.
  for (double next = Clock::Game();; co_await NextFrame())
    for (; next <= Clock::Game(); ++next) ++uptimeSec;
}

Routine SystemContents::UpdateSystemInfo() {
  for (;; co_await Seconds(1)) {
    std::vector groups{UptimeGroup(uptimeSec), VersionGroup(), DeviceGroup(), GraphicsGroup(),
                       MemoryGroup()};
    if (AssetBundleSystem::IsActive() && AssetBundleSystem::Instance().IsInitialize())
      groups.push_back(BundleGroup(AssetBundleSystem::Instance()));
    // Each entry ends its own line, so the joining newline leaves a blank line between groups.
    systemText->text = text::Join(groups, "\n");
  }
}

}  // namespace slots::devtools
