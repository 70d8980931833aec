/*
 * Takes heroes at the end of each period of a countdown that follows server time, so that a
 * restart resumes in mid-period. ApplyEffects settles the periods that ended during an absence,
 * then starts the timer with the rest of the present one. Each change of second saves the elapsed
 * time, refreshes the display and switches the blocking rule. Removals reach PermaDeath through
 * RemoveHero, from an animation's callback or at once. CatchUpOfflineProgress adds those for
 * simulated time, less the seconds ApplyEffects has already counted.
 */
#include "game/rules/active/remove_hero_on_timer.h"

#include "base/text.h"
#include "engine/core/util/utils_random.h"
#include "engine/display/outline_text.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/rules/active/perma_death.h"
#include "game/rules/active/remove_hero_animation.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

namespace
{

const Symbol& startTime = "adventure_start_time"_sym; // of the server, seconds
const Symbol& lastPlayTime = "last_play_time"_sym; // since then

Json OverlayData(const Json& details)
{
    Json data = Json::Dictionary();
    if (const std::int32_t graphic = SafeRead::Int(details, "overlay_graphic_id"_sym, -1); graphic != -1)
        data.Set("active_graphic_id"_sym, graphic);
    return data;
}

}

// The duration is held to at least 1 because ApplyEffects divides by it as a whole number, where a
// fraction would become 0. The reset area has the same lower limit, since it is a divisor too.
RemoveHeroOnTimer::RemoveHeroOnTimer(const Json& details, Ref<PermaDeath> permaDeath)
    : permaDeath(std::move(permaDeath)),
      takeable(details),
      timerDuration(std::max(1.0f, SafeRead::Float(details, "timer_duration"_sym, 240))),
      timeBase(SafeRead::Bool(details, "real_time"_sym, true) ? engine::FrameTime::Real : engine::FrameTime::Game),
      removeTarget(SafeRead::GetSymbol(details, "remove_target"_sym, "random"_sym)),
      blockRemoval(SafeRead::Bool(details, "block_removal"_sym)),
      blockRemovalCutoff(SafeRead::Float(details, "block_removal_cutoff"_sym, -1)),
      blockingRule(details["blocking_rule"_sym]),
      resetArea(SafeRead::Bool(details, "reset_timer_on_area"_sym)
              ? std::optional(std::max(1, SafeRead::Int(details, "reset_area"_sym, 50)))
              : std::nullopt),
      animationDetails(details["removal_animation"_sym]),
      overlaySlotID(SafeRead::Int(details, "overlay_slot_id"_sym, -1)),
      overlay(OverlayData(details)),
      text(New<engine::OutlineText>(1, 1, Color::White, Color{127 / 255.0f, 26 / 255.0f, 26 / 255.0f, 1}))
{
    overlayDef.GraphicID = SafeRead::Int(details, "overlay_graphic_id"_sym, -1);
    overlayDef.Scale = SafeRead::Vector2(details, "overlay_scale"_sym, {1, 1});
    overlayDef.Frame = 0;
    text->SetScale(SafeRead::Float(details, "timer_text_scale"_sym, 1));
}

void RemoveHeroOnTimer::ApplyEffects(OstvarsGameController& to)
{
    controller = &to;
    ActiveCampaignEventDispatcher& events = to.ActiveCampaign().EventDispatcher();
    listen(events.ActiveDataLoaded, Bind<&RemoveHeroOnTimer::UpdateOverlay>(this));
    if (resetArea) {
        listen(events.AreaCompleted, Bind<&RemoveHeroOnTimer::AreaCompleted>(this));
        listen(events.AreasSkipped, Bind<&RemoveHeroOnTimer::AreasSkipped>(this));
    }

    const std::int32_t now = AdventureTime();
    const auto before = to.GameInstance().ObjectiveHandler().GetAdventureSpecificIntData(
        lastPlayTime, static_cast<std::int32_t>(to.GameInstance().StatHandler().LastChooseObjectiveTime));
    // Ends of periods are counted, not the length of the absence. With periods of 240 seconds, 500
    // saved and 1000 now, 1000 / 240 - 500 / 240 is 4 - 2, so two removals are due: the first at
    // once, the last by RemoveHeroes. The number of takeable heroes caps the loop after a long
    // absence.
    if (before != -1) {
        const auto duration = static_cast<std::int32_t>(timerDuration);
        const auto left = static_cast<std::int32_t>(GetTakeableHeroes().size()); // each time takes one at least
        for (std::int32_t missed = std::min(now / duration - before / duration, left); missed > 0; --missed)
            if (missed > 1)
                RemoveHeroesAtOnce(); // the last time's animation would replace theirs, and they would stay
            else
                RemoveHeroes();
    }
    timer.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(controller);
    timer.OnSecondsChanged = Bind<&RemoveHeroOnTimer::SecondsChanged>(this);
    // With 1000 seconds gone and periods of 240, 40 belong to the present period, so the timer
    // starts at 200.
    StartTimer(std::floor(timerDuration - std::fmod(static_cast<float>(std::max(0, now)), timerDuration)));
    countedSeconds = before == -1 ? 0 : std::max(0, now - before);
    UpdateOverlay();
}

