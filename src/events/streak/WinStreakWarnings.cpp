/*
 * Warns a player who is about to give up a level by laying out cards for what would be lost.
 * WhatIsAtStake builds and arranges that row, and both dialogs have it shown anew in ShowData.
 * They take their answers as functions through QueueInit and run them when the player decides. The
 * dialog for being out of moves also reads its numbers from OutOfMovesManager, makes room for a
 * video button and a bundle, and hands the player back to that manager when he presses back or
 * chooses the video.
 */
#include "events/streak/WinStreakWarnings.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/object/Template.h"
#include "play/dialogs/OutOfMovesManager.h"
#include "play/dialogs/UIOutOfMovesDialog.h"
#include "play/launch/Feature.h"
#include "player/inventory/LiveManager.h"
#include "store/offers/EndGamePurchaseManager.h"
#include "ui/sound/SoundManager.h"
#include "ui/text/ShownNumber.h"

REGISTER(WhatIsAtStake);
REGISTER(UIWinStreakQuitGame);
REGISTER(UIWinStreakExtraMovesDialog);

namespace {

using Answer = std::function<void()>;

// The card must have the children "picture" and "amount", and a "letter" beneath the picture, as
// they are used as soon as they are found.
void ShowCollected(const Object& card, const Collected& stake) {
    const bool isLetters = !stake.sign.IsPlain();  // of an event: they are counted, presents come in so many pieces
    Sprite& picture = *card.FindChild("picture")->Get<Sprite>();
    picture.ShowWithin(stake.picture, 130);
    if (isLetters) picture.SetGradient(stake.colors[0], stake.colors[1]);
    picture.Host().FindChild("letter")->SetActive(isLetters);
    // Three letters read "+3" and three presents "X3", while a single present shows no number at
    // all.
    const std::string amount = isLetters ? Text("+", stake.amount) : stake.amount > 1 ? Text("X", stake.amount) : "";
    card.FindChild("amount")->Get<Label>()->SetText(amount);
}

}  // namespace

// ---- the cards

void WhatIsAtStake::Describe(Class<WhatIsAtStake>& c) { c.Field("cards", &WhatIsAtStake::cards); }

void WhatIsAtStake::Show() {
    constexpr float distance = 204;
    const std::vector<Collected> stakes = AllThatIsAtStake();
    // Cards are made only as they are needed and kept for the next time. There has to be one more
    // than there are stakes, since the life takes index 0 and stakes[i - 1] belongs to card i.
    const LiveManager* lives = LiveManager::Find();
    while (cards.size() <= stakes.size()) cards.emplace_back(Template::Make("streak/Stake", &Host()));
    std::vector<Object*> shown;
    for (std::size_t i = 0; i < cards.size(); ++i) {
        // The life is left out only while lives are free; without a LiveManager it counts as at
        // stake. Cards beyond the stakes are left from an earlier showing and are hidden: with
        // five cards and two stakes, 1 and 2 are used and 3 and 4 go dark.
        const bool isAtStake = i == 0 ? !lives || !lives->IsPlayingFree() : i <= stakes.size();
        cards[i]->SetActive(isAtStake);
        if (!isAtStake) continue;
        if (i > 0) ShowCollected(*cards[i], stakes[i - 1]);
        shown.push_back(cards[i].Get());
    }
    // Up to four cards keep their full size. Five shrink to 4.2 / 5 = 0.84 and six to 0.7, so the
    // row stays about as wide.
    const float size = std::min(1.0f, 4.2f / static_cast<float>(shown.size()));
    for (std::size_t i = 0; i < shown.size(); ++i) {
        // Centred around 0, with the first card at the greatest x: three cards stand at 204, 0 and
        // -204. The distance shrinks along with the cards.
        shown[i]->SetPosition(
            {(static_cast<float>(shown.size() - 1) / 2 - static_cast<float>(i)) * distance * size, 0});
        shown[i]->SetScale(size);
    }
}

// ---- leaving

void UIWinStreakQuitGame::Describe(Class<UIWinStreakQuitGame>& c) {
    c.Include<UIScreenBase>();
    c.Field("atStake", &UIWinStreakQuitGame::atStake);
    c.Handler("OnOKClick", &UIWinStreakQuitGame::OnOKClick);
    c.Handler("OnNoOKClick", &UIWinStreakQuitGame::OnNoOKClick);
}

void UIWinStreakQuitGame::QueueInit(const std::vector<std::any>& values) {
    // The cast wants exactly a std::function<void()>; a bare lambda put into the std::any would
    // throw, and so would a list that is too short.
    leave = std::any_cast<Answer>(values.at(0));
    stay = std::any_cast<Answer>(values.at(1));
}

void UIWinStreakQuitGame::ShowData() {
    SoundManager::Play(SoundEvent::Animation_Nonono);
    atStake->Show();
}

