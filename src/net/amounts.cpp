/*
 * Clamps the integers of a message in place by walking its schema, records field by field and
 * lists element by element, with two overloads that call each other for nested records.
 */
#include "net/amounts.h"

#include "protocol/irux_msg.h"

namespace client {

namespace {

constexpr int64_t kMost = 100'000'000'000'000'000;  // far more than anybody owns
// Two of these still add up within int32_t: 2,000,000,000 is below 2,147,483,647.
constexpr int32_t kMostCounted = 1'000'000'000;

void Limit(const Class& record, void* value);

void Limit(const Type& type, void* value) {
  if (type.kind == Kind::Record) return Limit(type.record(), value);
  if (type.kind == Kind::List || type.kind == Kind::Array)
    for (size_t i = 0; i < type.count(value); ++i) Limit(*type.element, type.at(value, i));
  if (type.kind != Kind::Int) return;
  if (type.size == sizeof(int32_t) && type.isSigned) {
    auto& count = *static_cast<int32_t*>(value);
    count = std::clamp(count, -kMostCounted, kMostCounted);
  }
  // Unsigned 32-bit numbers and smaller ones leave here unchanged.
  if (type.size != sizeof(int64_t)) return;
  if (type.isSigned) {
    auto& amount = *static_cast<int64_t*>(value);
    amount = std::clamp(amount, -kMost, kMost);
  } else {
    auto& amount = *static_cast<uint64_t*>(value);
    amount = std::min<uint64_t>(amount, kMost);
  }
}

void Limit(const Class& record, void* value) {
  record.EachField([&](const Field& field) {
    // An exact record or list is skipped with everything inside it.
    if (!field.exact) Limit(*field.type, static_cast<char*>(value) + field.offset);
  });
}

}  // namespace

void LimitAmounts(IRuxMsg& message) {
  if (auto* generated = dynamic_cast<RuxMessage*>(&message))
    Limit(generated->GetMessageClass().fields(), generated);
}

}  // namespace client
