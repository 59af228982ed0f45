// Our messages beside protobuf's with the same data. Compare each pair of one run.
#include <benchmark/benchmark.h>
#include <messages.pb.h>

#include "protocol/Kavrin/GameAliveCheck_Ans.h"
#include "protocol/Kavrin/Lobby/Login_Ans.h"
#include "protocol/Kavrin/QuickStart_Ans.h"
#include "protocol/stream_helper.h"

namespace client {
namespace {

namespace pb = google::protobuf;

// Values as players have them: names, balances, small codes; every list holds ten elements.
void Fill(const Type& type, void* at, int& n) {
  // Counts records and lists as well as plain values, so neighbouring fields differ and the same
  // type gets the same data each time.
  ++n;
  switch (type.kind) {
    case Kind::Bool: *static_cast<bool*>(at) = n % 2; break;
    case Kind::Int:
    case Kind::Enum: {
      // Values are kept small enough for their size: below 5,000 in four bytes, below 100 in one
      // or two. Eight bytes get large numbers, such as 3,703,701 for n = 3.
      int64_t value = type.size == 8 ? 1'234'567 * int64_t{n} : type.size == 4 ? n % 5000 : n % 100;
      // Copies the low bytes only, which come first on a little-endian machine.
      std::memcpy(at, &value, type.size);
      break;
    }
    case Kind::Float: *static_cast<double*>(at) = n / 8.0; break;
    case Kind::String: *static_cast<std::string*>(at) = "value " + std::to_string(n); break;
    case Kind::Record:
      type.record().EachField(
          [&](const Field& field) { Fill(*field.type, static_cast<char*>(at) + field.offset, n); });
      break;
    // A list has to get its ten elements before they can be filled; an array has its length
    // already and joins at the next case.
    case Kind::List: type.resize(at, 10); [[fallthrough]];
    case Kind::Array:
      for (size_t i = 0; i < type.count(at); ++i) Fill(*type.element, type.at(at, i), n);
      break;
    default: std::abort();
  }
}

// Reads an integer of one to eight bytes and widens it. Shifting up and back down repeats the sign
// bit: for a signed byte 0xFF, bits is 255 and unused is 56, and the result is -1. Unsigned, it
// stays 255.
int64_t Number(const Type& type, const void* at) {
  int64_t bits = 0;
  std::memcpy(&bits, at, type.size);
  int unused = 64 - 8 * static_cast<int>(type.size);
  return type.isSigned ? bits << unused >> unused : bits;
}

// Fills a protobuf message from one of ours by position, not by name: the first field visited goes
// to number 1, the second to number 2. The .proto must therefore number its fields from 1 without
// gaps, in the order of EachField.
void Copy(const Class& fields, const void* from, pb::Message& to) {
  const pb::Reflection& reflection = *to.GetReflection();
  int number = 0;
  fields.EachField([&](const Field& field) {
    const pb::FieldDescriptor* target = to.GetDescriptor()->FindFieldByNumber(++number);
    auto copy = [&](const Type& type, const void* at) {
      bool isList = target->is_repeated();
      // Takes the setter for a single field and the adder for a repeated one, and calls the one
      // that fits the target.
      auto set = [&](auto one, auto more, auto value) {
        isList ? (reflection.*more)(&to, target, value) : (reflection.*one)(&to, target, value);
      };
      using R = pb::Reflection;
      // The protobuf type decides, so our field must hold a matching kind. Integers pass through
      // Number, since ours may be narrower than the protobuf field.
      switch (target->cpp_type()) {
        // A nested record is copied by the same function into a message that the parent owns; a
        // list gets a new one for each element.
        case pb::FieldDescriptor::CPPTYPE_MESSAGE:
          Copy(type.record(), at,
               isList ? *reflection.AddMessage(&to, target)
                      : *reflection.MutableMessage(&to, target));
          break;
        case pb::FieldDescriptor::CPPTYPE_STRING:
          set(&R::SetString, &R::AddString, *static_cast<const std::string*>(at));
          break;
        case pb::FieldDescriptor::CPPTYPE_BOOL:
          set(&R::SetBool, &R::AddBool, *static_cast<const bool*>(at));
          break;
        case pb::FieldDescriptor::CPPTYPE_INT32:
          set(&R::SetInt32, &R::AddInt32, static_cast<int32_t>(Number(type, at)));
          break;
        case pb::FieldDescriptor::CPPTYPE_UINT32:
          set(&R::SetUInt32, &R::AddUInt32, static_cast<uint32_t>(Number(type, at)));
          break;
        case pb::FieldDescriptor::CPPTYPE_INT64:
          set(&R::SetInt64, &R::AddInt64, Number(type, at));
          break;
        case pb::FieldDescriptor::CPPTYPE_UINT64:
          set(&R::SetUInt64, &R::AddUInt64, static_cast<uint64_t>(Number(type, at)));
          break;
        case pb::FieldDescriptor::CPPTYPE_DOUBLE:
          set(&R::SetDouble, &R::AddDouble, *static_cast<const double*>(at));
          break;
        // Float and enum fields of protobuf end here too, so the .proto has to use double and
        // integers for them.
        default: std::abort();
      }
    };
    const char* at = static_cast<const char*>(from) + field.offset;
    if (!target->is_repeated()) return copy(*field.type, at);
    // Lists and arrays are added element by element, so an empty one leaves the target empty. The
    // const_cast only satisfies at(); nothing is written.
    for (size_t i = 0; i < field.type->count(at); ++i)
      copy(*field.type->element, field.type->at(const_cast<char*>(at), i));
  });
}

// Counts from 0 on each call, so both sides of a pair are built from equal values.
template <class Ours>
Ours Filled() {
  Ours message;
  int n = 0;
  Fill(TypeOf<Ours>(), &message, n);
  return message;
}

template <class Ours>
void BM_Encode(benchmark::State& state) {
  Ours message = Filled<Ours>();
  // One writer serves all iterations and is cleared before each, or the body would grow.
  BodyWriter out;
  for (auto _ : state) {
    out.Clear();
    message.Save(out);
    benchmark::DoNotOptimize(out.Bytes().data());
  }
  // All bodies have the same length, so the last one stands for each.
  state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * out.Bytes().size()));
}

