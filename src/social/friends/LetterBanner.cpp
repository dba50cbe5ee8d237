/*
 * Lets a new letter drop in on a note, waits while it is read or answered, and takes it away
 * again. latest holds the one letter still to be shown, and a newer one replaces it. ShowNext
 * starts ShowLetters if it isn't running, and that routine goes on until latest is empty. What
 * arrives while the banner is inactive stays in latest until OnEnable.
 */
#include "social/friends/LetterBanner.h"

#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "engine/object/World.h"
#include "player/inventory/LivesCounterUI.h"
#include "social/friends/FacebookRequestsList.h"
#include "ui/sound/SoundManager.h"

REGISTER(LetterBanner);

namespace {

constexpr Vec2 aboveTheScreen{0, 620};

}  // namespace

void LetterBanner::Describe(Class<LetterBanner>& c) {
    c.Field("note", &LetterBanner::note);
    c.Field("item", &LetterBanner::item);
    c.Handler("OpenInbox", &LetterBanner::OpenInbox);
}

void LetterBanner::OnCreate() {
    NotificationCenter::AddListener({this, &LetterBanner::OnNewLetter}, NotificationType::ShowNewFacebookRequestBanner);
}

// It may have left in the middle of a letter.
void LetterBanner::OnEnable() {
    note->Host().SetActive(false);
    item->SetNumber(0);
    // Left true by an answer that was under way, it would keep ShowLetters waiting at the next
    // letter.
    isAnswering = false;
    ShowNext();
}

// Whoever looks at the inbox sees it there.
void LetterBanner::OnNewLetter(const Notification& news) {
    const auto* inbox = World::FindFirst<FacebookRequestsList>();
    if (inbox && inbox->Host().IsActive()) return;
    latest = MessageCenter::Read(news.Get<RequestInfo>());
    ShowNext();
}

void LetterBanner::ShowNext() {
    const MessageCenter* inbox = MessageCenter::Find();
    if (latest && !(inbox && inbox->Holds(latest->request))) latest.reset();  // answered elsewhere
    // One routine at a time moves the note. A letter that comes while it runs is picked up by its
    // loop.
    if (latest && Host().IsActive() && !turn.IsRunning()) turn = Start(ShowLetters());
}

Routine LetterBanner::ShowLetters() {
    constexpr double toRead = 4, toLeave = 0.5;
    co_await NextFrame();  // what is just being enabled can't move yet
    while (latest) {
        // A copy, because latest may be replaced or emptied during the waits below.
        const Letter letter = *latest;
        item->SetData(letter, LetterStage::AtRest);
        item->onButton = [this, letter] { Answer(letter); };
        ComeIn();
        co_await RealSeconds(toRead);
        // An answer under way holds the note beyond the four seconds, so that its outcome can
        // still be shown on it.
        co_await Until([this] { return !isAnswering; });
        // Cleared only if it is still the letter just shown. If B came while A was on the note,
        // latest is B and the loop goes round for it.
        if (latest && latest->request == letter.request) latest.reset();
        Leave();
        // Longer than the 0.3 seconds Leave takes to move out; otherwise its OnComplete would
        // switch off the note when the next letter is already on it.
        co_await RealSeconds(toLeave);
    }
}

void LetterBanner::ComeIn() {
    SoundManager::Play(SoundEvent::PanelIn);
    note->Host().SetActive(true);
    note->Host().SetPosition(aboveTheScreen);
    MyTween::MoveTo(*note, {}, 0.45f,
                    {.ease = Ease::easeOutBack, .useRealTime = true, .coordinateSystem = CoordinateSystem::Local});
}

void LetterBanner::Leave() {
    // OpenInbox may have sent the note away before the routine gets here; once it is hidden there
    // is nothing left to move.
    if (!note->Host().IsActive()) return;
    MyTween::MoveTo(*note, aboveTheScreen, 0.3f,
                    {.ease = Ease::easeInCubic,
                     .OnComplete = [this] { note->Host().SetActive(false); },
                     .useRealTime = true,
                     .coordinateSystem = CoordinateSystem::Local});
}

void LetterBanner::Answer(const Letter& letter) {
    isAnswering = true;
    item->SetData(letter, LetterStage::InProgress);
    // The banner may be gone when the reply comes, hence the handle. A failure puts the letter
    // back to AtRest, and isAnswering is cleared either way so that the routine can go on.
    MessageCenter::Instance()->Answer(letter, [self = Handle(this), letter](bool isDone) {
        if (!self) return;
        self->isAnswering = false;
        self->item->SetData(letter, isDone ? LetterStage::Done : LetterStage::AtRest);
        auto* counter = World::FindFirst<LivesCounterUI>();
        if (isDone && counter && letter.kind == LetterKind::LifeGift) counter->Swell();
    });
}

void LetterBanner::OpenInbox() {
    // Emptied first, so that the running loop ends after this round unless another letter comes
    // meanwhile.
    latest.reset();
    Leave();
    MessageCenter::Open();
}