void RemoveHeroOnTimer::RemoveEffects()
{
    ShowTimeOn(nullptr);
    for (const Ref<RemoveHeroAnimation>& animation : animations)
        animation->RemoveListeners();
    animations.clear();
    listen.Clear();
    timer.Stop();
    if (std::exchange(currentlyBlockingRemoval, false)) // the rules of an area end before those of the adventure
        controller->CurrentRules()->FormationRemoval->Clear();
}

// --- The countdown

std::int32_t RemoveHeroOnTimer::AdventureTime() const
{
    QuellaneGameInstance& party = controller->GameInstance();
    const std::int32_t began = party.ObjectiveHandler().GetAdventureSpecificIntData(
        startTime, static_cast<std::int32_t>(party.StatHandler().LastChooseObjectiveTime));
    // Server time since the stored start, so time spent away counts as well. After ResetTimer it
    // begins again at about 0.
    return static_cast<std::int32_t>(controller->GetUserData().ServerReferenceTime()) - began;
}

void RemoveHeroOnTimer::StartTimer(float seconds)
{
    timer.Start(seconds, Bind<&RemoveHeroOnTimer::TimerFinished>(this), engine::Repeat::Once, timeBase);
}

void RemoveHeroOnTimer::TimerFinished()
{
    // CatchUpOfflineProgress counts the game time of a run.
    if (timeBase == engine::FrameTime::Real || !controller->GameInstance().InOfflineProgress())
        RemoveHeroes();
    // The timer runs once per start because the first countdown may be a shortened one; from here
    // on each period has its full length.
    StartTimer(timerDuration);
}

void RemoveHeroOnTimer::ResetTimer()
{
    // The stored start has to move together with the timer. Otherwise the next ApplyEffects would
    // work out the remaining time and the missed periods from the old start.
    timer.SetTime(timerDuration);
    QuellaneGameInstance& party = controller->GameInstance();
    party.ObjectiveHandler().SetAdventureSpecificIntData(
        startTime, static_cast<std::int32_t>(controller->GetUserData().ServerReferenceTime()));
    party.IsDirty = true;
}

void RemoveHeroOnTimer::AreaCompleted(ActiveCampaignData&, AreaLevel& area)
{
    if (area.Level() % *resetArea == 0)
        ResetTimer();
}

void RemoveHeroOnTimer::AreasSkipped(ActiveCampaignData&, std::int32_t start, std::int32_t end, std::int32_t)
{
    // True if a multiple of the reset area lies from start up to end - 1. With 50, a skip from 48
    // to 51 compares 50 / 50 with 47 / 50 and resets; one from 48 to 50 does not, as area 50
    // itself was not skipped.
    if (end > start && (end - 1) / *resetArea > (start - 1) / *resetArea)
        ResetTimer();
}

void RemoveHeroOnTimer::SecondsChanged()
{
    if (!controller->GameInstance().InOfflineMode())
        countedSeconds = 0;
    UpdateOverlay();
    controller->GameInstance().ObjectiveHandler().SetAdventureSpecificIntData(lastPlayTime, AdventureTime());
    UpdateBlockingRule();
}

bool RemoveHeroOnTimer::BlocksAt(std::int32_t seconds) const
{
    // The comparison is strict: with a cutoff of 30, blocking begins at 29 seconds. The default of
    // -1 is below any time left, so it does not block.
    return blockRemoval && blockRemovalCutoff > static_cast<float>(seconds);
}

void RemoveHeroOnTimer::UpdateBlockingRule()
{
    const bool blocks = BlocksAt(timer.TimeSecondsLeft());
    GameRules* const rules = controller->CurrentRules();
    // Acts only on a change, so the rule is not read again every second. Without current rules the
    // flag stays as it was, and the next second tries again.
    if (blocks == currentlyBlockingRemoval || !rules)
        return;
    currentlyBlockingRemoval = blocks;
    if (blocks)
        rules->ReadGameChanges({&blockingRule, 1}, "remove_hero_on_timer");
    else
        rules->FormationRemoval->Clear();
}

// --- Taking heroes

std::vector<Hero*> RemoveHeroOnTimer::GetTakeableHeroes() const
{
    return takeable.In(controller->GetFormation(), permaDeath->GetRemovedHeroIDs());
}

