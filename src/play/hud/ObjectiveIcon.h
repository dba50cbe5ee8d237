// An objective as a picture: a tile, a caged creature, or a letter tile with what its words need.
#pragma once

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"

class Notification;
struct LevelObjective;

class ObjectiveIcon : public Component {
  public:
    Handle<Sprite> picture;
    Handle<Sprite> letterTile;
    Handle<Label> letters;
    float side = 96;  // the picture fits into a square of it

    void Show(const LevelObjective& objective);
    void ShowScore();

    void OnCreate() override;
    static void Describe(Class<ObjectiveIcon>& c);

  private:
    void ShowPicture(const std::string& name);
    void ShowLetters(const std::string& text);
    void ShowWord(const std::string& text);
    void ShowTile(const std::string& text, const char* image, SpriteMode mode, float wider);
    void OnJoinedLetters(const Notification& note);
    void ShowCage();

    Handle<Object> cage;
    std::string word;  // that is to be found
};
