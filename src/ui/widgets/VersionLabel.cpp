/*
 * Fills the label on its own object once, at the start, with the version or with a loading tip.
 * Objects without a label are left as they are.
 */
#include "ui/widgets/VersionLabel.h"

#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/text/Label.h"
#include "ports/Port.h"
#include "ports/SocialPort.h"
#include "ui/text/Localization.h"

namespace {
REGISTER(UpdateVersionLabel);
REGISTER(LoadingTip);
}  // namespace

// Gives "0.1 (26)" for the present values.
std::string AppVersion::Text() { return Format("{0} ({1})", {name, build}); }

void UpdateVersionLabel::OnStart() {
    if (Label* label = Host().Get<Label>()) label->text = AppVersion::Text();
}

void LoadingTip::OnStart() {
    const bool knowsFriends = Port<SocialPort>::Get().WasLoggedInLastRun();
    // The keys of the random tips are numbered from 1, hence the 1 added. Players who weren't
    // logged in at the last run get the tip about connecting instead.
    const std::string tip = knowsFriends ? Text("loadingTips.random.", Random::Below(NUM_OF_RANDOM_TIPS) + 1)
                                         : "loadingTips.connectToFacebook";
    if (Label* label = Host().Get<Label>()) label->text = Localization::Get(tip, true);
}
