#include "services/news/NewsFeedItemMoreInfoDialog.h"

#include <algorithm>

#include "core/downloads/RemoteImage.h"
#include "engine/object/Template.h"
#include "play/chests/ChestPrize.h"
#include "services/news/NewsFeedManager.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"
#include "ui/utils/Timers.h"

static const Registered<NewsFeedItemMoreInfoDialog> registered("NewsFeedItemMoreInfoDialog");

namespace {

constexpr float belowRibbon = 660;  // from the upper edge of the paper
constexpr float gap = 28;
constexpr float heightOfTime = 56, heightOfItem = 190, heightOfChest = 230;
constexpr float aboveButton = 130;

}  // namespace

void NewsFeedItemMoreInfoDialog::Describe(Class<NewsFeedItemMoreInfoDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("paper", &NewsFeedItemMoreInfoDialog::paper);
    c.Field("title", &NewsFeedItemMoreInfoDialog::title);
    c.Field("text", &NewsFeedItemMoreInfoDialog::text);
    c.Field("picture", &NewsFeedItemMoreInfoDialog::picture);
    c.Field("timeLeft", &NewsFeedItemMoreInfoDialog::timeLeft);
    c.Field("expiryLabel", &NewsFeedItemMoreInfoDialog::expiryLabel);
    c.Field("items", &NewsFeedItemMoreInfoDialog::items);
    c.Field("chest", &NewsFeedItemMoreInfoDialog::chest);
    c.Field("buttonText", &NewsFeedItemMoreInfoDialog::buttonText);
    c.Handler("OnClickMsg", &NewsFeedItemMoreInfoDialog::OnClickMsg);
}

void NewsFeedItemMoreInfoDialog::Show(const NewsPost& newPost) {
    StopAll();  // the countdown of another post
    post = newPost;
    title->SetText(StringExtension::ArabicFix(post.title));
    text->SetText(StringExtension::ArabicFix(post.text));
    buttonText->SetText(StringExtension::ArabicFix(post.buttonText));
    picture->Get<RemoteImage>()->Show(post.icon);
    chest->SetActive(post.buttonAction == "chest");
    MakeItems();
    Arrange();
    Start(CountDown());
    if (post.isNew) NewsFeedManager::Instance()->MarkAsRead(post.id);
}

void NewsFeedItemMoreInfoDialog::MakeItems() {
    while (!items->Children().empty()) items->Children().front()->DestroyNow();
    if (post.buttonAction != "give" && post.buttonAction != "buybundle") return;
    constexpr float width = 408;
    const auto count = static_cast<int>(std::min<std::size_t>(post.items.size(), 4));
    const float scale = count > 2 ? 2.0f / static_cast<float>(count) : 1;
    for (int i = 0; i < count; ++i) {
        Object* item = Template::Make("news/Item", items.Get());
        if (!item) return;
        item->SetActive(true);
        item->Get<ChestPrize>()->SetPrize(post.items[static_cast<std::size_t>(i)].prize);
        item->SetScale(scale);
        item->SetPosition({(static_cast<float>(i) - static_cast<float>(count - 1) / 2) * width * scale, 0});
    }
}

// As high as what it says and brings.
void NewsFeedItemMoreInfoDialog::Arrange() {
    float y = -belowRibbon;
    const auto place = [&y](Object& part, float height) {
        part.SetPosition({0, y - height / 2});
        y -= height + gap;
    };
    place(text->Host(), text->PrintedSize().y);
    place(*timeLeft, heightOfTime);
    if (!items->Children().empty()) place(*items, heightOfItem);
    if (chest->IsActiveSelf()) place(*chest, heightOfChest);
    const float height = aboveButton - y;
    paper->SetHeight(height, 40);
}

// With its clock before it.
Routine NewsFeedItemMoreInfoDialog::CountDown() {
    constexpr float clockWidth = 68;
    const float side = Localization::ReadsFromTheRight() ? 1 : -1;
    for (;;) {
        const auto seconds = static_cast<double>((post.expiryDate - NowUtc()).count());
        expiryLabel->SetText(UIUtils::FormatTimer("newsFeed.expiresIn", seconds, "newsFeed.expiresIn.daysLeft",
                                                  "newsFeed.expiresIn.dayLeft"));
        expiryLabel->Host().SetPosition({-clockWidth / 2 * side, 0});
        timeLeft->FindChild("clock")->SetPosition({expiryLabel->PrintedSize().x / 2 * side, 0});
        co_await RealSeconds(0.5);
    }
}

// Closed first: the link may open another screen.
void NewsFeedItemMoreInfoDialog::OnClickMsg() {
    const NewsPost chosen = post;
    ClosedByPlayerMsg();
    NewsFeedManager::Instance()->HandleAction(chosen);
}
