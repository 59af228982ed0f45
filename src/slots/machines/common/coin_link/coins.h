#pragma once
// The coins of machines whose answer deals a whole link game at once: their records, and the values
// that the strips carry.
#include "slots/framework/reels/strips/reel_strip.h"
#include "slots/machines/common/common.h"

namespace slots {

class CoinVisual;

// A coin's kind is one of these, or the grade of a lesser jackpot.
inline constexpr int kOrdinaryCoin = -1, kGrandCoin = 0;

// "major", "minor" or "mini"; empty for any other kind.
std::string JackpotCoinName(int kind);
std::string InWholeUnits(int64_t coins);  // 1,500 is "1K"
// Raises a jackpot of the list to at least the amount that a coin pays for it.
void RaiseJackpot(std::vector<int64_t>& jackpots, int kind, int64_t amount);

// Reel and row of a server's cell; the first reel's bottom row for a cell outside of the grid.
SymbolPosition PlaceOfCell(const ReelGroup& reels, int cell);
// Writes a value on the strip, where a cell of the spin will stop.
void SetLandingValue(ReelGroup& reels, const SpinResult& result, SymbolPosition place,
                     std::string_view value);
// Gives each place with the id a value of its own.
void DecorateStrip(ReelStrip& strip, std::string_view id, const std::function<std::string()>& draw);
void DecorateStrips(ReelGroup& reels, std::string_view id,
                    const std::function<std::string()>& draw);

// Values that are drawn by their weights.
template <class T>
class WeightedRandom {
 public:
  struct Entry {
    T value;
    int weight;
  };

  WeightedRandom(std::initializer_list<Entry> entries = {}) : entries_(entries) {}

  void Add(T value, int weight) { entries_.push_back({std::move(value), weight}); }
  void Clear() { entries_.clear(); }
  int TotalWeight() const {
    int total = 0;
    for (const Entry& entry : entries_) total += entry.weight;
    return total;
  }
  int GetRandomIndex() const {
    const Entry* drawn = DrawByWeight(entries_, &Entry::weight);
    return drawn ? static_cast<int>(drawn - entries_.data()) : 0;
  }
  T GetRandom() const { return entries_.empty() ? T{} : entries_[GetRandomIndex()].value; }

 private:
  std::vector<Entry> entries_;
};

// The records of an answer in its order. A search without a result returns null.
template <class Coin>
class CoinRecords {
 public:
  const std::vector<Coin>& Coins() const { return coinInfoList; }
  int GetCoinInfoCount() const { return static_cast<int>(coinInfoList.size()); }
  const Coin& GetCoinInfo(int index) const { return coinInfoList.at(index); }
  const Coin* GetLastCoinInfo() const {
    return coinInfoList.empty() ? nullptr : &coinInfoList.back();
  }
  const Coin* GetCoinInfoByPos(int pos) const {  // the first of the cell
    auto found = std::ranges::find(coinInfoList, pos, &Coin::CoinPos);
    return found == coinInfoList.end() ? nullptr : &*found;
  }
  std::vector<Coin> GetCoinInfoList(int respin) const {
    std::vector<Coin> coins = coinInfoList;
    std::erase_if(coins, [respin](const Coin& coin) { return coin.RespinCount != respin; });
    return coins;
  }

  // For records with a JackpotKind.
  std::vector<Coin> GetJackpotCoinInfoList() const {  // the highest jackpot first
    std::vector<Coin> coins = coinInfoList;
    std::erase_if(coins, [](const Coin& coin) { return coin.JackpotKind == kOrdinaryCoin; });
    std::ranges::stable_sort(coins, {}, &Coin::JackpotKind);
    return coins;
  }
  bool EndsWithGrand() const {
    return !coinInfoList.empty() && coinInfoList.back().JackpotKind == kGrandCoin;
  }

 protected:
  std::vector<Coin> coinInfoList;
};

// Coins whose value has another colour for a while.
class TintedCoins {
 public:
  void Add(Ref<Symbol> symbol, Color color);  // ignores a symbol that shows no values
  void Reset();                               // all are white again

 private:
  std::vector<Ref<CoinVisual>> visuals_;
};

}  // namespace slots
