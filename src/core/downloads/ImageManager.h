// Pictures by their address: faces of friends, pictures of news. From memory, from the disk, or from the network, each
// fetched once. Those that were wanted last stay in memory.
//
//     ImageManager::Instance().GetImage(post.icon, [self = Handle(this)](bool isGood, const PictureRef& picture) {
//         if (self && isGood) self->Show(picture);
//     });
//
// To show one on a sprite, RemoteImage does all of this.
#pragma once

#include <deque>
#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "core/downloads/RemotePicture.h"
#include "core/downloads/SharedDownloads.h"
#include "engine/object/ClassInfo.h"

class ImageManager : public Component {
  public:
    static ImageManager& Instance();  // made on first use

    // Called once, perhaps at once.
    using OnComplete = std::function<void(bool isGood, const PictureRef& picture)>;
    void GetImage(const std::string& url, const OnComplete& onComplete);
    void GetImage(const std::string& url, const std::string& name, const OnComplete& onComplete);
    // To the disk only, for later; and from there, never from the network.
    void PreDownloadImage(const std::string& url);
    void LoadPredownloadedImage(const std::string& url, std::function<void(const PictureRef& picture)> onComplete);

    // What is on screen stays there.
    void UnloadImage(std::string_view name);
    void ClearImagesInMemory();

    // The name of an address, for files too: long ones end in a digest.
    static std::string FlattenURLToFilename(std::string_view url);

    void OnLowMemory() override { ClearImagesInMemory(); }

  private:
    struct Kept {
        PictureRef picture;
        long long turn = 0;  // the highest was wanted last
    };
    using Then = std::function<void(const PictureRef& picture)>;
    void ReadFromDisk(const std::string& name, Then then);
    struct Unread {
        std::string name;
        std::string bytes;
        Then then;
    };
    void Download(const std::string& url, const std::string& name, const OnComplete& onComplete);
    PictureRef Keep(const std::string& name, const PicturePixels& pixels);
    PictureRef Known(std::string_view name);
    void MakeRoom();
    void Read(const std::string& name, const std::string& bytes, Then then);
    Routine ReadInTurn();

    SharedDownloads downloads{*this, HttpSize::picture};
    std::map<std::string, Kept, std::less<>> pictures;
    long long lastTurn = 0;
    std::deque<Unread> unread;
    RoutineId reading;
    std::map<std::string, std::weak_ptr<const RemotePicture>, std::less<>> shownAnywhere;  // also what was unloaded
};
