// A word that the dictionary refused, to be ticked for a report.
#pragma once

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"

class UIReportInvalidWordsDialog;

class ElementInvalidWord : public Component {
  public:
    Handle<Label> wordText;
    Handle<Object> tickImage;
    Handle<Sprite> card;
    Handle<Object> box;

    void Init(const std::string& newWord, UIReportInvalidWordsDialog& ownDialog);
    const std::string& GetWord() const { return word; }
    bool IsSelected() const { return isSelected; }
    void ForceSelect(bool selected);
    void OnClickSelect();
    void HopIfEmpty();  // the box asks for a tick

    void OnEnable() override;
    static void Describe(Class<ElementInvalidWord>& c);

  private:
    std::string word;
    bool isSelected = false;
    Handle<UIReportInvalidWordsDialog> dialog;
    Vec2 place;  // in the list
    int hop = 0;
};
