/*
 * Runs the dialog for a player without hearts: it shows how far the next one has grown and offers
 * a refill for coins, hearts from friends or one for a video. ShowData fixes the refill and its
 * price, then OnUpdate asks LiveManager anew each frame. A purchase sets isRipening, which holds
 * back both that growth and the automatic close while Ripen plays. Ripen and a paid video both end
 * in GoOn, which closes the dialog and posts BoughtLives.
 */
#include "store/offers/UINoMoreLivesDialog.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/net/ConnectivityPollManager.h"
#include "core/settings/RemoteValues.h"
#include "core/tween/MyTween.h"
#include "play/videos/RewardedVideo.h"
#include "play/videos/VideoOffers.h"
#include "player/inventory/GameplaySettings.h"
#include "player/inventory/LiveManager.h"
#include "ports/Port.h"
#include "ports/ScreenFlowPort.h"
#include "ports/SocialPort.h"
#include "social/friends/MessageCenter.h"
#include "ui/screens/DialogProtocol.h"
#include "ui/sound/SoundManager.h"
#include "ui/text/Localization.h"
#include "ui/text/ShownNumber.h"

REGISTER(UINoMoreLivesDialog);

namespace {

constexpr VorlandexInventoryItem lives = VorlandexInventoryItem::lives;

// The price is for the whole stack: at 20 coins a life and a stack of 5, the offer costs 100.
Offer FullStack() {
    const PowerUpSetting* life = GameplaySettings::Instance()->GetPowerUpSetting(lives);
    const int stack = RemoteValues::Get<int>("General Settings", "livesStackSize", 5);
    return {.reason = "buying lives", .contents = {{lives, stack}}, .coins = (life ? life->cost : 0) * stack};
}

// How wide the heart is from its tip upwards, in tenths of its height.
constexpr std::array heartWidths = {6.0f,   106.0f, 190.0f, 260.0f, 318.0f, 360.0f,
                                    390.0f, 400.0f, 394.0f, 358.0f, 238.0f};

// Takes the width between the two nearest entries: a share of 0.25 gives place 2.5, halfway
// between 190 and 260, so 225. At a share of 1 the lower index is held at 9, so that the entry
// above it still exists.
float HeartWidth(float share) {
    const float place = std::clamp(share, 0.0f, 1.0f) * (heartWidths.size() - 1);
    const auto below = std::min(static_cast<std::size_t>(place), heartWidths.size() - 2);
    return Lerp(heartWidths[below], heartWidths[below + 1], place - static_cast<float>(below));
}

}  // namespace

void UINoMoreLivesDialog::Describe(Class<UINoMoreLivesDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("pricelabel", &UINoMoreLivesDialog::pricelabel);
    c.Field("stackLabel", &UINoMoreLivesDialog::stackLabel);
    c.Field("countdownGO", &UINoMoreLivesDialog::countdownGO);
    c.Field("timeLeftLabel", &UINoMoreLivesDialog::timeLeftLabel);
    c.Field("friendsButton", &UINoMoreLivesDialog::friendsButton);
    c.Field("heartsInInbox", &UINoMoreLivesDialog::heartsInInbox);
    c.Field("VideoAdLife", &UINoMoreLivesDialog::VideoAdLife);
    c.Field("juice", &UINoMoreLivesDialog::juice);
    c.Field("surface", &UINoMoreLivesDialog::surface);
    c.Field("ripeHearts", &UINoMoreLivesDialog::ripeHearts);
    c.Handler("OnBuyClickedMsg", &UINoMoreLivesDialog::OnBuyClickedMsg);
    c.Handler("OnRequestFacebookLivesMsg", &UINoMoreLivesDialog::OnRequestFacebookLivesMsg);
    c.Handler("SeeAnAdd", &UINoMoreLivesDialog::SeeAnAdd);
}

