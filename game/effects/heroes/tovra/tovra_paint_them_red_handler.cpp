/*
 * Paints monsters red, adds the second colour of the latest upgrade, and keeps a stack count equal
 * to the strokes now on the field. The base class calls Paint for hits and StrokesChanged for each
 * difference, which is negative when a monster is cleaned. The effects of the paint are read from
 * the key's data at the start and again when the data of this effect change.
 */
#include "game/effects/heroes/tovra/tovra_paint_them_red_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/tovra/tovra_secondary_colour.h"
#include "game/effects/heroes/tovra/tovra_way_of_the_brush_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"

namespace game
{

void TovraPaintThemRedHandler::AddEffect()
{
    TovraPainter::AddEffect();
    listen(campaignEvents->EffectDataChanged, Bind<&TovraPaintThemRedHandler::EffectDataChanged>(this));
    ReadEffects();
}

const TovraPainter::Look& TovraPaintThemRedHandler::GetLook() const
{
    static constexpr Look look{11631, {0, 3, 5, 4}};
    return look;
}

void TovraPaintThemRedHandler::ReadEffects()
{
    TovraSecondaryColour::ReadPaintEffects(Data(), effects, bossEffects);
}

void TovraPaintThemRedHandler::EffectDataChanged(ActiveCampaignData&, Effect& changed)
{
    if (changed.Def().ID == effect->Def().ID)
        ReadEffects();
}

std::optional<PaintColor> TovraPaintThemRedHandler::SecondColour() const
{
    // Checked from the latest down: with both 6219 and 6221 purchased, blue is chosen.
    for (const auto& [upgrade, colour] :
        {std::pair{6221, PaintColor::Blue}, std::pair{6220, PaintColor::Green}, std::pair{6219, PaintColor::Yellow}})
        if (hero->IsUpgradePurchased(upgrade))
            return colour;
    return {};
}

void TovraPaintThemRedHandler::Paint(Monster& monster)
{
    if (PaintRed(monster))
        if (auto* const brush = GetHandler<TovraWayOfTheBrushHandler>(hero))
            brush->AddPaintedMonsters(1);
    if (const std::optional<PaintColor> second = SecondColour()) {
        // The comparison gives 1 stroke to the chosen colour and 0 to the others, so an older
        // second colour vanishes from a monster hit again after a further upgrade.
        for (const PaintColor colour : {PaintColor::Yellow, PaintColor::Green, PaintColor::Blue})
            SetStrokes(monster, colour, colour == *second);
        // Filed under red, which PaintRed doesn't claim for itself. A later change of the second
        // colour therefore doesn't apply them again.
        if (!HasEffectsOf(PaintColor::Red, monster)) { // once, whatever the colour
            std::vector<Ref<EffectDef>> all = effects;
            if (monster.Def().Boss)
                all.insert(all.end(), bossEffects.begin(), bossEffects.end());
            ApplyEffects(monster, PaintColor::Red, all, PaintsTwice() ? 2 : 1);
        }
    }
    hero->SetNeedsDPSUpdate();
}

void TovraPaintThemRedHandler::StrokesChanged(Monster&, std::int32_t change)
{
    // The sum is kept even without a buff to show it. A monster with 2 red strokes and 1 blue
    // takes away 3 when cleaned.
    strokes += change;
    const EffectKeyHandler* const buff = effect->GetEffectKeyAtIndex(SafeRead::Int(Data(), "index"_sym));
    if (EffectStacks* const stacks = buff ? buff->Stacks() : nullptr)
        stacks->SetStackCount(strokes);
}

}
