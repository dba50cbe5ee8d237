/*
 * Brings pictures by their remote names, from the device where possible and otherwise by download.
 * RetrieveTexture compares the wanted name with the one in the preferences under the disk name,
 * which tells whose picture the file holds. FetchPicture keeps the results in memory, and
 * PictureOf looks them up later without waiting.
 */
#include "core/downloads/CrmAssetDownloader.h"

#include <utility>

#include "core/prefs/QXPrefs.h"
#include "engine/base/Log.h"
#include "engine/net/Http.h"
#include "engine/object/World.h"
#include "engine/storage/Files.h"

REGISTER(CrmAssetDownloader);

namespace {

std::string PathOf(const std::string& diskName) { return Text(Files::DataFolder(), "/", diskName); }
// "event.new.png" gives "event.new"; a name without a dot stays whole, as npos then serves as the
// length.
std::string WithoutEnding(const std::string& name) { return name.substr(0, name.rfind('.')); }

}  // namespace

CrmAssetDownloader& CrmAssetDownloader::Instance() {
    static Handle<CrmAssetDownloader> instance;
    // The handle is checked at each call, so a component that has gone is looked for again, and
    // made anew if there is none.
    if (!instance) instance = World::FindFirst<CrmAssetDownloader>();
    if (!instance) {
        instance = Object::Create("CrmAssetDownloader", &World::PersistentRoot()).Add<CrmAssetDownloader>();
    }
    return *instance;
}

void CrmAssetDownloader::RetrieveTexture(const std::string& diskName, const std::string& remoteName,
                                         OnFinish onFinish) {
    const std::string held = QXPrefs::GetString(diskName);
    if (held == remoteName) {
        Log::Info("Reading from Disk IMAGE: ", remoteName, "  in Disk: ", held);
        // If the file is missing or unreadable, the call goes on to the download although the
        // names agree.
        if (const PictureRef picture = LoadImageFromDisk(diskName)) return onFinish(picture, false);
    }
    Log::Info("DOWNLOADING IMAGE: ", remoteName, "  in Disk: ", held);
    Instance().DownloadImage(remoteName, diskName, [=](const PictureRef& picture) {
        onFinish(picture, true);
        // The name is noted only if the file is there. Fetch deletes the file when it can't be
        // written, so the entry becomes empty and a later call downloads again rather than
        // trusting an old picture.
        QXPrefs::SetString(diskName, Files::Exists(PathOf(diskName)) ? remoteName : "");
    });
}

void CrmAssetDownloader::FetchPicture(const std::string& remoteName, const std::string& diskName) {
    std::map<std::string, PictureRef>& pictures = Instance().pictures;
    // Nothing to do for an empty name, for a picture that the game has itself, or for one already
    // fetched.
    if (remoteName.empty() || Image::Exists(WithoutEnding(remoteName)) || pictures.contains(remoteName)) return;
    RetrieveTexture(diskName, remoteName,
                    [&pictures, remoteName](const PictureRef& picture, bool) { pictures[remoteName] = picture; });
}

Image CrmAssetDownloader::PictureOf(const std::string& remoteName, Image otherwise) {
    const std::string own = WithoutEnding(remoteName);
    // The game's own picture goes before a fetched one of the same name.
    if (!own.empty() && Image::Exists(own)) return own;
    const std::map<std::string, PictureRef>& pictures = Instance().pictures;
    const auto picture = pictures.find(remoteName);
    // The pointer needs no check: RetrieveTexture passes on only pictures that could be read, so
    // no null gets into the map.
    return picture == pictures.end() ? otherwise : picture->second->image;
}

void CrmAssetDownloader::DownloadImage(const std::string& remoteName, const std::string& diskName,
                                       std::function<void(const PictureRef&)> onComplete) {
    Log::Info("Downloading Image: ", remoteName, "  disk URL: ", diskName);
    // With a disk name that isn't plain nothing starts, and `onComplete` is never called.
    if (Files::IsPlainName(diskName)) Start(Fetch(remoteName, diskName, std::move(onComplete)));
}

// Takes its strings by value because the routine may wait for the address long after the caller's
// own are gone.
Routine CrmAssetDownloader::Fetch(std::string remoteName, std::string diskName,
                                  std::function<void(const PictureRef&)> onComplete) {
    while (address.empty()) co_await Seconds(0.2f);
    downloads.Get(address + Http::Escape(remoteName), [=](const std::string* bytes) {
        const PictureRef picture = bytes ? RemotePicture::Read(*bytes, diskName) : nullptr;
        // Covers both a failed download and bytes that are no picture. The file on the device is
        // left as it was.
        if (!picture) return Log::Warning("The picture ", remoteName, " did not come");
        // The old file must not pass for the new one where the disk refuses.
        if (Files::FreeSpace(Files::DataFolder()) < bytes->size() || !Files::Write(PathOf(diskName), *bytes)) {
            Files::Delete(PathOf(diskName));
        }
        // Called even if the disk refused the file: the picture is in memory and can be shown in
        // this run.
        onComplete(picture);
    });
}

PictureRef CrmAssetDownloader::LoadImageFromDisk(const std::string& diskName) {
    Log::Info("LoadInageFromDisk: ", diskName);
    const auto bytes = Files::IsPlainName(diskName) ? Files::Read(PathOf(diskName)) : std::nullopt;
    const PictureRef picture = bytes ? RemotePicture::Read(*bytes, diskName) : nullptr;
    if (bytes && !picture) Files::Delete(PathOf(diskName));  // damaged: the next time it is fetched again
    return picture;
}
