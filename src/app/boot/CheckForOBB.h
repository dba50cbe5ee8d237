// Where a store delivers the large files apart from the game, nothing starts before they are there.
#pragma once

#include <optional>
#include <string>

#include "engine/object/ClassInfo.h"
#include "ports/Port.h"

// The store's downloader. Without one the files came with the game.
struct ExpansionFiles {
    virtual ~ExpansionFiles() = default;
    virtual bool AreNeeded() { return false; }
    virtual std::optional<std::string> Folder() { return {}; }  // none without storage
    virtual bool HasMainFile(const std::string& /*folder*/) { return true; }
    virtual void Fetch() {}
};

class CheckForOBB : public Component {
  public:
    std::string nextScene = "BootScene";

    void ContinueAfterSplashScreenMsg() { Start(Check()); }
    static void Describe(Class<CheckForOBB>& c);

  private:
    Routine Check();
};
