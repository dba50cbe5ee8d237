// Whether the device is online, and the calls that every feature makes to servers.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/net/Http.h"
#include "engine/object/ClassInfo.h"
#include "engine/object/Component.h"

class SoundClip;
class Texture;

class ConnectivityPollManager : public Component {
  public:
    static constexpr double TIME_BETWEEN_PINGS = 6;  // seconds of real time
    static constexpr int FAILED_PINGS_DISCONNECTION_TRIGGER = 3;

    // False until the first ping succeeds. Each change is announced with ConnectivityChange.
    static bool HasInternet() { return hasInternet; }
    // Tells the player when it is false.
    static bool HasInternetWithErrorDisplay();

    // Requests run as routines of `instance`: with it they end, and nobody is called. Otherwise exactly one of
    // onSuccess and onError is called. An error page is a success for texts; its status stands in the reply.
    using OnReply = std::function<void(const HttpReply&)>;
    using OnProgress = std::function<void(float)>;

    // The fields go as an HTML form.
    static void SendHttpMessage(std::string url, HttpFields form, OnReply onSuccess, OnReply onError,
                                Component& instance);
    static Routine PostRequest(std::string url, HttpFields form, OnReply onSuccess, OnReply onError);

    // onDownload marks a download of data: it is called after onSuccess, and an error page is an error.
    static void SendHttpMessageGet(std::string url, OnReply onSuccess, OnReply onError, Component& instance,
                                   OnProgress onWhile = {}, OnReply onDownload = {});
    static Routine GetRequest(std::string url, OnReply onSuccess, OnReply onError, OnProgress onWhile = {},
                              OnReply onDownload = {});

    // A picture. None where the reply can't be read as one; an error page is an error.
    using OnTexture = std::function<void(std::shared_ptr<Texture>)>;
    static void SendHttpMessagTextureGet(std::string url, OnTexture onSuccess, OnReply onError, Component& instance);
    static Routine GetTexture(std::string url, OnTexture onSuccess, OnReply onError);

    // A sound, by the same rules.
    using OnClip = std::function<void(std::shared_ptr<const SoundClip>)>;
    static void SendHttpMessagClipGet(std::string url, OnClip onSuccess, OnReply onError, Component& instance);
    static Routine GetAudioClip(std::string url, OnClip onSuccess, OnReply onError);

    void OnStart() override;
    void hasPing(bool hasSucceeded);

  private:
    Routine Poll();
    Routine Ping(std::string page);
    void Change(bool isOnline);

    static inline bool hasInternet = false;
    bool isPinging = false;
    int failedPings = 0;  // since the device came online, also with successes between them
};
