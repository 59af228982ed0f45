#pragma once
// What has to change around a text when the language does: pictures with words in them, fonts and
// sizes, masks.
#include "app/texts/font_table.h"

namespace client {

class UILocalizeSprite : public Component {
  COMPONENT(UILocalizeSprite, Component)
 public:
  struct Data {
    RECORD(Data)
    std::string language;  // "English"
    Ref<Sprite> sprite;
  };
  Ref<Image> target;
  std::vector<Data> data;
  std::string currentLanguage;  // the one that is shown
  std::string defaultLanguage = "English";

  const std::vector<Data>& DataList() const { return data; }

 protected:
  void OnStarted() override;

 private:
  void Apply();
};

class UILocalizeTextSize : public Component {
  COMPONENT(UILocalizeTextSize, Component)
 public:
  struct Data {
    RECORD(Data)
    std::string language;
    int fontSize = 0;
    int fontMinSize = 0;
    float fontLineSpacing = 0;  // 0: that of small or of normal texts
  };
  int MIN_FONT_SIZE = 15;       // the smallest size that the editor puts into `data`
  int DEFAULT_SMALL_FONT = 16;  // up to this size texts are small
  float DEFAULT_SMALL_FONT_LINE_SPACING = 1.3f;
  float DEFAULT_NORMAL_FONT_LINE_SPACING = 1.5f;
  FontTableData::FontType fontType = FontTableData::FontType::None;
  std::vector<Data> data;
  Ref<Text> targetText;  // none: the one on the same object
  std::string currentLanguage;

  const std::vector<Data>& DataList() const { return data; }
  void ClearData() { data.clear(); }

 protected:
  void OnCreated() override;
  void OnStarted() override;

 private:
  void Apply();
  void ApplySize();
};

// The mask is the picture that its localizer translates to.
class UILocalizeSoftMask : public Component {
  COMPONENT(UILocalizeSoftMask, Component)
 public:
  Ref<SoftMask> softMask;
  Ref<Localizer> localize;

 protected:
  void OnCreated() override;

 private:
  void Refresh();
};

// Particles of the language in which the object started.
class PaticleShapeLocalizeSetter : public Component {
  COMPONENT(PaticleShapeLocalizeSetter, Component)
 public:
  std::string termKey;

 protected:
  void OnStarted() override;
};

// Keeps the characters of a text in its font's texture when that is made anew.
class CanvasTextUpdater : public Component {
  COMPONENT(CanvasTextUpdater, Component)
 public:
  Ref<Text> target;

  void RefreshFont();
  static void RefreshAll();

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  Ref<Font> font_;  // the one it listens to
};

}  // namespace client