template <class Ours>
void BM_Decode(benchmark::State& state) {
  BodyWriter out;
  Filled<Ours>().Save(out);
  for (auto _ : state) {
    // A new message each time, so its making and destruction are part of the decoding time, here
    // and in the protobuf case.
    Ours message;
    BodyReader in(out.Bytes());
    message.Load(in, false);
    benchmark::DoNotOptimize(&message);
  }
  state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * out.Bytes().size()));
}

template <class Ours, class Theirs>
void BM_EncodeProtobuf(benchmark::State& state) {
  Theirs message;
  Ours ours = Filled<Ours>();
  // Filling and copying stay outside the loop; only the serialization is timed.
  Copy(Ours::StaticClass(), &ours, message);
  std::string out;
  for (auto _ : state) {
    message.SerializeToString(&out);
    benchmark::DoNotOptimize(out.data());
  }
  // This counts protobuf's own bytes, which may be more or fewer than ours for the same data.
  // Within a pair, compare the times and not the bytes per second.
  state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * out.size()));
}

template <class Ours, class Theirs>
void BM_DecodeProtobuf(benchmark::State& state) {
  Theirs message;
  Ours ours = Filled<Ours>();
  Copy(Ours::StaticClass(), &ours, message);
  std::string out = message.SerializeAsString();
  for (auto _ : state) {
    Theirs loaded;
    loaded.ParseFromString(out);
    benchmark::DoNotOptimize(&loaded);
  }
  state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * out.size()));
}

// Registers ours and theirs next to each other, first for encoding and then for decoding, so that
// each pair stands together in the output.
#define PAIR(Ours, Theirs)                             \
  BENCHMARK_TEMPLATE(BM_Encode, Ours);                 \
  BENCHMARK_TEMPLATE(BM_EncodeProtobuf, Ours, Theirs); \
  BENCHMARK_TEMPLATE(BM_Decode, Ours);                 \
  BENCHMARK_TEMPLATE(BM_DecodeProtobuf, Ours, Theirs)
PAIR(Kavrin::Lobby::Login_Ans, bench::Lobby_Login_Ans);
PAIR(Kavrin::QuickStart_Ans, bench::QuickStart_Ans);
PAIR(Kavrin::GameAliveCheck_Ans, bench::GameAliveCheck_Ans);

void BM_LoadNumbers(benchmark::State& state) {
  std::vector<int64_t> numbers(10'000, 5);
  // Four bytes and then eight for each number, 80,004 in all. Save writes through a bare pointer,
  // so the room must be there beforehand.
  std::vector<uint8_t> body(4 + numbers.size() * 8);
  StreamHelper::Save(body.data(), numbers);
  for (auto _ : state) {
    BodyReader in(body);
    std::vector<int64_t> loaded;
    StreamHelper::Load(in, false, loaded);
    benchmark::DoNotOptimize(loaded.data());
  }
}
BENCHMARK(BM_LoadNumbers);

// A measure for BM_LoadNumbers: a plain copy of as many numbers, with the same fresh vector in
// each iteration.
void BM_CopyNumbers(benchmark::State& state) {
  std::vector<int64_t> numbers(10'000, 5);
  for (auto _ : state) {
    std::vector<int64_t> copied(numbers);
    benchmark::DoNotOptimize(copied.data());
  }
}
BENCHMARK(BM_CopyNumbers);

}  // namespace
}  // namespace client
