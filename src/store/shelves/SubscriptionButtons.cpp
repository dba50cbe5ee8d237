/*
 * Ties two buttons to their handlers by name: one opens the managing of subscriptions, the other
 * calls the same RestorePurchases as the store's own line.
 */
#include "store/shelves/SubscriptionButtons.h"

#include "store/purchases/Purchase.h"
#include "store/purchases/Subscription.h"

REGISTER(SubscriptionButtons);

void SubscriptionButtons::Describe(Class<SubscriptionButtons>& c) {
    c.Handler("OnClickManage", &SubscriptionButtons::OnClickManage);
    c.Handler("OnClickRestore", &SubscriptionButtons::OnClickRestore);
}

void SubscriptionButtons::OnClickManage() { Subscription::Manage(); }
void SubscriptionButtons::OnClickRestore() { RestorePurchases(); }
