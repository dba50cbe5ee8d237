// All posts, one below the other. Each is as high as what it says.
#pragma once

#include "engine/object/ClassInfo.h"
#include "engine/object/Object.h"

class NewsFeedList : public Component {
  public:
    void SetHeight(float newHeight);  // of what can be seen

    void OnEnable() override;
    void OnDisable() override;
    static void Describe(Class<NewsFeedList>& c);

  private:
    void Fill();
    Routine DropIn();
    void LetScroll();

    Handle<Object> rows;
    Handle<Object> none;  // instead of them
    float height = 0;     // to be seen
    float length = 0;     // of all posts
};
