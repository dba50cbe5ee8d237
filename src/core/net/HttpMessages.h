// The calls that every feature makes to servers. They run as routines of `instance`: with it they end, and nobody is
// called. Otherwise exactly one of onSuccess and onError is called. Whoever asks the game server writes a Question.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/net/Http.h"
#include "engine/object/Component.h"

class SoundClip;
class Texture;

using OnHttpReply = std::function<void(const HttpReply&)>;

// Texts. An error page is a success here; its status stands in the reply. The fields go as an HTML form.
void SendHttpMessage(std::string url, HttpFields form, OnHttpReply onSuccess, OnHttpReply onError, Component& instance);
Routine PostRequest(std::string url, HttpFields form, OnHttpReply onSuccess, OnHttpReply onError);

// onDownload marks a download of data: it is called after onSuccess, and an error page is an error.
void SendHttpMessageGet(std::string url, OnHttpReply onSuccess, OnHttpReply onError, Component& instance,
                        std::function<void(float progress)> onWhile = {}, OnHttpReply onDownload = {});
Routine GetRequest(std::string url, OnHttpReply onSuccess, OnHttpReply onError,
                   std::function<void(float progress)> onWhile = {}, OnHttpReply onDownload = {});

// A picture. None where the reply can't be read as one; an error page is an error.
using OnTexture = std::function<void(std::shared_ptr<Texture>)>;
void SendHttpMessagTextureGet(std::string url, OnTexture onSuccess, OnHttpReply onError, Component& instance);
Routine GetTexture(std::string url, OnTexture onSuccess, OnHttpReply onError);

// A sound, by the same rules.
using OnClip = std::function<void(std::shared_ptr<const SoundClip>)>;
void SendHttpMessagClipGet(std::string url, OnClip onSuccess, OnHttpReply onError, Component& instance);
Routine GetAudioClip(std::string url, OnClip onSuccess, OnHttpReply onError);
