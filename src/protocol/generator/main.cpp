// Writes the message classes: a header for each, one header and source files for each *.msg file,
// and the tables of the namespaces. Only files whose text changed are written, so that only their
// users are rebuilt.
//
//   generator OUTPUT_FOLDER FILE.msg...
#include <fstream>
#include <iostream>
#include <set>
#include <sstream>

#include "schema.h"

namespace {

namespace fs = std::filesystem;

// Classes per source file: enough to be compiled side by side, few enough to be rebuilt quickly.
constexpr size_t kClassesPerSource = 160;

// Remembers each path it is given, whether or not the file had to change. RemoveOthers relies on
// that record, so it may be called only after the last Write.
class Output {
 public:
  explicit Output(fs::path folder) : folder_(std::move(folder)) {}

  void Write(const fs::path& name, const std::string& text) {
    fs::path path = folder_ / name;
    written_.insert(path);
    // Read as binary, so that the comparison is byte for byte. An equal file keeps its
    // modification time, and as its path is already in written_ it is not removed later.
    std::ifstream old(path, std::ios::binary);
    if (old && std::string(std::istreambuf_iterator<char>(old), {}) == text) return;
    fs::create_directories(path.parent_path());
    // The flush brings a failed write, such as on a full disk, to light here; the stream's
    // destructor would swallow it.
    if (!(std::ofstream(path, std::ios::binary) << text).flush())
      throw std::runtime_error("cannot write " + path.string());
  }
  // Files of messages that the schema no longer has.
  void RemoveOthers() const {
    // Collected first and removed afterwards, so that the folder does not change under the
    // iterator. Every regular file below it that was not written in this run goes, so nothing else
    // may be kept there.
    std::vector<fs::path> old;
    for (const auto& entry : fs::recursive_directory_iterator(folder_))
      if (entry.is_regular_file() && !written_.count(entry.path())) old.push_back(entry.path());
    for (const fs::path& path : old) fs::remove(path);
  }

