#include "tables/base/proc_script.h"

namespace client {

FIELDS(ProcScript)

}  // namespace client
