#include "practice/platform/phone.h"

#include "engine/content/word_table.h"
#include "engine/io/files.h"
#include "engine/text/format.h"
#include "engine/text/text.h"
#include "platform_sdk/web_view_types.h"
#include "practice/platform/practice_ads.h"
#include "practice/platform/practice_offers.h"
#include "practice/platform_service.h"
#include "practice/shop/shop.h"
#include "terminal/commands.h"

namespace client::practice {

using platform::FakeLibrary;
using vyrex::WebState;
using vyrex::WebViewMode;

namespace {

// A page as the player sees it, and what its answers tell the client.
class WebPage {
 public:
  WebPage(FakeLibrary& library, FakeLibrary::Page page)
      : library_(library), page_(std::move(page)) {}

  WebViewMode Mode() const {
    return page_.mode < 0 ? WebViewMode::None : static_cast<WebViewMode>(page_.mode);
  }
  // Without the query, which may hold a token.
  std::string Address() const { return page_.url.substr(0, page_.url.find('?')); }
  std::vector<std::string> Lines() const;  // what it is about, and where it is
  std::vector<PhoneSheet::Choice> Choices() const;
  void Answer(WebState state, platform::Properties values = {}) const;

 private:
  PhoneSheet::Choice Choice(std::string name, WebState state,
                            platform::Properties values = {}) const {
    return {std::move(name), [*this, state, values] { Answer(state, values); }};
  }
  std::vector<PhoneSheet::Choice> ChoicesByAddress() const;
  std::vector<PhoneSheet::Choice> ShopChoices(std::string_view query, std::string productField,
                                              WebState paid, WebState failed) const;
  std::string FormField(std::string_view name) const;

