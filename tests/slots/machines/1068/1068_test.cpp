/*
 * Runs the shared machine case for machine 1068, without further tests.
 */
#include "slots/machines/support/machine_case.h"

MACHINE_CASE(1068)
