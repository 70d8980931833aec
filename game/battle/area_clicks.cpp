// Clicks on an area and its monsters, and what stops while the game is paused.
#include "base/clock.h"
#include "engine/core/sound_player.h"
#include "engine/core/util/utils_random.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/object_pool.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_click_rate_controller.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_generator.h"
#include "game/battle/monsters/monster_spawner.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/battle/monster_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/collection/effect_key_range.h"
#include "game/effects/keys/effect_key.h"
#include "game/tutorial/tutorial_controller.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_options.h"
#include "game/user/features/user_click_skin_handler.h"
#include "game/visuals/drops/goober_manager.h"
#include "game/visuals/effects/click_slash.h"

namespace game
{

namespace
{

constexpr float timeBetweenQueuedClicks = 0.05f;
constexpr std::int32_t critSound = 60, hitSound = 51;
constexpr std::array<std::int32_t, 4> harmlessSounds{76, 77, 78, 79};

// Familiars hit one enemy many times a second: more pictures would only hide it.
bool IsHiddenBySlash(OstvarsGameController& controller, Vector2 place)
{
    // The list may hold other kinds of objects too, so the cast picks out the slashes.
    return std::ranges::any_of(controller.Lingering(), [place](const Ref<base::Object>& playing) {
        const auto* const slash = dynamic_cast<const ClickSlash*>(playing.Get());
        return slash && slash->Hides(place);
    });
}

}

// --- What is clicked

void Area::CheckAreaClicked(Vector2 screenPoint)
{
    // Stays null outside the tutorial, which makes the option test below drop out.
    TutorialController* const tutorial
        = gameController.TutorialActive() ? gameController.GetTutorialController() : nullptr;
    if (DisableClickAttack || engine::DialogManager::Instance().ActiveBlockers() > 0 || gameController.Paused()
        || (tutorial && tutorial->Option("no_area_clicks"_sym)))
        return;
    lastClickOrStart = base::Clock::Now();
    // The copied list holds its own references, so the clicked monster lives through its click
    // even if that kills it and takes it off the list.
    for (const Ref<Monster>& monster : std::vector(activeMonsters))
        if (monster->IsAlive() && monster->ClickRect().Contains(screenPoint))
            return monster->MonsterClicked();
    // The target is picked when the click runs, not here, since the rate limit may hold the click
    // back.
    if (active && clickRegion->ScreenBounds().Contains(screenPoint))
        clickRate->Click(Bind<&Area::ClickAreaMonster>(this));
}

void Area::ClickAreaMonster()
{
    // Read at the moment the click runs: one that had to wait goes to where the pointer is by
    // then.
    const Vector2 point = MonsterLayer().GlobalToLocal(engine::MouseUpdater::Instance().MousePos);
    if (Monster* monster = GetNearestMonster({std::trunc(point.x), std::trunc(point.y)},
            {.DestructibleOnly = true, .IncludePushBackMonsters = true, .ForDamage = true}))
        MonsterClicked(*monster, false);
}

void Area::MonsterClicked(Monster& monster, bool clickedByFamiliar)
{
    if (!monster.HasHealth() || monster.Transitioning())
        return;
    // A share of 1 is the full damage of the click.
    MonsterShares shares{{&monster, 1}};
    MonstersClicked(shares, true, clickedByFamiliar);
}

void Area::MonsterClickedDirect(Monster& monster)
{
    // A waiting click may outlive its monster, hence the weak reference. MonsterClicked tests
    // health and transition again, as both may have changed while the click was in the queue.
    if (monster.HasHealth() && !monster.Transitioning())
        clickRate->Click(Bind(this, [this, clicked = Weak<Monster>(&monster)] {
            if (clicked)
                MonsterClicked(*clicked, false);
        }));
}

// --- One click. Each monster takes its share of the damage.

void Area::MonstersClicked(MonsterShares& shares, bool direct, bool byFamiliar)
{
    if (shares.Count() == 0)
        return;
    ActiveCampaignData& campaign = gameController.ActiveCampaign();
    const EffectKeyQueryParams& query = gameController.ControllerQueryParams();
    const QuellaneGameInstance& party = gameController.GameInstance();
    const bool heard = party.IsForgroundInstance() && !party.IsHeadless()
        && !(byFamiliar && UserOptions::Instance().MuteFamiliarAttacks);

    // One roll serves the whole click, so either all monsters that share it are hit critically or
    // none is.
    const bool crit = engine::Utils::RandomDouble() <= campaign.CritChance();
    Quad damage = campaign.ClickDamage() + campaign.ConsumeStoredClick();
    if (crit) {
        damage *= campaign.CritMultiplier();
        if (heard)
            engine::SoundPlayer::Instance().PlaySound(critSound);
    }
    // The damage goes in as the starting value and comes back multiplied by the keys.
    if (direct)
        damage = campaign.EffectKeys().GetEffectKeyValue(
            "direct_click_damage_mult"_sym, {}, damage, EffectKeyCombineMode::Multiplicative, query);
    // The map is rewritten in place, so from here on it may hold other monsters than the caller
    // put in.
    ShareClicks(shares);

    const Quad goldPercent = campaign.EffectKeys().GetEffectChainValue("gold_click_percent"_sym, 0, query);
    const Ref<FamiliarClick> source = New<FamiliarClick>();
    for (const auto& [monster, share] : shares) {
        // A hit earlier in this loop may have ended this one too.
        if (!monster->IsAlive())
            continue;
        const bool indestructable = monster->Indestructable();
        if (!indestructable)
            monster->DoMonsterHitEffect(0, true);
        const Vector2 place{std::trunc(monster->X()), std::trunc(monster->Y())};
        // With 100 gold, a multiplier of 2, 5 percent and half a share this gives 5. Without a key
        // the percentage stays at its start of 0, and nothing falls.
        const Quad gold = Quad::Round(monster->Def().Gold * campaign.GoldMultiplier() * goldPercent / 100 * share);
        if (gold >= 1)
            gameController.GetGooberManager().AddGoldGoobers(gold, place, 1, 70, 70);
        campaign.EventDispatcher().FireMonsterClicked(monster->Def());
        // Indestructible monsters are sent a hit of zero, so the click still goes through
        // DamageMonster.
        monster->DamageMonster(indestructable ? Quad() : damage * share, MonsterDamageCategory::Click, source,
            {.NumUniqueHits = 0, .PopDamage = true});
        AddSlash({place.x, place.y - 60});
    }
    // Chosen by the damage of the whole click, before it is split into shares.
    if (heard)
        engine::SoundPlayer::Instance().PlaySound(
            damage > 0 ? hitSound : engine::Utils::GetRandomElement(harmlessSounds, base::EngineRandom()));
}

// Some effects spread a click over all monsters around.
void Area::ShareClicks(MonsterShares& shares) const
{
    double radius = 0;
    bool spreads = false;
    const EffectKeyQueryParams& query = gameController.ControllerQueryParams();
    for (const EffectKey* key :
        effectKeys->GetEffectsByKey("click_damage_radius"_sym, ParentMode::DontIncludeParents, &query)) {
        // Several keys don't add up: the widest radius wins.
        radius = std::max(radius, SafeRead::Double(key->Data(), "radius"_sym));
        spreads = true;
    }
    if (!spreads)
        return;
    // The radius is a percentage of the play area's width: 10 on a width of 1000 reaches 100.
    const float distance = gameController.PlayAreaRect().PlayArea().width * float(radius / 100);
    // Empties the map so that it can be filled anew while the old shares are read. Each share is
    // split evenly: a click of 1 with four monsters in range gives each 0.25. A monster near two
    // clicked ones gets a part from both, which is why the parts are added.
    for (const auto& [monster, share] : std::exchange(shares, {})) {
        const MonsterList near = GetMonstersInRange(monster->Position(), distance);
        for (Monster* one : near)
            shares[one] += share / double(near.size());
    }
}

void Area::AddSlash(Vector2 place)
{
    if (gameController.GameInstance().IsHeadless() || IsHiddenBySlash(gameController, place))
        return;
    using Slashes = engine::SharedPool<ClickSlash>;
    const Ref<ClickSlash> slash = Slashes::Instance().GetNextObject();
    // Besides holding a reference while the slash plays, this list is where IsHiddenBySlash looks
    // for it.
    gameController.Lingering().Add(slash);
    slash->ClickDef = gameController.GetUserData().ClickSkinHandler().ActiveSkin();
    // The slash is held weakly here, since a strong reference in its own callback could keep it
    // alive in a cycle.
    const auto done = [this, played = Weak<ClickSlash>(slash)] {
        ClickSlash* const slash = played;
        // Lingering gives up its reference afterwards, so the slash is still held while the pool
        // takes it back.
        Slashes::Instance().ReturnObject(slash);
        gameController.Lingering().Remove(Ref<base::Object>(slash));
    };
    slash->Play(place, Bind(this, done), MonsterLayer());
}

// --- Clicks that others send

void Area::QueueClicks(std::int32_t count)
{
    // Negative counts are ignored, so a caller can't take away clicks that are already queued.
    if (count >= 0)
        queuedClicks += count;
}

// Runs at most one click a call and lowers the count without testing it, so it is meant to be
// called while clicks are queued. At 0.02 a call the wait goes 0.05, 0.03, 0.01, -0.01, which
// makes a click every third call.
void Area::DoQueuedClick(float elapsed)
{
    if (nextQueuedClick <= 0) {
        nextQueuedClick = timeBetweenQueuedClicks;
        --queuedClicks;
        DoAutoClick();
    }
    nextQueuedClick -= elapsed;
}

void Area::DoAutoClick()
{
    Monster* const monster = GetBestMonster(FindMonsterSearch::Frontmost, MonsterDamageCategory::Click, 0);
    // The queued click is used up all the same.
    if (!monster)
        return;
    // Marks the monster's own spot. MonstersClicked asks for a second slash, 60 less in y, which
    // is left out if a playing one hides it.
    AddSlash({std::trunc(monster->X()), std::trunc(monster->Y())});
    MonsterShares shares{{monster, 1}};
    // Not direct, so the multiplier for direct clicks is left out.
    MonstersClicked(shares, false, false);
}

// --- Pauses

void Area::GamePaused()
{
    for (const auto& [name, generator] : generators)
        generator->Pause();
    // These pauses carry a name, and GameResumed has to give the same one.
    for (const auto& [name, spawner] : spawners)
        spawner->Pause("game_pause"_sym);
    backgroundTimer.Pause();
    wipeTimer.Pause();
    for (const Ref<Monster>& monster : activeMonsters)
        monster->StopAnimation();
}

void Area::GameResumed()
{
    for (const auto& [name, generator] : generators)
        generator->Resume();
    for (const auto& [name, spawner] : spawners)
        spawner->Resume("game_pause"_sym);
    backgroundTimer.Resume();
    wipeTimer.Resume();
    // Goes over a copy, so the list may change while the animations start again.
    for (const Ref<Monster>& monster : std::vector(activeMonsters))
        monster->ResumeAnimation();
    CheckNewSpawns(); // the level may have begun in the pause, without its first wave
}

void Area::PauseForMonsterTest()
{
    for (const auto& [name, generator] : generators)
        generator->Pause();
    for (const auto& [name, spawner] : spawners)
        spawner->Pause("monster_test"_sym);
    spawnsBlocked = true;
}

void Area::ResumeForMonsterTest()
{
    for (const auto& [name, generator] : generators)
        generator->Resume();
    for (const auto& [name, spawner] : spawners)
        spawner->Resume("monster_test"_sym);
    // Lifted before CheckNewSpawns, or the check would run with spawns still blocked.
    spawnsBlocked = false;
    CheckNewSpawns(); // as after a pause of the game
}

}
