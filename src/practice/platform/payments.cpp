/*
 * Turns receipts and web payments into orders, lists those still pending and hands each out once
 * to the player it belongs to. Place adds an order and writes the file; Consume marks it taken in
 * memory, and CloseTaken makes that lasting. Between these two steps saveGoods can store what the
 * order brought, so an interrupted run finds the order pending again. The web calls are built on
 * the same methods.
 */
#include "practice/platform/payments.h"

#include "engine/io/crypto.h"
#include "engine/text/datetime.h"
#include "practice/kept_file.h"

namespace client::practice {

// isTaken is left out because it holds for one run; the constructor derives it from isConsumed.
FIELDS(Payments::Order, orderId, pid, productId, price, timeStamp, guid, receiptDigest, isConsumed)

using vyrex::DetailCode;

namespace {

constexpr KeptFile<std::vector<Payments::Order>> kOrders{"orders"};

Json Described(const Payments::Order& order) {
  return Json::Object({{"orderId", order.orderId},
                       {"timeStamp", order.timeStamp},
                       {"productId", order.productId},
                       {"amount", 1},
                       {"currency", "KRW"},
                       {"price", order.price}});
}

}  // namespace

Payments::Payments() {
  // The id is built from the price: 1100 gives "krw_1100".
  for (int price : {1100, 3300, 5500, 11000, 33000, 55000, 110000})
    products.push_back({"krw_" + std::to_string(price), price});
  orders_ = kOrders.Read();
  // An order that was taken but never closed in an earlier run becomes pending again here.
  for (Order& order : orders_) order.isTaken = order.isConsumed;
}

void Payments::Save() const { kOrders.Write(orders_); }

// The pointer leads into products and is valid until that vector changes.
const Payments::Product* Payments::Find(std::string_view id) const {
  auto found = std::ranges::find(products, id, &Product::id);
  return found == products.end() ? nullptr : &*found;
}

std::vector<Payments::Order> Payments::Pending(std::string_view pid) const {
  std::vector<Order> pending;
  for (const Order& order : orders_)
    if (order.pid == pid && !order.isTaken) pending.push_back(order);
  return pending;
}

std::optional<Payments::Order> Payments::Consume(std::string_view pid, std::string_view orderId) {
  auto order = std::ranges::find(orders_, orderId, &Order::orderId);
  if (order == orders_.end() || order->pid != pid || order->isTaken) return std::nullopt;
  // Marked before saveGoods runs, so a nested call cannot get the order again. The iterator is
  // used after the callback, so saveGoods must not place an order, which could move the vector's
  // contents.
  order->isTaken = true;
  saveGoods ? saveGoods() : CloseTaken();
  return *order;
}

// exchange returns the old isConsumed: false against a taken order's true counts as new. The |=
// does not stop at the first hit, so every order is brought up to date, and the file is written
// only if something changed.
void Payments::CloseTaken() {
  bool isAnyNew = false;
  for (Order& order : orders_)
    isAnyNew |= std::exchange(order.isConsumed, order.isTaken) != order.isTaken;
  if (isAnyNew) Save();
}

// The id ends in 16 hex digits, from the digest or from 8 random bytes. The initialisers run in
// order, so the digest is read for the id before it is moved away. The returned reference lasts
// until the next order is added.
const Payments::Order& Payments::Place(const std::string& pid, const Product& product,
                                       std::string guid, std::string receiptDigest) {
  // The same receipt always makes the same order, even if the file of them is lost.
  orders_.push_back(
      {.orderId = "order-" + (receiptDigest.empty() ? crypto::Hex(crypto::RandomBytes(8))
                                                    : receiptDigest.substr(0, 16)),
       .pid = pid,
       .productId = product.id,
       .price = product.price,
       .timeStamp = DateTime::UtcNow().ToUnixSeconds(),
       .guid = std::move(guid),
       .receiptDigest = std::move(receiptDigest)});
  Save();
  return orders_.back();
}

// /kobal/STORE/TITLE/products, /kobal/STORE/TITLE/PID/receipt,
// /kobal/TITLE/PID/payment[/ID/consume]
web::Reply Payments::Answer(const web::Request& request, const web::Path& path,
                            const std::string& pid) {
  Json list = Json::Array();
  if (path[3] == "products") {
    for (const Product& product : products)
      list.Add(Json::Object(
          {{"productId", product.id}, {"name", product.id}, {"price", product.price}}));
    return web::Give(Json::Object({{"products", list}}));
  }
  // The receipt path names the store before the title, which puts the pid at index 3; in the
  // payment paths it is at index 2.
  if (path[3] == pid && path[4] == "receipt") return TakeReceipt(request, pid);
  if (path[2] != pid || path[3] != "payment") return web::Deny(DetailCode::UserNotFound, "pid");
  // A repeated consume finds nothing pending and is denied, not answered with 204 again.
  if (path[5] == "consume")
    return Consume(pid, path[4]) ? web::Reply{.status = 204}
                                 : web::Deny(DetailCode::InvalidOrderId, "no such pending order");
  for (const Order& order : Pending(pid)) list.Add(Described(order));
  return web::Give(Json::Object({{"purchases", list}}));
}

web::Reply Payments::TakeReceipt(const web::Request& request, const std::string& pid) {
  Json body = web::Body(request);
  const Json& purchase = body["payload"];
  const Product* product = Find(purchase["productId"].Text());
  if (!product || !purchase.Has("purchaseToken") || body["signature"].Text().empty())
    return web::Deny(DetailCode::InvalidReceiptData, "receipt");
  // A receipt comes again when the client has missed the answer; it makes no second order.
  std::string digest = crypto::Hex(crypto::Sha256(purchase["purchaseToken"].Text()));
  // A digest is never empty, so web payments, whose receiptDigest is empty, cannot match.
  auto known = std::ranges::find(orders_, digest, &Order::receiptDigest);
  if (known == orders_.end())
    return web::Give(Described(Place(pid, *product, body["guid"].Text(), digest)));
  // A known receipt is answered with its existing order only if it is this player's and not yet
  // taken.
  if (known->pid != pid) return web::Deny(DetailCode::AlreadyUsed, "of another player");
  if (known->isTaken) return web::Deny(DetailCode::AlreadyConsumed, "delivered already");
  return web::Give(Described(*known));
}

// The player comes from the body's PID, and prices go out as text: 1100 becomes "1100".
web::Reply Payments::ListWebOrders(const web::Request& request) const {
  Json list = Json::Array();
  for (const Order& order : Pending(web::Body(request)["PID"].Text()))
    list.Add(Json::Object({{"orderId", order.orderId},
                           {"itemCD", order.productId},
                           {"amtPay", std::to_string(order.price)}}));
  return web::Give(Json::Object({{"ResultCode", 200}, {"ResultMsg", list}}));
}

}  // namespace client::practice
