#pragma once

namespace client::legacy {

enum class SlotMessageType : int32_t {
  UnKnown,
  System_ExitToMenu,
  System_ExitToWindow,
  System_SelectPurchase,
  Game_NotEnoughMoney,
  Game_MainReady,
  Game_GameRun,
  Total_Win,
  You_Win,
  Interface_Init,
  Error_UnknownCommand,
  Error_NotEnoughFreeCount,
  Award_Spin,
};
ENUM_NAMES(SlotMessageType, UnKnown, System_ExitToMenu, System_ExitToWindow, System_SelectPurchase,
           Game_NotEnoughMoney, Game_MainReady, Game_GameRun, Total_Win, You_Win, Interface_Init,
           Error_UnknownCommand, Error_NotEnoughFreeCount, Award_Spin)

// The texts of a machine's message line; most are terms to be translated.
namespace SlotMessage {
void Init();  // back to the defaults
std::string Get(SlotMessageType type, std::string_view add = {});
void Set(SlotMessageType type, std::string message);
}  // namespace SlotMessage

struct SlotMessageInfo {
  RECORD(SlotMessageInfo)
  SlotMessageType type = SlotMessageType::UnKnown;
  std::string message;
};

// Sets the texts for its scene: the defaults, then those of its class, then those of the design.
class SlotMessageBase : public Component {
  COMPONENT(SlotMessageBase, Component)
 public:
  std::vector<SlotMessageInfo> optionalMessage;

 protected:
  void OnCreated() override;
  virtual void OverrideMessage() {}
};

class SlotMessageOnline : public SlotMessageBase {
  COMPONENT(SlotMessageOnline, SlotMessageBase)
 protected:
  void OverrideMessage() override;
};

class SlotMessageSweepStake : public SlotMessageBase {
  COMPONENT(SlotMessageSweepStake, SlotMessageBase)
 protected:
  void OverrideMessage() override;
};

}  // namespace client::legacy