void UINoMoreLivesDialog::ShowData() {
    // Remembered from the opening, because only a dialog that began without hearts may close
    // itself when one arrives.
    hadNone = !LiveManager::Instance()->CanPlay();
    refill = FullStack();
    pricelabel->SetText(GroupedDigits(refill.coins));
    stackLabel->SetText(Text(refill.contents[0].count));
    ArrangeButtons();
    timeLeftLabel->Show([] { return LiveManager::Instance()->SecondsLeftToReplenishALife(); });
}

// Where the makers have set how often a heart is offered for a video, that counts. Without one, friends have the whole
// row.
void UINoMoreLivesDialog::ArrangeButtons() {
    constexpr float half = 446, whole = 896, side = 225;
    // If the video offer is off, nothing is drawn and this counts as true; the setting and a video
    // at hand then decide alone.
    const bool isDrawn = !IsVideoOfferOn(VideoOffer::Life) || DrawVideoOffer(VideoOffer::Life);
    const bool hasVideo = RemoteValues::Get<bool>("Ads", "getLiveWatchingAd") && CanWatchVideo() && isDrawn;
    VideoAdLife->SetActive(hasVideo);
    friendsButton->size.x = hasVideo ? half : whole;
    // Reading from the left, the half button sits at -225 and spans -448 to -2, the left half of
    // the whole row. The sign flips for languages read from the right.
    const float reading = Localization::ReadsFromTheRight() ? 1.0f : -1.0f;
    friendsButton->Host().SetPosition({hasVideo ? side * reading : 0, friendsButton->Host().Position().y});
}

// ---- the plant

void UINoMoreLivesDialog::OnUpdate() {
    const LiveManager& manager = *LiveManager::Instance();
    // Time or a friend has brought a heart: nobody pays for what he can have.
    if (hadNone && manager.CanPlay() && !isRipening && !IsHiding()) return CloseScreen();
    countdownGO->SetActive(!manager.IsFull());
    // Ripen moves the same hearts and the same fill, and this would overwrite them each frame.
    if (!isRipening) ShowGrowth();
    const int hearts = HeartsInInbox();
    heartsInInbox->Host().Parent()->SetActive(hearts > 0);
    heartsInInbox->SetText(Text(hearts));
}

// Turns the time left into a height. With a period of 1800 seconds and 450 left, grown is 0.75,
// the fill about 0.736 and the surface about 99 above the middle; its width is 397 of 400. A full
// stock counts as fully grown, whatever the timer says.
void UINoMoreLivesDialog::ShowGrowth() {
    constexpr float tip = 0.086f, top = 0.952f, height = 420;  // of the heart within its picture
    const LiveManager& manager = *LiveManager::Instance();
    // At least 1, since the time left is divided by it.
    const auto period = static_cast<float>(std::max(1, manager.LifeReplenishTimeInSeconds()));
    const auto left = static_cast<float>(manager.SecondsLeftToReplenishALife());
    const float grown = manager.IsFull() ? 1 : std::clamp(1 - left / period, 0.0f, 1.0f);
    juice->fill = Lerp(tip, top, grown);
    surface->SetActive(grown > 0.04f && grown < 0.76f);
    surface->SetPosition({0, height * (juice->fill - 0.5f)});
    // Entry 7 is the widest, 400, so the surface is at its full width there and narrower
    // elsewhere.
    surface->SetScale({HeartWidth(grown) / heartWidths[7], 1});
    for (std::size_t i = 0; i < ripeHearts.size(); ++i) {
        ripeHearts[i]->SetActive(static_cast<int>(i) < manager.Lives());
    }
}

// ---- for coins

void UINoMoreLivesDialog::OnBuyClickedMsg() {
    // A second tap must not buy again while the hearts ripen or the dialog is on its way out.
    if (isRipening || IsHiding()) return;
    // This is the refill that ShowData priced, so the offer agrees with the label even if the
    // settings have changed since.
    shop.Want({.offer = refill, .origin = "BuyingLives", .name = std::string(NameOf(lives)), .buy = [this] { Buy(); }});
}

