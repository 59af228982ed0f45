#pragma once
// What every message is to the network layer. The messages themselves are generated from the *.msg
// files: Kavrin::Lobby::Login_Req is in "protocol/Kavrin/Lobby/Login_Req.h".
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/type.h"

namespace client {

class BodyReader;
class BodyWriter;

struct IRuxMsg;
// A received message: one instance, shared by all its handlers.
template <class T>
using Msg = std::shared_ptr<T>;

struct IRuxMsg {
  virtual ~IRuxMsg() = default;
  virtual uint32_t GetMessageId() const = 0;
  // With its namespaces: "Kavrin::Lobby::Login_Req".
  virtual std::string_view GetMessageName() const = 0;
  // Exactly what Save writes for the present contents.
  virtual int32_t GetLength() const = 0;
  virtual bool Save(BodyWriter& stream) const = 0;
  // Appends to lists: for a fresh message. Throws EndOfDataError where the body is too short.
  virtual bool Load(BodyReader& stream, bool bRequareByteOrder) = 0;
  virtual Msg<IRuxMsg> NewInstance() const = 0;
};

// What all instances of a generated class have in common.
struct MessageClass {
  uint32_t id;
  std::string_view name;
  Msg<IRuxMsg> (*create)();
  const engine::Class& (*fields)();
};

// Base of the generated classes.
struct RuxMessage : IRuxMsg {
  virtual const MessageClass& GetMessageClass() const = 0;
  uint32_t GetMessageId() const final { return GetMessageClass().id; }
  std::string_view GetMessageName() const final { return GetMessageClass().name; }
  bool Save(BodyWriter& stream) const final;
  Msg<IRuxMsg> NewInstance() const final { return GetMessageClass().create(); }

  // On the heap there is room in front of a message for what its shared pointers need, so that one
  // that is received takes a single allocation. std::make_shared does that too, but is much more to
  // compile for this many classes.
  static void* operator new(size_t size);
  static void operator delete(void* message);
  static Msg<IRuxMsg> Share(RuxMessage* made);  // by new

 protected:
  // Writes GetLength() bytes and returns their end.
  virtual uint8_t* Write(uint8_t* at) const = 0;
};

// A message with every field zero or empty. A few classes start with other values than that.
template <class T>
T Cleared() {
  if constexpr (requires { T::Zero(); })
    return T::Zero();
  else
    return T();
}

// First lines of every generated class. Init and Clear are templates so that only their callers pay
// for the copying they bring.
#define RUX_MESSAGE(Self, id, name, emptyLength, isFixed)                           \
  static constexpr uint32_t msgid_ = id;                                            \
  static constexpr std::string_view msgname_ = name;                                \
  static constexpr int32_t kEmptyLength = emptyLength; /* all lists, texts empty */ \
  static constexpr bool kFixedLength = isFixed;                                     \
  static const ::engine::Class& StaticClass();                                      \
  const ::client::MessageClass& GetMessageClass() const override;                   \
  int32_t GetLength() const override;                                               \
  uint8_t* Write(uint8_t* at) const override;                                       \
  bool Load(::client::BodyReader& stream, bool bRequareByteOrder) override;         \
  template <class T = Self>                                                         \
  void Init() {                                                                     \
    *this = T();                                                                    \
  }                                                                                 \
  template <class T = Self>                                                         \
  void Clear() {                                                                    \
    *this = ::client::Cleared<T>();                                                 \
  }

}  // namespace client
