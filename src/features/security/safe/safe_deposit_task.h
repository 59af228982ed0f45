#pragma once

namespace client {

// The way into the safe: by its password, or through an identity check to a first or a new one.
namespace SafeDepositTask {

Routine Open();  // ends with the server's answer; it does not wait for the popups
void Show_SafeDepositJoin_MsgPopup();
void Show_5th_Block_MsgPopup();
Task<bool> ShowWebViewCertification(std::string pid);

}  // namespace SafeDepositTask

}  // namespace client
