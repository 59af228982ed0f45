/*
 * Checks how content files become objects, assets and scenes. Each test writes its JSON text to a
 * temporary folder, starts an app on it and then reads the result through Content or Scenes. The
 * component classes at the top exist just for these tests: what a file doesn't state is made up
 * from their fields, so their shapes (several fields of one class, references back, an abstract
 * base) decide what is expected. Definitions are parsed when first used, so a test that wants
 * mistakes found at once calls Check.
 */
#include "engine/animation/animator.h"
#include "engine/content/assets.h"
#include "engine/content/word_table.h"
#include "engine/core/scenes.h"
#include "engine/core/screen.h"
#include "engine/ui/button.h"
#include "engine/ui/caption.h"
#include "engine/ui/text.h"
#include "heap.h"
#include "test_app.h"

namespace client {
namespace {

using namespace engine;

enum class TryMood { Calm, Wild };
ENUM_NAMES(TryMood, Calm, Wild)

class TryTipTable : public Asset {
  ASSET(TryTipTable, Asset)
 public:
  std::vector<std::string> tips;
  std::map<std::string, int> weights;
};
FIELDS(TryTipTable, tips, weights)

// Stands for any small display component that a screen has several of.
class TryTicker : public Component {
  COMPONENT(TryTicker, Component)
 public:
  int64_t amount = 0;
  float speed = 1;
};
FIELDS(TryTicker, amount, speed)

class TryDial : public Component {
  // Turn makes this class abstract: it can't be created, but content may still state defaults for
  // its fields, which TryRoundDial then takes over.
  COMPONENT(TryDial, Component)
 public:
  int steps = 0;
  virtual void Turn() = 0;
};
FIELDS(TryDial, steps)
class TryRoundDial : public TryDial {
  COMPONENT(TryRoundDial, TryDial)
 public:
  void Turn() override {}
};
FIELDS(TryRoundDial)

class TryShop;
// The FIELDS lines of the classes that refer to each other stand below them all, where each of
// these classes is complete.
class TryShopRow : public Component {
  COMPONENT(TryShopRow, Component)
 public:
  Ref<TryShop> shop;
  Ref<TryTicker> price;
  Ref<SceneObject> badge;
};

// A record is no component: it lives inside the field that holds it, and the objects it refers to
// are named by the path of the field, such as reward.icon. In content it may be an object with
// field names or a list in the order of FIELDS.
struct TryReward {
  RECORD(TryReward)
  int count = 7;
  Ref<SceneObject> icon;
};
FIELDS(TryReward, count, icon)

class TryShopFooter;
class TryShop : public Component {
  COMPONENT(TryShop, Component)
 public:
  std::vector<Ref<TryShopRow>> rows;
  // Two fields of one class, so each gets a ticker of its own, named after the field.
  Ref<TryTicker> balance, jackpot;
  Ref<TryShopFooter> footer;
  Ref<SceneObject> rowPrefab;
  Ref<TryTipTable> table;
  TryReward reward;
  std::vector<TryReward> rewards;
  std::array<int, 2> limits{};
  std::optional<int> bonus;
  TryMood mood = TryMood::Calm;
  Color tint;
  Event<> onOpen;
  // Not listed in FIELDS, so content can't set it. It changes through Select alone, which shows
  // whether onOpen reached its method.
  int selected = 0;

  void Select(int index) { selected = index; }
};

class TryShopFooter : public Component {
  COMPONENT(TryShopFooter, Component)
 public:
  Ref<TryShop> shop;
  Ref<TryTicker> total;
  // Refers to its own class. It stays empty when a footer is made up, as each footer would
  // otherwise need a further one.
  Ref<TryShopFooter> other;
};

// Adds methods but no fields. Each OnClick method gets a button named after it, unless content
// binds the method to another button or states null for it.
class TrySaleShop : public TryShop {
  COMPONENT(TrySaleShop, TryShop)
 public:
  std::string done;
  void OnClickBuy() { done += "bought "; }
  void OnClickGift() { done += "gift "; }
  void OnClickSkip() { done += "skipped "; }
};
FIELDS(TrySaleShop)
METHODS(TrySaleShop, OnClickBuy, OnClickGift, OnClickSkip)

FIELDS(TryShopRow, shop, price, badge)
FIELDS(TryShop, rows, balance, jackpot, footer, rowPrefab, table, reward, rewards, limits, bonus,
       mood, tint, onOpen)
METHODS(TryShop, Select)
FIELDS(TryShopFooter, shop, total, other)

// Two panels share one display, as long as no class in their template has two displays.
class TryDisplay : public Component {
  COMPONENT(TryDisplay, Component)
};
class TryPanel : public Component {
  COMPONENT(TryPanel, Component)
 public:
  Ref<TryDisplay> display;
};
// Its two fields of one class are enough to end the sharing of displays in a template that
// contains it.
class TryTwoDisplays : public Component {
  COMPONENT(TryTwoDisplays, Component)
 public:
  Ref<TryDisplay> left, right;
};
FIELDS(TryDisplay)
FIELDS(TryPanel, display)
FIELDS(TryTwoDisplays, left, right)

}  // namespace

// Two machines with classes of the same short name.
namespace try_first {
class TryCoin : public Component {
  COMPONENT(TryCoin, Component)
 public:
  int worth = 0;
};
FIELDS(TryCoin, worth)
}  // namespace try_first

namespace try_second {
class TryCoin : public Component {
  COMPONENT(TryCoin, Component)
 public:
  int weight = 0;
};
// Asks for a TryCoin as a part and as an original; both must be the class of this namespace,
// whatever template bears the short name.
class TryPurse : public Component {
  COMPONENT(TryPurse, Component)
 public:
  Ref<TryCoin> coin, coinPrefab;
};
FIELDS(TryCoin, weight)
FIELDS(TryPurse, coin, coinPrefab)
}  // namespace try_second

namespace {

// Content files of one test.
class ContentFolder {
 public:
  explicit ContentFolder(std::string_view text) {
    // An array and not a pointer to a literal, because mkdtemp writes the final name into it.
    char name[] = "/tmp/content_XXXXXX";
    path_ = mkdtemp(name);
    Write("a.jsonc", text);
  }
  ~ContentFolder() { std::filesystem::remove_all(path_); }
  // The stream is a temporary that closes at the end of the statement, so the text is on disk
  // before an app reads it.
  void Write(std::string_view name, std::string_view text) { std::ofstream(path_ / name) << text; }
  AppOptions Options() const { return {.contentFolder = path_.string()}; }

