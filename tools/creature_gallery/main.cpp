// Takes pictures of all creatures and of every clip, to look at after a change:
//
//     creature_gallery --offscreen --fast --pictures FOLDER
//
// FOLDER/tribe1.png ... tribe4.png show everybody by letter, silhouettes.png all who wait on the islands, 60 pixels
// high, and CLIP.png a clip in five moments, with each of the five bodies in a row of its own.
#include <algorithm>
#include <filesystem>

#include "core/GameConstants.h"
#include "creatures/Character.h"
#include "creatures/CreatureFace.h"
#include "creatures/CreatureLook.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/UiFrame.h"
#include "engine/object/Template.h"
#include "engine/object/World.h"
#include "engine/platform/Window.h"
#include "engine/run/Application.h"

namespace {

// Turns a wanted height into a scale: 60 pixels are 60 / 230, about 0.26.
constexpr float heightOfCreature = 230;

// One routine works through the pictures in turn: a Show method clears the stage, places creatures
// and ends at the end of a frame, and then Save stores the picture. The creatures on stage are
// listed in `shown` in the order in which they were placed.
class Gallery : public Component {
  public:
    // Must be set by the time OnStart runs, which creates the folder and starts the pictures.
    std::string folder;

    void OnStart() override {
        Object& paper = Object::Create("paper", &Host());
        Sprite& sprite = paper.Add<Sprite>();
        sprite.color = Color::FromHex(0xf6d9b0);
        sprite.size = {4000, 4000};
        std::filesystem::create_directories(folder);
        Start(TakePictures());
    }

  private:
    Routine TakePictures() {
        for (int tribe = 1; tribe <= 4; ++tribe) {
            co_await ShowTribe(tribe);
            Save("tribe" + std::to_string(tribe));
        }
        co_await ShowSilhouettes();
        Save("silhouettes");
        const ClipSet& set = ClipSet::Find("Creature");
        for (const auto& [name, clip] : set.clips) {
            co_await ShowClip(name, clip.length);
            Save(name);
        }
        // Ends the application once the last picture is saved, so nobody has to close it.
        Application::Quit();
    }

    Routine ShowTribe(int tribe) {
        Clear();
        for (int mask = 0; mask < masksOfTribe; ++mask) {
            Character& character = Place(mask, 5, 6, 0.92f);
            character.SetMaskAndDisableRandomMaskChoosing(mask, tribe);
            character.Host().SetActive(true);
        }
        co_await Seconds(0.4);
        // Save follows as soon as this routine is done, so it has to finish at the end of a frame.
        co_await EndOfFrame();
    }

    Routine ShowSilhouettes() {
        Clear();
        for (int card = 0; card < GameConstants::NUM_OF_ISLANDS; ++card) {
            Character& character = Place(card, 8, 6, 60 / heightOfCreature);
            character.SetCard(card);
            character.SetSilhouetted(true);
            character.Host().SetActive(true);
        }
        co_await Seconds(0.4);
        co_await EndOfFrame();
    }

    // Each begins later than the next, so that one moment shows the whole clip.
    Routine ShowClip(std::string clip, float length) {
        constexpr int moments = 5;
        constexpr int friends[] = {0, 3, 1, 4, 2};  // each has another body
        Clear();
        // Makes 25 creatures: i / 5 gives the row and with it the body, i % 5 the column and with
        // it the moment.
        for (int i = 0; i < moments * std::ssize(friends); ++i) {
            Character& character = Place(i, moments, std::ssize(friends), 0.95f);
            character.isBlinkingEnabled = false;
            character.SetMaskAndDisableRandomMaskChoosing(friends[i / moments], 1);
            character.Host().SetActive(true);
            character.StopSteps();
        }
        // Starts the last column first and the first one last, with a fifth of the length between
        // them. For a clip of one second the columns then stand at 0, 0.2, 0.4, 0.6 and 0.8
        // seconds. No wait follows the first column, which shows the very beginning.
        for (int moment = moments - 1; moment >= 0; --moment) {
            // Steps through one column, which works because Place has added the creatures row by
            // row since Clear.
            for (std::size_t i = static_cast<std::size_t>(moment); i < shown.size(); i += moments) {
                shown[i]->Get<Character>()->PlayAnimation(clip, {}, false, 0);
            }
            if (moment > 0) co_await Seconds(length / moments);
        }
        co_await EndOfFrame();
    }

    // Divides a field of 1080 by 1800 around the origin into cells, counted by rows from the top
    // left. With 5 columns and 6 rows a cell is 216 by 300; index 7 is column 2 of row 1, at x =
    // -540 + 216 * 2.5 = 0 and y = 900 - 300 * 1.85 = 345.
    Character& Place(int index, int columns, int rows, float scale) {
        Object& creature = *Template::Make("creatures/Creature", &Host());
        const Vec2 cell{1080.0f / static_cast<float>(columns), 1800.0f / static_cast<float>(rows)};
        creature.SetPosition({-540 + cell.x * (static_cast<float>(index % columns) + 0.5f),
                              900 - cell.y * (static_cast<float>(index / columns) + 0.85f)});
        creature.SetScale(scale);
        shown.push_back(&creature);
        return *creature.Get<Character>();
    }

    // Empties the list along with the stage, so that no pointer to a destroyed creature stays
    // behind and index 0 is again the first cell.
    void Clear() {
        for (Object* creature : shown) creature->Destroy();
        shown.clear();
    }

    void Save(const std::string& name) const { Window::SavePicture(folder + "/" + name + ".png"); }

    std::vector<Object*> shown;
};

}  // namespace

int main(int count, char** words) {
    ApplicationOptions options;
    if (!ApplicationOptions::Read(count, words, options)) return 2;
    // Made absolute before the working directory changes, or a relative folder would be looked up
    // from the application's home instead of from where the user called.
    const std::string folder = std::filesystem::absolute(options.pictureFolder);
    std::filesystem::current_path(Application::FindHome());
    // The function may hold `folder` by reference because main keeps it until Run returns.
    return Application::Run(options, "Creatures", [&folder] {
        Object& root = Object::Create("gallery");
        root.Add<UiFrame>();
        root.Add<Gallery>().folder = folder;
    });
}
