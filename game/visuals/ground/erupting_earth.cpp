/*
 * Makes a patch of erupted ground that slows the monsters standing in it. Create builds the patch,
 * scatters its graphics unless the game is headless, and starts it. From then on LookAtMonsters
 * compares who is inside with the map of slowed monsters, adding an effect for those who came in
 * and undoing it for those who left. Ended undoes whatever is still in the map.
 */
#include "game/visuals/ground/erupting_earth.h"

#include "engine/core/util/looks_random.h"
#include "engine/display/node/drawable.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/user/party/user_instance_stat_handler.h"

#include <numbers>

namespace game
{

using engine::Drawable;

namespace
{

constexpr std::int32_t slownessID = 728;
// A radius of 300 gets 32 clouds, and other sizes get more or fewer in proportion.
constexpr float usualRadius = 300, usualClouds = 32;
constexpr std::int32_t debrisPerCloud = 3, rocksPerCloud = 8;
constexpr std::array clouds{
    "Effect_TamsivaleEruptingEarth1", "Effect_TamsivaleEruptingEarth2", "Effect_TamsivaleEruptingEarth3"};
constexpr std::array debris{"Particle_TamsivaleDebris1", "Particle_TamsivaleDebris2"};
// Rock1 has to stay first, because PlaceGraphics recognises the leaning rock by its place in this
// list.
constexpr std::array rocks{"Doodad_TamsivaleRock1", "Doodad_TamsivaleRock2", "Doodad_TamsivaleRock2", // more of these
    "Doodad_TamsivaleRock3", "Doodad_TamsivaleRock4", "Doodad_TamsivaleRock5", "Doodad_TamsivaleRock6",
    "Doodad_TamsivaleRock7", "Doodad_TamsivaleRock8"};

// The upper end is left out: Between(0, 2) gives 0 or 1, and a list's size can be passed to get an
// index.
std::int32_t Between(std::int32_t from, std::int32_t below)
{
    return engine::LooksRandom().Next(from, below);
}

// Two rings, each with every second of the places.
Vector2 InRings(std::int32_t place, std::int32_t places, float evenRing, float oddRing)
{
    const float angle = 4 * std::numbers::pi_v<float> * static_cast<float>(place) / static_cast<float>(places);
    return Vector2{std::cos(angle), std::sin(angle)} * (place % 2 == 0 ? evenRing : oddRing);
}

}

void EruptingEarth::Create(
    OstvarsGameController& party, IEffectSource* source, Vector2 center, float radius, float seconds, float interval)
{
    const auto earth = New<EruptingEarth>(source, OstvarsGameDataSet::Instance().GetEffectDefByID(slownessID));
    const Place place{center, radius, seconds, interval};
    const Vector2 graphicsCenter = earth->GraphicsCenter(party, place);
    // Only the graphics depend on this; the slowing works the same in a headless game.
    if (!party.GameInstance().IsHeadless())
        earth->PlaceGraphics(party, graphicsCenter, radius);
    earth->Begin(party, place);
}

EruptingEarth::EruptingEarth(IEffectSource* source, EffectDef* slowness)
    : GroundPatch("erupted_earth"_sym),
      source(source),
      slowness(slowness)
{
}

void EruptingEarth::PlaceGraphics(OstvarsGameController& party, Vector2 center, float radius)
{
    Drawable& layer = party.GameScreen().CharacterLayer();
    const auto add = [&](const auto& names, Vector2 place) -> Drawable& {
        Drawable& graphic = AddGraphic(
            names[static_cast<std::size_t>(Between(0, static_cast<std::int32_t>(names.size())))], layer, place);
        // Depth follows the height on the ground, so the pieces sort among the others in the
        // character layer by where they stand.
        graphic.SetZ(place.y);
        return graphic;
    };
    const auto mirrorSome = [](Drawable& graphic) { graphic.SetScaleX(Between(0, 2) == 1 ? -1.f : 1.f); };
    auto cloudCount = static_cast<std::int32_t>(radius / usualRadius * usualClouds);
    // Made even so that both rings get the same number of clouds: a radius of 200 gives 21, which
    // becomes 22.
    cloudCount += cloudCount % 2;
    for (std::int32_t i = 0; i < cloudCount; ++i) {
        // For a radius of 300 the rings lie 75 and 225 from the center. With 32 clouds that makes
        // 96 pieces of debris and 256 rocks, so the counts per cloud weigh heavily.
        const Vector2 cloud = center + InRings(i, cloudCount, 0.25f * radius, 0.75f * radius);
        for (std::int32_t j = 0; j < debrisPerCloud; ++j) {
            Drawable& piece = add(
                debris, cloud + Vector2{static_cast<float>(Between(-30, 30)), static_cast<float>(Between(-10, 10))});
            mirrorSome(piece);
            PlayAndRemove(piece);
        }
        for (std::int32_t j = 0; j < rocksPerCloud; ++j) {
            const Vector2 aside = InRings(j, rocksPerCloud, 0.2f * radius, 0.1f * radius);
            // Swapping x and y puts the wider ring on the vertical: for a radius of 300, rocks
            // stand 60 above or below the cloud and 30 to its sides. The max keeps them from
            // standing higher than the top of the ground.
            Drawable& rock = add(rocks, {cloud.x + aside.y, std::max(GroundTop(), cloud.y + aside.x)});
            if (rock.GraphicName() == rocks.front()) // leans to the middle
                rock.SetScaleX(rock.X() > center.x ? -1.f : 1.f);
            else
                mirrorSome(rock);
        }
        PlayAndRemove(add(clouds, cloud));
    }
}

void EruptingEarth::LookAtMonsters()
{
    for (Monster* const monster : Controller().GetArea().GetTargetableMonsters()) {
        // Skipped for both branches, so a monster that has stopped being active keeps its entry in
        // the map, and Ended undoes its effect.
        if (!monster->IsAlive() || !monster->Active())
            continue;
        const bool inside = Holds(monster->Position());
        if (inside && !slowed.Contains(monster))
            Slow(*monster);
        else if (!inside)
            if (const Ref<Effect> effect = slowed.Get(monster)) {
                // Out of the map before the effect is undone; the local reference keeps the effect
                // alive until then.
                slowed.Remove(monster);
                effect->UnApplyDestroy();
            }
    }
}

void EruptingEarth::Slow(Monster& monster)
{
    // Without a definition for the effect the patch is only something to look at.
    if (!slowness)
        return;
    // Asks only whether there is any such effect, and leaves at the first one found. So
    // overlapping patches don't slow a monster twice. It isn't entered in the map either, so this
    // patch tries again at the next look and can take over once the other effect is gone.
    for ([[maybe_unused]] const EffectKey* const sameFromAnother :
        monster.EffectKeys().GetEffectKeysFromEffectDef(*slowness, ParentMode::DontIncludeParents, true))
        return;
    const auto effect = New<Effect>(&Controller(), source, slowness, &monster);
    effect->CheckRequirementsAndApply();
    // Kept even if the requirements aren't met, so the monster doesn't get a new effect at each
    // look while it stays inside. Only the count below depends on them.
    slowed[&monster] = effect;
    if (effect->MeetsRequirements())
        Controller().GameInstance().StatHandler().CountForAccount("TamsivaleMonstersSlowed"_sym);
}

void EruptingEarth::Ended()
{
    // The map is emptied before the first effect is undone, so nothing that happens meanwhile can
    // change the list being walked through.
    for (const auto& [monster, effect] : std::exchange(slowed, {}))
        effect->UnApplyDestroy();
}

}
