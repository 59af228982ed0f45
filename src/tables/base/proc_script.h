#pragma once
#include "engine/core/component.h"

namespace client {

// Named procedures, run one after another. Not built yet.
class ProcScript : public Component {
  COMPONENT(ProcScript, Component)
 public:
  void AddProc(std::string procName, Value parameter);  // a method of that name
  void AddProc(std::string procName, Routine routine);
  void DoneProc();  // ends the one that runs; the next begins
  void DeleteAllProc();
  void StopCurrentProc();
  std::string CurrentProcName() const;  // empty: none runs
};

}  // namespace client
