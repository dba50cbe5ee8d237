#include "ui/widgets/GrowingPaper.h"

static const Registered<GrowingPaper> registered("GrowingPaper");

void GrowingPaper::Describe(Class<GrowingPaper>& c) {
    c.Field("top", &GrowingPaper::top);
    c.Field("bottom", &GrowingPaper::bottom);
}

void GrowingPaper::OnCreate() {
    if (const auto* paper = Host().Get<Sprite>()) SetHeight(paper->Size().y);
}

void GrowingPaper::SetHeight(float height, float rise) {
    if (auto* paper = Host().Get<Sprite>()) {
        paper->size.y = height;
        paper->pivot.y = 0.5f - rise / height;
    }
    top->SetPosition({0, rise + height / 2});
    bottom->SetPosition({0, rise - height / 2});
}
