/*
 * Looks up scene objects by path, puts the theme's components on them, fills in their fields and
 * hooks the controllers into the flow states through extend. SphereBonusInit does this for the
 * three spheres of the main game, PearlBonusInit for the free games and their pearl bonus. Both
 * compare Design::Missed() before and after the binding, and hide the feature instead of starting
 * it when the value has changed. Order counts within each: later setters copy references that
 * earlier ones have filled in, and the final steps dereference them without a check of their own.
 */
#include "slots/legacy/themes/vid_ur_oredidi/wiring.h"

#include "engine/text/text.h"
#include "slots/legacy/components/buttons/button_base.h"
#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/components/display/stage.h"
#include "slots/legacy/components/features/free_standard.h"
#include "slots/legacy/features/wild_effects.h"
#include "slots/legacy/flow/feature_states.h"
#include "slots/legacy/flow/spin_states.h"
#include "slots/legacy/host/base_client.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/hub/model.h"
#include "slots/legacy/reels/reel_manager.h"
#include "slots/legacy/themes/design_lookup.h"
#include "slots/legacy/themes/vid_ur_oredidi/free_game.h"
#include "slots/legacy/themes/vid_ur_oredidi/pearl_bonus.h"
#include "slots/legacy/themes/vid_ur_oredidi/sphere_events.h"
#include "slots/legacy/themes/words.h"
#include "zqlibs/text/ludra_text.h"