 private:
  fs::path folder_;
  std::set<fs::path> written_;
};

// Kavrin::Lobby::Login_Req gives protocol/Kavrin/Lobby/Login_Req.h.
std::string HeaderOf(const Declared& declared) {
  std::string path = "protocol/" + declared.FullName() + ".h";
  for (size_t at; (at = path.find("::")) != path.npos;) path.replace(at, 2, "/");
  return path;
}

// int32[4] becomes std::array<int32_t, 4> and list<string> becomes std::vector<std::string>;
// type.name is the element's name in both.
std::string CppType(const Type& type) {
  if (type.isList) return "std::vector<" + type.name + ">";
  if (type.arraySize)
    return "std::array<" + type.name + ", " + std::to_string(type.arraySize) + ">";
  return type.name;
}

std::string Join(const std::vector<std::string>& names) {
  std::string text;
  for (const std::string& name : names) text += (text.empty() ? "" : ", ") + name;
  return text;
}

// Each member goes out twice, as an enumerator and as a name with its value for use at run time.
// EnumEntriesOf takes an unnamed pointer so that its overloads are told apart by type alone,
// without a value of the enumeration.
std::string EnumerationHeader(const Enumeration& enumeration) {
  std::ostringstream out;
  out << "#pragma once\n#include \"engine/core/type.h\"\n\nnamespace " << enumeration.space
      << " {\n\nenum class " << enumeration.name << " : int32_t {\n";
  for (const auto& [name, value] : enumeration.members)
    out << "  " << name << " = " << value << ",\n";
  out << "};\n\nconstexpr auto EnumEntriesOf(" << enumeration.name
      << "*) {\n  return std::to_array<::engine::EnumEntry>({\n";
  for (const auto& [name, value] : enumeration.members)
    out << "      {\"" << name << "\", " << value << "},\n";
  out << "  });\n}\n\n}  // namespace " << enumeration.space << "\n";
  return out.str();
}

std::string MessageHeader(const Message& message) {
  std::set<std::string> includes = {"protocol/irux_msg.h"};
  // The fields go to a buffer of their own because they decide which headers are needed, and those
  // come first in the text. The set sorts the headers and drops duplicates.
  std::ostringstream body;
  for (const Field& field : message.fields) {
    const Type& type = field.type;
    if (type.message) includes.insert(HeaderOf(*type.message));
    if (type.enumeration) includes.insert(HeaderOf(*type.enumeration));
    body << "  " << CppType(type) << " " << field.name;
    // A field's own value comes first. A nested message whose class has starting values is
    // cleared, so that it begins at zero here and not with those values. Numbers need the braces,
    // as they would otherwise be left uninitialized; texts and lists are empty by themselves.
    if (!field.value.empty())
      body << " = " << field.value;
    else if (type.message && type.message->hasValues && !type.isList)
      body << " = ::client::Cleared<" << type.name << ">()";
    else if (type.IsScalar() && !type.isList)
      body << "{}";
    body << ";\n";
  }
  if (message.answer) includes.insert(HeaderOf(*message.answer));

  std::ostringstream out;
  out << "#pragma once\n";
  for (const std::string& include : includes) out << "#include \"" << include << "\"\n";
  out << "\nnamespace " << message.space << " {\n\nstruct " << message.name
      << " final : ::client::RuxMessage {\n  RUX_MESSAGE(" << message.name << ", " << message.id
      << ", \"" << message.FullName() << "\", " << message.size << ", "
      << (message.isFixed ? "true" : "false") << ")\n";
  if (message.answer) out << "  using Answer = " << message.answer->name << ";\n";
  // Cleared looks for Zero at compile time. A class without starting values needs none, since a
  // new object of it is already zero or empty.
  if (message.hasValues) out << "  static " << message.name << " Zero();\n";
  out << "\n" << body.str() << "};\n\n}  // namespace " << message.space << "\n";
  return out.str();
}

// The fields, with numbers that follow each other in one group: they are written and read together.
std::vector<std::vector<std::string>> Groups(const Message& message) {
  std::vector<std::vector<std::string>> groups;
  bool open = false;
  for (const Field& field : message.fields) {
    // Fields int32 a, bool b, string c, int8 d, int8 e give the groups {a, b}, {c}, {d, e}: c
    // starts its own group and leaves it closed, so d has to start another. Enumerations count as
    // numbers.
    bool single = field.type.IsScalar() && !field.type.isList && !field.type.arraySize;
    if (!single || !open) groups.emplace_back();
    groups.back().push_back(field.name);
    open = single;
  }
  return groups;
}

// entry: where its MessageClass is.
void WriteClass(const Message& message, const std::string& entry, std::ostream& out) {
  const std::string& name = message.name;
  out << "\n// " << name << "\n";
  out << "const ::client::MessageClass& " << name << "::GetMessageClass() const {\n  return "
      << "::client::messages::" << entry << ";\n}\n";
  out << "int32_t " << name << "::GetLength() const {\n";
  // kEmptyLength already covers the fixed part of every field. Only lists and types of varying
  // size add to it, so a message with one text s returns kEmptyLength plus StreamHelper::Extra(s).
  std::string extra;
  for (const Field& field : message.fields)
    if (field.type.isList || !field.type.isFixed)
      extra += " + StreamHelper::Extra(" + field.name + ")";
  if (extra.empty())
    out << "  return kEmptyLength;\n";
  else
    out << "  return static_cast<int32_t>(kEmptyLength" << extra << ");\n";
  out << "}\n";

  out << "uint8_t* " << name << "::Write(uint8_t* at) const {\n";
  // Write and Load take their groups from the same function, so both follow the order of the
  // fields in the schema. Reordering fields there changes the bytes that are sent.
  for (const auto& group : Groups(message))
    out << "  at = StreamHelper::Save(at, " << Join(group) << ");\n";
  out << "  return StreamHelper::SaveTrailer(at);\n}\n";

  out << "bool " << name << "::Load(::client::BodyReader& stream, bool bRequareByteOrder) {\n";
  for (const auto& group : Groups(message))
    out << "  StreamHelper::Load(stream, bRequareByteOrder, " << Join(group) << ");\n";
  out << "  return StreamHelper::LoadTrailer(stream, bRequareByteOrder);\n}\n";

  // Only the fields with a value of their own have to be reset; nested messages were cleared by
  // their initializers.
  if (message.hasValues) {
    out << name << " " << name << "::Zero() {\n  " << name << " zero;\n";
    for (const Field& field : message.fields)
      if (!field.value.empty()) out << "  zero." << field.name << " = {};\n";
    out << "  return zero;\n}\n";
  }

  out << "const ::engine::Class& " << name << "::StaticClass() {\n";
  // C++ has no arrays of length zero, so a message without fields gets no table, and .fields is
  // left out below.
  if (!message.fields.empty()) {
    out << "  static constexpr ::engine::Field fields[] = {\n";
    for (const Field& field : message.fields)
      out << "      {\"" << field.name << "\", __builtin_offsetof(" << name << ", " << field.name
          << "), &::engine::TypeOf<" << CppType(field.type) << ">(), "
          << (field.isSecret ? "true" : "false") << ", " << (field.isExact ? "true" : "false")
          << "},\n";
    out << "  };\n";
  }
  out << "  static constinit const ::engine::Class made{.name = \"" << name
      << "\", .fullName = msgname_" << (message.fields.empty() ? "" : ", .fields = fields")
      << "};\n  return made;\n}\n";
}

using Classes = std::vector<const Message*>;

// Serves for one element, as in Lobby_1[3], and also for the declaration of the whole array, where
// the index is the number of elements.
std::string EntryOf(const std::string& source, size_t index) {
  return source + "[" + std::to_string(index) + "]";
}

// The classes must be at least one and share a namespace, as that of the first is opened for all
// of them.
void WriteSource(Output& output, const std::string& name, const Classes& classes) {
  std::ostringstream out;
  out << "#include \"protocol/stream_helper.h\"\n";
  for (const Message* message : classes) out << "#include \"" << HeaderOf(*message) << "\"\n";
  // A const at namespace scope is visible only in its own source file. The extern declaration
  // before the definition changes that, so that registry.cpp can point to the entries. The warning
  // is turned off because the field tables take offsets in classes with virtual functions.
  out << "\n#pragma clang diagnostic ignored \"-Winvalid-offsetof\"\n\n"
      << "namespace client::messages {\n\ntemplate <class T>\nstatic Msg<IRuxMsg> "
         "Create() {"
      << "\n  return RuxMessage::Share(new T);\n}\n\n"
      << "extern const MessageClass " << EntryOf(name, classes.size()) << ";\nconst MessageClass "
      << EntryOf(name, classes.size()) << " = {\n";
  for (const Message* message : classes) {
    std::string type = message->FullName();
    out << "    {" << type << "::msgid_, " << type << "::msgname_, Create<" << type << ">, " << type
        << "::StaticClass},\n";
  }
  out << "};\n\n}  // namespace client::messages\n\nnamespace " << classes[0]->space
      << " {\n\nusing ::client::StreamHelper;\n";
  // The index must match the position in the table above, since GetMessageClass returns the entry
  // with that number.
  for (size_t i = 0; i < classes.size(); ++i) WriteClass(*classes[i], EntryOf(name, i), out);
  out << "\n}  // namespace " << classes[0]->space << "\n";
  output.Write(name + ".cpp", out.str());
}

// One table for each namespace, over the classes' entries in their source files.
std::string Registry(const std::map<std::string, std::vector<std::string>>& entries,
                     const std::map<std::string, size_t>& sources) {
  std::ostringstream out;
  out << "#include \"protocol/registry.h\"\n\nnamespace client {\nnamespace messages {\n\n";
  // The counts must equal those in the definitions, as they are part of the arrays' type. Both
  // maps are sorted, so the same schema gives the same text and the file is not rewritten.
  for (const auto& [source, count] : sources)
    out << "extern const MessageClass " << EntryOf(source, count) << ";\n";
  std::string all;
  for (const auto& [space, names] : entries) {
    std::string table = "in" + space;
    // Kavrin::Lobby gets the table inKavrinLobby, as colons cannot be part of an identifier.
    for (size_t at; (at = table.find("::")) != table.npos;) table.erase(at, 2);
    out << "\nconstexpr const MessageClass* " << table << "[] = {\n";
    for (const std::string& name : names) out << "    &" << name << ",\n";
    out << "};\n";
    all += "    {\"" + space + "\", " + table + "},\n";
  }
  out << "\nconstexpr MessageNamespace namespaces[] = {\n"
      << all << "};\n\n}  // namespace messages\n"
      << "\nstd::span<const MessageNamespace> MessageNamespaces() { return messages::namespaces; "
         "}\n"
      << "\n}  // namespace client\n";
  return out.str();
}

void Generate(Output& output, const Schema& schema) {
  std::map<std::string, std::string> includes;  // of all that a file declares
  // The output folder stands for "protocol" itself, so that part is taken off the path for writing
  // but stays in the include line.
  auto writeHeader = [&](const Declared& declared, const std::string& text) {
    std::string header = HeaderOf(declared);
    output.Write(fs::path(header).lexically_relative("protocol"), text);
    includes[declared.file] += "#include \"" + header + "\"\n";
  };
  for (const Enumeration& enumeration : schema.enumerations)
    writeHeader(enumeration, EnumerationHeader(enumeration));
  // The pointers lead into the schema, which outlives them and does not change here.
  std::map<std::string, Classes> byFile;
  for (const Message& message : schema.messages) {
    writeHeader(message, MessageHeader(message));
    byFile[message.file].push_back(&message);
  }
  for (const auto& [file, lines] : includes)
    output.Write(fs::path(file).replace_extension(".h"), "#pragma once\n" + lines);
  std::map<std::string, std::vector<std::string>> entries;
  std::map<std::string, size_t> sources;
  for (const auto& [file, classes] : byFile) {
    // Rounded up, then divided evenly: 161 classes make (161 + 159) / 160 = 2 parts, from 0 to 80
    // and from 80 to 161, and not one of 160 and one of a single class. A file gets here only with
    // a message in it, so no part is empty.
    size_t parts = (classes.size() + kClassesPerSource - 1) / kClassesPerSource;
    for (size_t part = 0; part < parts; ++part) {
      Classes some(classes.begin() + static_cast<ptrdiff_t>(classes.size() * part / parts),
                   classes.begin() + static_cast<ptrdiff_t>(classes.size() * (part + 1) / parts));
      std::string name = fs::path(file).stem().string() + "_" + std::to_string(part + 1);
      WriteSource(output, name, some);
      sources[name] = some.size();
      // Grouped by namespace and not by source file, as the tables of the registry are; one
      // namespace may collect entries from several sources.
      for (size_t i = 0; i < some.size(); ++i) entries[some[i]->space].push_back(EntryOf(name, i));
    }
  }
  output.Write("registry.cpp", Registry(entries, sources));
  // Has to come last: whatever has not been written by now counts as left over. After an exception
  // this is not reached and old files stay.
  output.RemoveOthers();
}

}  // namespace

int main(int argc, char** argv) {
  if (argc < 3) {
    std::cerr << "usage: generator OUTPUT_FOLDER FILE.msg...\n";
    return 2;
  }
  try {
    Output output(argv[1]);
    // The whole schema is read and checked before Generate starts, so an error in a *.msg file
    // leaves the output folder untouched.
    Generate(output, ReadSchema({argv + 2, argv + argc}));
    return 0;
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
  }
}
