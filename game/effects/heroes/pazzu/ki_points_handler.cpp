/*
 * Collects points when the hero's regular attacks end, and turns them into two effects on him that
 * scale with the points. Each attack adds what Granted and Earned find; SetPoints is the one place
 * that then changes the count, both effects, the overlay and the texts together. Other code spends
 * points through ConsumeKiPoints, which takes the same way.
 */
#include "game/effects/heroes/pazzu/ki_points_handler.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/game_text.h"

namespace game
{

void KiPointsHandler::AddEffect()
{
    // Matches the amounts of 0 with which both effects begin and the overlay's frame 0, as
    // SetPoints does nothing when the count stays the same.
    points = 0;
    if (!hero)
        return;
    faster = Begin(
        EffectDef::GetEffectDefFromString("reduce_attack_cooldown,0"), *hero, {.Owner = hero, .Strengthened = false});
    stronger = Begin(EffectDef::GetEffectDefFromString("hero_dps_multiplier_mult,0"), *hero, {.Owner = hero});
    listen(hero->OnAttackEnded, Bind<&KiPointsHandler::AttackEnded>(this));
    OverlayDef look;
    look.OffsetY = -190;
    look.Frame = 0;
    overlay = &ShowOverlay(*hero, 5839, look);
}

void KiPointsHandler::AttackEnded(HeroAttackInstance& attack)
{
    if (attack.IsRegularHeroAttack() && attack.GetAttackDef())
        SetPoints(points + Granted(attack) + Earned(attack));
}

// Sums the hero's add_ki_point keys that apply to this attack, each raised by the bonuses on its
// own parent effect.
std::int32_t KiPointsHandler::Granted(HeroAttackInstance& attack) const
{
    const EffectKeyQueryParams& query = controller->ControllerQueryParams();
    // Cuts off fractions key by key, so 1.9 counts as 1 before anything is added.
    const auto amount = [](const EffectKey* key) { return static_cast<std::int32_t>(key->GetBaseAmount()); };
    std::int32_t granted = 0;
    for (EffectKey* const key :
        hero->EffectKeys().GetEffectsByKey("add_ki_point"_sym, ParentMode::IncludeParents, &query)) {
        if (attack.CheckShouldApplyEffect(*key) < 1)
            continue;
        std::int32_t of = amount(key);
        if (const EffectKeyCollection* const bonuses = key->ParentEffect().EffectBonuses())
            for (const EffectKey* const bonus :
                bonuses->GetEffectsByKey("buff_add_ki_point"_sym, ParentMode::IncludeParents, &query))
                of += amount(bonus);
        // A key of 1 with two bonuses of 1 grants 3. Bonuses that push a key below 0 make it grant
        // nothing, but take nothing from the other keys.
        granted += std::max(0, of);
    }
    return granted;
}

// One point for an attack, and more by the hero's multi-hit keys if it has hit at least two
// monsters. An ultimate earns none here, though Granted may still give it some.
std::int32_t KiPointsHandler::Earned(const HeroAttackInstance& attack) const
{
    if (attack.IsUltimate())
        return 0;
    std::int32_t earned = 1;
    if (attack.HitMonsterCount() > 1)
        for (const EffectKey* const key : hero->EffectKeys().GetEffectsByKey("additional_ki_points_for_multi_hit"_sym,
                 ParentMode::IncludeParents, &controller->ControllerQueryParams()))
            earned += static_cast<std::int32_t>(key->GetDefaultComputedAmount());
    return earned;
}

bool KiPointsHandler::ConsumeKiPoints(std::int32_t count)
{
    // All or nothing: with 3 points, a request for 4 leaves the 3 in place.
    if (points < count)
        return false;
    SetPoints(points - count);
    return true;
}

void KiPointsHandler::SetPoints(std::int32_t to)
{
    // Points above the limit are lost: with a limit of 8, 7 points and 3 more make 8. A negative
    // limit counts as 0.
    to = std::clamp(to, 0, std::max(0, SafeRead::Int(Data(), "limit"_sym, 8)));
    // Active is asked first, so an inactive handler keeps its count unchanged.
    if (!Active() || std::exchange(points, to) == to)
        return;
    // The amounts are set from the whole count, not added to: a cooldown of 0.25 in the data and 4
    // points make 1. They must be set before the description is announced, because GetDescription
    // reads them from the effects.
    faster->BaseEffectKey().SetEffectAmount(SafeRead::Double(Data(), "cooldown"_sym) * points);
    stronger->BaseEffectKey().SetEffectAmount(SafeRead::Double(Data(), "amount"_sym) * points);
    // The frame number is the number of points, so the graphic needs a frame for each count up to
    // the limit.
    overlay->Properties.Frame = points;
    hero->OverlayUpdated(*overlay);
    effect->FireDescriptionUpdated();
    activeCampaign->DisplayValuesUpdated();
}

std::string KiPointsHandler::GetDescription() const
{
    const auto amount = [](const Effect* bonus) {
        // Without a hero the effects are never begun, and the text shows zero.
        return engine::Utils::FormatBigNumber(bonus ? bonus->GetSampleEffectAmount() : Quad::Zero);
    };
    return base::Concat(Text("current_ki_points"_sym, "Current Ki Points"), ": ", points, "\n",
        Text("damage_bonus"_sym, "Damage Bonus"), ": ", amount(stronger), "%\n",
        Text("base_attack_cooldown"_sym, "Base Attack Cooldown"), ": ", amount(faster),
        Text("second_word_abbreviated"_sym, "s"));
}

}
