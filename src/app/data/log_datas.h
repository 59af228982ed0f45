#pragma once

namespace client {

// Counters of what was played in this run, for the attribution events.
class LogDatas : public Component {
  COMPONENT(LogDatas, Component)
 public:
  int EmoticonEvtCnt = -1;    // of the current casino table
  std::string advertisingId;  // as the platform reports it
  int SevenPokerPlayCnt = 0;
  int NewPokerPlayCnt = 0;
  int BadugiPlayCnt = 0;
  int BctPlayCnt = 0;
  int BljPlayCnt = 0;
  int TsisaiPlayCnt = 0;
  int SlotPlayCnt = 0;
};

}  // namespace client
