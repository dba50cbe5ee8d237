#include "store/shelves/VIPDialog.h"

#include "core/settings/RemoteValues.h"
#include "store/catalogue/CurrencySymbols.h"
#include "store/purchases/Purchase.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

static const Registered<VIPDialog> registered("VIPDialog");

namespace {

std::string Sku() { return RemoteValues::Get<std::string>("VIP", "sku"); }

std::string Say(std::string_view key, std::initializer_list<std::string_view> values) {
    return StringExtension::ArabicFix(Format(Localization::Get(key), values));
}

}  // namespace

void VIPDialog::Describe(Class<VIPDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("priceLabel", &VIPDialog::priceLabel);
    c.Field("topText", &VIPDialog::topText);
    c.Field("buyButtonText", &VIPDialog::buyButtonText);
    c.Handler("OnBuyClickedMsg", &VIPDialog::OnBuyClickedMsg);
}

void VIPDialog::ShowData() {
    constexpr double daysOfMonth = 30;
    const IAPProduct* product = FindProduct(Sku());
    if (!product) return CloseScreen();
    const std::string month = PriceText(product->currencyCode, product->priceDecimal);
    const std::string day = PriceText(product->currencyCode, product->priceDecimal / daysOfMonth);
    priceLabel->SetText(Say("subscription.dialog.perDay", {day, month}));
    topText->SetText(Say("subscription.moreInfo.topText", {month}));
    buyButtonText->SetText(Say("subscription.moreInfo.buy", {month}));
}

void VIPDialog::OnBuyClickedMsg() {
    Purchase(*this, {.reason = "subscription", .product = Sku()}, PurchaseLocation::UNKNOWN, [this](bool hasPaid) {
        if (hasPaid) CloseScreen();
    });
}
