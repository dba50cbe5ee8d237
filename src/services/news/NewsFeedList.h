// All posts, one below the other. Each is as high as what it says. They come one after the other, so that no frame
// makes more than one.
#pragma once

#include <string>
#include <vector>

#include "engine/object/ClassInfo.h"
#include "engine/object/Object.h"

class NewsFeedItem;
class UITextLocalizer;
struct NewsPost;

class NewsFeedList : public Component {
  public:
    void SetHeight(float newHeight);  // of what can be seen

    void OnEnable() override;
    void OnDisable() override;
    static void Describe(Class<NewsFeedList>& c);

  private:
    struct Row {
        std::string post;
        bool isNew = false;
        float height = 0;
        Handle<NewsFeedItem> item;
    };

    void BeginAnew();
    Routine LayPosts(std::vector<NewsPost> posts);
    void Add(const NewsPost& post);
    void TakeChanges();
    void CloseUp();
    void LetScroll();
    void ShowWhetherEmpty(bool isEmpty);

    Handle<Object> rows;
    Handle<Object> none;  // instead of them
    Handle<UITextLocalizer> whyEmpty;
    std::vector<Row> shown;
    RoutineId arrival;
    float height = 0;  // to be seen
    float length = 0;  // of all posts
};
