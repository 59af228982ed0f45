// Any numbers as the answer to a spin. The machine may log errors and give up, but not crash.
#include <fuzzer/FuzzedDataProvider.h>

#include "engine/text/json.h"
#include "slots/slot_rig.h"

using namespace slots;

namespace {

int64_t AnyNumber(FuzzedDataProvider& bytes) {
  constexpr int64_t kExtremes[] = {INT32_MIN, INT32_MAX, INT64_MIN, INT64_MAX, 1'000'000};
  int small = bytes.ConsumeIntegralInRange(-1, 20);
  return small < 20 ? small : bytes.PickValueInArray(kExtremes);
}

// A value that fits the type, so that the reader lets it through.
Json AnyValue(const Type& type, FuzzedDataProvider& bytes) {
  Json value;
  switch (type.kind) {
    case Kind::Record:
      type.record().EachField([&](const Field& field) {
        if (bytes.ConsumeIntegralInRange(0, 5) == 1)
          value.Set(field.name, AnyValue(*field.type, bytes));
      });
      return value;
    case Kind::List:
      for (int count = bytes.ConsumeIntegralInRange(0, 16); count > 0; --count)
        value.Add(AnyValue(*type.element, bytes));
      return value;
    case Kind::Optional: return AnyValue(*type.element, bytes);
    case Kind::Bool: return bytes.ConsumeBool();
    case Kind::Int:
      return type.size == 8 ? AnyNumber(bytes)
                            : std::clamp<int64_t>(AnyNumber(bytes), INT32_MIN, INT32_MAX);
    case Kind::Float:
    case Kind::String: return AnyNumber(bytes);
    default: return value;
  }
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  FuzzedDataProvider bytes(data, size);
  SlotRig<> rig(bytes.PickValueInArray({1001, 1012, 1020}));
  rig.Enter();
  rig.answers.push_back(AnyValue(TypeOf<SpinData>(), bytes).Write());
  rig->StartSpin();
  rig.app.Run(5);
  rig.app.TookError("");
  return 0;
}
