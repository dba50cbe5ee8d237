// Plays the game by a list of commands, one a line; "#" begins a comment.
//
//     wait 1.5             tap NAME      tap X Y       drag X Y X Y    back
//     wait-for NAME        picture FILE  expect NAME   expect-text "Level 1"    quit
//     pinch X Y FROM TO    two fingers around that place: their distance at first and in the end
//
// A name is that of an object that can be seen. Places are pixels from the upper left corner, as in the pictures.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/object/Object.h"

class Script : public Component {
  public:
    enum class State { Running, Done, Failed };

    // Begins at once. False where the file can't be read.
    bool Play(const std::string& file, std::string pictureFolder);
    State Progress() const { return state; }

    // Texts on the screen are in display order: this turns an expected one into that.
    static inline std::function<std::string(const std::string&)> shape = [](const std::string& text) { return text; };

  private:
    struct Command {
        int line;
        std::string name;
        std::vector<std::string> words;
    };

    Routine Run();
    Routine Do(Command command);
    Routine Tap(Vec2 place);
    Routine Drag(Vec2 from, Vec2 to);
    Routine Pinch(Vec2 middle, float from, float to);
    Routine WaitFor(std::string name);
    void Fail(const std::string& reason);
    bool Need(const Command& command, std::size_t words);

    std::string file;
    std::string pictures;
    std::vector<Command> commands;
    State state = State::Running;
    int currentLine = 0;
};