 private:
  std::filesystem::path path_;
};

TEST(Content, OneClassIsAWholeScreen) {
  TestApp app;
  TryShop& shop = app.Open<TryShop>();
  EXPECT_EQ(shop.object->name, "TryShop(Clone)");
  // Parts of which there are several are made for each field; others are there once.
  ASSERT_TRUE(shop.balance);
  ASSERT_TRUE(shop.jackpot);
  ASSERT_TRUE(shop.footer);
  EXPECT_EQ(shop.balance->object->Path(), "TryShop(Clone)/balance");
  EXPECT_NE(shop.balance, shop.jackpot);
  // A reference back is filled with the object that contains the footer; no second shop is made.
  EXPECT_EQ(shop.footer->shop, Ref<TryShop>(shop));
  EXPECT_EQ(shop.footer->total->object->Parent(), shop.footer->object.Get());
  EXPECT_FALSE(shop.footer->other);
  EXPECT_EQ(shop.reward.icon->name, "reward.icon");
  // A list is left empty, as nothing states how many elements it should have.
  EXPECT_TRUE(shop.rows.empty());
  EXPECT_EQ(shop.table->name, "table");
  // An original is no part of the screen.
  EXPECT_FALSE(shop.rowPrefab->IsActive());
  // The original is inactive so that it isn't shown; its copies are active.
  EXPECT_TRUE(Instantiate(shop.rowPrefab)->IsActive());
  // A row by itself doesn't bring the shop that it belongs to.
  EXPECT_FALSE(app.Open<TryShopRow>().shop);
  EXPECT_FALSE(Content::Current().Load<SceneObject>("NothingOfThatName"));
  EXPECT_TRUE(app.TookError("there is no template NothingOfThatName"));
}

TEST(Content, WordsWithoutAKeyAreShownInKorean) {
  ContentFolder content(R"json({
    "templates": { "Sign": { "Text": { "text": "Big" }, "Caption": { "words": "Lines", "hint": "hold it" } } },
    "assets": { "WordTable": { "Words": { "words": {
      "Big": "대", "Lines": "라인", "hold it": "길게 누르기",
      "Pair {0}-{1}": "두 숫자 {0}-{1}", "Won {0}": "{0} 획득", "Profile of {0}": "{0}님의 정보", "folded": "다이", "Pairs pay.": "페어에 배당합니다.", "Seat {0}:": "{0}번 자리:" } } } }
  })json");
  TestApp app(content.Options());
  // Until the locale is Korean, words are shown as they stand, with their arguments filled in.
  EXPECT_EQ(Say("Big"), "Big");
  EXPECT_EQ(Say("Profile of {0}", "Big"), "Profile of Big");

