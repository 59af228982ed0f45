#include "slots/framework/machine/slot_records.h"

#include "engine/text/json.h"

namespace slots {

FIELDS(Pay, line, pos, ori, pay, jp, mul, feature, r)
FIELDS(MachineData, syms, pays, reels, next_reels)
FIELDS(DirectPayData, syms, pays)
FIELDS(BuyDataItem, feature, coin)
FIELDS(BuyData, unlock, list)
FIELDS(EnterData, slotid, paylines, paylines2, bets, benefit_ranges, free_remained, free_total, bet,
       free_choice, choice, syms, extras, respin, link_respin, link_respin_cnt, free_coin,
       free_pearl, free_ticket, vs, reels, next_reels, direct_pays, multi_result)
FIELDS(BetData, bet, progs, avg_progs, extras, syms, reels, multi_result, buy)
FIELDS(SpinData, earn, earn_pearl, earn_ticket, allwins_mul, progs, avg_progs, extras, syms, pays,
       free_start, free_remained, free_total, respin, respin_start, link_respin, link_respin_cnt,
       free_choice, vs, reels, next_reels, reel_stops, rtp, buy, multi_result)
FIELDS(ChoiceData, free_total, extras, choice, vs)
FIELDS(SpecialData, act, extras, coin)

int64_t DirectPayData::GetPay(int symbolID) const {
  for (size_t i = 0; i < std::min(syms.size(), pays.size()); ++i)
    if (syms[i] == symbolID) return pays[i];
  return 0;
}

const std::vector<Pay>& SpinData::GetPaysAt(int machineIndex) const {
  return multi_result ? multi_result->at(static_cast<size_t>(machineIndex)).pays : pays;
}

template <class T>
T ReadSlotAnswer(std::string_view response) {
  Json answer = Json::Parse(response);
  const Json& data = answer.At("data");
  if (!data.IsObject()) throw JsonError("data is no object");
  return ReadRecord<T>(data);
}
template EnterData ReadSlotAnswer(std::string_view);
template BetData ReadSlotAnswer(std::string_view);
template SpinData ReadSlotAnswer(std::string_view);
template ChoiceData ReadSlotAnswer(std::string_view);
template SpecialData ReadSlotAnswer(std::string_view);

}  // namespace slots
