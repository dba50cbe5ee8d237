#include "services/news/NewsFeedList.h"

#include <algorithm>
#include <vector>

#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "engine/draw/Panel.h"
#include "engine/input/ScrollView.h"
#include "engine/object/Template.h"
#include "services/news/NewsFeedItem.h"
#include "services/news/NewsFeedManager.h"

static const Registered<NewsFeedList> registered("NewsFeedList");

namespace {

constexpr float width = 1000;
constexpr float gap = 26;
constexpr float margin = 24;  // above the first and below the last

}  // namespace

void NewsFeedList::Describe(Class<NewsFeedList>& c) {
    c.Field("rows", &NewsFeedList::rows);
    c.Field("none", &NewsFeedList::none);
}

void NewsFeedList::OnEnable() {
    NotificationCenter::AddListener({this, &NewsFeedList::Fill}, NotificationType::UpdateMessageCenter);
    Fill();
    Host().Get<ScrollView>()->SetProgress(0);
    Start(DropIn());
}

void NewsFeedList::OnDisable() {
    NotificationCenter::RemoveListener({this, &NewsFeedList::Fill}, NotificationType::UpdateMessageCenter);
}

// From top to bottom. The posts wake after this list, and can't move before that.
Routine NewsFeedList::DropIn() {
    Host().Get<Panel>()->alpha = 0;
    co_await NextFrame();
    Host().Get<Panel>()->alpha = 1;
    float delay = 0;
    for (Object* row : rows->Children()) {
        if (row->IsDestroyed()) continue;
        const Vec2 place = row->Position();
        row->SetPosition(place + Vec2{0, 140});
        MyTween::MoveTo(*row->Get<NewsFeedItem>(), place, 0.3f,
                        {.delay = delay, .ease = Ease::easeOutBack, .coordinateSystem = CoordinateSystem::Local});
        delay += 0.05f;
    }
}

void NewsFeedList::Fill() {
    const std::vector<Object*> old(rows->Children().begin(), rows->Children().end());
    for (Object* row : old) row->Destroy();
    const NewsFeedManager* feed = NewsFeedManager::Find();
    length = margin;
    int index = 0;
    for (const NewsPost& post : feed ? feed->GetNews() : std::vector<NewsPost>()) {
        Object* row = Template::Make(post.BringsGift() ? "news/GiftPost" : "news/Post", rows.Get());
        if (!row) continue;
        row->SetName("post-" + post.id);
        row->SetActive(true);
        row->SetPosition({0, -length});
        length += row->Get<NewsFeedItem>()->SetData(post, index++) + gap;
    }
    length += margin - gap;
    none->SetActive(index == 0);
    LetScroll();
}

void NewsFeedList::SetHeight(float newHeight) {
    height = newHeight;
    auto* panel = Host().Get<Panel>();
    panel->clipSize = {width, height};
    Host().Get<TouchArea>()->size = panel->clipSize;
    rows->SetPosition({0, height / 2});
    LetScroll();
}

void NewsFeedList::LetScroll() { Host().Get<ScrollView>()->reach = {0, std::max(0.0f, length - height)}; }
