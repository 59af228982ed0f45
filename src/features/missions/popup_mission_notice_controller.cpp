/*
 * Runs a banner's slide in, stay and slide out as a chain of calls by name, each step scheduling
 * the next, until the banner is destroyed or deactivated.
 */
#include "features/missions/popup_mission_notice_controller.h"

#include "app/screen.h"

namespace client {

FIELDS(PopupMissionNoticeController, MoveTime, ShowTime, Content, selfDestroy, missionNotic)
METHODS(PopupMissionNoticeController, MoveWindow, HideCard, CloseWindow, HideToggle)

void PopupMissionNoticeController::OnEnabled() {
  // Steps left pending from an earlier activation must not cut this one short.
  CancelInvoke();
  Invoke("MoveWindow", 0.1);
}

void PopupMissionNoticeController::MoveWindow() {
  Tween::LocalMoveY(Content, -130, MoveTime);
  // The delay covers the slide in as well: with the defaults 1 + 2 = 3 s, of which the banner
  // rests for 2 s.
  Invoke("HideCard", MoveTime + ShowTime);
}

void PopupMissionNoticeController::HideCard() {
  Tween::LocalMoveY(Content, 50, MoveTime);
  Invoke("CloseWindow", MoveTime);
}

void PopupMissionNoticeController::CloseWindow() {
  CancelInvoke("HideToggle");
  selfDestroy ? object->DestroyNow() : object->SetActive(false);
}

}  // namespace client
