/*
 * Tracks three goals in the party's statistics (kills with the partner in the formation, the
 * hero's level, ultimates used) and turns the hero into a Darklord when all are met. Battle events
 * store progress through SetProgress and then call CheckGoals, which refreshes the description and
 * overlay and decides on the transformation. Goals met during play lead to an animation that ends
 * in Transform; goals already met when the effect begins lead there directly. OnTransform
 * announces both entering and leaving the form.
 */
#include "game/effects/heroes/drusemara/drusemara_search_for_the_crown_handler.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/drusemara/drusemara_inner_circle_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/game_text.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

void DrusemaraSearchForTheCrownHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    // Cleared first so that a repeated Init doesn't list a key twice. Names that the effect lacks
    // are left out.
    buffIndicies.clear();
    for (const Symbol name : {"set_ultimate_attack"_sym, "change_base_attack"_sym, "change_upgrade_data"_sym})
        if (const EffectKeyHandler* const found = effect->GetEffectKeyByKey(name))
            buffIndicies.push_back(found->EffectHandlerIndex());
}

void DrusemaraSearchForTheCrownHandler::AddEffect()
{
    using H = DrusemaraSearchForTheCrownHandler;
    if (!hero)
        return;
    OverlayDef look;
    look.OffsetY = -70;
    look.Sequence = 0;
    overlay = &ShowOverlay(*hero, 15566, look);
    listen(campaignEvents->MonsterKilled, Bind<&H::MonsterKilled>(this));
    listen(campaignEvents->HeroAttackEnded, Bind<&H::AttackEnded>(this));
    listen(campaignEvents->HeroLevelChanged, Bind<&H::LevelChanged>(this));
    SetProgress(Levels, hero->Level());
    // Read after the level is stored but before CheckGoals. It separates a hero who had reached
    // the goals earlier, who takes the form at once, from one who reaches them now, who gets the
    // animation and is counted for the account.
    wasUnlocked = std::ranges::all_of(Goals(), &Goal::IsMet);
    CheckGoals();
}

void DrusemaraSearchForTheCrownHandler::RemoveEffect()
{
    // If the effect ended in the middle of the transformation, a flag left up would make
    // CheckGoals return early once the effect is added again.
    changes = false;
    // The form is given up before the event fires, since listeners ask IsInDarklordForm while
    // handling it.
    if (std::exchange(isDarklord, false))
        OnTransform()(*this);
}

// --- Goals

std::array<DrusemaraSearchForTheCrownHandler::Goal, 3> DrusemaraSearchForTheCrownHandler::Goals() const
{
    // The goals are picked by Task, so their order has to match that enum, as does the list in
    // SetProgress.
    const UserInstanceStatHandler& stats = gameInstance->StatHandler();
    return {{{stats.DrusemaraSearchForTheCrownNumEnemies, SafeRead::Int(Data(), "num_enemies"_sym)},
        {stats.DrusemaraSearchForTheCrownLevelReached, SafeRead::Int(Data(), "level_reached"_sym)},
        {stats.DrusemaraSearchForTheCrownUltsUsed, SafeRead::Int(Data(), "ults_used"_sym)}}};
}

void DrusemaraSearchForTheCrownHandler::SetProgress(Task task, std::int32_t to)
{
    UserInstanceStatHandler& stats = StatHandlerInstanced();
    const std::pair<std::int32_t&, Symbol> values[]
        = {{stats.DrusemaraSearchForTheCrownNumEnemies, "DrusemaraSearchForTheCrownNumEnemies"_sym},
            {stats.DrusemaraSearchForTheCrownLevelReached, "DrusemaraSearchForTheCrownLevelReached"_sym},
            {stats.DrusemaraSearchForTheCrownUltsUsed, "DrusemaraSearchForTheCrownUltsUsed"_sym}};
    const auto& [value, name] = values[task];
    // The pair holds a reference, so the exchange writes into the statistics themselves.
    // StatChanged fires only if the value differs.
    if (std::exchange(value, to) != to)
        stats.StatChanged(name);
}

bool DrusemaraSearchForTheCrownHandler::IsPartnerInFormation(const Hero& of)
{
    const OstvarsGameController* const party = of.Controller();
    // The ID comes from the hero's inner circle key and is -1 while she has no partner.
    return party && party->GetFormation().GetSlotByHeroID(DrusemaraInnerCircleHandler::GetInnerCircleHeroId(of));
}

