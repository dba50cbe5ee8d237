// A match of two on a desk, as it stands: under the tools that begin and play it.
#pragma once

#include <vector>

#include "engine/text/Label.h"

class Notification;

class MatchTrial : public Component {
  public:
    void OnStart() override;
    static void Describe(Class<MatchTrial>& c);

  private:
    void Tell();
    void OnDecipheredWord(const Notification& note);
    void ShowResults();

    Handle<Label> state;
    Handle<Object> rows;
};
