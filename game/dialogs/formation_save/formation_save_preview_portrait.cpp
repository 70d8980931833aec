/*
 * Draws a formation in miniature, a spot for each slot with the portrait of the hero in it. Init
 * makes the nodes and remembers the slots' locations, but gives them no position or final size.
 * Layout does that from the locations alone, so it must follow each Init and can be repeated for
 * another size.
 */
#include "game/dialogs/formation_save/formation_save_preview_portrait.h"

#include "engine/ui/kit.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/formation_def.h"
#include "game/defs/battle/formation_slot_def.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"

namespace game
{

namespace
{

constexpr float spotSize = 19; // in the formation's units: neighbours in a column are 25 apart
constexpr float largestScale = 2;
constexpr float edge = 2;

}

FormationSavePreviewPortrait::FormationSavePreviewPortrait(bool useBackground)
    : background(useBackground ? engine::AddPanel(*this, "BGThin") : nullptr)
{
    SetMouseEnabled(false);
    SetMouseChildren(false);
}

void FormationSavePreviewPortrait::Init(
    OstvarsGameController* controller, std::span<const std::int32_t> heroIDs, std::int32_t, FormationDef* formation)
{
    // Removes only the nodes of the places; the background made in the constructor stays beneath
    // the new ones.
    for (const Place& old : std::exchange(places, {})) {
        removeChild(old.spot);
        if (old.portrait)
            removeChild(old.portrait);
    }
    // The caller's formation goes first, the adventure's is the fallback. With neither, `places`
    // stays empty and Layout leaves empty bounds.
    if (!formation && controller && controller->CurrentRules())
        formation = controller->CurrentRules()->Formation;
    if (!formation)
        return;
    for (std::size_t i = 0; i < formation->Slots.size(); ++i) {
        Place& place = places.emplace_back();
        place.location = formation->Slots[i]->Location;
        place.spot = engine::AddPanel(*this, "ContainerBox1");
        // A short list, or an id the player has no hero for, leaves a bare spot.
        const Hero* const hero
            = i < heroIDs.size() ? UserData::Instance().HeroHandler().GetHeroByID(heroIDs[i]) : nullptr;
        if (hero) {
            place.portrait = engine::AddIcon(*this, "", {1, 1});
            place.portrait->SetGraphicByID(hero->PortraitGraphic());
        }
    }
}

void FormationSavePreviewPortrait::Layout(std::int32_t width, std::int32_t height)
{
    const Vector2 room{float(width), float(height)};
    if (background) {
        background->SetWidth(room.x);
        background->SetHeight(room.y);
    }
    bounds = {};
    if (places.empty())
        return;
    // Starts from a real location and not from zero, so a formation far from the origin gets no
    // empty border.
    Vector2 first = places.front().location, last = first;
    for (const Place& place : places) {
        first = {std::min(first.x, place.location.x), std::min(first.y, place.location.y)};
        last = {std::max(last.x, place.location.x), std::max(last.y, place.location.y)};
    }
    // Locations are the spots' upper left corners, so the last one needs a whole spot more.
    const Vector2 extent = last - first + Vector2{spotSize, spotSize};
    const float inset = background ? 2 * edge : 0;
    // The tighter side decides. Locations spanning 75 by 50 have an extent of 94 by 69; in 120 by
    // 90 with a background that is min(112 / 94, 82 / 69, 2), about 1.19, and spots of 22.
    const float scale = std::min({(room.x - 2 * inset) / extent.x, (room.y - 2 * inset) / extent.y, largestScale});
    const float size = std::floor(spotSize * scale);
    const Vector2 corner = background ? (room - extent * scale) / 2 : Vector2(); // others place the whole
    for (const Place& place : places) {
        const Vector2 at = corner + (place.location - first) * scale;
        place.spot->SetPosition(at);
        place.spot->SetWidth(size);
        place.spot->SetHeight(size);
        if (place.portrait) {
            // Leaves an edge of 2 around the portrait at any scale: 18 in a spot of 22.
            place.portrait->SetSize(size - 2 * edge, size - 2 * edge, 1);
            place.portrait->SetPosition(place.spot->Position() + Vector2{edge, edge});
        }
    }
    // The formation alone, without the room left around it.
    bounds = extent * scale;
}

}
