#pragma once
#include "slots/framework/ui/popups/popup_behaviour.h"

namespace slots::s1056 {

// Counts a jackpot up, and shows the three symbols that have won it.
class JackpotPopup1056 : public PopupBehaviour {
  COMPONENT(JackpotPopup1056, PopupBehaviour)
 public:
  Ref<Text> coinText;  // with a SetNumberPlayer beside it
  float autoCloseDuration = 0;
  Ref<SceneObject> includeLinepayText;
  std::vector<Ref<SoundPlayer>> popupSoundList;
  std::vector<Ref<SceneObject>> leftSymbolList, centerSymbolList, rightSymbolList;

  int64_t coinValue = 0;
  bool isClosed = false;

  void Open(int grade, bool is5xMode, bool includesLinepay, int64_t coins, bool autoClose);
  void EnableSymbolByJackpotGrade(int grade, bool is5xMode);
  static void ActiveTargetSymbol(const std::vector<Ref<SceneObject>>& list, int index);
  void Close() override;
};

}  // namespace slots::s1056
