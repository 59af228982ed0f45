/*
 * Runs the lucky pot's panel: a gauge that fills with the stake, a roulette that stops at a prize
 * already decided, and the chips and banners of a win. SetPrizeType must precede PlayPrize, which
 * starts CorRoulette; that moves JackPotArr1 each frame until StopPrize names a target and the
 * target leaves at the bottom, then glides to the prize in JackPotArr3. Staked and won chips come
 * from ChipPool and are held in two lists until they go back. Clear ends the roulette and empties
 * both lists, and Init calls it before setting up the channel's values.
 */
#include "tables/taisai/board/side_bet_manager.h"

#include "app/screen.h"
#include "app/ui/object_pool.h"
#include "app/ui/sprite_setter.h"
#include "engine/content/word_table.h"
#include "tables/base/casino_widgets.h"
#include "tables/taisai/board/betting_manager.h"
#include "tables/taisai/board/chip_result.h"
#include "tables/taisai/seats/taisai_player.h"
#include "tables/taisai/taisai_scene_root.h"

namespace client::taisai {

FIELDS(TaisaiJackpotItem, ImageSetter, TxtRatio)
FIELDS(TaisaiSideBetManager, TxtBetChip, TxtTip, TxtGrandChip, TxtMajorChip, TxtMinorChip,
       TxtGrandPrizeChip, TxtMajorPrizeChip, TxtMinorPrizeChip, ImgGauge, ImgGaugeParticle,
       ImgGaugeLine, AniGauge, JackPotPointEffect, ChipPool, BetTrans, ResulChipTran, AniSideBet,
       AniSideBetResult, RouletteRoot, JackPotRoot, JackPotToolTip, JackPotArr1, JackPotArr2,
       JackPotArr3, game_RoomNumber, BG, Speed)
METHODS(TaisaiSideBetManager, OnClickToolTip, OnClickSideBetting)

namespace {

constexpr Vec3 kOneTileUp{0, 54};
constexpr float kRouletteBottom = -108;

// By channel; all 0 for one that is unknown.
struct PotUnits {
  int64_t prize = 0;
  int64_t smallestChip = 0;
};
PotUnits UnitsOfChannel() {
  static constexpr std::array<PotUnits, 5> kUnits{
      {{1, 1}, {10, 1}, {100, 10}, {1'000, 100}, {5'000, 1'000}}};
  // Channel codes count from 1, the table from 0.
  return ItemAt(kUnits, static_cast<int>(Board().ChannelConfig.channelCode) - 1);
}

std::string WithCommas(int64_t amount) { return Format("{0:#,###}", amount); }

float HeightOf(const Ref<TaisaiJackpotItem>& item) { return item->object->LocalPosition().y; }

// Stacks the items above the highest of `below`, the last of them lowest.
void PileUp(const TaisaiSideBetManager::Items& items, const TaisaiSideBetManager::Items& below) {
  // The list below must not be empty, as the maximum of an empty range is undefined. With its
  // highest item at 486, items A, B, C land at 648, 594 and 540.
  Vec3 place = std::ranges::max(below, {}, HeightOf)->object->LocalPosition();
  for (auto item = items.rbegin(); item != items.rend(); ++item)
    (*item)->object->SetLocalPosition(place += kOneTileUp);
}

}  // namespace

std::string_view JackPotName(TJACKPOT_TYPE type) {
  switch (type) {
    case TJACKPOT_TYPE_Minor: return "Minor";
    case TJACKPOT_TYPE_Major: return "Major";
    case TJACKPOT_TYPE_GrandJackPot: return "Grand";
    default: return {};
  }
}

void TaisaiJackpotItem::InitItem(TJACKPOT_TYPE type, int64_t) {
  static constexpr std::array<int64_t, 7> kPrizeUnits{3, 5, 10, 20, 30, 40, 50};
  Type = type;
  // The grand jackpot gets face 0 and the two types just below it 1 and 2; all lower ones share
  // face 3.
  ImageSetter->Set(
      std::min(3, static_cast<int>(TJACKPOT_TYPE_GrandJackPot) - static_cast<int>(type)));
  // Type 1 in a channel whose prize unit is 100 pays 3 * 100 = 300. An unknown channel makes 0,
  // which leaves the text empty.
  int64_t chips = ItemAt(kPrizeUnits, static_cast<int>(type) - 1) * UnitsOfChannel().prize;
  TxtRatio->text = chips > 0 ? WithCommas(chips) : "";
}

// --- the panel ----------------------------------------------------------------------------------

void TaisaiSideBetManager::Init(int64_t sideBetValue) {
  TaisaiBettingManager& board = Board();
  // Routines end before Clear resets what they work on, so none can go on with chips that are back
  // in the pool.
  StopAllRoutines();
  Clear();
  SideBetValue = sideBetValue;
  int64_t needed = board.ChannelConfig.sidebetChips;
  TxtBetChip->text = needed >= 100'000 ? MoneyText(needed) : WithCommas(needed);
  TxtTip->text = LocalizeWapper::Format("TEXT_TAISBMGR_TIP", TxtBetChip->text);
  JackPotTypeList.clear();
  // One of each type, in order; RandomSortJackPot shuffles this list for each spin.
  for (int type = 1; type <= static_cast<int>(TJACKPOT_TYPE_GrandJackPot); ++type)
    JackPotTypeList.push_back(static_cast<TJACKPOT_TYPE>(type));
  SetPrizeChipText();

  // Init does not empty the gauge; it only brings the particles level with it.
  ImgGaugeParticle->fillAmount = ImgGauge->fillAmount;
  JackPotPointEffect->SetPosition(AniGauge->object->Position());
  JackPotPointEffect->SetActive(false);
  game_RoomNumber->SetRoomNumber(std::to_string(TableRoot().Data.TSRoomNo));

  // LayStack and MovePrizeChips use the local positions of these two as places within ChipPool.
  // Hence both go under the board, and the pool is put where the board's own pool is.
  BetTrans->SetParent(board.object, true);
  ResulChipTran->SetParent(board.object, true);
  ResulChipTran->SetLocalPosition(board.ChipResult->ResultPopup->LocalPosition());
  ChipPool->object->SetPosition(board.ChipPool->object->Position());
}

void TaisaiSideBetManager::Clear() {
  // Stopping the routine does not end the looping sound, which needs its own call.
  roulette_.Stop();
  StopSpinSound();
  IsPlayPrize = false;
  PrizeType = TJACKPOT_TYPE_NONE;
  RouletteRoot->SetActive(false);
  AniSideBetResult->object->Parent()->SetActive(false);
  // The lists give up their chips before the pool is cleared, so they keep no reference to a chip
  // that the pool may hand out again.
  ReturnToPool(BetChipList);
  ReturnToPool(PrizeChipList);
  ChipPool->ClearAllPooledObjects(false);
  PlaySideBetAni("TS_SideBet_Jackpot_NoBet");
}

void TaisaiSideBetManager::SetPrizeChipText() {
  const Held<JackPotInfo>& pots = TableRoot().Data.TSJackPotInfo;
  if (!pots) return;
  // Zero is written out, as the pattern of WithCommas has no compulsory digit.
  auto shown = [](int64_t amount) { return amount > 0 ? WithCommas(amount) : "0"; };
  TxtGrandChip->text = shown(pots->grandjackpot);
  TxtMajorChip->text = shown(pots->major);
  TxtMinorChip->text = shown(pots->minor);
}

void TaisaiSideBetManager::PlaySideBetAni(std::string_view state) { AniSideBet->Play(state); }

void TaisaiSideBetManager::OnClickToolTip() { JackPotToolTip->SetActive(!IsShown(JackPotToolTip)); }

void TaisaiSideBetManager::SetJackPotGuage(int64_t totalStake) {
  // Two routines would fight over the fill. The new one starts from wherever the old one left it.
  CorSetGauge.Stop();
  CorSetGauge = StartRoutine(CorGauge(totalStake));
}

// In a channel without a side bet the gauge stays empty.
Routine TaisaiSideBetManager::CorGauge(int64_t totalStake) {
  int64_t needed = Board().ChannelConfig.sidebetChips;
  float start = ImgGauge->fillAmount;
  // With 1'000 needed, a stake of 250 fills a quarter, and 1'500 is cut to 1'000 and fills it all.
  float target = needed > 0 ? static_cast<float>(std::clamp<int64_t>(totalStake, 0, needed)) /
                                  static_cast<float>(needed)
                            : 0;
  // Further stakes on a full gauge end here, so the full animation and its sound are not repeated.
  if (target == start) co_return;
  if (target < 1) AniGauge->Play("TS_SideBet_Jackpot_DrumGauge_00");
  // The share of the way is 0.2 at 0.4 seconds left, 0.6 at 0.2 and 1 at 0. The loop ends only
  // after a pass with a negative rest, which sets the target exactly.
  for (float left = 0.4f; left >= 0; co_await EndOfFrame()) {
    left -= Clock::SmoothDelta();
    float fill = left < 0 ? target : Lerp(start, target, 1 - 2 * left);
    ImgGauge->fillAmount = ImgGaugeParticle->fillAmount = fill;
    ImgGaugeLine->object->SetLocalPosition({0, Lerp(-55.f, 55.f, fill)});
  }
  if (target < 1) co_return;
  AniGauge->Play("TS_SideBet_Jackpot_DrumGauge_10_Full");
  Managers::Sound().PlaySFXFromBundle(kSoundBundle, "TS_Bet_FX");
}

Routine TaisaiSideBetManager::CorMoveEffect(Vec3 localPosition) {
  JackPotPointEffect->SetPosition(AniGauge->object->Position());
  JackPotPointEffect->SetActive(true);
  Tween::LocalMove(JackPotPointEffect, localPosition, 0.7);
  // The flight takes 0.7 seconds; the effect then stays at its goal for another 1.1.
  co_await Seconds(1.8);
  JackPotPointEffect->SetActive(false);
}

// --- the roulette -------------------------------------------------------------------------------

void TaisaiSideBetManager::PlayPrize() {
  // IsPlayPrize stays set after the roulette has stopped, until Clear, so a repeated notice does
  // not spin it again.
  if (PrizeType != TJACKPOT_TYPE_NONE && !IsPlayPrize) roulette_ = StartRoutine(CorRoulette());
}

void TaisaiSideBetManager::RandomSortJackPot() {
  int count = static_cast<int>(JackPotTypeList.size());
  // Each place swaps with itself or a later one, which relies on RandomInt leaving out its upper
  // bound.
  for (int i = 0; i + 1 < count; ++i)
    std::iter_swap(JackPotTypeList.begin() + i, JackPotTypeList.begin() + RandomInt(i, count));
  // All three columns get the same order. Each must have at least as many items as there are
  // types, or at() throws.
  for (const Items* items : {&JackPotArr1, &JackPotArr2, &JackPotArr3})
    for (size_t i = 0; i < JackPotTypeList.size(); ++i)
      items->at(i)->InitItem(JackPotTypeList[i], SideBetValue);
}

Routine TaisaiSideBetManager::CorRoulette() {
  PlaySideBetAni("TS_SideBet_Jackpot_Roulette");
  IsPlayPrize = true;
  IsStop = false;
  // The target of an earlier spin would end this one as soon as it passed the bottom.
  TartgetItem = nullptr;
  RouletteRoot->SetActive(true);
  Tween::KillOf(JackPotRoot);
  // The last glide left the root far below.
  JackPotRoot->SetLocalPosition({});
  RandomSortJackPot();
  spinSound_ = Managers::Sound().PlaySFX(SND::SND_TS_LUCKYPOT_SPIN, 1, 1, 0, true);
  // The first item is the highest: 486, then 432, 378 and so on. Spin depends on this order.
  for (Vec3 place{4, 486}; const Ref<TaisaiJackpotItem>& item : JackPotArr1) {
    item->object->SetLocalPosition(place);
    place -= kOneTileUp;
  }

  for (; !IsStop; co_await EndOfFrame()) Spin();

  StopSpinSound();
  PlaySound(SND::SND_TS_LUCKYPOT_SPIN_STOP);
  // Moving the root down by the item's height brings the prize to height 0: an item at 1'000 takes
  // the root to -1'000.
  for (const Ref<TaisaiJackpotItem>& item : JackPotArr3)
    if (item->Type == PrizeType)
      Tween::LocalMoveY(JackPotRoot, -HeightOf(item), 2.5).SetEase(Ease::OutQuad);
}

// An item that leaves at the bottom comes back at the top.
void TaisaiSideBetManager::Spin() {
  for (size_t i = 0; i < JackPotArr1.size(); ++i) {
    const Ref<TaisaiJackpotItem>& item = JackPotArr1[i];
    if (HeightOf(item) >= kRouletteBottom) continue;
    if (item == TartgetItem) return LineUpForStop();
    // The list runs from top to bottom and wraps round. When the last item drops out, the next is
    // the first, which is then the highest; after that the last is the highest, and the one before
    // it goes on top of it.
    const Ref<TaisaiJackpotItem>& next = JackPotArr1[(i + 1) % JackPotArr1.size()];
    item->object->SetLocalPosition(next->object->LocalPosition() + kOneTileUp);
  }
  // All move by the same distance, which keeps them 54 apart.
  for (const Ref<TaisaiJackpotItem>& item : JackPotArr1)
    item->object->SetLocalPosition(item->object->LocalPosition() - Vec3(0, Speed * Clock::Delta()));
}

// Two more rounds of prizes above the spinning ones, to glide through.
void TaisaiSideBetManager::LineUpForStop() {
  IsStop = true;
  PileUp(JackPotArr2, JackPotArr1);
  PileUp(JackPotArr3, JackPotArr2);
  // The lowest item has already passed the bottom edge, so it can be spared to fill the gap above
  // the prize when that is the top item of JackPotArr3.
  PileUp({std::ranges::min(JackPotArr1, {}, HeightOf)}, JackPotArr3);
}

void TaisaiSideBetManager::StopSpinSound() {
  // The handle is emptied before the stop, so Clear may call this again after the roulette has
  // done so.
  if (Ref<AudioSource> source = std::exchange(spinSound_, nullptr)) source->Stop();
}

// --- the prize ----------------------------------------------------------------------------------

Ref<Animator> TaisaiSideBetManager::ShowResultAni(int64_t chips) {
  auto show = [&](std::string_view state, Text& amount, SND sound) {
    AniSideBetResult->Play(state, 0, 0);
    amount.text = WithCommas(chips);
    PlaySound(sound);
  };
  // An animator does not play in an inactive object, so the layer is shown first.
  AniSideBetResult->object->Parent()->SetActive(true);
  if (PrizeType == TJACKPOT_TYPE_GrandJackPot)
    show("TS_Sidebet_Result_Grand", *TxtGrandPrizeChip, SND::SND_TS_LUCKYPOT_WIN_GRAND);
  else if (PrizeType == TJACKPOT_TYPE_Major)
    show("TS_Sidebet_Result_Major", *TxtMajorPrizeChip, SND::SND_TS_LUCKYPOT_WIN_MAJOR);
  else if (PrizeType == TJACKPOT_TYPE_Minor)
    show("TS_Sidebet_Result_Minor", *TxtMinorPrizeChip, SND::SND_TS_LUCKYPOT_WIN_MINOR);
  return AniSideBetResult;
}

// The denomination that fills the stack gets a whole stack of its own, and is the last.
ChipCounts TaisaiSideBetManager::CreateChipCount(int64_t chips) {
  ChipCounts counts{};
  // Starts at the largest of five denominations, each ten times the one before. An unknown channel
  // has unit 0 and gets no chips.
  int64_t unit = UnitsOfChannel().smallestChip * 10'000, total = 0;
  for (size_t i = counts.size(); i-- > 0 && chips > 0 && unit > 0 && total < kStackPlaces;
       unit /= 10) {
    total += chips / unit;
    // With a smallest chip of 10, 2'570'000 makes 25 chips of 100'000; the 7 of 10'000 would bring
    // the total to 32, so 30 are given and the loop ends. LayStack then places 25 and 5, and the
    // other 25 stay at the foot. A quotient is narrowed to int only when it is below 30.
    counts[i] = total >= kStackPlaces ? kStackPlaces : static_cast<int>(chips / unit);
    chips %= unit;
  }
  return counts;
}

void TaisaiSideBetManager::LayStack(ChipList& list, int64_t chips, Vec3 foot) {
  ChipCounts counts = CreateChipCount(chips);
  int place = 0;
  // Goes from the largest denomination down, so that the smallest lie on top. The counts and
  // betChipInfos share one index.
  for (int unit = static_cast<int>(counts.size()); unit-- > 0;)
    for (int count = ItemAt(counts, unit); count > 0; --count) {
      Ref<TaisaiChip> chip = ChipPool->AllocPooledObject()->GetComponent<TaisaiChip>();
      chip->SetChip(ItemAt(Board().ChannelConfig.betChip.betChipInfos, unit));
      chip->object->SetLocalScale({1, 1, 1});
      chip->object->SetLocalPosition(foot);  // where it stays if the stack is full
      chip->PutInStack(foot, place++);
      list.push_back(chip);
    }
  // Stacking has reordered the pool, which looks for its free objects in front.
  for (const Ref<SceneObject>& pooled : ChildrenOf(ChipPool->object))
    if (!pooled->IsActiveSelf()) pooled->SetAsFirstSibling();
}

void TaisaiSideBetManager::ReturnToPool(ChipList& list) {
  // The list is emptied before the loop, so a second call returns nothing twice.
  for (const Ref<TaisaiChip>& chip : std::exchange(list, {}))
    ChipPool->DeallocPooledObject(chip->object);
}

void TaisaiSideBetManager::AddBettingChip(int64_t chips) {
  LayStack(BetChipList, chips, BetTrans->LocalPosition());
  PlaySideBetAni("TS_SideBet_BetArea_Betting");
}

void TaisaiSideBetManager::MovePrizeChips(const SceneObject& goal) {
  // The three columns become a single one on the way: the tenth chip ends 36 above the goal.
  for (Vec3 place = goal.LocalPosition(); const Ref<TaisaiChip>& chip : PrizeChipList) {
    Tween::LocalMove(chip->object, place, 0.4);
    place.y += 4;
  }
  PlaySound(SND::SND_TS_CHIP_MOVE);
}

// The prize drops in at the top, flies to the stake and then on to the result. Each wait is longer
// than the 0.4 seconds of a flight, so no move is cut short by the next or by the return to the
// pool.
Routine TaisaiSideBetManager::CorMoveResultChip(int64_t chips) {
  LayStack(PrizeChipList, chips, {0, 400});
  co_await Seconds(0.5);
  MovePrizeChips(*BetTrans);
  co_await Seconds(1);
  ReturnToPool(BetChipList);
  MovePrizeChips(*ResulChipTran);
  co_await Seconds(0.5);

  TaisaiBettingManager& board = Board();
  board.SetMyTotalBettingChip(board.TotalMyBetChip + chips);
  // The colour changes only once the board's total is no less than the player's stake; below that
  // it stays as it was.
  if (auto me = TableRoot().GetMyPlayer(); me && board.TotalMyBetChip >= me->TotalBetChip)
    board.TxtMyTotalBetChip->color = GainColor();
  ReturnToPool(PrizeChipList);
}

void TaisaiSideBetManager::Describe(Description& out) {
  out.HideChildren();
  out.Line(Format("Room {0}", game_RoomNumber->Text_Number->text));
  out.Line(Format("Lucky pot: Grand {0}, Major {1}, Minor {2}", TxtGrandChip->text,
                  TxtMajorChip->text, TxtMinorChip->text));
  // The share is cut to whole percent, so 100 is read out only when the gauge is full.
  out.Add(
      Format("staked {0}% of {1}", static_cast<int>(ImgGauge->fillAmount * 100), TxtBetChip->text));
  for (const Ref<Button>& button : object->GetComponentsInChildren<Button>())
    out.Label(button, "About the lucky pot");
  if (IsShown(JackPotToolTip)) out.Line(TxtTip->text);
  if (IsPlayPrize && !IsStop) out.Line("The lucky roulette spins");
  // JackPotArr3 is where the glide ends, so its item has the amount to read. An ordinary prize has
  // no name, and the line then gives the amount alone.
  for (const Ref<TaisaiJackpotItem>& item : JackPotArr3)
    if (IsPlayPrize && IsStop && item->Type == PrizeType)
      out.Line(Say("The lucky roulette stops at {0}{1}", Say(std::string(JackPotName(PrizeType))),
                   item->TxtRatio->text));
  if (!AniSideBetResult->IsActive()) return;
  // Must pick the same text that ShowResultAni filled for this prize type.
  const Ref<Text>& won = PrizeType == TJACKPOT_TYPE_Minor   ? TxtMinorPrizeChip
                         : PrizeType == TJACKPOT_TYPE_Major ? TxtMajorPrizeChip
                                                            : TxtGrandPrizeChip;
  out.Line(Say("{0} jackpot: {1}", Say(std::string(JackPotName(PrizeType))), won->text));
}

}  // namespace client::taisai
