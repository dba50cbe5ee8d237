/*
 * Fills one card of the collection: creature, scenery, stars, texts, border and lock state.
 * SetCardForCharacter does this and has to run first, since the number, tribe and letter it stores
 * feed the star, text, border and sharing code. Refill repeats it for the same card from the
 * player's progress. Which of two info panels shows is a choice shared by the cards and spread by
 * a notification. The last methods light the card and let a freed creature fall into it.
 */
#include "map/collection/CharacterCard.h"

#include "core/messages/NotificationCenter.h"
#include "core/net/Servers.h"
#include "core/tween/MyTween.h"
#include "creatures/Character.h"
#include "creatures/CharacterParts.h"
#include "creatures/CreatureLook.h"
#include "engine/draw/Panel.h"
#include "engine/draw/Sprite.h"
#include "engine/net/Http.h"
#include "engine/text/Label.h"
#include "levels/MapArithmetic.h"
#include "map/CardBackdrop.h"
#include "map/LevelScenery.h"
#include "player/inventory/GameplaySettings.h"
#include "player/stats/StatsManager.h"
#include "ports/Port.h"
#include "ports/SocialPort.h"
#include "ui/effects/FXUtils.h"
#include "ui/sound/SoundManager.h"
#include "ui/text/Localization.h"
#include "ui/text/ShownNumber.h"
#include "ui/text/StringExtension.h"

REGISTER(CharacterCard);

namespace {

constexpr int starsInRow = 15;
constexpr int cardOfLongIsland = 78;
constexpr float aboveTheScreen = 1400;

// The player's choice holds for all cards.
bool _isShowingStarsInfo = true;

Color BorderColorOf(TileColor element) {
    switch (element) {
        case TileColor::Red:
            return Color::FromHex(0xee0000);
        case TileColor::Blue:
            return Color::FromHex(0x0600ee);
        case TileColor::Cyan:
            return Color::FromHex(0x00ebee);
        case TileColor::Green:
            return Color::FromHex(0x03e62f);
        case TileColor::Yellow:
            return Color::FromHex(0xeee600);
        case TileColor::Pink:
            return Color::FromHex(0xeb02ee);
        case TileColor::Unset:
        case TileColor::Letter:
            return {};
    }
    return {};
}

// Where an island has more stars than the row, one stands for three; on the longest island even for more.
int StarsToLight(int count, int card) {
    // In whole numbers: 60 becomes 60 / 25 * 15 = 30, and less than 25 becomes 0.
    if (card == cardOfLongIsland) count = count / 25 * starsInRow;
    // Rounded down: where three count as one, 10 stars light 3 and the fourth lights at 12.
    return card > MapArithmetic::ISLANDS_WITH_5_LEVELS ? count / 3 : count;
}

}  // namespace

void CharacterCard::Describe(Class<CharacterCard>& c) {
    c.Field("nameLabel", &CharacterCard::nameLabel);
    c.Field("islandNameLabel", &CharacterCard::islandNameLabel);
    c.Field("description", &CharacterCard::description);
    c.Field("cardNumber", &CharacterCard::cardNumber);
    c.Field("prizeReminder", &CharacterCard::prizeReminder);
    c.Field("starsCollected", &CharacterCard::starsCollected);
    c.Field("lockedDescription", &CharacterCard::lockedDescription);
    c.Field("stars", &CharacterCard::stars);
    c.Field("collectionCharacter", &CharacterCard::collectionCharacter);
    c.Field("maskSetter", &CharacterCard::maskSetter);
    c.Field("border", &CharacterCard::border);
    c.Field("keyholeLight", &CharacterCard::keyholeLight);
    c.Field("dark", &CharacterCard::dark);
    c.Field("backdrop", &CharacterCard::backdrop);
    c.Field("locked", &CharacterCard::locked);
    c.Field("unlocked", &CharacterCard::unlocked);
    c.Field("cage", &CharacterCard::cage);
    c.Field("shareButton", &CharacterCard::shareButton);
    c.Field("starsInfo", &CharacterCard::starsInfo);
    c.Field("pellimosInfoLocked", &CharacterCard::pellimosInfoLocked);
    c.Field("pellimosInfoUnlocked", &CharacterCard::pellimosInfoUnlocked);
    c.Field("starsInfoIconOnTop", &CharacterCard::starsInfoIconOnTop);
    c.Field("pellimosInfoIconOnTop", &CharacterCard::pellimosInfoIconOnTop);
    c.Field("tabs", &CharacterCard::tabs);
    c.Handler("OnToggleInfoButtonMsg", &CharacterCard::OnToggleInfoButtonMsg);
    c.Handler("OnShareClickedButtonMsg", &CharacterCard::OnShareClickedButtonMsg);
}