std::vector<Hero*> RemoveHeroOnTimer::ChooseHeroes() const
{
    std::vector<Hero*> heroes = GetTakeableHeroes();
    // The empty case must return here, because the result of the random pick is dereferenced
    // below. An unknown target name takes nobody.
    if (removeTarget == "all"_sym || heroes.empty())
        return heroes;
    if (removeTarget != "random"_sym)
        return {};
    return {*engine::Utils::GetRandom(heroes)};
}

void RemoveHeroOnTimer::RemoveHeroes()
{
    if (controller->GameInstance().InOfflineMode()) // the run may end before an animation does
        return RemoveHeroesAtOnce();
    const std::vector<Hero*> heroes = ChooseHeroes();
    // Each hero of one removal needs an animation of its own. If three heroes go and one animation
    // exists from an earlier time, two more are made and given listeners.
    while (animations.size() < heroes.size()) {
        animations.push_back(RemoveHeroAnimation::GetAnimation(animationDetails));
        animations.back()->AddListeners(*controller);
    }
    for (std::size_t i = 0; i < heroes.size(); ++i)
        animations[i]->StartRemovingHero(*heroes[i], Bind<&RemoveHeroOnTimer::RemoveHero>(this), nullptr);
}

void RemoveHeroOnTimer::RemoveHeroesAtOnce()
{
    for (Hero* const hero : ChooseHeroes())
        RemoveHero(*hero);
}

void RemoveHeroOnTimer::RemoveHero(Hero& hero)
{
    permaDeath->PermaKillHero(controller->ActiveCampaign(), hero);
}

void RemoveHeroOnTimer::CatchUpOfflineProgress(ActiveCampaignData& campaign, std::int32_t seconds)
{
    if (!controller || &campaign != &controller->ActiveCampaign())
        return;
    // Seconds that ApplyEffects has already turned into removals are used up first. With 500 of
    // them, a call for 300 adds nothing and leaves 200; a further call for 500 adds 300 to
    // catchUpSeconds.
    const std::int32_t counted = std::min(seconds, countedSeconds);
    countedSeconds -= counted;
    catchUpSeconds += static_cast<float>(seconds - counted);
    const auto before = static_cast<float>(
        controller->GameInstance().ObjectiveHandler().GetAdventureSpecificIntData(lastPlayTime, 0));
    // The saved time is set back to the start of its period, so that the part already run counts
    // too. With periods of 240, 500 saved and 300 to catch up, the period began at 480; (500 + 300
    // - 480) / 240 gives one removal, and 60 seconds are carried over.
    const float beganAt = std::floor(std::floor(before / timerDuration) * timerDuration);
    const auto times = static_cast<std::int32_t>((before + std::floor(catchUpSeconds) - beganAt) / timerDuration);
    for (std::int32_t i = 0; i < times; ++i)
        RemoveHeroesAtOnce();
    if (times > 0)
        catchUpSeconds -= static_cast<float>(times) * timerDuration;
}

// --- The time over a hero

void RemoveHeroOnTimer::UpdateOverlay()
{
    // The hero is looked up again once the former one is gone or has left the formation. Until
    // somebody is found, no time is drawn.
    if (!overlayHero || !overlayHero->Slot())
        ShowTimeOn(controller->GetFormation().GetHeroBySlotID(overlaySlotID));
    if (!overlayHero || !overlayHero->Slot())
        return;
    engine::Drawable& figure = overlayHero->Slot()->HeroGraphic();
    if (text->Parent() != &figure)
        figure.addChild(text);
    if (shownSeconds != timer.TimeSecondsLeft())
        DrawText();
}

void RemoveHeroOnTimer::ShowTimeOn(Hero* hero)
{
    // The old hero must lose the overlay before overlayHero is replaced, or it would keep it.
    if (overlay.Graphic && overlayHero && overlayHero->HasOverlayGraphic(overlay))
        overlayHero->RemoveOverlayGraphic(overlay);
    text->RemoveFromParent();
    overlayHero = hero;
    if (overlay.Graphic && hero && !hero->HasOverlayGraphic(overlay))
        hero->AddOverlayGraphic(overlay, false, false, overlayDef);
}

void RemoveHeroOnTimer::DrawText()
{
    shownSeconds = timer.TimeSecondsLeft();
    // 125 seconds give 2 and 5, shown as 2:05; the extra zero keeps two digits.
    const std::int32_t seconds = shownSeconds % 60;
    text->SetTint(BlocksAt(shownSeconds) ? Color{241 / 255.0f, 128 / 255.0f, 126 / 255.0f, 1} : Color::White);
    text->SetText(base::Concat(shownSeconds / 60, seconds < 10 ? ":0" : ":", seconds), "Zhavarr22");
    // Width and height depend on the text, so the position is set after it, and the depth after
    // the position because it uses Y.
    text->SetPosition({-text->Width() / 2, -text->Height() / 2});
    text->SetZ(text->Y() + 1000);
}

}
