#include "features/shop/vip_datas.h"

namespace client {

FIELDS(VIPDatas)

}  // namespace client
