// The results of a monster's death: gold, quest progress, drops, and the end of a boss.
#include "base/scoped.h"
#include "engine/core/util/utils_random.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/object_pool.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_spawner.h"
#include "game/battle/monsters/standard_monster_generator.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/battle/sim_context.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/features/quest_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/collection/effect_key_range.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/rules/game_rules.h"
#include "game/tutorial/tutorial_controller.h"
#include "game/user/account/user_data.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/special_event_token_info.h"
#include "game/user/features/user_special_events.h"
#include "game/user/party/user_instance_buff_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/background/paralax_background.h"
#include "game/visuals/drops/goober_manager.h"

namespace game
{

namespace
{

// Monsters that have left while a death is reported. The pool gets them after the last listener, since it may lend them
// again at once.
class GoneMonsters : public base::Object
{
public:
    // Each reference keeps its monster alive until the outermost MonsterKilled hands it to the
    // pool.
    std::vector<Ref<Monster>> Monsters;
};

// Drops the fractions towards zero, so goobers and pictures start on whole coordinates.
Vector2 Whole(Vector2 point)
{
    return {std::trunc(point.x), std::trunc(point.y)};
}

// Rolls once for each call. The chance is in percent: 25 succeeds for rolls up to 0.25.
bool Happens(double percent)
{
    return engine::Utils::RandomDouble() <= percent / 100;
}

// Without a chance in its data a key always works.
bool Happens(const EffectKey& key)
{
    return Happens(SafeRead::Double(key.Data(), "chance"_sym, 100));
}

// The computed amount as a fraction: 50 becomes 0.5. Callers that want a multiplier add the 1
// themselves.
Quad Percent(const EffectKey& key)
{
    return key.GetDefaultComputedAmount() / 100;
}

// Some effects on a monster reward their source, for kills of their own, or for any kill while the monster is
// marked by another effect that strengthens them.
bool RewardsOwner(const EffectKey& key, Monster& monster, const Hero& killer)
{
    // The mark counts if any bonus key names a tracked effect that has a source on this monster.
    // The killer doesn't matter then.
    Effect& effect = key.ParentEffect();
    if (const EffectKeyCollection* bonuses = effect.EffectBonuses())
        for (const EffectKey* bonus :
            bonuses->GetEffectsByKey("buff_upgrade_or_has_tracked_effect"_sym, ParentMode::IncludeParents))
            if (monster.IncomingTrackedEffects().HasSource(SafeRead::GetSymbol(bonus->Data(), "track_name"_sym)))
                return true;
    return effect.Owner() == &killer;
}

// The share of a monster's gold that its own effects add.
Quad BonusOf(Monster& monster, const EffectKeyQueryParams& query)
{
    const EffectKeyCollection& effects = monster.EffectKeys();
    // The chain starts at 1, so a result of 1.5 is a bonus of 0.5. Results below 1 are raised to
    // no bonus and can't lower the gold here.
    Quad bonus = Quad::Max(0, effects.GetEffectChainValue("monster_gold_mod"_sym, 1, query) - 1);
    for (const EffectKey* key :
        effects.GetEffectsByKey("chance_monster_extra_gold"_sym, ParentMode::DontIncludeParents)) {
        Quad chance = SafeRead::Double(key->Data(), "chance"_sym);
        // The owner's own effects may change the chance before the roll. A key without an owner
        // rolls with the chance from its data.
        if (Hero* owner = key->ParentEffect().Owner())
            chance = owner->EffectKeys().GetEffectChainValue("extra_gold_chance_mod"_sym, chance, query);
        if (Happens(double(chance)))
            bonus += Percent(*key);
    }
    // Each key rolls for itself, so several can pay for the same stun.
    if (monster.Stunned())
        for (const EffectKey* key :
            effects.GetEffectsByKey("stunned_monster_extra_gold"_sym, ParentMode::IncludeParents))
            if (Happens(*key))
                bonus += Percent(*key);
    // One stack of either kind is enough, and having both doesn't pay twice.
    if (monster.StunStacks() >= 1 || monster.SlowStacks() >= 1)
        for (const EffectKey* key :
            effects.GetEffectsByKey("increase_monster_with_stun_or_slow_gold"_sym, ParentMode::IncludeParents, &query))
            bonus += Percent(*key);
    return bonus;
}

}

// Works through one death in a fixed order: gold, listeners, removal, drops, quest progress. A
// death may cause others, which come through here again before the first is finished, so
// killsInProgress counts the depth. Only when it is back at zero do the gone monsters go to the
// pool.
void Area::MonsterKilled(Monster& monster, const LastHitInfo& blow, bool shouldDeactivate)
{
    monster.SetHadAreaKillPass(true);
    if (killsInProgress == 0)
        initialMonsterKilled = &monster;
    {
        // Raises the depth for this block and puts it back at its end, so the test below sees the
        // outer value.
        const base::Scoped deaths(killsInProgress, killsInProgress + 1);
        ++monstersKilled;
        ++monstersKilledOrBoss;
        // Computed before the monster is deactivated, as it reads the monster's effects and
        // position.
        const Quad gold = monster.BlockGold() ? Quad() : CreateGoldFromMonster(monster, blow.Hero);
        ActiveCampaignEventDispatcher& events = gameController.ActiveCampaign().EventDispatcher();
        events.FirePreMonsterKilledPreDeactivate(monster, blow, gold);
        events.FireMonsterKilledPreDeactivate(monster, blow, gold);
        // Held by a reference of its own, because it is still needed after the monster has been
        // deactivated.
        const Ref<MonsterDef> def = &monster.Def();
        // The effect keys must stay for now: QuestRewardMultiplier reads them to reward an
        // effect's owner. They are cleared once AddQuestGoobers is done. The check for new spawns
        // is put off to the end of this method.
        if (shouldDeactivate)
            DeactivateMonster(monster, {.ClearEffectKeys = false, .CheckNewSpawns = false});
        if (def->SpawnDoodadOnDeath)
            AddDoodad(def->SpawnDoodadOnDeath->GraphicId, monster.Position(), monster.ZOffset(),
                DoodadPositionType::Scrolling, def->SpawnDoodadOnDeath->Sequence, false);
        if (def->SpecialGoober && !areaLevel->IsComplete())
            gameController.GetGooberManager().AddSpecialGoober(Whole(monster.GoldPosition()), *def->SpecialGoober);
        // May kill all the others, whose deaths can then be reported inside this one.
        CheckAreaKillAllFlags(monster);
        // Has to come before AddQuestGoobers, which ends in CheckBossChest, and that acts only in
        // the state set here.
        ExpectBossChest();
        AddQuestGoobers(monster, blow);
        if (shouldDeactivate)
            monster.ClearEffectKeys();
        if (!gameController.GameInstance().InOfflineMode())
            AddEventGoobers(monster);
        events.FireMonsterKilled(monster);
        // The count starts again once the last boss and everything around it is dead.
        if (areaLevel->IsBossArea() && standardGenerator->LastBossKilledFlag && AllMonstersDead())
            monstersKilledOrBoss = 0;
    }
    // Nested deaths skip this part, since the outer ones may still use the monsters in the list.
    if (killsInProgress == 0) {
        initialMonsterKilled = nullptr;
        // A leaving monster may end others, which are added to the list again.
        std::vector<Ref<Monster>>& waiting = gameController.GetSimContext().Get<GoneMonsters>().Monsters;
        // The list is taken out whole, so monsters added during the loop go into a fresh one and
        // don't disturb it.
        std::vector<Ref<Monster>> gone = std::exchange(waiting, {});
        for (const Ref<Monster>& monster : gone)
            monsterPool->ReturnObject(monster);
        gone.clear();
        // Nothing was added meanwhile, so the emptied vector goes back with its buffer and the
        // next deaths need no new one.
        if (waiting.capacity() == 0)
            waiting = std::move(gone); // keeps its memory
    }
    // Reached by nested deaths as well, so both checks may run several times for one blow.
    CheckNewSpawns();
    CheckStartBackgroundAfterAttacks();
}

void Area::RemoveMonsterFromActiveList(Monster& monster)
{
    // The list may hold the last reference, so the monster needs one here before it is erased.
    const Ref<Monster> gone = &monster;
    std::erase(activeMonsters, gone);
    // During a death listeners may still look at the monster, so it waits in the list that
    // MonsterKilled empties. Outside of one it can go to the pool at once.
    if (killsInProgress > 0)
        gameController.GetSimContext().Get<GoneMonsters>().Monsters.push_back(gone);
    else
        monsterPool->ReturnObject(gone);
    OnMonsterOffscreen();
}

// True for an empty list too. Monsters that are dead but still listed don't count as alive.
bool Area::AllMonstersDead() const
{
    return std::ranges::all_of(activeMonsters, [](const Monster* monster) { return monster->IsDead(); });
}

// --- Gold

Quad Area::GetMonsterDefBaseGoldValue(MonsterDef& def) const
{
    const Quad multiplier = gameController.ActiveCampaign().GoldMultiplier();
    Quad gold = def.Gold * multiplier;
    const GameRules* const rules = gameController.CurrentRules();
    if (rules && rules->GoldMultiplierByArea)
        if (const GoldMultiplierByAreaInfo* change = rules->GoldMultiplierByArea->CurrentChange())
            gold *= change->Multiplier;
    // A monster that is worth anything pays at least 1 unless the multiplier is zero: 1 gold at a
    // multiplier of 0.2 gives 1, not 0.2. A definition with no gold stays at 0.
    return def.Gold > 0 && gold < 1 && multiplier > 0 ? Quad(1) : gold;
}

// Pays by the monster's own definition. The longer form takes the definition apart from the
// monster, so one monster can pay what another is worth.
Quad Area::CreateGoldFromMonster(Monster& monster, Hero* killer)
{
    return CreateGoldFromMonster(monster, monster.Def(), killer);
}

// Adds up gold in two parts. Multipliers change the gold itself, while bonuses are summed and
// applied once at the end, so 0.2 and 0.3 give half as much again. The two parts fall as separate
// goobers, and the total is returned.
Quad Area::CreateGoldFromMonster(Monster& monster, MonsterDef& def, Hero* killer)
{
    ActiveCampaignData& campaign = gameController.ActiveCampaign();
    ActiveCampaignEventDispatcher& events = campaign.EventDispatcher();
    const EffectKeyQueryParams& query = gameController.ControllerQueryParams();
    const EffectKeyCollection& effects = monster.EffectKeys();
    constexpr ParentMode withParents = ParentMode::IncludeParents;

    Quad gold = GetMonsterDefBaseGoldValue(def);
    // Matching keys multiply each other: two of 50 percent give 1.5 times 1.5, or 2.25. The tags
    // are read from the monster's own definition, even if another one sets the pay.
    for (const EffectKey* key : effects.GetEffectsByKey("increase_monster_with_tags_gold"_sym, withParents,
             &gameController.ControllerIncludeBenchedAndDeadHeroesQueryParams()))
        if (key->Data().Has("tag_expression"_sym)
            && monster.Def().ParseTagExpression(SafeRead::GetString(key->Data(), "tag_expression"_sym)))
            gold *= 1 + Percent(*key);

    // Not touched by the fixed sum for the first hero below, so a bonus can still come on top of
    // that.
    Quad bonus = BonusOf(monster, query);

    // The first hero costs what the first monsters leave.
    if (areaLevel->Level() == 1 && gameController.TutorialActive() && !def.TreasureMonster
        && gameController.GetTutorialController()->AtOrPastState("recruit_pobbin")
        && gameController.GetUserData().IsFirstPlaythrough())
        gold = 3;

    // For the named hero an amount of 200 doubles the gold. With all_else_zero any other death,
    // also one without a killer, pays nothing, and later keys can't raise the gold again as they
    // multiply.
    for (const EffectKey* key : effects.GetEffectsByKey("hero_flat_gold_multiplier"_sym, withParents, &query)) {
        if (killer && SafeRead::Int(key->Data(), "hero_id"_sym) == killer->Def().ID)
            gold *= Percent(*key);
        else if (SafeRead::Bool(key->Data(), "all_else_zero"_sym))
            gold = 0;
    }

    // The fraction is cut off, so a gold multiplier of 2.5 makes 7 drops and a small one still
    // makes 1.
    std::int32_t drops = def.Boss ? 20 : std::max(1, std::int32_t(def.GoldMultiplier * 3));
    // The definition's limit can lower the number but not raise it.
    drops = std::min(drops, def.GooberCountMax.value_or(drops));
    const Vector2 place = Whole(monster.GoldPosition() + Vector2{0, monster.Def().GoldDropOffsetY});
    if (killer) {
        // Adds to the shared bonus and reports the key's part for the killer. That part is taken
        // from the gold before bonuses: 10 percent of 200 reports 20, whatever other keys add.
        const auto reward = [&](const EffectKey& key) {
            const Quad percent = Percent(key);
            bonus += percent;
            if (const Quad extra = Quad::Round(gold * percent); extra > 0)
                events.FireKillingBlowGold(*killer, extra, key.Source());
        };
        for (const Symbol name : {"hero_kills_gold_mult_per_mark_of_ki"_sym, "hero_kills_gold_mult"_sym})
            for (const EffectKey* key : killer->EffectKeys().GetEffectsByKey(name, withParents, &query))
                reward(*key);
        // Several keys may pay, but the picture is shown once.
        bool ownerRewarded = false;
        // The roll comes second, so it is made just for keys that could reward this killer.
        for (const EffectKey* key : effects.GetEffectsByKey("owner_killing_blow_gold_bonus"_sym, withParents, &query))
            if (RewardsOwner(*key, monster, *killer) && Happens(*key)) {
                reward(*key);
                ownerRewarded = true;
            }
        if (ownerRewarded)
            ShowKillingBlow(place);
    }
    // The keys are summed from 0 and given in percent: 50 and 25 add 0.75 to the bonus.
    if (def.Boss)
        bonus += campaign.EffectKeys().GetEffectKeyValue(
                     "boss_gold_mult"_sym, {}, 0, EffectKeyCombineMode::Additive, query)
            / 100;

    // With 200 gold and a bonus of 0.5 this is 300: the 200 fall in the usual number of drops, and
    // the other 100 in a single goober of their own.
    const Quad total = gold * (1 + bonus);
    events.FireMonsterGold(total, drops, place);
    GooberManager& goobers = gameController.GetGooberManager();
    if (gold > 0) {
        // Richer monsters scatter their gold wider, within limits. A multiplier of 2 gives a width
        // of 50, and a height of 140 that is cut to 100.
        const std::int32_t width = std::clamp(std::int32_t(def.GoldMultiplier * 25), 25, 70);
        const std::int32_t height = std::clamp(std::int32_t(def.GoldMultiplier * 70), 70, 100);
        goobers.AddGoldGoobers(Quad::Round(gold), place, drops, width, height, def.Boss ? 0.05f : 0);
        events.FireInstrumentMonsterGoldGained(def, Quad::Round(total));
    }
    if (bonus > 0)
        goobers.AddGoldGoobers(Quad::Round(gold * bonus), Whole(monster.Position()), 1, 60, 170, 0, true);
    return total;
}

void Area::ShowKillingBlow(Vector2 place)
{
    if (gameController.GameInstance().IsHeadless())
        return;
    const Ref<engine::Drawable> graphic = engine::Drawable::GetPoolDrawable();
    graphic->LoadFromGraphicName("Effect_KillingBlow_Gold");
    graphic->SetStopAtEnd(true);
    // The picture cleans up after itself: it leaves the layer before the pool gets it, so the pool
    // doesn't receive a drawable that is still shown.
    graphic->AnimationCompleted = [](engine::Drawable& shown) {
        shown.RemoveFromParent();
        engine::Drawable::ReturnPoolDrawable(&shown);
    };
    graphic->SetPosition(place);
    graphic->SetZ(place.y + 1);
    graphic->gotoAndPlay(1);
    MonsterLayer().addChild(graphic);
}

// --- Deaths that end a wave

// True if the last boss, or the last static monster where that counts, took all others along.
bool Area::CheckAreaKillAllFlags(const Monster& monster)
{
    // Works out whether any living monster of the same kind is left. The list may still hold dead
    // ones, which is why each is tested.
    const AreaDef& area = areaLevel->GetAreaDef();
    const QuestTypes quest = area.GetQuestDef()->QuestType;
    const auto lives = [&](auto kind) {
        return std::ranges::any_of(activeMonsters, [&](const Monster* one) { return !one->IsDead() && kind(*one); });
    };
    // In boss quests the others are left alive, since there the quest itself waits until all are
    // dead.
    if (monster.Def().Boss && quest != QuestTypes::Boss && !lives([](const Monster& one) { return one.Def().Boss; })) {
        // Moves the wave count to the last boss wave, as this boss ends the waves.
        if (area.HasBossWaves() && quest == QuestTypes::KillStaticMonsters)
            standardGenerator->WaveNumber = standardGenerator->NumBossWaves;
        KillAllMonsters();
        return true;
    }
    if (monster.IsStaticMonster() && area.KillAllEvent == "static_monsters_dead"
        && !lives([](const Monster& one) { return one.IsStaticMonster(); })) {
        KillAllMonsters();
        return true;
    }
    return false;
}

// Marks that a chest may follow, for a boss on the highest level the party has reached and not
// offline. Calling it again changes nothing, and other chest states are left alone.
void Area::ExpectBossChest()
{
    if ((bossChestState == BossChestStates::None || bossChestState == BossChestStates::WaitingForBossDefeated)
        && !gameController.GameInstance().InOfflineMode() && areaLevel->IsBossArea()
        && areaLevel->Level() == gameController.ActiveCampaign().HighestAvailableAreaLevel())
        bossChestState = BossChestStates::WaitingForBossDefeated;
}

// --- Quests

void Area::AddQuestGoobers(Monster& monster, const LastHitInfo& blow)
{
    if (areaLevel->IsComplete())
        return;
    const Ref<MonsterDef> def = &monster.Def();
    const QuestDef& quest = *areaLevel->GetAreaDef().GetQuestDef();
    const GameRules& rules = *gameController.CurrentRules();
    // The buff falls if this monster died within the allowed time. Without such a time in the rule
    // nothing falls.
    const MonsterDropBuffData* const drop = rules.MonsterDropsBuff;
    if (drop && drop->MonsterID == def->ID && drop->AllowedKillTime && monster.TimeAlive() <= *drop->AllowedKillTime)
        if (BuffDef* buff = OstvarsGameDataSet::Instance().GetBuffDefByID(drop->BuffID))
            gameController.GetGooberManager().AddBuffGoober(
                gameController.GameInstance().BuffHandler().AddBuffForPickup(*buff), Whole(monster.Position()), 25, 70,
                0);

    const Ref<AreaLevel> level = areaLevel; // an unwatched party enters the next one as soon as this one is complete
    // Worked out for each kill in an unfinished level, even if the quest doesn't want this
    // monster.
    const std::int32_t multiplier = QuestRewardMultiplier(monster, blow.Hero);
    // An empty list of monsters in the quest means that any will do.
    const bool wanted = (quest.MonsterIDs.Count() == 0 || quest.MonsterIDs.Contains(def->ID)) && def->CountsForQuests
        && !monster.BlockQuestProgress();
    // Read before any progress is made, so the switch decides by how things stood at this death.
    const bool lastBossKilled = standardGenerator->LastBossKilledFlag;
    switch (quest.QuestType) {
    case QuestTypes::Collect:
        // Unwanted monsters are reported too, so the level hears of each kill in a collecting
        // quest.
        if (wanted)
            SpawnQuestLoot(monster, multiplier);
        else
            areaLevel->MonsterNotConsideredForQuestLoot();
        break;
    case QuestTypes::Kill:
        // Adds the progress in steps and stops as soon as the quest is done. A multiplier of 3
        // with a quest multiplier of 2 adds 6 if that much is left. The kept level is used because
        // areaLevel may already be the next one.
        if (wanted && !blow.KilledByAreaChange)
            for (std::int32_t i = 0; i < multiplier && level->QuestRemaining() > 0; ++i)
                level->AddQuestProgress(def->KillQuestMultiplier);
        break;
    case QuestTypes::Boss:
        // No more should spawn while the rest of the last wave is fought.
        if (areaLevel->QuestRemaining() == 1 && def->Boss && lastBossKilled)
            for (const auto& [name, spawner] : spawners)
                spawner->Pause("last_boss_killed"_sym);
        // Each boss but the last counts at once. The last step waits until the last boss and all
        // others are dead, so it may come with the death of a monster that is no boss. With three
        // bosses the first two add 1 each.
        if (areaLevel->QuestRemaining() > 1 && def->Boss)
            areaLevel->AddQuestProgress(1);
        else if (lastBossKilled && AllMonstersDead()) {
            DropBossBuff(monster); // first, because an unwatched party moves on at once
            areaLevel->AddQuestProgress(areaLevel->QuestRemaining());
            // Takes back the pause from above, under the same name, so the spawners aren't held
            // once the quest is done.
            for (const auto& [name, spawner] : spawners)
                spawner->Resume("last_boss_killed"_sym);
        }
        break;
    case QuestTypes::CollectFromMonster:
        // Here the monster itself decides through its definition, not the quest's list. Its own
        // picture can stand in for the quest item's.
        if (def->IsQuestCollectMonster)
            SpawnQuestLoot(
                monster, multiplier, quest.UseMonsterAsQuestGoober ? std::optional(def->Graphic) : std::nullopt);
        break;
    case QuestTypes::KillStaticMonsters:
        // Counts one for each static monster: neither the multiplier nor the definition's
        // CountsForQuests plays a part.
        if (monster.IsStaticMonster() && (quest.MonsterIDs.Count() == 0 || quest.MonsterIDs.Contains(def->ID)))
            areaLevel->AddQuestProgress(1);
        break;
    case QuestTypes::Tutorial:
        break;
    }
    // Comes after the progress, since it needs a quest with nothing left to do.
    CheckBossChest();
}

std::int32_t Area::QuestRewardMultiplier(Monster& monster, Hero* killer)
{
    std::vector<EffectKey*> sources; // keys that change the multiplier
    Quad multiplier = 1;
    const EffectKeyQueryParams& query = gameController.ControllerQueryParams();
    const EffectKeyCollection& campaign = gameController.ActiveCampaign().EffectKeys();
    // Runs apply on each key of that name and notes the keys that changed the result, to be
    // reported below. Without onlyAllowed the keys come unfiltered, and byChance then tests them
    // itself.
    const auto each = [&](const EffectKeyCollection& keys, Symbol name, bool onlyAllowed, auto apply) {
        for (EffectKey* key : keys.GetEffectsByKey(name, ParentMode::IncludeParents, onlyAllowed ? &query : nullptr)) {
            const Quad before = multiplier;
            apply(*key);
            if (multiplier != before)
                sources.push_back(key);
        }
    };
    // A chance of 150 % to double means: doubled, and tripled every other time.
    const auto byChance = [&](EffectKey& key, Symbol amountKey) {
        if (!key.AllowForQuery(query))
            return;
        const double chance = double(key.GetDefaultComputedAmount(amountKey)) / 100;
        // Splits the chance into a sure part and one to roll for. With 150 percent and a mult of
        // 2, chance is 1.5, sure is 1 and extra is 2: a roll below 0.5 gives 3, otherwise 2. With
        // 50 percent sure is 0, and the result is 2 or 1. The lower bound keeps a chance of 0 from
        // making sure negative.
        const double sure = std::max(0.0, std::ceil(chance) - 1);
        const double extra = SafeRead::Double(key.Data(), "mult"_sym) - 1 + sure;
        multiplier *= engine::Utils::RandomDouble() < chance - sure ? extra + 1 : extra;
    };

    each(campaign, "chance_multiply_monster_quest_rewards"_sym, false,
        [&](EffectKey& key) { byChance(key, "chance"_sym); });
    // A key without a time limit works however long the monster has been on screen.
    each(campaign, "chance_multiply_monster_quest_rewards_new"_sym, false, [&](EffectKey& key) {
        if (!key.Data().Has("optional_within_time"_sym)
            || monster.TimeAliveOnScreen() <= SafeRead::Float(key.Data(), "optional_within_time"_sym))
            byChance(key, "amount"_sym);
    });
    each(campaign, "multiply_tagged_monster_quest_rewards"_sym, true, [&](EffectKey& key) {
        if (monster.Def().ParseTagExpression(SafeRead::GetString(key.Data(), "tag"_sym)))
            multiplier *= SafeRead::Double(key.Data(), "mult"_sym);
    });
    if (monster.IsFavoredFoe())
        each(campaign, "chance_multiply_favored_foe_quest_rewards"_sym, true,
            [&](EffectKey& key) { byChance(key, "amount"_sym); });
    if (killer) {
        // The amount is what is added: 50 multiplies by 1.5.
        each(killer->EffectKeys(), "killing_blow_quest_mult"_sym, true,
            [&](EffectKey& key) { multiplier *= Percent(key) + 1; });
        // These keys sit on the monster, so its effects must not have been cleared yet.
        each(monster.EffectKeys(), "owner_killing_blow_quest_mult"_sym, true, [&](EffectKey& key) {
            if (RewardsOwner(key, monster, *killer) && Happens(key))
                multiplier *= SafeRead::Double(key.Data(), "mult"_sym);
        });
    }
    // Listeners hear of the keys only if some changed the multiplier, not with every kill.
    if (!sources.empty())
        gameController.ActiveCampaign().EventDispatcher().FireAreaQuestRewardsChanged(*areaLevel, sources);
    // Rounded down once, at the end, so fractions can add up first: 1.5 alone gives 1, but 1.5
    // times 1.5 is 2.25 and gives 2.
    return std::int32_t(Quad::Floor(multiplier));
}

void Area::SpawnQuestLoot(Monster& monster, std::int32_t amount, std::optional<std::int32_t> graphicID)
{
    const QuestDef& quest = *areaLevel->GetAreaDef().GetQuestDef();
    // The level turns the multiplier into a number of items. When collecting from certain monsters
    // the multiplier is the number itself.
    if (quest.QuestType != QuestTypes::CollectFromMonster)
        amount = areaLevel->SpawnNextQuestLoot(amount);
    const auto aside = [] { return std::trunc(engine::Utils::RandomFloatInRange(-40, 40)); };
    // Kept because areaLevel may point to the next level once the last item is in, and the loop
    // has to ask the old one.
    const Ref<AreaLevel> level = areaLevel;
    for (std::int32_t i = 0; i < amount && !level->IsComplete(); ++i) { // an unwatched party collects them at once
        Vector2 place = Whole(monster.GoldPosition());
        // The first item falls on the spot and the others up to 40 to each side, so they don't
        // cover each other.
        if (i > 0) {
            place.x += aside();
            place.y += aside();
        }
        gameController.GetGooberManager().AddQuestGoober(graphicID.value_or(quest.QuestItemGraphic), place);
    }
}

void Area::DropBossBuff(Monster& monster)
{
    const BossDropBuffData* const drop = gameController.CurrentRules()->BossDropsBuff;
    const std::int32_t level = areaLevel->Level();
    BuffDef* const buff = drop ? OstvarsGameDataSet::Instance().GetBuffDefByID(drop->BuffID) : nullptr;
    // An interval of 0 switches the drop off and must be tested before the division. With 5 the
    // buff comes on levels 5, 10, 15 and so on.
    if (!buff || drop->Every == 0 || level % drop->Every != 0)
        return;
    UserInstanceBuffHandler& buffs = gameController.GameInstance().BuffHandler();
    // This kind has to be picked up. The code below is for buffs that work at once.
    if (!drop->Instant) {
        gameController.GetGooberManager().AddBuffGoober(
            buffs.AddBuffForPickup(*buff), Whole(monster.Position()), 25, 70, 0);
        return;
    }
    const Json& rule = drop->NumStacksRule;
    const Symbol byLevels = "current_non_boss_levels"_sym;
    // Counts the levels so far without every fifth: level 50 gives 50 less 10, so 40 stacks. Any
    // other value in the rule gives 1.
    std::int32_t stacks = SafeRead::GetSymbol(rule, "value"_sym, byLevels) == byLevels ? level - level / 5 : 1;
    // In this style the active stacks are topped up to the number: with 40 wanted and 15 active 25
    // are added, and with more than 40 active the loop doesn't run. In other styles all are added.
    if (SafeRead::GetSymbol(rule, "add_style"_sym, "min"_sym) == "min"_sym)
        stacks -= buffs.GetActiveBuffStacks(buff->ID);
    for (; stacks > 0; --stacks)
        buffs.ActivateNonInventoryBuff(*buff, buff->Duration, buff->Duration, false, false, true);
}

// After the last boss of a level that is new to the party.
void Area::CheckBossChest()
{
    // Each condition must hold: a boss level with its quest done, its chest still to come, the
    // last boss dead and the party online. ExpectBossChest has set the state earlier in the same
    // death.
    if (!areaLevel->IsBossArea() || areaLevel->QuestRemaining() > 0 || !bossStillHasChest
        || bossChestState != BossChestStates::WaitingForBossDefeated || !standardGenerator->LastBossKilledFlag
        || gameController.GameInstance().InOfflineMode())
        return;
    // From level 100 on, a boss beaten in under 10 seconds counts for a statistic.
    if (areaLevel->Level() > 99 && secondsSinceStarted < 10) {
        UserStatHandler& stats = gameController.GetUserData().StatHandler();
        ++stats.Level100BossQuickBeat;
        stats.StatChanged("Level100BossQuickBeat"_sym);
    }
    const SkipBossLootInfo* const loot
        = gameController.CurrentRules()->SkipBossLoot->GetChangeAtArea(areaLevel->Level());
    if (loot && loot->Skip) {
        // Put back before the party moves on, so the next level doesn't start out waiting for this
        // boss.
        bossChestState = BossChestStates::None;
        GotoNextArea(false);
    } else
        CheckForBossLoot();
}

void Area::AddEventGoobers(Monster& monster)
{
    SpecialEventHandler* const event = gameController.GetUserData().SpecialEvents().GetActiveEvent();
    // The handler is asked for its count last, and only if the event has a token to show. One
    // goober falls, however high the count.
    if (event && event->EventToken && event->CheckAndGetSpawnedTokenCount(gameController) > 0)
        gameController.GetGooberManager().AddEventGoober(
            event->EventID, event->EventToken->GraphicID, Whole(monster.GoldPosition()));
}

// --- The background stands still while monsters attack

void Area::AttackingMonstersChanged(std::int32_t reached)
{
    // A monster has arrived, so a restart that was already planned is called off.
    if (reached > 0)
        backgroundTimer.Stop();
    if (!AllowAreaToPauseBackground)
        return;
    // With nobody attacking this tries to start the background again. It also comes here if the
    // background is paused already, which keeps the pause from being set twice.
    if (reached < 1 || pausedForAttacks)
        return CheckStartBackgroundAfterAttacks();
    pausedForAttacks = true;
    background->Pause("under_attack"_sym);
    backgroundOverlay->Pause("under_attack"_sym);
}

void Area::CheckStartBackgroundAfterAttacks()
{
    const Formation& formation = gameController.GetFormation();
    // MonsterKilled calls this after each death too, so it must do nothing while the background
    // runs, a monster attacks or the restart is already planned.
    if (!pausedForAttacks || formation.AttackingMonstersReached() || backgroundTimer.Active())
        return;
    const FormationSlot* const target = formation.GetAttackTarget(AttackTarget::FRONT);
    // Without a target in front the formation's right edge is the line to measure from.
    const float line = target ? target->SlotBasePosition().x : formation.FormationBounds().Right();
    const Monster* const front = GetFrontMonster({.CheckQueuedDamage = true});
    // Starts if the way is clear. With the line at 400 a front monster at 480 or beyond lets the
    // background go, and one at 450 holds it until the next call.
    if (!front || front->X() >= line + 80)
        backgroundTimer.Start(1, Bind<&Area::StartBackgroundAfterAttacks>(this));
}

void Area::StartBackgroundAfterAttacks()
{
    // Lets the next attack pause the background again.
    pausedForAttacks = false;
    ResumeBackgrounds("under_attack"_sym);
}

void Area::BackgroundRegionsChanged()
{
    const bool pause = background->CheckEffectPause();
    // Acts on changes alone, so pause and resume come in pairs. Where the area may not pause the
    // background, a new pause is refused, but one already set can still end.
    if (pause == pausedForRegion || (pause && !AllowAreaToPauseBackground))
        return;
    pausedForRegion = pause;
    // Uses another name than the pause for attacks, as the two can overlap and each is ended by
    // its own method.
    if (pause)
        PauseBackgrounds("bg_region"_sym);
    else
        ResumeBackgrounds("bg_region"_sym);
}

}
