#pragma once

namespace client {

struct IRuxMsg;

// A server may send any number. Amounts are brought into a range in which a table can add and
// multiply them; the numbers of rooms and players stay as they are.
void LimitAmounts(IRuxMsg& message);

}  // namespace client