void UINoMoreLivesDialog::Buy() {
    // Must be set before the next OnUpdate: with the new hearts CanPlay turns true, and the dialog
    // would close before they were seen to ripen.
    isRipening = true;
    CoinShop::Sell(refill);
    Start(Ripen());
}

// One after the other, each a note higher; the large one last.
Routine UINoMoreLivesDialog::Ripen() {
    constexpr float step = 0.16f;
    float pitch = 1;
    // Holds the show back until the dialog is visible and not hiding, so that it doesn't play
    // unseen.
    co_await Until([this] { return Host().IsActive() && !IsHiding(); });
    for (const Handle<Object>& heart : ripeHearts) {
        heart->SetActive(true);
        // Read before the tween starts, so that each heart swells to its own size and not to a
        // fixed one.
        const float size = heart->Scale().y;
        MyTween::ValueTo(*this, 0.3f, 1, 0.3f,
                         [heart, size](float t) { heart->SetScale(size * Eased(Ease::easeOutBack, 0.0f, 1.0f, t)); },
                         {.useRealTime = true});
        SoundManager::PlayWithPitch(SoundEvent::SpecialTileAppear, pitch);
        // About two semitones: 1.122 is close to the sixth root of 2. After five hearts the pitch
        // for the large one is about 1.78.
        pitch *= 1.122f;
        co_await RealSeconds(step);
    }
    surface->SetActive(false);
    MyTween::ValueTo(*this, juice->fill, 1, 0.4f, [this](float fill) { juice->fill = fill; }, {.useRealTime = true});
    SoundManager::PlayWithPitch(SoundEvent::SpecialTileAppear, pitch);
    // The fill takes 0.4 of these seconds, which leaves the full heart in sight for as long again.
    co_await RealSeconds(0.8);
    GoOn();
}

void UINoMoreLivesDialog::ComeBack() {
    UIScreenBase::ComeBack();
    // Coming back in the middle of ripening skips the rest of the show; the sale was made before
    // it began.
    if (isRipening) GoOn();
}

// Whoever wanted to play does so now.
void UINoMoreLivesDialog::GoOn() {
    // Closes first, so that those who listen for BoughtLives hear of it after the dialog has been
    // told to go.
    CloseScreen();
    NotificationCenter::Post(NotificationType::BoughtLives);
}

// ---- from friends, and for a video

// Those that they have given already can be had at once; a level that has just ended leaves no way to the inbox.
int UINoMoreLivesDialog::HeartsInInbox() {
    const MessageCenter* inbox = MessageCenter::Find();
    return inbox && Port<ScreenFlowPort>::Get().IsViewingMap() ? inbox->Hearts() : 0;
}

void UINoMoreLivesDialog::OnRequestFacebookLivesMsg() {
    if (HeartsInInbox() > 0) {
        ScreenStack::Newer().Reset();  // the level that he wanted to play waits below
        CloseScreen();
        return MessageCenter::Open();
    }
    // Asking friends needs a connection first and a login second; if either is missing, the tap
    // ends here and no request dialog is posted.
    if (!ConnectivityPollManager::HasInternetWithErrorDisplay()) return;
    SocialPort& social = Port<SocialPort>::Get();
    if (social.UserId().empty()) return social.ShowFacebookLoginRequired();
    NotificationCenter::Post(NotificationType::ShowFacebookRequestLivesDialog);
}

void UINoMoreLivesDialog::SeeAnAdd() {
    // The video may outlast the dialog, so the callback holds a handle and checks it before use. A
    // video that doesn't pay leaves the dialog as it is.
    WatchVideo("Life", {.reason = "video for a life", .contents = {{lives, 1}}},
               [self = Handle<UINoMoreLivesDialog>(*this)](bool hasPaid) {
                   if (self && hasPaid) self->GoOn();
               });
}
