#include "social/account/NetworkCard.h"

#include <utility>

#include "core/App.h"
#include "engine/object/Template.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/text/Localization.h"

static const Registered<NetworkCard> registered("NetworkCard");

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
    screen ? screen->Init(card) : card.then(SocialCard::End::Failed, {});
}

void NetworkCard::Init(const SocialCard& newCard) {
    card = newCard;
    title->SetText(Localization::Get(card->isLogin ? "facebook.login" : "messageCenter.friends", true));
    agree->SetText(Localization::Get(card->isLogin ? "facebook.login" : "button.ok", true));
    for (const SocialCard::Person& person : card->people) {
        Object* made = Template::Make("social/personRow", &rows->Host());
        if (!made) continue;
        made->SetName(Text("person", people.size() + 1));
        made->SetActive(true);
        PersonRow& row = *people.emplace_back(made->Get<PersonRow>());
        row.Init(person.id, person.name, [this](PersonRow& tapped) { Choose(tapped); });
        row.Tick(!card->isLogin || people.size() == 1);
    }
    constexpr float aroundRows = 500;
    rows->Arrange();
    paper->SetHeight(aroundRows + rows->Size().y);
}

void NetworkCard::Choose(PersonRow& row) {
    if (!card->isLogin) return row.Tick(!row.IsTicked());
    for (const auto& other : people) other->Tick(other.Get() == &row);
}

void NetworkCard::End(SocialCard::End end) {
    if (!card) return;  // a second tap on the way out
    std::vector<std::string> chosen;
    for (const auto& row : people) {
        if (row->IsTicked()) chosen.push_back(row->FacebookId());
    }
    const SocialCard asked = *std::exchange(card, {});
    CloseScreen();
    asked.then(chosen.empty() && end == SocialCard::End::Agreed ? SocialCard::End::Refused : end, chosen);
}

// Another screen has taken its place: nobody agrees any more.
void NetworkCard::OnDisable() {
    UIScreenBase::OnDisable();
    if (!App::isQuitting && card) std::exchange(card, {})->then(SocialCard::End::Refused, {});
}
