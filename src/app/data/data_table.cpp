#include "app/data/data_table.h"

namespace client {

FIELDS(DataTableManager)

}  // namespace client