void CharacterCard::OnCreate() {
    // Each card listens, because the choice is shared and those beside the clicked one must change
    // too.
    NotificationCenter::AddListener({this, &CharacterCard::UpdatePanels}, NotificationType::ToggledCardInfo);
}

// Its creature may have been on its way down when the card was put away.
void CharacterCard::OnEnable() {
    collectionCharacter->SetYPos(0);
    Refill();
}

// Read from what is shown, so a forced unlock counts, and the objects must be switched before
// anybody asks.
bool CharacterCard::IsUnlocked() const { return unlocked->IsActiveSelf(); }

void CharacterCard::Refill() {
    // Without a number there is nothing to repeat. A forced unlock isn't carried over: the
    // player's progress decides again.
    if (_cardNumber > 0) SetCardForCharacter(_cardNumber - 1);
}

void CharacterCard::SetCardForCharacter(int card, std::optional<bool> forcedUnlocked) {
    // The card counts from 0, the number and the tribe from 1. If a tribe had 6 masks, card 7
    // would be number 8, tribe 2, letter b.
    _tribeNumber = card / MapArithmetic::masksInTribe + 1;
    _letter = static_cast<char>('a' + card % MapArithmetic::masksInTribe);
    _cardNumber = card + 1;

    const StatsManager* player = StatsManager::Find();
    // A forced value wins, even false. Otherwise 5 unlocked characters open cards 0 to 4, and
    // without statistics the card stays locked.
    const bool isUnlocked = forcedUnlocked.value_or(player && card < player->NumOfUnlockedCharacters());
    maskSetter->SetCard(card);
    collectionCharacter->SetUnlocked(isUnlocked);
    if (scenery) backdrop->Show(*scenery, card, !isUnlocked);

    unlocked->SetActive(isUnlocked);
    locked->SetActive(!isUnlocked);
    cage->SetActive(!isUnlocked);
    shareButton->SetActive(isUnlocked && Port<SocialPort>::Get().CanShareLinks());
    FillStars(card);
    FillTexts(card, isUnlocked);
    PaintBorder(isUnlocked);
    // Last, as it needs gotAllStars from FillStars and the active state set above.
    UpdatePanels();
}

void CharacterCard::FillStars(int island) {
    const StatsManager* player = StatsManager::Find();
    const int collected = player ? player->NumOfStarsForIsland(island) : 0;
    const int all = MapArithmetic::GetNumberOfLevelsOnIsland(island) * 3;
    starsCollected->SetText(Text(collected, "/", all));
    gotAllStars = collected == all;

    // Both counts shrink by the same rule, so an island with all its stars lights everything that
    // is shown.
    const int lit = StarsToLight(collected, _cardNumber);
    const int shown = StarsToLight(all, _cardNumber);
    for (int i = 0; i < std::ssize(stars); ++i) {
        Sprite& star = *stars[static_cast<std::size_t>(i)];
        star.Host().SetActive(i < shown);
        star.image = i < lit ? "hud_starOn" : "hud_starOff";
    }
}

std::string CharacterCard::KeyOf(const char* what) const {
    // For the name, tribe 2 and letter b make characterInfoDialog.tribe2.characterName.b.
    return Text("characterInfoDialog.tribe", _tribeNumber, ".character", what, ".", _letter);
}

void CharacterCard::FillTexts(int island, bool isUnlocked) {
    using StringExtension::ArabicFix;
    const std::string lastLevel = Text(MapArithmetic::GetStartLevelIndexOfIsland(island + 1));
    const std::string allStars = Text(MapArithmetic::GetNumberOfLevelsOnIsland(island) * 3);

    cardNumber->SetText(TwoDigits(_cardNumber));
    islandNameLabel->SetText(
        Localization::Get(Text("map.island", MapArithmetic::GetDrawnIsland(_cardNumber - 1) + 1), true));
    prizeReminder->SetText(
        ArabicFix(Format(Localization::Get("characterInfoDialog.gotAllStarsPrizeReminder.text"), {allStars})));
    // Only the labels of the current state are filled; those of the other keep their old text
    // until the state changes and the card is filled again.
    if (isUnlocked) {
        nameLabel->SetText(StringExtension::ToUpper(Localization::Get(KeyOf("Name"), true)));
        description->SetText(Localization::Get(KeyOf("Description"), true));
        return;
    }
    const std::string letter = CreatureLook::Of(island % MapArithmetic::masksInTribe, _tribeNumber).letter;
    lockedDescription->SetText(
        ArabicFix(Format(Localization::Get("characterInfoDialog.characterLocked.text"), {lastLevel, letter})));
}

