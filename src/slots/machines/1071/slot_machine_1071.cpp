#include "slots/machines/1071/slot_machine_1071.h"

namespace slots::s1071 {

FIELDS(SlotMachine1071)

}  // namespace slots::s1071
