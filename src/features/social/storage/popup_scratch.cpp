/*
 * Runs the scratch card popup from opening to the reveal of the prize. Open picks a card template
 * by type and passes the reward along; OnCreatePopup locks the close button and fills in the
 * prize. OnFrame then polls the card for strokes and erased area, and once enough is gone it ends
 * the input, unlocks closing and starts FadeOut. InputEnabled on the card is the shared switch:
 * when it is off, OnFrame does nothing more.
 */
#include "features/social/storage/popup_scratch.h"

#include "app/popups/dialogs.h"
#include "app/screen.h"
#include "engine/ui/particle_system.h"
#include "features/social/storage/scratch_card.h"

namespace client {

FIELDS(PopupScratch, ImgReward, TxtReward, BtnScratchClose, ImgScratchSurface, ScratchCardManager,
       EraseProgress, ParticleEffects)

namespace {

const char* CardTemplateOf(ScratchType type) {
  switch (type) {
    case ScratchType::FyxcoinSilver: return "PopupScratchCard_01";
    case ScratchType::FyxcoinGold:
    case ScratchType::Gold: return "PopupScratchCard_02";
    case ScratchType::FyxcoinPlatinum: return "PopupScratchCard_03";
    case ScratchType::Mistery: return "PopupScratchCard_04";
    case ScratchType::XMas: return "PopupScratchCard_XMas";
    default: return "PopupScratchCard_00";
  }
}

}  // namespace

Routine PopupScratch::Open(Type type, Kavrin::REWARDTYPE rewardType, int64_t rewardCount) {
  auto param = std::make_shared<PopupScratch_Param>();
  param->RewardType = rewardType;
  param->RewardCount = rewardCount;
  return Dialogs::ShowUntilGone(CardTemplateOf(type), param);
}

void PopupScratch::OnCreatePopup(std::shared_ptr<Popup_Param> param) {
  Base::OnCreatePopup(std::move(param));
  BtnScratchClose->interactable = false;
  ImgScratchSurface->object->SetActive(false);
  // Each effect's rate is stored and set to zero in one step, so nothing emits before the first
  // stroke. The stored rates keep the order of ParticleEffects, which UpdateParticleEffect relies
  // on.
  for (const Ref<ParticleSystem>& effect : ParticleEffects)
    ParticleEmissionValue.push_back(std::exchange(effect->rateOverTime, 0.f));
  if (auto given = GetPopupParam<PopupScratch_Param>())
    SetReward(given->RewardType, given->RewardCount);
}

// The animations of the card must not replace the one that closes the popup.
void PopupScratch::OnClickClose() {
  ScratchCardManager->InputEnabled = false;
  StopAllRoutines();
  Base::OnClickClose();
}

void PopupScratch::SetReward(Kavrin::REWARDTYPE rewardType, int64_t rewardCount) {
  using enum Kavrin::REWARDTYPE;
  // Rewards other than currencies leave the picture and text as the template has them.
  if (!ImgReward || !TxtReward || !InventoryHelper::IsCurrencyRewardType(rewardType)) return;
  const bool isMoney = rewardType == REWARDTYPE_MONEY;
  const char* picture = isMoney                         ? "Item_M_1"
                        : rewardType == REWARDTYPE_COIN ? "Item_M_2"
                                                        : "Item_M_3";
  ImgReward->sprite = Managers::AssetBundle().GetSprite("VPX_Item_M", picture);
  TxtReward->text = LocalizeWapper::Format(
      "SCRATCH_REWARD_COUNT",
      isMoney ? Utils::Money::GetMoneyMarkString(rewardCount, 0) : ToText(rewardCount, "N0"));
}

// The prize lies below the card until that is scratched.
void PopupScratch::Describe(Description& out) {
  if (!ScratchCardManager->InputEnabled) return;
  out.Label(ImgReward, "");
  out.Label(TxtReward, "");
}

void PopupScratch::OnFrame() {
  client::ScratchCardManager& card = *ScratchCardManager;
  if (!card.InputEnabled) return;
  // IsScratchMove is never reset here, so the surface appears and the touch animation starts only
  // on the first stroke that erases something.
  if (!IsScratchMove && card.IsScratched()) {
    IsScratchMove = true;
    ImgScratchSurface->object->SetActive(true);
    if (Anim) Anim->Play("popup_scratch_touched");
  }
  // Acts only on a change. Lifting the finger clears both stroke flags, so the effects are
  // switched off here before the block below ends the input and with it these updates.
  if (IsInBound != card.IsScratched()) UpdateParticleEffect();
  // Needs more than half of the surface: with 256 cells, 128 give exactly 0.5 and don't suffice,
  // 129 do. It also waits until the finger is lifted. Clearing InputEnabled makes this block run
  // once.
  if (EraseProgress->GetProgress() > 0.5f && !card.IsScratching()) {
    StartRoutine(FadeOut(0.3f));
    BtnScratchClose->interactable = true;
    card.InputEnabled = false;
  }
}

void PopupScratch::UpdateParticleEffect() {
  IsInBound = ScratchCardManager->IsScratched();
  for (size_t i = 0; i < ParticleEmissionValue.size(); ++i)
    ParticleEffects[i]->rateOverTime = IsInBound ? ParticleEmissionValue[i] : 0;
}

Routine PopupScratch::FadeOut(float time) {
  while (ImgScratchSurface->Alpha() > 0) {
    // Takes the share of the frame in the whole time: with 0.3 s, a frame of 0.03 s lowers alpha
    // by 0.1, so a full surface takes about ten frames. The clamp at zero ends the loop.
    ImgScratchSurface->SetAlpha(std::max(0.f, ImgScratchSurface->Alpha() - Clock::Delta() / time));
    co_await EndOfFrame();
  }
  if (Anim) Anim->Play("popup_scratch_play");
  co_await Seconds(0.5);
  Managers::Sound().PlaySFXFromBundle("zuzadudorur/sounds", "se_tresurebox_collect_roop");
}

}  // namespace client
