/*
 * Keeps the running drops from their loan out of the shared pool until their return. Activate
 * lists a drop and starts it, Update moves the listed ones and picks up those that pointer or
 * formation reaches, and GooberComplete executes the payload or brings out a sack's contents. The
 * list activeGoobers runs from oldest to newest; leaving holds drops still in flight that
 * PickupAllActiveGoobers took off it. Picking up or completing a drop can change both lists at
 * once, so loops that go on afterwards run over copies.
 */
#include "game/visuals/drops/goober_manager.h"

#include "engine/core/sound_player.h"
#include "engine/core/util/looks_random.h"
#include "engine/display/mouse_updater.h"
#include "engine/foundation/object_pool.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/visuals/background/paralax_background.h"
#include "game/visuals/drops/goober.h"
#include "game/visuals/drops/goober_data.h"
#include "game/visuals/drops/goober_payload.h"
#include "game/visuals/effects/float_text.h"

// Adding, picking up and removing of drops. The kinds of drops are in goober_kinds.cpp.
namespace game
{

namespace
{

using Goobers = engine::SharedPool<Goober>;

constexpr std::size_t MostShown = 425;
constexpr float PickupDistance = 100; // of the pointer
constexpr float TextDistance = 40;
// Played in this order as gold is picked up in quick succession.
constexpr std::array GoldSounds{119, 121, 123, 125, 126};
constexpr float GoldSoundTime = 0.75f;
constexpr std::int32_t OtherSound = 17;
constexpr float SackHeight = 45; // its content comes out so far below

Vector2 Whole(Vector2 place)
{
    return {std::trunc(place.x), std::trunc(place.y)};
}

}

GooberManager::GooberManager(OstvarsGameController& controller) : controller(controller) { }

engine::Drawable& GooberManager::GroundLayer() const
{
    return controller.GameScreen().GooberLayer();
}

engine::Drawable& GooberManager::FlyLayer() const
{
    return controller.GameScreen().GooberFlyLayer();
}

// --- Begin and end

Goober& GooberManager::Activate(Ref<GooberData> data, Vector2 place, float delay, Pickup pickup)
{
    const Ref<Goober> goober = Goobers::Instance().GetNextObject();
    // Listed before Init, because without a screen the drop may end inside Init, and
    // GooberComplete must find it in the list to remove it.
    activeGoobers.push_back(goober);
    HideOldest();
    goober->Init(*this, std::move(data), place, delay);
    // Init may have ended the drop already, and then there is nothing left to fly.
    if (pickup == Pickup::Now && goober->Active())
        goober->Fly();
    OnGooberActivated(*goober);
    return *goober;
}

void GooberManager::HideOldest()
{
    if (activeGoobers.size() <= MostShown)
        return;
    // With 426 drops this hides index 0, with 427 index 1: the newest 425 stay visible. It relies
    // on being called once for each drop added.
    activeGoobers[activeGoobers.size() - MostShown - 1]->ShowOnScreen(false);
    ++hidden;
}

void GooberManager::GooberComplete(Goober& goober)
{
    // Holds the drop while the lists let go of their references.
    const Ref<Goober> done = &goober;
    const bool wasShown = goober.ShownOnScreen();
    GooberPayload& payload = *goober.Data().Payload;
    if (payload.Type == PayloadType::Goobers) {
        const Vector2 place = Whole(goober.Position());
        // The contents are listed before the sack is removed, so activeGoobers doesn't run empty
        // in between. A sack at 300.7, 200.2 puts them at 300, 245.
        for (const Ref<GooberData>& content : std::vector(payload.Goobers))
            Activate(content, {place.x, place.y + SackHeight});
    } else
        payload.Execute(controller);
    std::erase(activeGoobers, done);
    std::erase(leaving, done);
    if (hidden > 0) {
        --hidden;
        // A visible drop makes room for the newest hidden one. Of 427 with indices 0 and 1 hidden,
        // 426 remain and index 1 is shown again. If the ended drop was hidden itself, lowering the
        // count is enough.
        if (wasShown)
            for (std::size_t i = std::min(std::size_t(hidden) + 1, activeGoobers.size()); i-- > 0;)
                if (!activeGoobers[i]->ShownOnScreen()) {
                    activeGoobers[i]->ShowOnScreen(true);
                    break;
                }
    }
    // Comes last, since the pool may lend the drop again and neither list may still hold it then.
    Goobers::Instance().ReturnObject(done);
}

void GooberManager::Clear()
{
    // Each list is emptied before its drops are cleared, so nothing called from there finds them
    // listed. No payload is executed here.
    for (std::vector<Ref<Goober>>* const goobers : {&activeGoobers, &leaving})
        for (const Ref<Goober>& goober : std::exchange(*goobers, {})) {
            goober->Clear();
            Goobers::Instance().ReturnObject(goober);
        }
    hidden = 0;
}

// Completes the sacks first, so that their contents are listed when the second loop makes its
// copies. That loop credits gems, chests and time gate pieces, also those in leaving, and lets
// other kinds be.
void GooberManager::CreditFinds()
{
    for (const Ref<Goober>& sack : std::vector(activeGoobers))
        if (sack->Active() && sack->Data().Payload->Type == PayloadType::Goobers) {
            sack->Data().Clicked(); // the area waits for it
            sack->Complete();
        }
    for (const std::vector<Ref<Goober>>& goobers : {activeGoobers, leaving})
        for (const Ref<Goober>& goober : goobers) {
            const PayloadType type = goober->Data().Payload->Type;
            if (goober->Active()
                && (type == PayloadType::Ruby || type == PayloadType::Chest || type == PayloadType::TimeGate))
                goober->Complete();
        }
}

void GooberManager::GooberPickedUp(Goober& goober)
{
    const Symbol type = goober.Data().GooberType;
    // Stays -1 for types without a sound here, such as "event" or "chest".
    std::int32_t sound = -1;
    float volume = 1;
    if (type == "gold"_sym) {
        const std::int32_t last = std::int32_t(GoldSounds.size()) - 1;
        // Full volume while the scale climbs; once its last sound has been reached, each repeat
        // plays at 0.7.
        volume = goldSound < last ? 1 : 0.7f;
        goldSound = std::min(last, goldSound + 1);
        goldSoundLeft = GoldSoundTime;
        // One gold sound per update, though the scale climbs with each drop: three at once play
        // 119 alone, and the next gold after that update plays 125.
        if (!std::exchange(goldHeard, true)) // the whole scale at once would be one loud clang
            sound = GoldSounds[std::size_t(goldSound)];
    } else if (type == "ruby"_sym || type == "quest"_sym || type == "generic"_sym)
        sound = OtherSound;
    if (sound >= 0 && !controller.Paused() && controller.GameInstance().IsForgroundInstance())
        engine::SoundPlayer::Instance().PlaySound(sound, volume);
}

// Returns the first match, not the nearest, or null. Texts faded below half are passed over.
FloatText* GooberManager::GetNearbyFloatText(Vector2 place) const
{
    for (const std::vector<Ref<Goober>>* goobers : {&activeGoobers, &leaving})
        for (const Ref<Goober>& goober : *goobers)
            if (FloatText* text = goober->RunningText();
                text && text->DistanceTo(place) < TextDistance && text->TextAlpha() >= 0.5f)
                return text;
    return nullptr;
}

// --- Pick up

// A drop that is picked up without a screen leaves the list at once.
template <class F>
void GooberManager::PickUpEach(const F& suits)
{
    for (const Ref<Goober>& goober : std::vector(activeGoobers))
        if (goober->Active() && suits(*goober))
            goober->Pickup(0);
}

void GooberManager::PickupAllActiveGoobers()
{
    // The area waits for none of these any more.
    for (const Ref<Goober>& goober : std::vector(activeGoobers))
        if (goober->Active() && goober->Pickup(0)) {
            std::erase(activeGoobers, goober);
            // A drop still in flight moves to leaving, where Clear and CreditFinds can reach it.
            // One that ended at once is back in the pool and mustn't be listed.
            if (goober->Active())
                leaving.push_back(goober);
        }
}

void GooberManager::PickupAllGoldGoobers()
{
    PickUpEach([](const Goober& goober) { return goober.IsGold(); });
}

void GooberManager::PickupFamiliarGoobers()
{
    PickUpEach([](const Goober& goober) { return goober.Data().Payload->Type != PayloadType::Goobers; });
}

// Clicks only the newest sack, one per call. The temporary reference keeps it alive if the click
// takes it off the list.
void GooberManager::PickupBossSacks()
{
    for (std::size_t i = activeGoobers.size(); i-- > 0;)
        if (activeGoobers[i]->Data().Payload->Type == PayloadType::Goobers)
            return Ref<Goober>(activeGoobers[i])->OnClick();
}

void GooberManager::ActivateAllActiveGoobers()
{
    for (const Ref<Goober>& goober : std::vector(activeGoobers)) {
        if (!goober->Active())
            continue;
        if (goober->Data().ActivationType == ActivateType::Click)
            goober->OnClick();
        else
            goober->Pickup(0);
    }
}

Goober* GooberManager::GetActiveGooberOfType(PayloadType type) const
{
    for (const Ref<Goober>& goober : activeGoobers)
        if (goober->Data().Payload->Type == type)
            return goober;
    return nullptr;
}

bool GooberManager::IsHoveredOrReached(Goober& goober, Vector2 pointer, bool pointerMoved) const
{
    if (goober.Data().ActivationType == ActivateType::Click)
        return false;
    const Rect formation = controller.GetFormation().FormationBounds();
    // Holds even when the pointer rests. With the formation's edge at 300, a drop at 299 is
    // reached and one at 300 isn't.
    if (goober.X() < formation.x + formation.width)
        return true;
    const Vector2 away = goober.Position() - pointer;
    // A resting pointer picks up nothing, so drops that land beneath it stay until it moves.
    return pointerMoved && goober.OnGround() && std::hypot(away.x, away.y) < PickupDistance;
}

void GooberManager::Update(float elapsed)
{
    // Reset before the pause check, so that each call allows one gold sound again.
    goldHeard = false;
    if (controller.Paused())
        return;
    const float scale = controller.GameScreen().PlayAreaScale();
    // Brings the pointer into the play area's units: at scale 2, 400 becomes 200. A scale of 0
    // counts as 1 to avoid dividing by it.
    const Vector2 pointer = engine::MouseUpdater::Instance().MousePos / (scale > 0 ? scale : 1);
    const bool pointerMoved = pointer != lastPointer;
    lastPointer = pointer;
    if (goldSoundLeft > 0) {
        goldSoundLeft -= elapsed;
        // 0.75 seconds without gold start the scale from the beginning.
        if (goldSoundLeft <= 0)
            goldSound = -1;
    }
    if (activeGoobers.empty())
        return;
    Area& area = controller.GetArea();
    // While the area isn't active the drops stand still and don't age, but can still be picked up.
    const bool moves = area.Active();
    const float groundSpeed
        = GooberSpeedOverride >= 0 ? float(GooberSpeedOverride) : area.GetParalaxBackground().Speed();
    updated.assign(activeGoobers.begin(), activeGoobers.end()); // a copy: drops come and end during the updates
    for (const Ref<Goober>& goober : updated) {
        if (moves && goober->Active())
            goober->Update(elapsed, groundSpeed);
        // The update may just have ended the drop, so it is asked again.
        if (!goober->Active() || !IsHoveredOrReached(*goober, pointer, pointerMoved))
            continue;
        // A drop hidden by the limit is shown, so that its flight can be seen.
        goober->ShowOnScreen(true);
        goober->Pickup(0);
    }
    // Lets go of the drops but keeps the vector's memory for the next update.
    updated.clear();
}

}
