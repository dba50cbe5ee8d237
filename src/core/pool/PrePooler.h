// Fills the pools that play will need, one instance a frame, and then posts PrePoolingReady.
#pragma once

#include <string>
#include <vector>

#include "core/SingleInstance.h"

class PrePooler : public SingleInstance<PrePooler> {
  public:
    struct PrePoolInfo {
        std::string prefab;
        int quantity = 0;
    };

    static void Describe(Class<PrePooler>& c) { c.Field("prePools", &PrePooler::prePools); }

    void OnBegin() override;
    void Init();  // fills again

    std::vector<PrePoolInfo> prePools;

  private:
    Routine Fill();
};

void DescribeRecord(auto& record, PrePooler::PrePoolInfo& info) {
    record("prefab", info.prefab);
    record("quantity", info.quantity);
}
