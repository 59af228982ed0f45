/*
 * Declares the components through which the client signs in, buys, handles push and consents,
 * opens web pages and sends log records. Operations that wait on the platform return a Task to
 * co_await, while plain queries and commands return directly. Most results travel in a Held of a
 * type that is only declared here, so code that reads one needs the header that defines it. Web
 * pages answer with a plain WebState instead.
 */
#pragma once
// The publisher platform as the client sees it: five services that turn its calls into awaitable
// ones. A call that fails throws its own exception, which carries the result (exceptions.h).
//
//   auto result = co_await Managers::VyrexAuth().Login(vyrex::AuthPlatform::Google);

#include "app/base/held.h"
#include "platform_sdk/auth_types.h"
#include "platform_sdk/web_view_types.h"

namespace engine::platform {
// Used below only by reference and by pointer, so this declaration is enough.
struct StoreItem;
}

namespace vyrex {

// Incomplete types may stand in the declarations of functions, even by value, as VyrexSettings
// does in Initialize. Whoever calls such a function needs the full definition.
struct AuthResult;
struct IAPResult;
struct KobAlRemainTransaction;
struct LinkResult;
struct LocalPushSetting;
struct PushResult;
struct StoreProduct;
struct TermsResult;
struct VyrexAuthResult;
struct VyrexIAPSettings;
struct VyrexInitResult;
struct VyrexSettings;
// An enum can be declared ahead only with its underlying type, which has to agree with the one in
// its definition.
enum class PushPlatform : int;
enum class SendSMSType : int;
enum class StoreOption : int;
enum class TagKeyType : int;
enum class VerifySMSType : int;
enum class Zone : int;

}  // namespace vyrex

namespace client {

// Signing in, and who is signed in.
class VyrexAuthWrapper : public Component {
  COMPONENT(VyrexAuthWrapper, Component)
 public:
  // The settings are passed by value, so the caller's own object need not outlive the wait.
  Task<Held<vyrex::VyrexInitResult>> Initialize(vyrex::VyrexSettings settings);
  Task<Held<vyrex::AuthResult>> Login(vyrex::AuthPlatform authPlatform);
  // Takes the same type that Link returns, so the outcome of a link can be handed on to sign in.
  Task<Held<vyrex::AuthResult>> Login(Held<vyrex::LinkResult> linkResult);
  Task<Held<vyrex::AuthResult>> Logout(bool bSocialLogout,
                                       vyrex::AuthPlatform toKeep = vyrex::AuthPlatform::None);
  Task<Held<vyrex::LinkResult>> Link(vyrex::AuthPlatform authPlatform, bool overwrite);
  Task<Held<vyrex::LinkResult>> Unlink(vyrex::AuthPlatform authPlatform);
  Task<Held<vyrex::AuthResult>> SignUpEmail(std::string password);
  Task<Held<vyrex::AuthResult>> ChangeEmailPassword(std::string password);
  // These three return the result without throwing.
  Task<Held<vyrex::VyrexAuthResult>> GetChannelInfo(vyrex::AuthPlatform authPlatform);
  // As no exception reports a failure, the caller has to look at the result itself before it goes
  // on to ConfirmSMS.
  Task<Held<vyrex::VyrexAuthResult>> ReqSMS(std::string tfaDetailInfo, vyrex::SendSMSType smsType);
  Task<Held<vyrex::VyrexAuthResult>> ConfirmSMS(std::string code, vyrex::VerifySMSType verifyType);
  Task<vyrex::WebState> ShowAccessAuthority();

  bool IsInitialized() const;
  bool IsLoggedIn() const;
  // Texts are empty while nobody is signed in.
  std::string GetAccessToken() const;
  // Some web pages, such as certification and the loss limits, need a pid, so check for an empty
  // text before opening them with this one.
  std::string GetPID() const;
  bool ContainsProvider(vyrex::AuthPlatform providerType) const;
  // The list is a copy made at the call; it does not follow a later Link or Unlink.
  std::vector<std::pair<vyrex::AuthPlatform, std::string>> GetProviderList() const;
  bool IsGuestLogin() const;
  std::string GetVyrexVersion() const;
  vyrex::Zone GetZone() const;
  std::string GetCountryCode() const;
  std::string GetLanguageCode() const;
  std::string GetDeviceKey() const;
  std::string GetPlatformADID() const;
  int16_t GetChannelType() const;
  // There is no task or result here, so the caller has nothing to wait for.
  void RefreshVantryAccessToken();
  void RevokeAuthToken(vyrex::AuthPlatform authPlatform);
};

// Purchases; their results are in iap_result.h.
class VyrexIAPWrapper : public Component {
  COMPONENT(VyrexIAPWrapper, Component)
 public:
  Task<Held<vyrex::IAPResult>> Initialize(vyrex::VyrexIAPSettings settings);
  bool IsInitailized() const;
  Task<Held<vyrex::IAPResult>> BuyProductID(std::string productID, std::string guid);
  // The settings are not optional here. A plain WebViewSettings{} has every bar and button on,
  // while GetDefaultSettings turns off the control bar, the title bar, the floating back button
  // and the "not today" choice.
  Task<Held<vyrex::IAPResult>> OpenWebShop(std::string productID, int productPrice,
                                           vyrex::WebViewSettings settings);
  Task<Held<vyrex::KobAlRemainTransaction>> GetRemainTransactions();

