/*
 * Monsters that die hexed leave specters, and each monster near a specter carries a curse with one
 * stack for each specter in reach. Every frame Update first moves the specters and then measures
 * the monsters against their new places. Other abilities steer the specters through the rush
 * methods or spread hexes from them through SpreadHexes. The list of specters is ordered by age,
 * which DropSurplus relies on to send the oldest away when the limit falls or is passed. The
 * curses themselves are kept by the base class.
 */
#include "game/effects/heroes/brathe/brathe_accursed_specter_handler.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/utils_random.h"
#include "engine/display/play_with_callback.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/heroes/brathe/brathe_hex_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/user/account/user_event_dispatcher.h"

namespace game
{

namespace
{

// Shared by the debuff and by the spreading of hexes.
constexpr float reach = 300;

}

// --- A specter

class BratheAccursedSpecterHandler::Specter : public base::Object
{
public:
    Specter(Vector2 place, const Rect& limits, engine::Drawable* layer) // no layer in headless parties
        : limits(limits),
          place(place),
          direction(engine::Utils::RandomNormalVector2())
    {
        if (layer) {
            node = New<engine::Drawable>(21091);
            node->SetMouseEnabled(false);
            node->gotoAndPlay(0);
            layer->addChild(node);
        }
        // Comes after the node is made, because Go also mirrors it. It also gives the first
        // duration, by which Update divides.
        Drift();
    }
    Vector2 Place() const { return place; }
    void RushTo(Vector2 to)
    {
        const Vector2 way = to - place;
        // A rush to where the specter already is has no direction. The division is avoided, and
        // the specter then stays there instead of drifting on.
        direction = way.Length() > 0.00001f ? way / way.Length() : Vector2();
        hasRushed = true;
        Go(to, 0.2f);
    }
    void Update(float elapsed)
    {
        // Capped at the duration, so a long frame ends exactly on the goal and does not overshoot
        // it.
        passed = std::min(passed + elapsed, duration);
        place = Lerp(from, goal, passed / duration);
        if (node)
            node->SetXYUnrounded(place);
        // A specter that was never rushed stays where its first drift ends.
        if (passed >= duration && hasRushed)
            Drift();
    }
    void Pulse()
    {
        if (node)
            pulse.PlayNew(*node, 1, Bind(node, [node = node.Get()](bool finished) {
                // A pulse that was cut short leaves the animation alone; only one that ran to its
                // end puts the node back to its first sequence.
                if (!finished)
                    return;
                node->SetStopAtEnd(false);
                node->SetSequence(0);
                node->gotoAndPlay(0);
            }));
    }
    void Leave()
    {
        pulse.Cancel(); // a running tween keeps the node alive
        if (node)
            node->RemoveFromParent();
    }

private:
    void Drift()
    {
        constexpr float farthest = 2000, seconds = 45;
        // The goal lies far out and is then cut to the limits, each coordinate by itself, so the
        // path can differ from the direction. The trip takes 45 seconds whatever its length, so a
        // specter near the edge is slower.
        const Vector2 to = place + direction * farthest;
        Go({std::clamp(to.x, limits.x, limits.Right()), std::clamp(to.y, limits.y, limits.y + limits.height)}, seconds);
    }
    void Go(Vector2 to, float seconds)
    {
        // Starts from the present place, so a rush can interrupt a drift without a jump.
        from = place;
        goal = to;
        passed = 0;
        duration = seconds;
        // The absolute value keeps the size and drops the earlier mirroring; otherwise a second
        // turn would flip the wrong way.
        if (node)
            node->SetScaleX(std::abs(node->ScaleX()) * (direction.x > 0 ? 1.f : -1.f));
    }

