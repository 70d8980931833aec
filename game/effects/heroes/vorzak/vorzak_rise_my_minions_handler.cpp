/*
 * Raises minions at intervals and walks them across the play area, where their auras damage nearby
 * monsters. One timer adds entries to minions, another strikes around each entry's place, and
 * Update ages, moves and draws them every frame. All age alike and are added at the back, so the
 * oldest is in front and is the first to be removed. Effect keys of the hero shorten the interval,
 * and a summoned symbol doubles the number raised while it lasts. In a headless game all this runs
 * without drawables.
 */
#include "game/effects/heroes/vorzak/vorzak_rise_my_minions_handler.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/looks_random.h"
#include "engine/core/util/utils_random.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/stats/user_stat_handler.h"

#include <numbers>

namespace game
{

using engine::Drawable;

namespace
{

constexpr std::int32_t minionGraphic = 19467, auraGraphic = 19683, symbolGraphic = 19684;
constexpr float riseTime = 0.5f; // seconds
constexpr float stride = 40; // what one round of the walk's frames covers
constexpr float turn = 2 * std::numbers::pi_v<float>;

// From 0 up to 1 and back, `times` while `part` goes from 0 to 1.
float Pulse(float part, float times)
{
    // With times = 1 it gives 0.5 at a quarter, 1 at the half and 0 at the end.
    return 0.5f - 0.5f * std::cos(part * times * turn);
}

void ShowFramePart(Drawable& node, float rounds)
{
    // Only the fraction of a round counts: 2.25 rounds show the frame a quarter of the way through
    // the sequence.
    node.gotoAndStopByPercentOfSequence(rounds - std::floor(rounds));
}

}

void VorzakRiseMyMinionsHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    auraRadius = SafeRead::Float(Data(), "aoe_radius"_sym, 160);
    const float drawn = SafeRead::Float(Data(), "aura_graphic_radius"_sym, 60);
    // Stretches the graphic to the radius that really strikes: 160 / 60 gives about 2.67. A drawn
    // radius of 0 or less can't be divided by, and the graphic keeps its size.
    auraScale = drawn > 0 ? auraRadius / drawn : 1;
    baseSpawnRate = SafeRead::Float(Data(), "spawn_rate"_sym, 10);
    minSpawnRate = SafeRead::Float(Data(), "min_spawn_rate"_sym, 1);
    // Never shorter than the rising, so that the way that is walked can't take negative time.
    walkTime = std::max(SafeRead::Float(Data(), "walk_time"_sym, 30), riseTime);
}

void VorzakRiseMyMinionsHandler::AddEffect()
{
    using H = VorzakRiseMyMinionsHandler;
    spawnRate = baseSpawnRate;
    StartTimer(spawnTimer, spawnRate, Bind<&H::Raise>(this), engine::Repeat::Loop);
    // SetTime sets the time that is left, so the first minion is due at once and not after a whole
    // interval.
    spawnTimer.SetTime(0);
    StartTimer(
        auraTimer, SafeRead::Float(Data(), "tick_rate"_sym, 1), Bind<&H::StrikeWithAuras>(this), engine::Repeat::Loop);
    listen(campaignEvents->VorzakZhervakkothsSymbolSummoned, Bind<&H::SymbolSummoned>(this));
    listen(campaignEvents->AreaChangedTransitionStart, Bind<&H::TransitionStarts>(this));
    if (hero) {
        listen(hero->EffectKeys().EffectKeyAdded, Bind<&H::SpawnRateKeyChanged>(this));
        listen(hero->EffectKeys().EffectKeyAmountChanged, Bind<&H::SpawnRateKeyChanged>(this));
        listen(hero->EffectKeys().EffectKeyRemoved, Bind<&H::SpawnRateKeyChanged>(this));
        // Counts the keys that the hero already has, for which no event will come. It needs the
        // hero, hence its place inside this test.
        UpdateSpawnRate();
    }
    listen(engine::EnterFrameManager::Instance(), Bind<&H::Update>(this));
}

void VorzakRiseMyMinionsHandler::RemoveEffect()
{
    std::ranges::for_each(minions, Hide);
    minions.clear();
    HideSymbol();
    // After the list is cleared, so that listeners hear of 0 minions.
    CountChanged();
}

