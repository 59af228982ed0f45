/*
 * Expands FIELDS for the purchase, push and web page components.
 */
#include "platform_sdk/wrappers.h"

namespace client {

FIELDS(VyrexIAPWrapper)
FIELDS(VyrexPushWrapper)
FIELDS(VyrexWebViewWrapper)

}  // namespace client
