// Takes pictures of all creatures and of every clip, to look at after a change:
//
//     creature_gallery --offscreen --fast --pictures FOLDER
//
// FOLDER/tribe1.png ... tribe4.png show everybody by letter, silhouettes.png those not yet freed, and CLIP.png a clip
// in twelve moments, by rows.
#include <algorithm>
#include <filesystem>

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

class Gallery : public Component {
  public:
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
            co_await ShowTribe(tribe, false);
            Save("tribe" + std::to_string(tribe));
        }
        co_await ShowTribe(2, true);
        Save("silhouettes");
        const ClipSet& set = ClipSet::Find("Creature");
        for (const auto& [name, clip] : set.clips) {
            co_await ShowClip(name, clip.length);
            Save(name);
        }
        Application::Quit();
    }

    Routine ShowTribe(int tribe, bool silhouetted) {
        Clear();
        for (int mask = 0; mask < masksOfTribe; ++mask) {
            Character& character = Place(mask, 5, 6, 0.92f);
            character.SetMaskAndDisableRandomMaskChoosing(mask, tribe);
            character.SetSilhouetted(silhouetted);
            character.Host().SetActive(true);
        }
        co_await Seconds(0.4);
        co_await EndOfFrame();
    }

    // Each begins later than the next, so that one moment shows the whole clip.
    Routine ShowClip(std::string clip, float length) {
        constexpr int moments = 12;
        Clear();
        for (int i = 0; i < moments; ++i) {
            Character& character = Place(i, 4, 3, 1.2f);
            character.isBlinkingEnabled = false;
            character.SetMaskAndDisableRandomMaskChoosing(0, 1);
            character.Host().SetActive(true);
            character.StopSteps();
        }
        for (int i = moments - 1; i >= 0; --i) {
            shown[static_cast<std::size_t>(i)]->Get<Character>()->PlayAnimation(clip, {}, false, 0);
            if (i > 0) co_await Seconds(length / moments);
        }
        co_await EndOfFrame();
    }

    Character& Place(int index, int columns, int rows, float scale) {
        Object& creature = *Template::Make("creatures/Creature", &Host());
        const Vec2 cell{1080.0f / static_cast<float>(columns), 1800.0f / static_cast<float>(rows)};
        creature.SetPosition({-540 + cell.x * (static_cast<float>(index % columns) + 0.5f),
                              900 - cell.y * (static_cast<float>(index / columns) + 0.85f)});
        creature.SetScale(scale);
        shown.push_back(&creature);
        return *creature.Get<Character>();
    }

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
    const std::string folder = std::filesystem::absolute(options.pictureFolder);
    std::filesystem::current_path(Application::FindHome());
    return Application::Run(options, "Creatures", [&folder] {
        Object& root = Object::Create("gallery");
        root.Add<UiFrame>();
        root.Add<Gallery>().folder = folder;
    });
}
