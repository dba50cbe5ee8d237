/*
 * Turns drawings of boards into shapes that levels can be built from. AllShapes reads the text
 * once, at its first call, and cuts each block of lines into the boards that stand side by side. A
 * Shape keeps its rows as drawn, with the obstacle places still open; Build fills these with a
 * given sign and has BoardDrawing make the place holders. The position of a picture is its index
 * in the list, from left to right and then block by block, so new pictures belong at the end
 * unless the later ones may move.
 */
#include "Shapes.h"

#include <algorithm>
#include <sstream>

#include "levels/BoardDrawing.h"

namespace {

//   o  a tile    x  a place for an obstacle, else a tile    .  nothing: tiles fall through
// Six boards stand side by side. The first levels take them in this order; low ones are for creatures.
constexpr std::string_view pictures = R"(
oooooooo  .oooooo.  .oo..oo.  ...oo...  o..oo..o  ..oooo..
oooooooo  oooooooo  oooooooo  ..oooo..  oo.oo.oo  .oooooo.
oooooooo  oooooooo  oooooooo  .oooooo.  oooooooo  oooooooo
oooooooo  oooxxooo  oooxxooo  oooooooo  oooooooo  oxxooxxo
oooooooo  oooxxooo  oooxxooo  .oooooo.  oxooooxo  oooooooo
oooooooo  oooooooo  .oooooo.  .oxooxo.  oxxooxxo  ..oooo..
oooooooo  oooooooo  ..oooo..  .oxooxo.  oooooooo  ..oxxo..
oooooooo  .oooooo.  ...oo...  .oooooo.  .oooooo.  .oooooo.

oo....oo  ..oooo..  oooooooo  .oo..oo.  ..ooo..o  ...oo...
ooo..ooo  .oooooo.  oooooooo  oooooooo  .ooooo.o  ..oooo..
oooooooo  oooooooo  .oooooo.  oooooooo  oooooooo  .oooooo.
oxooooxo  ooxooxoo  ..oxxo..  .ooxxoo.  ooooooxo  .oooooo.
.oooooo.  ooxooxoo  ..oxxo..  .ooxxoo.  ooooooxo  ...oo...
oooooooo  oooooooo  .oooooo.  oooooooo  oooooooo  oooooooo
oxooooxo  .oooooo.  oooooooo  oooooooo  .ooooo.o  oxxooxxo
oo.oo.oo  ..oooo..  oooooooo  .oo..oo.  ..ooo..o  .oooooo.

..oooo..  o......o  .oooooo.  oooooo..  ..oooo..  ooo..ooo
.oooooo.  oo....oo  ..oooo..  .oooooo.  ..oooo..  ooo..ooo
..oooo..  oooooooo  ..oooo..  ..oooooo  oooooooo  oooooooo
.oooooo.  ooxooxoo  .oooooo.  .ooxxoo.  oooxxooo  .oxxxxo.
oooooooo  oooooooo  oooxxooo  oooooo..  oooxxooo  .oxxxxo.
oooxxooo  oooxxooo  oooxxooo  .ooxxoo.  oooooooo  oooooooo
..oxxo..  .oooooo.  .oooooo.  ..oooooo  ..oooo..  ooo..ooo
..oooo..  ..oooo..  ..oooo..  .oooooo.  ..oooo..  ooo..ooo

.oo..oo.  ....oooo  .oooooo.  ...oo...  oo....oo  oooo..oo
.oo..oo.  ..oooooo  oooooooo  ...oo...  oo....oo  oooo..oo
.oo..oo.  .ooooooo  ooo..ooo  ..oooo..  oooooooo  oooooooo
oooooooo  .oooxooo  oxo..oxo  .oooooo.  .oooooo.  ..oxxooo
oxooooxo  oooxooo.  oxo..oxo  oooooooo  oxxooxxo  oooxxo..
oooxxooo  ooooooo.  ooo..ooo  oooxxooo  oooooooo  oooooooo
oooooooo  oooooo..  oooooooo  oooxxooo  oo....oo  oo..oooo
.oooooo.  oooo....  .oooooo.  .oooooo.  oo....oo  oo..oooo

ooo..ooo  oooooooo  ...ooo..  ..oooo..  ooooo...  oo.oo.oo
oooooooo  oooooooo  ...oo...  .oooooo.  oooooo..  oo.oo.oo
oo.oo.oo  oooooooo  .oooooo.  oooooooo  ooooooo.  oooooooo
oo.oo.oo  .oooooo.  oooooooo  oooooooo  oooxoooo  .oooooo.
...oo...  ..oxxo..  oooooooo  oooxxooo  ooooxooo  .oxooxo.
..oooo..  ..oxxo..  oooxxooo  oox..xoo  .ooooooo  .oxooxo.
.oooooo.  ..oooo..  oooxxooo  ooo..ooo  ..oooooo  oooooooo
oooooooo  .oooooo.  .oo..oo.  ooo..ooo  ...ooooo  oooooooo

oooooooo  ..oooo..  .oooooo.  oooooooo  ...oo...  ..ooo...
.oooooo.  .oooooo.  oooooooo  oooooooo  .oooooo.  .oooooo.
oooooooo  oooooooo  oo.oo.oo  ooo..ooo  oooooooo  ooooooo.
.ooxxoo.  oxooooxo  oo.oo.oo  ooo..ooo  .oxxxxo.  oooooooo
oooooooo  oooooooo  oooooooo  oooooooo  .oxxxxo.  oooooooo
.ooxxoo.  oo.oo.oo  oooooooo  oxxooxxo  oooooooo  .oooooxo
oooooooo  oo.oo.oo  oo....oo  oxxooxxo  .oooooo.  ..oooxxo
.oooooo.  oo.oo.oo  .oooooo.  oooooooo  ...oo...  .oooooo.

ooo..ooo  ooooo...  oooooooo  oooooooo  xooooxoo  .ooooooo
oxooooxo  oooooo..  oooooooo  oooooooo  oooxoooo  oooooooo
oooooooo  ooooooo.  oxooooxo  oooooooo  oxooooox  oooooooo
oooxxooo  oooooooo  ooxooxoo  ooo..ooo  .oooxoo.  ooooooox
oooxxooo  oooooooo  oooxxooo  oooxxooo  .oxoooo.  oooooxxx
oooooooo  xooooooo  oooooooo  ooxxxxoo  ooooooxo  oooxxxxo
oxooooxo  xxxooooo  oooooooo  oxxooxxo  xoooxooo  oxxxxooo
oooooooo  xxxxxxoo  .oooooo.  oooooooo  oooxooox  xxooooo.

.oo..oo.  .oooo...  ..oooo..  oo....oo  oo.oo.oo  oooooooo
.oooooo.  oooooo..  .oooooo.  ooo..ooo  oooooooo  oo.oo.oo
oooooooo  oo..oo..  oooooooo  oooooooo  oooooooo  oo.oo.oo
.ooxxoo.  oo..oooo  oooooooo  .oooooo.  ooxxxxoo  oooooooo
.ooxxoo.  oooooooo  .oxxxxo.  ..oooo..  .oooooo.  oxooooxo
oooooooo  .ooooooo  .oooooo.  .ooxxoo.  ..oooo..  oo.oo.oo
.oooooo.  ....oxxo  ..oooo..  .oxooxo.  ..oooo..  oo.oo.oo
.oo..oo.  ....oxxo  ...oo...  .oo..oo.  .oooooo.  oxooooxo

..ooooo.  ...oo...  oo.oo.oo  ..oooo..  .oooooo.  ..oooo..
.ooooo..  ..ooo...  oooooooo  .oooooo.  oooooooo  .oooooo.
ooooooo.  ..oooo..  oooooooo  oooooooo  o.oooo.o  oooooooo
..oooooo  .ooooooo  .ooxxoo.  oooooooo  o.oooo.o  ooxxxxoo
..ooooo.  oooooooo  .ooxxoo.  ...oo...  oooooooo  .oooooo.
.ooooo..  oooxxooo  oooooooo  oo.oo...  ..oxxo..  ..oooo..
.oooo...  .ooxxoo.  oooooooo  oo.oo...  ...oo...  ...oo...
.oo.....  ..oooo..  oo.oo.oo  ooooo...  .oooooo.  ..oooo..

..oooo..  oooo....  .oo..oo.  ...oo...  oooooooo  ..oooo..
..oooo..  ooooo...  oooooooo  ...oo...  oooooooo  .oooooo.
..oooo..  oooooo..  oxooooxo  .oooooo.  oxxooxxo  .oooooo.
oooooo..  .oooxoo.  .oo..oo.  oooooooo  oooooooo  oooooooo
oooooo..  .ooxooo.  .oo..oo.  oooooooo  oooooooo  ooxxxxoo
oooooooo  ..oooooo  oxooooxo  oxo..oxo  oooooooo  oooooooo
oooxxooo  ...ooooo  oooooooo  oxo..oxo  oo.oo.oo  .oooooo.
oooxxooo  ....oooo  .oo..oo.  ooo..ooo  oo.oo.oo  ..oooo..

........  ........  ........  ........  ........  ........
........  ........  ........  ........  ........  ........
........  ...oo...  ...ooo..  ..o..o..  oo....oo  ....oo..
..oooo..  ..oooo..  ..oooooo  ..oooo..  oo....oo  ..ooooo.
.oooooo.  .oooooo.  oooooooo  .oooooo.  oooooooo  ..ooooo.
oooooooo  oooooooo  oooooooo  oooooooo  oooooooo  oooooooo
oooxxooo  oooooooo  oooooooo  oooooooo  oooooooo  oxooooxo
oooxxooo  oxxooxxo  oxxooxxo  oooxxooo  .oxxxxo.  .oooooo.

........  ........  ........  ........  ........  ........
........  ........  ........  ........  ...oo...  ........
.oo.....  ........  ........  oo....oo  ..ooo...  o..oo..o
oooo.oo.  oooooooo  .oo..oo.  ooo..ooo  .oooo...  oo.oo.oo
oooooooo  ooo..ooo  oooooooo  oooooooo  oooooooo  oooooooo
oooooooo  oooooooo  oooooooo  oooooooo  oooooooo  oooooooo
oooooooo  oxxooxxo  oooooooo  ooxooxoo  oxooooxo  oooooooo
.oxooxo.  oooooooo  oooxxooo  ooxooxoo  .oooooo.  xooxxoox

........  ........  ........  .......o  ........  ........
........  ........  oo......  ......oo  ........  ........
....ooo.  ........  oo......  .....ooo  ..oo....  o......o
..oooooo  oooooooo  ooo.ooo.  ...ooooo  ooooo.o.  oo.oo.oo
oooooooo  oooooooo  oooooooo  ..oooooo  oooooooo  oooooooo
oooooooo  oooooooo  oooooooo  oooooooo  oooooooo  oooooooo
oooooooo  oxxooxxo  oooxxooo  ooooxooo  oooooooo  .oooooo.
.oooxxo.  oooooooo  .oooooo.  oooxxxoo  oxoxoxoo  .oxooxo.
)";

}  // namespace

