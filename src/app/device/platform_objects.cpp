/*
 * Shows or hides scene objects according to platform or store, each component deciding once or
 * whenever it is enabled. Some of them simply take Android as given, while others ask the
 * publisher service for the store or the platform.
 */
#include "app/device/platform_objects.h"

#include "app/device/publisher.h"
#include "app/hub/managers.h"
#include "engine/ui/view_helpers.h"

namespace client {

FIELDS(PlatformGameobject, SingleGoogleObject, SingleGameCenterObject, SingleStandaloneObject,
       GoogleObjects, GameCenterObjects, StandaloneObject)
FIELDS(PlatformObjectShow, GoogleObjects, GameCenterObjects, StandaloneObject)
FIELDS(PlatformObjectDisable, platformList)
FIELDS(PlatformObjectSetActive, platform)
FIELDS(PlatformUnusedButton, android, ios, standalone, global)
FIELDS(PlatformGlobalUnusedButton)

void PlatformGameobject::OnEnabled() {
  ShowAll(SingleGoogleObject, GoogleObjects);
  // Hiding comes last, so an object listed on both sides ends up hidden.
  HideAll(SingleGameCenterObject, SingleStandaloneObject, GameCenterObjects, StandaloneObject);
}

void PlatformObjectShow::OnCreated() { ShowAll(GoogleObjects); }

bool PlatformObjectDisable::IsDisable(PlatformBase::PlatformType type) {
  return type == PlatformBase::PlatformType::Android;
}
void PlatformObjectDisable::OnStarted() {
  // One Android entry is enough to hide the object; an empty list leaves it as it is.
  if (std::ranges::any_of(platformList, IsDisable)) object->SetActive(false);
}

void PlatformObjectSetActive::OnCreated() {
  bool isApk =
      Managers::Publisher().CurrentPublisher().IsSameType(PublisherBase::PublisherType::APK);
  // The value is a set of bits: 6, Google with IOS, passes at once, 4 passes only for the APK
  // publisher, and 8 or 0 hides the object.
  object->SetActive(platform & Google || (platform & IOS && isApk));
}

void PlatformUnusedButton::OnCreated() {
  using enum PlatformBase::PlatformType;
  PlatformBase::PlatformType type = Managers::Publisher().CurrentPlatform().GetPlatformType();
  if ((android && type == Android) || (ios && type == iOS) || (standalone && type == Standalone))
    object->SetActive(false);
}

}  // namespace client