  app.SetLocale("ko");
  // Words that fit no entry as a whole are translated part by part. "Won 50만 칩, folded" is split
  // at the comma: the first part fits "Won {0}" and becomes "50만 칩 획득", the second becomes "다이".
  // The placeholder takes amounts with signs, separators and units, but not "5 and 6", so that
  // text stays. Parts without an entry, such as "Kim, gone", are kept.
  for (auto [words, shown] : {std::pair("Big", "대"),
                              {"Small", "Small"},
                              {"Pair 2-6", "두 숫자 2-6"},
                              {"Won 1,250.5", "1,250.5 획득"},
                              {"Won 3억 2,000만", "3억 2,000만 획득"},
                              {"Won -400만", "-400만 획득"},
                              {"Won 2M", "2M 획득"},
                              {"Won 50만 칩, folded", "50만 칩 획득, 다이"},
                              {"Won 5 and 6", "Won 5 and 6"},
                              {"Big: Won 5, folded (Big)", "Big: 5 획득, 다이 (대)"},
                              {"Seat 3: Kim, gone", "3번 자리: Kim, gone"},
                              {"*Big*", "*대*"},
                              {"Pairs pay. Seats don't.", "페어에 배당합니다. Seats don't."}})
    EXPECT_EQ(Say(words), shown);
  // An argument is filled in untranslated: Big may be somebody's name here, although the table has
  // a word for it.
  EXPECT_EQ(Say("Profile of {0}", "Big"), "Big님의 정보");
  // Typed marks the first Big as text to be left alone, while the second one is translated.
  EXPECT_EQ(Say("Seat 3: " + Typed("Big") + " (Big)"), "3번 자리: Big (대)");
  Ref<SceneObject> sign = Instantiate(Content::Current().Template("Sign"));
  auto caption = sign->GetComponent<Caption>();
  // The template holds plain English words, and what its components show went through the table
  // without a call to Say here. The three results are joined for one comparison.
  EXPECT_EQ(sign->GetComponent<Text>()->text + caption->words + caption->hint, "대라인길게 누르기");

  app.SetLocale("en");
  EXPECT_EQ(Say("Big"), "Big");
}

TEST(Content, WhatIsStatedCounts) {
  ContentFolder content(R"json({
    // A comment, and a comma too many.
    "templates": {
      "TryShop": {
        "tag": "shop",
        "size": [300, 200],
        "TryShop": {
          "rows": [{ "badge": "Panel" }, {}],
          "jackpot": null,
          "balance": "Panel/Money",
          "rowPrefab": "Row",
          "table": "Tips",
          "rewards": 2,
          "reward": { "count": 3 },
          "limits": [4, 5],
          "bonus": 6,
          "mood": "Wild",
          "tint": [0, 0.5, 1],
          "onOpen": ["Select(4)"]
        },
        "children": { "Panel": { "active": false, "children": { "Money": "TryTicker" } } }
      },
      "TryTicker": { "TryTicker": { "speed": 2 } },
      "TryShopRow": { "TryShopRow": { "price": { "amount": 5000000000 } }, "children": { "badge": {} } },
      "Row": { "template": "TryShopRow", "TryShopRow": { "price": null } },
      "Doors": { "Animator": { "controller": "Doors" } }
    },
    "screen": { "width": 1920, "height": 1080 },
    "assets": {
      "AnimatorController": { "Doors": ["Closed | Open -> Open", "Open length 2"] },
      "TryTipTable": { "Tips": { "tips": ["\u20ac\ud83d\ude00"], "weights": { "x": 2 } } } }
  })json");
  TestApp app(content.Options());
  // Goes through all definitions of the files and throws at a mistake, so what follows tests
  // values and not spelling.
  Content::Current().Check();
  TryShop& shop = app.Open<TryShop>();
  EXPECT_EQ(shop.object->tag, "shop");
  EXPECT_EQ(shop.object->Size(), (Vec2{300, 200}));
  ASSERT_EQ(shop.rows.size(), 2u);
  EXPECT_EQ(shop.rows[1]->object->name, "rows[1]");
  // The reference back is filled for rows made from an empty {} too.
  EXPECT_EQ(shop.rows[1]->shop, Ref<TryShop>(shop));
  // Too large for 32 bits. The amount comes from the template of the row, the speed from the
  // template of the ticker: values stated at several levels are merged field by field.
  EXPECT_EQ(shop.rows[1]->price->amount, 5'000'000'000);
  EXPECT_EQ(shop.rows[1]->price->speed, 2);  // as the template of that class has it
  EXPECT_EQ(shop.rows[1]->badge->Parent(), shop.rows[1]->object.Get());
  EXPECT_EQ(shop.rows[0]->badge->name, "Panel");
  // A stated null keeps the field empty, where an unstated one would get a made up ticker.
  EXPECT_FALSE(shop.jackpot);
  EXPECT_EQ(shop.balance->object->name, "Money");
  EXPECT_EQ(shop.rowPrefab->name, "Row");
  // Row builds on the template TryShopRow, and its null overrides the price stated there.
  EXPECT_FALSE(shop.rowPrefab->GetComponent<TryShopRow>()->price);
  // The two escapes of a surrogate pair are joined into one character.
  EXPECT_EQ(shop.table->tips.at(0), "€😀");
  EXPECT_EQ(shop.table->weights.at("x"), 2);
  // A bare number for a list is its length; the elements have their default values.
  EXPECT_EQ(shop.rewards.size(), 2u);
  EXPECT_EQ(shop.rewards[1].icon->name, "rewards[1].icon");
  EXPECT_EQ(shop.reward.count, 3);
  EXPECT_EQ(shop.limits, (std::array{4, 5}));
  EXPECT_EQ(shop.bonus, 6);
  EXPECT_EQ(shop.mood, TryMood::Wild);
  // Three numbers are enough for a colour; alpha is then 1.
  EXPECT_EQ(shop.tint, (Color{0, .5f, 1, 1}));
  shop.onOpen.Raise();
  EXPECT_EQ(shop.selected, 4);
  EXPECT_EQ(Screen::Current().width, 1920);
  Ref<Animator> doors = Instantiate(Content::Current().Template("Doors"))->GetComponent<Animator>();
  doors->SetTrigger("Open");
  app.Step(2);
  EXPECT_TRUE(doors->CurrentState().IsName("Open"));
}

TEST(Content, BaseClassesGiveDefaultsAndMethodsGetButtons) {
  // Values stated for TryShop are defaults for the derived TrySaleShop as well, but the children
  // of that template are not taken over. So a default that names the child Money has nothing to
  // refer to here and is dropped.
  ContentFolder content(R"json({"templates": {
    "TryShop": { "TryShop": { "balance": "Money", "jackpot": null, "bonus": 3, "mood": "Wild",
                              "table": "Tips", "reward": [1, "Money"], "rewards": [{ "icon": "Money" }] },
              "children": { "Money": "TryTicker" } },
    "TrySaleShop": { "TrySaleShop": { "mood": "Calm", "OnClickSkip": null },
                  "children": { "Buy": { "Button": { "onClick": "OnClickBuy" } } } }
  }, "assets": { "TryTipTable": ["Tips"] }})json");
  TestApp app(content.Options());
  Content::Current().Check();
  TrySaleShop& shop = app.Open<TrySaleShop>();
  EXPECT_EQ(shop.bonus, 3);
  EXPECT_EQ(shop.mood, TryMood::Calm);
  EXPECT_FALSE(shop.jackpot);
  EXPECT_EQ(shop.balance->object->name, "balance");  // here is no Money
  // The record is dropped as a whole: with Money missing, the count stays at its initial 7 and
  // doesn't become the stated 1.
  EXPECT_EQ(shop.reward.count, 7);
  EXPECT_TRUE(shop.rewards.empty());
  EXPECT_EQ(shop.table->name, "Tips");
  // OnClickSkip is null in the content, and OnClickBuy is already bound to the button Buy, so
  // neither gets a button of its own.
  EXPECT_FALSE(shop.object->Find("OnClickSkip"));
  EXPECT_FALSE(shop.object->Find("OnClickBuy"));
  app.Press(shop.object->Find("Buy")->GetComponent<Button>());
  // Nothing in the content mentions OnClickGift, so its button was made up and bears the name of
  // the method.
  app.Press(shop.object->Find("OnClickGift")->GetComponent<Button>());
  EXPECT_EQ(shop.done, "bought gift ");
}

