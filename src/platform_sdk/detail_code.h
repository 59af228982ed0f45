/*
 * Defines the detail codes of a failure as an enum and as a table of names, both expanded from the
 * list VYREX_DETAIL_CODES. The list is written once and calls X for each entry, so the enum and
 * the table have the same entries in the same order. Util::ReadError uses the names and numbers to
 * turn the code in a service's answer into a DetailCode, so renaming or renumbering an entry
 * changes which answers are recognized. The groups inside the list are marked with block comments
 * on purpose: a line comment would run on through the backslash at its end and swallow the entries
 * after it.
 */
#pragma once
// What exactly went wrong, by the platform's numbers.

// clang-format off
#define VYREX_DETAIL_CODES(X) \
  X(NotDefined, -1) X(Success, 0) X(Unknown, 1) X(ParametersCanNotBeZero, 2) X(ParsingError, 3) \
  X(VyrexSDKInitialize, 4) X(InvalidParameter, 5) X(ResponseDataEmpty, 6) X(NotInitialized, 7) \
  /* use of the library */ \
  X(LoginBeforeCallThisFunction, 1001) X(AlreadyLinkedPlatform, 1002) \
  X(AuthClassLoaderNotFindTargetClass, 1003) X(InitializePushFirst, 1004) \
  X(ThisAPINotSupportOnEditor, 1005) X(NotFoundNativeLibrary, 1006) X(LinkFail, 1007) \
  X(UnlinkFail, 1008) X(LogFail, 1009) X(CanNotGetAPushToken, 1010) X(LoginUserCancelled, 1011) \
  X(ThisAPINotSupportOnTargetPlatform, 1012) X(CanNotGetVanTryToken, 1013) X(InvalidParams, 1014) \
  /* e-mail and web sign-in */ \
  X(AuthError, 1271) X(SendRecoveryEmailError, 1272) X(AddContactEmailError, 1273) \
  X(NoContactEmailAttached, 1274) X(EmailAddressNotAvailable, 1275) X(WebViewSocialLoginFail, 1276) \
  X(NotSetPCWebViewObject, 3000) \
  /* purchases */ \
  X(IAPNotInitialized, 4000) X(IAPGetTokenFailed, 4001) X(IAPCanNotGetWebPurchaseData, 4002) \
  X(IAPConsumeFail, 4003) X(IAPCanNotGetProduct, 4004) X(IAPPurchaseFail, 4005) \
  X(IAPServiceNeedToBeInstalledORUpdated, 4006) X(IAPVantryPurchaseCancel, 4007) \
  X(IAPVantryPurchaseFail, 4008) X(IAPGoogleDeviceLoginSuccess, 4009) \
  X(IAPOneStoreRemainListEmpty, 4010) X(IAPOneStoreRemainListFail, 4011) \
  X(IAPXsollaPurchaseCancel, 4012) X(IAPXsollaPurchaseFail, 4013) X(IAPXsollaRemainListEmpty, 4014) \
  X(IAPXsollaRemainListFail, 4015) X(IAPNotUseRemainList, 4016) X(IAPPurchaseCancel, 4017) \
  X(MissingParameter, 4020) X(NotFound, 4021) X(InvalidOrderId, 4022) X(InvalidReceiptData, 4023) \
  X(AlreadyUsed, 4024) X(AlreadyConsumed, 4025) \
  /* the providers' own sign-in */ \
  X(IOSGameCenterLoginFailed, 5000) X(GoogleLoginFailed, 5001) X(WebAuthLoginFailed, 5002) \
  X(FaceBookLoginFailed, 5003) X(IosAppleLoginFailed, 5004) X(VantryTokenRefreshFailed, 5005) \
  X(EmailLoginFailed, 5006) \
  X(NotLoadAds, 6001) X(CantShowAds, 6002) \
  /* the account server */ \
  X(InvalidSocialToken, -1003) X(ExpiredSocialToken, -1031) X(ExpiredTwitterToken, -1036) \
  X(AccountLockedPwMissMatch, -1051) X(InvalidPassword, -1052) X(NullVerifyDate, -1054) \
  X(NotAvailableWithdrawalAccount, -1202) X(NotAvailableDormancyAccount, -1203) \
  X(NotAbleAccount, -1204) X(NotFoundAccount, -1207) X(FailEmailTokenValidation, -5007) \
  X(NotFoundEmailSendLog, -5008) X(UsedEmailToken, -5009) X(InvalidEmailTokenType, -5011) \
  X(FailCountOverEmailToken, -5012) X(FailCountOverEmailVerifyCode, -5013) \
  X(UnregisteredEmailUser, -5016) X(FailEmailVerifyCode, -5017) X(ExpiredVerifyCodeToken, -5018) \
  X(ExpiredRefreshToken, -6006) X(InvalidParameters, -9002) X(ServerTryCatchError, -9999) \
  X(UserNotFound, 7001) X(AuthInvalidParameter, 7002) X(AlreadyExists, 7003) \
  X(NotAvailableAccountForWithdrawal, 7004) X(NotAvailableAccountForDormancy, 7005) \
  X(AccountAlreadyLinked, 7006) X(AccountAlreadyOtherLinked, 7007) \
  X(LinkedAccountAlreadyClaimed, 7008) X(NotAvailableAccount, 7009) X(AccountNotFound, 7010) \
  X(ExpiredIDToken, 7011) X(InvalidToken, 7012) X(APIRequestLimitExceeded, 7013) \
  X(VantryLinkFailed, 7014) X(InvalidCode, 7100) \
  /* request limits and ads */ \
  X(RequestTooFast, 8000) X(ReachedMaxRequest, 8001) X(AdNotAvailable, 8009) \
  /* transfer of the publisher's former accounts */ \
  X(QMServiceLoginSuccess, 10001) X(QMServiceLoginFail, 10002) X(QMNoLinkedPID, 10003) \
  X(QMAlreadyTransfer, 10004) X(QMCrateVyrexAccountFail, 10005) X(QMCanNotGetDeviceID, 10006) \
  X(QMDeviceLGFail, 10007) X(QMPCTransferFail, 10008) X(QMCancelTransferAgree, 10009) \
  X(QMCancelTermsInfo, 10010) X(QMCancelVanTry, 10011) X(QMNewUser, 10012) X(QMCanNotGetCID, 10013) \
  X(QMCannotLinkMaster, 10014) X(QMCanNotCreateVyrex, 10015) X(QMCanNotSetMaster, 10016) \
  X(QMAlreadyExistLinkedInfo, 10017) X(QMNeedTransfer, 10018) X(QMAlreadyLink, 10019) \
  X(QMLinkFail, 10020) \
  /* HTTP */ \
  X(Unauthorized, 401) X(MethodNotAllowed, 405) X(InternalServerError, 500)
// clang-format on

namespace vyrex {

// X(NotFound, 4021) becomes NotFound = 4021. The underlying type is a signed int, which the
// negative codes such as -1003 need. Success is 0, so a value-initialized DetailCode means
// success, while NotDefined is -1 and Unknown is 1. Several names are close but stand for
// different numbers, for example InvalidParameter (5), InvalidParams (1014) and InvalidParameters
// (-9002). A name used twice would not compile, but a number used twice would, and a lookup by
// number could then no longer tell the two apart.
enum class DetailCode : int {
#define X(name, number) name = number,
  VYREX_DETAIL_CODES(X)
#undef X
};

// The argument serves only to select the overload by its type and is not read. Each entry pairs
// the identifier as text with its number, such as {"ParsingError", 3}, and std::to_array takes the
// size from the list, so there is no count to adjust when a code is added.
constexpr auto EnumEntriesOf(DetailCode*) {
  return std::to_array<engine::EnumEntry>({
#define X(name, number) {#name, number},
      VYREX_DETAIL_CODES(X)
#undef X
  });
}

}  // namespace vyrex