void UIWinStreakQuitGame::CloseWith(const Answer& answer) {
    // Closed before the answer runs, so that whatever the answer opens doesn't find this screen
    // still open. An empty answer just closes.
    CloseScreen();
    if (answer) answer();
}

// ---- out of moves

void UIWinStreakExtraMovesDialog::Describe(Class<UIWinStreakExtraMovesDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("atStake", &UIWinStreakExtraMovesDialog::atStake);
    c.Field("price", &UIWinStreakExtraMovesDialog::price);
    c.Field("moves", &UIWinStreakExtraMovesDialog::moves);
    c.Field("videoButton", &UIWinStreakExtraMovesDialog::videoButton);
    c.Field("acceptButton", &UIWinStreakExtraMovesDialog::acceptButton);
    c.Field("declineButton", &UIWinStreakExtraMovesDialog::declineButton);
    c.Field("paper", &UIWinStreakExtraMovesDialog::paper);
    c.Field("bundlePlace", &UIWinStreakExtraMovesDialog::bundlePlace);
    c.Handler("OnOKClick", &UIWinStreakExtraMovesDialog::OnOKClick);
    c.Handler("OnNoOKClick", &UIWinStreakExtraMovesDialog::OnNoOKClick);
    c.Handler("OnClickBack", &UIWinStreakExtraMovesDialog::OnClickBack);
    c.Handler("OnClickAd", &UIWinStreakExtraMovesDialog::OnClickAd);
}

void UIWinStreakExtraMovesDialog::QueueInit(const std::vector<std::any>& values) {
    accept = std::any_cast<Answer>(values.at(0));
    decline = std::any_cast<Answer>(values.at(1));
    // The cost must have been stored as an int, since any_cast doesn't convert between number
    // types.
    price->SetText(GroupedDigits(std::any_cast<int>(values.at(2))));
}

void UIWinStreakExtraMovesDialog::ShowData() {
    const OutOfMovesManager* offer = OutOfMovesManager::Instance();
    SoundManager::Play(SoundEvent::Animation_Nonono);
    atStake->Show();
    moves[0]->SetText(Text("+", offer->OfferedMoves()));
    // The same number that OnClickAd passes on for the video, so the label and the reward agree.
    moves[1]->SetText(Text("+", offer->ExtraMovesOfferMoves()));

    constexpr float height = 820, heightOfVideo = 190, placeOfAccept = 272, middle = -180, gap = 12;
    constexpr float heightOfBundle = UIOutOfMovesDialog::bundleHeight;
    // With a video the paper grows from 820 to 1010 and the accept button moves from 272 to 462;
    // without one both stay as they are.
    const float forVideo = offer->CanViewAdForExtraMoves() ? heightOfVideo : 0;
    videoButton->SetActive(forVideo > 0);
    acceptButton->SetPosition({0, placeOfAccept + forVideo});
    EndGamePurchaseManager* bundle = EndGamePurchaseManager::Find();
    const bool isBundleDue = bundle && bundle->HasToShowBundle();
    const float below = isBundleDue ? heightOfBundle + gap : 0;
    paper->SetHeight(height + forVideo, below / 2);
    // Set before the bundle has its say, because an earlier showing may have left the button
    // locked.
    declineButton->isInteractable = true;
    if (!isBundleDue) return;
    // Paper, gap and bundle are centred together around -180, with the bundle at the low end. Were
    // it 300 high and no video there, the whole would measure 820 + 312 = 1132, and the bundle's
    // centre would lie at -180 - 566 + 150 = -596.
    bundlePlace->SetPosition({0, middle - (height + forVideo + below) / 2 + heightOfBundle / 2});
    // The bundle may call back after this dialog is gone, hence the handle that is tested first
    // instead of a plain this.
    bundle->ShowBundleIn(*bundlePlace, [self = Handle<UIWinStreakExtraMovesDialog>(*this)](bool isCloseable) {
        if (self) self->declineButton->isInteractable = isCloseable;
    });
}

void UIWinStreakExtraMovesDialog::OnNoOKClick() {
    CloseScreen();
    if (decline) decline();
}

// Pressed twice in passing, the phone's key must not cost what this warns of.
void UIWinStreakExtraMovesDialog::OnClickBack() {
    // The key obeys the same lock as the decline button, so it can't leave while the bundle says
    // it isn't closeable.
    if (!declineButton->isInteractable) return;
    CloseScreen();
    OutOfMovesManager::Instance()->ReturnToOffer();
}

void UIWinStreakExtraMovesDialog::OnClickAd() {
    CloseScreen();
    OutOfMovesManager* offer = OutOfMovesManager::Instance();
    offer->ReturnToOffer();  // whole, for a video that ends too early
    offer->OnPlayVideoButtonMsg(offer->ExtraMovesOfferMoves());
}
