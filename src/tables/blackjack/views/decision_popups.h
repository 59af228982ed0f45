#pragma once
// The questions at a seat.
#include "engine/ui/describable.h"
#include "tables/blackjack/declarations.h"

namespace client {

enum class SND : int;

// Answered once for each Show; by itself with "no" when its time is up.
class BlackJackDecisionPopup : public Component, public Describable {
  COMPONENT(BlackJackDecisionPopup, Component)
 public:
  static constexpr float totalTime = 5;

  Ref<Button> btnYes, btnNo;
  Ref<BlackjackPlayer> ownerPlayer;
  float remainTime = totalTime;

  void Show();
  void OnClickYes() { Answer(1); }
  void OnClickNo() { Answer(0); }

  void Describe(Description& out) override;

 protected:
  virtual SND Announcement() const = 0;
  virtual std::string_view Subject() const = 0;
  virtual void SendAnswer(int result) = 0;
  void OnStarted() override;
  void OnFrame() override;

 private:
  void Answer(int result);
};

class BlackJackEvenMoneyPopup : public BlackJackDecisionPopup {
  COMPONENT(BlackJackEvenMoneyPopup, BlackJackDecisionPopup)
 protected:
  SND Announcement() const override;
  std::string_view Subject() const override { return "even money"; }
  void SendAnswer(int result) override;
};

class BlackJackInsurancePopup : public BlackJackDecisionPopup {
  COMPONENT(BlackJackInsurancePopup, BlackJackDecisionPopup)
 protected:
  SND Announcement() const override;
  std::string_view Subject() const override { return "insurance"; }
  void SendAnswer(int result) override;
};

// Says for a moment that the player cannot afford the insurance.
class BlackJackInsuranceAlertPopup : public Component {
  COMPONENT(BlackJackInsuranceAlertPopup, Component)
 public:
  float remainTime = 2;

  void Show();

 protected:
  void OnFrame() override;
};

}  // namespace client
