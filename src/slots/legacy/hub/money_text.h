#pragma once
#include "slots/legacy/hub/common.h"

namespace client::zq {
class zqLudraText;
}

namespace client::legacy {

class ConvertedText;

// Where the win and the balance are shown. A text that the design lacks is left out.
class SlotGameMoneyText : public Component {
  COMPONENT(SlotGameMoneyText, Component)
 public:
  virtual std::string WinPointText() const = 0;
  virtual void SetWinPointText(std::string text) = 0;
  virtual std::string PlayPointText() const = 0;
  virtual void SetPlayPointText(std::string text) = 0;
};

// On a canvas.
class SlotGameMoneyTextUUI : public SlotGameMoneyText {
  COMPONENT(SlotGameMoneyTextUUI, SlotGameMoneyText)
 public:
  Ref<Text> winPointText, playPointText;

  std::string WinPointText() const override;
  void SetWinPointText(std::string text) override;
  std::string PlayPointText() const override;
  void SetPlayPointText(std::string text) override;
};

// On the texts of the designs. The newer machines have a class of their own for it.
class SlotGameMoneyTextUUI2 : public SlotGameMoneyText {
  COMPONENT(SlotGameMoneyTextUUI2, SlotGameMoneyText)
 public:
  Ref<ConvertedText> winPointText;
  Ref<zqLudraText> playPointText;

  std::string WinPointText() const override;
  void SetWinPointText(std::string text) override;
  std::string PlayPointText() const override;
  void SetPlayPointText(std::string text) override;
};

}  // namespace client::legacy
