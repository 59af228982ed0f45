#pragma once
#include "slots/legacy/hub/extension.h"
#include "zqlibs/text/strings.h"

namespace client::legacy {

class SlotGameMoneyBase;
class SlotGameMoneyText;

// How the win is written.
struct SlotGameMoneyDisplay {
  RECORD(SlotGameMoneyDisplay)
  Ref<SlotGameMoneyText> text;
  bool useCurrencyFormat = true;
  CountryType countryType = CountryType::AMERICA;
  bool useCurrencySymbol = false;
  bool useCurrencyPoint = false;
};

class SlotGameMoneyExtension : public Extension {
  EXTENSION(SlotGameMoneyExtension, Extension)
 public:
  Ref<SlotGameMoneyBase> moneyController;

  virtual void WinScore(int64_t) {}
  virtual Routine ShowScore(int64_t, Ref<SceneObject>, std::string) { co_return; }
  virtual Routine PlaySound(int64_t) { co_return; }
  virtual Routine StopSound() { co_return; }
  HOOKS(SlotGameMoneyExtension, WinScore, ShowScore, PlaySound, StopSound)
};

// The bet, the balance and the win, which it counts up.
class SlotGameMoneyBase : public Component {
  COMPONENT(SlotGameMoneyBase, Component)
 public:
  // The grade of a win. Two grades differ even where their values are the same.
  struct MultipleType {
    enum Grade { NONE, BIG_WIN, HUGE_WIN, MEGA_WIN, UNGRADED };
    Grade grade = UNGRADED;

    MultipleType(Grade grade = UNGRADED) : grade(grade) {}
    bool operator==(const MultipleType&) const = default;
    int Value() const;  // from how many total bets on a win has it
    static void SetMultipleType(int none, int big, int huge, int mega);
  };

  MultipleType Multiple;
  int betPerLine = 1;
  int baseScoringSpeed = 30;
  Ref<AudioClip> scoringSound;
  SlotGameMoneyDisplay display;
  Ref<SlotGameMoneyExtension> extension;
  int SelectLine = 0;
  int64_t WinPoint = 0;
  int64_t PlayPoint = 0;         // the balance
  int64_t recommendPoint = 800;  // below it the player is told, once, that money runs low
  bool isShowRecommend = true;
  bool SkipShowScore = false;
  bool IsPlayingShowScore = false;
  bool IsFeatureWin = false;  // a feature waits for the running count-up

  // --- the bet and the balance
  int64_t BetMoney() const { return int64_t{SelectLine} * betPerLine; }
  bool IsBetPossible() const { return PlayPoint >= BetMoney(); }
  virtual bool UseMoney() { return UseMoney(BetMoney()); }
  virtual bool UseMoney(int64_t amount);  // false, and nothing taken, where the balance is short
  virtual void SetPlayPoint(int64_t point);
  virtual bool IsRecommendPoint() const { return PlayPoint < recommendPoint; }
  virtual void CheckRecommend(int64_t newPoint);

  // --- the win
  virtual void ResetWinPoint() { SetWinPoint(0); }
  virtual void SetWinPoint(int64_t point);
  virtual void WinScore(int64_t score);
  virtual void SetMultiple(int64_t score);
  virtual bool IsMegaMultiple(int64_t score) const;

  // --- counting a score into the win and the balance. A list holds the sender, the message that
  // tells it the final win, the score, and whether to count up.
  virtual void AddScore(int64_t score, bool animation);
  virtual void AddScore(const ValueList& param);
  virtual Routine ShowScore(ValueList param);
  // If a count-up is running, it takes the score over; this then ends at once, without a callback.
  virtual Routine ShowScore(int64_t score, Ref<SceneObject> sender = {}, std::string callback = {});
  virtual void StopShowScore() { SkipShowScore = true; }
  virtual Routine PlaySound(int64_t score);
  virtual Routine StopSound();
  int64_t ScoringSpeed() const;  // units a second

  // An amount on its way up, at this machine's pace: from a mega win on it gets faster.
  class Counter {
   public:
    explicit Counter(const SlotGameMoneyBase& money)
        : money_(&money), speed_(money.ScoringSpeed()) {}
    double Current() const { return current_; }
    void Step(int64_t target);  // by one frame

   private:
    Ref<const SlotGameMoneyBase> money_;
    int64_t speed_;
    double current_ = 0;
    float acceleration_ = 1;
  };

 protected:
  void OnCreated() override;

 private:
  Routine CountUp(int64_t score);
  void Credit(int64_t amount);
  int64_t InBets(int64_t score) const;

  int64_t destPoint = 0;
};

}  // namespace client::legacy
