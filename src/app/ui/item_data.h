#pragma once
// What the rows of lists and the pages of tabs are given to show. Whoever fills a list knows what
// is in it: std::static_pointer_cast<Friend>(data). The same data means the same object, not an
// equal one.
#include <memory>
#include <vector>

namespace client {

using ItemData = std::shared_ptr<void>;
using ItemList = std::shared_ptr<std::vector<ItemData>>;  // stays that of who gave it

}  // namespace client