TEST(Content, AnAbstractBaseClassGivesDefaultsAndItsFieldsAreChecked) {
  const std::string dial(TryDial::StaticClass().fullName);
  // Builds a file with one template that has the abstract class as a component and sets one field
  // of it to 5.
  auto file = [&](const std::string& name, const std::string& field) {
    return R"({"templates": {")" + name + R"(": {")" + dial + R"(": {")" + field + R"(": 5}}}})";
  };
  {
    // The block ends this app and its folder before the loop below starts others.
    ContentFolder content(file(dial, "steps"));
    TestApp app(content.Options());
    Content::Current().Check();
    // The template named after the base class supplies the value, although no object can be made
    // from that class.
    EXPECT_EQ(app.Open<TryRoundDial>().steps, 5);
  }
  // The first text misspells the field. The second uses the abstract class in a template of
  // another name, where it would have to be created.
  for (const std::string& wrong : {file(dial, "stops"), file("Other", "steps")}) {
    ContentFolder content(wrong);
    TestApp app(content.Options());
    EXPECT_THROW(Content::Current().Check(), ContentError) << wrong;
  }
}

TEST(Content, MistakesNameFileLineAndField) {
  struct {
    std::string_view text, line, message;
  } cases[] = {
      {"", "1", "the file ends where a value is expected"},
      {"{\n\"templates\": {\n", "3", "the file ends where } is expected"},
      {"{ \"templates\": { \"A\": \"TryShop }\n}", "1", "this text has no closing quote"},
      {"{\"templates\": {\"A\": {\"size\": [1, 2},\n\"B\": {}}}", "1", "a comma or ] is expected"},
      {"{\"templates\": {\"A\": { // }\n\"tag\": \"}\\\"\\\n\"},\n\"B\": {\n\"tag\": no}}}", "5",
       "no is no value"},
      {"{} {}", "1", "nothing more is expected"},
      {"{\"templates\": {\"A\": TryShop}}", "1", "TryShop is no value: texts stand in quotes"},
      {"{\"templates\": {\"A\": \"\\ud800\"}}", "1", "half a surrogate pair"},
      {"/* no end", "1", "this comment has no end"},
      {"{\"prefabs\": {}}", "1", "prefabs: a content file has"},
      {"{\"templates\": {\"A\": {},\n\"A\": {}}}", "2", "templates.A: is stated twice"},
      {"{\"templates\": {\"A\": \"Shopp\"}}", "1",
       "templates.A: there is no component class Shopp"},
      {"{\"templates\": {\"A\": {\"TryShop\": {\n\"row\": 2}}}}", "2",
       "templates.A.TryShop.row: TryShop has no such field"},
      {"{\"templates\": {\"A\": {\"TryTicker\": {\"amount\": \"5\"}}}}", "1",
       "templates.A.TryTicker.amount: must be a whole number, not a text"},
      {"{\"templates\": {\"A\": {\"TryShop\": {\"limits\": [1, 3000000000]}}}}", "1",
       "templates.A.TryShop.limits[1]: 3000000000 does not fit the field"},
      {"{\"templates\": {\"A\": {\"TryShop\": {\"limits\": [1, 2, 3]}}}}", "1",
       "too many elements"},
      {"{\"templates\": {\"A\": {\"TryShop\": {\"mood\": \"Bad\"}}}}", "1",
       "Bad is none of its names"},
      {"{\"templates\": {\"A\": {\"TryShop\": {\"balance\": \"Mony\"}}}}", "1",
       "templates.A.TryShop.balance: there is no object or template Mony"},
      {"{\"templates\": {\"A\": {\"TryShop\": {\"balance\": \"B\"}, \"children\": {\"B\": {}}}}}",
       "1", "templates.A.TryShop.balance: B has no such component"},
      {"{\"templates\": {\"A\": {\"TryShop\": {\"table\": \"Tips\"}}}}", "1",
       "there is no TryTipTable Tips"},
      {"{\"templates\": {\"A\": {\"TryShop\": {\"onOpen\": \"Selekt\"}}}}", "1",
       "nobody has a method Selekt"},
      {"{\"templates\": {\"A\": {\"template\": \"A\"}}}", "1", "templates.A: contains itself"},
      {"{\"templates\": {\"A\": {\"size\": [1]}}}", "1", "templates.A.size: must be a list of 2"},
      {R"({"templates": {"TryShop": {"TryShop": {"rewards": [[1, "Gem"], [2, "Mony"]]},
                                     "children": {"Gem": {}, "Mony": {}}},
                         "A": {"TrySaleShop": {}, "children": {"Gem": {}, "Money": {}}}}})",
       "1", "rewards[1][1]: there is no object or template Mony"},
      {R"({"templates": {}, "bundle": "late"})", "1", "bundle: must come before templates"},
      {R"({"templates": {"A$item": {"$each": "5..1"}}})", "1", "$each: must be a count, a range"},
      {R"({"templates": {"A": {"$each": 2}}})", "1", "templates.A: is stated twice"},
      {R"({"templates": {"A": {"grid": {"columns": 2}}}})", "1", "A.grid: must have step"},
      {R"({"templates": {"A": "TryCoin"}})", "1", "there is no component class TryCoin"},
      {R"({"assets": {"TryShop": ["A"]}})", "1", "assets.TryShop: there is no asset class TryShop"},
      {"{\"assets\": {\"AnimatorController\": {\"A\": [\"Open\",\n\"Shut length\"]}}}", "2",
       "assets.AnimatorController.A[1]: line 2: "},
  };
  for (auto& [text, line, message] : cases) {
    ContentFolder content(text);
    TestApp app(content.Options());
    try {
      Content::Current().Check();
      // Not fatal, so the remaining cases still run; the text tells which one failed.
      ADD_FAILURE() << "no error in " << text;
    } catch (const ContentError& error) {
      std::string found = error.what();
      // The colons on both sides keep a line number from matching as a part of a longer one.
      EXPECT_NE(found.find("/a.jsonc:" + std::string(line) + ": "), found.npos) << found;
      EXPECT_NE(found.find(message), found.npos) << found << "\n  is not: " << message;
    }
    // The result is ignored: the call follows each case, whether or not that error was reported in
    // it.
    app.TookError("there is no template Mony");
  }
}

