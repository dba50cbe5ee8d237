/*
 * Plays the comparison of two word scores as a timed sequence driven by notifications. One message
 * brings the panel in, another starts a routine that moves the player's letters to their lane,
 * shows both scores and the verdict, and fades out. The dialog created last is kept in a file-wide
 * handle, through which the static ShelfForWord tells flying letters where to land. Hide, reached
 * at the end of the fade or with a new game, stops the routine and despawns the letters.
 */
#include "play/word/EndlessModeScoreCompareDialog.h"

#include <algorithm>

#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "play/crowd/InGameCharacterController.h"
#include "play/endless/EndlessModeManager.h"
#include "play/word/LetterTileInProgress.h"
#include "ui/text/Localization.h"
#include "ui/text/ShownNumber.h"

REGISTER(EndlessModeScoreCompareDialog);

using Dialog = EndlessModeScoreCompareDialog;

namespace {

Handle<Dialog> shownComparison;

std::vector<LetterTileInProgress*> LettersOn(const Handle<Object>& shelf) {
    return shelf->GetAllInChildren<LetterTileInProgress>(Search::All);
}

}  // namespace

Object* Dialog::ShelfForWord() {
    // A null tells the row to send its letters home to the board instead.
    if (!shownComparison || !EndlessModeManager::IsPlayingEndlessMode()) return nullptr;
    // The rival's word goes straight to its lane. The player's waits at the anchor until Compare
    // moves it.
    return EndlessModeManager::IsPhoenixTurn() ? shownComparison->phoenix.letters.Get()
                                               : shownComparison->playersLettersAnchor.Get();
}

void Dialog::Describe(Class<Dialog>& c) {
    c.Field("content", &Dialog::content);
    c.Field("panel", &Dialog::panel);
    c.Field("resultLabel", &Dialog::resultLabel);
    c.Field("ribbon", &Dialog::ribbon);
    c.Field("phoenixFace", &Dialog::phoenixFace);
    c.Field("phoenix", &Dialog::phoenix);
    c.Field("player", &Dialog::player);
    c.Field("playersLettersAnchor", &Dialog::playersLettersAnchor);
    c.Field("offscreenPos", &Dialog::offscreenPos);
}

void Dialog::OnCreate() {
    shownComparison = this;
    content->SetActive(false);
    NotificationCenter::AddListener({this, &Dialog::Hide}, NotificationType::GameStart);
    NotificationCenter::AddListener({this, &Dialog::OnShow}, NotificationType::ShowEndlessModeComparePanel);
    NotificationCenter::AddListener({this, &Dialog::OnCompare}, NotificationType::CompareWordScoresForEndlessModeRound);
}

// Without numbers and verdict: those come one after another.
void Dialog::OnShow() {
    for (const Lane& lane : {phoenix, player}) {
        lane.score->Host().SetActive(false);
        lane.glory->SetActive(false);
    }
    ribbon->Host().SetActive(false);
    phoenixFace->image = "rivalFaceThinking";
    // The fade at the end of a comparison leaves the panel at 0.
    panel->alpha = 1;
    content->SetActive(true);
    content->SetPosition(offscreenPos);
    MyTween::MoveTo(*panel, {}, 0.5f, {.coordinateSystem = CoordinateSystem::Local});
}

void Dialog::OnCompare(const Notification& note) {
    if (note.Get<bool>()) {
        Start(Compare());
    } else {
        DropLetters();
    }
}

void Dialog::Hide() {
    // The routine may still wait between two steps when a game starts, and must not go on to show
    // scores on a closed panel.
    StopAll();
    DropLetters();
    content->SetActive(false);
}

void Dialog::DropLetters() const {
    // How far Compare came decides whether the player's letters are at the anchor or in the lane,
    // so both are emptied.
    for (const auto& shelf : {phoenix.letters, player.letters, playersLettersAnchor}) {
        for (LetterTileInProgress* letter : LettersOn(shelf)) letter->Despawn();
    }
}

