/*
 * Keeps one row for each post laid out and follows the feed while it is enabled. BeginAnew clears
 * all rows and starts a routine that adds them one at a time; TakeChanges then compares the rows
 * with the feed and repaints, removes or starts over. The running length decides both where the
 * next row goes and how far the list can scroll, so it has to grow with every row.
 */
#include "services/news/NewsFeedList.h"

#include <algorithm>

#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "engine/draw/Panel.h"
#include "engine/input/ScrollView.h"
#include "engine/object/Template.h"
#include "services/news/NewsFeedItem.h"
#include "services/news/NewsFeedManager.h"
#include "ui/text/UITextLocalizer.h"

REGISTER(NewsFeedList);

namespace {

constexpr float listWidth = 1000;
constexpr float gapBetween = 26;
constexpr float margin = 24;  // above the first and below the last

std::vector<NewsPost> Posts() {
    const NewsFeedManager* feed = NewsFeedManager::Find();
    return feed ? feed->GetNews() : std::vector<NewsPost>();
}

}  // namespace

void NewsFeedList::Describe(Class<NewsFeedList>& c) {
    c.Field("rows", &NewsFeedList::rows);
    c.Field("none", &NewsFeedList::none);
    c.Field("whyEmpty", &NewsFeedList::whyEmpty);
}

void NewsFeedList::OnEnable() {
    // A disabled list hears nothing, which is why each enabling begins anew from the current
    // posts.
    NotificationCenter::AddListener({this, &NewsFeedList::TakeChanges}, NotificationType::UpdateMessageCenter);
    Host().Get<ScrollView>()->SetProgress(0);
    BeginAnew();
}

void NewsFeedList::OnDisable() {
    NotificationCenter::RemoveListener({this, &NewsFeedList::TakeChanges}, NotificationType::UpdateMessageCenter);
}

void NewsFeedList::BeginAnew() {
    for (const Row& row : shown) row.item->Host().Destroy();
    shown.clear();
    // One gap is taken off beforehand, since each row adds one and the last needs none. Two rows
    // of 296 give 22 + 322 + 322 = 666, which is 24 + 296 + 26 + 296 + 24.
    length = 2 * margin - gapBetween;
    LetScroll();
    std::vector<NewsPost> posts = Posts();
    ShowWhetherEmpty(posts.empty());
    // An earlier routine that still ran would add its rows among the new ones.
    Stop(arrival);
    arrival = Start(LayPosts(std::move(posts)));
}

// From top to bottom.
Routine NewsFeedList::LayPosts(std::vector<NewsPost> posts) {
    for (const NewsPost& post : posts) {
        co_await Seconds(0.05f);
        Add(post);
    }
    // With no posts this is the one wait, and it lets BeginAnew store the routine's id before it
    // is cleared below. It must be cleared before TakeChanges, which does nothing during an
    // arrival.
    co_await NextFrame();
    arrival = {};
    TakeChanges();
}

void NewsFeedList::Add(const NewsPost& post) {
    Object* made = Template::Make(post.BringsGift() ? "news/GiftPost" : "news/Post", rows.Get());
    if (!made) return;
    made->SetName("post-" + post.id);
    made->SetActive(true);
    auto* item = made->Get<NewsFeedItem>();
    // The first row gets 24 - 26 - 22 = -24, the margin; after a row of 296 the next gets -346.
    const Vec2 place{0, margin - gapBetween - length};
    shown.push_back({post.id, post.isNew, item->SetData(post, static_cast<int>(shown.size())), item});
    length += shown.back().height + gapBetween;
    LetScroll();
    made->SetPosition(place + Vec2{0, 140});
    MyTween::MoveTo(*item, place, 0.3f, {.ease = Ease::easeOutBack, .coordinateSystem = CoordinateSystem::Local});
}

// A post that was read turns calm, one that was taken leaves. Where others have come, or the order is another, all are
// laid out anew.
void NewsFeedList::TakeChanges() {
    if (arrival.IsRunning()) return;  // it looks again at its end
    const std::vector<NewsPost> posts = Posts();
    // Passes over the posts that have rows, in order. With rows A, B, C the posts A, C are both
    // found, and B just leaves; for C, A the search ends with A left over, and all begins anew.
    auto next = posts.begin();
    for (const Row& row : shown) {
        if (next != posts.end() && next->id == row.post) ++next;
    }
    if (next != posts.end()) return BeginAnew();
    ShowWhetherEmpty(posts.empty());
    for (std::size_t i = 0; i < shown.size(); ++i) {
        Row& row = shown[i];
        const auto post = std::ranges::find(posts, row.post, &NewsPost::id);
        if (post == posts.end()) {
            row.item->Host().Destroy();
        } else if (row.isNew != post->isNew) {
            row.isNew = post->isNew;
            row.height = row.item->SetData(*post, static_cast<int>(i));
        }
    }
    // Rows destroyed above are known by their empty handles. The others move up only if some have
    // gone.
    if (std::erase_if(shown, [](const Row& row) { return !row.item; }) > 0) CloseUp();
}

void NewsFeedList::CloseUp() {
    length = 2 * margin - gapBetween;
    for (const Row& row : shown) {
        const Vec2 place{0, margin - gapBetween - length};
        MyTween::MoveTo(*row.item, place, 0.3f, {.coordinateSystem = CoordinateSystem::Local});
        length += row.height + gapBetween;
    }
    LetScroll();
}

void NewsFeedList::SetHeight(float newHeight) {
    height = newHeight;
    auto* panel = Host().Get<Panel>();
    panel->clipSize = {listWidth, height};
    Host().Get<TouchArea>()->size = panel->clipSize;
    // Places are counted from the middle of the visible part, so half its height is its upper
    // edge.
    rows->SetPosition({0, height / 2});
    LetScroll();
}

// A length of 666 in a height of 600 scrolls by 66; a shorter list doesn't scroll.
void NewsFeedList::LetScroll() { Host().Get<ScrollView>()->reach = {0, std::max(0.0f, length - height)}; }

void NewsFeedList::ShowWhetherEmpty(bool isEmpty) {
    none->SetActive(isEmpty);
    if (!isEmpty) return;
    const NewsFeedManager* feed = NewsFeedManager::Find();
    // A failed fetch is told apart from a feed that has nothing to say.
    whyEmpty->key = feed && feed->IsOutOfReach() ? "menu.news.outOfReach" : "menu.news.none";
    whyEmpty->OnLocalize();
}
