#include "Shapes.h"

#include <algorithm>
#include <sstream>

namespace {

//   o  a tile    x  a place for an obstacle, else a tile    .  nothing: tiles fall through
// Six boards stand side by side. The first one is for the first level.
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
.oo..oo.  ..oooooo  oooooooo  ...oo...  ooo..ooo  oooo..oo
.oo..oo.  .ooooooo  ooo..ooo  ..oooo..  .oooooo.  oooooooo
oooooooo  .oooxooo  oxo..oxo  .oooooo.  oooooooo  ..oxxooo
oxooooxo  oooxooo.  oxo..oxo  oooooooo  oxxooxxo  oooxxo..
oooxxooo  ooooooo.  ooo..ooo  oooxxooo  oooooooo  oooooooo
oooooooo  oooooo..  oooooooo  oooxxooo  .oooooo.  oo..oooo
.oooooo.  oooo....  .oooooo.  .oooooo.  oo....oo  oo..oooo

ooo..ooo  oooooooo  ....oo..  ..oooo..  ooooo...  oo.oo.oo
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
.ooxxoo.  oxooooxo  oooooooo  ooo..ooo  .oxxxxo.  oo.ooooo
oooooooo  oooooooo  oooooooo  oooooooo  .oxxxxo.  oooooooo
.ooxxoo.  oo.oo.oo  o.oooo.o  oxxooxxo  oooooooo  .oooooxo
oooooooo  oo.oo.oo  oo....oo  oxxooxxo  .oooooo.  ..oooxxo
.oooooo.  oo.oo.oo  .oooooo.  oooooooo  ...oo...  .oooooo.

oooooooo  oooooooo  .oooooo.  oooooooo  xooooxoo  .oooooo.
oxooooxo  oooooooo  oooooooo  oooooooo  oooxoooo  oooooooo
oooooooo  oooooooo  oxooooxo  oooooooo  oxooooox  oooooooo
oooxxooo  oooooooo  ooxooxoo  ooo..ooo  ooooxooo  ooooooox
oooxxooo  oooooooo  oooxxooo  oooxxooo  ooxooooo  oooooxxx
oooooooo  xooooooo  oooooooo  ooxxxxoo  ooooooxo  oooxxxxo
oxooooxo  xxxooooo  oooooooo  oxxooxxo  xoooxooo  oxxxxooo
oooooooo  xxxxxxoo  .oooooo.  oooooooo  oooxooox  .xxoooo.

........  ........  ........  ........  ........  ........
........  ........  ........  ...oo...  ........  ........
...oo...  ........  oo....oo  ..ooo...  o..oo..o  ....ooo.
..oooo..  .oo..oo.  ooo..ooo  .oooo...  oo.oo.oo  ..oooooo
.oooooo.  oooooooo  oooooooo  oooooooo  oooooooo  oooooooo
oooooooo  oooooooo  oooooooo  oooooooo  oooooooo  oooooooo
oooooooo  oooooooo  ooxooxoo  oxooooxo  oooooooo  oooooooo
oxxooxxo  oooxxooo  ooxooxoo  .oooooo.  xooxxoox  .oooxxo.

........  ........  .......o  ........  ........  ........
........  oo......  ......oo  ........  ........  ........
........  oo......  .....ooo  ..oo....  ........  o......o
oooooooo  .oo.ooo.  ...ooooo  ooooo.o.  ..oooo..  oo.oo.oo
oooooooo  oooooooo  ..oooooo  oooooooo  .oooooo.  oooooooo
oooooooo  oooooooo  oooooooo  oooooooo  oooooooo  oooooooo
oxxooxxo  oooxxooo  ooooxooo  oooooooo  oooxxooo  .oooooo.
oooooooo  .oooooo.  oooxxxoo  oxoxoxoo  oooxxooo  .oxooxo.
)";

}  // namespace

bool Shape::IsLow() const { return std::ranges::count(rows[0], 'o') <= 1; }

int Shape::CountObstacles() const {
    int count = 0;
    for (const std::string& row : rows) count += static_cast<int>(std::ranges::count(row, 'x'));
    return count;
}

const std::vector<Shape>& AllShapes() {
    static const std::vector<Shape> shapes = [] {
        std::vector<Shape> read;
        std::istringstream text{std::string(pictures)};
        size_t row = 0;
        size_t first = 0;
        for (std::string line; std::getline(text, line);) {
            if (line.empty()) {
                row = 0;
                first = read.size();
                continue;
            }
            std::istringstream pieces(line);
            size_t index = first;
            for (std::string piece; pieces >> piece; ++index) {
                if (row == 0) read.emplace_back();
                read[index].rows[row] = piece;
            }
            ++row;
        }
        return read;
    }();
    return shapes;
}
