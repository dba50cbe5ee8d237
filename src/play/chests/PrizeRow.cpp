/*
 * Lays out the prizes it is given over a fixed set of pictures, hides the pictures left over and
 * leaves out prizes beyond them.
 */
#include "play/chests/PrizeRow.h"

#include <algorithm>

#include "ui/text/Localization.h"

REGISTER(PrizeRow);

void PrizeRow::Describe(Class<PrizeRow>& c) {
    c.Field("prizes", &PrizeRow::prizes);
    c.Field("distance", &PrizeRow::distance);
    c.Field("width", &PrizeRow::width);
}

void PrizeRow::Show(std::span<const ChestPrizeData> shown) {
    const std::size_t count = std::min(shown.size(), prizes.size());
    const float step = distance * Localization::Onwards();
    const float middle = (static_cast<float>(count) - 1) / 2;
    for (std::size_t i = 0; i < prizes.size(); ++i) {
        Object& place = prizes[i]->Host();
        place.SetActive(i < count);
        if (i >= count) continue;
        place.SetPosition({step * (static_cast<float>(i) - middle), 0});
        prizes[i]->SetPrize(shown[i]);
    }
    // With 122 a prize and a width of 488, four fit at full size and five shrink to 0.8. Counting
    // at least 1 avoids a division by zero.
    Host().SetScale(std::min(1.0f, width / (distance * static_cast<float>(std::max<std::size_t>(count, 1)))));
}
