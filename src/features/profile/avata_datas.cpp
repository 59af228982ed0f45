#include "features/profile/avata_datas.h"

namespace client {

FIELDS(AvataDatas)

}  // namespace client
