/*
 * Gives the cast its cards at the start, then turns the clip's messages into animations and
 * sounds.
 */
#include "play/story/StoryStage.h"

#include <algorithm>

#include "ui/sound/SoundManager.h"

REGISTER(StoryStage);

void StoryStage::OnStart() {
    // Paired by index up to the shorter list: with three creatures and two cards, the third is
    // left as it was.
    for (std::size_t i = 0; i < std::min(cast.size(), cards.size()); ++i) cast[i]->SetCard(cards[i]);
}

void StoryStage::ActMsg(const std::string& clip) {
    for (const Handle<Character>& creature : cast) {
        // Each callback keeps its own handle, so a creature that is gone by then is passed over.
        creature->PlayAnimation(clip, [creature] { creature ? creature->Idle() : void(); });
    }
}

void StoryStage::PlaySoundMsg(const std::string& event) {
    // A name that is no sound event plays nothing.
    if (const auto known = FromName<SoundEvent>(event)) SoundManager::Play(*known);
}

void StoryStage::Describe(Class<StoryStage>& c) {
    c.Field("cast", &StoryStage::cast);
    c.Field("cards", &StoryStage::cards);
    c.Handler("ActMsg", &StoryStage::ActMsg);
    c.Handler("PlaySoundMsg", &StoryStage::PlaySoundMsg);
}
