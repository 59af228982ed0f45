/*
 * Checks two kinds of tab strip: a group that works with the tabs and dividing lines below its
 * object, and a controller whose buttons each bring a page. For the group, the fixture builds the
 * children first, adds the group after them and lets a frame pass before a test selects anything.
 * Selections then come from code or from clicks on a tab's normal button, and the listener writes
 * each change into a string. The controller test builds its own buttons and uses only the strip
 * and the app.
 */
#include "app/ui/tabs.h"

#include "engine/ui/button.h"
#include "test_app.h"

namespace client {
namespace {

class TabsTest : public testing::Test {
 protected:
  TestApp app;
  Ref<SceneObject> strip = SceneObject::Create("Strip");
  std::vector<Ref<UITabDivision>> lines;
  Ref<UITabGroup> group;
  std::string told;

  void Open(int tabs, int divisions) {
    for (int i = 0; i < tabs; ++i) {
      Ref<UITab> tab = SceneObject::Create("Tab", strip)->AddComponent<UITab>();
      tab->_focusButton = SceneObject::Create("Focus", tab->object)->AddComponent<Button>();
      tab->_normalbutton = SceneObject::Create("Normal", tab->object)->AddComponent<Button>();
    }
    for (int i = 0; i < divisions; ++i)
      lines.push_back(SceneObject::Create("Line", strip)->AddComponent<UITabDivision>());
    group = strip->AddComponent<UITabGroup>();
    // Writes the new index, then the one before, so "2<0" is a change from 0 to 2.
    group->AddTabChangeEventListener([this](int index, int before) {
      told += std::to_string(index) + "<" + std::to_string(before) + " ";
    });
    app.Step();
  }
  std::string Lines() const {
    std::string text;
    for (const auto& line : lines) text += line->object->IsActive() ? '|' : '.';
    return text;
  }
};

TEST_F(TabsTest, LinesBesideTheSelectedTabAreHidden) {
  Open(4, 4);
  struct {
    int index;
    const char* lines;
  } cases[] = {{0, ".||."}, {1, "..|."}, {2, "|..."}, {3, "||.."}, {-1, "|||."}, {9, "|||."}};
  for (auto& [index, expected] : cases) {
    group->SetTabState(index);
    EXPECT_EQ(Lines(), expected) << index;
  }
  EXPECT_EQ(told, "");
}

TEST_F(TabsTest, ClicksSelect) {
  Open(3, 0);
  group->SetTabIndex(0);
  group->GetTab(2)->_normalbutton->Click();
  EXPECT_EQ(group->TabIndex(), 2);
  EXPECT_TRUE(group->GetTab(2)->_focusButton->object->IsActive());
  EXPECT_FALSE(group->GetTab(2)->_normalbutton->object->IsActive());
  // This stops clicks, not code: SetTabIndex still works and reports even the tab already
  // selected, as "2<2".
  group->Interactable = false;
  group->GetTab(1)->_normalbutton->Click();
  group->SetTabIndex(2);
  EXPECT_EQ(told, "0<-1 2<0 2<2 ");
  EXPECT_FALSE(group->GetTab(3));
  EXPECT_FALSE(group->GetTab(-1));
}

class NumberPage : public UI::TabController::TabPage {
  COMPONENT(NumberPage, TabPage)
 public:
  std::string shown;
  void SetPage(ItemData data) override {
    // Appends instead of replacing, so a page that is set twice gives itself away.
    shown += data ? std::to_string(*std::static_pointer_cast<int>(data)) : "-";
  }
};
FIELDS(NumberPage)

TEST_F(TabsTest, AButtonShowsItsPage) {
  Ref<UI::TabController> tabs = strip->AddComponent<UI::TabController>();
  std::vector<Ref<UI::TabButton>> buttons;
  std::vector<Ref<NumberPage>> pages;
  for (int i = 0; i < 2; ++i) {
    Ref<SceneObject> holder = SceneObject::Create("Button", strip);
    // Inactive until the button knows its page and controller.
    holder->SetActive(false);
    Ref<UI::TabButton> button = holder->AddComponent<UI::TabButton>();
    button->Normal = SceneObject::Create("Normal", holder)->AddComponent<Button>();
    button->Activated = SceneObject::Create("Activated", holder);
    button->Activated->SetActive(false);
    pages.push_back(SceneObject::Create("Page", strip)->AddComponent<NumberPage>());
    button->Page = pages.back();
    button->TabCtrl = tabs;
    holder->SetActive(true);
    buttons.push_back(button);
  }
  app.Step();
  buttons[0]->Normal->Click();
  tabs->Select(1, std::make_shared<int>(7));
  tabs->Select(1, std::make_shared<int>(8), true);  // it is shown already
  EXPECT_EQ(pages[0]->shown, "-");
  EXPECT_EQ(pages[1]->shown, "7");
  EXPECT_FALSE(pages[0]->object->IsActive());
  EXPECT_TRUE(buttons[0]->Normal->object->IsActive());
  EXPECT_EQ(tabs->SelectedButton, buttons[1]);
  // There are two buttons, so 5 is ignored and the selection stays.
  tabs->Select(5);
  EXPECT_EQ(tabs->SelectedIndex, 1);
}

}  // namespace
}  // namespace client
