#include "store/offers/UIBundleDialog.h"

#include <algorithm>

#include "core/tween/MyTween.h"
#include "engine/draw/UiFrame.h"
#include "store/catalogue/ShopValue.h"
#include "store/purchases/Purchase.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"
#include "ui/utils/Timers.h"

static const Registered<UIBundleDialog> registered("UIBundleDialog");

void UIBundleDialog::Describe(Class<UIBundleDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("background", &UIBundleDialog::background);
    c.Field("ribbon", &UIBundleDialog::ribbon);
    c.Field("title", &UIBundleDialog::title);
    c.Field("timeLeft", &UIBundleDialog::timeLeft);
    c.Field("clock", &UIBundleDialog::clock);
    c.Field("pill", &UIBundleDialog::pill);
    c.Field("cards", &UIBundleDialog::cards);
    c.Field("seal", &UIBundleDialog::seal);
    c.Field("discount", &UIBundleDialog::discount);
    c.Field("buyButton", &UIBundleDialog::buyButton);
    c.Field("buttonText", &UIBundleDialog::buttonText);
    c.Field("price", &UIBundleDialog::price);
    c.Field("priceField", &UIBundleDialog::priceField);
    c.Field("whyNot", &UIBundleDialog::whyNot);
    c.Handler("OnClickPurchase", &UIBundleDialog::OnClickPurchase);
}

Image UIBundleDialog::PictureOf(const std::string& remoteName, const char* otherwise) {
    const std::string name = remoteName.substr(0, remoteName.rfind('.'));
    return !name.empty() && Image::Exists(name) ? Image(name) : Image(otherwise);
}

void UIBundleDialog::QueueInit(const std::vector<std::any>& values) {
    Init(std::any_cast<BundleInfoData>(values.at(0)));
}

void UIBundleDialog::Init(const BundleInfoData& newBundle) {
    bundle = newBundle;
    isBought = false;
    shownSeconds = -1;
    const bool isMilestone = bundle.family == BundleFamily::Milestone;
    background->image = PictureOf(bundle.background, isMilestone ? "offerMilestone" : "offerHarbour");
    ribbon->SetActive(bundle.requireTitle);
    title->SetText(
        TextInLanguage(bundle.title, isMilestone ? "bundleDialog.milestone.title" : "bundleDialog.liveOps.title"));
    buttonText->SetText(TextInLanguage(bundle.buttonText, "bundleDialog.buy"));
    dealt = OfferCard::Deal(*cards, bundle.items);
    StampSeal();
    ShowTimeLeft();
    ShowPrice();
}

// The seal tells how much more there is than in the shop. Other words of the campaign stand there as they are.
void UIBundleDialog::StampSeal() {
    const bool isPercentage = bundle.discountText.ends_with('%');
    const std::string text =
        isPercentage ? MoreThanInShop(bundle.ToOffer()) : StringExtension::ArabicFix(bundle.discountText);
    seal->SetActive(bundle.requireDiscount && !text.empty());
    discount->SetText(text);
    if (!seal->IsActive()) return;
    const Vec2 size = seal->Scale();
    MyTween::ValueTo(*this, 0, 1, 0.3f,
                     [this, size](float t) { seal->SetScale(size * (t == 0 ? 0 : 2.2f - 1.2f * t)); },
                     {.delay = 0.7f, .ease = Ease::easeOutBounce, .useRealTime = true});
}

// The picture goes to the foot of every screen, however tall.
void UIBundleDialog::OnUpdate() {
    const UiFrame* frame = Host().GetInParents<UiFrame>();
    if (frame && background->Size().y > 0) {
        background->Host().SetScale(std::max(1.0f, frame->Size().y / background->Size().y));
    }
    ShowTimeLeft();
    ShowPrice();
}

void UIBundleDialog::ShowTimeLeft() {
    constexpr float clockRoom = 64, edge = 44;
    const long long seconds = std::max<long long>(0, (bundle.EndOfOffer() - NowUtc()).count());
    if (std::exchange(shownSeconds, seconds) == seconds) return;
    timeLeft->SetText(UIUtils::FormatTimer(static_cast<double>(seconds), "wordFest.days", "wordFest.day", true));
    const float width = timeLeft->PrintedSize().x;
    pill->size.x = width + clockRoom + 2 * edge;
    const float side = Localization::ReadsFromTheRight() ? 1.0f : -1.0f;
    clock->Host().SetPosition({side * width / 2, clock->Host().Position().y});
    timeLeft->Host().SetPosition({-side * clockRoom / 2, timeLeft->Host().Position().y});
}

void UIBundleDialog::ShowPrice() {
    const IAPProduct* product = FindProduct(bundle.sku);
    std::string_view why = WhyNot(bundle.ToOffer());
    if (why.empty() && !product) why = "coinShop.closed";
    priceField->SetActive(why.empty());
    buttonText->Host().SetActive(why.empty());
    whyNot->Host().SetActive(!why.empty());
    buyButton->Host().Get<Sprite>()->image = why.empty() ? "buttonAction" : "buttonPaper";
    if (why.empty()) {
        price->SetText(StringExtension::ArabicFix(product->price));
    } else {
        whyNot->SetText(Localization::Get(why, true));
    }
}

void UIBundleDialog::OnClickPurchase() {
    if (isBought) return;
    Purchase(*this, bundle.ToOffer(), PurchaseLocation::BUNDLE, [this](bool hasPaid) {
        if (hasPaid) OnPaid();
    });
}

void UIBundleDialog::OnPaid() {
    isBought = true;
    float delay = 0;
    for (const Handle<OfferCard>& card : dealt) {
        if (card) card->HopOut(delay);
        delay += 0.15f;
    }
    MyTween::ValueTo(*this, 0, 1, delay + 0.5f, [](float) {},
                     {.OnComplete =
                          [this] {
                              ThankForPurchase(bundle.items, [self = Handle<UIBundleDialog>(this)] {
                                  if (self) self->CloseScreen();
                              });
                          },
                      .useRealTime = true});
}
