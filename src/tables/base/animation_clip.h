#pragma once

namespace client {

enum class ANIMATION_CLIP_TYPE : int {
  TYPE_NONE,
  TYPE_BET,
  TYPE_JACKPOT,
  TYPE_SUPERSCORE,
  TYPE_RESULT_WIN,
  TYPE_RESULT_LOSE,
  TYPE_REMAINTIME,
  TYPE_BD_SECTION,
  TYPE_BD_SECTION_END,
  TYPE_WINNER_MONEY,
  TYPE_COUNT
};
ENUM_NAMES(ANIMATION_CLIP_TYPE, TYPE_NONE, TYPE_BET, TYPE_JACKPOT, TYPE_SUPERSCORE, TYPE_RESULT_WIN,
           TYPE_RESULT_LOSE, TYPE_REMAINTIME, TYPE_BD_SECTION, TYPE_BD_SECTION_END,
           TYPE_WINNER_MONEY, TYPE_COUNT)

// A short animation on a card table, as an object of its own.
class AnimationClipController : public Component {
  COMPONENT(AnimationClipController, Component)
 public:
  bool NextRemove = false;  // it goes in its next frame
  ANIMATION_CLIP_TYPE Type = ANIMATION_CLIP_TYPE::TYPE_NONE;
  int SeatNum = -1;  // its position on the screen
  std::string AddInfo, Sub_AddInfo;
  Ref<Text> TextInfo, Sub_TextInfo;

  void SetSelfRemove(float Time);  // after so many seconds; 0: never by itself
  virtual void Remove();

 protected:
  void OnCreated() override;
  void OnFrame() override;
};

}  // namespace client
