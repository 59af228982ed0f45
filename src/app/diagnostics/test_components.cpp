/*
 * Names the fields of the two test types for serialization; TestCompression has none.
 */
#include "app/diagnostics/test_components.h"

namespace client {

FIELDS(TestClass, myString, go, go_id, somePosition, color, myArray)
FIELDS(TestCompression)

}  // namespace client
