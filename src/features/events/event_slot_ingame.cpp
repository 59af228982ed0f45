/*
 * Lists no fields for Event_Slot_ingame, a component that declares none.
 */
#include "features/events/event_slot_ingame.h"

namespace client {

FIELDS(Event_Slot_ingame)

}  // namespace client
