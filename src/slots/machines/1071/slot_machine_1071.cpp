/*
 * Describes the link respins that remain; outside a link respin, or while Info is null, it adds
 * nothing.
 */
#include "slots/machines/1071/slot_machine_1071.h"

#include "engine/ui/description.h"
#include "slots/machines/common/common.h"

namespace slots::s1071 {

FIELDS(SlotMachine1071)

void SlotMachine1071::Describe(Description& out) {
  if (Info && Info->IsLinkRespin)
    out.Line(Format("Respins left: {0}", Info->LinkRespinRemainCount));
}

}  // namespace slots::s1071