// --- How often they rise

void VorzakRiseMyMinionsHandler::SpawnRateKeyChanged(EffectKeyCollection&, EffectKey& key)
{
    if (key.Key() == "vorzak_minion_spawn_rate_reduction"_sym)
        UpdateSpawnRate(&key);
}

void VorzakRiseMyMinionsHandler::UpdateSpawnRate(const EffectKey* changed)
{
    float reduction = 0; // keys don't add up: the one that has changed counts, or else the newest
    for (const EffectKey* const key :
        hero->EffectKeys().GetEffectsByKey("vorzak_minion_spawn_rate_reduction"_sym, ParentMode::IncludeParents)) {
        // Overwritten on each round, so without a match the last key stays. That is also the case
        // when the changed key has been removed and is no longer in the list.
        reduction = static_cast<float>(key->GetDefaultComputedAmount());
        if (key == changed)
            break;
    }
    // With a base of 10 and a minimum of 1, a reduction of 3 gives 7 seconds, and one of 12 gives
    // 1 and not -2. The outer limit keeps a negative reduction from making the interval longer
    // than the base.
    const float rate = std::min(std::max(baseSpawnRate - reduction, minSpawnRate), baseSpawnRate);
    const float before = std::exchange(spawnRate, rate);
    if (rate == before || !spawnTimer.Active())
        return;
    // The running wait keeps its share: with 4 of 10 seconds left, a new interval of 7 leaves 2.8.
    // Starting afresh would put off the next minion at every change of a key.
    const float partLeft = spawnTimer.TimeLeft() / before;
    StartTimer(spawnTimer, rate, Bind<&VorzakRiseMyMinionsHandler::Raise>(this), engine::Repeat::Loop);
    spawnTimer.SetTime(partLeft * rate);
}

float VorzakRiseMyMinionsHandler::GetBuffedSpawnRate(Hero* of)
{
    const auto* const handler = GetHandler<VorzakRiseMyMinionsHandler>(of);
    return handler ? handler->spawnRate : 0;
}

std::int32_t VorzakRiseMyMinionsHandler::GetActiveZombieCount(Hero* of)
{
    const auto* const handler = GetHandler<VorzakRiseMyMinionsHandler>(of);
    return handler ? static_cast<std::int32_t>(handler->minions.size()) : 0;
}

// --- Minions

void VorzakRiseMyMinionsHandler::Raise()
{
    if (EffectKeyHandler* const summoning = effect->GetEffectKeyByKey("animation_synced_overlay"_sym))
        summoning->ApplyEffect();
    RaiseOne();
    // The second one lands in the other half of the area, since RaiseOne alternates.
    if (symbolTimer.Active())
        RaiseOne();
}

void VorzakRiseMyMinionsHandler::RaiseOne()
{
    const Rect& area = controller->PlayAreaRect().PlayArea();
    // In an area that starts at y = 100 and is 600 high, a random 0.5 gives 150 down. That is y =
    // 250 in the upper half and 550 in the lower.
    const float half = area.height / 2, down = half * engine::Utils::RandomFloat();
    inLowerHalf = !inLowerHalf;
    const Vector2 start{formation->FormationBounds().Right(), area.y + down + (inLowerHalf ? half : 0)};
    // place is set as well, because the auras may strike before Walk has moved the minion for the
    // first time.
    minions.push_back({.start = start, .place = start});
    CountChanged();
}

void VorzakRiseMyMinionsHandler::CountChanged()
{
    const auto count = static_cast<std::int32_t>(minions.size());
    campaignEvents->FireVorzakZombieCountChanged(count);
    // Counts each change that leaves 8 or more minions, also when one has just gone.
    if (count > 7)
        StatHandler().IncrementStatValue("vorzak_its_hard_raising_a_family"_sym, gameInstance);
}

Vector2 VorzakRiseMyMinionsHandler::EndOfWay(const Minion& minion) const
{
    // 50 beyond the right edge, at the height where the minion rose, so the path is level.
    return {controller->PlayAreaRect().PlayArea().Right() + 50, minion.start.y};
}