void DrusemaraSearchForTheCrownHandler::MonsterKilled()
{
    if (!IsPartnerInFormation(*hero))
        return;
    SetProgress(Enemies, Goals()[Enemies].reached + 1);
    CheckGoals();
}

void DrusemaraSearchForTheCrownHandler::AttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance& attack)
{
    // The attacker isn't compared with the hero: an ultimate of another hero counts too.
    if (!attack.IsUltimate())
        return;
    SetProgress(Ultimates, Goals()[Ultimates].reached + 1);
    CheckGoals();
}

void DrusemaraSearchForTheCrownHandler::LevelChanged(ActiveCampaignData&, Hero& changed, std::int32_t level)
{
    if (&changed != hero)
        return;
    SetProgress(Levels, level);
    CheckGoals();
}

// Counts the enemies of the time away. Whether a goal is reached is checked at the next event of the battle.
void DrusemaraSearchForTheCrownHandler::CatchUp(const OfflineSpan& span)
{
    // The product is cut to whole kills: 100 idle seconds give 41.67, so 41 are added.
    constexpr float killsPerSecond = 0.41666666f;
    if (hero && IsPartnerInFormation(*hero))
        SetProgress(Enemies,
            Goals()[Enemies].reached
                + static_cast<std::int32_t>(static_cast<float>(span.IdleSeconds) * killsPerSecond));
}

// --- The Darklord

void DrusemaraSearchForTheCrownHandler::CheckGoals()
{
    constexpr std::int32_t transforming = 7; // a sequence of her figure
    const auto met = static_cast<std::int32_t>(std::ranges::count_if(Goals(), &Goal::IsMet));
    effect->FireDescriptionUpdated();
    if (overlay) {
        // The overlay has a sequence for each number of goals met, from 0 to 3.
        overlay->Properties.Sequence = met;
        hero->OverlayUpdated(*overlay);
    }
    if (isDarklord || changes || met < 3)
        return;
    // True here means that the goals were met when the effect was added. Otherwise the flag is
    // raised now, and the animation follows.
    if (std::exchange(wasUnlocked, true))
        return Transform();
    // Holds off further checks until the animation ends. Since wasUnlocked is now true, an
    // ultimate finishing in the meantime would otherwise transform her on the spot.
    changes = true;
    StatHandlerInstanced().CountForAccount("DrusemaraForVendraskel"_sym);
    PlayAnimation(transforming, Bind(this, [] { return true; }), Bind(this, [this] {
        changes = false;
        Transform();
        campaignEvents->FireThingsTransformed(1);
    }));
}

void DrusemaraSearchForTheCrownHandler::Transform()
{
    // Set before OnTransform fires, so that listeners already find her in the new form.
    isDarklord = true;
    TakeForm("darklord_graphic_id"_sym, 15571);
    ApplyBuffEffectKeys();
    OnTransform()(*this);
}

bool DrusemaraSearchForTheCrownHandler::IsInDarklordForm(Hero* of)
{
    const auto* const handler = GetHandler<DrusemaraSearchForTheCrownHandler>(of);
    return handler && handler->isDarklord;
}

// --- Texts

std::string DrusemaraSearchForTheCrownHandler::Goal::Describe() const
{
    // With 50 needed, 12 reached gives " (12/50)", and 50 or more gives the text for a completed
    // goal.
    return base::Concat(
        " (", IsMet() ? Text("COMPLETE_TEXT"_sym, "Complete") : base::Concat(reached, "/", needed), ")");
}

std::string DrusemaraSearchForTheCrownHandler::Describe(Hero* of, Task task)
{
    const auto* const handler = GetHandler<DrusemaraSearchForTheCrownHandler>(of);
    return handler ? handler->Goals()[task].Describe() : "";
}

std::string DrusemaraSearchForTheCrownHandler::GetEnemiesProg(Hero* of)
{
    return Describe(of, Enemies);
}

std::string DrusemaraSearchForTheCrownHandler::GetLevelsProg(Hero* of)
{
    return Describe(of, Levels);
}

std::string DrusemaraSearchForTheCrownHandler::GetUltsProg(Hero* of)
{
    return Describe(of, Ultimates);
}

}
