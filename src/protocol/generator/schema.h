#pragma once
// The message schema as the *.msg files state it.
#include <cstdint>
#include <deque>
#include <filesystem>
#include <map>
#include <string>
#include <vector>

struct Message;
struct Enumeration;

// bool, numbers, string, another message or an enumeration; alone, in a list or in a fixed array.
struct Type {
  std::string name;  // as in C++, with all namespaces
  const Message* message = nullptr;
  const Enumeration* enumeration = nullptr;
  bool isList = false;
  int arraySize = 0;  // 0: no array
  int size = 0;       // of one element with all texts and lists empty
  bool isFixed = true;

  bool IsScalar() const { return !message && name != "std::string"; }
};

struct Field {
  std::string name;
  std::string typeText;
  Type type;
  std::string value;  // what a new message has, where that is not zero or empty
  bool isSecret = false;
  bool isExact = false;
  int line = 0;
};

struct Declared {
  std::string space;  // "Kavrin::Lobby"
  std::string name;
  std::string file;  // the *.msg file, without its folder
  int line = 0;

  std::string FullName() const { return space + "::" + name; }
};

struct Enumeration : Declared {
  std::vector<std::pair<std::string, int32_t>> members;
};

struct Message : Declared {
  std::string id;
  int size = 0;
  bool isFixed = true;  // has the same size always
  bool hasValues = false;
  std::vector<Field> fields;
  const Message* answer = nullptr;
  enum { Unseen, Open, Done } state = Unseen;  // of the reader
};

struct Schema {
  std::deque<Message> messages;
  std::deque<Enumeration> enumerations;
};

// Throws std::runtime_error with file, line and what is wrong.
Schema ReadSchema(const std::vector<std::filesystem::path>& files);
