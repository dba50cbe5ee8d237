// The way of scores to the game server. Offline they wait on the device.
#pragma once

struct ScorePort {
    virtual ~ScorePort() = default;
    virtual void SubmitScore() {}  // of the finished level
    virtual void SaveOfflineScore(int /*node*/, int /*score*/) {}
    virtual void PushOfflineScoresToServer() {}
};
