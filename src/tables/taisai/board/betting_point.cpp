/*
 * Runs a single betting spot, from the tap that asks for a bet to the chips that fly to the
 * winners. A tap sends only a request, and the stakes change in AddBettingChip, RemoveBettingChip
 * and the resets. These keep the amounts per player, in total and for the player himself, and the
 * chip lists are drawn from those amounts. CreateChipRoot has to come before any chip is drawn,
 * because chips hang under its roots. For the result the board first calls PrizeBettingPoint or
 * FailBettingPoint, then may call ShowResultChip and wait for IsResultShowEnd. Chips and icons are
 * borrowed from the board's pools, and Clear gives them back between rounds.
 */
#include "tables/taisai/board/betting_point.h"

#include "app/screen.h"
#include "app/ui/object_pool.h"
#include "tables/taisai/board/betting_manager.h"
#include "tables/taisai/board/side_bet_manager.h"
#include "tables/taisai/seats/taisai_player.h"
#include "tables/taisai/taisai_scene_root.h"

namespace client::taisai {

FIELDS(TaisaiBettingPoint, BetType, ImgNumber, TxtSumRatio, ImgDice1, ImgDice2, ImgDice3, TxtArr,
       AniRoot, BetRect, TotalBetRect, DoubleUpIconRect, LuckyPotRect, AniCheck, WinEffect, DimObj)
METHODS(TaisaiBettingPoint, OnClickBettingPoint)
FIELDS(TaisaiBettingRow, BettingObject)
FIELDS(TaisaiBettingRow1)
FIELDS(TaisaiBettingRow2)
FIELDS(TaisaiBettingRow3)
FIELDS(TaisaiBettingRow4)

namespace {

// The numbers complete the name of a spot's double-bonus animation.
enum class SpotGroup { None, EvenMoney, Double, Triple, AnyTriple, Sum, Pair, Single };

// What a spot shows.
struct SpotPictures {
  SpotGroup group = SpotGroup::None;
  std::array<int, 3> faces{};  // 0: no die
  int number = 0;
};

// Tests the groups from the highest enum values down, so the first one that does not lie below its
// start is the right one. This relies on the enum order: Small and Big, doubles, triples, any
// triple, sums, pairs, singles, without gaps inside a group. Sum 9 lies below the singles and
// pairs, is 5 past Sum4, and so gets the number 4 + 5 = 9.
SpotPictures PicturesOf(TBET_TYPE type) {
  constexpr int kAnyTripleFace = 7;
  constexpr int kPairs[] = {12, 13, 14, 15, 16, 23, 24, 25, 26, 34, 35, 36, 45, 46, 56};
  auto from = [type](TBET_TYPE first) { return static_cast<int>(type) - static_cast<int>(first); };
  if (type < TBET_TYPE_Small || type > TBET_TYPE_Six) return {};
  if (int n = from(TBET_TYPE_One) + 1; n >= 1) return {SpotGroup::Single, {n}, n};
  // The two digits are the two faces: index 5 holds 23, which gives 2 and 3.
  if (int i = from(TBET_TYPE_TwoKind12); i >= 0)
    return {SpotGroup::Pair, {kPairs[i] / 10, kPairs[i] % 10}};
  if (int i = from(TBET_TYPE_Sum4); i >= 0) return {SpotGroup::Sum, {}, 4 + i};
  if (type == TBET_TYPE_TripleAny) return {SpotGroup::AnyTriple, {kAnyTripleFace}};
  if (int n = from(TBET_TYPE_Triple1) + 1; n >= 1) return {SpotGroup::Triple, {n, n, n}};
  if (int n = from(TBET_TYPE_Double1) + 1; n >= 1) return {SpotGroup::Double, {n, n}};
  return {SpotGroup::EvenMoney};
}

std::string_view RatioOf(const SpotPictures& spot) {
  constexpr std::string_view kFromFour[] = {"1:60", "1:20", "1:18", "1:12", "1:8", "1:6", "1:6"};
  switch (spot.group) {
    case SpotGroup::EvenMoney: return "1:1";
    case SpotGroup::Double: return "1:10";
    case SpotGroup::Triple: return "1:150";
    case SpotGroup::AnyTriple: return "1:24";
    // Sums pay alike on both sides of 10.5, so the upper half is folded onto the lower: 17 becomes
    // 4 and takes entry 0, 12 becomes 9 and takes entry 5.
    case SpotGroup::Sum: return kFromFour[std::min(spot.number, 21 - spot.number) - 4];
    case SpotGroup::Pair: return "1:5";
    case SpotGroup::Single: return "1:1 a die";
    default: return {};
  }
}

bool IsMe(std::string_view pid) {
  Ref<TaisaiPlayer> me = TableRoot().GetMyPlayer();
  return me && me->PlayerInfo->playerId == pid;
}

// The list is emptied before the first chip goes back, so it cannot hold a chip that the pool may
// already have lent out again.
void ReturnChips(ChipList& chips) {
  for (const Ref<TaisaiChip>& chip : std::exchange(chips, {})) Board().DeallocChip(chip);
}

}  // namespace

// --- set-up and input ---------------------------------------------------------------------------

void TaisaiBettingPoint::CreateChipRoot(Ref<SceneObject> betTypeChipRoot) {
  if (ChipRoot) return;  // a re-entry sets the board up again
  for (Ref<SceneObject>* group : {&ChipRoot, &OtherChipRoot, &MyChipRoot})
    *group = SceneObject::Create(EnumName(BetType), betTypeChipRoot);
  // Puts the scattered chips before the stack in sibling order.
  OtherChipRoot->SetAsFirstSibling();
}

// Routines stop first, since a running pay-out would go on using the lists emptied below. The
// flying shares are kept in a member so that they can be returned here even when their routine was
// cut off.
void TaisaiBettingPoint::Clear() {
  // A lost connection may cut the result short.
  StopAllRoutines();
  ReturnPayouts();
  // The result may have left the visible part under the dark cover.
  RecoveryTransform();

  RemoveIcons();
  ReturnChips(SortChipList);
  ReturnChips(OtherChipList);
  PlayerBetInfoDic.clear();
  MyBettingChip = TotalChip = 0;
  IsDoublePrize = IsLuckyPrize = false;
  InitBetPoint();
  SetShown(TotalBetText, false);
  // Undoes the place that PrizeBettingPoint gives the effect for a win.
  WinEffect->SetSiblingIndex(9);
}

// Books nothing itself. A covered spot, a wrong game state, an expired clock or a missing seat
// ends the tap silently, while reaching the bet limit shows a message.
void TaisaiBettingPoint::OnClickBettingPoint() {
  TaisaiSceneRoot& root = TableRoot();
  TaisaiBettingManager& board = Board();
  if (IsShown(DimObj) || root.CurGameState != TTAISAI_GAME_STATE_BETTING ||
      !board.IsBettingTime() || !root.Data.HasSeat())
    return;
  if (board.IsMaxBetChip()) return root.SetToast(LocalizeWapper::GetString("TEXT_TAISAI_0031"));
  PlaySound(SND::SND_TS_CHIP_BET);
  // Closes the opposite spot before the answer arrives, so that a quick second tap cannot bet on
  // both Small and Big.
  DimOpposite(true);
  TaisaiUserBetting_Req request;
  request.betType = BetType;
  request.betValue = board.CurSelectChip->ChipValue;
  request.isMaxBet = board.CurSelectChip->IsMaxChip;
  SendToGame(request);
}

// Covers the other spot of the pair, not this one. For spots other than Small and Big it does
// nothing, so callers need not check.
void TaisaiBettingPoint::DimOpposite(bool isDimmed) {
  if (BetType != TBET_TYPE_Small && BetType != TBET_TYPE_Big) return;
  TBET_TYPE opposite = BetType == TBET_TYPE_Small ? TBET_TYPE_Big : TBET_TYPE_Small;
  SetShown(Board().GetBettingPoint(opposite)->DimObj, isDimmed);
}

// --- looks --------------------------------------------------------------------------------------

void TaisaiBettingPoint::SetLook(Color numberColor, Color textColor,
                                 const std::vector<Ref<Sprite>>& faces) {
  if (ImgNumber) ImgNumber->color = numberColor;
  if (TxtSumRatio) TxtSumRatio->color = numberColor;
  for (const Ref<Text>& text : TxtArr) text->color = textColor;
  const Ref<Image> dice[] = {ImgDice1, ImgDice2, ImgDice3};
  SpotPictures pictures = PicturesOf(BetType);
  // Stops at the first empty place and leaves the remaining dice alone: Double 3 has the faces 3,
  // 3, 0 and sets two dice to sprite 2.
  for (size_t i = 0; i < 3 && pictures.faces[i] != 0; ++i)
    dice[i]->sprite = ItemAt(faces, pictures.faces[i] - 1);
}

// Restores the resting look but leaves amounts, chips, icons and prize flags as they are. BetType
// must be set before, because the pictures follow from it.
void TaisaiBettingPoint::InitBetPoint() {
  SetShown(AniCheck, false);
  // The board waits for this flag during the result, so one left over from the last round would
  // end the wait too early.
  IsResultShowEnd = false;
  Color rest = Utils::Color::StrToColor("#E5C795");
  SetLook(rest, rest, Board().DiceSpriteArr);
  SpotPictures pictures = PicturesOf(BetType);
  if (pictures.group == SpotGroup::EvenMoney) SetShown(DimObj, false);
  // The sprites begin with the number 1, so Sum 9 takes entry 8.
  if (pictures.number != 0)
    ImgNumber->sprite = ItemAt(Board().NumSpriteWhiteArr, pictures.number - 1);
  if (pictures.group == SpotGroup::Sum) TxtSumRatio->text = RatioOf(pictures);
}

void TaisaiBettingPoint::MyBettingPoint() {
  SetLook(Utils::Color::StrToColor("#FFFFBB"), kWhite, Board().DiceSpriteBetArr);
}

void TaisaiBettingPoint::MyPrizeBetPoint() { SetLook(kWhite, kWhite, Board().DiceSpriteWhiteArr); }

void TaisaiBettingPoint::PlayBetAnimation(std::string aniName) {
  // This name is only a prefix, completed by the group's enum value: a sum plays
  // "Tai_Betting_Panel_X2_5". Reordering SpotGroup would therefore pick other animations.
  if (aniName == "Tai_Betting_Panel_X2_")
    aniName += std::to_string(static_cast<int>(PicturesOf(BetType).group));
  AniRoot->Play(aniName, 0, 0);
}

// The mark appears only with an own stake or an own win, but the flag is set in every case, as
// PrizeBettingPoint needs it later to switch from the chance to the win.
void TaisaiBettingPoint::DoubleChance(bool isMyPrize) {
  SetShown(AniCheck, isMyPrize || MyBettingChip > 0);
  if (isMyPrize)
    AniCheck->Play("Tai_Betting_Panel_Check_Bonus_Get");
  else if (MyBettingChip > 0)
    AniCheck->Play("Tai_Betting_Panel_Check_Bonus_Chance");
  IsDoublePrize = true;
}

// Unlike the double bonus, this mark is shown without an own stake too. The jackpot effect moves
// here when the spot is announced, not again when it wins.
void TaisaiBettingPoint::LuckyChance(bool isMyPrize) {
  SetShown(AniCheck, true);
  AniCheck->Play(isMyPrize ? "Tai_Betting_Panel_Check_Lucky_Get"
                           : "Tai_Betting_Panel_Check_Lucky_Chance");
  if (!isMyPrize)
    SideBet().MoveJackPotEffect(object->LocalPosition() + DoubleUpIconRect->LocalPosition());
  IsLuckyPrize = true;
}

// A second mark adds a second icon. The list keeps both for their return, while AniDoubleLucky
// points to the latest. The icon is not made a child of the spot, so it copies position and scale
// from the marker.
void TaisaiBettingPoint::AddIcon(std::string_view state) {
  Ref<SceneObject> icon = icons_.emplace_back(Board().DoubleLuckyIconPool->AllocPooledObject());
  AniDoubleLucky = PartOf<Animator>(icon);
  SetShown(AniDoubleLucky, true);
  AniDoubleLucky->Play(state);
  icon->SetPosition(DoubleUpIconRect->Position());
  icon->SetLocalScale(DoubleUpIconRect->LocalScale());
}

void TaisaiBettingPoint::RemoveIcons() {
  for (const Ref<SceneObject>& icon : std::exchange(icons_, {}))
    Board().DoubleLuckyIconPool->DeallocPooledObject(icon);
  AniDoubleLucky = nullptr;
}

// --- chips --------------------------------------------------------------------------------------

// What would make the stack too high is left out, with all smaller denominations.
ChipCounts TaisaiBettingPoint::CreateChipCount(int64_t chip) {
  const ChipUnits& units = Board().ChipUnitArr;
  ChipCounts counts{};
  int64_t total = 0;
  // Fills from the largest unit down, which needs ChipUnitArr in ascending order. With units 10,
  // 50 and 100, an amount of 285 gives two, one and three chips, and the last 5 are not drawn.
  for (size_t i = units.size(); i-- > 0 && chip > 0;) {
    // A unit of zero marks an empty place and would otherwise be a division by zero.
    if (units[i] == 0) continue;
    int64_t count = chip / units[i];
    chip %= units[i];
    // Tested before the count is stored, so a stack holds at most kStackPlaces - 1 chips and the
    // count fits an int.
    if ((total += count) >= kStackPlaces) break;
    counts[i] = static_cast<int>(count);
  }
  return counts;
}

// From the bottom of the stack up.
std::vector<int64_t> TaisaiBettingPoint::ChipValuesOf(int64_t amount) {
  ChipCounts counts = CreateChipCount(amount);
  std::vector<int64_t> values;
  for (size_t i = counts.size(); i-- > 0;)
    values.insert(values.end(), static_cast<size_t>(counts[i]), Board().ChipUnitArr[i]);
  return values;
}

Ref<TaisaiChip> TaisaiBettingPoint::NewChip(Ref<SceneObject> parent, int64_t unit, bool isAddAni) {
  Ref<TaisaiChip> chip = Board().AllocChip();
  chip->object->SetParent(parent);
  // A chip from the pool may still have its animator switched off by a rebet.
  chip->AniRoot->SetEnabled(true);
  chip->SetChip(unit, isAddAni);
  return chip;
}

// Books the amount first and draws afterwards. With isSort the whole stack is rebuilt from the
// booked sum and startPosition is unused; otherwise just the new chips are scattered.
void TaisaiBettingPoint::AddBettingChip(const std::string& pid, int64_t chipValue,
                                        Vec3 startPosition, bool isSort, bool isShowText,
                                        bool isRebet) {
  bool isMine = IsMe(pid);
  if (isMine) {
    // Has to be tested before the amount is added, so the look changes with the first stake only.
    if (MyBettingChip == 0) MyBettingPoint();
    MyBettingChip += chipValue;
    DimOpposite(true);
  } else if (Board().IsShowOnlyMyChip && TableRoot().GetMyPlayer()) {
    // While others are hidden, a seated player's board neither draws nor counts their bets.
    // RemoveBettingChip therefore cannot assume that a bet was booked.
    return;
  }
  PlayerBetInfoDic[pid] += chipValue;
  TotalChip += chipValue;

  if (isSort) {
    // After the betting time, as after a re-entry then, the stack holds everybody's chips.
    bool isOnlyMine = TableRoot().CurGameState <= TTAISAI_GAME_STATE_BETTING;
    // With 300 of the player's own and 700 from others, the stack shows 300 while betting is open
    // and 1000 afterwards.
    CheckChangeChip(SortChipList, isOnlyMine ? MyBettingChip : TotalChip, true);
    for (const Ref<TaisaiChip>& chip : SortChipList) chip->AniRoot->SetEnabled(!isRebet);
    PlayBetAnimation(isRebet ? "Tai_Betting_Panel_Betting_ReBet" : "Tai_Betting_Panel_Betting");
  } else {
    for (int64_t unit : ChipValuesOf(chipValue)) ScatterChip(unit, startPosition);
  }
  if (isShowText) TotalBetText->SetText(MyBettingChip, !isRebet);
}

void TaisaiBettingPoint::ScatterChip(int64_t unit, Vec3 startPosition) {
  Ref<TaisaiChip> chip = OtherChipList.emplace_back(NewChip(OtherChipRoot, unit, false));
  chip->object->SetPosition(startPosition);
  // Half the size to either side of the centre: a width of 60 gives offsets from -30 to 30.
  Vec2 half = BetRect->Size() * 0.5f;
  Vec3 offset{RandomFloat(-half.x, half.x), RandomFloat(-half.y, half.y)};
  Tween::LocalMove(chip->object, object->LocalPosition() + offset, 0.4);
}

// Makes the list match the amount. If the denominations already agree in order, the chips stay
// untouched; otherwise all are returned and dealt anew. An amount of zero empties the list.
void TaisaiBettingPoint::CheckChangeChip(ChipList& chipList, int64_t totalChip, bool isAddAni) {
  std::vector<int64_t> values = ChipValuesOf(totalChip);
  if (std::ranges::equal(chipList, values, {}, [](const auto& chip) { return chip->ChipValue; }))
    return;
  ReturnChips(chipList);
  for (int64_t unit : values) {
    Ref<TaisaiChip> chip = NewChip(MyChipRoot, unit, isAddAni);
    chip->PutInStack(object->LocalPosition(), static_cast<int>(chipList.size()));
    chipList.push_back(chip);
  }
}

// Puts the scattered chips on top of the own stack when the bets are merged. The amounts do not
// change.
void TaisaiBettingPoint::SortChip() {
  std::ranges::copy(std::exchange(OtherChipList, {}), std::back_inserter(SortChipList));
  for (int place = 0; const Ref<TaisaiChip>& chip : SortChipList) {
    chip->object->SetParent(MyChipRoot);
    chip->object->SetAsLastSibling();
    chip->PutInStack(object->LocalPosition(), place);
    // Chips above the visible height are hidden but stay in the list, so they still get back to
    // the pool.
    if (place >= kStackPlaces) chip->object->SetActive(false);
    chip->object->name = std::to_string(place++);
  }
}

// Scattered chips do not know their owner, so any that fit the amount are taken. From 100, 500 and
// 50, an amount of 150 takes the 100 and the 50; a rest that fits no chip is dropped.
void TaisaiBettingPoint::TakeOtherChips(int64_t amount) {
  ChipList kept;
  for (const Ref<TaisaiChip>& chip : OtherChipList)
    if (chip->ChipValue <= amount) {
      amount -= chip->ChipValue;
      Board().DeallocChip(chip);
    } else {
      kept.push_back(chip);
    }
  OtherChipList = std::move(kept);
}

void TaisaiBettingPoint::RemoveBettingChip(const std::string& pid, int64_t removeChip,
                                           int64_t resultChips, bool isMyChip) {
  // Bets that were hidden, or placed before the player came, were never counted.
  int64_t& staked = PlayerBetInfoDic[pid];
  // Takes off no more than was booked: removing 500 where 300 were counted lowers the total by
  // 300, so other players' stakes stay in it.
  int64_t counted = std::min(removeChip, staked);
  staked -= counted;
  TotalChip -= counted;
  if (isMyChip) {
    MyBettingChip -= removeChip;
    CheckChangeChip(SortChipList, MyBettingChip, false);
    // With the last own chip gone, InitBetPoint restores this spot and DimOpposite reopens the
    // other one of the pair.
    if (MyBettingChip < 1) {
      InitBetPoint();
      DimOpposite(false);
    }
    if (SortChipList.empty()) PlayBetAnimation("Tai_Betting_Panel_Idle");
  } else {
    TakeOtherChips(counted);
  }
  if (IsMe(pid)) TotalBetText->SetText(resultChips, false);
}

// Removes a player's whole stake. His entry stays with zero, and a player without an entry changes
// nothing.
void TaisaiBettingPoint::ResetOtherPlayer(const std::string& pid) {
  auto staked = PlayerBetInfoDic.find(pid);
  if (staked == PlayerBetInfoDic.end()) return;
  TotalChip -= staked->second;
  TakeOtherChips(std::exchange(staked->second, 0));
}

// Lifts only this spot's own cover, through InitBetPoint. The opposite one reopens when it is
// reset itself.
void TaisaiBettingPoint::ResetMyBetting() {
  if (Ref<TaisaiPlayer> me = TableRoot().GetMyPlayer())
    PlayerBetInfoDic.erase(me->PlayerInfo->playerId);
  TotalChip -= std::exchange(MyBettingChip, 0);
  InitBetPoint();
  SetShown(TotalBetText, false);
  PlayBetAnimation("Tai_Betting_Panel_Idle");
  ReturnChips(SortChipList);
}

// --- the result ---------------------------------------------------------------------------------

void TaisaiBettingPoint::PrizeBettingPoint(bool isMyPrize) {
  // The spot won, but not for this player, so his bet colours and check mark go.
  if (!isMyPrize) {
    InitBetPoint();
    return PlayBetAnimation("Tai_Betting_Panel_Check");
  }
  WinEffect->SetSiblingIndex(3);
  PlayBetAnimation("Tai_Betting_Panel_Check_Win");
  MyPrizeBetPoint();
  if (IsDoublePrize) DoubleChance(true);
  // Both marks share one animator, so on a spot that is doubled and lucky this later call decides
  // what is seen.
  if (IsLuckyPrize) LuckyChance(true);
}

void TaisaiBettingPoint::FailBettingPoint() {
  InitBetPoint();
  // When a jackpot was hit, the lucky spot keeps its icons although it lost.
  if (IsLuckyPrize && SideBet().PrizeType > TJACKPOT_TYPE_NONE)
    return PlayBetAnimation("Tai_Betting_Panel_Check");
  PlayBetAnimation(MyBettingChip > 0 ? "Tai_Betting_Panel_Lost" : "Tai_Betting_Panel_Idle");
  // Only hidden here; Clear returns them to the pool.
  for (const Ref<SceneObject>& icon : icons_) icon->SetActive(false);
}

// Moves the visible part and not the spot itself, whose position the chips still use as their
// goal.
void TaisaiBettingPoint::SetTransform(Ref<SceneObject> parent) {
  AniRoot->object->SetParent(parent, true);
}

void TaisaiBettingPoint::RecoveryTransform() {
  if (object != AniRoot->object->Parent()) AniRoot->object->SetParent(object, true);
}

// Runs as the spot's own routine, so all spots play at the same time and Clear can stop them.
void TaisaiBettingPoint::ShowResultChip(std::optional<BetPointResult> result) {
  StartRoutine(CorMoveResultChip(std::move(result)));
}

Routine TaisaiBettingPoint::CorMoveResultChip(std::optional<BetPointResult> result) {
  // An own winning spot does not pass through InitBetPoint, so the flag is reset here as well.
  IsResultShowEnd = false;
  co_await Seconds(0.5);
  if (result)
    co_await PayWinners(*result);
  else
    co_await CollectStakes();
  // Reached after both branches. The board's wait ends only when every spot has set it.
  IsResultShowEnd = true;
}

Routine TaisaiBettingPoint::CollectStakes() {
  // A small random delay keeps the losing stacks from leaving in step.
  co_await Seconds(RandomFloat(0, 0.3f));
  for (float height = 400; const Ref<TaisaiChip>& chip : SortChipList) {
    Tween::LocalMove(chip->object, {0, height}, 0.5);
    // Goals of 400, 404, 408 and so on keep the chips stacked on their way.
    height += 4;
  }
  Board().PlaySFX(SND::SND_TS_CHIP_MOVE);
  // As long as the move, so no chip returns to the pool in flight.
  co_await Seconds(0.5);
  ReturnChips(SortChipList);
}

// The pay-out drops onto the spot, then each winner's share flies to his seat.
Routine TaisaiBettingPoint::PayWinners(BetPointResult result) {
  // Lets the losing stakes leave first: they are gone after at most 0.5 + 0.3 + 0.5 = 1.3 seconds,
  // while the pay-out drops after 0.5 + 1.8 = 2.3.
  co_await Seconds(1.8);
  // The pay-out borrows the list of scattered chips, so Clear also returns it if the result is cut
  // short.
  CheckChangeChip(OtherChipList, result.GetChip, false);
  for (const Ref<TaisaiChip>& chip : OtherChipList) {
    chip->object->SetLocalPosition(Vec3(0, 350) + chip->ChipLocalPosition);
    Tween::LocalMove(chip->object, object->LocalPosition() + chip->ChipLocalPosition, 0.5);
  }
  Board().PlaySFX(SND::SND_TS_CHIP_MOVE);
  co_await Seconds(1);

  // The pay-out already contains the winning stakes, so the old stack goes before the shares are
  // dealt.
  ReturnChips(SortChipList);
  ReturnChips(OtherChipList);
  Board().ShowMaxWin();
  for (const auto& [pid, win] : result.WinBetInfoDic) {
    Ref<TaisaiPlayer> seat = TableRoot().GetPlayer(pid);
    // A winner who has left gets no flying chips; the others are still paid.
    if (!seat) continue;
    // This reference holds only until the next share is added, as the vector may then move its
    // elements.
    ChipList& share = resultWinChipList.emplace_back();
    CheckChangeChip(share, win.betChips + win.gainChips, false);
    if (IsMe(pid)) Board().PlaySFX(SND::SND_TS_CHIP_PLUS);
    // The own share flies to the origin of the chip root, the others to their seats.
    Vec3 goal = IsMe(pid) ? Vec3() : seat->object->Parent()->LocalPosition();
    for (const Ref<TaisaiChip>& chip : share)
      Tween::LocalMove(chip->object, goal + chip->ChipLocalPosition, 0.5);
  }
  co_await Seconds(0.5);
  ReturnPayouts();
}

void TaisaiBettingPoint::ReturnPayouts() {
  for (ChipList& share : resultWinChipList) ReturnChips(share);
  resultWinChipList.clear();
}

// --- in words -----------------------------------------------------------------------------------

std::string TaisaiBettingPoint::Name() const {
  auto [group, faces, number] = PicturesOf(BetType);
  switch (group) {
    case SpotGroup::Double: return Format("Double {0}", faces[0]);
    case SpotGroup::Triple: return Format("Triple {0}", faces[0]);
    case SpotGroup::AnyTriple: return "Any triple";
    case SpotGroup::Sum: return Format("Sum {0}", number);
    case SpotGroup::Pair: return Format("Pair {0}-{1}", faces[0], faces[1]);
    case SpotGroup::Single: return Format("Single {0}", number);
    default: return BetType == TBET_TYPE_Small ? "Small" : "Big";
  }
}

std::string TaisaiBettingPoint::InWords() const {
  std::string words = Name() + " " + std::string(RatioOf(PicturesOf(BetType)));
  if (MyBettingChip > 0) words += ", mine " + MoneyText(MyBettingChip);
  // Counts booked bets only, so bets that were hidden when placed do not appear.
  if (TotalChip > MyBettingChip) words += ", others " + MoneyText(TotalChip - MyBettingChip);
  if (IsDoublePrize) words += ", x2";
  if (IsLuckyPrize) words += ", lucky";
  if (IsShown(DimObj)) words += ", closed";
  if (Board().HotPlace == this && IsShown(TableRoot().HotPlaceMark)) words += ", hot";
  if (Board().ResultChipDic.contains(BetType)) words += ", WINS";
  return words;
}

// --- rows ---------------------------------------------------------------------------------------

void TaisaiBettingRow::LayOutCopies(TBET_TYPE first, int count, float step) {
  // A second call would copy the whole row again.
  if (std::exchange(IsInit, true)) return;
  Vec3 origin = BettingObject->object->LocalPosition();
  for (int i = 0; i < count; ++i) {
    Ref<TaisaiBettingPoint> spot =
        i == 0 ? BettingObject : Instantiate(BettingObject, BettingObject->object->Parent());
    spot->object->SetLocalScale({1, 1, 1});
    spot->object->SetLocalPosition(origin + Vec3(step * static_cast<float>(i), 0));
    // Must come before InitBetPoint, which picks the pictures by type. In the row of sums, copy 5
    // becomes Sum 9 and stands 5 * 76 = 380 to the right of the first.
    spot->BetType = static_cast<TBET_TYPE>(static_cast<int>(first) + i);
    spot->InitBetPoint();
    BettingPointList.push_back(spot);
  }
}

void TaisaiBettingRow::Describe(Description& out) {
  out.HideChildren();
  for (const Ref<TaisaiBettingPoint>& spot : BettingPointList)
    out.Label(spot->GetComponent<Button>(), spot->InWords(), spot->Name());
}

// Takes the spots it finds with the types they already have, and only sets up their look.
void TaisaiBettingRow1::Init() {
  if (std::exchange(IsInit, true)) return;
  BettingPointList = object->GetComponentsInChildren<TaisaiBettingPoint>();
  for (const Ref<TaisaiBettingPoint>& spot : BettingPointList) spot->InitBetPoint();
}

}  // namespace client::taisai
