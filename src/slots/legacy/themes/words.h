// Words with which themes describe their screens.
#pragma once

namespace client::legacy {

// "1 spin", "3 spins".
inline std::string CountInWords(int64_t count, std::string_view thing) {
  return Format("{0} {1}{2}", count, thing, count == 1 ? "" : "s");
}

}  // namespace client::legacy