TEST(Content, BundlesHoldWhatTheirFilesState) {
  // This file names no bundle, so its template can be used by all: the TryShop of the bundle
  // "shop" builds on Footer.
  ContentFolder content(R"({"templates": {"Footer": {"TryShopFooter": {}}}})");
  content.Write("b.jsonc", R"({"bundle": "shop",
    "templates": {"TryShop": {"template": "Footer", "TryShop": {"table": "Tips"}}, "Row": "TryShopRow"},
    "assets": {"TryTipTable": {"Tips": {"tips": ["b"]}}}})");
  content.Write("c.jsonc",
                R"({"bundle": "other", "templates": {"TryShop": {"TryShop": {"table": "Tips"}}},
    "assets": {"TryTipTable": {"Tips": {"tips": ["c"]}, "More": {}}}})");
  TestApp app(content.Options());
  Content& all = Content::Current();
  all.Check();
  // Without a bundle name, TryShop and Tips aren't found, since only bundles state them.
  // TryShopRow is stated by no file and loads because it can be made up from its class.
  EXPECT_FALSE(all.Load<TryShop>("Popup/TryShop"));
  EXPECT_TRUE(all.Load<TryShopRow>("TryShopRow", "shop"));
  EXPECT_FALSE(all.Load<TryTipTable>("Tips"));
  // Both bundles have a TryShop and a Tips. Names are resolved within the bundle first, so each
  // shop gets the table of its own bundle.
  EXPECT_EQ(all.Load<TryShop>("TryShop", "shop")->table->tips, std::vector<std::string>{"b"});
  EXPECT_EQ(all.Load<TryShop>("TryShop", "other")->table->tips, std::vector<std::string>{"c"});
  EXPECT_TRUE(all.Load<TryTipTable>("TryTipTable"));
  // Only what the bundle's files state is listed; the made up TryShopRow is not.
  EXPECT_EQ(all.Names("shop"), (std::vector<std::string>{"Row", "Tips", "TryShop"}));
  EXPECT_EQ(all.LoadAll(TryTipTable::StaticClass(), "other").size(), 2u);

  Ref<TryShop> shop = all.Load<TryShop>("TryShop", "shop"),
               other = all.Load<TryShop>("TryShop", "other");
  Ref<SceneObject> prefab = shop->rowPrefab;
  Ref<TryTipTable> tips = shop->table;
  // Counted while both shops are loaded. After unloading and loading one of them again the number
  // must be the same, which shows that nothing was left behind or made twice.
  size_t objects = World::Current().ObjectCount();
  all.Unload("shop");
  // The original and the table of the shop go with it, while the other bundle keeps its own.
  EXPECT_FALSE(shop || prefab || tips);
  EXPECT_TRUE(other && other->table);
  EXPECT_TRUE(all.Load<TryShop>("TryShop", "shop")->table);
  EXPECT_EQ(World::Current().ObjectCount(), objects);
}

