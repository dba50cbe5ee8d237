/*
 * Sets the height of a sprite and moves the objects at its two edges along with it. Without a text
 * the height stays until the next SetHeight; with one it is measured again in each late update.
 */
#include "ui/widgets/GrowingPaper.h"

REGISTER(GrowingPaper);

void GrowingPaper::Describe(Class<GrowingPaper>& c) {
    c.Field("top", &GrowingPaper::top);
    c.Field("bottom", &GrowingPaper::bottom);
    c.Field("text", &GrowingPaper::text);
    c.Field("aroundText", &GrowingPaper::aroundText);
}

void GrowingPaper::OnCreate() {
    if (const auto* paper = Host().Get<Sprite>()) SetHeight(paper->Size().y);
}

void GrowingPaper::OnLateUpdate() {
    if (!text) return;
    const float height = aroundText + text->PrintedSize().y;
    // The place of `bottom` doubles as the last height: hung from 0, the lower edge lies at
    // -height.
    if (height != -bottom->Position().y) SetHeight(height, -height / 2);
}

void GrowingPaper::SetHeight(float height, float rise) {
    if (auto* paper = Host().Get<Sprite>()) {
        paper->size.y = height;
        // With a height of 100 and a rise of -50 the pivot is 1, and `top` lies at 0.
        paper->pivot.y = 0.5f - rise / height;
    }
    top->SetPosition({0, rise + height / 2});
    bottom->SetPosition({0, rise - height / 2});
}
