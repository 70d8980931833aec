#include "game/effects/heroes/kivessa/kivessa_divine_sense_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t secondVersion = 1819;
constexpr std::int32_t ultimates[] = {403, 404, 405, 406};
constexpr std::int32_t badgeGraphic = 10620, smiteReady = 4;

}

void KivessaDivineSenseHandler::AddEffect()
{
    if (!hero)
        return;
    listen(campaignEvents->HeroAttackEnded, Bind<&KivessaDivineSenseHandler::HeroAttackEnded>(this));
    OverlayDef look;
    look.OffsetY = -75;
    look.PlayMode = OverlayPlayMode::PlayAlways;
    look.Frame = 0;
    badge = &ShowOverlay(*hero, badgeGraphic, look);
    TakeStance(static_cast<KivessaStance>(
        std::clamp(StatHandlerInstanced().KivessaStance, 0, static_cast<std::int32_t>(KivessaStance::Unknown))));
}

void KivessaDivineSenseHandler::RemoveEffect()
{
    previous = std::exchange(stance, KivessaStance::None);
    SwitchKeys();
    StanceChanged()(*this);
}

// --- Stances

bool KivessaDivineSenseHandler::HasDeflect() const
{
    return effect->Def().ID != secondVersion;
}

KivessaStance KivessaDivineSenseHandler::NextStance() const
{
    const auto next = static_cast<KivessaStance>((static_cast<std::int32_t>(stance) + 1) % 4);
    return next == KivessaStance::Deflect && !HasDeflect() ? KivessaStance::LastResort : next;
}

void KivessaDivineSenseHandler::TakeStance(KivessaStance to)
{
    if (to == stance || !Active())
        return;
    previous = std::exchange(stance, to);
    if (auto& saved = StatHandlerInstanced().KivessaStance; saved != static_cast<std::int32_t>(stance)) {
        saved = static_cast<std::int32_t>(stance);
        StatHandlerInstanced().StatChanged("KivessaStance"_sym);
    }
    StartTimer(ultimateDelay, 0.1f, Bind(this, [this] {
        if (hero->Controller() && hero->OwnAttack(Ultimate()))
            hero->SetNewUltimateAttack(Ultimate(), false);
    }));
    ShowOnBadge(stance == KivessaStance::Aggressive ? 2
            : stance == KivessaStance::Deflect      ? 1
            : stance == KivessaStance::LastResort   ? 3
                                                    : 0);
    SwitchKeys();
    StanceChanged()(*this);
    FireDescriptionUpdated();
}

void KivessaDivineSenseHandler::RetakeStance()
{
    TakeStance(std::exchange(stance, KivessaStance::None));
}

void KivessaDivineSenseHandler::HeroAttackEnded(ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    if (&attacker == hero && std::ranges::find(ultimates, attack.GetAttackDef()->ID) != std::end(ultimates))
        TakeStance(NextStance());
}

std::int32_t KivessaDivineSenseHandler::Ultimate() const
{
    if (stance == KivessaStance::Wall && !HasDeflect())
        return ultimates[2];
    return stance < KivessaStance::Unknown ? ultimates[static_cast<std::size_t>(stance)] : ultimates[0];
}

std::string KivessaDivineSenseHandler::GetCurrentStanceName() const
{
    static constexpr const char* names[] = {"Aggressive", "Wall", "Deflect", "Last Resort", "Unknown", "None"};
    return names[static_cast<std::size_t>(stance)];
}

void KivessaDivineSenseHandler::FireDescriptionUpdated()
{
    effect->FireDescriptionUpdated();
}

// --- Its keys

std::vector<EffectKeyHandler*> KivessaDivineSenseHandler::KeysOf(KivessaStance of) const
{
    struct Keys {
        KivessaStance stance;
        Symbol indices; // in the data of the second version
        Symbol first; // `first` and `others`: in the data of the first version
        std::vector<std::int32_t> others;
    };
    static const Keys all[]{{KivessaStance::Aggressive, "aggressive_ek_indices"_sym, "reduce_attack_cooldown"_sym, {6}},
        {KivessaStance::Wall, "wall_ek_indices"_sym, "damage_reduction_melee"_sym, {7}},
        {KivessaStance::Deflect, {}, "damage_reduction_ranged"_sym, {8}},
        {KivessaStance::LastResort, "last_resort_ek_indices"_sym, "overwhelm_start_increase"_sym, {9, 11}}};

    std::vector<EffectKeyHandler*> found;
    const auto keys = std::ranges::find(all, of, &Keys::stance);
    if (keys == std::end(all))
        return found;
    if (HasDeflect())
        found.push_back(effect->GetEffectKeyByKey(keys->first));
    for (const std::int32_t index : HasDeflect() ? keys->others : SafeRead::ListInt(Data(), keys->indices))
        found.push_back(effect->GetEffectKeyAtIndex(index));
    std::erase(found, nullptr);
    return found;
}

void KivessaDivineSenseHandler::SwitchKeys()
{
    using enum KivessaStance;
    for (const KivessaStance any : {Aggressive, Wall, Deflect, LastResort}) // the effect may have applied them, too
        for (EffectKeyHandler* const key : KeysOf(any))
            key->UnapplyEffect(UnapplyReason::MayReturn);
    for (EffectKeyHandler* const key : KeysOf(stance))
        key->ApplyEffect();
}

// --- The badge above her

void KivessaDivineSenseHandler::ShowSmiteReady()
{
    ShowOnBadge(smiteReady);
}

void KivessaDivineSenseHandler::ShowOnBadge(std::int32_t sequence)
{
    if (!badge)
        return;
    badge->Properties.Sequence = sequence;
    badge->Properties.Frame = 0;
    hero->OverlayUpdated(*badge);
}

}
