// What a creature's face does by itself: it blinks, looks about and turns with the body. Clips call its handlers.
#pragma once

#include <string>

#include "engine/object/Object.h"

struct CreatureLook;

class CreatureFace : public Component {
  public:
    bool isBlinkingEnabled = true;

    void Wear(const CreatureLook& look);
    // From the audience: 90 is to the left, -90 to the right.
    void Turn(float degrees);
    // The eyes follow this place for a moment.
    void LookAt(Vec2 worldPoint);

    void SetMouthMsg(const std::string& mouth);  // smile, open, oh, sad
    void SetEyesMsg(const std::string& eyes);    // open, happy, closed
    void Relax();

    void OnEnable() override;
    void OnUpdate() override;
    static void Describe(Class<CreatureFace>& c);

  private:
    void FindParts();
    void ShowEyes(const std::string& eyes);
    void MovePupils(Vec2 offset);
    Routine Blink();
    Routine LookAbout();

    Object* gaze = nullptr;  // these live as long as the creature
    Object* front = nullptr;
    Object* rear = nullptr;
    Object* eyes[2] = {};
    Object* pupils[2] = {};
    Object* lids = nullptr;
    Object* mouth = nullptr;
    float size = 1;
    bool isDreamy = false;
    Color lidColor;
    const char* smile = "creatureMouth";
    std::string expression = "open";
    std::string speech = "smile";
    Vec2 look;
    Vec2 pupilOffset;
    float attention = 0;  // seconds for which it keeps looking at a place
};