Routine Dialog::Compare() {
    using namespace EndlessComparison;
    // Both scores are read before the first wait, so the numbers and the verdict agree even if the
    // manager moves on meanwhile.
    const int phoenixScored = EndlessModeManager::Instance()->PhoenixWordScore();
    const int playerScored = EndlessModeManager::Instance()->PlayerWordScore();
    // Collected before any letter changes its parent, so each flight is laid out for the full
    // count.
    const auto waiting = LettersOn(playersLettersAnchor);
    for (LetterTileInProgress* letter : waiting) {
        letter->FlyToShelf(letter->letterIndex, static_cast<int>(waiting.size()), *player.letters);
    }
    co_await Seconds(phoenixScore);
    ShowScore(*phoenix.score, phoenixScored);
    // The constants are moments counted from the start, so a wait is the difference between two of
    // them: with 1 and 2.5, say, it lasts 1.5 seconds.
    co_await Seconds(playerScore - phoenixScore);
    ShowScore(*player.score, playerScored);
    co_await Seconds(verdict - playerScore);
    ShowVerdict(playerScored - phoenixScored);
    co_await Seconds(leaves - verdict);
    auto* crowd = playerScored > phoenixScored ? World::FindFirst<InGameCharacterController>() : nullptr;
    if (crowd) crowd->EndlessModeCharactersWorshipPlayer();
    MyTween::ValueTo(*this, 1, 0, 0.5f, [this](float alpha) { panel->alpha = alpha; },
                     {.OnComplete = [this] { Hide(); }});
}

void Dialog::ShowScore(Label& label, int score) {
    label.SetText(GroupedDigits(score));
    label.Host().SetActive(true);
    label.Host().SetScale(2.5f);
    MyTween::ScaleTo(label, {1, 1}, 0.25f);
    // The tween outlives this call and holds the label by reference, so the label has to last
    // until the fade is over.
    MyTween::ValueTo(label, 0, 1, 0.25f, [&label](float alpha) { label.color.a = alpha; });
}

// The difference is the player's score less the rival's: 120 against 90 gives 30, which is a win.
void Dialog::ShowVerdict(int difference) {
    const char* verdict = difference > 0 ? "win" : difference < 0 ? "lose" : "tie";
    resultLabel->SetText(Localization::Get(Text("endlessMode.turnResult.", verdict), true));
    ribbon->image = difference > 0 ? "ribbonAction" : "ribbonViolet";
    resultLabel->color = Color::FromHex(difference > 0 ? 0x5a2a10 : 0xffffff);
    ribbon->Host().SetActive(true);
    ribbon->Host().SetScale(0);
    MyTween::ScaleTo(*ribbon, {1, 1}, 0.3f, {.ease = Ease::easeOutBack});
    // A tie praises nobody, and the rival keeps the thinking face from OnShow.
    if (difference == 0) return;
    phoenixFace->image = difference > 0 ? "rivalFaceWorried" : "rivalFaceGrin";
    Praise(difference > 0 ? player : phoenix);
}

void Dialog::Praise(const Lane& winner) {
    constexpr float growth = 1.25f;
    constexpr float secondsBetweenLetters = 0.05f;
    winner.glory->SetActive(true);
    const auto pulse = [](Component& part, float delay) {
        // Growth is relative to the present scale, as long words lie on the shelf with smaller
        // letters: 0.8 swells to 1.0.
        MyTween::ScaleTo(part, part.Host().Scale() * growth, 0.25f,
                         {.delay = delay, .ease = Ease::easeInOutSine, .loop = Loop::pingPong});
    };
    pulse(*winner.score, 0);
    auto letters = LettersOn(winner.letters);
    // The rightmost letter comes first, so the wave runs to the left, with delays of 0.05, 0.10,
    // 0.15 and so on.
    std::ranges::sort(letters, std::greater(), [](const auto* letter) { return letter->Host().Position().x; });
    float delay = 0;
    for (LetterTileInProgress* letter : letters) pulse(*letter, delay += secondsBetweenLetters);
}
