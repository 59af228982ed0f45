/*
 * Builds the free games' board and fills its three boxes with texts and a marker on the best row.
 * InitGame fills all three, and later the wild box alone can be dealt anew so that it holds the
 * awarded value. InitText stores the values of a box first, because the texts and the marker are
 * then made from what is stored. The spin's award waits in WinRowType, winColValue and winReelInfo
 * until the highlights run to it. Animators and sounds are looked up by name, and a missing one is
 * logged.
 */
#include "slots/legacy/themes/raruv_irazerev/board.h"

#include "engine/content/assets.h"
#include "engine/content/word_table.h"
#include "engine/ui/description.h"
#include "engine/ui/renderer.h"
#include "engine/ui/text.h"
#include "slots/legacy/components/display/stage.h"
#include "slots/legacy/design/shuffle.h"
#include "slots/legacy/features/wild_effects.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/texts/casino_text.h"
#include "slots/legacy/themes/design_lookup.h"
#include "slots/legacy/themes/words.h"
#include "zqlibs/text/ludra_text.h"

namespace client::legacy {

FIELDS(MovementFreeGame)
METHODS(MovementFreeGame, OnAwardScoreAnimationEnd)

namespace {

using BoxType = MovementFreeGame::Type;

// The two gaps have to agree, or the marker drifts off the rows of text.
constexpr float textGap = 63, maxBlockGap = 63;
// In the order of Type, whose value is the index; at() throws for NONE. The names are also part of
// the object names, as in SpinBox.
constexpr std::array<std::string_view, 3> kBoxNames{"Spin", "Wild", "Score"};

std::string_view NameOf(BoxType box) { return kBoxNames.at(static_cast<size_t>(box)); }

std::string AwardInWords(BoxType box, int64_t value) {
  if (box == BoxType::SPIN) return CountInWords(value, "spin");
  if (box == BoxType::SCORE) return Format("{0:N0}", value);
  return value < 0 ? CountInWords(-value, "wild reel") : CountInWords(value, "wild");
}

}  // namespace

void MovementFreeGame::OnCreated() {
  using namespace Design;
  // The count is compared again after the lookups. If it has changed, a part is missing and the
  // setup ends before the parts are used.
  const int missed = Missed();
  for (Type box : {Type::SPIN, Type::WILD, Type::SCORE})
    BoxOf(box).canvas = At(object, Format("{0}Box/Canvas", NameOf(box)));
  maxBlockPrefab = At(object, "MaxBlockPrefab");
  textPrefab = At(object, "TextPrefab");
  Ref<SceneObject> awardSpin = At(object, "AwardSpin");
  awardTextSpin = Part<zqLudraText>(awardSpin);
  awardLocalizeTextSpin = Part<Localizer>(awardSpin);
  awardTextScore = Part<CasinoText>(At(object, "AwardScore"));
  throws_ = Add<WildThrowingEffect>(At(object, "WildEffect"));
  blocks_ = Add<WildBlockEffect>(At(object, "WildBlockEffect"));
  Ref<SpriteRenderer> backGround = Part<SpriteRenderer>(At(object, "BackGround"));
  blockBlind[0] = At(object, "BM_blockblind");
  isSetUp_ = Missed() == missed;
  if (!isSetUp_) return;

  // The two names left out do not enter the map, so ResetAnimatorValue leaves their animators
  // alone.
  for (const Ref<Animator>& animator : object->GetComponentsInChildren<Animator>())
    if (const std::string& name = animator->object->name;
        name != "ThrowingWild" && name != "GoldBlockWild")
      animators[name] = animator;
  for (const std::string key : {"SpinRowStart", "SpinColStart", "SpinRowStop", "SpinColStop"})
    SetSound(key, "FreeActive/FreeSound/" + key);
  // A third of the background is the step between boxes: a width of 600 gives 200, and BoxPosition
  // then puts the boxes at -200, 0 and 200.
  mainSpinMoveX = backGround->sprite->rect.width / 3;
  blockBlind[1] = Instantiate(blockBlind[0], object);
}

// --- the spin's award

void MovementFreeGame::InitVariableSetting(int64_t typeCode, int64_t value,
                                           Grid<int64_t> cellEvents) {
  SetWinRowType(typeCode);
  // A score arrives here in total bets and stays so until ShowAward multiplies it.
  winColValue = value;
  winReelInfo = std::move(cellEvents);
}

void MovementFreeGame::SetWinRowType(int64_t typeCode) {
  // The codes do not follow the order of Type: 2 is a score and 3 a wild, so a plain cast would
  // swap these boxes. An unknown code is logged and counts as no award.
  static constexpr std::array kByCode{Type::NONE, Type::SPIN, Type::SCORE, Type::WILD};
  const bool isKnown = typeCode >= 0 && typeCode < std::ssize(kByCode);
  if (!isKnown) zqDebug::Log("SetWinRowType::error is type");
  WinRowType = isKnown ? kByCode[typeCode] : Type::NONE;
}

bool MovementFreeGame::IsStartGame() const {
  return WinRowType != Type::NONE && (WinRowType != Type::SCORE || Hub().Result().version >= 1);
}

// --- the boxes

void MovementFreeGame::InitGame(Values spins, Values wilds, Values scores, int64_t totalBet) {
  // A bet of 0 keeps the earlier one. The bet must be settled before the scores are multiplied: 5
  // at a bet of 200 becomes 1000.
  if (totalBet != 0) batting = totalBet;
  wildList = std::move(wilds);
  for (int64_t& score : scores) score *= batting;
  InitText(Type::SPIN, std::move(spins));
  ChangeWildList(0);
  InitText(Type::SCORE, std::move(scores));
  SetInteger("FreeActive", "move", 1);
}

void MovementFreeGame::InitRandomList() {
  for (Type box : {Type::SPIN, Type::SCORE}) ShuffleManager::Out::Shuffle(BoxOf(box).values);
}

Routine MovementFreeGame::ChangeWildEffect() {
  for (auto [control, seconds] : {std::pair(0, 0.1), {1, 0.5}}) {
    for (int row = 1; row <= COLUMN; ++row) Control(Format("Upper_{0}", row), control);
    co_await Seconds(seconds);
  }
  // A wild award has to be among the new values, or the row highlight would have no row to stop
  // on.
  ChangeWildList(WinRowType == Type::WILD ? winColValue : 0);
}

void MovementFreeGame::ChangeWildList(int64_t needed) {
  Values shown = ShuffleManager::Out::Shuffle(wildList, COLUMN);
  // Fewer than six values are filled up with 0. A needed value that was not drawn then replaces a
  // random row.
  shown.resize(COLUMN);
  if (needed != 0 && std::ranges::count(shown, needed) == 0) shown[RandomInt(0, COLUMN)] = needed;
  InitText(Type::WILD, std::move(shown));
}

void MovementFreeGame::InitText(Type box, Values values) {
  // The row loops and the highlight index six values, so a short list gains zeros and a long one
  // loses its tail.
  values.resize(COLUMN);
  BoxOf(box).values = std::move(values);
  InitTextPrefab(box);
  InitMaxBlock(box);
}

// A spin or score row has one text, such as Spin_1, and a wild row three, such as Wild_2_1 for the
// second text of the first row. By these names RowText finds the texts again on the next deal.
void MovementFreeGame::InitTextPrefab(Type box) {
  static constexpr std::array<float, 3> kWildColumnX{0, 40, 60};
  for (int row = 0; row < COLUMN; ++row) {
    const int64_t value = ValuesOf(box)[row];
    if (box != Type::WILD) {
      SetText(*RowText(box, Format("{0}_{1}", NameOf(box), row + 1), 0, row), box, value,
              TextRowLine::NONE);
      continue;
    }
    for (int column = 0; column < std::ssize(kWildColumnX); ++column)
      SetText(*RowText(box, Format("Wild_{0}_{1}", column + 1, row + 1), kWildColumnX[column], row),
              box, value, static_cast<TextRowLine>(column));
  }
}

// Made when it is first asked for.
Ref<SceneObject> MovementFreeGame::RowText(Type box, std::string name, float x, int row) {
  // A text gets its place only when it is made, so a later deal changes the words and not the
  // layout.
  if (Ref<SceneObject> made = BoxOf(box).canvas->Find(name)) return made;
  Ref<SceneObject> text = Instantiate(textPrefab, BoxOf(box).canvas);
  text->name = std::move(name);
  text->SetLocalPosition({x, -textGap * static_cast<float>(row), 0});
  return text;
}

void MovementFreeGame::SetText(SceneObject& holder, Type box, int64_t value, TextRowLine column) {
  Ref<Text> label = holder.GetComponent<Text>();
  if (!label) return;
  if (box == Type::SCORE) {
    holder.GetComponent<CasinoText>()->SetNumValue(static_cast<double>(value));
  } else if (box == Type::SPIN) {
    label->text = Format("SPIN + {0}", value);
  } else if (box != Type::WILD) {
    zqDebug::Log("error is type");
  } else if (column == TextRowLine::LEFT) {
    label->text = value < 0 ? "BLOCK\nWILD\n" : "WILD";
    // Both heights are set because the text is reused: a row with a wild reel may hold plain wilds
    // after the next deal.
    holder.SetSizeDelta({holder.SizeDelta().x, value < 0 ? 40.f : 30.f});
  } else {
    // The left text already tells the sign, so -2 reads BLOCK WILD + 2.
    label->text = column == TextRowLine::CENTER ? "+" : std::to_string(std::abs(value));
  }
}

// A wild reel counts as three wilds.
int MovementFreeGame::GetMaxBlockIndex(const Values& values, Type box) {
  // The wild box needs at least one value, since the iterators are read. There -2 is worth 6
  // wilds: it beats a highest wild of 6 but not one of 7. Among equal values the first row is
  // taken.
  const auto least = std::ranges::min_element(values), most = std::ranges::max_element(values);
  const bool isBlock = box == Type::WILD && *least < 0 && *most <= -3 * *least;
  return static_cast<int>((isBlock ? least : most) - values.begin());
}

std::string MovementFreeGame::GetMaxBlockName(Type box) {
  return box == Type::NONE ? "" : Format("MaxBlock{0}", NameOf(box));
}

void MovementFreeGame::InitMaxBlock(Type box) {
  Ref<SceneObject> holder = BoxOf(box).canvas->Parent();
  Ref<SceneObject> marker = holder->Find(GetMaxBlockName(box));
  // The marker is made on the first call for a box and afterwards only moved.
  if (!marker) (marker = Instantiate(maxBlockPrefab, holder))->name = GetMaxBlockName(box);
  const auto row = static_cast<float>(GetMaxBlockIndex(ValuesOf(box), box));
  marker->SetLocalPosition({0, -maxBlockGap * row, -10});
}

// --- animators, sounds and the character

void MovementFreeGame::SetInteger(const std::string& name, std::string_view parameter, int value) {
  // For an unknown name nothing is set, but operator[] leaves a null entry under it.
  Ref<Animator> animator = animators[name];
  animator ? animator->SetInteger(parameter, value)
           : zqDebug::Log("SetInteger::" + name + "is null");
}

void MovementFreeGame::Place(const std::string& name, Vec2 place, float z) {
  if (Ref<Animator> animator = animators[name])
    animator->object->SetLocalPosition({place.x, place.y, z});
}

void MovementFreeGame::SetSound(const std::string& key, const std::string& path) {
  Ref<SceneObject> holder = World::Current().Find(path);
  if (!holder) return zqDebug::Log(path + " is null");
  audioSources[key] = holder->GetComponent<AudioSource>();
}

void MovementFreeGame::PlaySpinSound(const std::string& key) {
  Ref<AudioSource> source = audioSources[key];
  source ? source->Play() : zqDebug::Log(key + " is null");
}

void MovementFreeGame::SpinSound(bool isLastStep) {
  if (DirectionMove == Direction::LEFT_AND_RIGHT)
    PlaySpinSound(isLastStep ? "SpinRowStop" : "SpinRowStart");
  else
    PlaySpinSound(isLastStep ? "SpinColStop" : "SpinColStart");
}

void MovementFreeGame::HideCharacter() { FindInScene<CharacterManager>()->HideCharacter(); }
void MovementFreeGame::ShowCharacter() { FindInScene<CharacterManager>()->ShowCharacter(); }

void MovementFreeGame::Describe(Description& out) {
  out.HideChildren();
  Description::Rows rows(COLUMN);
  for (Type box : {Type::SPIN, Type::WILD, Type::SCORE})
    for (size_t row = 0; row < ValuesOf(box).size(); ++row)
      rows[row].push_back(AwardInWords(box, ValuesOf(box)[row]));
  out.Grid(rows);
  // CurrentIndex is a box while the light moves sideways and a row of the awarded box afterwards,
  // so DirectionMove decides how to read it. If no row held the value, hasStopped_ stays false and
  // no award is named.
  if (isHighlightShown_ && DirectionMove == Direction::LEFT_AND_RIGHT)
    out.Line(Say("The light is on the {0} box", Say(std::string(kBoxNames[CurrentIndex]))));
  else if (isHighlightShown_)
    out.Line(Say(hasStopped_ ? "The board awards {0}" : "The light is on {0}",
                 Say(AwardInWords(WinRowType, ValuesOf(WinRowType)[CurrentIndex]))));
  throws_->Describe(out);
  blocks_->Describe(out);
}

}  // namespace client::legacy
