/*
 * Sets how the application behaves on the device, asks for the advertising id and applies the
 * loaded configuration. Creation fixes the background and sleep settings, and the start sends the
 * id request, whose answer arrives later through callbacks and ends in the log data. Configuration
 * is a separate routine that reads both config records, so they must be loaded before it runs.
 */
#include "startup/boot/app_initializer.h"

#include "app/data/config.h"
#include "app/data/log_datas.h"
#include "app/device/build.h"
#include "app/screen.h"
#include "engine/platform/device.h"
#include "engine/platform/platform.h"
#include "engine/platform/platform_library.h"
#include "engine/platform/reporting.h"

namespace client {

FIELDS(AppInitializer)

void AppInitializer::OnCreated() {
  LogInfo("AppInitializer is created");
  Device::Current().sleepTimeout = -1;
  runInBackground = false;
  LogInfo(Format("Run In Background State : {0}", runInBackground));
}

void AppInitializer::OnStarted() { RequestAdvertisingId(); }

void AppInitializer::RequestAdvertisingId() {
  Ref<AppInitializer> self = this;
  // Both callbacks end here: success brings an id and an empty error, failure an empty id and the
  // error. The id itself stays out of the log, which tells only whether there is one.
  auto answer = [self](std::string id, std::string error) {
    if (!self) return;
    DebugLog::KELog(Format("advertisingId {0} {1}", !id.empty(), error));
    Managers::Data().Log().advertisingId = std::move(id);
  };
  Platform::Current().library->GetAndroidADIDInternal(
      {.OnSuccess = [answer](std::string id) { answer(std::move(id), {}); },
       .OnError = [answer](std::string error) { answer({}, std::move(error)); }},
      3);
  DebugLog::KELog(Format("RequestAdvertisingIdentifierAsync : {0}", true));
}

// The log needs no switch: only the viewer reads what is not a warning.
Routine AppInitializer::Configuration() {
  DebugLog::KELog("[Configuration]");
  const ConfigData& config = *Managers::Data().Config().ConfigData;
  GlobalConfigData& global = *Managers::Data().Config().GlobalConfigData;
  // In the editor player the reporter is added whatever the configuration says.
  if (Utils::Platform::IsLudraEditorPlayer || StringExtension::ToBool(config.Reporter_yn))
    Managers::AddReporter();
  Platform::Current().crashReporter->SetCollectionEnabled(
      StringExtension::ToBool(config.CrashlyticsEnable));
  DebugLog::KELog("[Configuration] GameID = " + global.SlotId_ApplyChristmasSkin);
  global.ParseChristmasSkinSlotIds();
  co_await EndOfFrame();
}

}  // namespace client
