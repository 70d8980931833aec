// The monsters and doodads of an area: how they come and go.
#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/utils_random.h"
#include "engine/display/node/drawable.h"
#include "engine/display/play_with_callback.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/object_pool.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/favored_foes_handler.h"
#include "game/battle/monsters/additional_monster_effects.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_spatial_hash.h"
#include "game/battle/monsters/standard_monster_generator.h"
#include "game/battle/monsters/standard_monster_spawner.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/collection/effect_key_range.h"
#include "game/effects/keys/effect_key.h"
#include "game/hud/monster_health_bar.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_options.h"
#include "game/visuals/background/paralax_background.h"
#include "game/visuals/background/scrolling_background_layer.h"

namespace game
{

// Also called while an exception ends the loop, so none may leave it.
void Area::EndActiveMonstersLoop()
{
    // Loops can nest; the queues are applied when the outermost one ends.
    if (monsterLoops == 0 || --monsterLoops > 0)
        return;
    engine::EnterFrameManager& frames = engine::EnterFrameManager::Instance();
    // Joining comes before leaving, because a monster activated and deactivated in the same loop
    // waits in both queues and has to be in the list before it can be taken out.
    for (const Ref<Monster>& monster : std::exchange(toActivate, {}))
        activeMonsters.push_back(monster);
    bool removed = false;
    for (const Ref<Monster>& monster : std::exchange(toDeactivate, {})) {
        frames.Guarded([&] { RemoveMonsterFromActiveList(*monster); });
        removed = true;
    }
    // Makes up for a check that CheckNewSpawns put off, and fills the places that the removals
    // freed.
    if (active && (removed || owesSpawnCheck))
        frames.Guarded([this] { CheckNewSpawns(); });
}

void Area::CheckNewSpawns()
{
    // A check during a loop is noted and left to EndActiveMonstersLoop. An inactive area keeps the
    // debt too, until a check runs with it active.
    owesSpawnCheck = !active || monsterLoops > 0;
    if (owesSpawnCheck)
        return;
    for (const auto& [name, generator] : generators)
        generator->CheckForNewSpawns();
}

// --- They come

Monster* Area::ActivateMonster(Ref<MonsterDef> def, MonsterGenerator* generator, Vector2 place, bool force)
{
    // Returns null without rules or a definition, or at the limit. Health is written into the
    // definition itself, so pass one made for this monster: activating the same one again could
    // multiply its health twice.
    const GameRules* const rules = gameController.CurrentRules();
    if (!rules || !def)
        return nullptr;
    // At the limit nothing joins, and the living monsters start power boosting instead. The walk
    // goes over a copy, so the list may change meanwhile.
    if (!force && std::int32_t(activeMonsters.size()) >= rules->ActiveMonsterLimit) {
        for (const Ref<Monster>& monster : std::vector(activeMonsters))
            if (monster->IsAlive())
                monster->StartPowerBoosting();
        return nullptr;
    }
    SetHealthOf(*def);
    const Ref<Monster> monster = monsterPool->GetNextObject(gameController);
    monster->OnDoneTransitioning = Bind<&Area::MonsterDoneTransitioning>(this);
    monster->OnClicked = Bind<&Area::MonsterClickedDirect>(this);
    monster->Activate(*this, generator, def, place);
    monster->OnKilled.Add(Bind<&Area::MonsterKilled>(this));
    // A push_back can move the elements of activeMonsters and upset a loop over them, so the
    // monster waits in toActivate until the loop ends.
    monster->SetActivatedDuringQueue(monsterLoops > 0);
    (monsterLoops > 0 ? toActivate : activeMonsters).push_back(monster);
    for (const auto& [source, effects] : std::vector(additionalEffects))
        effects->Apply(gameController, source, *monster);
    MonsterLayer().addChild(monster);
    monster->Update(0);
    favoredFoes->MonsterActivated(*monster);
    return monster;
}

void Area::SetHealthOf(MonsterDef& def)
{
    // Each range is settled by its type, and a missing MaxHealth counts as 1. Favor ranges keep
    // the value they have.
    for (HealthRange& range : def.HealthRanges) {
        Quad health = range.MaxHealth.value_or(1);
        if (range.HealthType == MonsterHealthType::HitsBased) {
            if (!range.DontOverrideMaxHealth) {
                // The count of hits comes from multipliers alone, rounded up, unless
                // OverrideHealth fixes it. Multipliers of 13.5 and 2 give 27, which the step below
                // makes 28; an odd 25 would stay.
                health = std::ceil(
                    def.OverrideHealthMultiplier.value_or(def.HealthMultiplier * def.AdditionalHealthMultiplier));
                if (def.OverrideHealth)
                    health = std::ceil(*def.OverrideHealth);
            }
            if (health > 25 && std::int64_t(health) % 2 == 1) // an even number can be drawn in pairs
                health += 1;
        } else if (range.HealthType != MonsterHealthType::Favor) {
            if (!range.DontOverrideMaxHealth)
                health *= HealthFactorFor(def) * (def.OverrideHealthMultiplier ? 1.0 : def.AdditionalHealthMultiplier);
            // Read after the factor, and also when DontOverrideMaxHealth is set, so this property
            // has the last word.
            health = SafeRead::Quad(def.Properties, "override_health"_sym, health);
        }
        range.MaxHealth = health;
    }
}

Quad Area::HealthFactorFor(MonsterDef& def)
{
    // Starts from the area's factor and folds in the keys whose tag expression fits the monster.
    // Keys without a tag are skipped, and bosses are affected unless the key's data says
    // otherwise.
    const EffectKeyQueryParams& query = gameController.ControllerQueryParams();
    Quad factor = monsterHealthFactor;
    for (const Symbol name : {"monster_health_decrease_by_tag"_sym, "monster_with_tag_health_increase"_sym})
        for (EffectKey* key : effectKeys->GetEffectsByKey(name, ParentMode::DontIncludeParents, &query)) {
            const Json& data = key->Data();
            if (!data.Has("tag"_sym) || !def.ParseTagExpression(SafeRead::GetString(data, "tag"_sym))
                || (def.Boss && !SafeRead::Bool(data, "affects_bosses"_sym, true)))
                continue;
            factor = key->GetEffectKeyValue(factor, &query, EffectKeyCombineMode::Multiplicative);
        }
    return factor;
}

void Area::MonsterDoneTransitioning(Monster& monster)
{
    if (UserOptions::Instance().EnemyInfoAlwaysOn)
        if (MonsterHealthBar* bar = monster.HealthBar())
            bar->FadeTag(true);
    OnMonsterOnscreen();
    const auto count = std::ranges::count_if(activeMonsters, [](const Monster* one) { return !one->Transitioning(); });
    ActiveCampaignEventDispatcher& events = gameController.ActiveCampaign().EventDispatcher();
    events.FireMonsterOnScreen(std::int32_t(count));
    events.FireMonsterSpawned(monster);
}

void Area::SpawnMonster(Ref<MonsterDef> def, Callback<void(Monster&)> onSpawned)
{
    standardSpawner->SpawnMonster(nullptr, std::move(def), 0, std::move(onSpawned));
}

void Area::AdminSpawnMonster(MonsterDef& def, std::int32_t level)
{
    // A level of -1 means the area's own. The definition is built from a copy, so the one passed
    // in stays as it was.
    standardSpawner->SpawnMonster(nullptr, areaLevel->AdminTestCreateMonsterDef(def, level), 0.05, {}, {}, true);
}

void Area::SpawnMonsterStagger(Ref<MonsterDef> def, float staggerTime)
{
    // The time is the wait after this monster, before the next. Three queued together with 2 each
    // come at 0, 2 and 4. A running timer will serve the queue by itself.
    staggeredSpawns.emplace_back(std::move(def), staggerTime);
    if (!staggerTimer.Active())
        SpawnStaggered();
}

void Area::SpawnStaggered()
{
    if (staggeredSpawns.empty())
        return;
    const auto [def, untilNext] = std::move(staggeredSpawns.front());
    staggeredSpawns.pop_front();
    // Started before the spawn, so a monster queued while spawning finds the timer active and
    // waits its turn. It also runs after the last one, so a monster queued soon after waits too.
    staggerTimer.Start(untilNext, Bind<&Area::SpawnStaggered>(this));
    SpawnMonster(def);
}

void Area::SpawnLater(float seconds, Callback<void()> spawn)
{
    laterSpawns.AddNew(seconds, Bind(this, [this, spawn = std::move(spawn)] {
        // The area may have become inactive during the delay, and then the spawn is dropped.
        if (active)
            spawn();
    }));
}

bool Area::CheckShouldForceNextWave() const
{
    // True also with no monsters at all, unless spawns are blocked. One living monster with
    // BlocksSpawns holds the wave back.
    return !spawnsBlocked && std::ranges::none_of(activeMonsters, [](const Monster* monster) {
        return monster->Active() && monster->IsAlive() && monster->Def().BlocksSpawns;
    });
}

void Area::RemoveMonsterSpawner(MonsterSpawner& spawner)
{
    // A generator left without spawners gets the standard one, even if that is the one being
    // removed.
    for (const auto& [name, generator] : generators) {
        generator->RemoveSpawner(spawner);
        if (generator->Spawners().empty())
            generator->AddSpawner(*standardSpawner);
    }
}

std::int32_t Area::CountWaitingToSpawnByMonsterId(std::int32_t monsterID) const
{
    std::int32_t count = 0;
    for (const auto& [name, generator] : generators)
        count += generator->CountWaitingByMonsterId(monsterID);
    return count;
}

// --- They go

void Area::DeactivateMonster(Monster& monster, const MonsterRemoval& how)
{
    // During a loop the monster is deactivated and leaves its layer at once, but stays in
    // activeMonsters until the loop ends. Walks over the list can therefore meet inactive
    // monsters.
    favoredFoes->MonsterDeactivated(monster);
    monster.Deactivate(how.ClearEffectKeys);
    // A monster that has already had its kill pass skips this, so its death isn't counted twice.
    if (how.PerformKillPass && !monster.HadAreaKillPass()) {
        CheckAreaKillAllFlags(monster);
        ExpectBossChest();
        CheckNewSpawns();
        CheckStartBackgroundAfterAttacks();
    }
    const Ref<Monster> kept = &monster; // the layer may hold it last
    monster.RemoveFromParent();
    for (const auto& [source, effects] : std::vector(additionalEffects))
        effects->Remove(gameController, monster);
    // Within a loop how.CheckNewSpawns isn't looked at, since the end of the loop checks for
    // spawns after its removals. The search keeps a monster from being queued twice.
    if (monsterLoops == 0) {
        RemoveMonsterFromActiveList(monster);
        if (how.CheckNewSpawns)
            CheckNewSpawns();
    } else if (std::ranges::find(toDeactivate, &monster, &Ref<Monster>::Get) == toDeactivate.end())
        toDeactivate.push_back(kept);
}

void Area::KillAllMonsters()
{
    // Kills can remove monsters or bring new ones. The open loop holds both back, so the walk
    // stays valid and newcomers aren't killed by it.
    const ActiveMonstersLoop loop(*this);
    for (const Ref<Monster>& monster : activeMonsters)
        if (monster->IsAlive())
            monster->KillMonster({.ForceKillNow = true});
}

// True if monsters have walked past the party.
bool Area::CheckMonstersPastFormation()
{
    const float line
        = float(gameController.PlayAreaRect().PlayAreaLeft() + gameController.CurrentRules()->ChangeWipePoint);
    bool any = false;
    // A removed one makes room for the next, which is looked at in the next pass.
    for (std::size_t i = 0; i < activeMonsters.size(); ++i) {
        // Size and index are read anew in each step, because a removal shifts the list and the
        // spawn check may add to it. Don't use monster after DeactivateMonster, which may release
        // it.
        Monster& monster = *activeMonsters[i];
        if (monster.CurrentlyStatic() || monster.X() >= line || monster.Transitioning()
            || monster.CurrentAttackTargets().NumTargets() > 0)
            continue;
        DeactivateMonster(monster);
        any = true;
    }
    return any;
}

// --- Static ones

Monster* Area::ActivateStaticMonster(Symbol name, const Json& monsterData)
{
    const Json& data = monsterData.IsNothing() ? areaLevel->GetAreaDef().StaticMonsters[name] : monsterData;
    const std::int32_t id = SafeRead::Int(data, "monster_id"_sym);
    const MonsterDef* const base = OstvarsGameDataSet::Instance().GetMonsterDefByID(id);
    // Rules may replace the monster, but base stays the definition of the id in the data, and its
    // properties steer the scaling below. An unknown id leaves def null, and the return keeps base
    // from being read.
    const Ref<MonsterDef> def = base
        ? areaLevel->CreateMonsterDef(id, data["properties"_sym], SafeRead::Bool(data, "boss"_sym, base->Boss))
        : nullptr;
    if (!def)
        return nullptr;
    def->StaticMonster = true;
    def->AllowStun = SafeRead::Bool(data, "allow_stun"_sym, def->AllowStun);
    def->HealthMultiplier = SafeRead::Double(data, "override_health_multiplier"_sym, def->HealthMultiplier);

    // Written for a screen of 16 to 9.
    const float width = float(engine::EngineSettings::Instance().ScreenWidth);
    // On a screen of 2400 by 1080 this is 1920, so an x of 960 becomes 960 / 1920 * 2400 = 1200
    // and stays in the middle.
    const float drawnWidth = float(engine::EngineSettings::Instance().ScreenHeight) * 1.7777778f;
    float x = SafeRead::Float(data, "x"_sym);
    if (!SafeRead::Bool(base->Properties, "dont_scale_position"_sym))
        x = std::trunc(x / drawnWidth * width);
    if (base->Properties.Has("scale_from_screen_width"_sym)) {
        def->Scale *= SafeRead::Double(base->Properties, "scale_from_screen_width"_sym) * width / drawnWidth;
        // At 16 to 9 the exponent is 0 and x stays; on a screen of 2400 by 1080 it is 0.8 - 1 =
        // -0.2.
        if (base->Properties.Has("position_mult_from_screen_width"_sym))
            x *= std::pow(
                SafeRead::Float(base->Properties, "position_mult_from_screen_width"_sym), drawnWidth / width - 1);
    }
    const float y = std::trunc(SafeRead::Float(data, "y"_sym));
    def->StaticPosition = Vector2{x, y};
    def->ZOffset = SafeRead::Float(data, "sort_offset_y"_sym, def->ZOffset);

    Monster* const monster = ActivateMonster(def, nullptr, {std::trunc(x), y}, true);
    if (!monster)
        return nullptr;
    monster->OnDeactivate.Add(Bind<&Area::StaticMonsterDeactivated>(this));
    // Counts as arrived at once instead of after a transition, unless the data leaves that to a
    // later call.
    if (!SafeRead::Bool(data, "spawn_manually"_sym))
        monster->DoneTransitioning();
    UpdateStaticMonsterPosition(*monster);
    if (data.Has("blocker_region"_sym)) {
        monster->Def().Passable = false;
        monster->SetFootprint(SafeRead::GetRect(data, "blocker_region"_sym));
    }
    staticMonsters[name] = monster;
    return monster;
}

void Area::StaticMonsterDeactivated(Monster& monster)
{
    // Compared by monster, not by name, since a later one may have taken over the name and must
    // keep its entry. The return ends the walk, which couldn't go on over the changed dictionary.
    for (const auto& [name, known] : staticMonsters)
        if (known == &monster) {
            staticMonsters.Remove(name);
            return;
        }
}

void Area::UpdateStaticMonsterPosition(Monster& monster)
{
    if (!monster.HasParent() || !monster.Active() || monster.ManuallyMovingMonster() || !monster.StaticPosition)
        return;
    const MonsterDef& def = monster.Def();
    if (def.IsScreenStatic)
        monster.SetPosition(*monster.StaticPosition);
    else {
        // The position is in the background's own coordinates, so it goes through global ones to
        // those of the monster's parent, and has to be updated as the background moves. Without a
        // static chunk the layer itself serves.
        ScrollingBackgroundLayer& layer = background->CenterLayer();
        const engine::Drawable* chunk = layer.GetStaticBackgroundChunk();
        if (!chunk)
            chunk = &layer;
        Vector2 point = chunk->LocalToGlobal(*monster.StaticPosition);
        if (!SafeRead::Bool(def.Properties, "dont_scale_position"_sym))
            point.x -= chunk->X();
        monster.SetPosition(monster.Parent()->GlobalToLocal(point));
    }
    monster.SetZOffset("def"_sym, def.ZOffset);
}

// --- Effects on all

void Area::AddAdditionalMonsterEffects(IEffectSource* source, Ref<AdditionalMonsterEffects> effects)
{
    // The source is held weakly, so registering effects doesn't keep it alive. The same pair is
    // taken once, but the same effects from another source apply again.
    std::pair entry{Weak<IEffectSource>(source), std::move(effects)};
    if (std::ranges::find(additionalEffects, entry) != additionalEffects.end())
        return;
    additionalEffects.push_back(entry);
    // While the active ones are walked through, some of them have left already, and others wait to join them.
    for (const std::vector<Ref<Monster>>& monsters : {activeMonsters, toActivate})
        for (const Ref<Monster>& monster : monsters)
            if (monster->Active())
                entry.second->Apply(gameController, source, *monster);
}

void Area::RemoveAdditionalMonsterEffects(IEffectSource* source, AdditionalMonsterEffects& effects)
{
    // The entry's own reference keeps the effects alive below, even if the list held the last
    // other one. A pair that isn't registered has nothing to undo.
    const std::pair entry{Weak<IEffectSource>(source), Ref<AdditionalMonsterEffects>(&effects)};
    if (std::erase(additionalEffects, entry) == 0)
        return;
    for (const std::vector<Ref<Monster>>& monsters : {activeMonsters, toActivate})
        for (const Ref<Monster>& monster : monsters)
            effects.Remove(gameController, *monster);
}

void Area::HealAllMonstersPercent(double fraction)
{
    for (const Ref<Monster>& monster : std::vector(activeMonsters))
        if (monster->IsAlive())
            monster->HealMonster(monster->MaxHealth() * fraction, false, false);
}

void Area::PushBackMonsters(double screenPercent, std::optional<std::int32_t> graphicID)
{
    const float distance = gameController.PlayAreaRect().PlayArea().width * float(screenPercent / 100);
    {
        // The inner scope closes the loop before the call at the end, so removals caused by the
        // push are done by then.
        const ActiveMonstersLoop loop(*this);
        for (const Ref<Monster>& monster : activeMonsters) {
            // The push goes no farther than where monsters finish coming in: with that at 1000 and
            // a monster at 950, a push of 128 is cut to 50.
            const float amount = std::min(distance, MonsterTransitionCompleteX() - monster->X());
            monster->PushBack(amount);
            if (!graphicID)
                continue;
            const Ref<engine::Drawable> graphic = engine::Drawable::GetPoolDrawable();
            graphic->LoadFromGraphicID(*graphicID);
            graphic->SetStopAtEnd(true);
            // The drawable is borrowed from the pool, so it leaves the layer and goes back once it
            // has played through.
            graphic->AnimationCompleted = [](engine::Drawable& shown) {
                shown.RemoveFromParent();
                engine::Drawable::ReturnPoolDrawable(&shown);
            };
            graphic->gotoAndPlay(1);
            graphic->SetPosition({monster->X() + amount * 0.4f, monster->Y() + 1});
            MonsterLayer().addChild(graphic);
        }
    }
    CheckStartBackgroundAfterAttacks();
}

void Area::UpdateMonsterOverlayCounts()
{
    for (const Ref<Monster>& monster : std::vector(activeMonsters))
        if (monster->Active() && monster->IsAlive())
            monster->UpdateOverlayCounts();
}

// The one at the back walks slower for some effects.
void Area::UpdateFarthestMonster()
{
    Monster* farthest = nullptr;
    for (const Ref<Monster>& monster : activeMonsters)
        if (monster->IsAlive() && !monster->Transitioning() && (!farthest || monster->X() > farthest->X()))
            farthest = monster;
    Monster* const before = farthestMonster;
    if (farthest == before)
        return;
    // Set before the two calls below, so that both monsters already find the new one in place.
    farthestMonster = farthest;
    if (before)
        before->SetIsFarthestMonster(false);
    if (farthest)
        farthest->SetIsFarthestMonster(true);
}

void Area::UpdateFarthestMonsterSpeed()
{
    if (farthestMonster)
        farthestMonster->UpdateBaseMoveSpeed();
}

// --- Name tags

void Area::ShowMonsterTags()
{
    taggedMonsters.clear();
    for (const Ref<Monster>& monster : activeMonsters) {
        MonsterHealthBar* const bar = monster->HealthBar();
        if (!bar)
            continue;
        // Shows each name once: over the monster that is lowest on the screen.
        const auto same = std::ranges::find_if(taggedMonsters,
            [&](const Weak<Monster>& tagged) { return tagged && tagged->Def().Name == monster->Def().Name; });
        if (same != taggedMonsters.end()) {
            // The tagged monster has a health bar, since those without one were skipped. At equal
            // height the one found first keeps its name.
            if (monster->Y() <= (*same)->Y())
                continue;
            (*same)->HealthBar()->FadeTag(UserOptions::Instance().EnemyInfoAlwaysOn);
            taggedMonsters.erase(same);
        }
        bar->FadeTag(true);
        taggedMonsters.push_back(monster);
    }
}

void Area::HideMonsterTags()
{
    // Tags go back to what the option says, so they stay visible when it is on.
    taggedMonsters.clear();
    for (const Ref<Monster>& monster : activeMonsters)
        if (MonsterHealthBar* bar = monster->HealthBar())
            bar->FadeTag(UserOptions::Instance().EnemyInfoAlwaysOn);
}

void Area::ToggleMonsterTags()
{
    for (const Ref<Monster>& monster : activeMonsters)
        if (MonsterHealthBar* bar = monster->HealthBar(); bar && !monster->IsMouseOn())
            bar->FadeTag(UserOptions::Instance().EnemyInfoAlwaysOn);
}

// Fades out names that lie over another monster or too near to its name, and all but one of the same name in a crowd.
// The name of the monster below the pointer stays, then those of bosses, then those in front.
void Area::CoverMonsterNames()
{
    const QuellaneGameInstance& party = gameController.GameInstance();
    if (party.IsHeadless() || party.InOfflineMode())
        return;
    base::SmallList<Monster*, 40> inFront;
    for (Monster* const monster : activeMonsters)
        if (monster->HealthBar() && !monster->Invisible())
            inFront.Add(monster);
    // Sorts in descending order. The loop below compares each name with the monsters before it, so
    // one that is already placed isn't covered by a later one.
    std::ranges::sort(inFront, std::greater(),
        [](const Monster* one) { return std::tuple(one->IsMouseOn(), one->Def().Boss, one->Y(), one->X()); });

    struct Taken {
        Rect place; // the body, and a shown name with a line above and beside it
        Rect crowd; // where the same name isn't shown again
        const std::string* name;
    };
    base::SmallList<Taken, 40> taken;
    const bool eachHasDetails = UserOptions::Instance().EnemyInfoAlwaysOn;
    for (Monster* const monster : inFront) {
        const Rect texts = monster->HealthBar()->TextsOnScreen();
        if (texts.width <= 0)
            continue;
        const std::string& name = monster->Def().Name;
        const bool covered = std::ranges::any_of(taken, [&](const Taken& other) {
            return other.place.Overlaps(texts) || (other.crowd.Overlaps(texts) && *other.name == name);
        });
        monster->HealthBar()->CoverTexts(covered);
        // A shown text of 100 by 20 at (300, 200), over feet at y 300, takes x 280 to 420 and y
        // 180 to 300. A covered text gives up its place, and the body counts from y 220 down.
        const float line = texts.height, top = covered ? texts.y + line : texts.y - line;
        const Rect place{texts.x - line, top, texts.width + 2 * line, monster->LocalToGlobal({}).y - top};
        const Rect crowd{texts.x - texts.width, texts.y - texts.width, texts.width * 3, texts.width * 2};
        // A covered name claims no crowd, or it could suppress the same name elsewhere without
        // being shown itself. With details always on, equal names may stand close together.
        taken.Add({place, covered || eachHasDetails ? Rect() : crowd, &name});
    }
}

// --- Doodads

DoodadInfo& Area::AddDoodad(
    std::int32_t graphicID, Vector2 base, float zOffset, DoodadPositionType type, std::int32_t sequence, bool flip)
{
    // The list owns the doodad, and its graphic goes back to the pool in RemoveDoodads; don't use
    // the returned reference after that.
    const Ref<DoodadInfo> doodad = New<DoodadInfo>();
    doodad->Base = base;
    doodad->ZOffset = zOffset;
    doodad->PositionType = type;
    engine::Drawable& graphic = *(doodad->Graphic = engine::Drawable::GetPoolDrawable());
    graphic.LoadFromGraphicID(graphicID);
    graphic.SetSequence(sequence);
    graphic.SetScaleX(flip ? -1 : 1);
    graphic.play();
    doodads.push_back(doodad);
    // Has to come before UpdateDoodadPosition, which converts the place through the graphic's
    // parent.
    MonsterLayer().addChild(&graphic);
    if (type == DoodadPositionType::Fixed)
        UpdateDoodadPosition(*doodad, 0);
    else {
        graphic.SetPosition(base);
        graphic.SetZ(base.y + zOffset);
    }
    return *doodad;
}

void Area::UpdateDoodadPosition(DoodadInfo& doodad, float elapsed)
{
    engine::Drawable& graphic = *doodad.Graphic;
    if (doodad.PositionType == DoodadPositionType::Fixed) {
        ScrollingBackgroundLayer& layer = background->CenterLayer();
        const engine::Drawable* chunk = layer.GetStaticBackgroundChunk();
        const Vector2 place = (chunk ? chunk : &layer)->LocalToGlobal(doodad.Base);
        graphic.SetPosition(graphic.Parent()->GlobalToLocal(place));
        graphic.SetZ(graphic.Y() + doodad.ZOffset);
    } else if (doodad.PositionType == DoodadPositionType::Scrolling) {
        // Moves by whole pixels and carries the rest. At a speed of 40 and 0.02 elapsed, the first
        // call stores 0.8 and moves nothing; the second reaches 1.6, moves 1 and keeps 0.6.
        doodad.ScrollRest += background->Speed() * elapsed;
        if (const float pixels = std::floor(doodad.ScrollRest); pixels >= 1) {
            graphic.SetX(graphic.X() - pixels);
            doodad.ScrollRest -= pixels;
        }
    }
}

void Area::RemoveDoodads()
{
    doodadsByName.Clear();
    // Names and list are emptied before the graphics go back, so neither leads to a doodad whose
    // graphic the pool may lend out again.
    for (const Ref<DoodadInfo>& doodad : std::exchange(doodads, {})) {
        doodad->Graphic->RemoveFromParent();
        engine::Drawable::ReturnPoolDrawable(doodad->Graphic);
    }
}

}
