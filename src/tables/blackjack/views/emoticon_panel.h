#pragma once
#include "engine/ui/describable.h"
#include "tables/base/show_hide_script.h"
#include "tables/blackjack/declarations.h"

namespace client {

// A button of the panel. A copy of it appears at the seat of whoever sends that emoticon.
class BlackJackEmoticon : public Component, public Describable {
  COMPONENT(BlackJackEmoticon, Component)
 public:
  bj::TEMOJI_TYPE EmoticonType{};
  Ref<Animator> AniRoot;
  int senderSeat = -1;  // of a copy

  void OnClickEmoticon();
  void AutoRemove();  // after 2 s; until then it takes no touches
  void Remove();

  void Describe(Description& out) override;
};

// The panel of emoticons. In the betting time it covers the chip bar, and offers its reset button.
class BJ_Emoticon_UI : public ShowHideScript {
  COMPONENT(BJ_Emoticon_UI, ShowHideScript)
 public:
  static constexpr auto CurSetState = bj::TBLACKJACKT_GAME_STATE::TBLACKJACKT_GAME_STATE_START;

  std::vector<Ref<BlackJackEmoticon>> EmoticonArr;
  Ref<SceneObject> ResetDisable, ResetBtn;
  Ref<SceneObject> Block;  // covers the emoticons for a while after one was sent
  Ref<HorizontalLayoutGroup> LayoutGroup;
  float BlockTime = 3, RemainBlockTime = 0;
  Ref<SceneObject> PlayEmoticon;  // the last one shown at a seat

  void Show() override;
  void OnClickClose() { Hide(); }
  void OnClickReset();
  void SetEmoticon(bj::TBLACKJACKT_GAME_STATE state);  // WAIT: as the table is now
  void BlockEmoticon();
  Ref<BlackJackEmoticon> GetEmotiton(bj::TEMOJI_TYPE type) const;

 protected:
  void OnFrame() override;
};

}  // namespace client
