/*
 * Fills the view of one letter from a table of looks and shows the part that fits its stage:
 * button, progress or done. SetData sets texts, images and visibility afresh, so it can be called
 * again whenever the stage changes. PutAt and DropIn share drop, the number of the running
 * animation, so that placing a letter can end its fall.
 */
#include "social/friends/MessageCenterItem.h"

#include "core/tween/MyTween.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(MessageCenterItem);

namespace {

struct Look {
    const char* text;
    const char* action;
    const char* inProgress;
    const char* done;
    const char* card;
    const char* button;
    const char* icon;
    Color waiting;
    float outline = 0;  // of the word on the button
};

// LetterKind is the index, so the rows must stand in its order: LifeDemand is 2 and takes the
// third row. A new kind needs a row at the matching place.
const Look& LookOf(LetterKind kind) {
    static constexpr Color violet{0.647f, 0.557f, 0.902f}, green{0.522f, 0.745f, 0.412f};
    static constexpr Look looks[] = {{"ticketRequest.text", "lifeBank.send", "lifeBank.sending", "lifeBank.sent",
                                      "letterAsks", "buttonViolet", "ticket", violet},
                                     {"ticketGift.text", "lifeBank.accept", "lifeBank.accepting", "lifeBank.accepted",
                                      "letterGives", "buttonGo", "ticket", green, 4},
                                     {"lifeRequest.text", "lifeBank.send", "lifeBank.sending", "lifeBank.sent",
                                      "letterAsks", "buttonViolet", "powerUpIcon_lives", violet},
                                     {"lifeGiven.text", "lifeBank.accept", "lifeBank.accepting", "lifeBank.accepted",
                                      "letterGives", "buttonGo", "powerUpIcon_lives", green, 4}};
    return looks[static_cast<int>(kind)];
}

// The part must have a child named "label" that carries a Label, as neither is checked.
void WriteBelow(const Object& part, const char* key) {
    part.FindChild("label")->Get<Label>()->SetText(Localization::Get(key, true));
}

}  // namespace

void MessageCenterItem::Describe(Class<MessageCenterItem>& c) {
    c.Field("card", &MessageCenterItem::card);
    c.Field("portrait", &MessageCenterItem::portrait);
    c.Field("nameText", &MessageCenterItem::nameText);
    c.Field("text", &MessageCenterItem::text);
    c.Field("button", &MessageCenterItem::button);
    c.Field("progress", &MessageCenterItem::progress);
    c.Field("done", &MessageCenterItem::done);
    c.Handler("OnButtonMsg", &MessageCenterItem::OnButtonMsg);
}

void MessageCenterItem::SetNumber(int number) {
    Host().SetName(Text("letter", number));
    button->SetName(Text("answer", number));
}

void MessageCenterItem::PutAt(Vec2 place) {
    // Stopped first, or a fall still running would pull the letter away from its new place.
    MyTween::StopAnimation(*this, drop);
    Host().SetPosition(place);
}

void MessageCenterItem::DropIn() {
    // The present place is the goal, so PutAt has to come before. The letter is moved by 140 and
    // returns within 0.3 seconds; a second call in mid fall would take a point on the way as the
    // goal.
    const Vec2 place = Host().Position();
    Host().SetPosition(place + Vec2{0, 140});
    drop =
        MyTween::MoveTo(*this, place, 0.3f, {.ease = Ease::easeOutBack, .coordinateSystem = CoordinateSystem::Local});
}

void MessageCenterItem::SetData(const Letter& letter, LetterStage stage) {
    const Look& look = LookOf(letter.kind);
    nameText->SetPlainText(StringExtension::ArabicFix(letter.request.senderName));
    text->SetText(Localization::Get(look.text, true));
    portrait->Show(letter.request.senderID);

    card->image = stage == LetterStage::Done ? "letterAnswered" : look.card;
    // The three parts are switched by comparing with one stage, so exactly one is visible. The
    // hidden ones get their texts as well.
    button->SetActive(stage == LetterStage::AtRest);
    button->Get<Sprite>()->image = look.button;
    button->FindChild("icon")->Get<Sprite>()->image = look.icon;
    WriteBelow(*button, look.action);
    button->FindChild("label")->Get<Label>()->outline = look.outline;
    progress->SetActive(stage == LetterStage::InProgress);
    progress->Get<Sprite>()->color = look.waiting;
    WriteBelow(*progress, look.inProgress);
    done->SetActive(stage == LetterStage::Done);
    WriteBelow(*done, look.done);
}
