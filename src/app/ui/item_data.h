#pragma once
// The data shown by the rows of lists and the pages of tabs. The code that fills a list knows its
// type: std::static_pointer_cast<Friend>(data). Data is compared by identity, not by value.

namespace client {

using ItemData = std::shared_ptr<void>;
using ItemList = std::shared_ptr<std::vector<ItemData>>;  // stays that of who gave it

}  // namespace client
