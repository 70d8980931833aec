/*
 * Turns the hero into a monster for 60 seconds by putting the monster's graphic and poses on him,
 * pausing his attacks and applying a buff, and then undoes it all. ChooseMonster offers a
 * definition, and Imitate takes the one to become. The optional name is the state that the methods
 * share: it's set while an imitation runs, and listeners of OnImitationChanged can read it. End
 * serves both the timer and the removal of the effect.
 */
#include "game/effects/heroes/varrathon/varrathon_perfect_imitation_handler.h"

#include "base/text.h"
#include "engine/core/util/utils_random.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

namespace
{

// The index of a kind is its bit in the saved statistic: only append.
constexpr std::string_view kinds[]
    = {"aberration", "beast", "demon", "devil", "goblinoid", "humanoid", "lycanthrope", "monstrosity", "undead"};

bool IsOrdinary(const MonsterDef& monster)
{
    return !monster.Boss && !monster.StaticMonster;
}

}

VarrathonPerfectImitationHandler::VarrathonPerfectImitationHandler() : ownPoses(New<AnimationSequencesDef>())
{
    time.OnSecondsChanged = Bind(this, [this] { effect->FireDescriptionUpdated(); });
}

void VarrathonPerfectImitationHandler::RemoveEffect()
{
    End();
}

// --- Choosing the hero

Ref<MonsterDef> VarrathonPerfectImitationHandler::ChooseMonster() const
{
    Monster* const there = controller->GetArea().GetRandomActiveMonster(
        Bind(this, [](Monster& monster) { return monster.IsOnScreen() && IsOrdinary(monster.Def()); }));
    if (there)
        return &there->Def();
    const AdventureDef* const adventure = activeCampaign->CurrentObjective();
    if (!adventure)
        return nullptr;
    OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    std::vector<const AreaDef*> areas;
    for (const AreaDef* const area : definitions.AreaDefines())
        if (area->AreaSetID == adventure->AreaSetID)
            areas.push_back(area);
    // The index below stands for the place of an area in its adventure, so the order must not hang
    // on how the definitions are stored.
    std::ranges::sort(areas, {}, &AreaDef::ID);
    std::int32_t reached = activeCampaign->HighestAvailableAreaLevel();
    // Levels beyond the adventure's base areas wrap around: with 50 of them, level 120 gives 20
    // and level 50 gives 0.
    if (adventure->BaseNumAreas() > 0)
        reached %= adventure->BaseNumAreas();
    const auto index = static_cast<std::size_t>(reached > 0 ? engine::Utils::GetRandom(0, reached) : 0);
    // Also catches an area set without areas, where index 0 is already too high.
    if (index >= areas.size())
        return nullptr;
    std::vector<MonsterDef*> monsters;
    for (const std::int32_t id : areas[index]->UsualMonsters())
        if (MonsterDef* const monster = definitions.GetMonsterDefByID(id); monster && IsOrdinary(*monster))
            monsters.push_back(monster);
    return engine::Utils::GetRandomElement(monsters);
}

void VarrathonPerfectImitationHandler::Remember(const MonsterDef& monster)
{
    std::int32_t seen = StatHandler().VarrathonMonsterMash;
    // Tags are lowered to match the list, and those not in it set no bit. A monster tagged beast
    // and demon sets bits 1 and 2, so it adds 2 + 4 = 6.
    for (const Symbol tag : monster.Tags())
        if (const auto* const kind = std::ranges::find(kinds, base::ToLower(tag.Text())); kind != std::end(kinds))
            seen |= 1 << (kind - std::begin(kinds));
    // Stores the new bits and compares them with the old ones, so a kind already known reports no
    // change.
    if (std::exchange(StatHandler().VarrathonMonsterMash, seen) == seen)
        return;
    StatHandler().StatChanged("VarrathonMonsterMash"_sym);
    StatHandler().StatChanged("VarrathonMonsterMashUnpkd"_sym);
}

// --- Duration

void VarrathonPerfectImitationHandler::Imitate(MonsterDef& monster)
{
    constexpr float seconds = 60;
    if (!Active() || !hero)
        return;
    Remember(monster);
    // Only the first of several imitations in a row saves his poses; a later one would find the
    // monster's poses on him and save those as his own.
    if (!name)
        AnimationSequencesDef::CopyFromTo(hero->AnimationFrames(), *ownPoses);
    name = monster.Name;
    // The end of an earlier imitation may still be playing.
    wayBack.Cancel();
    PauseAttacks(AttacksPausedFlags::Base);
    AnimationSequencesDef::CopyFromTo(monster.AnimationFrames, hero->AnimationFrames());
    hero->SetOverrideHeroGraphic(monster.Graphic);
    // The name is already set here, since listeners read it.
    Tell();
    if (EffectKeyHandler* const buff = Buff())
        buff->ApplyEffect();
    StartTimer(time, seconds, Bind<&VarrathonPerfectImitationHandler::End>(this));
}

void VarrathonPerfectImitationHandler::End()
{
    // Without an imitation ownPoses may never have been filled, and copying it back would spoil
    // his poses.
    if (!name)
        return;
    time.Stop();
    if (EffectKeyHandler* const buff = Buff())
        buff->UnapplyEffect(UnapplyReason::MayReturn);
    // Cleared before Tell, so that listeners see the end and not another start.
    name.reset();
    Tell();
    AnimationSequencesDef::CopyFromTo(*ownPoses, hero->AnimationFrames());
    hero->SetOverrideHeroGraphic({});
    ResumeAttacks();
    // Needs his own poses back first, as the ultimate is taken from them.
    wayBack.Play(*hero, hero->AnimationFrames().Ultimate(), {}, TransitionFrame);
}

void VarrathonPerfectImitationHandler::Tell()
{
    OnImitationChanged()(*this);
    campaignEvents->FireThingsTransformed(1);
}

EffectKeyHandler* VarrathonPerfectImitationHandler::Buff() const
{
    return effect->GetEffectKeyByKey("hero_dps_multiplier_mult"_sym);
}

// --- Questions of texts

std::string VarrathonPerfectImitationHandler::GetPerfectImitationTargetName(Hero* of)
{
    const auto* const handler = GetHandler<VarrathonPerfectImitationHandler>(of);
    return handler && handler->name ? *handler->name : "None";
}

bool VarrathonPerfectImitationHandler::IsPerfectImitationActive(Hero* of)
{
    const auto* const handler = GetHandler<VarrathonPerfectImitationHandler>(of);
    return handler && handler->name;
}

std::int32_t VarrathonPerfectImitationHandler::GetPerfectImitationTimer(Hero* of)
{
    const auto* const handler = GetHandler<VarrathonPerfectImitationHandler>(of);
    return handler ? handler->time.TimeSecondsLeft() : 0;
}

}
