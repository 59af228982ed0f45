#pragma once
// Purchases that were paid but not yet delivered.

#include "platform_sdk/result.h"

namespace vyrex {

struct KobAlItemData {
  std::string OrderId;
  double TimeStamp = 0;
  std::string ProductId;
  int Amount = 0;
  std::string Currency;
  double Price = 0;
};

struct KobAlRemainTransaction {
  vyrex::ResultCode ResultCode = vyrex::ResultCode::Success;
  std::string ErrorMessage;
  std::vector<KobAlItemData> RemainTransactionList;
};

}  // namespace vyrex
