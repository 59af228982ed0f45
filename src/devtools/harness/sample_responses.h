#pragma once
// What the development endpoint answers. Game answers have the envelopes of the slot server.
#include "slots/framework/machine/slot_records.h"

namespace slots::sample {

using SampleClientResponse = ClientRespons;
using SampleRegisterResponse = ClientRespons;
using SampleGameResponse = GameRespons;
using SampleEnterResponse = GameEnterRespons;
using SampleBetResponse = GameBetRespons;
using SampleSpinResponse = GameSpinRespons;
using SampleChoiceResponse = GameChoiceRespons;
using SampleSpecialResponse = GameSpecialResponse;

struct LoginData {
  RECORD(LoginData)
  int64_t coin = 0;
};

struct SampleLoginResponse : SampleClientResponse {
  RECORD(SampleLoginResponse, SampleClientResponse)
  LoginData data;
};

// The answer has arrived, and the endpoint has done what was asked.
inline bool IsAccepted(const SampleClientResponse& answer) {
  return answer.isSuccess && answer.ret == 0;
}

}  // namespace slots::sample
