/*
 * A check asks the game server for the newest version number of a data set, then either downloads
 * that file or offers the consumer the one kept earlier. Two preferences link one run to the next:
 * the number of the kept version, and a mark that the kept file was refused. A downloaded file
 * goes to the consumer first, then to the disk, and only then is its number stored, so that the
 * number doesn't run ahead of the file.
 */
#include "core/downloads/LiveUpdate.h"

#include <algorithm>
#include <cctype>
#include <memory>
#include <utility>

#include "core/net/CacheUtils.h"
#include "core/net/HttpMessages.h"
#include "core/net/Question.h"
#include "core/net/Servers.h"
#include "core/prefs/QXPrefs.h"
#include "engine/base/Log.h"
#include "engine/storage/Files.h"

namespace {

// Both become parts of addresses and file names, and some come from a server.
bool IsSafe(std::string_view text, std::string_view signs) {
    // Empty text is refused, and so is "..", even where single dots are allowed. The letters are
    // unsigned because isalnum is undefined for negative values.
    return !text.empty() && text.find("..") == text.npos && std::ranges::all_of(text, [signs](unsigned char letter) {
        return std::isalnum(letter) || signs.find(static_cast<char>(letter)) != signs.npos;
    });
}

// "Dictionaries/English" in format "2" has the key "Dictionaries/EnglishDataVersion_2". Another
// format has its own key, so it counts from the default again.
std::string VersionKey(std::string_view name, std::string_view dataFormatVersion) {
    return Text(name, "DataVersion_", dataFormatVersion);
}

// Held by the callbacks it hands out and by nothing else, so it must be in a shared_ptr before
// Run.
class Check : public std::enable_shared_from_this<Check> {
  public:
    Check(Component& ownOwner, ILiveUpdateable& ownConsumer, LiveUpdateCheck ownCheck)
        : owner(ownOwner), consumer(ownConsumer), check(std::move(ownCheck)) {}

    void Run() {
        Ask<int>(
            *owner,
            {.page = Text(check.name, "/version_", check.dataFormatVersion, ".php"), .isGet = true, .read = ReadNumber},
            [self = shared_from_this()](std::optional<int> remote) { self->Compare(remote); });
    }

  private:
    void Compare(std::optional<int> remote) {
        // What comes with the game is newer than that.
        if (!remote || *remote < check.defaultLocalVersion) return UseCached();
        const int local = LocalVersion();
        // With version 7 on the server, a kept 5 is replaced. A kept 7 is fetched again only if
        // its file is gone or was refused, and a kept 8 stays.
        if (local < *remote || !Files::Exists(PathOf(local)) || QXPrefs::HasKey(RefusedKey())) {
            return Download(*remote);
        }
        UseCached();
    }

    void Download(int version) {
        if (check.onUpdateStarted) check.onUpdateStarted();
        const std::string url = Servers::Url(Servers::contentNetwork, Text(check.name, "/", FileNameOf(version)));
        const auto self = shared_from_this();
        SendHttpMessageGet(
            url, [](const HttpReply&) {}, [self](const HttpReply&) { self->UseCached(); }, *owner,
            check.onUpdateProgress, [self, version](const HttpReply& reply) { self->HandOver(reply.body, version); });
    }

    // Kept only after the consumer could read it.
    void HandOver(const std::string& bytes, int version) {
        // The callback has its own copy of the bytes, since the consumer may answer long after the
        // reply is gone.
        Offer(bytes, [self = shared_from_this(), bytes, version](bool isInUse) {
            if (!isInUse) {
                Log::Error("The update ", self->FileNameOf(version), " can't be used");
                return self->UseCached();
            }
            // The same version may be here already, refused earlier. If writing fails, its old
            // bytes must not pass for the new ones.
            Files::Delete(self->PathOf(version));
            QXPrefs::DeleteKey(self->RefusedKey());
            CacheUtils::CacheToDisk(*self->owner, bytes, LiveUpdate::GetDataUpdateCacheFolder(self->check.name),
                                    self->FileNameOf(version), [self, version](bool isKept) {
                                        // If writing fails the old number stays, and the answer is
                                        // false although the consumer has the data: it would not
                                        // get it at the next start.
                                        if (isKept) self->SetLocalVersion(version);
                                        self->Complete(isKept);
                                    });
        });
    }

