// Art and sounds that don't come with the game, as bundles from the content network. Each is downloaded once and kept;
// its id carries a version ("Languages_French_1.01"), so a changed bundle is another one.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "core/SingleInstance.h"
#include "core/downloads/AssetBundle.h"
#include "core/downloads/SharedDownloads.h"

using AssetBundleRef = std::shared_ptr<const AssetBundle>;

class AssetBundleDownloadManager : public SingleInstance<AssetBundleDownloadManager> {
  public:
    static std::string GetAssetBundleURL(const std::string& assetBundleId);
    static bool IsCached(const std::string& assetBundleId);

    // Whoever asks while the bundle is in use gets the same one. What can't be kept counts as an error: it would be
    // missing at the next start. Neither is called within the call.
    void DownloadAssetBundle(const std::string& assetBundleId, std::function<void(float)> onDownloadProgress,
                             std::function<void(AssetBundleRef)> onDownloadComplete, std::function<void()> onError);

  private:
    void Take(const std::string& assetBundleId, const std::string& bytes,
              const std::function<void(AssetBundleRef)>& onDownloadComplete, const std::function<void()>& onError);
    AssetBundleRef HandOut(const std::string& assetBundleId, const std::string& bytes);

    SharedDownloads downloads{*this, HttpSize::data};
    std::weak_ptr<const AssetBundle> lastBundle;
    std::string lastId;
};
