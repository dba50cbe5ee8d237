// Short texts over the board: points, totals, multipliers and encouragement.
#pragma once

#include "core/utils/ShuffleBag.h"
#include "engine/object/Object.h"
#include "ui/sound/SoundEvent.h"

// A forward declaration is enough here because the handlers take Notification by reference; code
// that reads a payload needs the full type.
class Notification;

// Praise for a longer word.
struct AwesomenessNotification {
    // Only a view: the characters of the key have to outlive each entry that refers to them.
    std::string_view textKey;
    // Defaults to Null, so an entry can be made from a text key alone.
    SoundEvent soundEvent = SoundEvent::Null;
};

class GameUINotificationManager : public Component {
  public:
    void OnCreate() override;

  private:
    void OnScore(const Notification& note);
    void OnLastMoveTotal(const Notification& note);
    void OnMultiplier(const Notification& note);
    void OnWordMatched(const Notification& note);
    void OnEncouragePlayer(const Notification& note);
    void OnEncourageFromLeft(const Notification& note);
    void Encourage(const Notification& note, std::string_view templateName);
    Vec2 FindRoom(Vec2 place) const;
    static Vec2 PlaceOfWords();
    void ShowNumber(const Notification& note, std::string_view templateName);

    ShuffleBag<AwesomenessNotification> praise;
};
