#include "events/crew/CrewColors.h"

#include "engine/base/Utf8.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "events/crew/CrewEventManager.h"
#include "ui/text/Localization.h"

static const Registered<CrewColors> registeredColors("CrewColors");
static const Registered<CrewLetter> registeredLetter("CrewLetter");

void CrewColors::OnEnable() {
    const CrewEventManager* crew = CrewEventManager::Find();
    if (!crew || !crew->Is_active()) return;
    const auto& [top, bottom] = ColorsOf(crew->Theme()).colors;
    Host().Get<Sprite>()->SetGradient(top, bottom);
}

void CrewLetter::OnEnable() {
    const std::u32string letters = DecodeUtf8(Localization::Get("crewEvent.tiles"));
    Host().Get<Label>()->SetText(EncodeUtf8(letters.substr(static_cast<std::size_t>(number) % letters.size(), 1)));
}
