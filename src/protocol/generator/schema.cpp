/*
 * Turns the *.msg files into a checked Schema in two passes. The first goes through all files line
 * by line and enters messages and enumerations by full name; the second resolves the types of the
 * fields, which may therefore name something declared further down or in a later file. The maps
 * and the resolved types point into the schema's deques, whose elements stay in place while more
 * are appended. The first error throws and ends the reading.
 */
#include "schema.h"

#include <fstream>
#include <sstream>
#include <stdexcept>

namespace {

class Reader {
 public:
  Schema Read(const std::vector<std::filesystem::path>& files) {
    for (const auto& file : files) ReadFile(file);
    for (Message& message : schema_.messages) Resolve(message);
    // A member is not moved without being told. A copy would leave the pointers between messages
    // leading into the reader's own schema, which dies with it; moved deques keep their elements
    // where they are.
    return std::move(schema_);
  }

 private:
  [[noreturn]] static void Fail(const std::string& file, int line, const std::string& what) {
    throw std::runtime_error(file + ":" + std::to_string(line) + ": " + what);
  }

  void ReadFile(const std::filesystem::path& path) {
    std::ifstream in(path);
    std::string file = path.filename(), space, text;
    // At most one of the two is set: the block that indented lines belong to.
    Message* message = nullptr;
    Enumeration* enumeration = nullptr;
    for (int line = 1; std::getline(in, text); ++line) {
      std::istringstream words(text);
      std::string first, name;
      if (!(words >> first)) continue;
      // Only a space counts as indentation; a line that starts with a tab is taken for a
      // declaration. Empty lines were skipped above and do not end a block.
      if (text[0] == ' ') {
        if (message)
          message->fields.push_back(ReadField(text, file, line));
        else if (int32_t value; enumeration && words >> value)
          enumeration->members.emplace_back(first, value);
        else
          Fail(file, line, "expected a member and its value");
        continue;
      }
      // Any line that is not indented ends the block, so members right after a namespace line are
      // an error.
      message = nullptr;
      enumeration = nullptr;
      if (!(words >> name)) Fail(file, line, "a name is missing");
      Declared declared{space, name, file, line};
      if (first == "namespace") {
        space = name;
      } else if (first == "enum") {
        enumeration = &schema_.enumerations.emplace_back(Enumeration{declared, {}});
        if (!enumerations_.emplace(declared.FullName(), enumeration).second)
          Fail(file, line, name + " is there twice");
      } else if (first == "message") {
        message = &schema_.messages.emplace_back();
        // Assigns the base part alone and leaves the message's other defaults as they are.
        static_cast<Declared&>(*message) = declared;
        std::string word;
        if (!(words >> message->id >> word >> message->size) || word != "size")
          Fail(file, line, "expected: message NAME 0xID size N");
        if (!messages_.emplace(declared.FullName(), message).second)
          Fail(file, line, name + " is there twice");
        // The id is kept as text for the generated header but compared as a number, so 0x1A and
        // 0x001a clash.
        if (!ids_.emplace(std::stoul(message->id, nullptr, 16), message).second)
          Fail(file, line, message->id + " has been used before");
      } else {
        Fail(file, line, "expected namespace, enum or message");
      }
    }
  }

  // name type [= value] [secret] [exact]
  static Field ReadField(const std::string& text, const std::string& file, int line) {
    Field field;
    field.line = line;
    std::istringstream words(text);
    std::string word;
    words >> field.name;
    // "count int32 = 5 secret" gives the type int32, the value 5 and isSecret. The value is a
    // single word, and whatever is not recognized becomes part of the type.
    while (words >> word) {
      if (word == "secret")
        field.isSecret = true;
      else if (word == "exact")
        field.isExact = true;
      else if (word == "=")
        words >> field.value;
      else  // "enum NAME" and "list<enum NAME>" are of two words
        field.typeText += (field.typeText.empty() ? "" : " ") + word;
    }
    if (field.typeText.empty()) Fail(file, line, field.name + " has no type");
    return field;
  }

