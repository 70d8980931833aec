/*
 * Runs one battle area at a time, from its scenery and effects to the spawners and generators that
 * fill it with monsters. Setup subscribes to effect and formation events once; Init then takes a
 * level, clears what the last one left and builds backgrounds, doodads and static monsters for it.
 * Activate follows Init, because the spawners it creates look up those doodads and static monsters
 * by name, and the generators in turn look up the spawners. Clear and Deactivate undo this: the
 * first empties the maps and sends the monsters away, while the second stops everything but keeps
 * the entries. Listeners that come and go with a level are guarded by flags, so repeated calls
 * neither double nor lose them.
 */
#include "game/battle/area.h"

#include "base/clock.h"
#include "base/scoped.h"
#include "base/text.h"
#include "engine/core/sound_player.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/node/drawable.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/object_pool.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_click_rate_controller.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/favored_foes_handler.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/additional_monster_effects.h"
#include "game/battle/monsters/constant_monster_generator.h"
#include "game/battle/monsters/magic_monster_spawner.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_spatial_hash.h"
#include "game/battle/monsters/ogre_howdah_monster_spawner.h"
#include "game/battle/monsters/standard_monster_generator.h"
#include "game/battle/monsters/standard_monster_spawner.h"
#include "game/battle/monsters/t_rex_monster_spawner.h"
#include "game/battle/monsters/timed_option_monster_generator.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/battle/background_def.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/hud/topbar/active_buff_box.h"
#include "game/hud/topbar/active_buffs_bar2.h"
#include "game/hud/topbar/top_bar.h"
#include "game/hud/ui_controller.h"
#include "game/rules/game_rules.h"
#include "game/tutorial/tutorial_events.h"
#include "game/tutorial/tutorial_state_def.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_options.h"
#include "game/user/features/user_time_gate_handler.h"
#include "game/user/party/user_instance_reset_handler.h"
#include "game/visuals/background/distraction_controller.h"
#include "game/visuals/background/paralax_background.h"
#include "game/visuals/background/scrolling_background_layer.h"

