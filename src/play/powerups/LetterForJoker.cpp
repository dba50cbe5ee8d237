/*
 * Shows one letter with its points in the current language, and announces a click by posting
 * itself. The selector answers that message by putting the other letters back to the plain colour.
 */
#include "play/powerups/LetterForJoker.h"

#include "core/messages/NotificationCenter.h"
#include "engine/base/Text.h"
#include "levels/Letters.h"
#include "ui/text/Localization.h"

REGISTER(LetterForJoker);

namespace {

const Color plain = Color::FromHex(0x3b2458);
const Color chosen = Color::FromHex(0xd94a3d);

}  // namespace

void LetterForJoker::Describe(Class<LetterForJoker>& c) {
    PoolObject::Describe(c);
    c.Field("label", &LetterForJoker::label);
    c.Field("points", &LetterForJoker::points);
    c.Handler("OnClick", &LetterForJoker::OnClick);
}

void LetterForJoker::SetLetter(char letter) {
    const Letters& alphabet = Letters::Of(Localization::Language());
    _letter = letter;
    label->SetText(alphabet.GetCharacterToDisplay(letter));
    points->SetText(Text(alphabet.GetPointsForLetter(letter)));
    // The object comes from a pool and may still wear the chosen colour from its last use.
    Deselect();
}

void LetterForJoker::Deselect() { label->color = plain; }

void LetterForJoker::OnClick() {
    NotificationCenter::Post(NotificationType::SelectedJokerLetter, this);
    label->color = chosen;
}