void VorzakRiseMyMinionsHandler::StrikeWithAuras()
{
    const Quad damage = effectKey->GetDefaultComputedAmount() * activeCampaign->UltimateDamageDPS();
    // A monster within reach of several auras is struck by each of them.
    for (const Minion& minion : std::vector(minions)) // a death may end the ability
        for (Monster* const monster : controller->GetArea().GetActiveMonstersInArea(minion.place, auraRadius, {1, 1}))
            monster->DamageMonster(
                damage, MonsterDamageCategory::Other, EffectSource(), {.PopDamage = true, .IgnoreDebuffs = true});
}

void VorzakRiseMyMinionsHandler::Update(float elapsed)
{
    // While the timers stand still the minions don't age or move on; they are only drawn shifted
    // along with the hero.
    if (controller->ShouldGameTimersRun())
        Walk(elapsed);
    else
        ShowTransition();
    if (symbolTimer.Active() && !gameInstance->IsHeadless())
        ShowSymbol(elapsed);
}

void VorzakRiseMyMinionsHandler::Walk(float elapsed)
{
    bool risen = false, rising = false;
    for (Minion& minion : minions) {
        const float before = std::exchange(minion.age, minion.age + elapsed);
        rising |= minion.age < riseTime;
        // True only in the frame in which a minion crosses the limit, for example from 0.48 to
        // 0.52 seconds.
        risen |= before < riseTime && minion.age >= riseTime;
        const float way = walkTime - riseTime;
        // The time of rising is left out. With a walk time of 30, an age of 15.25 gives 14.75 /
        // 29.5, just half of the way. If there is no time to walk, the minion is at the end at
        // once.
        const float part = way > 0 ? std::clamp((minion.age - riseTime) / way, 0.f, 1.f) : 1;
        minion.place = Lerp(minion.start, EndOfWay(minion), part);
        if (gameInstance->IsHeadless())
            continue;
        // The drawables are made here at the first step, not in RaiseOne.
        if (!minion.body)
            Show(minion);
        ShowStep(minion);
    }
    EffectKeyHandler* const summoning = effect->GetEffectKeyByKey("animation_synced_overlay"_sym);
    // The overlay that Raise applies stays until nobody is rising, so a minion that is up doesn't
    // end it for another that isn't.
    if (risen && !rising && summoning)
        summoning->UnapplyEffect(UnapplyReason::MayReturn);
    // Removed after the loop above, since erasing within it would invalidate its iterator. Looking
    // at the front is enough because it is the oldest.
    while (!minions.empty() && minions.front().age >= walkTime) {
        Hide(minions.front());
        minions.erase(minions.begin());
        CountChanged();
    }
}

// --- Display

void VorzakRiseMyMinionsHandler::Show(Minion& minion) const
{
    Drawable& layer = controller->GameScreen().CharacterLayer();
    minion.body = New<Drawable>(GetPropertyValue("zombie_graphic_id"_sym, minionGraphic));
    minion.body->SetFlattenedAlpha(true);
    minion.body->SetZ(minion.start.y);
    minion.body->gotoAndPlay(0);
    minion.aura = New<Drawable>(auraGraphic);
    // About half of the auras are mirrored, so that they don't all look the same.
    minion.aura->SetScaleX(engine::LooksPart() < 0.5f ? -auraScale : auraScale);
    minion.aura->SetScaleY(auraScale);
    // Far below the bodies' own depth, so an aura lies under other minions too and not just under
    // its own.
    minion.aura->SetZ(minion.start.y - 1000);
    minion.aura->gotoAndPlay(0);
    for (const Ref<Drawable>& node : {minion.body, minion.aura}) {
        node->SetMouseEnabled(false);
        layer.addChild(node);
    }
}