    const Rect limits;
    Vector2 place;
    Vector2 direction; // of length 1, or 0
    Vector2 from;
    Vector2 goal;
    float passed = 0;
    float duration = 0;
    bool hasRushed = false; // after a rush the specter drifts on from its new place
    Ref<engine::Drawable> node;
    engine::ManagedAnimationCallbackSet pulse;
};

// --- All of them

BratheAccursedSpecterHandler::BratheAccursedSpecterHandler() : BratheCurseHandler("debuff"_sym) { }

void BratheAccursedSpecterHandler::AddEffect()
{
    using H = BratheAccursedSpecterHandler;
    BratheCurseHandler::AddEffect();
    // The hexes must still be on the monster when they are counted, and the hex ability releases
    // its own at MonsterDeactivated.
    listen(campaignEvents->MonsterKilledPreDeactivate, Bind<&H::MonsterKilled>(this));
    listen(campaignEvents->HeroSlotChanged, Bind<&H::DropSurplus>(this));
    listen(engine::EnterFrameManager::Instance(), Bind<&H::Update>(this));
}

void BratheAccursedSpecterHandler::RemoveEffect()
{
    ReleaseAll();
    for (const Ref<Specter>& specter : std::exchange(specters, {}))
        specter->Leave();
}

std::int32_t BratheAccursedSpecterHandler::SpawnedSpectersCount() const
{
    return static_cast<std::int32_t>(specters.size());
}

void BratheAccursedSpecterHandler::MonsterKilled(ActiveCampaignData&, Monster& monster)
{
    constexpr float beyond = 200; // the edges of the field
    if (BratheHexHandler::CountHexKeys(monster) == 0)
        return;
    const Rect field = controller->PlayAreaRect().PlayArea();
    // The limits reach 200 past the field on each side: a field 1000 wide gives 1400, starting 200
    // further left.
    specters.push_back(New<Specter>(monster.Position(),
        Rect{field.x - beyond, field.y - beyond, field.width + 2 * beyond, field.height + 2 * beyond},
        CharacterLayer())); // also in headless parties: it stays
    UserEvents().FireSimpleEvent(*gameInstance, "BratheSpecterSpawned"_sym);
    // Runs after the new one is added, so with a limit of 1 the new specter replaces the old.
    DropSurplus();
}

void BratheAccursedSpecterHandler::DropSurplus()
{
    if (!hero)
        return;
    // One specter is the base. Each key adds its stacks and its amount without the fraction: 1
    // stack and an amount of 2.5 raise the limit from 1 to 4.
    std::int32_t most = 1;
    for (const EffectKey* const more :
        hero->EffectKeys().GetEffectsByKey("increase_brathe_specter_max"_sym, ParentMode::DontIncludeParents))
        most += SafeRead::Int(more->Data(), "default_stacks"_sym)
            + static_cast<std::int32_t>(more->GetDefaultComputedAmount());
    while (!specters.empty() && SpawnedSpectersCount() > most) {
        specters.front()->Leave();
        specters.erase(specters.begin());
    }
}

// --- What they do to monsters

void BratheAccursedSpecterHandler::Update(float elapsed)
{
    for (const Ref<Specter>& specter : specters)
        specter->Update(elapsed);
    const ActiveMonstersLoop loop(controller->GetArea());
    for (const Ref<Monster>& monster : controller->GetArea().ActiveMonsters())
        UpdateDebuff(*monster);
}

void BratheAccursedSpecterHandler::UpdateDebuff(Monster& monster)
{
    constexpr Vector2 middle{0, 65}; // of its picture
    // Counted from a point 65 further along y than the specter's place, and a distance of exactly
    // 300 still counts.
    const auto near = static_cast<std::int32_t>(std::ranges::count_if(specters, [&](const Ref<Specter>& specter) {
        return (specter->Place() + middle - monster.Position()).Length() <= reach;
    }));
    // Released rather than set to 0 stacks, so the monster counts as uncursed and gets a new
    // amount when a specter comes near again.
    if (near == 0) {
        if (IsCursed(monster))
            Release(monster);
        return;
    }
    if (!IsCursed(monster)) {
        const EffectKey* const key = FirstKey();
        Curse(monster);
        // The amount is set only when the curse begins; while it lasts, just the stacks change.
        SetAmount(monster, key ? key->GetDefaultComputedAmount() : 0);
    }
    SetStacks(monster, near);
}

std::int32_t BratheAccursedSpecterHandler::GetSpecterDebuffStacks(const Monster& monster) const
{
    return Stacks(monster);
}

void BratheAccursedSpecterHandler::SpreadHexes(const Monster& dead, std::int32_t count)
{
    auto* const hexes = GetHandler<BratheHexHandler>(hero);
    if (!hexes)
        return;
    // A set, so a monster near two specters gets its hexes once and not twice.
    Set<Monster*> cursed;
    for (const Ref<Specter>& specter : specters) {
        // Only specters near the dead monster take part, but they reach monsters that may be up to
        // twice as far from it.
        if ((specter->Place() - dead.Position()).Length() >= reach)
            continue;
        for (Monster* const monster : controller->GetArea().GetMonstersInRange(specter->Place(), reach))
            cursed.Add(monster);
        specter->Pulse();
    }
    // Limited by the room left and by the count asked for. With a maximum of 5, 3 hex keys there
    // and a count of 4, two are applied; with no room the loop does not start.
    for (Monster* const monster : cursed)
        for (std::int32_t left = std::min(hexes->GetMaxHexStacks() - BratheHexHandler::CountHexKeys(*monster), count);
            left > 0; --left)
            hexes->ApplyHex(*monster, hexes->GetHexDebuffAmount());
}

// --- Where they go

void BratheAccursedSpecterHandler::RushSpecters(Vector2 towards)
{
    constexpr float part = 0.75f, jitter = 50;
    for (const Ref<Specter>& specter : specters) {
        const Vector2 offset{
            engine::Utils::RandomFloatInRange(-jitter, jitter), engine::Utils::RandomFloatInRange(-jitter, jitter)};
        // Three quarters of the way: from x 0 towards 400 the specter stops at 300. The jitter
        // keeps specters from ending on one spot.
        specter->RushTo(Lerp(specter->Place(), towards + offset, part));
    }
}

void BratheAccursedSpecterHandler::RushSpectersUlt(Vector2 center)
{
    constexpr float radius = 150;
    for (std::int32_t i = 0; i < SpawnedSpectersCount(); ++i) {
        // Whole degrees, beginning at -90. Three specters get -90, 30 and 150; with seven the step
        // is 51, and the last gap is 54. The loop does not run without specters, so nothing is
        // divided by zero.
        const auto degrees = static_cast<float>(360 / SpawnedSpectersCount() * i - 90);
        const float angle = degrees * std::numbers::pi_v<float> / 180;
        // The ring is moved by 50 along y, so the first specter ends 100 before the center in y
        // and not 150.
        specters[static_cast<std::size_t>(i)]->RushTo(
            center + Vector2{std::cos(angle) * radius, std::sin(angle) * radius + 50});
    }
}

}
