#pragma once

namespace client {

struct IRuxMsg;

// A server may send any number. Amounts are brought into a range in which a table can add and
// multiply them; fields that the schema marks `exact` stay as they are.
void LimitAmounts(IRuxMsg& message);

}  // namespace client
