#pragma once
#include "app/data/data_table.h"

namespace client {

// Keys of the tips that loading screens show.
class LoadingTipTable : public BaseDataTable<LoadingTipTable> {
  ASSET(LoadingTipTable, BaseDataTable<LoadingTipTable>)
 public:
  std::vector<std::string> _lobbyTips, _baccaratTips, _blackjackTips, _taisaiTips, _etcTips;

  std::string GetTipKey_Lobby() const { return RandomTipKey(_lobbyTips); }
  std::string GetTipKey_Game(int gameCode) const;
  static std::string RandomTipKey(const std::vector<std::string>& keys);  // empty where none is
};

// What is shown while a table loads.
class GameLoadingScreen : public Component {
  COMPONENT(GameLoadingScreen, Component)
 public:
  Ref<Image> ImgLoadingIcon;
  Ref<Text> TxtGameTip;
  Color Baccarrat_Color{1, 0.76353f, 0.14279f, 1};
  Color Blackjack_Color{0.74421f, 0.14279f, 1, 1};
  Color Holdem_Color{0.2431f, 0.4862f, 0.9372f, 1};
  Color Taisai_Color{1, 0.72397f, 0.14118f, 1};

  void SetToolTip(int gameCode, bool bMoveLobby);

 private:
  Color ColorOf(int gameCode) const;
};

// Writes a text letter by letter.
class TextTypingAnimation : public Component {
  COMPONENT(TextTypingAnimation, Component)
 public:
  Ref<Text> Txt;  // none: that of its own object
  bool AutoStart = false;
  float TypingSpeed = 0.3f;  // seconds between two letters
  bool Repeat = false;

  void DoTyping();
  void DoTyping(std::string text, float speed);
  void SetText(std::string text);  // all of it at once
  void Stop();

 protected:
  void OnCreated() override;
  void OnEnabled() override;

 private:
  Routine Type();
  std::string originText;
  RoutineHandle typing_;
};

}  // namespace client
