// Ties the publisher's client library to the game: starts it, and answers for it where lower floors ask.
#pragma once

#include <functional>

#include "core/SingleInstance.h"
#include "ports/PublisherPort.h"

class PublisherLink : public SingleInstance<PublisherLink>, public PublisherPort {
  public:
    std::string DeviceId() const override;
    bool HasHelpPages() const override;

    void OnBegin() override;
    void OnStart() override;
    void OnDestroy() override;

  private:
    void TellLanguage();
    Routine AwaitTurn(std::function<void()> run);
};
