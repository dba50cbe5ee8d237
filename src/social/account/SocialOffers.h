// What players are asked, each once: to log in, to follow the makers, to leave an address. All take no for an answer,
// and wait until the map is free.
#pragma once

#include "core/SingleInstance.h"

class SocialOffers : public SingleInstance<SocialOffers> {
  public:
    void OnBegin() override;
    void OnStart() override;

  private:
    void OnViewingMap();
    void OfferLogin();
    void AskForEmail();

    int _numTimesViewedMapInThisSession = 0;
};
