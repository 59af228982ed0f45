/*
 * Registers the component with an empty field list; its code is in the header.
 */
#include "features/security/over_money_get_datas.h"

namespace client {

FIELDS(OverMoneyGetDatas)

}  // namespace client
