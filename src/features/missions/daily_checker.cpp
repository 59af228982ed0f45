#include "features/missions/daily_checker.h"

namespace client {

FIELDS(DailyChecker)

}  // namespace client
