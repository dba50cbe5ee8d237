/*
 * Finds the friends whom the last won level put behind the player, lists them and posts a message
 * to those who are ticked. PassedByLastLevel compares the scores with LevelLauncher's last play,
 * and Tell opens the dialog with the result. Tell reads that play without asking whether there is
 * one, so its caller must make sure of it. The share button turns the ticks into a queue, which is
 * sent one post at a time.
 */
#include "social/friends/FriendsBeatenDialog.h"

#include <algorithm>
#include <iterator>

#include "core/net/Servers.h"
#include "engine/base/Random.h"
#include "play/launch/LevelLauncher.h"
#include "social/account/SocialManager.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/text/Localization.h"
#include "ui/text/ShownNumber.h"

REGISTER(FriendsBeatenDialog);

namespace {

// The network draws it on the friend's page: texts as they are written.
Quorvane::SocialPost PostTo(const std::string& friendId, const PlayedLevel& play) {
    // Drawn once for the whole post, so that title and text come from the same numbered set.
    const std::string prefix = Text("friendsBeaten.share.option", Random::Below(4) + 1);
    // Levels count from 0 inside: index 11 is written as level 12, while the link carries the 11.
    const std::string level = Text(play.levelIndex + 1);
    return {.to = friendId,
            .link = Servers::Url(Servers::canvas, Text("?level=", play.levelIndex)),
            .name = Format(Localization::Get(prefix + ".title"), {level}),
            .caption = Format(Localization::Get("friendsBeaten.share.score"), {Text(play.result.score)}),
            .description = Format(Localization::Get(prefix + ".text"), {level}),
            .picture = Servers::Url(Servers::contentNetwork, "ForFacebook/beatenPlayer.jpg")};
}

// Each reply starts the next post, whatever it says, so one that fails doesn't hold up the others.
// The callback shares the queue and thereby keeps it alive after the dialog has closed.
void ShareNext(const std::shared_ptr<std::deque<Quorvane::SocialPost>>& posts) {
    if (posts->empty()) return;
    const Quorvane::SocialPost next = posts->front();
    posts->pop_front();
    SocialManager::Instance()->Network().Post(next, [posts](const auto&) { ShareNext(posts); });
}

}  // namespace

void FriendsBeatenDialog::Describe(Class<FriendsBeatenDialog>& c) {
    c.Include<SelectableFriendsRowDialogBase>();
    c.Field("avatar", &FriendsBeatenDialog::avatar);
    c.Field("score", &FriendsBeatenDialog::score);
    c.Handler("OnShareButtonMsg", &FriendsBeatenDialog::OnShareButtonMsg);
}

// Whoever has logged in since the level as somebody else has passed nobody: the score isn't his.
std::vector<Score> FriendsBeatenDialog::JustPassed(const std::vector<Score>& scores, const std::string& self,
                                                   int before, int now) {
    const auto isOwn = [&](const Score& one) { return one.user.id == self && one.score >= now; };
    if (std::ranges::none_of(scores, isOwn)) return {};
    std::vector<Score> passed;
    // With 1000 before and 1500 now, friends at 1000 and 1499 are passed. One at 999 was behind
    // already, and one at 1500 is only equalled.
    std::ranges::copy_if(scores, std::back_inserter(passed), [&](const Score& one) {
        return one.user.id != self && one.score >= before && one.score < now;
    });
    return passed;
}

std::vector<Score> FriendsBeatenDialog::PassedByLastLevel(const std::vector<Score>& scores) {
    const LevelLauncher* launcher = LevelLauncher::Find();
    const PlayedLevel* play = launcher && launcher->LastPlay() ? &*launcher->LastPlay() : nullptr;
    // A lost level passes nobody. Nor does a play of another level than the one chosen now, since
    // the scores would not belong to its result.
    if (!play || !play->result.won || play->levelIndex != launcher->CurrentLevelIndex()) return {};
    return JustPassed(scores, SocialManager::Instance()->UserId(), play->bestScoreBefore, play->result.score);
}

void FriendsBeatenDialog::Tell(const std::vector<Score>& passed) {
    auto* dialog = GUIManager::ShowGUI<FriendsBeatenDialog>(SRResources::FriendsBeatenDialog);
    if (dialog) dialog->Show(passed, LevelLauncher::Instance()->LastPlay()->result.score);
}

// The best of them is the one to tell.
void FriendsBeatenDialog::Show(std::vector<Score> passed, int ownScore) {
    std::ranges::stable_sort(passed, std::greater(), &Score::score);
    std::vector<Friend> rows;
    // rows is empty only for the first score, so just the highest one starts with a tick. Equal
    // scores keep the order they came in.
    for (const Score& one : passed) rows.push_back({.score = one, .isTicked = rows.empty()});
    avatar->Show(SocialManager::Instance()->UserId());
    score->SetText(GroupedDigits(ownScore));
    ShowFriends(std::move(rows));
}

void FriendsBeatenDialog::OnShareButtonMsg() {
    if (IsHiding()) return;
    const auto& play = LevelLauncher::Instance()->LastPlay();
    // The texts need the level and its result; without a play the dialog closes and posts nothing.
    if (!play) return CloseScreen();
    const auto posts = std::make_shared<std::deque<Quorvane::SocialPost>>();
    for (const std::string& id : TickedIds()) posts->push_back(PostTo(id, *play));
    ShareNext(posts);
    CloseScreen();
}
