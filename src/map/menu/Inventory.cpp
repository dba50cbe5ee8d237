/*
 * Shows the power-ups held as a row of pooled slots on a sliding panel. The button keeps the open
 * state and calls Show or Hide; the shelf fills itself on the way in and gives its slots back once
 * it is out of sight. Counts are read only while filling, so a purchase has to close and reopen
 * the shelf to be seen. Disabling either component puts its own part back to the closed state
 * without a slide.
 */
#include "map/menu/Inventory.h"

#include <algorithm>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/pool/Pool.h"
#include "core/tween/MyTween.h"
#include "player/inventory/InventoryManager.h"
#include "player/inventory/Items.h"
#include "ui/text/Localization.h"

REGISTER(InventorySlot);
REGISTER(Inventory);
REGISTER(InventoryButton);

void InventorySlot::Describe(Class<InventorySlot>& c) {
    c.Include<PoolObject>();
    c.Field("icon", &InventorySlot::icon);
    c.Field("amount", &InventorySlot::amount);
}

void InventorySlot::SetItem(VorlandexInventoryItem item, int count) {
    icon->image = Items::GetSpriteName(item);
    amount->SetText(Text(count));
}

// ---- the shelf

void Inventory::Describe(Class<Inventory>& c) {
    c.Field("panel", &Inventory::panel);
    c.Field("dismisser", &Inventory::dismisser);
    c.Field("scrollView", &Inventory::scrollView);
}

void Inventory::Show() {
    dismisser->SetActive(true);
    panel->SetActive(true);
    Fill();
    Slide(0);
}

void Inventory::Hide() {
    // The dismisser goes at once, so it doesn't catch touches during the slide; the slots stay
    // until the panel has arrived.
    dismisser->SetActive(false);
    Slide(HIDDEN_Y_POS, [this] {
        Clear();
        panel->SetActive(false);
    });
}

void Inventory::Slide(float height, std::function<void()> arrived) {
    MyTween::StopAnimation(*this, slide);
    // Starts from the panel's present height, so that a Show in the middle of a Hide turns it
    // round without a jump.
    slide = MyTween::ValueTo(*this, panel->Position().y, height, 0.25f,
                             [this](float y) {
                                 panel->SetPosition({0, y});
                             },
                             {.ease = Ease::easeOutBack, .OnComplete = std::move(arrived)});
}

void Inventory::Fill() {
    constexpr float visibleWidth = 900;
    // The old slots go back first, so that they can be used again below and none is listed twice.
    Clear();
    Pool* pool = Pool::Get("menu/InventorySlot", 8);
    if (!pool) return;
    const float side = Localization::Onwards();
    const InventoryManager& inventory = *InventoryManager::Instance();
    for (const auto& [item, name] : enumMembers<VorlandexInventoryItem>) {
        const int count = inventory.GetItemCount(item);
        if (!Items::IsPowerUp(item) || count <= 0) continue;
        auto& slot = pool->Spawn<InventorySlot>();
        slot.SetItem(item, count);
        slot.Host().SetParent(scrollView->content.Get());
        slot.Host().SetScale(1);
        slots.push_back(slot);
    }
    const float width = static_cast<float>(slots.size()) * ITEM_WIDTH;
    constexpr float narrowest = 2 * ITEM_WIDTH, margins = 74;
    // One item gives 164, raised to 328, plus 74 is 402; three give 492 + 74 = 566; from six on it
    // stays at 900 + 74 = 974.
    panel->Get<Sprite>()->size.x = std::clamp(width, narrowest, visibleWidth) + margins;
    // The middle of the first slot. Three items stand at -164, 0 and 164; with eight the row
    // starts at -368, flush with the visible edge, and runs on past the other.
    float place = (ITEM_WIDTH - std::min(width, visibleWidth)) / 2;
    for (const auto& slot : slots) {
        slot->Host().SetPosition({side * place, 0});
        place += ITEM_WIDTH;
    }
    // Eight items are 1312 wide, so 412 can be scrolled; up to five fit and leave 0. The same
    // factor as in the slots' places keeps scrolling in line with the reading direction.
    scrollView->reach = {-side * std::max(width - visibleWidth, 0.0f), 0};
    scrollView->SetProgress(0);
}

void Inventory::Clear() {
    // The list is emptied before the slots go, and a slot whose object no longer exists is passed
    // over.
    for (const auto& slot : std::exchange(slots, {})) {
        if (slot) slot->Despawn();
    }
}

void Inventory::OnDisable() {
    Clear();
    if (dismisser) dismisser->SetActive(false);
    if (!panel) return;
    // The next Show then slides in from the hidden height, wherever the panel was when it was
    // disabled. The handles are tested first, as their objects may already be gone.
    panel->SetPosition({0, HIDDEN_Y_POS});
    panel->SetActive(false);
}

// ---- its button

void InventoryButton::Describe(Class<InventoryButton>& c) {
    c.Field("arrow", &InventoryButton::arrow);
    c.Field("inventory", &InventoryButton::inventory);
    c.Handler("OnToggle", &InventoryButton::OnClick);
}

void InventoryButton::OnCreate() {
    NotificationCenter::AddListener({this, &InventoryButton::OnPurchase}, NotificationType::PurchaseSuccessful);
}

void InventoryButton::Turn(bool isOpen) {
    isShowingInventory = isOpen;
    isOpen ? inventory->Show() : inventory->Hide();
    MyTween::StopAnimation(*this, turning);
    // The arrow starts from its full end position, unlike the panel, which goes on from where it
    // is.
    turning = MyTween::ValueTo(*this, isOpen ? 0.0f : 180.0f, isOpen ? 180.0f : 0.0f, 0.25f,
                               [this](float angle) { arrow->SetRotation(angle); });
}

void InventoryButton::OnPurchase() {
    if (!isShowingInventory) return;
    // Closes now and opens after two seconds, when Fill reads the new counts. A closed shelf needs
    // nothing, as it reads them on opening.
    Turn(false);
    Start(OpenAgain());
}

Routine InventoryButton::OpenAgain() {
    co_await Seconds(2);
    // The player may have opened it during the wait.
    if (!isShowingInventory) Turn(true);
}

void InventoryButton::OnDisable() {
    isShowingInventory = false;
    if (arrow) arrow->SetRotation(0);
}
