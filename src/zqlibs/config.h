#pragma once
// A configuration in XML, whose items are elements addressed by XPath.
#include "engine/content/assets.h"
#include "engine/text/xml.h"
#include "zqlibs/assets/paths.h"

namespace client::zq {

struct zqConfigItem {
  XmlNode Element;  // may be none

  std::string Value() const { return Element.InnerText(); }
  void SetValue(const std::string& value) const { Element.SetInnerText(value); }
  std::string GetAttribute(const std::string& name) const { return Element.Attribute(name); }
  void SetAttribute(const std::string& name, const std::string& value) const {
    Element.SetAttribute(name, value);
  }
  void RemoveAttribute(const std::string& name) const { Element.RemoveAttribute(name); }
  zqConfigItem GetChildItem(const std::string& name) const { return {Element.SelectFirst(name)}; }
};

using zqConfigItemList = std::vector<zqConfigItem>;  // in document order

// Changes stay in memory until they are saved. A text that is no XML ends its load with XmlError.
class zqLoadConfig : public Component {
  COMPONENT(zqLoadConfig, Component)
 public:
  using Result = std::function<void(bool succeeded)>;

  Ref<TextAsset> configFileText;  // where there is one, the file is not read
  zqPlatformPath configFilePath;  // of a file, or an address on the web

  const XmlNode& ConfigXml() const { return config; }

  // --- the file
  void CreateConfigFile(const std::string& rootNode);
  bool IsExistConfigFile() const;
  Routine LoadConfigFile(Result result = {});
  bool LoadConfigFileFromText();
  Routine LoadConfigFileFromPath(Result result = {});
  void SaveConfigFile() const;

  // --- items; a path means its first match
  void AddConfigItem(std::string path, const std::string& name, const std::string& value);
  // The path ends in "/". With a value, the first item that has it.
  void RemoveConfigItem(std::string path, const std::string& name, const std::string& value);
  XmlNode GetConfigElement(const std::string& path) const { return config.SelectFirst(path); }
  zqConfigItem GetConfigItem(const std::string& path) const { return {GetConfigElement(path)}; }
  zqConfigItemList GetConfigItemList(const std::string& path) const;
  std::vector<std::string> GetConfigValueList(const std::string& path) const;
  std::optional<std::string> GetConfigValue(const std::string& path) const;
  void SetConfigValue(const std::string& path, const std::string& value);
  std::string GetConfigAttribute(const std::string& path, const std::string& attr) const;
  void SetConfigAttribute(const std::string& path, const std::string& attr,
                          const std::string& value);

 private:
  XmlNode FindOrLog(const std::string& path) const;
  void Save(std::string_view report) const;
  Task<std::optional<std::string>> ReadConfigText(std::string path);

  XmlNode config = XmlNode::NewDocument();
};

}  // namespace client::zq
