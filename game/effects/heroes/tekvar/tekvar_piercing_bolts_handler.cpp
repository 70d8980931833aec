/*
 * Makes monsters hit by one particular attack take more damage, with a stack for each hit up to a
 * limit. Every wounded monster has one Wound, which holds its effect, its picture and its timer.
 * MonsterHit creates or raises it, and Heal takes it all away when the timer runs out, the monster
 * goes, the area changes or the handler is removed.
 */
#include "game/effects/heroes/tekvar/tekvar_piercing_bolts_handler.h"

#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/overlay.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t bolts = 518; // the attack
constexpr std::int32_t stackGraphic = 14490;

}

void TekvarPiercingBoltsHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    mostStacks = SafeRead::Int(Data(), "max_debuff_stacks"_sym, 100);
    // The amount of 0 is only a start; MonsterHit sets the real one for each monster.
    vulnerable = EffectDef::GetEffectDefFromString("increase_monster_damage,0");
}

void TekvarPiercingBoltsHandler::AddEffect()
{
    using H = TekvarPiercingBoltsHandler;
    listen(campaignEvents->PreAttemptingMonsterHit, Bind<&H::MonsterHit>(this));
    // A killed monster may be reported by both events; the second finds no wound and does nothing.
    listen(campaignEvents->MonsterKilledPreDeactivate, Bind<&H::MonsterGone>(this));
    listen(campaignEvents->MonsterDeactivated, Bind<&H::MonsterGone>(this));
    listen(campaignEvents->AreaChanged, Bind<&H::HealAll>(this));
}

void TekvarPiercingBoltsHandler::RemoveEffect()
{
    HealAll();
}

void TekvarPiercingBoltsHandler::MonsterHit(ActiveCampaignData&, Hero&, Monster& monster, HeroAttackInstance& attack)
{
    if (mostStacks < 1 || !monster.IsAlive() || !attack.GetAttackDef() || attack.GetAttackDef()->ID != bolts)
        return;
    Ref<Wound> wound = wounds.Get(&monster);
    if (!wound)
        wounds[&monster] = wound = MakeWound(monster);
    if (wound->stacks < mostStacks) {
        ++wound->stacks;
        // Grows evenly: an amount of 20 gives 60 at the third stack, which shows sequence 2, as
        // sequences count from 0.
        wound->effect->BaseEffectKey().SetAmount(wound->amount * wound->stacks);
        wound->picture->SetSequence(wound->stacks - 1);
    }
    // A hit at the limit adds no stack but still restarts the time for all of them. The monster is
    // held weakly, since it may be gone before the timer ends.
    StartTimer(wound->timer, static_cast<float>(effectKey->GetDefaultComputedAmount()),
        Bind(this, [this, monster = Weak<Monster>(&monster)] {
            if (monster)
                Heal(*monster);
        }));
}

Ref<TekvarPiercingBoltsHandler::Wound> TekvarPiercingBoltsHandler::MakeWound(Monster& monster)
{
    const EffectKeyHandler* const amount = effect->GetEffectKeyByKey("piercing_bolts_amount"_sym);
    const auto wound = New<Wound>();
    // Read once for each wound, so a later change of the key affects new wounds only.
    wound->amount = amount ? amount->GetSampleEffectAmount() : 0;
    wound->effect = Begin(vulnerable, monster, {.Source = hero});
    wound->picture = New<engine::Drawable>(stackGraphic);
    wound->look.ManualGraphic = "tekvar_debuff";
    // A third of the height, at most 150: a height of 300 gives -70, and from 450 on it stays at
    // -120.
    wound->look.OffsetY = 30 - std::min(monster.Height() / 3, 150.f);
    monster.AddOverlay(wound->look).SetManualGraphic(*wound->picture);
    return wound;
}

void TekvarPiercingBoltsHandler::MonsterGone(ActiveCampaignData&, Monster& monster)
{
    Heal(monster);
}

void TekvarPiercingBoltsHandler::Heal(Monster& monster)
{
    const Ref<Wound> healed = wounds.Get(&monster);
    if (!healed)
        return;
    // The local reference keeps the wound alive for the steps after its removal.
    wounds.Remove(&monster);
    healed->timer.Stop();
    End(healed->effect);
    monster.RemoveOverlay(healed->look, false);
}

void TekvarPiercingBoltsHandler::HealAll()
{
    for (const auto& [monster, wound] : wounds)
        if (monster)
            Heal(*monster);
    wounds.Clear();
}

}
