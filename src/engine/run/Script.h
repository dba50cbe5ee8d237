// Plays the game by a list of commands, one a line; "#" begins a comment.
//
//     wait 1.5             tap NAME      tap X Y       drag X Y X Y    back
//     wait-for NAME        picture FILE  expect NAME   expect-text "Level 1"    quit
//     beat 12              goes on 12 seconds after the last wait or beat, however long the touches since then took
//     pinch X Y FROM TO    two fingers around that place: their distance at first and in the end
//     key F1                as on a keyboard
//     away 3600             the game lies in the background for that long, and comes back
//     answer NAME NEXT      taps, and prints how long it takes until the next one can be touched
//     measure NAME          from here on, prints what the screen costs a phone; ends at the next one
//
// A name is that of an object that can be seen. Places are pixels from the upper left corner, as in the pictures.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/Object.h"
#include "engine/run/PhoneCost.h"

class Script : public Component {
  public:
    enum class State { Running, Done, Failed };

    // Begins at once. False where the file can't be read.
    bool Play(const std::string& file, std::string pictureFolder);
    State Progress() const { return state; }
    void OnApplicationQuit() override;

    // Texts on the screen are in display order: this turns an expected one into that.
    static inline std::function<std::string(const std::string&)> shape = [](const std::string& text) { return text; };

  private:
    using Words = std::vector<std::string>;
    struct Command {
        int line;
        std::string name;
        Words words;
    };
    struct Verb {
        std::string_view name;
        std::size_t wordCount;  // at least
        Routine (Script::*run)(Words);
    };
    static const Verb verbs[];

    Routine Run();
    const Verb* Understand(const Command& command);
    void Fail(const std::string& reason);

    Routine Quit(Words);
    Routine PressBack(Words);
    Routine PressKey(Words words);
    Routine GoAway(Words words);
    Routine Type(Words words);
    Routine Wait(Words words);
    Routine Beat(Words words);
    Routine WaitFor(Words words);
    Routine Reach(Words words);
    Routine Tap(Words words);
    Routine TimeAnswer(Words words);
    Routine Drag(Words words);
    Routine Pinch(Words words);
    Routine TakePicture(Words words);
    Routine Expect(Words words);
    Routine ExpectText(Words words);
    float SecondsIn(Words words);
    Routine WaitForText(Words words);
    Routine Measure(Words words);
    Routine MeasurePictures();
    void PrintMeasured();

    std::string file;
    std::string pictures;
    std::vector<Command> commands;
    State state = State::Running;
    int currentLine = 0;
    double lastBeat = 0;
    std::unique_ptr<PhoneCost> cost;
    RoutineId measuring;
    bool isHeadingPrinted = false;
};
