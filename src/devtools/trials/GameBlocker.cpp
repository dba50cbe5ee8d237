/*
 * Fades a sheet in and out in answer to two messages. It starts clear and switched off, so OnShow
 * must switch the object on before it fades. Both directions keep the result of FadeCover in
 * `fade` and hand it to the next call, so that a hide can follow a show that is still under way.
 */
#include "devtools/trials/GameBlocker.h"

#include "core/messages/NotificationCenter.h"
#include "ui/utils/UIUtils.h"

REGISTER(GameBlocker);

void GameBlocker::OnStart() {
    sceneFader = Host().GetInChildren<Sprite>();
    sceneFader->color.a = FULLY_TRANSPARENT;
    Host().SetActive(false);
    NotificationCenter::AddListener({this, &GameBlocker::OnShow}, NotificationType::UI_ShowGameBlocker);
    NotificationCenter::AddListener({this, &GameBlocker::OnHide}, NotificationType::UI_HideGameBlocker);
}

void GameBlocker::OnShow() {
    Host().SetActive(true);
    fade = UIUtils::FadeCover(Host(), *sceneFader, FULLY_OPAQUE, FADE_TIME, fade);
}

void GameBlocker::OnHide() { fade = UIUtils::FadeCover(Host(), *sceneFader, FULLY_TRANSPARENT, FADE_TIME, fade); }
