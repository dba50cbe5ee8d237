/*
 * Offers to go on when the moves have run out, for coins or for a video, and shows the goals still
 * open. Init fills it and then has Arrange stack the parts, which depends on what ShowGoals and
 * ShowVideo have switched on. The taps are handed to OutOfMovesManager, which also supplies the
 * numbers of moves; this class keeps just the cost, to colour the price as the coins change.
 */
#include "play/dialogs/UIOutOfMovesDialog.h"

#include <algorithm>

#include "engine/input/Button.h"
#include "play/board/LevelView.h"
#include "play/dialogs/GiveUpQuestion.h"
#include "play/dialogs/OutOfMovesManager.h"
#include "play/endless/EndlessModeManager.h"
#include "play/launch/Feature.h"
#include "player/inventory/InventoryManager.h"
#include "ui/text/Localization.h"
#include "ui/text/ShownNumber.h"
#include "ui/text/StringExtension.h"

REGISTER(UIOutOfMovesDialog);

void UIOutOfMovesDialog::Describe(Class<UIOutOfMovesDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("panel", &UIOutOfMovesDialog::panel);
    c.Field("paper", &UIOutOfMovesDialog::paper);
    c.Field("title", &UIOutOfMovesDialog::title);
    c.Field("goals", &UIOutOfMovesDialog::goals);
    c.Field("text", &UIOutOfMovesDialog::text);
    c.Field("accept", &UIOutOfMovesDialog::accept);
    c.Field("moves", &UIOutOfMovesDialog::moves);
    c.Field("price", &UIOutOfMovesDialog::price);
    c.Field("videoButton", &UIOutOfMovesDialog::videoButton);
    c.Field("videoMoves", &UIOutOfMovesDialog::videoMoves);
    c.Field("cancel", &UIOutOfMovesDialog::cancel);
    c.Field("noMoves", &UIOutOfMovesDialog::noMoves);
    c.Field("bundlePlace", &UIOutOfMovesDialog::bundlePlace);
    c.Handler("OnClickAccept", &UIOutOfMovesDialog::OnClickAccept);
    c.Handler("OnClickVideo", &UIOutOfMovesDialog::OnClickVideo);
    c.Handler("OnClickCancel", &UIOutOfMovesDialog::OnClickCancel);
    c.Handler("OnClickBack", &UIOutOfMovesDialog::OnClickBack);
}

void UIOutOfMovesDialog::Init(int newCost, const std::string& offer, bool isBundleDue) {
    const bool isEndless = EndlessModeManager::IsPlayingEndlessMode();
    title->SetText(Localization::Get(isEndless ? "playSubMenu.endless" : "outOfMoves.title", true));
    noMoves->SetActive(!isEndless);
    text->SetText(StringExtension::ArabicFix(offer));
    moves->SetText(Text("+", OutOfMovesManager::Instance()->OfferedMoves()));
    cost = newCost;
    price->SetText(GroupedDigits(cost));
    ShowGoals();
    ShowVideo();
    // Makes the way out usable again if an earlier purchase had blocked it.
    SetCloseable(true);
    Arrange(isBundleDue);
}

// Coins that were paid for may come while it stands.
void UIOutOfMovesDialog::OnUpdate() {
    const int coins = InventoryManager::Instance()->GetItemCount(VorlandexInventoryItem::coins);
    // Red only when the coins fall short: with a cost of 900, 899 coins are too few and 900 are
    // enough.
    price->color = Color::FromHex(coins < cost ? 0xb3231f : 0x5a2a0c);
}

void UIOutOfMovesDialog::ShowGoals() {
    const LevelView* view = LevelView::Current();
    // The view is tested before its level, so the goals are read only where both exist.
    const bool hasGoals = !EndlessModeManager::IsPlayingEndlessMode() && view && view->Level();
    goals->Host().SetActive(hasGoals);
    if (hasGoals) goals->ShowProgress(*view->Level());
}

void UIOutOfMovesDialog::ShowVideo() {
    const OutOfMovesManager& offers = *OutOfMovesManager::Instance();
    videoButton->SetActive(offers.CanViewAdForExtraMoves());
    videoMoves->SetText(Text("+", offers.ExtraMovesOfferMoves()));
}

// The goals hang below the ribbon, the buttons stand on the lower edge; what isn't offered takes no room. With a bundle
// below it, the paper moves up.
void UIOutOfMovesDialog::Arrange(bool isBundleDue) {
    constexpr float ribbonHeight = 104, textHeight = 96, buttonsHeight = 386, videoHeight = 174, gap = 44;
    constexpr float middle = -50, room = 1250;  // between the moves, with a friend below them, and the coins
    constexpr float acceptHeight = 286;
    const float goalsHeight = goals->Host().IsActiveSelf() ? goals->Height() : 0;
    const float extra = videoButton->IsActiveSelf() ? videoHeight : 0;
    // With goals 300 high and no video this is 104 + 300 + 96 + 386 = 886.
    const float height = ribbonHeight + goalsHeight + textHeight + buttonsHeight + extra;
    const float below = isBundleDue ? bundleHeight + gap : 0;
    // A bundle adds 286 + 44 = 330, which makes 1216 and still fits the 1250. With the video as
    // well it is 1390, and everything shrinks to about 0.9.
    panel->SetScale(std::min(1.0f, room / (height + below)));
    text->Host().SetPosition({0, -ribbonHeight - goalsHeight - textHeight / 2});
    // Counted from the lower edge: a video button pushes this one up from 286 to 460.
    accept->SetPosition({0, acceptHeight + extra});
    // Paper, gap and bundle are centred together. In the example the paper's middle rises from -50
    // to 115 and its lower edge lies at -328; the bundle's middle at -515 puts its top at -372,
    // just the gap of 44 below.
    paper->SetHeight(height, middle + below / 2);
    bundlePlace->SetPosition({0, middle - (height + below) / 2 + bundleHeight / 2});
}

// The same switch also blocks the back key, as OnClickBack reads it.
void UIOutOfMovesDialog::SetCloseable(bool isCloseable) { cancel->isInteractable = isCloseable; }

void UIOutOfMovesDialog::OnClickAccept() { OutOfMovesManager::Instance()->OnAcceptedOfferMsg(); }
void UIOutOfMovesDialog::OnClickVideo() {
    OutOfMovesManager& offers = *OutOfMovesManager::Instance();
    offers.OnPlayVideoButtonMsg(offers.ExtraMovesOfferMoves());
}
void UIOutOfMovesDialog::OnClickCancel() { OutOfMovesManager::Instance()->RejectedOffer(); }

// The phone's key is pressed in passing: it asks first, where no other warning follows.
void UIOutOfMovesDialog::OnClickBack() {
    if (IsHiding() || !cancel->isInteractable) return;
    // With something at stake it acts like the cancel button at once, so the player isn't asked
    // twice.
    if (!AllThatIsAtStake().empty()) return OnClickCancel();
    AskWhetherToGiveUp([] { OutOfMovesManager::Instance()->RejectedOffer(); });
}