// Looks at the top row only. One tile is still allowed there, because a low board may reach the
// top at a single point, as the one with ".......o" does. Two are too many: "o......o" begins a
// board of full height.
bool Shape::IsLow() const { return std::ranges::count(rows[0], 'o') <= 1; }

// Counts the places drawn for obstacles, whatever sign Build later puts there. The second picture
// has two rows with "xx" and gives 4, the first has none and gives 0.
int Shape::CountObstacles() const {
    int count = 0;
    for (const std::string& row : rows) count += static_cast<int>(std::ranges::count(row, 'x'));
    return count;
}

// The shape itself stays unchanged, so one drawing can be built many times with different
// obstacles. The sign must be one that BoardDrawing can read. With 'o' the places become ordinary
// tiles.
std::vector<PlaceHolderInfo> Shape::Build(char obstacle) const {
    // This line goes above the drawn rows, so what is read has one line more than the picture. It
    // contains neither a dot nor an x, so the replacements below pass it by.
    std::vector<std::string> lines = {"vvvvvvvv"};
    lines.insert(lines.end(), rows.begin(), rows.end());
    for (std::string& line : lines) {
        // The pictures write a gap as a dot, which is easier on the eye, while the reader gets a
        // bar. With '#' as the obstacle, "..oxxo.." becomes "||o##o||".
        std::ranges::replace(line, '.', '|');
        // Comes after the dots, so the obstacle's sign reaches the reader just as it was given.
        std::ranges::replace(line, 'x', obstacle);
    }
    // The result is taken without a check: each picture must be readable with every obstacle that
    // is used.
    return *BoardDrawing::Read(lines);
}

