#include "core/pool/PrePooler.h"

#include "core/messages/NotificationCenter.h"
#include "core/pool/Pool.h"

REGISTER(PrePooler);

void PrePooler::OnBegin() { Init(); }

void PrePooler::Init() { Start(Fill()); }

Routine PrePooler::Fill() {
    bool hasWaited = false;
    for (const PrePoolInfo& info : prePools) {
        for (int i = 0; i < info.quantity; ++i) {
            if (Pool* pool = Pool::Get(info.prefab, 0)) pool->Add(i);
            co_await NextFrame();
            hasWaited = true;
        }
    }
    // Whoever waits for the message subscribes when the scene starts, after this component's creation.
    if (!hasWaited) co_await NextFrame();
    NotificationCenter::Post(NotificationType::PrePoolingReady);
}