TEST(Content, OnlyTheClassesOfATemplateDecideWhatItShares) {
  ContentFolder content(R"({"templates": {
    "Shared": {"children": {"A": "TryPanel", "B": "TryPanel", "Display": "TryDisplay"}},
    "Separate": {"template": "Shared", "TryTwoDisplays": {}}}})");
  TestApp app(content.Options());
  // Looks into the template itself and not into a copy. Template gives the same object at each
  // call, so the results of two calls can be compared.
  auto displayOf = [](std::string_view name, std::string_view panel) {
    return Content::Current().Template(name)->Find(panel)->GetComponent<TryPanel>()->display;
  };
  EXPECT_EQ(displayOf("Shared", "A")->object->name, "Display");
  EXPECT_EQ(displayOf("Shared", "A"), displayOf("Shared", "B"));
  // Separate has the same panels and display, but TryTwoDisplays was added to it, so each panel
  // now has a display of its own.
  EXPECT_NE(displayOf("Separate", "A"), displayOf("Separate", "B"));
}

TEST(Content, ClassNamesAreLookedUpFromTheNamespaceOfTheFile) {
  // Names are searched from the stated namespace outwards. There is no TryCoin in nested, so the
  // one in try_first is found; try_second::TryCoin is found from client.
  ContentFolder content(R"({"namespace": "client::try_first::nested", "templates": {
    "TryCoin": {"TryCoin": {"worth": 5}},
    "Both": {"TryCoin": {}, "try_second::TryCoin": {"weight": 2}}}})");
  // The same short name means the class of try_second in this file. Based takes over the template
  // with worth 5 and adds a second component with weight 3, so its object carries both classes.
  content.Write("b.jsonc", R"({"bundle": "second", "namespace": "client::try_second", "templates": {
    "Based": {"template": "TryCoin", "TryCoin": {"weight": 3}}, "Purse": "TryPurse"}})");
  TestApp app(content.Options());
  Content& all = Content::Current();
  all.Check();
  EXPECT_TRUE(all.Load<try_first::TryCoin>("Both"));
  EXPECT_EQ(all.Load<try_second::TryCoin>("Both")->weight, 2);
  EXPECT_EQ(all.Load<try_first::TryCoin>("Based", "second")->worth, 5);
  EXPECT_EQ(all.Load<try_second::TryCoin>("Based", "second")->weight, 3);
  // The template "TryCoin" belongs to the other class of that name.
  Ref<try_second::TryPurse> purse = all.Load<try_second::TryPurse>("Purse", "second");
  // Exactly one component shows that the coin was made up from its class; the template TryCoin
  // would have brought the class of try_first.
  EXPECT_EQ(purse->coin->object->Components().size(), 1u);
  EXPECT_EQ(purse->coinPrefab->object->Components().size(), 1u);
  // In this bundle the name loads as the class of try_second, although the only template of that
  // name has the other one.
  EXPECT_TRUE(all.Load<try_second::TryCoin>("TryCoin", "second"));
}

