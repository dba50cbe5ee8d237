/*
 * Runs a menu page with a news tab and a friends tab on one sheet of paper, and fits that sheet to
 * the screen. Both tab messages end in Select, which clears arrangedFor to force a new layout and
 * then switches the contents, the button and the postman's pose. Each late update calls Arrange
 * again, which does nothing while the frame keeps its size, and then sets the shade by how much is
 * left to scroll. The counts are refreshed on enabling and on each UpdateMessageCenter
 * notification.
 */
#include "services/news/NewsScreen.h"

#include <algorithm>

#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "engine/draw/UiFrame.h"
#include "engine/input/ScrollView.h"
#include "ports/FriendsPort.h"
#include "ports/Port.h"
#include "ports/SocialPort.h"
#include "services/news/NewsFeedList.h"
#include "services/news/NewsFeedManager.h"

REGISTER(NewsScreen);

namespace {

constexpr float abovePaper = 486;    // counters and postman
constexpr float belowPaper = 218;    // the footer
constexpr float belowFriends = 439;  // and the button
constexpr float placeOfButton = 294;
constexpr float edgeOfPaper = 22;

// It beats when it changes.
void ShowCount(Object& badge, int count) {
    Label& label = *badge.FindChild("count")->Get<Label>();
    // Read before SetActive and SetText overwrite both. A badge that wasn't active doesn't beat on
    // appearing: from 0 to 3 it only shows, from 3 to 4 the label shrinks back from 1.6 times its
    // size.
    const bool isNews = badge.IsActive() && label.text != Text(count);
    badge.SetActive(count > 0);
    label.SetText(Text(count));
    if (isNews && count > 0) MyTween::ScaleFrom(label, {1.6f, 1.6f}, 0.4f, {.ease = Ease::easeOutBack});
}

void SetSelected(const Object& tab, bool isSelected) {
    tab.FindChild("on")->SetActive(isSelected);
    tab.FindChild("off")->SetActive(!isSelected);
}

}  // namespace

void NewsScreen::Describe(Class<NewsScreen>& c) {
    c.Field("header", &NewsScreen::header);
    c.Field("paper", &NewsScreen::paper);
    c.Field("news", &NewsScreen::news);
    c.Field("friends", &NewsScreen::friends);
    c.Field("letters", &NewsScreen::letters);
    c.Field("shade", &NewsScreen::shade);
    c.Field("ask", &NewsScreen::ask);
    c.Field("newsTab", &NewsScreen::newsTab);
    c.Field("friendsTab", &NewsScreen::friendsTab);
    c.Field("newsCount", &NewsScreen::newsCount);
    c.Field("friendsCount", &NewsScreen::friendsCount);
    c.Field("postman", &NewsScreen::postman);
    c.Handler("OnSocialTabClickedMsg", &NewsScreen::OnSocialTabClickedMsg);
    c.Handler("OnAskForHeartsMsg", &NewsScreen::OnAskForHeartsMsg);
    c.Handler("OnNewsTabClickedMsg", &NewsScreen::OnNewsTabClickedMsg);
}

void NewsScreen::OnStart() {
    NotificationCenter::AddListener({this, &NewsScreen::ShowCounts}, NotificationType::UpdateMessageCenter);
}

// Opens where somebody waits for an answer.
void NewsScreen::OnEnable() {
    ShowCounts();
    // A single pending request is enough to open the friends' tab; with none the news open.
    Select(Port<FriendsPort>::Get().PendingRequests() == 0);
}

void NewsScreen::Select(bool isNews) {
    // Forgets the size last arranged for, so that Arrange runs in full although the frame is the
    // same: the height of the paper depends on the tab.
    arrangedFor = {};
    // Must come before Arrange, which reads the button's own active flag to choose between
    // belowFriends and belowPaper.
    ask->SetActive(!isNews && Port<SocialPort>::Get().HasNetwork());
    Arrange();
    SetSelected(*newsTab, isNews);
    SetSelected(*friendsTab, !isNews);
    (isNews ? newsTab : friendsTab)->SetSiblingIndex(1);  // over the other one
    news->SetActive(isNews);
    friends->SetActive(!isNews);
    const Object& torso = *postman->Host().FindChild("model/hop/stand/torso");
    torso.FindChild("reads")->SetActive(isNews);
    torso.FindChild("holds")->SetActive(!isNews);
    postman->Hop();
}

void NewsScreen::OnAskForHeartsMsg() { Port<FriendsPort>::Get().RequestLives(); }

void NewsScreen::ShowCounts() {
    const NewsFeedManager* feed = NewsFeedManager::Find();
    // Without a feed the count is 0, which hides the badge.
    ShowCount(*newsCount, feed ? feed->GetUnreadCount() : 0);
    ShowCount(*friendsCount, Port<FriendsPort>::Get().PendingRequests());
}

void NewsScreen::OnLateUpdate() {
    Arrange();
    ShowThatMoreFollows();
}

void NewsScreen::ShowThatMoreFollows() {
    constexpr float near = 80;
    const auto& list = *(news->IsActive() ? *news : letters->Host()).Get<ScrollView>();
    // The scrollable reach times the part not yet scrolled. With a reach of 400 and a progress of
    // 0.9, 40 remain and the shade is half opaque; at the end of the list it is gone.
    const float below = list.reach.y * (1 - list.Progress());
    shade->color.a = std::clamp(below / near, 0.0f, 1.0f);
}

// The paper fills what other parts of the screen leave free.
void NewsScreen::Arrange() {
    const auto* frame = Host().GetInParents<UiFrame>();
    // Without a UiFrame above nothing is placed and arrangedFor stays as it was, so the next late
    // update tries again.
    if (!frame || frame->Size() == arrangedFor) return;
    arrangedFor = frame->Size();
    const float bottom = frame->SafeArea().min.y;
    const float top = frame->SafeArea().max.y - abovePaper;
    // For a safe area from 0 to 1920 top is 1434, and the height is 1434 - 218 = 1216 without the
    // button or 1434 - 439 = 995 with it.
    const float height = top - bottom - (ask->IsActiveSelf() ? belowFriends : belowPaper);
    paper->size.y = height + 2 * edgeOfPaper;
    paper->Host().SetPosition({0, top + edgeOfPaper / 2});
    header->SetPosition({0, top - 14});
    postman->Host().SetPosition({0, top - 8});
    for (const char* light : {"rays", "glow"}) Host().FindChild(light)->SetPosition({0, top + 240});
    ask->SetPosition({0, bottom + placeOfButton});
    for (Object* content : {news.Get(), friends.Get()}) content->SetPosition({0, top - height / 2});
    // The contents stay one edge away from either end of that height: 1216 leaves 1172 to see.
    const float visible = height - 2 * edgeOfPaper;
    news->Get<NewsFeedList>()->SetHeight(visible);
    letters->clipSize = {paper->size.x, visible};
    shade->Host().SetPosition({0, top - height + edgeOfPaper});
}
