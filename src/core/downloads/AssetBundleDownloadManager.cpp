/*
 * Hands out asset bundles from the disk or, where there is none or a damaged one, from the
 * network. Both ways lead through HandOut, which parses the bytes; a download also passes through
 * Take, which stores it before the caller gets it.
 */
#include "core/downloads/AssetBundleDownloadManager.h"

#include <utility>

#include "core/net/CacheUtils.h"
#include "core/net/Servers.h"
#include "engine/base/Log.h"
#include "engine/storage/Files.h"

REGISTER(AssetBundleDownloadManager);

namespace {

std::string BundleFolder() { return Files::DataFolder() + "/assetBundles"; }
std::string BundleFile(const std::string& assetBundleId) { return assetBundleId + ".tar"; }
std::string BundlePath(const std::string& assetBundleId) {
    return Text(BundleFolder(), "/", BundleFile(assetBundleId));
}

}  // namespace

std::string AssetBundleDownloadManager::GetAssetBundleURL(const std::string& assetBundleId) {
    return Servers::Url(Servers::contentNetwork, Text("AssetBundles/Android/", BundleFile(assetBundleId)));
}

bool AssetBundleDownloadManager::IsCached(const std::string& assetBundleId) {
    // The id becomes part of a path, so one that isn't a plain file name is refused before the
    // disk is asked.
    return Files::IsPlainName(assetBundleId) && Files::Exists(BundlePath(assetBundleId));
}

void AssetBundleDownloadManager::DownloadAssetBundle(const std::string& assetBundleId,
                                                     std::function<void(float)> onDownloadProgress,
                                                     std::function<void(AssetBundleRef)> onDownloadComplete,
                                                     std::function<void()> onError) {
    // An empty id ends here, and neither callback is called.
    if (assetBundleId.empty()) return;
    if (!onError) onError = [] {};
    // Holds copies of everything, as it may run long after this call, when the cached file has
    // turned out to be damaged.
    const auto download = [this, assetBundleId, onDownloadProgress, onDownloadComplete, onError] {
        downloads.Get(
            GetAssetBundleURL(assetBundleId),
            [=, this](const std::string* bytes) {
                // A null pointer means that the download failed.
                bytes ? Take(assetBundleId, *bytes, onDownloadComplete, onError) : onError();
            },
            onDownloadProgress);
    };
    if (!IsCached(assetBundleId)) return download();
    CacheUtils::LoadFromCache(*this, BundleFolder(), BundleFile(assetBundleId),
                              [=, this](std::optional<std::string> bytes) {
                                  const AssetBundleRef bundle = bytes ? HandOut(assetBundleId, *bytes) : nullptr;
                                  if (bundle) return onDownloadComplete(bundle);
                                  // If it stayed and the download failed too, IsCached would go on
                                  // reporting a bundle that can't be read.
                                  Files::Delete(BundlePath(assetBundleId));  // damaged on the disk
                                  download();
                              });
}

void AssetBundleDownloadManager::Take(const std::string& assetBundleId, const std::string& bytes,
                                      const std::function<void(AssetBundleRef)>& onDownloadComplete,
                                      const std::function<void()>& onError) {
    const AssetBundleRef bundle = HandOut(assetBundleId, bytes);
    if (!bundle) {
        Log::Error("The bundle ", assetBundleId, " arrived damaged");
        return onError();
    }
    // The callback's copy of `bundle` keeps it alive while the file is being written, since the
    // manager itself holds only a weak reference.
    CacheUtils::CacheToDisk(*this, bytes, BundleFolder(), BundleFile(assetBundleId),
                            [=](bool isKept) { isKept ? onDownloadComplete(bundle) : onError(); });
}

AssetBundleRef AssetBundleDownloadManager::HandOut(const std::string& assetBundleId, const std::string& bytes) {
    // While the last bundle is still in use, it is returned without parsing `bytes` again. Once
    // its last user lets go, lock() gives null and the bytes are read anew.
    if (AssetBundleRef bundle = lastBundle.lock(); bundle && assetBundleId == lastId) return bundle;
    AssetBundleRef bundle = AssetBundle::Read(bytes);
    if (bundle) {
        // Only a bundle that could be read is remembered, so a damaged one doesn't displace the
        // last good one.
        lastBundle = bundle;
        lastId = assetBundleId;
    }
    return bundle;
}
