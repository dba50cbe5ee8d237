#include "social/account/JourneysDialog.h"

#include <utility>

#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "levels/MapArithmetic.h"
#include "ports/MapPort.h"
#include "ports/Port.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

static const Registered<JourneysDialog> registered("JourneysDialog");

namespace {

// The islands of the levels lie in the evening; a journey goes on in the morning.
void PutInDaylight(const Object& place) {
    const Object* island = place.FindChild("picture");
    if (!island) return;  // without a map
    const auto part = [island](const char* name) -> Sprite& { return *island->FindChild(name)->Get<Sprite>(); };
    part("sky").SetGradient(Color::FromHex(0x6fb1f5), Color::FromHex(0xd8f1fb));
    part("cloud").color = Color::FromHex(0xf2f8ff);
    part("sea").SetGradient(Color::FromHex(0x9be8e4), Color::FromHex(0x4db7d6));
    Sprite& shore = part("shore");
    shore.SetGradient(shore.color, shore.color * Color::FromHex(0xd0d0d0));
}

}  // namespace

void JourneysDialog::Describe(Class<JourneysDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("islands", &JourneysDialog::islands);
    c.Field("creatures", &JourneysDialog::creatures);
    c.Field("names", &JourneysDialog::names);
    c.Field("levels", &JourneysDialog::levels);
    c.Field("stars", &JourneysDialog::stars);
    c.Field("buttons", &JourneysDialog::buttons);
    c.Handler("OnClickDevice", &JourneysDialog::OnClickDevice);
    c.Handler("OnClickAccount", &JourneysDialog::OnClickAccount);
}

void JourneysDialog::Ask(const Journey& device, const Journey& account, Answer answer) {
    auto* dialog = GUIManager::ShowGUI<JourneysDialog>(SRResources::CanvasScreens::GUI_JourneysDialog);
    if (!dialog) return answer(false);
    dialog->answer = std::move(answer);
    dialog->Show(0, device);
    dialog->Show(1, account);
}

void JourneysDialog::Show(std::size_t card, const Journey& journey) {
    const int island = MapArithmetic::GetIslandIndexForLevel(journey.nextLevel - 1);
    const auto say = [&journey](const char* textKey) {
        return StringExtension::ArabicFix(Format(Localization::Get(textKey), {Text(journey.nextLevel)}));
    };
    Port<MapPort>::Get().ShowIsland(*islands[card], island);
    creatures[card]->SetCard(island);
    names[card]->SetText(Localization::Get(Text("map.island", MapArithmetic::GetDrawnIsland(island) + 1), true));
    levels[card]->SetText(say("levelInfo.levelNumber"));
    stars[card]->SetText(Text(journey.stars));
    buttons[card]->SetText(say("facebook.twoJourneys.goOn"));
    PutInDaylight(*islands[card]);
}

// The first touch counts.
void JourneysDialog::Choose(bool isAccount) {
    const Answer tell = std::exchange(answer, {});
    if (!tell) return;
    CloseScreen();
    tell(isAccount);
}