// The list lives as long as the program and never changes after it is read, so references to its
// shapes can be kept.
const std::vector<Shape>& AllShapes() {
    static const std::vector<Shape> shapes = [] {
        std::vector<Shape> read;
        // The stream needs a string of its own, as the pictures are only a view. With parentheses
        // instead of the outer braces, this line would declare a function.
        std::istringstream text{std::string(pictures)};
        // The line within the current block, and so the row of the board.
        size_t row = 0;
        // The index of the leftmost board of the current block.
        size_t first = 0;
        for (std::string line; std::getline(text, line);) {
            // A blank line ends a block. The text itself begins with one, which does no harm, as
            // nothing has been read yet. Without a blank line between two blocks, the rows of the
            // second would be counted on from the first.
            if (line.empty()) {
                row = 0;
                // After the first block of six this is 6, so the third piece of each line in the
                // second block belongs to shape 8.
                first = read.size();
                continue;
            }
            // Pieces are parted by any number of spaces. That is why a gap in a board must be
            // drawn as a dot and not as a space.
            std::istringstream pieces(line);
            size_t index = first;
            for (std::string piece; pieces >> piece; ++index) {
                // Only the first line of a block adds shapes. Each later line must have as many
                // pieces, or rows would be missing or find no shape to go to.
                if (row == 0) read.emplace_back();
                read[index].rows[row] = piece;
            }
            ++row;
        }
        return read;
    }();
    return shapes;
}
