// Somebody in a list, to be ticked.
#pragma once

#include <functional>
#include <string>

#include "engine/text/Label.h"
#include "ui/widgets/Portrait.h"

class PersonRow : public Component {
  public:
    void Init(const std::string& facebookId, const std::string& name, std::function<void(PersonRow&)> onTapped);
    const std::string& FacebookId() const { return facebookId; }
    // The visible tick is itself the state, so there is no separate flag that could differ from
    // it.
    bool IsTicked() const { return tick->IsActiveSelf(); }
    void Tick(bool isTicked) { tick->SetActive(isTicked); }

    // Init must have stored a function before the first tap. The tick doesn't change here; that is
    // left to onTapped.
    void OnClick() { onTapped(*this); }
    static void Describe(Class<PersonRow>& c);

  private:
    Handle<Portrait> portrait;
    Handle<Label> nameText;
    Handle<Object> tick;
    std::string facebookId;
    std::function<void(PersonRow&)> onTapped;
};
