/*
 * Keeps a coat for each monster the hero has painted: strokes, pictures, the colours that have
 * acted and the effects applied. A direct hit paints before its damage is worked out; an area hit
 * is noted in areaHits and paints after its damage. Derived classes choose the colours in Paint
 * and hear of each difference through StrokesChanged. Death, deactivation or removal of the effect
 * leads to Clean, which takes the coat off again.
 */
#include "game/effects/heroes/tovra/tovra_painter.h"

#include "engine/display/node/drawable.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/overlay.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_params.h"

namespace game
{

using engine::Drawable;

namespace
{

// Marks that others ask for; who has painted them doesn't matter.
bool IsMark(const EffectDef& def)
{
    const Symbol key = def.BaseEffectKeyParams->Def->Key;
    return key == "tovra_yellow_paint"_sym || key == "tovra_green_paint"_sym || key == "tovra_blue_paint"_sym;
}

}

struct TovraPainter::Coat : base::Object {
    // Indexed by PaintColor, as are the pictures and the look's sequences, so the order of that
    // enum matters.
    std::array<std::int32_t, 4> strokes{}; // by colour
    std::array<Ref<Drawable>, 4> pictures; // none in headless parties
    Set<PaintColor> applied;
    std::vector<Ref<Effect>> effects;
};

TovraPainter::TovraPainter()
{
    overlay.ManualGraphic = "tovra_paint";
    overlay.OffsetY = -75;
}

void TovraPainter::AddEffect()
{
    mark = EffectDef::GetEffectDefFromString("tovra_paint");
    listen(campaignEvents->HeroAttackStarted, Bind<&TovraPainter::HeroAttackStarted>(this));
    listen(campaignEvents->HeroAttackEnded, Bind<&TovraPainter::HeroAttackEnded>(this));
    listen(campaignEvents->PreAttemptingMonsterHit, Bind<&TovraPainter::BeforeHit>(this));
    listen(campaignEvents->MonsterDamaged, Bind<&TovraPainter::MonsterDamaged>(this));
    listen(campaignEvents->MonsterKilled, Bind<&TovraPainter::Clean>(this));
    listen(campaignEvents->MonsterDeactivated, Bind<&TovraPainter::Clean>(this));
}

void TovraPainter::RemoveEffect()
{
    // Walks a copy, because Clean removes entries from coats. Keys whose monster no longer exists
    // are skipped and go with the Clear below.
    for (const auto& [monster, coat] : Dictionary(coats))
        if (monster)
            Clean(*activeCampaign, *monster);
    coats.Clear();
    ForgetHits();
}

// --- Hits

void TovraPainter::HeroAttackStarted(ActiveCampaignData&, Hero& attacker)
{
    if (&attacker == hero)
        ForgetHits();
}

void TovraPainter::HeroAttackEnded(ActiveCampaignData&, Hero& attacker)
{
    if (&attacker != hero)
        return;
    // Before AttackEnded, so derived classes report with no hits pending.
    ForgetHits();
    AttackEnded();
}

void TovraPainter::BeforeHit(
    ActiveCampaignData&, Hero& attacker, Monster& monster, HeroAttackInstance& attack, Quad& damage, HitType hit)
{
    // Attacks without a target source neither paint nor have their damage set anew.
    if (&attacker != hero || !attack.TargetSource())
        return;
    if (hit == HitType::AOE)
        areaHits.Add(&attack);
    else {
        Paint(monster);
        HitDirectly(monster, attack);
    }
    // Replaces the damage passed in. For an area hit its own paint can't count yet, as it comes
    // after the damage.
    damage = hero->AttackDamage(*attack.GetAttackDef()); // the paint may have strengthened him
}

void TovraPainter::MonsterDamaged(ActiveCampaignData&, Monster& monster, Quad dealt, Quad, IEffectSource* source)
{
    // Damage that doesn't come from an attack of this hero ends here, and so doesn't paint.
    HeroAttackInstance* const attack = OstvarsObjects::GetThisAs<HeroAttackInstance>(source);
    if (!attack || !hero || attack->GetHero() != hero)
        return;
    Damaged(monster, *attack, dealt);
    // Taking the note out makes it paint once, until BeforeHit notes the attack again.
    if (areaHits.Remove(Weak<HeroAttackInstance>(attack)))
        Paint(monster);
}

// --- Paint

bool TovraPainter::PaintRed(Monster& monster)
{
    // Asked before the coat is added below, since the result must tell the state before this hit.
    const bool isNew = !coats.Contains(&monster);
    if (isNew) {
        const auto coat = New<Coat>();
        coats[&monster] = coat;
        // Headless parties keep null pictures, which SetStrokes and Clean check for.
        if (!gameInstance->IsHeadless()) {
            const auto picture = New<Drawable>();
            for (Ref<Drawable>& colour : coat->pictures) {
                colour = New<Drawable>(GetLook().Graphic);
                colour->SetVisible(false);
                picture->addChild(colour);
            }
            monster.AddOverlay(overlay).SetManualGraphic(*picture);
        }
        ApplyEffect(*coat, monster, *mark, nullptr, 1);
    }
    // Asks for one more than there is. SetStrokes stops at 3, so a fourth hit changes nothing.
    if (const Ref<Coat>* const coat = coats.Find(&monster))
        SetStrokes(monster, PaintColor::Red, (*coat)->strokes.front() + 1);
    return isNew;
}

void TovraPainter::SetStrokes(Monster& monster, PaintColor colour, std::int32_t to)
{
    const Ref<Coat> coat = coats.Get(&monster);
    if (!coat)
        return;
    const auto index = static_cast<std::size_t>(colour);
    // Red has up to three strokes, the other colours one.
    to = std::clamp(to, 0, colour == PaintColor::Red ? 3 : 1);
    const std::int32_t before = std::exchange(coat->strokes[index], to);
    // StrokesChanged thus never gets a change of zero.
    if (before == to)
        return;
    if (const Ref<Drawable>& picture = coat->pictures[index]) {
        picture->SetVisible(to > 0);
        // Each red stroke has its own sequence: from a first sequence of 0, the third stroke shows
        // 2. The max keeps zero strokes from going below the first.
        picture->SetSequence(GetLook().Sequences[index] + std::max(0, to - 1));
    }
    StrokesChanged(monster, to - before);
}

void TovraPainter::ApplyEffects(
    Monster& monster, PaintColor colour, const std::vector<Ref<EffectDef>>& effects, Quad factor)
{
    const Ref<Coat> coat = coats.Get(&monster);
    // Add succeeds only the first time for a colour, which is then taken even if the list is
    // empty. Without a coat nothing is applied.
    if (coat && coat->applied.Add(colour))
        for (const Ref<EffectDef>& def : effects)
            ApplyEffect(*coat, monster, *def, IsMark(*def) ? nullptr : hero, factor);
}

bool TovraPainter::HasEffectsOf(PaintColor colour, Monster& monster) const
{
    const Ref<Coat>* const coat = coats.Find(Weak<Monster>(&monster));
    return coat && (*coat)->applied.Contains(colour);
}

void TovraPainter::ApplyEffect(Coat& coat, Monster& monster, EffectDef& def, IEffectSource* source, Quad factor)
{
    const auto effect = New<Effect>(controller, source, &def, &monster);
    effect->SetStaticBonusMult(factor);
    effect->CheckRequirementsAndApply();
    // Kept so that Clean can undo it.
    coat.effects.push_back(effect);
}

bool TovraPainter::PaintsTwice() const
{
    return hero->EffectKeys().HasEffect("tovra_double_down"_sym, ParentMode::IncludeParents);
}

void TovraPainter::Clean(ActiveCampaignData&, Monster& monster)
{
    // A monster may be killed and then deactivated; the second call finds no coat and does
    // nothing. The reference held here keeps the coat alive after its removal from the map.
    const Ref<Coat> coat = coats.Get(&monster);
    if (!coat)
        return;
    if (coat->pictures.front())
        monster.RemoveOverlay(overlay, false);
    // Must come while the coat is still in the map, where SetStrokes looks for it. With 3 red
    // strokes and 1 blue, StrokesChanged hears -3 and then -1.
    for (const PaintColor colour : {PaintColor::Red, PaintColor::Yellow, PaintColor::Green, PaintColor::Blue})
        SetStrokes(monster, colour, 0);
    // Out of the map before the effects end, so that a call back into Clean from there would find
    // nothing to do.
    coats.Remove(Weak<Monster>(&monster));
    for (const Ref<Effect>& effect : coat->effects)
        effect->UnApplyDestroy();
}

}
