#include "play/dialogs/CollectablesPanel.h"

#include "ports/CrewEventPort.h"
#include "ports/LetterEventsPort.h"
#include "ports/Port.h"

static const Registered<CollectablesPanel> registered("CollectablesPanel");

void CollectablesPanel::Describe(Class<CollectablesPanel>& c) {
    c.Field("crewLetters", &CollectablesPanel::crewLetters);
    c.Field("crewTile", &CollectablesPanel::crewTile);
    c.Field("crewAmount", &CollectablesPanel::crewAmount);
    c.Field("letterRush", &CollectablesPanel::letterRush);
    c.Field("letterRushAmount", &CollectablesPanel::letterRushAmount);
}

bool CollectablesPanel::Show(const PlayedLevel& play) {
    const CrewEventPort& crew = Port<CrewEventPort>::Get();
    const LetterRushPort& rush = Port<LetterRushPort>::Get();
    const bool hasCrew = crew.IsActive() && crew.CountsThisLevel();
    const bool hasRush = rush.CountsThisLevel();
    const CrewEventPort::TileColors colors = crew.GetCurrentTileColors();
    crewTile->color = colors.top;
    crewTile->lowerColor = colors.bottom;
    crewAmount->SetText(Text("x", play.result.statistics.crewEventLettersEarned));
    letterRushAmount->SetText(Text("x", rush.LettersInProgress()));

    const float distance = hasCrew && hasRush ? 180.0f : 0.0f;
    crewLetters->SetActive(hasCrew);
    crewLetters->SetPosition({distance, crewLetters->Position().y});
    letterRush->SetActive(hasRush);
    letterRush->SetPosition({-distance, letterRush->Position().y});
    Host().SetActive(hasCrew || hasRush);
    return hasCrew || hasRush;
}
