/*
 * Lays a word out as letter tiles on an arch around its top and returns them in the order of the
 * letters.
 */
#include "ui/text/LetterArch.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/base/Utf8.h"
#include "engine/object/Template.h"
#include "engine/text/Label.h"
#include "ui/text/Localization.h"

std::vector<Handle<Object>> LetterArch::Spell(Object& parent, std::string_view word) const {
    constexpr float degree = std::numbers::pi_v<float> / 180;
    // Decoded first, so that a letter of several bytes gets one tile and counts once.
    const std::u32string letters = DecodeUtf8(word);
    const auto count = static_cast<float>(letters.size());
    const float step = std::min(widestStep, longest / count) * Localization::Onwards();
    std::vector<Handle<Object>> tiles;
    for (const char32_t letter : letters) {
        Object* tile = Template::Make("parts/LetterTile", &parent);
        // If a tile can't be made, the word breaks off and the list is shorter than the word.
        if (!tile) break;
        // Centres the word on angle 0: three letters stand at -step, 0 and step.
        const float angle = step * (static_cast<float>(tiles.size()) - (count - 1) / 2);
        tile->SetPosition({radius.x * std::sin(angle * degree), radius.y * std::cos(angle * degree)});
        tile->SetRotation(-angle * lean);
        tile->SetScale(size);
        tile->FindChild("letter")->Get<Label>()->SetText(EncodeUtf8({&letter, 1}));
        tile->SetActive(true);
        tiles.emplace_back(*tile);
    }
    return tiles;
}
