#pragma once
// A betting spot: for each seat a receiver, which counts the stake, and a pot, which shows it.
#include "engine/ui/describable.h"
#include "tables/base/coin_pot.h"

namespace client {

class MoneyReceiver;

// The chips of one seat on one spot.
class CoinPot : public ChipStacks {
  COMPONENT(CoinPot, ChipStacks)
 public:
  int seatNum = 0;
  Ref<MoneyReceiver> moneyReceiver;
  bool startResultAni = false;  // a pay-out is falling

  // One more chip of that value; the coin itself stays its owner's.
  void AddCoinInPot(const ChipSetter& coin, bool playSound, bool resultFall);
  // The same, but the tenth chip of a stack turns the stack into one chip of the next.
  void AddCoin(const ChipSetter& coin);
  void AddCoinInPotByValue(int64_t value);  // in the bet chips of the room's channel
  void AddCoinAtResult(int64_t value, bool playSound);
  Vec3 PlaceFor(const ChipSetter& coin) const;  // of its stack, in the world
  Routine CheckMyCoin();                        // lights the bottom of the player's own stacks

 private:
  void ShowChip(int64_t value, bool playSound, bool resultFall);
  Routine DropPayOut(int64_t value, bool playSound);
};

// Where the chips of one seat land on one spot.
class MoneyReceiver : public Component {
  COMPONENT(MoneyReceiver, Component)
 public:
  Ref<CoinPot> coinPot;
  int64_t totalMoney = 0;  // of the chips that have landed
  int totalReceiveChipCount = 0, targetReceiverChipCount = 0;
  uint64_t _ownerSno = 0;
  std::function<void(ChipSetter&)> onReceveOneChipHandler;
  std::array<std::array<Ref<ChipSetter>, 9>, 12>
      _chips;  // places for chips that stay outside a pot

  void Init();
  void ClearAllChips();
  void CallBackReceiveOneChip(ChipSetter& chip);

 protected:
  void OnEnabled() override { Init(); }
  void OnDisabled() override;
};

class Chips_Position : public Component, public Describable {
  COMPONENT(Chips_Position, Component)
 public:
  std::vector<Ref<MoneyReceiver>> chipPosision;  // by seat

  void ClearCoin(int seat);
  void ClearAllSeatCoin();

  void Describe(Description& out) override;  // nothing: the spot's label has the amounts
};

// The player's own stake on a spot, and everybody's.
class Bet_ContentsMoney : public Component {
  COMPONENT(Bet_ContentsMoney, Component)
 public:
  Ref<Text> money;
  Ref<Image> bg;

  // The colours are opening tags.
  void SetMoney(int64_t mine, int64_t total, std::string_view colorMine,
                std::string_view colorTotal);
};

}  // namespace client