    void UseCached() {
        // Reached when the server gives no usable number, has nothing newer, or the download came
        // to nothing.
        if (!LiveUpdate::HasCachedDataUpdate(check.name, check.dataFormatVersion, check.defaultLocalVersion)) {
            return Complete(false);
        }
        CacheUtils::LoadFromCache(*owner, LiveUpdate::GetDataUpdateCacheFolder(check.name), FileNameOf(LocalVersion()),
                                  [self = shared_from_this()](const std::optional<std::string>& bytes) {
                                      if (!bytes) return self->Complete(false);
                                      self->Offer(*bytes, [self](bool isInUse) {
                                          // Damaged on the disk, or there was something else to read. It is fetched
                                          // again when that is possible.
                                          if (!isInUse) QXPrefs::SetInt(self->RefusedKey(), 1);
                                          self->Complete(isInUse);
                                      });
                                  });
    }

    // The answer may come when the owner is gone.
    void Offer(const std::string& bytes, std::function<void(bool)> then) {
        // Only a view of the caller's string, so a consumer that answers in a later frame can't
        // count on it after the call.
        const std::span<const std::uint8_t> data(reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size());
        consumer.UpdateFrom(data, [self = shared_from_this(), then = std::move(then)](bool isInUse) {
            // What follows uses the owner, so without one the check ends silently and onComplete
            // is not called.
            if (self->owner) then(isInUse);
        });
    }

    void Complete(bool isUpdated) const {
        if (check.onComplete) check.onComplete(isUpdated);
    }

    int LocalVersion() const {
        return LiveUpdate::GetLocalDataVersion(check.name, check.dataFormatVersion, check.defaultLocalVersion);
    }
    void SetLocalVersion(int version) const {
        LiveUpdate::SetLocalDataVersion(check.name, check.dataFormatVersion, version);
    }
    std::string RefusedKey() const { return VersionKey(check.name, check.dataFormatVersion) + "Refused"; }
    std::string FileNameOf(int version) const {
        return LiveUpdate::GetDataFileName(check.name, check.dataFormatVersion, version);
    }
    std::string PathOf(int version) const {
        return Text(LiveUpdate::GetDataUpdateCacheFolder(check.name), "/", FileNameOf(version));
    }

    const Handle<Component> owner;
    ILiveUpdateable& consumer;
    const LiveUpdateCheck check;
};

}  // namespace

void LiveUpdate::CheckForDataUpdate(Component& owner, ILiveUpdateable& consumer, LiveUpdateCheck check) {
    // A name may have slashes, as in "Dictionaries/English", and so lie in a folder of its own. A
    // format may have dots but no slash.
    if (IsSafe(check.name, "_-/") && IsSafe(check.dataFormatVersion, "_-.")) {
        return std::make_shared<Check>(owner, consumer, std::move(check))->Run();
    }
    Log::Error("No data can have the name \"", check.name, "\" and the format \"", check.dataFormatVersion, "\"");
    if (check.onComplete) check.onComplete(false);
}

// Also one of the very version that the game counts from: where nothing comes with the game it is all there is.
bool LiveUpdate::HasCachedDataUpdate(std::string_view name, std::string_view dataFormatVersion,
                                     int defaultLocalVersion) {
    // If version 7 was kept and the game now comes with 9, the kept file is passed over.
    return GetLocalDataVersion(name, dataFormatVersion, defaultLocalVersion) >= defaultLocalVersion &&
           Files::Exists(GetCachedFile(name, dataFormatVersion, defaultLocalVersion));
}

int LiveUpdate::GetLocalDataVersion(std::string_view name, std::string_view dataFormatVersion,
                                    int defaultLocalVersion) {
    // Where nothing was kept this is the version that comes with the game, so the number alone
    // doesn't prove that there is a file.
    return QXPrefs::GetInt(VersionKey(name, dataFormatVersion), defaultLocalVersion);
}

void LiveUpdate::SetLocalDataVersion(std::string_view name, std::string_view dataFormatVersion, int version) {
    QXPrefs::SetInt(VersionKey(name, dataFormatVersion), version);
    QXPrefs::Save();
}

std::string LiveUpdate::GetDataFileName(std::string_view name, std::string_view dataFormatVersion, int version) {
    // "Dictionaries/English" in format "2" and version 7 gives "EnglishData_2_7". Without a slash
    // rfind gives npos, and adding 1 wraps to 0, which takes the whole name.
    return Text(name.substr(name.rfind('/') + 1), "Data_", dataFormatVersion, "_", version);
}

std::string LiveUpdate::GetDataUpdateCacheFolder(std::string_view name) {
    return Text(Files::DataFolder(), "/", name, "DataUpdateCache");
}

// Only builds the path; whether a file lies there is for the caller to ask.
std::string LiveUpdate::GetCachedFile(std::string_view name, std::string_view dataFormatVersion,
                                      int defaultLocalVersion) {
    const int version = GetLocalDataVersion(name, dataFormatVersion, defaultLocalVersion);
    return Text(GetDataUpdateCacheFolder(name), "/", GetDataFileName(name, dataFormatVersion, version));
}