  std::vector<vyrex::StoreProduct> GetStoreItemData() const;
  std::string GetReceiptData(const platform::StoreItem& product) const;
  // GetReceiptData takes the same type by reference, so test this pointer for null before passing
  // on what it points to.
  const platform::StoreItem* GetProductInfoFromLudraIAP(std::string_view productID) const;
  vyrex::StoreOption GetMarketOption() const;
  std::string GetCurrencyCode() const;
  std::string GetCountryCode() const;
  std::string GetLocaleCode() const;
};

// Push, local notifications and the player's consents. Where push is not available, the awaitable
// calls end at once with none.
class VyrexPushWrapper : public Component {
  COMPONENT(VyrexPushWrapper, Component)
 public:
  bool IsInitialized() const;
  void CancelLocalPush(std::string_view id);
  vyrex::PushPlatform GetPushPlatform() const;

  // An empty Held is an ordinary answer where push is not available, and no exception announces
  // it, so test it before reading.
  Task<Held<vyrex::PushResult>> Initialize();
  Task<Held<vyrex::PushResult>> GetPushToken();
  // Keep the returned text if the notification may have to be withdrawn, since CancelLocalPush
  // asks for an id.
  Task<std::string> SendLocalPushNotification(vyrex::LocalPushSetting pushData);  // its identifier
  Task<Held<vyrex::PushResult>> SendTargetPushNotification(std::string playfabID, std::string title,
                                                           std::string message);
  Task<Held<vyrex::PushResult>> SetTag(vyrex::TagKeyType tagKeyType, std::string tagValue);
  Task<Held<vyrex::PushResult>> GetTag(vyrex::TagKeyType tagKeyType);
  // Being a map, the body holds at most one answer for each kind of terms.
  Task<Held<vyrex::TermsResult>> UpdateTermsInfo(std::map<vyrex::TermsType, bool> body);
  Task<Held<vyrex::TermsResult>> GetTermsInfo(vyrex::TermsType termsType);
  Task<Held<vyrex::TermsResult>> GetTermsInfoAll();
};

// The platform's web pages. Each call ends with the state in which its page ended; one that
// cannot be opened ends with Fail.
class VyrexWebViewWrapper : public Component {
  COMPONENT(VyrexWebViewWrapper, Component)
 public:
  using WebState = vyrex::WebState;
  using Settings = std::optional<vyrex::WebViewSettings>;  // none: the default ones

  // Gives the state alone; when the page also returns a text, ShowWebViewForOptString is the call
  // that keeps it.
  Task<WebState> ShowWebView(std::string url, Settings settings);
  Task<vyrex::WebViewOptStringResult> ShowWebViewForOptString(std::string url, Settings settings);
  Task<WebState> ShowNotice(Settings settings);
  Task<WebState> ShowCoupon(Settings settings);
  Task<WebState> ShowGameGuide(Settings settings);
  // Close can also mean that there was nothing to show and no page appeared; the same holds for
  // ShowPromotion and ShowAccessAuthority.
  Task<WebState> ShowTermsInfo(Settings settings);
  Task<WebState> ShowPromotion(Settings settings);
  // Ends with Success, Close or Fail and no other state.
  Task<WebState> ShowWebViewCertification(vyrex::CertificationCallType callType, std::string pid,
                                          Settings settings);
  Task<WebState> ShowUPPInfo(Settings settings);
  // The pid comes before the game code here, while the two calls about loss limits take them the
  // other way round.
  Task<WebState> ShowUPPTest(std::string pid, int gameCode, Settings settings);
  Task<WebState> ShowCustomerInquiry(std::string pid, Settings settings);
  Task<WebState> ShowCustomerservice(std::string pid, Settings settings);
  Task<WebState> ShowVIPCustomerInquiry(std::string pid, Settings settings);
  Task<WebState> ShowVIPCustomerservice(std::string pid, Settings settings);
  // The game code is the number of a vyrex::GameCode, such as 2001 for Baccarat, because the page
  // is told the name that belongs to it.
  Task<WebState> ShowFirstSetLimitLoss(int gameCode, std::string pid, Settings settings);
  Task<WebState> ShowLimitLoss(int gameCode, std::string pid, Settings settings);
  Task<WebState> ShowAccessAuthority();

  void SetWebViewLocale(vyrex::WebViewLocaleCode code);
  // A lower-case text such as "en-us", which is the starting value, and not the enum's own
  // spelling en_US.
  std::string GetWebViewLocale() const;
  void CloseWebView();
};

// Log records of the game.
class VyrexLogWrapper : public Component {
  COMPONENT(VyrexLogWrapper, Component)
 public:
  // Returns nothing to await, so the caller is not told here what became of the record.
  void SendGameLog(std::string logID, std::string detailID, std::map<std::string, Json> logDic);
};

}  // namespace client
