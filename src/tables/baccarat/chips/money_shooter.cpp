/*
 * Splits an amount into chips and sends them off one at a time from a repeating timer. ShootMoney
 * sets the flight options and adds to _remainMoney; a tick takes the value of one chip off it, and
 * the chip goes back to its pool when it lands. A negative amount is the signal to end, which runs
 * the end handler. The pools hand out shooters and add up the chips in the air.
 */
#include "tables/baccarat/chips/money_shooter.h"

#include "app/screen.h"
#include "tables/baccarat/chips/bet_spot.h"
#include "tables/base/chip_setter.h"

namespace client {

FIELDS(MoneyShooter)
METHODS(MoneyShooter, ShootRemainMoneyTimer)
FIELDS(ShooterObjPool)
FIELDS(BctCoinObjPool)

void MoneyShooter::ShootMoney(int64_t money, std::string id, float time) {
  if (money < 0) return Stop();
  _id = std::move(id);
  _time = time;
  ShootRemainMoney(money);
}

void MoneyShooter::ShootRemainMoney(int64_t money) {
  _remainMoney += money;
  // A timer that already runs is left alone and simply finds more to throw.
  if (!IsInvoking("ShootRemainMoneyTimer"))
    InvokeRepeating("ShootRemainMoneyTimer", 1 / 120., 0.04);
}

void MoneyShooter::ShootRemainMoneyTimer() {
  if (_remainMoney < 0) return Stop();
  // At zero the timer idles on, ready for more money. The loop below would never end on 0, which
  // has no digit to stop at.
  if (_remainMoney == 0) return;
  // Finds the lowest digit that isn't zero: 230 leaves as 10, 10, 10, 100, 100.
  int64_t value = 1;
  while (_remainMoney / value % 10 == 0) value *= 10;
  _remainMoney -= value;
  ShootOneChip(value);
}

void MoneyShooter::ShootOneChip(int64_t value) {
  Ref<ChipSetter> chip = _chipPool->AllocPooledObject()->GetComponent<ChipSetter>();
  chip->SetChip(value);
  chip->param = param;
  chip->_shooter = this;
  chip->_receiver = targetReceiver;  // the shooter may have another one by the time it lands
  chip->object->SetPosition(object->Position());
  LocalZTo0(*chip->object);

  float time = _time >= 0 ? _time : std::uniform_real_distribution(0.4f, 0.6f)(random_);
  Tween flight = Tween::Move(chip->object, targetReceiver->coinPot->PlaceFor(*chip), time);
  flight.SetEase(Ease::OutSine).OnComplete(this, [this, chip] { Land(*chip); });
  if (!_id.empty()) flight.SetId(_id);
  if (onShootOneChipHandler) onShootOneChipHandler(*chip);
  SetShown(std::exchange(chip->_particle, nullptr), false);
  ++totalShootChipCount;
}

void MoneyShooter::Land(ChipSetter& chip) {
  // The chip returns to the pool last, because both callbacks still use it.
  if (_onComplete) _onComplete(chip);
  if (chip._receiver) chip._receiver->CallBackReceiveOneChip(chip);
  _chipPool->DeallocPooledObject(chip.object);
}

void MoneyShooter::Stop() {
  CancelInvoke();
  CallBackShootEnd();
}

void MoneyShooter::CallBackShootEnd() {
  // Taken out before it is called, so that it runs once even if it stops the shooter again.
  if (auto ended = std::exchange(onShootEndHandler, nullptr)) ended(*this);
  onShootOneChipHandler = nullptr;
}

void MoneyShooter::Clear() {
  CancelInvoke();
  totalShootChipCount = 0;
  _remainMoney = 0;
  SetShown(std::exchange(_srcReceiver, nullptr), false);
  _id.clear();
  param = {};
  _onComplete = onShootOneChipHandler = nullptr;
  onShootEndHandler = nullptr;
  _ownerSno = 0;
  _time = -1;
}

void MoneyShooter::LocalZTo0(SceneObject& object) {
  object.SetLocalPosition(Vec2(object.LocalPosition()));
}

// --- pools --------------------------------------------------------------------------------------

Ref<MoneyShooter> ShooterObjPool::GetShooter() {
  for (const Ref<MoneyShooter>& shooter : object->GetComponentsInChildren<MoneyShooter>())
    if (shooter->IsReady()) return shooter;
  return AllocPooledObject()->GetComponent<MoneyShooter>();
}

bool ShooterObjPool::AllObjReadyToShoot() const {
  // True as well when there are no shooters yet.
  return std::ranges::all_of(object->GetComponentsInChildren<MoneyShooter>(),
                             [](const Ref<MoneyShooter>& shooter) { return shooter->IsReady(); });
}

int64_t BctCoinObjPool::GetShootingCoin() const {
  int64_t sum = 0;
  // Money that still waits in a shooter's _remainMoney isn't part of the sum.
  for (const Ref<SceneObject>& chip : GetActiveChildList())
    sum += chip->GetComponent<ChipSetter>()->coinVal;
  return sum;
}

}  // namespace client
