// A button for each of the older root dialogs, with something to show in it.
#include "devtools/DevTools.h"
#include "devtools/trials/WindowManager.h"
#include "engine/input/Button.h"
#include "engine/object/Template.h"
#include "engine/text/Label.h"
#include "events/gifts/RewardInfoDialog.h"
#include "play/powerups/UIFreePowerupDialog.h"
#include "play/powerups/UINeedsToBuyPowerupDialog.h"
#include "services/care/NewVersionManager.h"
#include "services/care/UIVersionUpdateUINotification.h"
#include "social/friends/FriendsBeatenDialog.h"
#include "store/offers/UIBundleDialog.h"
#include "ui/screens/SRResources.h"
#include "ui/text/Localization.h"

namespace {

using Item = VorlandexInventoryItem;

// Events have to be on before their dialogs have anything to tell.
void Begin(std::string_view event) {
    // The name has to match that of an event tool letter for letter. Where none matches, nothing
    // begins and no error is told.
    for (const DevTool& tool : DevTools::EventTools()) {
        if (tool.name == event) tool.run();
    }
}

// The gift is entered with Owed before the dialog shows it, under a new id each time. Opening the
// dialog twice therefore leaves two entries of one joker each.
void Fill(RewardInfoDialog& dialog) {
    const Debt gift{
        .id = Owed::NewId("parcel of the tools"), .reason = "cheat", .reward = {.chest = {{{Item::joker, 1}}}}};
    Owed::Add(gift);
    dialog.Show(gift);
}

// Makes up two friends, 1001 with 900 points and 1002 with 700, both below the 1200 that is passed
// along.
void Fill(FriendsBeatenDialog& dialog) {
    std::vector<Score> passed(2);
    for (std::size_t i = 0; i < passed.size(); ++i) {
        passed[i].user.id = Text(1001 + i);
        passed[i].score = 900 - 200 * static_cast<int>(i);
    }
    dialog.Show(passed, 1200);
}

// The two bundle dialogs share this offer of five jokers and 20 coins and differ only in picture
// and title.
void FillAsOffer(UIBundleDialog& dialog, const char* picture, const char* title) {
    OfferPage page;
    page.offer = {.reason = "bundle of the tools", .contents = {{Item::joker, 5}}, .coins = 20};
    page.picture = picture;
    page.title = Localization::Get(title, true);
    page.buttonText = Localization::Get("bundleDialog.buy", true);
    dialog.Init(page);
}

// Returns a function that shows the screen first and fills it afterwards. Filling is skipped if
// the template can't be loaded or holds no component of type Screen. The function keeps a
// reference to `screen`, so only a ResourceRef that outlives it may be given.
template <class Screen>
std::function<void()> Opening(const ResourceRef& screen, void (*fill)(Screen&)) {
    return [&screen, fill] {
        WindowManager::Show(screen);
        if (auto* dialog = WindowManager::GetUI<Screen>(screen)) fill(*dialog);
    };
}

// With an empty `open` the button simply shows `screen`. The reference also supplies the name on
// the button.
struct OlderDialog {
    const ResourceRef& screen;
    std::function<void()> open = {};  // where it needs more than to be shown
};

using namespace SRResources;

// The order here is the order of the buttons. With the using directive above, FriendsBeatenDialog
// would mean both a resource and a class, so that entry names SRResources:: for the one and :: for
// the other. Screen is written out for each Opening because it picks the right Fill and lets the
// lambdas, which capture nothing, turn into function pointers.
const OlderDialog dialogs[] = {
    {InvalidWordsWarningDialog},
    {FreePowerupForRetentionDialog,
     Opening<UIFreePowerupDialog>(FreePowerupForRetentionDialog, [](auto& d) { d.InitAsRetention(Item::joker, 2); })},
    {RewardZone, Opening<RewardInfoDialog>(RewardZone, Fill)},
    {WordFestDialog,
     [] {
         // The event is begun before the screen is shown, and again on each tap.
         Begin("Word fest begins");
         WindowManager::Show(WordFestDialog);
     }},
    {TreasureHuntProgressDialog,
     [] {
         Begin("Treasure hunt begins");
         WindowManager::Show(TreasureHuntProgressDialog);
     }},
    {BundleDialog, Opening<UIBundleDialog>(
                       BundleDialog, [](auto& d) { FillAsOffer(d, "offerHarbour", "bundleDialog.milestone.title"); })},
    {SRResources::FriendsBeatenDialog, Opening<::FriendsBeatenDialog>(SRResources::FriendsBeatenDialog, Fill)},
    {FreePowerupForLevelDialog,
     Opening<UIFreePowerupDialog>(FreePowerupForLevelDialog,
                                  [](auto& d) { d.InitAsRetention(Item::removeSingleTilePowerUp, 1); })},
    {DoYouLikeTheGameDialog},
    {FreeLongestWordDialog,
     Opening<UIFreePowerupDialog>(FreeLongestWordDialog, [](auto& d) { d.InitAsFreeLongestWord(); })},
    {StarterBundler,
     Opening<UIBundleDialog>(StarterBundler, [](auto& d) { FillAsOffer(d, "offerBreakfast", "starterPack.title"); })},
    {VersionUpdateNotification,
     Opening<UIVersionUpdateUINotification>(VersionUpdateNotification,
                                            [](auto& d) { d.Init({.whatsNew = Localization::Get("game.tagline")}); })},
    {NeedsToBuyPowerUpDialog,
     Opening<UINeedsToBuyPowerupDialog>(NeedsToBuyPowerUpDialog, [](auto& d) { d.Init(Item::joker); })},
};

class OlderDialogs : public Component {
  public:
    void OnCreate() override {
        constexpr int columns = 3, count = std::size(dialogs);
        constexpr Vec2 step{348, -102};
        for (int i = 0; i < count; ++i) {
            const OlderDialog& dialog = dialogs[i];
            Object* tool = Template::Make("devtools/Tool", &Host());
            // All the buttons come from the same template, so if it is missing there is no point
            // in going on.
            if (!tool) return;
            const int row = i / columns;
            // Centres each row, also one that is not full. Three buttons stand at -1, 0 and 1
            // steps, that is at x = -348, 0 and 348. The 13th dialog is alone in row 4: inRow is
            // 1, so it stands at x = 0 and y = -408.
            const int inRow = std::min(columns, count - row * columns);
            const Vec2 place{static_cast<float>(i % columns) - static_cast<float>(inRow - 1) / 2,
                             static_cast<float>(row)};
            tool->SetName(std::string(dialog.screen.name));
            tool->SetPosition(place * step);
            tool->SetScale({0.97f, 0.9f});
            tool->FindChild("picture")->SetActive(false);
            auto* label = tool->FindChild("label")->Get<Label>();
            label->Host().SetPosition({0, 4});
            // Narrower than the 348 between two columns, so that a long name doesn't run into its
            // neighbour.
            label->box.x = 316;
            label->minSize = 14;
            label->SetText(dialog.screen.name);
            // `dialog` refers to an element of the constant array, not to something local to the
            // loop, so it can be captured by reference.
            tool->Get<Button>()->clicked = [&dialog] {
                dialog.open ? dialog.open() : WindowManager::Show(dialog.screen);
            };
            // Switched on last, when its place, words and action are set.
            tool->SetActive(true);
        }
    }
};
REGISTER(OlderDialogs);

}  // namespace