TEST(Content, BundlesAndDefinitionsAreParsedAndCheckedOnFirstUse) {
  // Holds one good definition among faulty ones: an unknown class, a value that can't be parsed
  // and a misspelt field. Starting the app doesn't fail, because each is read only when asked for.
  ContentFolder content(R"({"templates": {"Row": "TryShopRow", "Other": "NotLinked",
                                          "Unread": {"tag": "Top", "size": oops}},
                            "assets": {"NotLinkedTable": ["Table"], "TryTipTable": {"Tips": {"tops": []}}}})");
  content.Write("b.jsonc", R"({"bundle": "broken", "namespace": "machine",
                               "templates": {"TryShop": oops}})");
  TestApp app(content.Options());
  Content& all = Content::Current();
  // The bundle is known by name although its templates can't be parsed.
  EXPECT_EQ(all.Bundles(), std::vector<std::string_view>{"broken"});
  EXPECT_TRUE(all.Template("Row"));
  // Made up from the class without touching the broken bundle that states a template of this name.
  EXPECT_TRUE(all.Template("TryShop"));
  EXPECT_THROW(all.Template("Other"), ContentError);
  // The second round shows that a failure leaves no half made definition behind which a later call
  // would return.
  for (int attempt = 0; attempt < 2; ++attempt) {
    EXPECT_THROW(all.Template("TryShop", "broken"), ContentError);
    EXPECT_THROW(all.Template("Unread"), ContentError);
    EXPECT_THROW(all.Load<TryTipTable>("Tips"), ContentError);
  }
}

TEST(Content, EachRepeatsMembersAndGridPlacesThem) {
  // $each repeats a member, and $item stands for the number or name of the round. A count runs
  // from 0, so 6 gives Cell0 to Cell5; a range includes both ends, so 7..8 gives two rewards.
  // Inside a nested $each, $item is that of the inner one.
  ContentFolder content(R"({"templates": {"Board": {
    "TryShop": {"rows": [{"$each": 2, "$value": "Cell$item"}, "Cell5"],
                "rewards": [{"$each": "7..8", "count": "$item"}]},
    "children": {
      "Cell$item": {"$each": 6, "grid": {"columns": 3, "step": [10, -20]}, "position": [1, 2],
                    "TryShopRow": {}},
      "$item": {"$each": ["Left", "Right"], "tag": "$item side", "children": {
        "Lamp$item": {"$each": 3, "grid": {"rows": 2, "step": [10, -20]}}}}}}}})");
  TestApp app(content.Options());
  Content::Current().Check();
  TryShop& board = app.Open<TryShop>("Board");
  // Two cells from $each and Cell5 after them.
  ASSERT_EQ(board.rows.size(), 3u);
  EXPECT_EQ(board.rows[1]->object->AnchoredPosition(), (Vec2{11, 2}));
  // With three columns the cells fill row by row. Cell5 is in column 2 of row 1: 1 + 2 * 10 = 21
  // and 2 - 1 * 20 = -18.
  EXPECT_EQ(board.rows[2]->object->AnchoredPosition(), (Vec2{21, -18}));
  EXPECT_EQ(board.rewards.at(1).count, 8);
  EXPECT_EQ(board.object->Find("Right")->tag, "Right side");
  // With rows stated instead, the lamps fill column by column. Lamp1 is second in the first
  // column, at (0, -20); Lamp2 starts the next column, at (10, 0).
  EXPECT_EQ(board.object->Find("Right/Lamp1")->AnchoredPosition(), (Vec2{0, -20}));
  EXPECT_EQ(board.object->Find("Right/Lamp2")->AnchoredPosition(), (Vec2{10, 0}));
}

TEST(Content, EachMayStandAboveTheDefinitions) {
  // Here $item stands for the asset class, one level above the definitions.
  ContentFolder content(R"({"assets": {
    "$item": {"$each": ["Texture"], "Coin": {"width": 7}}}})");
  TestApp app(content.Options());
  EXPECT_EQ(Content::Current().Load<Texture>("Coin")->width, 7);
}

// This program may lack machines; tests/slots/all_content_test.cpp checks their content too.
TEST(Content, OwnFilesAreRightAndEveryClassCanBeMadeUp) {
  TestApp app;
  Content& all = Content::Current();
  // The empty name is put in for files that state no namespace.
  std::set<std::string> linked{""}, bundles, inBundles;
  for (const Class* type : Class::All()) linked.insert(type->Namespace());
  ContentFiles content(app->options.contentFolder);
  for (const ContentFile& file : content.files) bundles.insert(file.bundle);
  // Needs its own loop after the one above. A bundle is dropped as soon as one of its files needs
  // a namespace this program lacks, and another file of the same bundle must not add it again.
  for (const ContentFile& file : content.files)
    if (!linked.contains(file.scope)) bundles.erase(file.bundle);
  for (const std::string& bundle : bundles) all.Check(bundle);

  for (std::string_view bundle : all.Bundles())
    for (std::string& name : all.Names(bundle)) inBundles.insert(std::move(name));
  for (const Class* type : Class::All()) {
    // A class whose name a bundle uses is passed over, as its template belongs to that bundle and
    // is asked for here without one.
    if (inBundles.contains(std::string(type->name))) continue;
    // Abstract classes can't be created, and assets have no templates.
    if (!type->create || !type->Is(Component::StaticClass())) continue;
    EXPECT_TRUE(all.TemplateFor(*type, {})) << type->fullName;
  }
}

