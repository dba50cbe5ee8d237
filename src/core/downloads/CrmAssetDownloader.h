// Pictures of offers and events, by the names that the remote settings give them. Each kind has one file on the device,
// which holds the newest that has come: "MilestoneMapIcon.png".
#pragma once

#include <functional>
#include <map>
#include <string>

#include "core/downloads/RemotePicture.h"
#include "core/downloads/SharedDownloads.h"
#include "engine/object/ClassInfo.h"

class CrmAssetDownloader : public Component {
  public:
    static CrmAssetDownloader& Instance();  // made on first use

    // The file's name goes at its end. Known once the campaigns have started; until then downloads wait. It holds a
    // key: never log it.
    void UseAddress(std::string prefix) { address = std::move(prefix); }

    // The one on the device if it is still of that name, else a download. After a failure nobody is called: the caller
    // keeps what it shows, and the next start tries again.
    using OnFinish = std::function<void(const PictureRef& picture, bool isDownloaded)>;
    static void RetrieveTexture(const std::string& diskName, const std::string& remoteName, OnFinish onFinish);

    // Fetched ahead and kept, for whoever asks later. The settings may also name one of the game's own.
    static void FetchPicture(const std::string& remoteName, const std::string& diskName);
    static Image PictureOf(const std::string& remoteName, Image otherwise = {});  // plain: it hasn't come

    void DownloadImage(const std::string& remoteName, const std::string& diskName,
                       std::function<void(const PictureRef&)> onComplete);
    static PictureRef LoadImageFromDisk(const std::string& diskName);  // none where there is no good one

  private:
    Routine Fetch(std::string remoteName, std::string diskName, std::function<void(const PictureRef&)> onComplete);

    SharedDownloads downloads{*this, HttpSize::picture};
    std::string address;
    std::map<std::string, PictureRef> pictures;  // by their remote names
};
