// The device holds one journey, the account another that is shorter: which one goes on? Back means the device's.
#pragma once

#include <functional>
#include <optional>
#include <span>
#include <vector>

#include "creatures/Character.h"
#include "engine/text/Label.h"
#include "ui/screens/UIScreenBase.h"

struct MapStatusData;

class JourneysDialog : public UIScreenBase {
  public:
    struct Journey {
        int nextLevel = 1;
        int stars = 0;

        static Journey OfDevice();
        static Journey OfAccount(const MapStatusData& account);
    };
    using Answer = std::function<void(bool isAccount)>;

    static void Ask(const Journey& device, const Journey& account, Answer answer);

    void ShowData() override {}
    void OnClickDevice() { Choose(false); }
    void OnClickAccount() { Choose(true); }
    void AnimationIn() override;
    void ComeBack() override;
    static void Describe(Class<JourneysDialog>& c);

  private:
    void Show(std::size_t card, const Journey& journey);
    void Choose(bool isAccount);
    void Arrive(float seconds);
    Routine SetSail(std::size_t card);
    void Tell();
    void Sail(std::span<Object* const> course, Vec2 from, float way);
    std::span<Object* const> Course(std::size_t card) const;

    // The device's first, then the account's.
    std::vector<Handle<Object>> islands;
    std::vector<Handle<Character>> creatures;
    std::vector<Handle<Label>> names;
    std::vector<Handle<Label>> levels;
    std::vector<Handle<Label>> stars;
    std::vector<Handle<Label>> buttons;
    std::vector<Handle<Object>> cards;
    Handle<Object> courses;  // dots from each card to the ship
    Handle<Object> ship;
    std::vector<float> heights;  // at which the cards rest
    Answer answer;
    std::optional<bool> choice;  // the account's?
};
