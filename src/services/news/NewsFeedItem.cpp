/*
 * Fills one card with a post and lays it out by the printed height of its words. SetData writes
 * the texts, measures them, sizes the card and places its parts, then returns the height, from
 * which the list finds the place of the next card. The same card can be filled again when its post
 * changes. A tap hands the stored copy of the post to the dialog.
 */
#include "services/news/NewsFeedItem.h"

#include <algorithm>

#include "core/downloads/RemoteImage.h"
#include "engine/input/TouchArea.h"
#include "services/news/NewsFeedItemMoreInfoDialog.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(NewsFeedItem);

namespace {

// In units, from the middle of the card towards the side where people begin to read.
constexpr float placeOfWindow = 298, placeOfGift = 272, placeOfArrow = -416, placeOfSign = 444;
constexpr float placeOfText = -133, placeOfTextByGift = -162;
constexpr float itemWidth = 928;
constexpr float aroundText = 42, gap = 2;
constexpr float lowestPost = 296, lowestGift = 462, heightOfButton = 140;

void Write(Label& label, const std::string& words) {
    label.SetText(StringExtension::ArabicFix(words));
    label.align = Localization::ReadsFromTheRight() ? TextAlign::Right : TextAlign::Left;
}

}  // namespace

void NewsFeedItem::Describe(Class<NewsFeedItem>& c) {
    c.Field("card", &NewsFeedItem::card);
    c.Field("title", &NewsFeedItem::title);
    c.Field("text", &NewsFeedItem::text);
    c.Field("window", &NewsFeedItem::window);
    c.Field("stage", &NewsFeedItem::stage);
    c.Field("picture", &NewsFeedItem::picture);
    c.Field("sign", &NewsFeedItem::sign);
    c.Field("arrow", &NewsFeedItem::arrow);
    c.Field("button", &NewsFeedItem::button);
    c.Handler("OnClickMsg", &NewsFeedItem::OnClickMsg);
}

float NewsFeedItem::SetData(const NewsPost& newPost, int index) {
    post = newPost;
    Write(*title, post.title);
    Write(*text, post.text);
    sign->SetActive(post.isNew);
    picture->Get<RemoteImage>()->Show(post.icon);
    // A gift card keeps the images and the tilt of its template. Plain cards lean by turns: index
    // 0 by -3 degrees, index 1 by 3.
    if (!post.BringsGift()) {
        card->image = post.isNew ? "postNew" : "postRead";
        window->image = post.buttonAction == "close" ? "postWindowSea" : "postWindowFair";
        window->Host().SetRotation(index % 2 == 0 ? -3.0f : 3.0f);
    }

    // Measured after both texts are written, or the heights would belong to the previous post.
    const float titleHeight = title->PrintedSize().y, textHeight = text->PrintedSize().y;
    const float below = button ? heightOfButton : 0;
    const float words = titleHeight + gap + textHeight + below;
    // A title of 50 and a text of 120 make 172 with the gap. With 42 above and below that is 256,
    // so a plain card takes the least height, 296.
    const float height = std::max(button ? lowestGift : lowestPost, words + 2 * aroundText);
    // The old height cancels out, so filling a card again doesn't make it grow: a sprite 968 wide
    // gets height + 40.
    card->size.y += height - card->size.y + (card->size.x - itemWidth);  // the picture has a soft edge around the card
    Host().Get<TouchArea>()->size = {itemWidth, height};
    Host().Get<TouchArea>()->pivot = {0.5f, 1};

    const float textPlace = (stage ? placeOfTextByGift : placeOfText);
    // Reading from the left gives -1, which puts the window at -298 and the text at 133. Reading
    // from the right mirrors both.
    const float side = Localization::ReadsFromTheRight() ? 1 : -1;
    // The words stand in the middle of the height: for 172 in 296 they begin at -62 and end at
    // -234, again 62 from the lower edge.
    float y = -(height - words) / 2;
    title->Host().SetPosition({textPlace * side, y - titleHeight / 2});
    y -= titleHeight + gap;
    text->Host().SetPosition({textPlace * side, y - textHeight / 2});
    y -= textHeight;
    if (stage) {
        constexpr float rim = 13;
        stage->Host().SetPosition({0, -height / 2});
        stage->clipSize = {itemWidth - 2 * rim, height - 2 * rim};
        window->Host().SetPosition({placeOfGift * side, 0});
    } else {
        window->Host().SetPosition({placeOfWindow * side, -height / 2});
    }
    sign->SetPosition({placeOfSign * side, -18});
    if (button) button->SetPosition({textPlace * side, y - heightOfButton / 2 - 12});
    if (arrow) {
        arrow->SetPosition({placeOfArrow * side, -height / 2});
        arrow->SetScale({-side, 1});
    }
    return height;
}

void NewsFeedItem::OnClickMsg() {
    auto* dialog =
        GUIManager::ShowGUI<NewsFeedItemMoreInfoDialog>(SRResources::CanvasScreens::GUI_NewsFeedItemMoreInfoDialog);
    if (dialog) dialog->Show(post);
}
