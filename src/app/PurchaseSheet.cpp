/*
 * Puts up a page for one purchase and passes the pressed button's answer to whoever asked. Ask
 * makes the page from its template, leaves the reply in it and slides it in; the buttons, bound in
 * Describe, all lead to Give, one instance for each answer.
 */
#include "app/PurchaseSheet.h"

#include <utility>

#include "core/tween/MyTween.h"
#include "engine/object/Template.h"
#include "engine/object/World.h"
#include "ui/text/StringExtension.h"

REGISTER(PurchaseSheet);

void PurchaseSheet::Describe(Class<PurchaseSheet>& c) {
    c.Field("sheet", &PurchaseSheet::sheet);
    c.Field("product", &PurchaseSheet::product);
    c.Field("price", &PurchaseSheet::price);
    c.Handler("OnPay", &PurchaseSheet::Give<Answer::Pays>);
    c.Handler("OnRefuse", &PurchaseSheet::Give<Answer::Refuses>);
    c.Handler("OnLoseAnswer", &PurchaseSheet::Give<Answer::LosesAnswer>);
    c.Handler("OnPayLater", &PurchaseSheet::Give<Answer::PaysLater>);
}

void PurchaseSheet::Ask(const Quorvane::ShopProduct& product, Quorvane::LocalShop::Reply reply) {
    Object* page = Template::Make("desk/PurchaseSheet", &World::PersistentRoot());
    // Without a page the caller still gets its answer, a refusal.
    if (!page) return reply(Answer::Refuses);
    page->SetActive(true);
    PurchaseSheet& self = *page->Get<PurchaseSheet>();
    self.reply = std::move(reply);
    self.product->SetText(StringExtension::ArabicFix(product.title));
    self.price->SetText(StringExtension::ArabicFix(product.price));
    self.sheet->SetPosition({0, -900});
    MyTween::ValueTo(self, -900, 0, 0.25f,
                     [&self](float y) {
                         self.sheet->SetPosition({0, y});
                     },
                     {.ease = Ease::easeOutCubic, .useRealTime = true});
}

// The first answer counts.
template <PurchaseSheet::Answer answer>
void PurchaseSheet::Give() {
    // Emptied before the call, so a second press, even one during tell, finds no reply to call
    // again.
    if (const auto tell = std::exchange(reply, {})) tell(answer);
    Destroy();
}