  FakeLibrary& library_;
  FakeLibrary::Page page_;
};

void WebPage::Answer(WebState state, platform::Properties values) const {
  values["WebViewState"] = std::to_string(static_cast<int>(state));
  values["WebLocation"] = Mode() == WebViewMode::None ? Address() : EnumName(Mode());
  library_.AnswerPage(page_.number, std::move(values));
}

// A field of the form that the client's own page sends.
std::string WebPage::FormField(std::string_view name) const {
  static const text::Pattern kInput(R"re(\.name = "(.*)"\s+elem\d+\.value = "(.*)")re");
  for (const text::Pattern::Match& input : kInput.FindAll(page_.html))
    if (input.groups[0] == name) return std::string(input.groups[1]);
  return {};
}

platform::Properties Consents(bool toAll) {
  platform::Properties consents{{"requiredCheck", "true"}};
  for (const char* name : {"marketingAgreement", "smsAgreement", "pushAgreement",
                           "nightPushAgreement", "gamePushAgreement"})
    consents[name] = toAll ? "true" : "false";
  return consents;
}

std::vector<PhoneSheet::Choice> WebPage::Choices() const {
  std::vector<PhoneSheet::Choice> choices;
  switch (Mode()) {
    case WebViewMode::None: choices = ChoicesByAddress(); break;
    case WebViewMode::TermsInfo:
      choices = {Choice("Agree to all", WebState::Success, Consents(true)),
                 Choice("Agree to what is required", WebState::Success, Consents(false))};
      break;
    case WebViewMode::Certification:
    case WebViewMode::CertificationForUnresist:
    case WebViewMode::CertificationForReleaseDormancy:
    case WebViewMode::CertificationForCertOnly:
      choices = {Choice("Prove who you are", WebState::Success),
                 Choice("Fail the check", WebState::Fail)};
      break;
    case WebViewMode::SetLimitLose:
    case WebViewMode::LimitLose:
    case WebViewMode::UPPTest:
    case WebViewMode::Coupon: choices = {Choice("Send the form", WebState::Success)}; break;
    default: break;
  }
  choices.push_back(Choice("Close the page", WebState::Close));
  return choices;
}

std::vector<PhoneSheet::Choice> WebPage::ChoicesByAddress() const {
  std::string address = Address();
  std::string shop = page_.html.empty() ? page_.url : FormField("RedirectURL");
  if (shop.empty()) shop = page_.url;
  std::string query = shop.substr(shop.find('?') + 1);
  if (address.ends_with("/purchase"))
    return ShopChoices(query, "product", WebState::WebPurchaseSuccess, WebState::WebPurchaseFail);
  if (shop.find("/pages/onestore?") != shop.npos)
    return ShopChoices(query, "item", WebState::Success, WebState::Fail);
  if (!web::Field(query, "nositegood").empty())
    return ShopChoices(query, "nositegood", WebState::WebPurchaseSuccess, WebState::Fail);

  bool isWebAccount = address.ends_with("/pages/vantry");
  if (isWebAccount || address.find("/Platform/Login/") != address.npos) {
    std::string provider = isWebAccount ? "VanTry" : address.substr(address.rfind('/') + 1);
    std::string token = "practice-sign-in-" + address.substr(address.rfind('/') + 1);
    // The client leaves it to the provider's page to say why.
    auto refuse = [*this, provider] {
      Platform::Current().OnMissingPage.Raise(Say("{0} has refused the sign-in.", provider));
      Answer(WebState::Fail);
    };
    return {
        Choice("Sign in", isWebAccount ? WebState::VanTryLogin : WebState::VyrexAuthWebSocialLogin,
               {{"AccessToken", token}, {"IDToken", token}}),
        {"Fail to sign in", refuse}};
  }
  for (auto [ending, button] : {std::pair("/exchange", "Exchange"), {"/christmas", "Play"}})
    if (address.ends_with(ending))
      return {Choice(button, WebState::Success, {{"OptString", "practice"}}),
              Choice("Fail to load", WebState::Fail)};
  return {};
}

std::vector<std::string> WebPage::Lines() const {
  constexpr std::pair<WebViewMode, std::string_view> kByMode[] = {
      {WebViewMode::AccessAuthority, "What the game may use on this phone."},
      {WebViewMode::TermsInfo,
       "The terms of use. Without your consent they come again at the next sign-in."},
      {WebViewMode::Notice, "The operator's news."},
      {WebViewMode::GameGuide, "How each game is played. In the lobby: \"How to play\"."},
      {WebViewMode::Customerservice, "Answers to common questions."},
      {WebViewMode::VIPCustomerservice, "Answers to common questions."},
      {WebViewMode::CustomerInquiry, "A letter to the operator."},
      {WebViewMode::VIPCustomerInquiry, "A letter to the operator."},
      {WebViewMode::UPPInfo, "What play protection is for."},
      {WebViewMode::UPPTest, "Some questions on how you play."},
      {WebViewMode::LimitLose, "The form halves what you may lose on a day."},
      {WebViewMode::SetLimitLose, "The form halves what you may lose on a day."},
      {WebViewMode::Certification, "A check of who you are."},
      {WebViewMode::CertificationForUnresist, "A check of who you are."},
      {WebViewMode::CertificationForReleaseDormancy, "A check of who you are."},
      {WebViewMode::CertificationForCertOnly, "A check of who you are."}};
  constexpr std::pair<std::string_view, std::string_view> kByAddress[] = {
      {"/exchange", "Each exchange brings 100,000,000 FyxCoins from the PC games."},
      {"/christmas",
       "Each game takes a ticket and brings 50,000 chips into your storage box. Without a ticket "
       "there is nothing to win."},
      {"/use", "The terms of use."},
      {"/privacy", "What the operator keeps of you, and why."}};
  std::vector<std::string> lines;
  for (auto [mode, words] : kByMode)
    if (mode == Mode()) lines.emplace_back(words);
  for (auto [ending, words] : kByAddress)
    if (Mode() == WebViewMode::None && Address().ends_with(ending)) lines.emplace_back(words);
  lines.push_back(Address());
  return lines;
}

// A shop sells only its own products, and only to a player with a valid token.
std::vector<PhoneSheet::Choice> WebPage::ShopChoices(std::string_view query,
                                                     std::string productField, WebState paid,
                                                     WebState failed) const {
  PlatformService& service = PlatformService::Current();
  const Payments::Product* product = service.payments.Find(web::Field(query, productField));
  const PlatformService::Account* buyer =
      service.FindByToken(FormField("sessionTicket") + web::Field(query, "accessToken"));
  if (!buyer) buyer = service.FindByProvider("VanTry", FormField("AccessToken"));
  if (!product || !buyer) return {Choice("The shop refuses", failed)};
  auto pay = [*this, paid, pid = buyer->pid, product = *product] {
    Answer(paid, {{"OptString", PlatformService::Current().payments.Place(pid, product).orderId}});
  };
  return {{"Pay", pay}, Choice("Decline the card", failed)};
}

}  // namespace

Phone::Phone()
    : store(platform::Install<platform::FakeStore>(Platform::Current().store)),
      library(platform::Install<FakeLibrary>(Platform::Current().library)) {
  store.KeepIn(files::DataFolder() + "/practice/store.json");
  store.setPrice = [](platform::StoreItem& item) {
    if (const Payments::Product* product = PlatformService::Current().payments.Find(item.id)) {
      item.price = product->price;
      item.priceText = "₩" + ToText(product->price, "N0", InvariantCulture());
    }
  };
  store.onPurchase = [this](const platform::StoreItem& item) { AskForPayment(item); };

  Platform::Current().offers = std::make_unique<PracticeOffers>();
  library.pushToken = "practice-push-token";
  library.advertisingId = "00000000-0000-4000-8000-000000000001";
  library.timeZoneJson = R"({"id":"Asia/Seoul","baseUtcOffset":"540","displayName":"+09:00",)"
                         R"("standardDisplayName":"Korea Standard Time"})";
  library.onPage = [this](const FakeLibrary::Page& page) { ShowPage(page); };
  library.onClose = [this] {
    if (page_) page_->Dismiss();
  };

  Platform::Current().makeHub = [](std::string) {
    return PlatformService::Current().chat.MakeConnection();
  };
  vyrex::Ads::SetProvider(vyrex::AdsPlatform::AdMob,
                          [] { return std::make_shared<PracticeAds>(); });
}

void Phone::AskForPayment(const platform::StoreItem& item) {
  using platform::PurchaseFail;
  std::string name = Shop::Current().NameOfLatest(item.id);
  PhoneSheet::Show(
      "Store", {Say("{0} for {1} (practice: nothing is charged)", name, item.priceText)},
      {{"Pay", [this, item] { store.Pay(item); }},
       {"Decline the card", [this, item] { store.Refuse(item, PurchaseFail::PaymentDeclined); }},
       {"Cancel the payment", [this, item] { store.Refuse(item, PurchaseFail::UserCancelled); }}});
}

void Phone::ShowPage(const FakeLibrary::Page& request) {
  if (page_) page_->Dismiss();  // there is one web view
  WebPage page(library, request);
  page.Answer(WebState::Open);
  bool isWelcome = page.Mode() == WebViewMode::AccessAuthority ||
                   page.Mode() == WebViewMode::TermsInfo || page.Mode() == WebViewMode::Notice;
  if (isWelcome && !showsWelcomePages) return page.Choices().front().act();
  page_ = PhoneSheet::Show("WebPage", page.Lines(), page.Choices());
}

COMMAND(pages, "all", "show the permission notice, the terms and the news; scripts skip them") {
  if (arguments != "all") throw CommandError(Say("say pages all"));
  if (!App::Current().FindState<Phone>()) throw CommandError(Say("there is no practice phone"));
  Phone::Current().showsWelcomePages = true;
  return "";
}

}  // namespace client::practice
