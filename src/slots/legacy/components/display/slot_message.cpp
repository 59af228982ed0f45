/*
 * Keeps the texts of the message line in one table held as run state, keyed by message type. When
 * a message component is created it refills that table, lets its class replace some texts and then
 * applies the design's own list, so a later source wins over an earlier one. Readers get a copy,
 * with an optional suffix.
 */
#include "slots/legacy/components/display/slot_message.h"

namespace client::legacy {

FIELDS(SlotMessageInfo, type, message)
FIELDS(SlotMessageBase, optionalMessage)
FIELDS(SlotMessageOnline)
FIELDS(SlotMessageSweepStake)

namespace {

struct MessageTable {
  using enum SlotMessageType;
  std::map<SlotMessageType, std::string> messageList{
      {UnKnown, "Unknown Message Type."},
      {System_ExitToMenu, "Exit to menu."},
      {System_ExitToWindow, "Exit to window."},
      {System_SelectPurchase, "You have to select money to purchase."},
      {Game_NotEnoughMoney, "Money is not enough."},
      {Game_MainReady, "02_main/SPIN TO PLAY"},
      {Game_GameRun, "02_main/Good Luck"},
      {Total_Win, "02_main/Total Win {money}"},
      {You_Win, "02_main/You Won {money}"},
      {Interface_Init, "Interface is initialized."},
      {Error_UnknownCommand, "Unknown command is found"},
      {Error_NotEnoughFreeCount, "Free game count is not enough"},
      {Award_Spin, "05_free/SPIN + {count}"},
  };
};

}  // namespace

// Assigning a fresh table restores the listed texts and drops whatever an earlier scene has set.
void SlotMessage::Init() { RunState<MessageTable>() = {}; }

// A type without an entry gives the UnKnown text, and then the suffix is dropped too. Award_Spin
// with "!" gives "05_free/SPIN + {count}!".
std::string SlotMessage::Get(SlotMessageType type, std::string_view add) {
  const auto& messages = RunState<MessageTable>().messageList;
  auto found = messages.find(type);
  return found == messages.end() ? messages.at(SlotMessageType::UnKnown)
                                 : found->second + std::string(add);
}

void SlotMessage::Set(SlotMessageType type, std::string message) {
  RunState<MessageTable>().messageList[type] = std::move(message);
}

// Init must come first, as it would wipe out the other two.
void SlotMessageBase::OnCreated() {
  SlotMessage::Init();
  OverrideMessage();
  for (const SlotMessageInfo& info : optionalMessage) SlotMessage::Set(info.type, info.message);
}

void SlotMessageOnline::OverrideMessage() {
  SlotMessage::Set(SlotMessageType::Game_NotEnoughMoney, "Credit is not enough.");
}

void SlotMessageSweepStake::OverrideMessage() {
  SlotMessage::Set(SlotMessageType::Game_NotEnoughMoney, "Point is not enough.");
  SlotMessage::Set(SlotMessageType::Game_MainReady, "\"Reveal\" to play!");
}

}  // namespace client::legacy
