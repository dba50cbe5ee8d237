// Stacks what lies directly below its object in a column or a row and takes the size of it all. Groups within
// groups settle in one pass.
#pragma once

#include <vector>

#include "engine/base/EnumNames.h"
#include "engine/object/Object.h"

enum class ArrangementType { Vertical, Horizontal };

template <>
inline constexpr EnumMember<ArrangementType> enumMembers<ArrangementType>[] = {
    {ArrangementType::Vertical, "Vertical"}, {ArrangementType::Horizontal, "Horizontal"}};

class LayoutGroup : public Component {
  public:
    ArrangementType arrangement = ArrangementType::Vertical;  // downward, or to the right
    bool updateDynamically = false;                           // every frame
    bool updateOnChildChanged = true;                         // when a child comes, goes, or is switched
    float spacing = 0;                                        // between two children
    Vec2 pivot{0.5f, 0.5f};                                   // of the whole; a sprite beside it has its own

    void Arrange();
    Vec2 Size() const { return size; }

    void OnEnable() override { dirty = true; }
    void OnLateUpdate() override;
    static void Describe(Class<LayoutGroup>& c);

  private:
    LayoutGroup* Enclosing() const;

    bool dirty = true;
    unsigned seenVersion = 0;
    Vec2 size;
};
