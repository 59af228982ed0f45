#pragma once
#include <vector>

#include "engine/core/task.h"

namespace vyrex {
struct KobAlItemData;
}

namespace client::ShopTasks {

// Has the lobby server check and credit purchases that the store has left open. Throws where it
// refuses.
Routine RemainTransactionAsync(std::vector<vyrex::KobAlItemData> transactions);

}  // namespace client::ShopTasks
