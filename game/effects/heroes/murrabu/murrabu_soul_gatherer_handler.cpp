/*
 * Keeps the hero's souls as effect stacks and copies their number to the party's statistics after
 * each gain or loss. Souls come from kills, from a percentage of those he has and from offline
 * time; some are lost at area changes and at a revival. Gains pass through Add and losses through
 * LosePart, which both save, while Load sets the stacks without saving. The overlay follows the
 * stack events.
 */
#include "game/effects/heroes/murrabu/murrabu_soul_gatherer_handler.h"

#include "base/number.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/character_target.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/projectiles/projectile_manager.h"

namespace game
{

namespace
{

constexpr std::int32_t fullGraphic = 13264;
constexpr float offlineKills = 0.41666666f; // a second

const Json& SoulLooks()
{
    static const Json looks = *Json::Parse(R"({"speed": 1200, "projectile_graphic_id": -1, "impact_graphic_id": 8004,
        "trail_tint": "#94ffff", "trail_spawnrate": 50, "trail_particles": [
            "Effect_Zhavarr_WhiteHead_ColdBreath_Particle5", "Effect_Zhavarr_WhiteHead_ColdBreath_Particle6"]})");
    return looks;
}

}

void MurrabuSoulGathererHandler::AddEffect()
{
    using H = MurrabuSoulGathererHandler;
    if (!hero || !effectStacks)
        return;
    // Loaded before the listeners are added, which is why ShowWhenFull is called by hand at the
    // end.
    Load();
    listen(effectStacks->OnStacksUpdated, Bind<&H::ShowWhenFull>(this));
    listen(effectStacks->OnMaxStacksRaised, Bind<&H::MaximumRaised>(this));
    listen(campaignEvents->MonsterKilledPreDeactivate, Bind<&H::MonsterKilled>(this));
    listen(campaignEvents->AreaChanged, Bind<&H::AreaChanged>(this));
    ShowWhenFull();
}

void MurrabuSoulGathererHandler::Load()
{
    // Nothing is saved here, so if the present maximum doesn't admit all the souls, the statistic
    // still has the full number for a second Load.
    effectStacks->SetStackCount(StatHandlerInstanced().MurrabuSoulStacks);
    isAsSaved = true;
}

// A spirit may have more souls, but the ability that raises the maximum begins after this one.
void MurrabuSoulGathererHandler::MaximumRaised()
{
    // After the first gain or loss the statistic holds the current count, and there is nothing
    // more to recover from it.
    if (isAsSaved)
        Load();
}

// --- Gains

void MurrabuSoulGathererHandler::MonsterKilled(ActiveCampaignData&, Monster& monster, const LastHitInfo& blow)
{
    // The flying soul is only for show; the stacks are added at once and don't wait for it to
    // arrive.
    ReleaseSoul(monster);
    Add(Gain(monster, blow));
}

std::int32_t MurrabuSoulGathererHandler::Gain(const Monster& monster, const LastHitInfo& blow) const
{
    const std::int32_t souls = monster.Def().Boss ? SafeRead::Int(Data(), "boss_stacks"_sym, 15)
                                                  : SafeRead::Int(Data(), "default_stacks"_sym, 1);
    // Only the first of these upgrades that he has counts, even if the blow was of another's kind.
    for (const auto& [upgrade, kind] : {std::pair(7523, "melee"_sym), {7524, "ranged"_sym}, {7525, "magic"_sym}})
        if (hero->IsUpgradePurchased(upgrade))
            return blow.AttackDef && blow.AttackDef->DamageTypes.Contains(kind) ? 2 * souls : souls;
    return souls;
}

// Also in headless parties: its way takes random numbers, which the battle shares.
void MurrabuSoulGathererHandler::ReleaseSoul(const Monster& monster) const
{
    FormationCharacter* const figure = Character();
    if (!figure || !figure->CharacterLayer())
        return;
    ProjectileManager::Instance().FireProjectile(*controller, "drunken_magic_missile"_sym,
        monster.Position() - Vector2{0, 50}, *figure->CharacterLayer(), *New<CharacterTarget>(*figure),
        {.Source = EffectSource(), .Details = SoulLooks()});
}

void MurrabuSoulGathererHandler::AddPercent(Quad percent)
{
    if (!HasEffectStacks())
        return;
    // Halves round to the even number: 5 percent of 30 souls is 1.5 and gives 2, while 5 percent
    // of 10 is 0.5, which rounds to 0 and is raised to 1. Even without souls he gets 1.
    const float more = static_cast<float>(effectStacks->StackCount()) * static_cast<float>(percent) / 100;
    Add(std::max(1, base::ToInt32(base::RoundEven(more))));
}

void MurrabuSoulGathererHandler::CatchUp(const OfflineSpan& span)
{
    // Offline kills count as ordinary monsters, without bosses or upgrades. At one soul a kill,
    // 100 idle seconds give 41.67, cut to 41.
    const auto kills = static_cast<float>(span.IdleSeconds * SafeRead::Int(Data(), "default_stacks"_sym, 1));
    Add(static_cast<std::int32_t>(kills * offlineKills));
}

void MurrabuSoulGathererHandler::Add(std::int32_t souls)
{
    if (!HasEffectStacks())
        return;
    // The stacks change first, so that Save stores the number they really hold afterwards.
    effectStacks->AddStackCount(souls);
    Save();
}

// --- Losses

// The catch-up grants souls for its time and takes none.
void MurrabuSoulGathererHandler::AreaChanged()
{
    if (gameInstance->InOfflineMode())
        return;
    // The flag starts as true, so the first area change costs souls too. After a revival it is
    // false, and the next change costs nothing but sets it again.
    if (std::exchange(losesAtNextArea, true))
        LosePart();
}

void MurrabuSoulGathererHandler::HeroRevives()
{
    // Takes the loss of the next area change in advance. A second revival before that change finds
    // the flag cleared and costs nothing.
    if (losesAtNextArea)
        LosePart();
    losesAtNextArea = false;
}

void MurrabuSoulGathererHandler::LosePart()
{
    if (!HasEffectStacks())
        return;
    const std::int32_t percent = SafeRead::Int(Data(), "area_change_stack_reduction"_sym, 20);
    // Integer division rounds down: 20 percent of 50 souls takes 10, but of 4 souls it would take
    // 0, so at least 1 is asked for.
    effectStacks->RemoveStacks(std::max<std::int64_t>(1, effectStacks->StackCount() * percent / 100));
    Save();
}

void MurrabuSoulGathererHandler::Save()
{
    // From now on MaximumRaised must not load again.
    isAsSaved = false;
    StatHandlerInstanced().SetStatValue("MurrabuSoulStacks"_sym, effectStacks->StackCount());
}

void MurrabuSoulGathererHandler::ShowWhenFull()
{
    const bool full = HasEffectStacks() && effectStacks->StackCount() == effectStacks->MaxStacks();
    // Stack events come often, so the overlay is touched only when full turns to not full or back.
    if (full == static_cast<bool>(overlay))
        return;
    if (!full)
        return HideOverlay(overlay);
    OverlayDef look;
    look.Scale = Vector2{1.4f, 1.4f};
    look.SortBottom = true;
    look.Frame = 0;
    look.Location = SlotOverlayLocation::Slot;
    overlay = &ShowOverlay(*hero, fullGraphic, look);
}

}
