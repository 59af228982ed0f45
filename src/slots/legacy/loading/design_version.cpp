/*
 * Composes the version label of a design and finishes its binding. CheckDesignVersion writes the
 * label anew and AddServerVersion appends to it, so they must run in that order, the second once
 * the server's init data is there.
 */
#include "slots/legacy/loading/design_version.h"

#include "engine/ui/text.h"
#include "slots/legacy/host/base_client.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/loading/config.h"

namespace client::legacy {

void CheckDesignVersion(const SceneObject& marker, int expected, Text& label) {
  float version = marker.Position().x;
  // Rounding lets a position such as 2.9999 pass for 3. After a mismatch the label is still
  // written.
  if (std::nearbyint(version) != static_cast<float>(expected))
    BaseClient::POPUP_ErrorCommonVersion();
  label.text = Format("{0}-{1}-{2}", std::string(Revision::Number), version,
                      SlotGameConfig::Instance().Version);
}

void AddServerVersion(Text& label, Ref<SceneObject> placeInHelp) {
  label.text = Format("{0}\n{1}", label.text, Hub().logic->model->gameInitInfo->version);
  if (placeInHelp) Instantiate(label.object, placeInHelp)->SetLocalPosition({});
}

void FinishBinding() {
  const SlotGameConfig& config = SlotGameConfig::Instance();
  SlotGameMoneyBase::MultipleType::SetMultipleType(config.None, config.BigWin, config.HugeWin,
                                                   config.MegaWin);
  if (Ref<SceneObject> texts = World::Current().Find("I2Languages")) texts->Destroy();
}

}  // namespace client::legacy
