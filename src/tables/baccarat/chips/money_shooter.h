#pragma once

#include "app/ui/object_pool.h"

namespace client {

class ChipSetter;
class MoneyReceiver;

// Throws an amount to a receiver, chip by chip: first its units, then its tens, and so on.
class MoneyShooter : public Component {
  COMPONENT(MoneyShooter, Component)
 public:
  using ChipHandler = std::function<void(ChipSetter&)>;

  Ref<ObjectPool> _chipPool;
  Ref<MoneyReceiver> targetReceiver;
  Ref<MoneyReceiver> _srcReceiver;  // hidden when the shooter is cleared
  uint64_t _ownerSno = 0;
  Value param;                        // given to every chip
  ChipHandler onShootOneChipHandler;  // as a chip starts
  ChipHandler _onComplete;            // as it lands
  std::function<void(MoneyShooter&)> onShootEndHandler;
  int totalShootChipCount = 0;

  // `id` is that of the flights' tweens; a negative time is left to chance.
  void ShootMoney(int64_t money, std::string id, float time);
  void ShootRemainMoney(int64_t money);
  void ShootRemainMoneyTimer();
  void Stop();
  void CallBackShootEnd();
  void Clear();
  bool IsReady() const { return _remainMoney <= 0 && !onShootOneChipHandler; }

  void SetReceiver(Ref<MoneyReceiver> receiver) { targetReceiver = receiver; }
  static void DeleteShooter(MoneyShooter& shooter) { shooter.object->SetActive(false); }
  static void LocalZTo0(SceneObject& object);

 protected:
  void OnDisabled() override { Clear(); }

 private:
  void ShootOneChip(int64_t value);
  void Land(ChipSetter& chip);

  std::string _id;
  float _time = -1;
  int64_t _remainMoney = 0;
  std::minstd_rand random_{678};
};

// The shooters of one seat.
class ShooterObjPool : public ObjectPool {
  COMPONENT(ShooterObjPool, ObjectPool)
 public:
  Ref<MoneyShooter> GetShooter();  // one that is ready
  bool AllObjReadyToShoot() const;
};

// The chips that fly from one seat.
class BctCoinObjPool : public ObjectPool {
  COMPONENT(BctCoinObjPool, ObjectPool)
 public:
  int64_t GetShootingCoin() const;  // their sum
};

}  // namespace client
