#pragma once
// What the slot server answers, read by its keys. Amounts are in the slot's coin unit: chips x 1000
// + bits. Where "absent" and "empty" differ, the list is optional.
#include "slots/framework/types.h"

namespace slots {

// A win of a spin.
struct Pay {
  RECORD(Pay)
  int line = 0;     // from 1 on; 0: on no line
  int64_t pos = 0;  // mask of the winning cells
  int64_t ori = 0;  // before multipliers
  int64_t pay = 0;
  int jp = -1;  // grade of a jackpot
  int mul = 0;
  int feature = 0;  // above 0: paid by a feature
  int r = 0;        // 1: runs from right to left
};

// One grid of a machine that has several.
struct MachineData {
  RECORD(MachineData)
  std::vector<int> syms;
  std::vector<Pay> pays;
  std::vector<std::string> reels, next_reels;
};

struct DirectPayData {
  RECORD(DirectPayData)
  std::vector<int> syms;
  std::vector<int64_t> pays;
  int64_t GetPay(int symbolID) const;  // 0 for one that is not listed
};

struct BuyDataItem {
  RECORD(BuyDataItem)
  std::string feature;
  int64_t coin = 0;
};
struct BuyData {
  RECORD(BuyData)
  int unlock = 0;  // position of the total bet that it takes
  std::vector<BuyDataItem> list;
  bool IsOn() const { return !list.empty(); }
};

// --- answer to "enter": the machine, and the state of a game that was left
struct EnterData {
  RECORD(EnterData)
  std::string slotid;
  std::vector<int> paylines, paylines2;  // a mask of cells per line
  std::vector<int64_t> bets;
  std::optional<std::vector<int>> benefit_ranges;
  int free_remained = 0, free_total = 0;
  int64_t bet = 0;
  int free_choice = 0;
  int choice = -1;
  std::vector<int> syms;
  std::optional<std::vector<int64_t>> extras;
  int respin = 0;
  int link_respin = 0, link_respin_cnt = 0;
  int64_t free_coin = 0, free_pearl = 0, free_ticket = 0;
  std::vector<int> vs;  // pairs: a variable symbol and what it stands for
  std::vector<std::string> reels, next_reels;
  std::optional<DirectPayData> direct_pays;
  std::optional<std::vector<MachineData>> multi_result;
};

// --- answer to "bet"
struct BetData {
  RECORD(BetData)
  int64_t bet = 0;
  std::vector<int64_t> progs, avg_progs;  // jackpots, and those of the average bet
  std::optional<std::vector<int64_t>> extras;
  std::optional<std::vector<int>> syms;
  std::vector<std::string> reels;
  std::optional<std::vector<MachineData>> multi_result;
  std::optional<BuyData> buy;
};

// --- answer to "spin"
struct SpinData {
  RECORD(SpinData)
  int64_t earn = 0;
  int64_t earn_pearl = 0, earn_ticket = 0;
  int allwins_mul = 0;
  std::vector<int64_t> progs, avg_progs;
  std::optional<std::vector<int64_t>> extras;
  std::vector<int> syms;
  std::vector<Pay> pays;
  bool free_start = false;
  int free_remained = 0, free_total = 0;
  int respin = 0;
  bool respin_start = false;
  int link_respin = 0, link_respin_cnt = 0;
  int free_choice = 0;
  std::vector<int> vs;
  std::vector<std::string> reels, next_reels;
  std::vector<int> reel_stops;  // for machines that nudge their reels
  int rtp = 0;
  std::optional<BuyData> buy;
  std::optional<std::vector<MachineData>> multi_result;

  const std::vector<Pay>& GetPaysAt(int machineIndex) const;
};

// --- answer to "choice"
struct ChoiceData {
  RECORD(ChoiceData)
  int free_total = 0;
  std::vector<int64_t> extras;
  int choice = -1;
  std::vector<int> vs;
};

// --- answer to "special"
struct SpecialData {
  RECORD(SpecialData)
  std::string act;
  std::vector<int64_t> extras;
  int64_t coin = 0;
};

// The record in an answer. Throws JsonError where it can't be read.
//
//   slotMachine->StopSpin(ReadSlotAnswer<SpinData>(answer.response));
template <class T>
T ReadSlotAnswer(std::string_view response);

}  // namespace slots
