/*
 * Turns an objective into one of three displays: a picture, a tile with text or a caged creature.
 * Show chooses by the objective's type, and whichever display comes on switches the other two off,
 * so one icon can be used again for another objective. The word to be found is also kept, so that
 * a notification can write it anew with joined or single letters.
 */
#include "play/hud/ObjectiveIcon.h"

#include <algorithm>

#include "core/messages/NotificationCenter.h"
#include "engine/base/Text.h"
#include "engine/object/Template.h"
#include "levels/LevelTemplate.h"
#include "play/hud/ObjectiveText.h"
#include "player/inventory/ImageReferenceManager.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(ObjectiveIcon);

void ObjectiveIcon::Describe(Class<ObjectiveIcon>& c) {
    c.Field("picture", &ObjectiveIcon::picture);
    c.Field("letterTile", &ObjectiveIcon::letterTile);
    c.Field("letters", &ObjectiveIcon::letters);
    c.Field("side", &ObjectiveIcon::side);
}

void ObjectiveIcon::OnCreate() {
    NotificationCenter::AddListener({this, &ObjectiveIcon::OnJoinedLetters}, NotificationType::CHEAT_OPENED_SCREEN);
}

// Developers compare an Arabic word with its single letters.
void ObjectiveIcon::OnJoinedLetters(const Notification& note) {
    // Show leaves the word empty for objectives other than FindSpecificWord, so their letters stay
    // as they are.
    if (word.empty()) return;
    // Where reading starts from the left this is true whatever the note says, so such a word is
    // not reversed.
    const bool isJoined = note.Get<bool>() || !Localization::ReadsFromTheRight();
    letters->SetText(isJoined ? StringExtension::ArabicFix(word) : StringExtension::Reverse(word));
}

void ObjectiveIcon::ShowPicture(const std::string& name) {
    if (cage) cage->SetActive(false);
    picture->Host().SetActive(true);
    letterTile->Host().SetActive(false);
    picture->image = name;
    const Picture* found = picture->image.Get();
    // One factor for both sides keeps the proportions, and the longer side ends up as long as the
    // square: with a side of 96, a picture of 200 by 100 becomes 96 by 48. If no picture is found,
    // the size stays as it was.
    if (found) picture->size = found->size * (side / std::max(found->size.x, found->size.y));
}

// Made when it is first needed: few levels hold a creature.
void ObjectiveIcon::ShowCage() {
    constexpr float heightOfCage = 176;
    picture->Host().SetActive(false);
    letterTile->Host().SetActive(false);
    if (!cage) cage = Template::Make("play/cagedCreature", &Host());
    // Picture and tile are already off here, so without a cage the icon stays blank.
    if (!cage) return;
    // With a side of 96 this is 1.2 * 96 / 176, about 0.65, which makes a cage of height 176 about
    // 115 high.
    cage->SetScale(1.2f * side / heightOfCage);
    cage->SetActive(true);
}

void ObjectiveIcon::ShowLetters(const std::string& text) { ShowTile(text, "letterTile", SpriteMode::Plain, 0); }

// A whole word has a wider tile.
void ObjectiveIcon::ShowWord(const std::string& text) { ShowTile(text, "wordTile", SpriteMode::Sliced, 36); }

void ObjectiveIcon::ShowTile(const std::string& text, const char* image, SpriteMode mode, float wider) {
    constexpr float tileSide = 128, room = 68;
    if (cage) cage->SetActive(false);
    picture->Host().SetActive(false);
    letterTile->Host().SetActive(true);
    letterTile->image = image;
    letterTile->mode = mode;
    // A letter tile is 128 by 128 with 68 for its text. A word adds 36 to both widths, giving 164
    // and 104, so the margin of 60 stays the same.
    letterTile->size = {tileSide + wider, tileSide};
    letters->box.x = room + wider;
    letters->SetText(text);
}

void ObjectiveIcon::ShowScore() { ShowPicture(ImageReferenceManager::getSunSprite().Name()); }

void ObjectiveIcon::Show(const LevelObjective& objective) {
    using enum LevelObjectiveType;
    const std::string color(NameOf(objective.tileColor));
    const std::string text = ShownLetters(objective.text);
    // Set for each type, so that an icon shown again with another objective forgets the old word.
    // It is kept as it was before ArabicFix, because OnJoinedLetters applies either that or
    // Reverse to it.
    word = objective.type == FindSpecificWord ? text : "";
    switch (objective.type) {
        case RemoveBringToBottomTiles:
            return ShowCage();
        case RemoveColouredTiles:
            return ShowPicture(
                ImageReferenceManager::getColorObjectiveTileSprite(objective.type, objective.tileColor).Name());
        case ActivateStreamTiles:
            return ShowPicture(color + "_Striped");
        case ActivateBombTiles:
            return ShowPicture(color + "_Bomb");
        case ActivateGemTiles:
            return ShowPicture("Unset_SuperBomb");
        case NumOfXLetterWords:
            return ShowLetters(Text(objective.wordLength, "+"));
        case NumOfWordsWithLetter:
            return ShowLetters(Text("-", text, "-"));
        case NumOfWordsStartingWithLetter:
            // The dashes stand on the side towards which the language reads: after the letter when
            // reading from the left, as in A--, and before it otherwise.
            return ShowLetters(Localization::ReadsFromTheRight() ? Text("--", text) : Text(text, "--"));
        case NumOfWordsWithTwoLetters: {
            // substr(1, 1) would throw on an empty text, hence the check of the size.
            const std::string both = Text(ShownLetters(objective.text.substr(0, 1)), "&",
                                          ShownLetters(objective.text.size() > 1 ? objective.text.substr(1, 1) : ""));
            // The letters are joined first and turned round as a whole: A&B becomes B&A, with the
            // first letter on the right.
            return ShowLetters(Localization::ReadsFromTheRight() ? StringExtension::Reverse(both) : both);
        }
        case FindSpecificWord:
            return ShowWord(StringExtension::ArabicFix(text));
        case NOT_SUPPORTED_YET_RemoveBlockerTiles:
        case NOT_SUPPORTED_YET_DoNotLoseXLetters:
            return ShowLetters(StringExtension::ArabicFix(text));
    }
}