void CharacterCard::PaintBorder(bool isUnlocked) {
    // Leads from the letter back to the index of the mask: b gives 1.
    const auto mask = static_cast<std::size_t>(_letter - 'a');
    const Color element = BorderColorOf(GameplaySettings::characterElementAssociation[mask]);
    // Halves the colour but not its opacity: 0xee, which is 238, becomes 119.
    border->color = isUnlocked ? element : element * Color{0.5f, 0.5f, 0.5f, 1};
}

// ---- the two panels

// Who has all stars of the island needs no reminder of them.
void CharacterCard::UpdatePanels() {
    // Having all stars overrides the shared choice without changing it, so the other cards still
    // follow it.
    const bool showsStars = !gotAllStars && _isShowingStarsInfo;
    starsInfo->SetActive(showsStars);
    pellimosInfoUnlocked->SetActive(!showsStars && IsUnlocked());
    pellimosInfoLocked->SetActive(!showsStars && !IsUnlocked());
    tabs->SetActive(!gotAllStars);
    starsInfoIconOnTop->SetActive(showsStars);
    pellimosInfoIconOnTop->SetActive(!showsStars);
}

void CharacterCard::OnToggleInfoButtonMsg() {
    // The tabs are hidden then, and a toggle would change the other cards but nothing here.
    if (gotAllStars) return;
    _isShowingStarsInfo = !_isShowingStarsInfo;
    // Comes back to this card as well, so UpdatePanels needs no call of its own.
    NotificationCenter::Post(NotificationType::ToggledCardInfo);
}

// ---- sharing

void CharacterCard::OnShareClickedButtonMsg() {
    const std::string name = Localization::Get(KeyOf("Name"));
    const std::string about = Localization::Get(KeyOf("Description"));
    // The first tribe goes without a number: b.jpg there, 2_b.jpg in the second.
    const std::string file = _tribeNumber > 1 ? Text(_tribeNumber, "_", _letter, ".jpg") : Text(_letter, ".jpg");
    const std::string picture = Servers::Url(Servers::contentNetwork, "ForFacebook/PellimoImages/" + file);
    // Title, description and picture address are escaped one by one; an & or a space inside them
    // would otherwise break the query.
    Port<SocialPort>::Get().ShareLink(
        Servers::Url(Servers::gameServer, "SocialPlatform/ShareBox/share.php") +
        "?title=" + Http::Escape(Format(Localization::Get("facebook.shareFreedPellimo.text"), {name})) +
        "&description=" + Http::Escape(about) + "&picture=" + Http::Escape(picture));
}

// ---- a creature that was just freed

void CharacterCard::SetLight(float ofKeyhole, float darkness) {
    keyholeLight->alpha = ofKeyhole;
    // A darkness from 0 to 1 becomes an opacity from 0 to 0.72, so 0.5 gives 0.36.
    dark->color.a = 0.72f * darkness;
}

// Changes the creature alone; the cage, texts and border stay as they are until the card is filled
// again.
void CharacterCard::Wake() { collectionCharacter->SetUnlocked(true); }

void CharacterCard::DropUnlockedCharacterIntoCard() {
    // Set at once because the tween waits for 1.75 seconds, in which the creature would still
    // stand in the card. With the fall of 0.15 seconds it lands after 1.9.
    collectionCharacter->SetYPos(aboveTheScreen);
    MyTween::ValueTo(*this, aboveTheScreen, 0, 0.15f, [this](float y) { collectionCharacter->SetYPos(y); },
                     {.delay = 1.75f, .OnComplete = [this] { Land(); }});
}

void CharacterCard::Land() {
    SoundManager::Play(SoundEvent::NewCharacterUnlocked);
    // Sound and fireworks don't depend on the creature, so they come before the check for it.
    if (FXUtils* effects = FXUtils::Find()) effects->FireFireworks(5, 0.1f, 0.5f);
    Character* creature = collectionCharacter->Host().GetInChildren<Character>();
    if (!creature) return;
    creature->StopSteps();
    // Salto hands over to Happy and that to Idle1, each through the callback of the one before.
    creature->PlayAnimation(
        "Salto", [creature] { creature->PlayAnimation("Happy", [creature] { creature->PlayAnimation("Idle1"); }); });
}
