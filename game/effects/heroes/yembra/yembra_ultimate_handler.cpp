/*
 * Runs the companions' own attacks while the effect lasts, and afterwards brings hero and
 * companions back to normal. Each tiger has a countdown: Update starts its attack, and Attacked
 * deals with the hits and sets the next wait. RemoveEffect starts two endings that run side by
 * side: idle tigers leave at once and attacking ones after their attack, while the hero goes
 * through WaitForFigure, Return and Returned. The handler stays on the controller's Lingering list
 * until both are over. The mask goes through the shared YembraForm, and one upgrade ties the
 * tigers to YembraWeretigerHandler.
 */
#include "game/effects/heroes/yembra/yembra_ultimate_handler.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/heroes/yembra/yembra_form.h"
#include "game/effects/heroes/yembra/yembra_weretiger_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/characters/heroes/hop.h"
#include "game/visuals/characters/heroes/yembra_tigers.h"

namespace game
{

namespace
{

constexpr std::int32_t lycanthropeForever = 1238, resistTheCurse = 1237; // upgrades

// Finds the monster that gives the gold: the given one, or one that it leaves when it dies.
Ref<MonsterDef> FindWealthy(AreaLevel& level, MonsterDef& first)
{
    // Bounds the search, which would not end if worthless monsters spawned each other in a circle.
    constexpr std::int32_t mostSteps = 5;
    const auto wealth = [](const MonsterDef& def) { return def.GoldMultiplier * def.AdditionalGoldMultiplier; };
    Ref<MonsterDef> def = &first;
    // A monster worth 0 is replaced by what it spawns. A single "monster_id" is followed even if
    // it is worth 0 too, since its own spawn may be worth something. From a list only the richest
    // counts: of worths 0, 2 and 3 it takes the 3, and if all are 0 the search stops at the
    // current monster.
    for (std::int32_t step = 0; step < mostSteps && def && wealth(*def) == 0; ++step) {
        const Json& next = def->SpawnsOnDeath;
        Ref<MonsterDef> best;
        for (const std::int32_t id : SafeRead::ListInt(next, "monster_ids"_sym, "monster_id"_sym))
            if (Ref<MonsterDef> one = level.CreateMonsterDef(id);
                one && (next.Has("monster_id"_sym) || wealth(*one) > (best ? wealth(*best) : 0)))
                best = std::move(one);
        if (!best)
            break;
        def = best;
    }
    return def;
}

}

void YembraUltimateHandler::AddEffect()
{
    using H = YembraUltimateHandler;
    hero = OstvarsObjects::GetThisAs<Hero>(effectKey->Target());
    tigers.assign(hero->Def().CompanionGraphics.size(), {});
    const AttackDef* const attack
        = OstvarsGameDataSet::Instance().GetAttackDefByID(SafeRead::Int(Data(), "attack_id"_sym));
    // Spreads the first attacks over one cooldown. With three tigers and 6 seconds they come after
    // 2, 4 and 6 seconds.
    for (std::size_t i = 0; i < tigers.size() && attack; ++i)
        tigers[i].untilAttack = attack->CooldownTime() * static_cast<float>(i + 1) / static_cast<float>(tigers.size());
    listen(campaignEvents->HeroSlotChanged, Bind<&H::HeroSlotChanged>(this));
    if (attack)
        listen(engine::EnterFrameManager::Instance(), Bind<&H::Update>(this));
    if (!hero->Attacking()) // during an attack the animation puts on the mask
        YembraForm::Of(*controller).SetMasked(*hero, true);
    // With this upgrade the time in tiger form stands still during the ultimate. RemoveEffect sets
    // it going again.
    heldCurse = hero->IsUpgradePurchased(lycanthropeForever) ? GetHandler<YembraWeretigerHandler>(hero) : nullptr;
    if (heldCurse)
        heldCurse->SetTurnBackTimeScale(0);
}

void YembraUltimateHandler::HeroSlotChanged(ActiveCampaignData&, Hero& changed)
{
    if (&changed != hero || !hero->Slot())
        return;
    // Undoes what Leave does to the figures, so the tigers are seen again when she takes a slot
    // while the ultimate lasts.
    for (const Ref<FormationCharacter>& tiger : hero->Slot()->CompanionGraphics()) {
        tiger->DefaultVisible = true;
        tiger->SetShouldBeVisible(true);
    }
}

// --- The tigers

void YembraUltimateHandler::Update(float elapsed)
{
    if (!controller->ShouldGameTimersRun())
        return;
    for (std::int32_t i = 0; i < std::ssize(tigers); ++i) {
        Tiger& tiger = tigers[std::size_t(i)];
        // The countdown stands still during an attack, because Attacked sets the next wait when it
        // ends.
        if (!tiger.attacking && (tiger.untilAttack -= elapsed) <= 0)
            Attack(i);
    }
}

void YembraUltimateHandler::Attack(std::int32_t index)
{
    constexpr float secondsToRetry = 1;
    Tiger& tiger = tigers[std::size_t(index)];
    FormationCharacter* const figure = GetCompanion(index);
    // Set before the checks, so a tiger whose figure is missing or busy tries again after a second
    // and not on every frame.
    tiger.untilAttack = secondsToRetry;
    if (!figure || !figure->HasGraphic() || figure->IsAttacking())
        return;
    // Must be set before the attack starts, since Attacked ignores a tiger that is not marked as
    // attacking.
    tiger.attacking = true;
    AttackDef& attack = *OstvarsGameDataSet::Instance().GetAttackDefByID(SafeRead::Int(Data(), "attack_id"_sym));
    const auto ended = [this, index](bool, HeroAttackInstance& by) { Attacked(index, by); };
    if (!figure->Attack(*hero, attack, false, Bind(this, ended)))
        tigers[std::size_t(index)].untilAttack = secondsToRetry; // nobody was there
}

void YembraUltimateHandler::Attacked(std::int32_t index, HeroAttackInstance& attack)
{
    Tiger& tiger = tigers[std::size_t(index)];
    // Clears the mark and lets each attack be dealt with only once.
    if (!std::exchange(tiger.attacking, false))
        return;
    // The two upgrades exclude each other here. With the first, the attack is passed on as if it
    // were her own; only without it does the second drop gold from each monster that was hit and
    // lives on.
    if (hero->IsUpgradePurchased(lycanthropeForever)) {
        if (auto* const curse = GetHandler<YembraWeretigerHandler>(hero))
            curse->AttackFinished(attack);
    } else if (hero->IsUpgradePurchased(resistTheCurse))
        for (Monster* const monster : attack.GetHitMonsters())
            if (monster->IsAlive())
                DropGold(*monster);
    if (const AttackDef* const used = attack.OriginalAttackDef())
        tiger.untilAttack = used->CooldownTime();
    // The effect ended during this attack. RemoveEffect passed over this tiger, so it has to leave
    // now.
    if (!Active()) {
        Leave(index);
        ForgetWhenDone();
    }
}

void YembraUltimateHandler::DropGold(Monster& monster)
{
    Area& area = controller->GetArea();
    // The gold is reckoned by the definition that FindWealthy returns, which may be that of a
    // later spawn, but it comes from the monster that was hit.
    area.CreateGoldFromMonster(monster, *FindWealthy(*area.GetAreaLevel(), monster.Def()), nullptr);
    StatHandlerInstanced().CountForAccount("YembraFarmersGottaFarm"_sym);
}

void YembraUltimateHandler::Leave(std::int32_t index) const
{
    FormationCharacter* const tiger = GetCompanion(index);
    if (!tiger || !tiger->HasGraphic())
        return;
    // The figure is hidden only when the leap is over, otherwise the leap would not be seen.
    FormationCharacterAnimationYembraTigers::Leap(*tiger, {-150, tiger->Y() - 200}, Bind(tiger, [tiger](bool) {
        tiger->DefaultVisible = false;
        tiger->SetShouldBeVisible(false);
    }));
}

// --- The end

void YembraUltimateHandler::RemoveEffect()
{
    if (heldCurse)
        heldCurse->SetTurnBackTimeScale(1);
    // Without a controller there is no party left in which to play the ending.
    if (!hero->Controller())
        return;
    // The hero's return and running attacks outlast the effect, and their callbacks still need
    // this handler.
    controller->Lingering().Add(this);
    // Must come before WaitForFigure, which can get as far as Returned within the same call. Set
    // later, the flag would stay true and the handler would never leave the list.
    returning = true;
    for (std::int32_t i = 0; i < std::ssize(tigers); ++i)
        if (!tigers[std::size_t(i)].attacking)
            Leave(i);
    WaitForFigure();
}

void YembraUltimateHandler::WaitForFigure()
{
    FormationCharacter* const figure = Character();
    FormationCharacterAnimation* const runs = figure ? figure->ActiveAnimation() : nullptr;
    const auto* const summon = dynamic_cast<FormationCharacterAnimationYembraTigers*>(runs);
    // She can return at once if no animation runs, or if it is a hop or a summon that merely
    // waits. Without a figure runs is null as well, so the other branch can rely on having one.
    if (!runs || dynamic_cast<FormationCharacterAnimationHop*>(runs) || (summon && summon->WaitingForCompletion()))
        Return();
    else
        untilFigureIsFree(figure->OnAnimationChanged, Bind<&YembraUltimateHandler::Return>(this));
}

void YembraUltimateHandler::Return()
{
    constexpr std::int32_t takesOffMask = 40; // frame of the ultimate
    untilFigureIsFree.Clear();
    // The pause is taken only once, because Returned gives back a single token.
    if (!returnPause)
        returnPause = hero->PauseAttacks(AttacksPausedFlags::All);
    if (FormationCharacter* const figure = Character())
        plays.PlayNew(figure->HeroGraphic(), figure->AniFrames().Ultimate(),
            Bind<&YembraUltimateHandler::Returned>(this), engine::Drawable::PlayMode::Forwards, takesOffMask);
    else
        Returned();
}

void YembraUltimateHandler::Returned()
{
    YembraForm::Of(*controller).SetMasked(*hero, false);
    if (FormationCharacter* const figure = Character())
        figure->SetNormalGraphicState();
    returning = false;
    // The list is emptied before the call, so what is added during the callbacks stays for a later
    // return. Her attacks are still paused while they run.
    const auto returned = std::exchange(OnReturnedFromUltimate, {});
    returned();
    if (const auto token = std::exchange(returnPause, {}))
        hero->ResumeAttacks(*token);
    ForgetWhenDone();
}

void YembraUltimateHandler::ForgetWhenDone()
{
    // Called from both endings, and whichever finishes last takes the handler off the list.
    if (!returning && std::ranges::none_of(tigers, &Tiger::attacking))
        controller->Lingering().Remove(Ref<base::Object>(this));
}

}
