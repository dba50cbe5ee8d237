// The end of a league: the player's place, and the shield of the league that it leads to takes the place of the old
// one.
#pragma once

#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "ports/LetterRushLeague.h"
#include "ui/screens/UIScreenBase.h"

class Character;

class UILetterRushResultDialog : public UIScreenBase {
  public:
    void ShowData() override;
    void ComeBack() override;
    static void Describe(Class<UILetterRushResultDialog>& c);

  private:
    Routine ChangeLeague(LetterRushLeague from, LetterRushLeague to, bool isFeast);
    void Celebrate();

    Handle<Label> titleText;
    Handle<Label> descriptionText;
    Handle<Label> leagueName;
    Handle<Sprite> leagueIcon;
    Handle<Object> feast;  // for a better league
    std::vector<Handle<Character>> friends;
};

// Which places lead where.
class UILetterRushLeaguesInfo : public UIScreenBase {
  public:
    void ShowData() override;
    static void Describe(Class<UILetterRushLeaguesInfo>& c);

  private:
    Handle<Label> label;
};