  // Goes depth first through the messages that this one contains. Meeting one that is still Open
  // means a cycle, even if it leads through a list; one that is Done may be reached many times.
  void Resolve(Message& message) {
    if (message.state == Message::Done) return;
    if (message.state == Message::Open)
      Fail(message.file, message.line, message.name + " contains itself");
    message.state = Message::Open;
    int size = 1;  // the trailer
    for (Field& field : message.fields) {
      const Type& type = field.type = ResolveType(field.typeText, message, field.line);
      if (field.isExact && !type.IsScalar())
        Fail(message.file, field.line, field.name + " is no number, which alone can be exact");
      // A list counts 4 bytes whatever its elements are. Fields int32, string and int16[3] give 1
      // + 4 + 4 + 6 = 15, which the declaration has to state as its size. A nested message brings
      // its own trailer along.
      size += type.isList ? 4 : type.size * std::max(type.arraySize, 1);
      message.isFixed &= type.isFixed && !type.isList;
      message.hasValues |= !field.value.empty();
    }
    if (size != message.size)
      Fail(message.file, message.line, message.name + " has size " + std::to_string(size));
    // Login_Req is paired with Login_Ans of the same namespace. Without such a message the answer
    // stays null.
    if (message.name.ends_with("_Req")) {
      auto answer =
          messages_.find(message.FullName().substr(0, message.FullName().size() - 3) + "Ans");
      if (answer != messages_.end()) message.answer = answer->second;
    }
    message.state = Message::Done;
  }

  // Takes off one wrapping and resolves the rest by calling itself: list<int32> leaves int32, and
  // for int32[4] the number is read up to the closing bracket.
  Type ResolveType(std::string text, const Message& owner, int line) {
    Type type;
    if (text.starts_with("list<") && text.ends_with(">")) {
      type = ResolveType(text.substr(5, text.size() - 6), owner, line);
      type.isList = true;
      return type;
    }
    if (text.ends_with("]")) {
      size_t bracket = text.find('[');
      type = ResolveType(text.substr(0, bracket), owner, line);
      type.arraySize = std::stoi(text.substr(bracket + 1));
      return type;
    }
    static const std::map<std::string, std::pair<const char*, int>> basic = {
        {"bool", {"bool", 1}},       {"int8", {"int8_t", 1}},     {"uint8", {"uint8_t", 1}},
        {"int16", {"int16_t", 2}},   {"uint16", {"uint16_t", 2}}, {"int32", {"int32_t", 4}},
        {"uint32", {"uint32_t", 4}}, {"int64", {"int64_t", 8}},   {"uint64", {"uint64_t", 8}},
        {"float32", {"float", 4}},   {"float64", {"double", 8}},  {"string", {"std::string", 4}}};
    if (auto found = basic.find(text); found != basic.end()) {
      type.name = found->second.first;
      type.size = found->second.second;
      type.isFixed = text != "string";
      return type;
    }
    bool isEnum = text.starts_with("enum ");
    if (isEnum) text.erase(0, 5);
    // A name without colons belongs to the namespace of the message that uses it; any other must
    // be given in full.
    type.name = text.find("::") == text.npos ? owner.space + "::" + text : text;
    if (isEnum) {
      auto found = enumerations_.find(type.name);
      if (found == enumerations_.end()) Fail(owner.file, line, "no enumeration " + type.name);
      type.enumeration = found->second;
      type.size = 4;
    } else {
      auto found = messages_.find(type.name);
      if (found == messages_.end()) Fail(owner.file, line, "no message " + type.name);
      // Must come before isFixed is read, which is settled only once the inner message's fields
      // are known.
      Resolve(*found->second);
      type.message = found->second;
      type.size = type.message->size;
      type.isFixed = type.message->isFixed;
    }
    return type;
  }

  Schema schema_;
  std::map<std::string, Message*> messages_;
  std::map<std::string, Enumeration*> enumerations_;
  std::map<unsigned long, Message*> ids_;
};

}  // namespace

Schema ReadSchema(const std::vector<std::filesystem::path>& files) { return Reader().Read(files); }
