/*
 * Turns the value of a key into chances for quest progress: the whole part is certain, the
 * fraction is the chance for one more. The text is empty if the ability, the key at index 0 or its
 * list of keys is missing.
 */
#include "game/effects/heroes/merovin/merovin_rapid_fire_description_handler.h"

#include "base/text.h"
#include "engine/foundation/utils_number.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/game_text.h"

namespace game
{

std::string MerovinRapidFireDescriptionHandler::GetDescription(Hero* of)
{
    const auto* const handler = GetHandler<MerovinRapidFireDescriptionHandler>(of);
    const EffectKeyHandler* const progress = handler ? handler->effect->GetEffectKeyAtIndex(0) : nullptr;
    const std::vector<Ref<EffectKey>> keys = progress ? progress->AllEffectKeys() : std::vector<Ref<EffectKey>>();
    if (keys.empty())
        return "";
    const Quad value = keys.front()->GetEffectKeyValue(1, nullptr, EffectKeyCombineMode::Multiplicative);
    // The cast cuts off the fraction: 2.25 gives 2 for certain and a 25% chance for 3x.
    const auto certain = static_cast<std::int32_t>(value);
    std::string text;
    // A sure 1x is not worth a line, so 1.4 shows just 40% for 2x.
    if (certain > 1)
        text = base::Concat(Text("chance_for_at_least_x_quest_progress"_sym,
                                "Chance for at least $(num)x quest progress:", {{"$(num)", certain}}),
            " 100%\n");
    const double chance = static_cast<double>(value - certain) * 100;
    return base::Concat(text,
        Text("chance_for_x_quest_progress"_sym, "Chance for $(num)x quest progress:", {{"$(num)", certain + 1}}), " ",
        engine::Utils::FormatNumber(chance, "###.#"), "%");
}

}
