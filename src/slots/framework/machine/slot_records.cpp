/*
 * Turns the text of a server answer into a typed record and refuses spin counts and win amounts
 * too large for later arithmetic. ReadSlotAnswer parses the JSON, reads the envelope that
 * EnvelopeOf names for the wanted record, and moves the record out of it. On the way, spin answers
 * have their amounts and counts checked, enter answers their counts and choice answers their free
 * total. Callers get either a complete record or a JsonError.
 */
#include "slots/framework/machine/slot_records.h"

#include "engine/text/json.h"

namespace slots {

FIELDS(Pay, line, pos, ori, pay, jp, mul, feature, r)
FIELDS(MachineData, syms, pays, reels, next_reels)
FIELDS(DirectPayData, syms, pays)
FIELDS(BuyDataItem, feature, coin)
FIELDS(BuyData, unlock, list)
FIELDS(EnterData, error, slotid, paylines, paylines2, bets, bet_extend_levels, benefit_ranges,
       multype, allwins_multype, free_remained, free_total, bet, free_choice, choice, syms, extras,
       respin, link_respin, link_respin_cnt, free_coin, free_pearl, free_ticket, vs, reels,
       next_reels, direct_pays, multi_result)
FIELDS(BetData, bet, progs, avg_progs, extras, unlock_level, syms, reels, multi_result, buy)
FIELDS(SpinData, bet, ori_earn, earn, coin, earn_pearl, pearl, earn_ticket, ticket, allwins_mul,
       progs, avg_progs, extras, syms, pays, free_start, free_remained, free_total, respin,
       respin_start, link_respin, link_respin_cnt, free_choice, vs, reels, next_reels, reel_stops,
       rtp, buy, multi_result)
FIELDS(ChoiceData, slotid, ret, free_total, extras, choice, vs, coin)
FIELDS(SpecialData, act, extras, coin)
FIELDS(ClientRespons, isSuccess, statusCode, status, rawData, userid, sessid, ts, ret, error)
FIELDS(GameRespons, slotid)
FIELDS(GameEnterRespons, data)
FIELDS(GameBetRespons, data)
FIELDS(GameSpinRespons, data)
FIELDS(GameChoiceRespons, data)
FIELDS(GameSpecialResponse, data)

int64_t DirectPayData::GetPay(int symbolID) const {
  // The shorter list sets the end, so a symbol without a pay counts as unlisted: with syms {3, 5,
  // 7} and pays {100, 200}, 5 gives 200 and 7 gives 0. The first match wins.
  for (size_t i = 0; i < std::min(syms.size(), pays.size()); ++i)
    if (syms[i] == symbolID) return pays[i];
  return 0;
}

const std::vector<Pay>& SpinData::GetPaysAt(int machineIndex) const {
  // Without multi_result the index is ignored. With it, an index past the last grid throws, and so
  // does a negative one, which the cast makes huge.
  return multi_result ? multi_result->at(static_cast<size_t>(machineIndex)).pays : pays;
}

// The envelope of each record.
template <class T>
struct EnvelopeOf;
// The general template has no body, so asking for a record without an entry here fails to compile.
template <>
struct EnvelopeOf<EnterData> : std::type_identity<GameEnterRespons> {};
template <>
struct EnvelopeOf<BetData> : std::type_identity<GameBetRespons> {};
template <>
struct EnvelopeOf<SpinData> : std::type_identity<GameSpinRespons> {};
template <>
struct EnvelopeOf<ChoiceData> : std::type_identity<GameChoiceRespons> {};
template <>
struct EnvelopeOf<SpecialData> : std::type_identity<GameSpecialResponse> {};

// The wins of a spin are added up and multiplied in 64 bits.
static void CheckAmounts(const SpinData& spin) {
  // A double can't wrap around as int64_t would while the check itself adds up. Absolute values
  // keep a negative amount from hiding a large positive one.
  double sum = 0;
  auto add = [&](int64_t amount) { sum += std::abs(static_cast<double>(amount)); };
  auto addPays = [&](const std::vector<Pay>& pays) {
    for (const Pay& pay : pays) add(pay.pay), add(pay.ori);
  };
  for (int64_t amount : {spin.earn, spin.earn_pearl, spin.earn_ticket}) add(amount);
  addPays(spin.pays);
  if (spin.multi_result)
    for (const MachineData& grid : *spin.multi_result) addPays(grid.pays);
  // The limit stays well below the int64_t maximum of about 9.2e18. A multiplier below 1 counts as
  // 1, as in SpinResult::UpdateWin. A sum of 1e18 passes with multiplier 4 and throws with 5.
  if (sum * std::max(spin.allwins_mul, 1) > 4e18) throw JsonError("the wins are out of range");
}

// Counts of spins are subtracted from each other in 32 bits.
static void CheckCounts(std::initializer_list<int> counts) {
  // Two counts at opposite limits differ by 2,000,000,000, which still fits below 2,147,483,647.
  constexpr int kMost = 1'000'000'000;
  for (int count : counts)
    if (count < -kMost || count > kMost) throw JsonError("a count of spins is out of range");
}

template <class T>
T ReadSlotAnswer(std::string_view response) {
  auto envelope = ReadRecord<typename EnvelopeOf<T>::type>(Json::Parse(response));
  if (!envelope.data) throw JsonError("the answer has no data");
  const T& data = *envelope.data;
  if constexpr (std::same_as<T, SpinData>) CheckAmounts(data);
  // The test must be constexpr, since the other records lack some of these members and a plain if
  // would not compile.
  if constexpr (std::same_as<T, SpinData> || std::same_as<T, EnterData>)
    CheckCounts({data.free_remained, data.free_total, data.link_respin, data.link_respin_cnt});
  if constexpr (std::same_as<T, ChoiceData>) CheckCounts({data.free_total});
  // The move comes last because data refers to the record inside the envelope.
  return *std::move(envelope.data);
}
// The template's body is visible only here, so each record type needs its own instantiation for
// other sources to link.
template EnterData ReadSlotAnswer(std::string_view);
template BetData ReadSlotAnswer(std::string_view);
template SpinData ReadSlotAnswer(std::string_view);
template ChoiceData ReadSlotAnswer(std::string_view);
template SpecialData ReadSlotAnswer(std::string_view);

}  // namespace slots
