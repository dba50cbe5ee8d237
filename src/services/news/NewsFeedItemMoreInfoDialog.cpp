/*
 * Shows one post in full and carries out its button. Show keeps a copy of the post, fills the
 * parts, makes the items, fits the paper to them and at last reports the post as read. While the
 * dialog exists it listens for purchases: a paid offer closes it, a failed one refreshes the
 * button. A tap on the button closes the dialog and passes the post on to the feed manager.
 */
#include "services/news/NewsFeedItemMoreInfoDialog.h"

#include <algorithm>

#include "core/downloads/RemoteImage.h"
#include "core/messages/NotificationCenter.h"
#include "engine/object/Template.h"
#include "play/chests/ChestPrize.h"
#include "ports/Port.h"
#include "ports/StorePort.h"
#include "services/news/NewsFeedManager.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(NewsFeedItemMoreInfoDialog);

namespace {

constexpr float belowRibbon = 660;  // from the upper edge of the paper
constexpr float gapBelow = 28;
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
    c.Field("items", &NewsFeedItemMoreInfoDialog::items);
    c.Field("chest", &NewsFeedItemMoreInfoDialog::chest);
    c.Field("buttonText", &NewsFeedItemMoreInfoDialog::buttonText);
    c.Handler("OnClickMsg", &NewsFeedItemMoreInfoDialog::OnClickMsg);
}

void NewsFeedItemMoreInfoDialog::OnCreate() {
    UIScreenBase::OnCreate();
    NotificationCenter::AddListener({this, &NewsFeedItemMoreInfoDialog::OnPurchase},
                                    NotificationType::PurchaseSuccessful);
    NotificationCenter::AddListener({this, &NewsFeedItemMoreInfoDialog::ShowButton}, NotificationType::PurchaseFailed);
}

// What has been paid for is offered no longer.
void NewsFeedItemMoreInfoDialog::OnPurchase(const Notification& note) {
    // The dialog may be inactive and still hold its last post, so the notice counts just while it
    // is open and names the same product.
    if (Host().IsActive() && post.IsOffer() && note.Get<std::string_view>() == post.sku) CloseScreen();
}

void NewsFeedItemMoreInfoDialog::Show(const NewsPost& newPost) {
    post = newPost;
    title->SetText(StringExtension::ArabicFix(post.title));
    text->SetText(StringExtension::ArabicFix(post.text));
    ShowButton();
    picture->Get<RemoteImage>()->Show(post.icon);
    chest->SetActive(post.buttonAction == "chest");
    MakeItems();
    // Comes after the texts and the items, because it measures the one and asks whether there are
    // any of the other.
    Arrange();
    timeLeft->ShowUntil(post.expiryDate);
    // The manager changes its own post, not this copy, and its notice brings the list and the
    // counter up to date.
    if (post.isNew) NewsFeedManager::Instance()->MarkAsRead(post.id);
}

// Runs again when a purchase fails, so that the button gets back the post's own words once the
// product is no longer on its way.
void NewsFeedItemMoreInfoDialog::ShowButton() {
    const bool isOnItsWay = post.IsOffer() && Port<StorePort>::Get().IsOnItsWay(post.sku);
    buttonText->SetText(isOnItsWay ? Localization::Get("offer.onItsWay", true)
                                   : StringExtension::ArabicFix(post.buttonText));
}

// Old items are destroyed at once, not later: the loop waits for the children to be gone, and
// Arrange counts those that are left.
void NewsFeedItemMoreInfoDialog::MakeItems() {
    while (!items->Children().empty()) items->Children().front()->DestroyNow();
    // A chest's contents are not shown; the chest itself stands for them.
    if (post.buttonAction != "give" && post.buttonAction != "buybundle") return;
    constexpr float width = 408;
    const auto count = static_cast<int>(std::min<std::size_t>(post.items.size(), 4));
    // Three or four items shrink to the width of two, 816: three get a scale of 2/3 and stand at
    // -272, 0 and 272.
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
    // Here y runs down from the paper's upper edge. A text of 200 is centred at -760 and leaves y
    // at -888; the time brings it to -972. Without items or chest the paper is then 130 + 972 =
    // 1102 high.
    float y = -belowRibbon;
    const auto place = [&y](Object& part, float height) {
        part.SetPosition({0, y - height / 2});
        y -= height + gapBelow;
    };
    place(text->Host(), text->PrintedSize().y);
    place(timeLeft->Host(), heightOfTime);
    if (!items->Children().empty()) place(*items, heightOfItem);
    if (chest->IsActiveSelf()) place(*chest, heightOfChest);
    const float height = aboveButton - y;
    paper->SetHeight(height, 40);
}

// Closed first: the link may open another screen.
void NewsFeedItemMoreInfoDialog::OnClickMsg() {
    // A copy, so that nothing that happens to this dialog's post while it closes can change what
    // is carried out.
    const NewsPost chosen = post;
    ClosedByPlayerMsg();
    NewsFeedManager::Instance()->HandleAction(chosen);
}
