#pragma once
// The platform's payment service. A verified receipt, or a payment on a shop's page, becomes an
// order, which stays pending until the game server consumes it. Orders are kept in the data folder.
//
//   if (auto order = PlatformService::Current().payments.Consume(pid, orderId)) Grant(*order);
#include "practice/platform/requests.h"

namespace client::practice {

class Payments {
 public:
  Payments();

  struct Product {
    std::string id;
    int price = 0;  // in won
  };
  std::vector<Product> products;  // what the stores sell; at first one for each price tier
  const Product* Find(std::string_view id) const;

  struct Order {
    RECORD(Order)
    std::string orderId, pid, productId;
    int price = 0;
    int64_t timeStamp = 0;
    std::string guid;           // the game server's id of the purchase; empty if it came again
    std::string receiptDigest;  // empty for a payment on the web
    bool isTaken = false;       // in this run: nobody gets it again
    bool isConsumed = false;    // nor in a later one
  };
  const std::vector<Order>& Orders() const { return orders_; }
  std::vector<Order> Pending(std::string_view pid) const;
  // Returns the player's order on the first call, and none on later ones.
  std::optional<Order> Consume(std::string_view pid, std::string_view orderId);
  // If set, it saves what an order has brought. Until that has succeeded and CloseTaken is called,
  // the order stays open in the data folder, so that a run that breaks off loses nothing.
  std::function<void()> saveGoods;
  void CloseTaken();
  const Order& Place(const std::string& pid, const Product& product, std::string guid = {},
                     std::string receiptDigest = {});

  web::Reply Answer(const web::Request& request, const web::Path& path, const std::string& pid);
  web::Reply ListWebOrders(const web::Request& request) const;

 private:
  web::Reply TakeReceipt(const web::Request& request, const std::string& pid);
  void Save() const;

  std::vector<Order> orders_;
};

}  // namespace client::practice
