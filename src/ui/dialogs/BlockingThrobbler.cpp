/*
 * Counts show and hide messages, and starts a fade only for the first show and the last hide, so
 * overlapping waits share one cover.
 */
#include "ui/dialogs/BlockingThrobbler.h"

#include "core/messages/NotificationCenter.h"
#include "ui/utils/UIUtils.h"

static const Registered<BlockingThrobbler> registered("BlockingThrobbler");

void BlockingThrobbler::Describe(Class<BlockingThrobbler>& c) { c.Field("sceneFader", &BlockingThrobbler::sceneFader); }

void BlockingThrobbler::OnStart() {
    sceneFader->color.a = FULLY_TRANSPARENT;
    Host().SetActive(false);
    NotificationCenter::AddListener({this, &BlockingThrobbler::OnShow}, NotificationType::UI_ShowBlockingThrobbler);
    NotificationCenter::AddListener({this, &BlockingThrobbler::OnHide}, NotificationType::UI_HideBlockingThrobbler);
}

void BlockingThrobbler::OnShow() {
    if (++count > 1) return;
    Host().SetActive(true);
    fade = UIUtils::FadeCover(Host(), *sceneFader, FULLY_OPAQUE, FADE_TIME, fade, true);
}

void BlockingThrobbler::OnHide() {
    // A release without a request stops at zero; a negative count would make the next show fail to
    // raise the cover.
    if (count == 0 || --count > 0) return;
    fade = UIUtils::FadeCover(Host(), *sceneFader, FULLY_TRANSPARENT, FADE_TIME, fade, true);
}
