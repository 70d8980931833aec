/*
 * Starts three further effects on the target of its key, for position, elves and unique race, and
 * describes their present state in a text. The handler holds on to the effects because
 * GetEffectDescription reads the range and the bonuses from them.
 */
#include "game/effects/heroes/ossel/ossel_adaptive_support_handler.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/game_text.h"

namespace game
{

void OsselAdaptiveSupportHandler::AddEffect()
{
    IEffectOwner* const on = effectKey->Target();
    if (!hero || !on)
        return;
    const auto begin = [&](std::int32_t id, Hero* owner) {
        return Begin(OstvarsGameDataSet::Instance().GetEffectDefByID(id), *on,
            {.Owner = owner, .Strengthened = false, .IsUserAction = true});
    };
    // Just the elf effect gets the hero as its owner.
    position = begin(575, nullptr);
    elf = begin(576, hero);
    uniqueRace = begin(577, nullptr);
}

std::string OsselAdaptiveSupportHandler::GetEffectDescription(FormationSlot* of, bool) const
{
    if (!Active() || !controller->Inited() || !hero)
        return {};
    const auto percent = [](Quad amount) { return base::Concat("+", engine::Utils::FormatBigNumber(amount), "%"); };
    // An effect that couldn't be started shows as a bonus of 0.
    const auto bonus = [&](const Effect* from) { return percent(from ? from->GetSampleEffectAmount() : 0); };
    const EffectKeyHandler& first = effect->BaseEffectKey();
    // For a slot this is what the key gives there. Without one it is the plain amount times the
    // effect's multiplier: 50 with a multiplier of 2 makes 100.
    const Quad total = of ? first.GetOutputValueForTarget(*of)
                          : SafeRead::Quad(first.EffectData(), "amount"_sym) * effect->GetBonusMult();
    return base::Concat("\n", Text("current_range"_sym, "Current Range"), ": ",
        position && position->MeetsRequirements() ? 3 : 1, "\n", Text("elf_bonus"_sym, "Elf Bonus"), ": ", bonus(elf),
        "\n", Text("unique_race_bonus"_sym, "Unique Race Bonus"), ": ", bonus(uniqueRace), "\n\n",
        Text("current_bonus"_sym, "Total Bonus"), ": ", percent(total));
}

}