TEST(Content, UnloadingABundleFreesItsDefinitionsAndWhatItsScenesGenerated) {
  // The 3000 templates make the memory of the definitions large enough to measure.
  ContentFolder content(R"({"bundle": "big", "scenes": {"Hall": "TryShop"},
    "templates": {"Row$item": {"$each": 3000, "TryShopRow": {}}}})");
  TestApp app(content.Options());
  Content& all = Content::Current();
  size_t objects = World::Current().ObjectCount(), before = AllocatedBytes();
  for (int round = 0; round < 2; ++round) {
    // Destroying the root leaves what the scene generated along with it, such as the original for
    // rowPrefab; that is for Unload to free.
    all.MakeScene("Hall")->front()->DestroyNow();
    size_t loaded = AllocatedBytes();
    all.Unload("big");
    EXPECT_EQ(World::Current().ObjectCount(), objects);
    // At most a fifth of what was gained may remain: 10 MB before and 20 MB loaded must fall below
    // 12 MB. Both rounds compare with the same start, so a loss that grows from round to round
    // counts too.
    EXPECT_LT(AllocatedBytes(), before + (loaded - before) / 5);
  }
}

TEST(Scenes, LoadsOfASceneShareItsGeneratedOriginalsAndAssets) {
  ContentFolder content(R"({"scenes": {"Hall": {"A": "TryShop", "B": "TryShop"}}})");
  TestApp app(content.Options());
  // A load takes effect in the next step, so the shops are looked up only after it.
  auto load = [&] {
    Scenes::Current().Load("Hall");
    app.Step();
    return World::Current().FindComponents<TryShop>();
  };
  Ref<TryShop> kept = load().front();
  // Carries the first shop over the second load, so that its references can be compared with those
  // of the new shops.
  kept->object->KeepOnLoad();
  std::vector<Ref<TryShop>> shops = load();
  ASSERT_TRUE(kept->rowPrefab && kept->table);
  EXPECT_EQ(shops[0]->rowPrefab, kept->rowPrefab);
  EXPECT_EQ(shops[0]->table, kept->table);
  // Sharing is between loads of the same place in the scene, not between A and B.
  EXPECT_NE(shops[1]->rowPrefab, kept->rowPrefab);
  EXPECT_NE(shops[1]->table, kept->table);
}

TEST(Scenes, LoadedTogetherOrInTurn) {
  ContentFolder content(R"({"scenes": {
    "First": {"Root": {"TryShopFooter": {}}, "TryShop": "TryShop"},
    "Second": "TryShop"
  }})");
  TestApp app(content.Options());
  Scenes& scenes = Scenes::Current();
  Ref<SceneObject> plain = SceneObject::Create("plain"), kept = SceneObject::Create("kept");
  kept->KeepOnLoad();
  std::string loaded;
  // The handler also checks that the objects of the scene are there by the time it is called.
  scenes.OnLoaded.Add([&](const std::string& name, bool onTop) {
    loaded += name + (onTop ? "+" : "") + " ";
    EXPECT_TRUE(World::Current().FindComponent<TryShop>());
  });

  auto load = scenes.Load("First");
  // Load only requests the change: the old objects live on until the step, which then removes
  // those not marked with KeepOnLoad.
  EXPECT_TRUE(plain);
  EXPECT_FALSE(load.IsDone());
  app.Step();
  EXPECT_TRUE(load.IsDone());
  EXPECT_FALSE(plain);
  EXPECT_TRUE(kept);
  auto footer = World::Current().FindComponent<TryShopFooter>();
  // The roots of a scene are filled as one whole, so the footer finds the shop beside it and none
  // is made up.
  EXPECT_EQ(footer->shop->object->name, "TryShop");  // of the scene's other root
  EXPECT_TRUE(footer->shop->rowPrefab);
  EXPECT_FALSE(footer->shop->rowPrefab->IsActive()) << "an original is to be cloned, not shown";

  scenes.LoadOnTop("Second");
  app.Step();
  // A scene loaded on top adds its objects and doesn't become the active one until First is
  // unloaded.
  EXPECT_EQ(scenes.ActiveName(), "First");
  EXPECT_EQ(World::Current().FindComponents<TryShop>().size(), 2u);
  scenes.Unload("First");
  app.Step();
  EXPECT_FALSE(footer);
  EXPECT_EQ(scenes.ActiveName(), "Second");
  EXPECT_EQ(loaded, "First Second+ ");

  // A load that fails still finishes, reports its error and leaves the scene that was there in
  // place.
  auto failed = scenes.Load("Third");
  app.Step();
  EXPECT_TRUE(failed.IsDone());
  EXPECT_TRUE(app.TookError("scene Third: content states no such scene"));
  EXPECT_TRUE(scenes.IsLoaded("Second"));
}

}  // namespace
}  // namespace client
