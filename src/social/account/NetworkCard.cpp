/*
 * Shows a card with a row for each person, keeps which rows are chosen, and hands the outcome to
 * the card's callback. The held card also marks that an answer is still owed: whichever way out
 * comes first takes it, and later ones find nothing to answer.
 */
#include "social/account/NetworkCard.h"

#include <utility>

#include "core/App.h"
#include "engine/base/Text.h"
#include "engine/object/Template.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/text/Localization.h"

REGISTER(NetworkCard);

using Quorvane::SocialCard;

void NetworkCard::Describe(Class<NetworkCard>& c) {
    c.Include<UIScreenBase>();
    c.Field("paper", &NetworkCard::paper);
    c.Field("rows", &NetworkCard::rows);
    c.Field("title", &NetworkCard::title);
    c.Field("agree", &NetworkCard::agree);
    c.Handler("OnAgree", &NetworkCard::OnAgree);
    c.Handler("OnRefuse", &NetworkCard::OnRefuse);
    c.Handler("OnFail", &NetworkCard::OnFail);
}

void NetworkCard::Ask(const SocialCard& card) {
    auto* screen = GUIManager::ShowGUI<NetworkCard>(SRResources::CanvasScreens::GUI_NetworkCard);
    // Without a screen the asker still gets an answer: failed, with nobody chosen.
    screen ? screen->Init(card) : card.then(SocialCard::End::Failed, {});
}

void NetworkCard::Init(const SocialCard& newCard) {
    card = newCard;
    title->SetText(Localization::Get(card->isLogin ? "facebook.login" : "messageCenter.friends", true));
    agree->SetText(Localization::Get(card->isLogin ? "facebook.login" : "button.ok", true));
    for (const SocialCard::Person& person : card->people) {
        Object* made = Template::Make("social/FriendInviteItem", &rows->Host());
        if (!made) continue;
        const std::size_t place = people.size();
        made->SetName(Text("person", place + 1));
        made->SetActive(true);
        FriendInviteItem& row = *people.emplace_back(made->Get<FriendInviteItem>());
        row.SetFriendData({.id = person.id, .name = person.name});
        row.onClick = [this, place] { Choose(place); };
        // With three rows a login starts as yes, no, no; otherwise all three start chosen.
        isChosen.push_back(!card->isLogin || place == 0);
        row.SetSelected(isChosen.back());
    }
    constexpr float aroundRows = 500;
    // Arranged before the height is read, so that the new rows count: rows 300 high make the paper
    // 800.
    rows->Arrange();
    paper->SetHeight(aroundRows + rows->Size().y);
}

// One person logs in, several may get something.
void NetworkCard::Choose(std::size_t tapped) {
    for (std::size_t i = 0; i < people.size(); ++i) {
        if (i == tapped) {
            // In a login a second tap on the chosen row leaves it chosen; otherwise it takes the
            // choice back.
            isChosen[i] = card->isLogin || !isChosen[i];
        } else if (card->isLogin) {
            isChosen[i] = false;
        }
        people[i]->SetSelected(isChosen[i]);
    }
}

void NetworkCard::End(SocialCard::End end) {
    if (!card) return;  // a second tap on the way out
    std::vector<std::string> chosen;
    for (std::size_t i = 0; i < people.size(); ++i) {
        if (isChosen[i]) chosen.push_back(card->people[i].id);
    }
    // Emptied before the screen closes, or OnDisable could answer a second time with a refusal.
    // The callback runs last, from the local copy.
    const SocialCard asked = *std::exchange(card, {});
    CloseScreen();
    // Agreeing with nobody chosen counts as a refusal; a failure stays a failure.
    asked.then(chosen.empty() && end == SocialCard::End::Agreed ? SocialCard::End::Refused : end, chosen);
}

// Another screen has taken its place: nobody agrees any more.
void NetworkCard::OnDisable() {
    UIScreenBase::OnDisable();
    // While the game quits, the callback isn't run.
    if (!App::isQuitting && card) std::exchange(card, {})->then(SocialCard::End::Refused, {});
}
