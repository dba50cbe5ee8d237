// Sets the label beside it in the size and the lines that suit Arabic.
#pragma once

#include "engine/object/ClassInfo.h"

class ArabicTextConfigurer : public Component {
  public:
    // In hundredths of the size: asks for lines that are broken from the right. Only Arabic ones are.
    static constexpr float LINE_SPACING = -248;

    float forceSize = -1;  // else the middle of the sizes that the label may take
    bool ignoreLineOrder = false;
    bool autosize = false;
    bool isSingleLined = false;  // nothing to do

    void OnCreate() override;
    void OnEnable() override;
    static void Describe(Class<ArabicTextConfigurer>& c);

  private:
    float smallest = 0;
    float largest = 0;
};
