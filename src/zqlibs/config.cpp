/*
 * Holds a configuration as an XML document in memory, loads it from an attached text, a file or
 * the web, and writes it to a file. A load replaces the document as a whole. The item methods find
 * elements in it by XPath; those that change something go through FindOrLog, so a path without a
 * match is logged, while the reading ones stay quiet about it.
 */
#include "zqlibs/config.h"

#include "engine/io/files.h"
#include "engine/io/http.h"
#include "engine/text/format.h"
#include "engine/text/text.h"
#include "zqlibs/debug.h"

namespace client::zq {

FIELDS(zqLoadConfig, configFileText, configFilePath)

// --- the file

void zqLoadConfig::CreateConfigFile(const std::string& rootNode) {
  XmlNode fresh = XmlNode::NewDocument();
  fresh.AppendElement(rootNode);
  // The former document is gone from memory from here on, even if Save then throws.
  config = fresh;
  Save("created xml to ");
}

void zqLoadConfig::SaveConfigFile() const { Save("saved xml to "); }

void zqLoadConfig::Save(std::string_view report) const {
  const std::string path = configFilePath.GetPlatformPath();
  // GetPlatformPath passes a whole address through for a phone. Such a configuration can be loaded
  // from the web, but there is no file to write it to.
  if (zqResourceUtils::IsEntirePath(path))
    throw std::runtime_error("a configuration can't be saved to the address " + path);
  files::Write(path, config.ToText());
  zqDebug::Log(std::string(report) + path);
}

bool zqLoadConfig::IsExistConfigFile() const {
  return files::Exists(configFilePath.GetPlatformPath());
}

Routine zqLoadConfig::LoadConfigFile(Result result) {
  // LoadConfigFileFromPath calls result itself, so only the branch of the text does it here.
  if (!LoadConfigFileFromText())
    co_await LoadConfigFileFromPath(result);
  else if (result)
    result(true);
}

bool zqLoadConfig::LoadConfigFileFromText() {
  if (!configFileText) return false;
  // If the text is no XML, Parse throws before the assignment and the earlier document stays.
  config = XmlNode::Parse(configFileText->text);
  zqDebug::Log("load xml from text file.");
  return true;
}

Routine zqLoadConfig::LoadConfigFileFromPath(Result result) {
  const std::string path = configFilePath.GetPlatformPath();
  std::optional<std::string> xml = co_await ReadConfigText(path);
  if (xml) {
    // When Parse throws here, result is not called, and the awaiting routine gets the exception
    // instead.
    config = XmlNode::Parse(*xml);
    zqDebug::Log("load xml from " + path);
  }
  if (result) result(xml.has_value());
}

Task<std::optional<std::string>> zqLoadConfig::ReadConfigText(std::string path) {
  if (!zqResourceUtils::IsHttpPath(path)) {
    std::optional<std::string> xml = files::Read(path);
    if (!xml) zqDebug::LogError("config file is not exist : " + path);
    co_return xml;
  }
  HttpAnswer answer = co_await Http::Send({.url = path});
  // An XML declaration must stand at the very start of a document, so blank space before it could
  // make the parse fail.
  if (answer.Ok()) co_return std::string(text::Trim(answer.body));
  zqDebug::LogError(
      Format("LoadConfigFileFromPath({0}) is failed, because {1}", path, answer.error));
  co_return std::nullopt;
}

// --- items

XmlNode zqLoadConfig::FindOrLog(const std::string& path) const {
  // A miss is logged but still returned, as an empty node. A caller that must stop there has to
  // test it, as RemoveConfigItem does.
  XmlNode element = GetConfigElement(path);
  if (!element) zqDebug::LogError(path + " is not exist.");
  return element;
}

void zqLoadConfig::AddConfigItem(std::string path, const std::string& name,
                                 const std::string& value) {
  if (path.ends_with('/')) path.pop_back();
  FindOrLog(path).AppendElement(name).SetInnerText(value);
}

void zqLoadConfig::RemoveConfigItem(std::string path, const std::string& name,
                                    const std::string& value) {
  // Built before the slash is dropped, as that slash parts path and name: "/root/items/" and
  // "item" give "/root/items/item", while the parent is looked up as "/root/items".
  const std::string itemPath = path + name;
  if (path.ends_with('/')) path.pop_back();
  const XmlNode parent = FindOrLog(path);
  if (!parent) return;
  // The XPath may match items below several parents, but only those of the first parent count. An
  // empty value takes the first of them. Returning at once also ends the walk as soon as the tree
  // has changed.
  for (const XmlNode& item : config.Select(itemPath))
    if (item.Parent() == parent && (value.empty() || item.InnerText() == value))
      return item.Remove();
  zqDebug::LogError("config item cannot be removed because " + itemPath + "is not exist.");
}

zqConfigItemList zqLoadConfig::GetConfigItemList(const std::string& path) const {
  zqConfigItemList items;
  // The items refer to elements of the document, so a value set through one is part of the next
  // save.
  for (const XmlNode& element : config.Select(path)) items.push_back({element});
  return items;
}

std::vector<std::string> zqLoadConfig::GetConfigValueList(const std::string& path) const {
  std::vector<std::string> values;
  for (const XmlNode& element : config.Select(path)) values.push_back(element.InnerText());
  return values;
}

std::optional<std::string> zqLoadConfig::GetConfigValue(const std::string& path) const {
  XmlNode element = GetConfigElement(path);
  // A missing element gives nullopt and an empty one an empty string, so a caller can tell them
  // apart.
  return element ? std::optional(element.InnerText()) : std::nullopt;
}

void zqLoadConfig::SetConfigValue(const std::string& path, const std::string& value) {
  FindOrLog(path).SetInnerText(value);
}

std::string zqLoadConfig::GetConfigAttribute(const std::string& path,
                                             const std::string& attr) const {
  return GetConfigElement(path).Attribute(attr);
}

void zqLoadConfig::SetConfigAttribute(const std::string& path, const std::string& attr,
                                      const std::string& value) {
  FindOrLog(path).SetAttribute(attr, value);
}

}  // namespace client::zq
