/*
 * Gives an empty field list for the holder of the safe's balances.
 */
#include "features/security/safe_deposit_datas.h"

namespace client {

FIELDS(SafeDepositDatas)

}  // namespace client