void VorzakRiseMyMinionsHandler::ShowStep(const Minion& minion) const
{
    minion.body->SetXYUnrounded(minion.place);
    // Undoes what ShowTransition has set: the mirrored body and the multipliers for distance.
    minion.body->SetScaleX(1);
    minion.body->SetAlphaMultiplier(1);
    minion.aura->SetXYUnrounded(minion.place);
    minion.aura->SetAlphaMultiplier(1);
    if (minion.age < riseTime) {
        minion.body->SetAlpha(minion.age / riseTime);
        minion.aura->SetAlpha(0.25f * Pulse(minion.age / riseTime, 1));
        return;
    }
    minion.body->SetAlpha(1);
    if (minion.body->GetSequence() != 1)
        minion.body->SetSequence(1);
    // The frames follow the distance and not the time, so the steps fit the ground at any walk
    // time. After 100, at 40 a round, it is 2.5 rounds, and the middle of the sequence shows.
    ShowFramePart(*minion.body, (minion.place.x - minion.start.x) / stride);
    const float part = walkTime > riseTime ? (minion.age - riseTime) / (walkTime - riseTime) : 1;
    // Ten pulses along the way, faded out over its last tenth. At part 0.95 the pulse is at its
    // peak and the fade at 0.5, which makes 0.125.
    minion.aura->SetAlpha(0.25f * Pulse(part, 10) * std::clamp((1 - part) * 10, 0.f, 1.f));
}

// The minions leave and come with the hero.
void VorzakRiseMyMinionsHandler::ShowTransition() const
{
    const FormationSlot* const slot = hero ? hero->Slot() : nullptr;
    const Vector2 offset = slot ? slot->SlotPosition() - slot->SlotBasePosition() : Vector2();
    // Full strength at the hero's base position, half at 250 from it and nothing from 500 on.
    const float near = std::clamp(1 - offset.Length() / 500, 0.f, 1.f);
    for (const Minion& minion : minions) {
        if (!minion.body)
            continue;
        // The offset is only drawn. place itself stays unchanged, so Walk can go on from there
        // afterwards.
        minion.body->SetXYUnrounded(minion.place + offset);
        minion.body->SetScaleX(transitionDirection);
        minion.body->SetAlphaMultiplier(near);
        ShowFramePart(*minion.body, 6.25f * near);
        minion.aura->SetXYUnrounded(minion.place + offset);
        minion.aura->SetAlphaMultiplier(near);
    }
}

void VorzakRiseMyMinionsHandler::Hide(const Minion& minion)
{
    for (const Ref<Drawable>& node : {minion.body, minion.aura})
        if (node)
            node->RemoveFromParent();
}

void VorzakRiseMyMinionsHandler::TransitionStarts(ActiveCampaignData&, AreaLevel& next)
{
    // From area 11, going to 12 gives 1 and going back to 10 gives -1, which mirrors the bodies.
    // The same level counts as forward.
    transitionDirection = next.Level() >= activeCampaign->CurrentAreaID() ? 1.f : -1.f;
}

// --- The symbol

void VorzakRiseMyMinionsHandler::SymbolSummoned(ActiveCampaignData&, float seconds)
{
    // ShowSymbol makes the graphic in the next frame that is drawn. A symbol that is already up
    // stays and goes on with its motion, and only the time starts again.
    StartTimer(symbolTimer, seconds, Bind<&VorzakRiseMyMinionsHandler::HideSymbol>(this));
}

void VorzakRiseMyMinionsHandler::ShowSymbol(float elapsed)
{
    if (!symbol) {
        symbol = New<Drawable>(symbolGraphic);
        symbol->SetMouseEnabled(false);
        symbolAge = 0;
        controller->GameScreen().CharacterLayer().addChild(symbol);
    }
    symbolAge += elapsed;
    const Vector2 center = controller->PlayAreaRect().PlayArea().Center();
    symbol->SetXYUnrounded(center.x, center.y - 15 * std::sin(symbolAge) - 50);
    symbol->SetZ(center.y + 50);
    // The size swings between 0.9 and 1.1 and the opacity between 0.25 and 0.75. Both begin at
    // their highest, because symbolAge starts at 0.
    symbol->SetScale(0.9f + 0.1f * (std::cos(symbolAge / 2) + 1));
    symbol->SetAlpha(0.25f + 0.25f * (std::cos(symbolAge) + 1));
}

void VorzakRiseMyMinionsHandler::HideSymbol()
{
    // Does nothing if no symbol was ever drawn, as in a headless game. Clearing the pointer makes
    // the next summoning create a new one.
    if (const Ref<Drawable> shown = std::exchange(symbol, nullptr))
        shown->RemoveFromParent();
}

}