namespace client::legacy {

FIELDS(VidUrOredidiResourceFinder, version, model)

namespace {

using DragonFinder = VidUrOredidiResourceFinder;

constexpr std::string_view kPearlRoot = "FreeGameExtension/FreeGame/PearlBonusGameManager";
// The position in this array is the color number: it selects the entry of colors, the entry of
// textFont and the argument of the button. Color 0 is green and reads pay table column 1, color 2
// is red and reads column 3.
constexpr std::array<std::string_view, 3> kPearls{"green ball_symbol", "blue ball_symbol",
                                                  "red ball_symbol"};

std::string PearlPath(int color) {
  return Format("FreeGame/PearlBonusGameManager/PearlBonusGameStartAnimator/{0}", kPearls[color]);
}

// Face values count from 0, so value 0 reads "x1" and value 4, the last of the five water faces,
// reads "x5".
std::string WaterFaceInWords(int value) { return Format("Water sphere: x{0}", value + 1); }

std::string FireFaceInWords(int value) {
  // Positive from the face kFirstBlockFace on: that face itself gives 1 wild reel, the next one 2.
  // Faces below it give zero or less and are worded as single wilds instead, value 0 being 1 wild.
  const int wildReels = value + 1 - VidUrOredidiFireSphereController::kFirstBlockFace;
  return "Fire sphere: " +
         (wildReels > 0 ? CountInWords(wildReels, "wild reel") : CountInWords(value + 1, "wild"));
}

std::string ChanceFaceInWords(int value) {
  return value == 0 ? "Power chance: no win" : "Power chance: free symbol";
}

// Takes the sprite of an object that is only there to hold it.
Ref<Sprite> TakeSprite(Ref<SceneObject> holder) {
  // The holder is destroyed once its renderer is found, so a given holder can be used for one
  // call. Without a renderer it stays in the scene and the result is null.
  Ref<SpriteRenderer> renderer = Design::Part<SpriteRenderer>(holder);
  if (!renderer) return nullptr;
  holder->Destroy();
  return DragonFinder::SpriteFinder(*renderer);
}

}  // namespace

Ref<AudioClip> DragonFinder::SoundFinder(std::string_view path) {
  Ref<AudioSource> source = Design::Part<AudioSource>(path);
  return source ? source->clip : nullptr;
}

// A path that isn't found gives an empty list, which callers can loop over without a check.
std::vector<Ref<MeshRenderer>> DragonFinder::FindMeshRenderer(std::string_view path) {
  Ref<SceneObject> holder = World::Current().Find(path);
  if (!holder) return {};
  return holder->GetComponentsInChildren<MeshRenderer>();
}

Ref<SceneObject> DragonFinder::ObjectFinder(std::string_view pearl) {
  return Design::At(Format("{0}/{1}/NormalEffect/Point", kPearlRoot, pearl));
}

// --- the spheres

void DragonFinder::CheckVersion() const {
  // The design carries its version as the height of a marker object: y = 2 matches the default
  // version 2, and a fraction is cut off. A design without the marker passes silently. A mismatch
  // brings up the popup but doesn't stop the binding.
  if (Ref<SceneObject> marker = Design::At("version"))
    if (int found = static_cast<int>(marker->Position().y); found != version)
      BaseClient::POPUP_ErrorSpecificVersion(version, found);
}

void DragonFinder::SphereBonusInit() {
  CheckVersion();
  // Read after CheckVersion, so that a design without a version marker doesn't count as one that
  // lacks parts of the spheres.
  const int missed = Design::Missed();
  eventMessageReceiver =
      Design::Add<VidUrOredidiSphereEventMessageReceiver>(World::Current().Find("SphereEvent"));
  if (!eventMessageReceiver) return;  // the spheres are its children
  // Must run before ControllerSetting, which copies fire, water and free into the controllers.
  BonusSphereSetting();
  ControllerSetting();
  SetWildEffect();
  // Fire and free start out hidden, whether or not the binding succeeds; water stays visible
  // unless a part is missing.
  if (fire) fire->object->SetActive(false);
  if (free) free->object->SetActive(false);
  // An unchanged value means that the lookups since the first reading succeeded, which
  // HangSpheresIntoFlow needs because it dereferences its objects unchecked.
  if (Design::Missed() == missed) return HangSpheresIntoFlow();
  // Spheres that lack a part would hold the flow for ever.
  if (water) std::exchange(water, {})->object->SetActive(false);
}

void DragonFinder::HangSpheresIntoFlow() {
  // The water controller is searched for in the scene, while the fire and free ones come from the
  // receiver, where ControllerSetting has put them.
  FindInScene<SlotGameStateGameLogic>()->extend = FindInScene<VidUrOredidiWaterSphereController>();
  // The same fire controller extends two states, the end of the game and the award check, so it
  // has to tell the two apart or serve both.
  FindInScene<SlotGameStateGameEnd>()->extend = eventMessageReceiver->fireSphereController;
  FindInScene<SlotGameStateAwardCheck>()->extend = eventMessageReceiver->fireSphereController;
  FindInScene<SlotGameStateGameStop>()->extend = eventMessageReceiver->freeSphereController;
  // The main reels send their messages to the water sphere's object, where BonusSphereSetting has
  // added the component that receives them.
  Hub().reelManager->Main().OnSendMessageTargets.push_back(water->object);
}

void DragonFinder::BonusSphereSetting() {
  using enum VidUrOredidiSphereSpinManager::Direction;
  // The numbers are speed, loop count, number of faces and first atlas cell. The three spheres use
  // adjoining runs of cells: fire 0 to 15, water 16 to 20 and power chance 21 to 22. Adding a face
  // to one of them therefore means moving the runs after it.
  fire = BonusSphereManagerSetting(
      {"FireBonusSphere", LEFT, 10, 5, 16, 0, "Sound/GD_Fire Bell", FireFaceInWords});
  water = BonusSphereManagerSetting({"WaterBonusSphere", UP, 20, 5, 5, 16, "", WaterFaceInWords});
  free = BonusSphereManagerSetting(
      {"PowerChanceSphere", UP, 15, 5, 2, 21, "Sound/GD_Electro Belll", ChanceFaceInWords});
  if (water) water->object->AddComponent<VidUrOredidiSpinSphereMessageReceiver>();
  // These copies may be null, as BonusSphereManagerSetting returns null for a sphere that lacks
  // its faces or its trigger.
  eventMessageReceiver->fire = fire;
  eventMessageReceiver->water = water;
  eventMessageReceiver->free = free;
}

Ref<VidUrOredidiSphereSpinController> DragonFinder::BonusSphereManagerSetting(
    const SphereSetting& setting) {
  Ref<SceneObject> holder = Design::At(setting.path);
  Ref<SceneObject> faces = Design::At(holder, "SpinSphere/OutSide");
  auto trigger =
      Design::Add<VidUrOredidiSpherePiecesTriggerCheck>(Design::At(holder, "CollsionCheck"));
  // Leaves before the sphere controller is added, so a holder with missing parts never gets a
  // half-filled one.
  if (!faces || !trigger) return nullptr;
  // The trigger gets its receiver as an object and a method name. The name is plain text, so the
  // compiler won't notice if the method is renamed.
  trigger->manager = holder;
  trigger->textureChangeMethodName = "TextureChangeMessageReceiver";

  auto sphere = holder->AddComponent<VidUrOredidiSphereSpinController>();
  sphere->dir = setting.direction;
  // The faces hang under "SpinSphere/OutSide"; their parent, "SpinSphere", is the part that is set
  // to turn.
  sphere->spinSphere = faces->Parent();
  sphere->speed = setting.speed;
  sphere->spinLoopCount = setting.loopCount;
  // Turns a cell number into the corner of its square in the 8 by 8 atlas, where a cell is 1/8 =
  // 0.125 wide. Cell 21 is column 5, row 2, which gives (0.625, 0.25).
  for (int cell = setting.firstTexture; cell < setting.firstTexture + setting.textureCount; ++cell)
    sphere->multipleTexturesUV.push_back(
        Vec2{static_cast<float>(cell % 8), static_cast<float>(cell / 8)} * 0.125f);
  sphere->spherePices = FindMeshRenderer(setting.path + "/SpinSphere/OutSide");
  sphere->triggerCheck = trigger;
  sphere->valueInWords = setting.inWords;
  // A sphere without a sound path gets no audio source, so sounds and sphereLoopSource stay unset
  // for it.
  if (!setting.sound.empty()) {
    sphere->sounds = holder->AddComponent<AudioSource>();
    sphere->sounds->loop = true;
    sphere->sphereLoopSource = Design::Part<AudioSource>(setting.sound);
  }
  // Comes last, when the face textures, the pieces and the trigger are in place.
  sphere->StartTextureSetting();
  return sphere;
}

void DragonFinder::ControllerSetting() {
  using namespace Design;
  Ref<SceneObject> root = At("VidUrOredidiSphereControllers");
  // A controller that isn't found is skipped here without an error; the comparison in
  // SphereBonusInit then decides whether the spheres are used.
  if (auto event = Part<VidUrOredidiWaterSphereController>(At(root, "WaterSphereController"))) {
    event->controller = water;
    event->waterWinEffect = At("FreeGame/Event/Effect");
    event->waterMultipleEffect = Part<Animator>("FreeGame/Event/EffectMultiple");
    event->waterWinSound = Part<AudioSource>("Sound/GD_Water Bell");
  }
  if (auto event = Part<VidUrOredidiFireSphereController>(At(root, "FireSphereController"))) {
    event->controller = fire;
    event->slotEventAnimation = FindInScene<SlotEventAnimation>();
    event->spinSphereEndEffect = Hidden(At("FireBonusSphere/spinSphereEndEffect"));
    // The sound sits on the effect object itself, so it is looked up there and not by a path of
    // its own.
    event->spinSphereEndEffetSound = Part<AudioSource>(event->spinSphereEndEffect);
    // HangSpheresIntoFlow reads the controller back from the receiver, so this assignment is what
    // connects it to the flow.
    eventMessageReceiver->fireSphereController = event;
  }
  if (auto event = Part<VidUrOredidiFreeSphereController>(At(root, "FreeSphereController"))) {
    event->controller = free;
    event->slotEventAnimation = FindInScene<SlotEventAnimation>();
    event->freeElectricObj = Hidden(At("Cinematic/AnimatorControl/GD_electric_effect"));
    event->electricSound = SoundFinder("Sound/GD_Electro Belll_02");
    eventMessageReceiver->freeSphereController = event;
  }
}

void DragonFinder::SetWildEffect() {
  // The effects are added and not kept. The call lies between the two readings of
  // Design::Missed(), so an object missing here keeps the spheres out of the flow as well.
  Design::Add<WildThrowingEffect>(Design::At("Cinematic/AnimatorControl/FireBonusBallEffect_1"));
  Design::Add<WildBlockEffect>(Design::At("WildBlockEffect"));
}

// --- the free games

void DragonFinder::PearlBonusInit() {
  // Runs before the first reading and before any return, so the free games get their own states
  // even when the pearl bonus can't be played.
  ChangeSlotGameState();
  const int missed = Design::Missed();
  // Looked up early so that a missing reel manager counts as well; the pointer isn't used until
  // the comparison below has passed.
  auto reels = Design::Part<VidUrOredidiReelManager>("VidUrOredidiPearlBonusReelManager");
  pearlBonusGameManager = Design::Add<VidUrOredidiPearlBonusGameManager>(Design::At(kPearlRoot));
  if (!pearlBonusGameManager) return;
  VidUrOredidiPearlBonusGameManager& bonus = *pearlBonusGameManager;
  FindInScene<SlotGameControllerFreeStandard>()->pearlBonusGameManager = pearlBonusGameManager;
  // Fills in fontManager and the colors, so it has to come before ButtonSetting and FontSetting,
  // which add to them.
  PearlBonusManagerSetting();
  ButtonSetting();
  FontSetting();
  SoundSetting();
  if (Design::Missed() != missed) {
    // The screen of a bonus that can't be played must not cover the free games.
    for (SceneObject* part : bonus.object->Children()) part->SetActive(false);
    return;
  }

  // The reels are switched on, given their button state and initialized before bonus.Init takes
  // them over. None of this happens for an incomplete design.
  reels->GetComponent<ReelManager>()->SetEnabled(true);
  reels->buttonState = FindInScene<SlotGameButtonState>();
  reels->Init();
  bonus.Init(reels);
  bonus.fontManager->Init();
  // Hides the single frames but leaves their parent as it is, so that a frame can be shown later
  // by activating it alone.
  for (SceneObject* frame : bonus.pearlBonusFrameEffect->Children()) frame->SetActive(false);
}

void DragonFinder::PearlBonusManagerSetting() {
  using namespace Design;
  VidUrOredidiPearlBonusGameManager& bonus = *pearlBonusGameManager;
  Ref<SceneObject> root = bonus.object;
  bonus.fontManager =
      Add<VidUrOredidiPearlBonusGameFontManager>(At(root, "PearlBonusGameFontManager"));
  bonus.startEffecter = At(root, "PearlBonusGameStartAnimator");
  bonus.pearlBonusFrameEffect = At(root, "PearlBonusFrameEffect");
  bonus.pearlBonusScoreEffect = Part<Animator>(At(root, "ScoreEffect"));
  // Found with a plain Find and a null check: a design without this text just leaves
  // convertCurrentScoreObject unset.
  if (Ref<SceneObject> text = root->Find("ScoreEffect/ScoreText"))
    bonus.convertCurrentScoreObject = text->GetComponent<CasinoText>();
  bonus.gameBackground = At(root, "BackGround");
  Ref<SceneObject> marks = At(bonus.gameBackground, "2nd_bonus_paytable");
  bonus.payTableColorEffect = Hidden(At(marks, "free_2nd_paytable_line"));
  bonus.payTableScoreEffect = Hidden(At(marks, "free_2nd_color_back"));
  bonus.spinButtonBase = Part<ButtonBase>("Button_Spin");
  // Columns are numbered from 1 in the design and colors from 0 in the code, so colors[0] takes
  // "PayTable/Pay_num/1".
  for (int column = 1; VidUrOredidiPearlBonusGameManager::ColorParts & color : bonus.colors) {
    if (auto holder = At(bonus.gameBackground, Format("PayTable/Pay_num/{0}", column++)))
      color.payTexts = holder->GetComponentsInChildren<CasinoText>();
    color.pays = SetPaytable(color.payTexts);  // the design writes the multipliers there
  }
}

// Gives one number per text in the same order, so that pays and payTexts share their index. A text
// that isn't a number counts as 0 instead of being dropped, which would shift the ones after it.
std::vector<int> DragonFinder::SetPaytable(std::span<const Ref<CasinoText>> texts) {
  std::vector<int> pays;
  for (const Ref<CasinoText>& pay : texts)
    pays.push_back(text::Parse<int>(pay->TextOut()).value_or(0));
  return pays;
}

void DragonFinder::ButtonSetting() {
  for (int color = 0; color < std::ssize(kPearls); ++color) SettingButtonBase(color);
}

void DragonFinder::SettingButtonBase(int color) {
  using namespace Design;
  Ref<SceneObject> pearl = At(PearlPath(color));
  // A missing pearl is logged with its path and skipped; the other colors are still set up.
  if (!pearl) return zqDebug::LogError(PearlPath(color));
  VidUrOredidiPearlBonusGameManager::ColorParts& parts = pearlBonusGameManager->colors[color];
  parts.glow = At(pearl, "glow");
  parts.effect = At(pearl, "Effect");
  parts.point = At(pearl, "NormalEffect/point");
  // The button is given the manager's object, the method name "PearlButton" and the color number
  // as text, "0" for green.
  parts.button = SlotResourceFinder::SetButton(pearl, pearlBonusGameManager->object, "PearlButton",
                                               std::to_string(color));
  // The sprites of the two states are taken from child objects that exist just to hold them.
  // TakeSprite destroys those children, so a pearl can be set up once.
  parts.button->normal = TakeSprite(At(pearl, "Normal"));
  parts.revealed = TakeSprite(At(pearl, "Disable"));
}

void DragonFinder::FontSetting() {
  // ButtonSetting doesn't need the font manager, but SettingFontManager dereferences it, so a
  // design without one stops here.
  if (!pearlBonusGameManager->fontManager) return;
  for (int color = 0; color < std::ssize(kPearls); ++color)
    SettingFontManager(PearlPath(color) + "/SelectSphereText");
}

void DragonFinder::SettingFontManager(const std::string& path) {
  using namespace Design;
  Ref<SceneObject> picked = At(path), missed = At(path + "No");
  // An entry is added even if its objects weren't found, which keeps the index in textFont equal
  // to the color number. The object for a miss has the same path with "No" at its end.
  pearlBonusGameManager->fontManager->textFont.push_back(
      {picked, Part<zqLudraText>(At(picked, "CountText")), missed,
       Part<zqLudraText>(At(missed, "CountText"))});
}

void DragonFinder::ChangeSlotGameState() {
  // Replaces whatever these four states had as their extension, so the theme's versions take over
  // the free games from start to end.
  FindInScene<SlotGameStateGameStart>()->extend = FindInScene<VidUrOredidiGameStart>();
  FindInScene<SlotGameStateGameRun>()->extend = FindInScene<VidUrOredidiFreeGameRun>();
  FindInScene<SlotGameStateFreeStart>()->extend = FindInScene<VidUrOredidiFreeGameStart>();
  FindInScene<SlotGameStateFreeEnd>()->extend = FindInScene<VidUrOredidiFreeGameEnd>();
}

void DragonFinder::SoundSetting() {
  VidUrOredidiPearlBonusGameManager& bonus = *pearlBonusGameManager;
  // The paths are relative to the bonus object, so the sounds are found under it and not in the
  // main game's "Sound" branch.
  auto sound = [&](std::string_view path) {
    return Design::Part<AudioSource>(Design::At(bonus.object, path));
  };
  bonus.pearlBonusMainBgm = sound("Sound/PearlBonus_BGM");
  bonus.pearlBonusInstroSound = sound("Sound/PearlBonus_IntroBGM");
  bonus.pearlBonusSelectSound = sound("Sound/PearlBonus_IntroTwinkle");
}

}  // namespace client::legacy
