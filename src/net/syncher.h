#pragma once
// Pair a request with its answer by a key: CSyncher for a thread that blocks until the answer is
// there, CAsyncher for requests that are looked after now and then. From any thread. The client
// itself awaits answers with NetworkHelper.
#include <condition_variable>

#include "protocol/irux_msg.h"

namespace client::BaseConnector {

enum class ErrorCode : int32_t {
  BASE_SUCCESS = 0,
  BASE_ERROR_FLAG = 0x40100,
  BASE_ERROR_SYSTEM = 0x40101,
  BASE_ERROR_UNKNOWN = 0x40102,
  BASE_ERROR_CONFIG = 0x40103,
  BASE_ERROR_INVALID_PARAM = 0x40104,
  BASE_ERROR_TIMEOUT = 0x40105,
  BASE_ERROR_NOT_EXIST = 0x40106,
  BASE_ERROR_DUPLICATE = 0x40107,
  BASE_ERROR_NOT_ENOUGH_MEMORY = 0x40108,
  BASE_ERROR_NOT_SUPPORT = 0x40109,
  BASE_ERROR_NOT_INIT = 0x4010A,
  BASE_ERROR_INVALID_VALUE = 0x4010B,
  BASE_ERROR_INVALID_TYPE = 0x4010C,
  BASE_ERROR_COLLISION_KEY = 0x4010D,
  BASE_ERROR_NOT_EXIST_KEY = 0x4010F,
  BASE_ERROR_SOCKET_ERROR = 0x40110,
  BASE_ERROR_SOCKET_BINDING = 0x40111,
  BASE_ERROR_SOCKET_CLOSED = 0x40112,
  BASE_ERROR_CONNECT = 0x40113,
  BASE_ERROR_CLOSED = BASE_ERROR_SOCKET_CLOSED,
  BASE_ERROR_ALREADY_BIND = BASE_ERROR_SOCKET_BINDING,
  BASE_ERROR_INVALID_STATE = 0x40114,
};
ENUM_NAMES(ErrorCode, BASE_SUCCESS, BASE_ERROR_FLAG, BASE_ERROR_SYSTEM, BASE_ERROR_UNKNOWN,
           BASE_ERROR_CONFIG, BASE_ERROR_INVALID_PARAM, BASE_ERROR_TIMEOUT, BASE_ERROR_NOT_EXIST,
           BASE_ERROR_DUPLICATE, BASE_ERROR_NOT_ENOUGH_MEMORY, BASE_ERROR_NOT_SUPPORT,
           BASE_ERROR_NOT_INIT, BASE_ERROR_INVALID_VALUE, BASE_ERROR_INVALID_TYPE,
           BASE_ERROR_COLLISION_KEY, BASE_ERROR_NOT_EXIST_KEY, BASE_ERROR_SOCKET_ERROR,
           BASE_ERROR_SOCKET_BINDING, BASE_ERROR_SOCKET_CLOSED, BASE_ERROR_CONNECT,
           BASE_ERROR_CLOSED, BASE_ERROR_ALREADY_BIND, BASE_ERROR_INVALID_STATE)

// Its text is the code's name.
class BaseConnectorException : public std::runtime_error {
 public:
  explicit BaseConnectorException(ErrorCode code) : std::runtime_error(engine::EnumName(code)) {}
};

// A moment in milliseconds, in 31 bits.
class TickCount {
 public:
  TickCount() : tickCount_(GetCurrent()) {}
  static int32_t GetCurrent();

  int32_t SetCount() { return SetCount(GetCurrent()); }
  int32_t SetCount(int32_t tick) { return tickCount_.exchange(tick); }  // returns the former one
  int32_t GetCount() const { return tickCount_; }
  int32_t Diff(const TickCount& other) const {
    return this == &other ? 0 : Diff(GetCount(), other.GetCount());
  }
  // From second to first, also when the counter has begun anew in between.
  static int32_t Diff(int32_t first, int32_t second) {
    return first - second + (first < second ? std::numeric_limits<int32_t>::max() : 0);
  }

 private:
  std::atomic<int32_t> tickCount_;
};

struct SyncherItem {
  explicit SyncherItem(int64_t key) : key_(key) {}
  int64_t key_;
  ErrorCode errorCode_ = ErrorCode::BASE_SUCCESS;
  Msg<IRuxMsg> resMsg_;

 private:
  friend class CSyncher;
  std::condition_variable event_;
  bool isSet_ = false;
};

class CSyncher {
 public:
  // Wakes all waiting threads, and waits until they have left.
  ~CSyncher();

  // Afterwards the item holds the answer and its code, or BASE_ERROR_TIMEOUT.
  void WaitForEvent(const std::shared_ptr<SyncherItem>& item, int32_t milliSeconds);
  void SetEvent(int64_t key, Msg<IRuxMsg> resMsg, ErrorCode errorCode);
  void SetAllEvent();

 private:
  void WakeAll();

  std::mutex cs_;
  std::map<int64_t, std::shared_ptr<SyncherItem>> waitItems_;
  std::condition_variable left_;
};

class ASyncherItem {
 public:
  virtual ~ASyncherItem() = default;
  virtual void Process() {}
  void clear();

  int64_t key_ = 0;
  ErrorCode errorCode_ = ErrorCode::BASE_SUCCESS;
  TickCount registeredTickCount_;
  Msg<IRuxMsg> reqMsg_, resMsg_;
};

class CAsyncher {
 public:
  using Item = std::shared_ptr<ASyncherItem>;

  void Register(const Item& item, int64_t key);
  void UnRegister(int64_t key);
  Item PopItem(int64_t key);                    // none if it is not there
  std::vector<Item> PopItems(int32_t timeout);  // that have waited for more than so many ms

 private:
  std::mutex cs_;
  std::map<int64_t, Item> waitItems_;
};

}  // namespace client::BaseConnector