namespace game
{

namespace
{

// The distance from the right edge at which monsters have walked in.
constexpr float transitionDistance = 100;

// Gives callers something to loop over even when the definition has no dictionary: they then get a
// shared empty one and the loop does nothing. Otherwise the result refers to the dictionary of
// data, which must outlive the loop.
const Json::Dictionary& Entries(const Json& data)
{
    static const Json::Dictionary none;
    return data.AsDictionary() ? *data.AsDictionary() : none;
}

}

// The standard generator and spawner are made once here and used again by later activations,
// whereas the others are made anew from each area's definition.
Area::Area(OstvarsGameController& controller)
    : gameController(controller),
      effectKeys(New<EffectKeyCollection>(&controller.ActiveCampaign(), this)),
      monsterPool(New<engine::ObjectPool<Monster, OstvarsGameController&>>()),
      spatialHash(New<MonsterSpatialHash>(controller)),
      favoredFoes(New<FavoredFoesHandler>(*this, controller)),
      clickRate(New<AreaClickRateController>()),
      background(New<ParalaxBackground>(&controller)),
      backgroundOverlay(New<ParalaxBackground>(&controller)),
      distractions(New<DistractionController>(*this)),
      clickRegion(New<engine::Drawable>()),
      standardGenerator(New<StandardMonsterGenerator>()),
      standardSpawner(New<StandardMonsterSpawner>())
{
    controller.RegisterClearable(*monsterPool);
    // These timers share one condition, so they advance only while the controller reports its game
    // instance as running.
    for (engine::SimpleTimer* timer : {&sackTimer, &backgroundTimer, &wipeTimer, &bossLootTimer, &bossCompleteTimer})
        timer->PlayCondition = Bind<&OstvarsGameController::GameInstanceRunning>(&controller);

    // Distraction spots are taken from the main background alone, while changed effect regions are
    // heard from the overlay as well.
    background->OnDistractionReady().Add(Bind<&DistractionController::DistractionSpotAvailable>(distractions.Get()));
    background->OnEffectRegionsChanged.Add(Bind<&Area::BackgroundRegionsChanged>(this));
    backgroundOverlay->OnEffectRegionsChanged.Add(Bind<&Area::BackgroundRegionsChanged>(this));
    const OstvarsGameScreen& screen = controller.GameScreen();
    screen.AreaBackgroundLayer().addChild(background);
    screen.AreaForegroundLayer().addChild(&background->ForegroundLayer());
    // Index 0 puts the region before whatever the click layer already holds, so it does not cover
    // those children.
    screen.ClickLayer().addChildAt(clickRegion, 0);

    engine::MouseUpdater::Instance().MouseDown.Add(Bind<&Area::CheckAreaClicked>(this));
    controller.ActiveCampaign().EventDispatcher().AdventureReset.Add(Bind<&Area::AdventureReset>(this));
    controller.OnPause.Add(Bind<&Area::GamePaused>(this));
    controller.OnResume.Add(Bind<&Area::GameResumed>(this));
}

void Area::Setup()
{
    // The exchange yields the old value, so the first call goes on and later ones return. A second
    // pass would add each callback again and handle each event twice.
    if (std::exchange(isSetUp, true))
        return;
    effectKeys->EffectKeyAdded.Add(Bind<&Area::AreaEffectKeyAdded>(this));
    effectKeys->EffectKeyRemoved.Add(Bind<&Area::AreaEffectKeyRemoved>(this));
    effectKeys->EffectKeyAmountChanged.Add(Bind<&Area::HealthEffectsChanged>(this));
    effectKeys->AddCallback("monster_health_mod"_sym, Bind<&Area::HealthEffectsChanged>(this));
    // Called directly once, so that monsterHealthFactor has a value before the first effect key
    // changes.
    HealthEffectsChanged();
    // Not only while an area is there: abilities begin before the first one, and may end between two.
    EffectKeyCollection& campaign = gameController.ActiveCampaign().EffectKeys();
    campaign.EffectKeyAdded.Add(Bind<&Area::CampaignEffectKeyAdded>(this));
    campaign.EffectKeyRemoved.Add(Bind<&Area::CampaignEffectKeyRemoved>(this));
    gameController.GetFormation().OnAttackingMonstersChanged.Add(Bind<&Area::AttackingMonstersChanged>(this));
    standardGenerator->Setup(gameController);
    standardSpawner->Setup(gameController);
    // Boss completion is polled by a looping timer that runs on across areas; the play condition
    // from the constructor holds it back while the instance is not running.
    bossCompleteTimer.Start(30, Bind<&Area::CheckBossComplete>(this), engine::Repeat::Loop);
    favoredFoes->Setup();
}

void Area::Teardown()
{
    effectKeys->ClearEffectKeys();
}

// --- Effects of the area

void Area::HealthEffectsChanged()
{
    const Quad factor
        = effectKeys->GetEffectChainValue("monster_health_mod"_sym, 1, gameController.ControllerQueryParams());
    // Keeps the factor above zero, however strong the reductions are: a chain value of 0.25 stays
    // 0.25, but 0 or -0.5 becomes 0.000001.
    monsterHealthFactor = Quad::Max(factor, 1e-6);
}

// Turns a key that carries a list of monster effects into one object and hands it on under the
// key's source. Keys from another collection, with another name or without a list are ignored.
void Area::AreaEffectKeyAdded(EffectKeyCollection& holder, EffectKey& key)
{
    if (&holder != effectKeys || key.Key() != "additional_monster_effects"_sym)
        return;
    const Json::List* effects = key.Data()["effects"_sym].AsList();
    if (!effects)
        return;
    const Ref<AdditionalMonsterEffects> added = New<AllMonsterAdditionalEffects>(*effects, true, true);
    // Stored under the address of the key and not its name, so two keys of the same kind are told
    // apart when one of them goes.
    effectsOfKeys[&key] = added;
    AddAdditionalMonsterEffects(key.Source(), added);
}

// Finds the object made when the key was added. Keys that never produced one have no entry, so no
// second check of the name is needed.
void Area::AreaEffectKeyRemoved(EffectKeyCollection& holder, EffectKey& key)
{
    if (&holder != effectKeys)
        return;
    // The local reference keeps the object alive after its map entry is gone, until the removal
    // below has used it.
    if (const Ref<AdditionalMonsterEffects> added = effectsOfKeys.Get(&key)) {
        effectsOfKeys.Remove(&key);
        RemoveAdditionalMonsterEffects(key.Source(), *added);
    }
}

void Area::HearEffects(bool hear)
{
    // Asking for the state already held does nothing, so Clear may switch listening off twice in a
    // row and Init never adds the callback a second time.
    if (std::exchange(hearsEffects, hear) == hear)
        return;
    EffectKeyCollection& campaign = gameController.ActiveCampaign().EffectKeys();
    const Symbol slowsFarthest = "farthest_monster_move_speed_reduce"_sym;
    if (hear)
        campaign.AddCallback(slowsFarthest, Bind<&Area::UpdateFarthestMonsterSpeed>(this));
    else
        campaign.RemoveCallback(slowsFarthest, Bind<&Area::UpdateFarthestMonsterSpeed>(this));
}

void Area::CampaignEffectKeyAdded(EffectKeyCollection&, EffectKey& key)
{
    // The parent handler serves as the owner of the distractions; the removal below passes the
    // same handler to take away just these.
    if (key.Key() == "additional_distractions"_sym)
        distractions->AddDistractionsFromEffect(
            key.ParentEffectKeyHandler(), SafeRead::ListInt(key.Data(), "distractions"_sym));
}

void Area::CampaignEffectKeyRemoved(EffectKeyCollection&, EffectKey& key)
{
    if (key.Key() == "additional_distractions"_sym)
        distractions->RemoveDistractionsFromEffect(key.ParentEffectKeyHandler());
}

void Area::ApplyAreaEffects()
{
    // Undoes the effects of the previous level before new ones are applied. The list is emptied
    // first, so code reached from UnApplyDestroy finds no half-undone entries in it.
    for (const Ref<Effect>& effect : std::exchange(areaLevelEffects, {}))
        effect->UnApplyDestroy();
    for (const Json& data : areaLevel->GetAreaDef().AreaEffects) {
        const Ref<EffectDef> def = EffectDef::GetEffectDefFromJSONObject(data);
        if (!def)
            continue;
        const Ref<Effect> effect = New<Effect>(&gameController, &gameController.ActiveCampaign(), def, this);
        // Kept whether or not its requirements are met, since they may be checked again later; the
        // next call therefore undoes every effect made here.
        areaLevelEffects.push_back(effect);
        effect->CheckRequirementsAndApply();
    }
}

// --- A level begins

void Area::Init(AreaLevel& level, bool wasUserAction)
{
    // The note's ending still names the level being left, because areaLevel changes further down:
    // going from 4 to 5 while active logs "Init 5 (active, level 4)".
    Note(base::Concat("Init ", level.Level(), wasUserAction ? " by the player" : ""));
    inCinematic = false;
    GameRules* const rules = gameController.CurrentRules();
    // Without rules nothing is cleared or replaced, so the previous level stays as it was.
    if (!rules)
        return;
    ActiveCampaignData& campaign = gameController.ActiveCampaign();
    QuellaneGameInstance& party = gameController.GameInstance();
    // Added with the first level and kept from then on, as Clear does not remove these two; the
    // flag stops later levels from adding them again.
    if (!std::exchange(hearsLevels, true)) {
        campaign.EventDispatcher().AreaCompleted.Add(Bind<&Area::AreaCompleted>(this));
        campaign.EventDispatcher().HeroKilled.Add(Bind<&Area::HeroKilled>(this));
    }
    openingCinematicPlayed = false;
    // Must come before areaLevel changes and before the subscriptions below: it lets the old
    // monsters go under their own level, and it switches off the very listeners that are then
    // switched on again.
    Clear(false);
    if (!std::exchange(hearsTagOption, true))
        UserOptions::Instance().EnemyInfoAlwaysOnChanged.Add(Bind<&Area::ToggleMonsterTags>(this));
    RemoveDoodads();
    if (rules->GoldMultiplierByArea)
        rules->GoldMultiplierByArea->SetNewAreaAndCheckForChange(level.Level());
    HearEffects(true);

    TutorialEvents& tutorial = gameController.GetTutorialEvents();
    const Symbol questComplete = "area_quest_complete"_sym;
    // The tutorial flag follows the quest of the level entered. Going from one complete level to
    // another only restarts the flag's time, while an incomplete level resets its quest and takes
    // the flag away if it was set.
    if (level.IsComplete()) {
        if (std::exchange(questCompleteFlagSet, true))
            tutorial.ResetTutorialFlagTime(questComplete);
        else
            tutorial.AddTutorialFlag(questComplete);
    } else {
        level.ResetQuest(true);
        if (std::exchange(questCompleteFlagSet, false))
            tutorial.RemoveTutorialFlag(questComplete);
    }
    // Either reason is enough: a locally complete adventure counts only if the rules force a
    // reset, while the time gate needs no such rule. The warning is skipped if one of the two
    // dialogs is already open, and Init goes on either way.
    const bool mustReset = (campaign.GetAdventureDef()->LocalComplete(party) && rules->ForceResetArea)
        || gameController.GetUserData().TimeGateHandler().ForceResetRequired(&party);
    const engine::DialogManager& dialogs = engine::DialogManager::Instance();
    if (mustReset && !dialogs.IsOpen("SoftResetWarningDialog"_sym) && !dialogs.IsOpen("ConsoleModalMenuDialog"_sym))
        party.ResetHandler().ShowSoftResetWarningDialog(true);

    // From here on the helpers below read the new level through this member, so it has to be set
    // before any of them runs.
    areaLevel = &level;
    AreaDef& def = level.GetAreaDef();
    InitBackgrounds(def, *rules);
    lastClickOrStart = base::Clock::Now();
    basicMonstersSpawned = wavesSpawned = monstersKilled = monstersKilledOrBoss = 0;
    // Read after the quest reset above, so an incomplete boss level is judged by what remains
    // after it. A boss level whose quest is done gives false.
    bossStillHasChest = level.IsBossArea() && level.QuestRemaining() > 0;
    for (const Ref<TutorialStateDef>& state : OstvarsGameDataSet::Instance().TutorialStateDefines())
        state->ChangedAreaSinceLastRan = true;
    // Fills doodadsByName, as the static monsters further down fill staticMonsters; CreateSpawners
    // needs both when the area is activated.
    InitDoodads(def, *rules);
    // Parties in the background or without a screen must not change the music the player hears.
    if (party.IsForgroundInstance() && !party.IsHeadless())
        if (const BackgroundDef* scenery = def.GetBackgroundDef())
            engine::SoundPlayer::Instance().ChangeBGMusic(scenery->MusicID);
    InitStaticMonsters(def, *rules);
    ApplyAreaEffects();
    // Spawns still waiting from the previous area are dropped, or they would turn up in this one.
    staggerTimer.Stop();
    laterSpawns.Clear();
    staggeredSpawns.clear();
    // A headless party runs through its areas: only the last one is looked at.
    if (AreaLevel* next = party.IsHeadless() ? nullptr : level.NextArea()) {
        if (BackgroundDef* scenery = next->GetAreaDef().GetBackgroundDef())
            background->PreCache(*scenery);
        if (BackgroundDef* scenery = next->GetAreaDef().BackgroundOverlayDef())
            backgroundOverlay->PreCache(*scenery);
    }
    if (bossStillHasChest) // the boss's save brings the remaining loot, too
        gameController.StopCollectBossLootTimer(party.GameInstanceId());
}

void Area::InitBackgrounds(AreaDef& def, GameRules& rules)
{
    // Remembered for the whole level: the later calls that pause, resume or resize the overlay
    // depend on it.
    hasOverlay = def.BackgroundOverlayDef();
    const OstvarsGameScreen& screen = gameController.GameScreen();
    if (hasOverlay) {
        screen.AreaBackgroundLayer().addChild(backgroundOverlay);
        screen.AreaForegroundLayer().addChild(&backgroundOverlay->ForegroundLayer());
        backgroundOverlay->ForceReloadOnInit();
        background->ForceReloadOnInit();
    } else {
        // Takes the overlay of the last area off the screen, both its layers, when the new area
        // has none.
        backgroundOverlay->RemoveFromParent();
        backgroundOverlay->ForegroundLayer().RemoveFromParent();
    }
    // Left empty, it passes no preference to the backgrounds; it becomes true only when the rules
    // put static monsters into this level. It is never set to false here.
    std::optional<bool> isFixed;
    if (rules.StaticMonsters && rules.StaticMonsters->GetChangeAtArea(areaLevel->Level()))
        isFixed = true;
    const std::int32_t width = std::int32_t(gameController.PlayAreaRect().PlayArea().width);
    if (hasOverlay) {
        backgroundOverlay->InitAreaAsOverlay(def, isFixed);
        backgroundOverlay->SetVisibleWidth(width);
        backgroundOverlay->SetupEffectRegions();
    }
    background->InitArea(def, isFixed);
    background->SetVisibleWidth(width);
    background->SetupEffectRegions();

    // Collects the distractions without a place of their own, marked by -1 in both coordinates.
    // One at (-1, 200) is not among them.
    std::vector<BackgroundDistractionDef> anywhere;
    if (const BackgroundDef* scenery = def.GetBackgroundDef())
        std::ranges::copy_if(scenery->Distractions, std::back_inserter(anywhere),
            [](const BackgroundDistractionDef& distraction) { return distraction.X == -1 && distraction.Y == -1; });
    distractions->Init(anywhere);
}

void Area::InitDoodads(const AreaDef& def, GameRules& rules)
{
    // Null when the rules override nothing for this level; every doodad then starts with sequence
    // 0.
    const DoodadOverrideInfo* overrides
        = rules.DoodadOverrides ? rules.DoodadOverrides->GetChangeAtArea(areaLevel->Level()) : nullptr;
    for (const auto& [key, data] : Entries(def.DoodadInfo)) {
        if (!data.Has("graphic_id"_sym))
            continue;
        const Symbol name = key.AsSymbol();
        const std::int32_t sequence = overrides && overrides->HasOverrideFor(name) ? overrides->GetSequence(name) : 0;
        // If both flags are set, the static position wins over the scrolling one; with neither,
        // the doodad is Fixed.
        const DoodadPositionType type = SafeRead::Bool(data, "static_position"_sym) ? DoodadPositionType::Static
            : SafeRead::Bool(data, "scrolling_position"_sym)                        ? DoodadPositionType::Scrolling
                                                                                    : DoodadPositionType::Fixed;
        doodadsByName[name] = &AddDoodad(SafeRead::Int(data, "graphic_id"_sym),
            {SafeRead::Float(data, "x"_sym), SafeRead::Float(data, "y"_sym)},
            SafeRead::Float(data, "sort_offset_y"_sym), type, sequence, false);
    }
}

void Area::InitStaticMonsters(const AreaDef& def, GameRules& rules)
{
    // Those marked for manual activation are passed over here, so nothing stands in staticMonsters
    // for them until other code activates them.
    for (const auto& [name, data] : Entries(def.StaticMonsters))
        if (!SafeRead::Bool(data, "activate_manually"_sym))
            ActivateStaticMonster(name.AsSymbol(), data);
    if (!rules.StaticMonsters)
        return;
    // The rules' monsters come on top of the area's own. The flag is set on the monster's
    // definition, and only if activation returned a monster.
    if (const StaticMonstersInfo* change = rules.StaticMonsters->GetChangeAtArea(areaLevel->Level()))
        for (const auto& [name, data] : change->MonsterDataByName)
            if (const Monster* monster = ActivateStaticMonster(name, data))
                monster->Def().IsObjectiveGeneratedMonster = true;
}

// --- Running

void Area::Activate()
{
    // The calls to the formation, the tutorial and the spawners below could lead back here, and a
    // nested run would rebuild the maps while the outer one is looping over them.
    if (inActivate)
        return;
    const base::Scoped guard(inActivate, true);
    Note("Activate");
    // Clear has already emptied both maps when Deactivate runs, so the latter only removes the
    // helper box, may pause the backgrounds and drops the flag.
    if (active) {
        Clear(false);
        Deactivate();
    }
    active = true;
    // The clock counts milliseconds and this keeps whole seconds: 5250 becomes 5.
    startTime = std::uint32_t(base::Clock::Now() / 1000);
    SetupClickArea();
    bossChestState = BossChestStates::None;
    bossLookedComplete = false;
    secondsSinceStarted = 0;

    // Spawners must exist before generators are created, and all of them know their level before
    // the first one is activated.
    ClearGeneratorsAndSpawners();
    const AreaDef& def = areaLevel->GetAreaDef();
    CreateSpawners(def);
    CreateGenerators(def);
    for (const auto& [name, spawner] : spawners)
        spawner->SetAreaLevel(*areaLevel);
    for (const auto& [name, generator] : generators) {
        generator->SetAreaLevel(*areaLevel);
        // True for each generator except the standard one.
        generator->DefaultNonBlockingMonsters = generator != standardGenerator;
    }
    // Also lifts the pause that Deactivate may have left, without which the scenery would stand
    // still.
    background->ClearAllPauses();
    if (hasOverlay)
        backgroundOverlay->ClearAllPauses();
    gameController.GetFormation().AreaActivated();
    gameController.GetTutorialEvents().FireAreaActivated(*areaLevel);
    for (const auto& [name, spawner] : spawners) {
        spawner->Activate();
        if (spawnsBlocked)
            spawner->Pause("monster_test"_sym);
    }
    for (const auto& [name, generator] : generators)
        generator->Activate();
    const auto isDead = [](const FormationSlot* slot) { return slot->HasHero() && !slot->GetHero()->Alive(); };
    if (std::ranges::any_of(gameController.GetFormation().Slots(), isDead))
        HeroKilled(); // heroes may have died on the way here
    if (gameController.Paused()) { // the game may have been paused while the heroes walked
        for (const auto& [name, spawner] : spawners)
            spawner->Pause("game_pause"_sym);
        for (const auto& [name, generator] : generators)
            generator->Pause();
    }
    // ShowHelperBox uses the UI controller without checking it, so it is called only through a
    // controller that exists and has finished its set-up.
    if (gameController.GameInstance().IsActiveInstance())
        if (UIController* ui = gameController.GameScreen().GetUIController())
            ui->CallbackOnInited(Bind<&Area::ShowHelperBox>(this));
}

void Area::CreateSpawners(const AreaDef& def)
{
    // The standard spawner is always there under this name, for definitions to refer to. An entry
    // with the same key in the definition would take its place.
    spawners["area"_sym] = standardSpawner;
    for (const auto& [key, data] : Entries(def.MonsterSpawners)) {
        const Symbol type = SafeRead::GetSymbol(data, "type"_sym);
        const Ref<DoodadInfo> doodad = doodadsByName.Get(SafeRead::GetSymbol(data, "doodad"_sym));
        Monster* const monster = staticMonsters.Get(SafeRead::GetSymbol(data, "static_monster"_sym));
        Ref<MonsterSpawner> made;
        // Once a doodad is named, it alone counts: if it cannot be found, no spawner is made, even
        // if the entry names a static monster too.
        if (type == "magic"_sym && data.Has("doodad"_sym)) {
            if (doodad)
                made = New<MagicMonsterSpawner>(*doodad->Graphic, data);
        } else if (type == "magic"_sym && monster)
            made = New<MagicMonsterSpawner>(*monster, data);
        else if (type == "trex"_sym && monster)
            made = New<TRexMonsterSpawner>(*monster, data);
        else if (type == "ogre_howdah"_sym && data.Has("monster_id"_sym))
            made = New<OgreHowdahMonsterSpawner>(SafeRead::Int(data, "monster_id"_sym), data);
        else if (type == "standard"_sym)
            made = New<StandardMonsterSpawner>(data);
        if (!made)
            continue;
        made->Setup(gameController);
        spawners[key.AsSymbol()] = made;
    }
}

void Area::CreateGenerators(const AreaDef& def)
{
    // No dictionary at all means the usual waves, one standard generator feeding the standard
    // spawner. An empty dictionary is a different case and yields no generator.
    const Json::Dictionary* const described = def.MonsterGenerators.AsDictionary();
    if (!described) {
        standardGenerator->AddSpawner(*standardSpawner);
        generators["standard"_sym] = standardGenerator;
        return;
    }
    for (const auto& [key, data] : *described) { // empty if only static monsters fight
        const Symbol name = key.AsSymbol(), type = SafeRead::GetSymbol(data, "type"_sym);
        Ref<MonsterGenerator> generator;
        // The name decides before the type does, so an entry called "standard" always gets the
        // shared generator. Other entries need a known type or are skipped.
        if (name == "standard"_sym)
            generator = standardGenerator;
        else if (type == "constant"_sym)
            generator = New<ConstantMonsterGenerator>(data);
        else if (type == "timed_options"_sym)
            generator = New<TimedOptionMonsterGenerator>(data);
        else
            continue;
        // The shared generator was set up once in Setup, so only new ones are set up here.
        if (generator != standardGenerator)
            generator->Setup(gameController);
        // Names without a spawner are passed over: a list of "area" and "left" adds just the first
        // if "left" was never created.
        for (const Symbol spawner : SafeRead::ListSymbol(data, "spawners"_sym))
            if (const Ref<MonsterSpawner> found = spawners.Get(spawner))
                generator->AddSpawner(*found);
        generator->SetGeneralData(data);
        generators[name] = generator;
    }
}

void Area::ClearGeneratorsAndSpawners()
{
    // Both maps are emptied before their contents are stopped, so code called from there cannot
    // disturb the loop. Generators go first because they are the ones that use the spawners.
    for (const auto& [name, generator] : std::exchange(generators, {})) {
        generator->Deactivate();
        generator->Clear();
    }
    for (const auto& [name, spawner] : std::exchange(spawners, {}))
        spawner->Deactivate();
}

void Area::Deactivate()
{
    // Stops the area but leaves the maps and the monsters alone; only Clear removes those.
    RemoveHelperBox();
    Note("Deactivate");
    for (const auto& [name, generator] : generators)
        generator->Deactivate();
    for (const auto& [name, spawner] : spawners)
        spawner->Deactivate();
    // The pause lasts until the same key is resumed or the next Clear or Activate lifts all
    // pauses.
    if (AllowAreaToPauseBackground)
        PauseBackgrounds("area_active_status"_sym);
    active = false;
}

void Area::Clear(bool clearingController)
{
    Note("Clear");
    farthestMonster = nullptr;
    ClearGeneratorsAndSpawners();
    {
        const ActiveMonstersLoop loop(*this);
        // A copy that also takes in monsters still waiting to become active. Killing or
        // deactivating one may change the lists themselves, and the references keep each monster
        // alive until the loop ends.
        std::vector<Ref<Monster>> leaving = activeMonsters;
        leaving.insert(leaving.end(), toActivate.begin(), toActivate.end());
        for (const Ref<Monster>& monster : leaving) {
            const bool dies = monster->Def().KillWhenAreaChanges;
            if (dies)
                monster->Killed({.KilledByAreaChange = true});
            if (!dies || monster->AvailableForEffects()) // has risen again, or would in the next area
                DeactivateMonster(*monster);
        }
    }
    staticMonsters.Clear();
    background->ClearAllPauses();
    if (hasOverlay)
        backgroundOverlay->ClearAllPauses();
    distractions->Clear(clearingController);
    pausedForRegion = pausedForAttacks = false;
    HearEffects(false);
    bossChestState = BossChestStates::None;
    // Removed only if it was added, and with the same method and object as in Init, which is how
    // the callback is recognised.
    if (std::exchange(hearsTagOption, false))
        UserOptions::Instance().EnemyInfoAlwaysOnChanged.Remove(Bind<&Area::ToggleMonsterTags>(this));
}

// --- The screen

void Area::SetupClickArea()
{
    // Also run when the play area changes size, so everything that depends on its width is
    // refreshed here. Fractions are cut off: a width of 1279.6 becomes 1279.
    const Rect& area = gameController.PlayAreaRect().PlayArea();
    const std::int32_t width = std::int32_t(area.width);
    clickRegion->Sprite().SetAsBox(width, std::int32_t(area.height));
    clickRegion->SetPosition({0, area.y});
    // Invisible and deaf to the mouse: clicks on the area arrive through the MouseDown callback
    // added in the constructor.
    clickRegion->SetAlpha(0);
    clickRegion->SetMouseEnabled(false);
    clickRegion->SetName("Area Click Region");
    background->SetVisibleWidth(width);
    if (hasOverlay)
        backgroundOverlay->SetVisibleWidth(width);
}

void Area::PlayAreaSizeChanged()
{
    SetupClickArea();
    // Monsters already active get the new spawn edge as well, each keeping its own height.
    for (const Ref<Monster>& monster : activeMonsters)
        monster->UpdateSpawnPosition({float(gameController.PlayAreaRect().SpawnX()), monster->Y()});
}

// Shows the area's hint in the top bar while the level lasts.
void Area::ShowHelperBox()
{
    // Takes away an earlier box first, so repeated calls leave one box at most, and none when the
    // level has no hint.
    RemoveHelperBox();
    const Json& display = areaLevel->GetAreaDef().HelperDisplay;
    if (display.IsNothing())
        return;
    ActiveBuffsBar2& bar = gameController.GameScreen().GetUIController()->GetTopBar().ActiveBuffBar();
    ActiveBuffBoxInfo info;
    info.Init(display);
    helperBox
        = &bar.AddBuffBox({BuffBoxType::Area, SafeRead::GetSymbol(display, "key"_sym, "area_helper_display"_sym)});
    helperBox->Init(info);
}

void Area::RemoveHelperBox()
{
    // The UI is touched only when a box was made, because a party without a UI controller comes
    // through here as well on Deactivate.
    if (helperBox)
        gameController.GameScreen().GetUIController()->GetTopBar().ActiveBuffBar().RemoveBuffBox(helperBox);
    helperBox = nullptr;
}

void Area::ShowHelperBuffToolTip()
{
    if (helperBox)
        helperBox->OnMouseEnter();
}

void Area::HideHelperBuffTooltip()
{
    if (helperBox)
        helperBox->OnMouseExit();
}

void Area::PauseBackgrounds(Symbol key)
{
    background->Pause(key);
    if (hasOverlay)
        backgroundOverlay->Pause(key);
}

void Area::ResumeBackgrounds(Symbol key)
{
    background->Resume(key);
    if (hasOverlay)
        backgroundOverlay->Resume(key);
}

// --- For developers: the last steps of the area's life

void Area::Note(std::string_view what)
{
    // The sixteenth entry pushes out the first. Before any Init there is no level, and the entry
    // says level 0.
    constexpr std::size_t most = 15;
    log.push_back(
        base::Concat(what, active ? " (active, level " : " (level ", areaLevel ? areaLevel->Level() : 0, ")"));
    if (log.size() > most)
        log.pop_front();
}

std::string Area::GetAreaLog() const
{
    std::string text;
    // Blank lines go only between entries; testing for empty text works because Note never stores
    // an empty entry.
    for (const std::string& entry : log)
        text += text.empty() ? entry : "\n\n" + entry;
    return text;
}

// --- Accessors

OstvarsGameController& Area::GameController() const
{
    return gameController;
}

EffectKeyCollection& Area::EffectKeys()
{
    return *effectKeys;
}

MonsterSpatialHash& Area::GetMonsterSpatialHash()
{
    return *spatialHash;
}

StandardMonsterGenerator& Area::StandardMonsterWaves()
{
    return *standardGenerator;
}

engine::Drawable& Area::MonsterLayer() const
{
    return gameController.GameScreen().CharacterLayer();
}

engine::Drawable& Area::AreaClickRegion() const
{
    return *clickRegion;
}

DistractionController& Area::GetDistractionController() const
{
    return *distractions;
}

float Area::ScrollSpeed() const
{
    // The main background sets the pace; the overlay is not asked.
    return background->Speed();
}

bool Area::IsScrolling() const
{
    return ScrollSpeed() != 0;
}

double Area::AreaSizeSpeedScale() const
{
    return gameController.PlayAreaRect().PlayAreaScaleFactor();
}

float Area::MonsterTransitionCompleteX() const
{
    // With the right edge of the play area at 1280, monsters count as having walked in from 1180.
    return float(gameController.PlayAreaRect().PlayAreaRight()) - transitionDistance;
}

float Area::GetMaxAttackableXPosition() const
{
    return spatialHash->MonsterActiveXPosition();
}

float Area::ClickRate() const
{
    return clickRate->ClickRate();
}

std::uint32_t Area::StartTime() const
{
    return startTime;
}

double Area::TimeSinceLastClickOrAreaStart() const
{
    // Measured from Init and not from Activate, and with fractions: 2500 milliseconds give 2.5
    // seconds.
    return double(base::Clock::Now() - lastClickOrStart) / 1000;
}

std::int32_t Area::MonstersKilledThisArea() const
{
    return monstersKilled;
}

std::int32_t Area::MonstersKilledThisAreaOrBoss() const
{
    return monstersKilledOrBoss;
}

std::int32_t Area::MonsterWavesSpawnedThisArea() const
{
    return wavesSpawned;
}

std::int32_t Area::BasicMonstersSpawnedThisArea() const
{
    return basicMonstersSpawned;
}

void Area::BasicMonsterSpawned()
{
    // Starts from zero at each Init, like the wave and kill counters, so activating the same level
    // again does not reset it.
    ++basicMonstersSpawned;
}

void Area::MonsterWaveSpawned()
{
    ++wavesSpawned;
}

bool Area::OpeningCinematicPlayed() const
{
    return openingCinematicPlayed;
}

Monster* Area::TrackInitialMonsterKilled() const
{
    return initialMonsterKilled;
}

void Area::SetTrackInitialMonsterKilled(Monster* monster)
{
    initialMonsterKilled = monster;
}

bool Area::IsMonsterFavoredFoe(const Monster& monster) const
{
    // The handler takes a mutable pointer, so constness is cast away here to let callers ask about
    // a const monster; the two similar queries below do the same for definitions and heroes.
    return favoredFoes->IsMonsterFavoredFoe(const_cast<Monster*>(&monster));
}

bool Area::IsMonsterDefFavoredFoe(const MonsterDef& def) const
{
    return favoredFoes->IsMonsterDefFavoredFoe(const_cast<MonsterDef&>(def));
}

std::vector<EffectKey*> Area::GetMonsterFavoredFoeSources(const MonsterDef& def) const
{
    return favoredFoes->GetMonsterFavoredFoeSources(def);
}

Set<Symbol> Area::GetHeroesFavoredFoeTags(const Hero& hero) const
{
    return favoredFoes->GetHeroesFavoredFoeTags(const_cast<Hero&>(hero));
}

}
