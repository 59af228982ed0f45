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
  int unlock = 0;  // index of the lowest total bet that unlocks the offer
  std::vector<BuyDataItem> list;
  bool IsOn() const { return !list.empty(); }
};

// --- answer to "enter": the machine, and the state of an interrupted game
struct EnterData {
  RECORD(EnterData)
  std::string error;
  std::string slotid;
  std::vector<int> paylines, paylines2;  // a mask of cells per line
  std::vector<int64_t> bets;
  std::vector<int> bet_extend_levels;
  std::optional<std::vector<int>> benefit_ranges;
  std::string multype, allwins_multype;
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
  int unlock_level = 0;
  std::optional<std::vector<int>> syms;
  std::vector<std::string> reels;
  std::optional<std::vector<MachineData>> multi_result;
  std::optional<BuyData> buy;
};

// --- answer to "spin"
struct SpinData {
  RECORD(SpinData)
  int64_t bet = 0;
  int64_t ori_earn = 0, earn = 0;
  int64_t coin = 0;  // the balance after the spin
  int64_t earn_pearl = 0, pearl = 0, earn_ticket = 0, ticket = 0;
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
  std::string slotid;
  int ret = 0;
  int free_total = 0;
  std::vector<int64_t> extras;
  int choice = -1;
  std::vector<int> vs;
  int64_t coin = 0;
};

// --- answer to "special"
struct SpecialData {
  RECORD(SpecialData)
  std::string act;
  std::vector<int64_t> extras;
  int64_t coin = 0;
};

// --- the envelopes around these records
struct ClientRespons {
  RECORD(ClientRespons)
  bool isSuccess = false;  // this and the next three describe the transport
  int64_t statusCode = 0;
  std::string status, rawData;
  std::string userid, sessid;
  int64_t ts = 0;
  int ret = 0;  // 0: success
  std::string error;
};
struct GameRespons : ClientRespons {
  RECORD(GameRespons, ClientRespons)
  std::string slotid;
};
struct GameEnterRespons : GameRespons {
  RECORD(GameEnterRespons, GameRespons)
  std::optional<EnterData> data;
};
struct GameBetRespons : GameRespons {
  RECORD(GameBetRespons, GameRespons)
  std::optional<BetData> data;
};
struct GameSpinRespons : GameRespons {
  RECORD(GameSpinRespons, GameRespons)
  std::optional<SpinData> data;
};
struct GameChoiceRespons : GameRespons {
  RECORD(GameChoiceRespons, GameRespons)
  std::optional<ChoiceData> data;
};
struct GameSpecialResponse : GameRespons {
  RECORD(GameSpecialResponse, GameRespons)
  std::optional<SpecialData> data;
};

// The record in the envelope of an answer. Throws JsonError if it is missing or can't be read.
//
//   slotMachine->StopSpin(ReadSlotAnswer<SpinData>(answer.response));
template <class T>
T ReadSlotAnswer(std::string_view response);

}  // namespace slots
