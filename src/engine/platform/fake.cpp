/*
 * Stands in for the phone's services: store, publisher's library, accounts, reports, hub, Android
 * classes, permissions and notifications. FakePhone installs most of them in Platform::Current()
 * and has hubs made on demand. The fakes record what they are asked in lists and take their
 * answers from fields and hooks that can be set beforehand. Many callbacks go through Later, so
 * what is read inside such a callback can still be changed after the request. Purchases follow the
 * longest path: they stay open, across runs if a file is set, until the listener completes them or
 * ConfirmPending is called.
 */
#include "engine/platform/fake.h"

#include <fmt/format.h>

#include "engine/io/crypto.h"
#include "engine/io/saved.h"

namespace engine::platform {

namespace {

std::string ToJson(const Properties& properties) {
  Json all = Json::Object();
  for (const auto& [key, value] : properties) all.Set(key, value);
  return all.Write();
}

// In the form in which the device's store gives them. A token never comes again, even if the
// store's file is lost and its numbers begin anew.
std::string MakeReceipt(const StoreItem& item) {
  // The purchase is JSON as text within the payload, which is again text within the receipt, so a
  // reader must parse three times. For "tx-1" the order is "order-tx-1" and the token
  // "token-tx-1-" with 16 random hex digits.
  Json purchase =
      Json::Object({{"orderId", "order-" + item.transactionId},
                    {"productId", item.id},
                    {"purchaseState", 0},
                    {"purchaseToken", fmt::format("token-{}-{}", item.transactionId,
                                                  crypto::Hex(crypto::RandomBytes(8)))}});
  Json payload = Json::Object({{"json", purchase.Write()}, {"signature", "signature"}});
  return Json::Object({{"Store", "GooglePlay"},
                       {"TransactionID", item.transactionId},
                       {"Payload", payload.Write()}})
      .Write();
}

}  // namespace

// --- store --------------------------------------------------------------------------------------

struct SavedStore {
  // What must survive a run: the counter, so that transaction ids go on from the last one, and the
  // purchases not yet confirmed.
  RECORD(SavedStore)
  int transactions = 0;
  std::vector<StoreItem> open;
};
FIELDS(SavedStore, transactions, open)

void FakeStore::Initialize(std::vector<std::string> consumableIds,
                           std::shared_ptr<StoreListener> listener) {
  listener_ = std::move(listener);
  // A stock that is already there is kept, and the ids passed in are then ignored.
  if (stock_.empty())
    for (std::string& id : consumableIds) {
      stock_.push_back(
          {.id = std::move(id), .priceText = "₩1,100", .isoCurrency = "KRW", .price = 1100});
      // Lets the hook change the default price before anyone sees the item.
      if (setPrice) setPrice(stock_.back());
    }
  Later([this] {
    // Happens only if there was neither a stock nor an id to make one from.
    if (stock_.empty())
      return listener_->OnInitializeFailed(StoreInitFail::NoProductsAvailable, std::nullopt);
    listener_->OnInitialized();
    // Goes through a copy, because Redeliver may confirm a purchase and so erase it from open_
    // during the loop. OnInitialized comes first, so the listener is ready for purchases left from
    // an earlier run.
    for (const StoreItem& item : std::vector(open_)) Redeliver(item.transactionId);
  });
}

const StoreItem* FakeStore::Find(std::string_view id) const {
  auto found = std::ranges::find(stock_, id, &StoreItem::id);
  return found == stock_.end() ? nullptr : &*found;
}

void FakeStore::InitiatePurchase(std::string_view id) {
  const StoreItem* known = Find(id);
  // Copied, since the pointer leads into stock_, which may have changed when the callback runs. An
  // unknown id still gets an item, so that the refusal can name it.
  StoreItem item = known ? *known : StoreItem{.id = std::string(id)};
  Later([this, item, isKnown = known != nullptr] {
    // failure_ is read when the callback runs and isn't cleared, so it meets later purchases too.
    // An unknown product is refused as unavailable whatever failure_ says, and failure_ is read
    // only when it is set.
    if (!isKnown || failure_)
      Refuse(item, isKnown ? *failure_ : PurchaseFail::ProductUnavailable);
    else if (onPurchase)
      onPurchase(item);
    else
      Pay(item);
  });
}

void FakeStore::Pay(StoreItem item) {
  // The id must be set before MakeReceipt, which builds the order and the token from it. The first
  // purchase of a new store is "tx-1".
  item.transactionId = fmt::format("tx-{}", ++transactions_);
  item.receipt = MakeReceipt(item);
  open_.push_back(item);
  // Saved before the listener hears of it. If the run ends in between, the purchase is still in
  // the file and Initialize delivers it again.
  Save();
  Redeliver(item.transactionId);
}
void FakeStore::Refuse(const StoreItem& item, PurchaseFail reason) {
  listener_->OnPurchaseFailed(item, reason, std::nullopt);
}

void FakeStore::KeepIn(std::string path) {
  path_ = std::move(path);
  // Replaces the counter and the open purchases in memory, so call it before the first purchase. A
  // missing or damaged file gives 0 and none.
  SavedStore saved = ReadSavedFile<SavedStore>(path_);
  transactions_ = saved.transactions;
  open_ = std::move(saved.open);
}
void FakeStore::Save() const {
  if (path_.empty()) return;
  Try("the store's file", [this] {  // a full disk must not keep what has been paid
    files::Write(path_, WriteRecord(SavedStore{transactions_, open_}), files::Durable::Yes);
  });
}

void FakeStore::Redeliver(std::string_view transactionId) {
  auto found = std::ranges::find(open_, transactionId, &StoreItem::transactionId);
  // Already confirmed, so there is nothing to deliver.
  if (found == open_.end()) return;
  StoreItem item = *found;  // the listener may confirm it at once
  // Any other result leaves the purchase open. If the listener has confirmed it within the call,
  // ConfirmPending finds nothing more to erase.
  if (listener_->ProcessPurchase(item) == Processing::Complete) ConfirmPending(item.transactionId);
}

void FakeStore::ConfirmPending(std::string_view transactionId) {
  // The id is read again after the erasing, so it must not point into open_; Redeliver passes that
  // of its own copy. Only an id that was open is added to confirmed_, so a repeated call doesn't
  // list it twice.
  if (std::erase_if(open_, [&](auto& item) { return item.transactionId == transactionId; }))
    confirmed_.emplace_back(transactionId);
  Save();
}

// --- publisher's library ------------------------------------------------------------------------

namespace {
// An empty text stands for a failure, so clearing a field such as pushToken makes its request end
// in OnError.
void AnswerProxy(NativeProxy& proxy, const std::string& text) {
  if (text.empty())
    Later(proxy.OnError, std::string("none"));
  else
    Later(proxy.OnSuccess, text);
}
}  // namespace

void FakeLibrary::AnswerPage(int number, Properties answer) {
  // The number is that of the request being answered, sent as text. It replaces any entry of this
  // name in the answer.
  answer["callBackNum"] = std::to_string(number);
  Answer("Callback", ToJson(answer));
}

void FakeLibrary::Show(Page page) {
  pages_.push_back(page);
  // The hook gets the local copy, so it may open another page even though pages_ grows meanwhile.
  if (onPage) onPage(page);
}
void FakeLibrary::ShowWebView(std::string url, int number) {
  Show({.number = number, .url = std::move(url)});
}
void FakeLibrary::ShowWebView(std::string url, std::string settingsJson, int number) {
  Show({.number = number, .url = std::move(url), .settingsJson = std::move(settingsJson)});
}
void FakeLibrary::ShowWebView(int mode, std::string settingsJson, int number, std::string url) {
  Show({.number = number,
        .mode = mode,
        .url = url.empty() ? urls_[mode] : std::move(url),
        .settingsJson = std::move(settingsJson)});
}
void FakeLibrary::ShowWebViewWithHTML(std::string url, std::string page, std::string settingsJson,
                                      int number) {
  Show({.number = number,
        .url = std::move(url),
        .html = std::move(page),
        .settingsJson = std::move(settingsJson)});
}
void FakeLibrary::CloseWebView() {
  calls.push_back("CloseWebView");
  if (onClose) onClose();
}

void FakeLibrary::GetAndroidADIDInternal(NativeProxy proxy, int) {
  AnswerProxy(proxy, advertisingId);
}
void FakeLibrary::GetLocalTimeZone(NativeProxy proxy) { AnswerProxy(proxy, timeZoneJson); }
void FakeLibrary::OpenProfileGallery(NativeProxy proxy) { AnswerProxy(proxy, pickedPicture); }
void FakeLibrary::GetFCMToken(NativeProxy proxy) { AnswerProxy(proxy, pushToken); }

void FakeLibrary::SetClientID(std::string id) { calls.push_back("SetClientID " + id); }
void FakeLibrary::SetBrowseList(std::string json) { calls.push_back("SetBrowseList " + json); }
void FakeLibrary::SetURL(int mode, std::string url) {
  // Recorded first, because the next line moves the address away.
  calls.push_back(fmt::format("SetURL {} {}", mode, url));
  urls_[mode] = std::move(url);
}
void FakeLibrary::SetLanguage(std::string code) { calls.push_back("SetLanguage " + code); }

void FakeLibrary::BuildNotiWithJSonData(std::string json, int number) {
  // The counter gives the work ids "1", "2" and so on. The answer carries the id in OptString and
  // the caller's own number in callBackNum.
  std::string id = std::to_string(++notifications_);
  scheduled_[id] = std::move(json);
  Answer("OnRegisterLocalPush",
         ToJson({{"callBackNum", std::to_string(number)}, {"OptString", id}}));
}
void FakeLibrary::CancelScheduledPushByWorkId(std::string id) {
  // The work id has precedence. If "1" was given to a notification whose JSON has the id "7",
  // either text cancels it, but "7" is looked for in the JSON only if no work id is "7".
  if (scheduled_.erase(id)) return;
  // The notification's own id will do as well.
  std::erase_if(scheduled_, [&](const auto& entry) {
    // An entry whose JSON can't be parsed doesn't match and stays scheduled.
    std::optional<Json> json = Json::TryParse(entry.second);
    return json && (*json)["id"].Text() == id;
  });
}

// --- accounts -----------------------------------------------------------------------------------

void FakeGameServices::SignInSilently(std::function<void(std::string)> done) {
  // The answer is settled at the time of the call, before a SignIn still waiting in Later has its
  // effect.
  Later(std::move(done), std::string(signedIn ? "Success" : "SignInRequired"));
}
void FakeGameServices::SignIn(std::function<void(bool, std::string)> done) {
  Later([this, done = std::move(done)] {
    // Decided before the error is handed over and cleared. An error passed to a callback therefore
    // fails one attempt, and the next succeeds.
    signedIn = error.empty();
    if (done) done(signedIn, std::exchange(error, ""));
  });
}

void FakeSocialNetwork::Initialize(std::function<void()> done) {
  initialized_ = true;
  Later(std::move(done));
}
void FakeSocialNetwork::SignIn(std::function<void(Answer)> done) {
  Later([this, done = std::move(done)] {
    signedIn = !next.cancelled && next.error.empty();
    // The prepared answer is used up, and the following request gets a default one unless `next`
    // is set again.
    if (done) done(std::exchange(next, {}));
  });
}
void FakeSocialNetwork::GraphGet(std::string, std::function<void(Answer)> done) {
  // Takes the answer at the time of the call, unlike SignIn, which takes it when its callback
  // runs. The path asked for plays no part.
  Later(std::move(done), std::exchange(next, {}));
}

// --- reports ------------------------------------------------------------------------------------

void FakeAttribution::TrackEvent(std::string name, Properties properties) {
  reports.push_back({std::move(name), std::move(properties)});
}
void FakeAttribution::TrackRevenue(std::string currency, double amount, std::string receipt,
                                   std::string signature) {
  // Revenue goes into the same list as the events, under a fixed name and with the amount as text,
  // so the order among all reports is kept.
  reports.push_back({"revenue",
                     {{"currency", currency},
                      {"amount", fmt::format("{}", amount)},
                      {"receipt", receipt},
                      {"signature", signature}}});
}
void FakeAttribution::TrackPurchase(std::string productId, std::string currency, double price,
                                    std::string transactionId, bool restored) {
  reports.push_back({"purchase",
                     {{"productId", productId},
                      {"currency", currency},
                      {"price", fmt::format("{}", price)},
                      {"transactionId", transactionId},
                      {"restored", restored ? "true" : "false"}}});
}

void FakeTelemetry::TrackEvent(std::string name, Properties properties) {
  reports.push_back({std::move(name), std::move(properties)});
}
void FakeTelemetry::TrackException(std::string kind, std::string stack, std::string text) {
  reports.push_back({"exception", {{"kind", kind}, {"stack", stack}, {"text", text}}});
}

void FakeCrashReporter::CheckDependencies(std::function<void(std::string)> done) {
  Later(std::move(done), std::string("Available"));
}

// --- hub ----------------------------------------------------------------------------------------

void FakeHub::Call(const std::string& method, std::string json) {
  // A method without a handler is ignored.
  if (auto handler = handlers_.find(method); handler != handlers_.end())
    Later(handler->second, std::move(json));
}
void FakeHub::Connect() {
  // The state changes at once, while OnConnected goes through Later. Code that looks at the state
  // can therefore see Connected before the event arrives; Close works the same way.
  state_ = HubState::Connected;
  Later(OnConnected);
}
void FakeHub::Close() {
  state_ = HubState::Closed;
  Later(OnClosed);
}
void FakeHub::Send(std::string method, std::vector<std::string> argumentsJson) {
  sent.push_back({std::move(method), std::move(argumentsJson)});
}

// --- Android ------------------------------------------------------------------------------------

Value FakeAndroidObject::Call(std::string_view method, std::vector<Value> arguments) {
  // Recorded before the lookup, so calls that end in the exception are listed too.
  calls.emplace_back(method);
  auto found = methods.find(method);
  if (found == methods.end()) throw std::runtime_error("no method " + std::string(method));
  return found->second(arguments);
}
Value FakeAndroidObject::Get(std::string_view field) {
  auto found = fields.find(field);
  if (found == fields.end()) throw std::runtime_error("no field " + std::string(field));
  return found->second;
}
FakeAndroidObject& FakeAndroid::Add(std::string name) {
  // A known name gives the existing object, so its methods and fields can be added in several
  // steps.
  auto& added = classes[std::move(name)];
  if (!added) added = std::make_shared<FakeAndroidObject>();
  return *added;
}
AndroidRef FakeAndroid::FindClass(std::string_view name) {
  auto found = classes.find(name);
  // Null is the normal answer for a class that nobody has added.
  return found == classes.end() ? nullptr : found->second;
}

// --- the phone's small services -----------------------------------------------------------------

bool FakePermissions::IsGranted(std::string_view permission) const {
  return granted.contains(permission);
}
void FakePermissions::Request(std::vector<std::string> permissions, std::function<void()> done) {
  Later([this, permissions = std::move(permissions), done = std::move(done)] {
    for (const std::string& permission : permissions) {
      asked.push_back(permission);
      // A refused permission is listed in `asked` but not granted. The callback isn't told which
      // were refused; the caller has to ask IsGranted.
      if (!refused.contains(permission)) granted.insert(permission);
    }
    if (done) done();
  });
}

void FakeGallery::SavePicture(Ref<Texture>, std::string album, std::string fileName,
                              std::function<void(Permission)> done) {
  // Without permission nothing is recorded, but the callback still gets the permission as its
  // answer.
  if (permission == Permission::Granted) saved.push_back(album + "/" + fileName);
  Later(std::move(done), permission);
}

void FakeOffers::Initialize(std::string mode, std::string station, std::string user) {
  calls.push_back(fmt::format("Initialize {} {} {}", mode, station, user));
}
void FakeOffers::ShowOffers(std::string mode, std::string station, std::string user, std::string,
                            std::string sex, int age) {
  calls.push_back(fmt::format("ShowOffers {} {} {} {} {}", mode, station, user, sex, age));
}
void FakeOffers::ShowRewardedVideo(std::string mode) {
  calls.push_back("ShowRewardedVideo " + mode);
}

PendingNotification* FakeNotifications::Schedule(Notification notification) {
  // Keeps pending_ sorted by delivery time, which DeliverNext relies on. Equal times stay in the
  // order of scheduling: a new 20 among 10, 20 and 30 goes between 20 and 30.
  auto later = std::ranges::upper_bound(
      pending_, notification.deliveryTime, {},
      [](const PendingNotification& p) { return p.notification.deliveryTime; });
  // The pointer leads into pending_, so use it only until the list next changes.
  return &*pending_.insert(later, {.notification = std::move(notification)});
}
void FakeNotifications::Cancel(int id) {
  std::erase_if(pending_, [&](auto& pending) { return pending.notification.id == id; });
}
void FakeNotifications::DeliverNext() {
  if (pending_.empty()) return;
  // Takes the earliest without looking at the clock. It leaves the list before the event is
  // raised, so a handler may schedule or cancel others.
  PendingNotification next = std::move(pending_.front());
  pending_.erase(pending_.begin());
  OnDelivered.Raise(next);
}

// --- all ----------------------------------------------------------------------------------------

FakePhone::FakePhone()
    : store(Install<FakeStore>(Platform::Current().store)),
      library(Install<FakeLibrary>(Platform::Current().library)),
      gameServices(Install<FakeGameServices>(Platform::Current().gameServices)),
      socialNetwork(Install<FakeSocialNetwork>(Platform::Current().socialNetwork)),
      attribution(Install<FakeAttribution>(Platform::Current().attribution)),
      telemetry(Install<FakeTelemetry>(Platform::Current().telemetry)),
      crashReporter(Install<FakeCrashReporter>(Platform::Current().crashReporter)),
      android(Install<FakeAndroid>(Platform::Current().android)),
      permissions(Install<FakePermissions>(Platform::Current().permissions)),
      gallery(Install<FakeGallery>(Platform::Current().gallery)),
      notifications(Install<FakeNotifications>(Platform::Current().notifications)),
      offers(Install<FakeOffers>(Platform::Current().offers)) {
  // Shares the list of hubs instead of capturing the phone, so each hub made here can be found
  // through `hubs`, and the function doesn't depend on the FakePhone still being there.
  Platform::Current().makeHub = [made = hubs](std::string url) {
    return made->emplace_back(std::make_shared<FakeHub>(std::move(url)));
  };
}

}  // namespace engine::platform
