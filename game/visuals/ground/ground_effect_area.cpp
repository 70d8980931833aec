/*
 * Gives a set of effects to the monsters in a circle on the ground and takes them back when they
 * leave it, die, are deactivated or the circle ends. Create places the graphics, starts the clock
 * of GroundPatch and looks at the monsters at once; afterwards the base calls LookAtMonsters at
 * each interval, which passes each effect to Give or Take. What a monster got from this area
 * stands in given, and Ended undoes what is still there. Areas with the same key find one another
 * in RunningAreas, so that a monster is served by one of them at a time.
 */
#include "game/visuals/ground/ground_effect_area.h"

#include "base/singleton.h"
#include "engine/core/util/looks_random.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"

namespace game
{

using engine::Drawable;
using engine::LooksPart;

namespace
{

// In seconds. A shorter area takes its whole time as interval: 0.3 seconds give 0.3, 5 seconds
// give 0.5.
constexpr float longestInterval = 0.5f;

// Running areas that have a key, of all parties.
struct RunningAreas : base::Object, base::Singleton<RunningAreas> {
    // Weak: being listed here doesn't keep an area alive. Ended takes it out.
    Dictionary<Symbol, std::vector<Weak<GroundEffectArea>>> byKey;
};

// The list must not be empty; put checks that before it calls.
const std::string& AnyOf(const std::vector<std::string>& names)
{
    return names[static_cast<std::size_t>(engine::LooksRandom().Next(0, static_cast<std::int32_t>(names.size())))];
}

}

void GroundEffectArea::Create(OstvarsGameController& party, IEffectSource* source, Symbol areaKey, Vector2 center,
    float radius, float seconds, std::vector<EffectDef*> effects, GroundGraphics graphics)
{
    const auto area = New<GroundEffectArea>(source, areaKey, effects);
    const Place place{center, radius, seconds, std::min(seconds, longestInterval)};
    // Needed without graphics too: it sets graphicsCenter, which Scroll moves and then copies to
    // the centre of the circle.
    const Vector2 graphicsCenter = area->GraphicsCenter(party, place);
    if (!party.GameInstance().IsHeadless())
        area->PlaceGraphics(party, graphicsCenter, radius, graphics);
    // Before the listeners and the first look, because both lead to Controller(), which is null
    // until Begin sets it.
    area->Begin(party, place);
    ActiveCampaignEventDispatcher& events = party.ActiveCampaign().EventDispatcher();
    area->listen(events.MonsterKilled, Bind<&GroundEffectArea::MonsterGone>(area.Get()));
    area->listen(events.MonsterDeactivated, Bind<&GroundEffectArea::MonsterGone>(area.Get()));
    if (!areaKey.IsEmpty())
        RunningAreas::Instance().byKey[areaKey].push_back(area.Get());
    // The first Update looks again, as untilNextLook starts at 0. That gives nothing twice, since
    // Give asks HasEffect first.
    area->LookAtMonsters();
}

GroundEffectArea::GroundEffectArea(IEffectSource* source, Symbol areaKey, std::span<EffectDef* const> effects)
    : GroundPatch("ground_effect_area"_sym),
      source(source),
      areaKey(areaKey),
      effects(effects.begin(), effects.end())
{
}

void GroundEffectArea::Ended()
{
    // given is emptied before the first effect is undone, so whatever asks this area meanwhile
    // finds that it serves nobody.
    for (const auto& [monster, list] : std::exchange(given, {}))
        for (const Ref<Effect>& effect : list)
            effect->UnApplyDestroy();
    if (areaKey.IsEmpty())
        return;
    auto& byKey = RunningAreas::Instance().byKey;
    std::erase(byKey[areaKey], Weak<GroundEffectArea>(this));
    // The key goes with its last area, or the dictionary would collect empty lists.
    if (byKey[areaKey].empty())
        byKey.Remove(areaKey);
}

// A grid of places, each moved a little.
void GroundEffectArea::PlaceGraphics(
    OstvarsGameController& party, Vector2 center, float radius, const GroundGraphics& names)
{
    const Rect& ground = party.PlayAreaRect().PlayArea();
    Drawable& layer = party.GameScreen().AreaBackgroundLayer();
    // Radius 100 and density 4 make cells of 50. The 1 keeps a density of 0 from dividing by zero;
    // the loop below then does nothing.
    const float cell = 2 * radius / static_cast<float>(std::max(names.Density, 1));
    // Returns null if there is no name to choose from or the draw is not below chance. Otherwise
    // the graphic is in the layer, and may be mirrored.
    const auto put
        = [&](const std::vector<std::string>& choice, float chance, Vector2 place, float depth) -> Drawable* {
        if (choice.empty() || LooksPart() >= chance)
            return nullptr;
        Drawable& graphic = AddGraphic(AnyOf(choice), layer, place);
        graphic.SetZ(depth);
        graphic.SetScaleX(LooksPart() > 0.5f ? -1.f : 1.f);
        return &graphic;
    };
    const auto near = [&](Vector2 place) { return place + Vector2{LooksPart(), LooksPart()} * cell; };
    for (std::int32_t i = 0; i < names.Density * names.Density; ++i) {
        // With density 4, i = 7 is row 1, column 3. At radius 100 that cell begins at 50, -50 from
        // the centre.
        const auto row = static_cast<float>(i / names.Density), column = static_cast<float>(i % names.Density);
        const Vector2 place = near(center - Vector2{radius, radius} + Vector2{column, row} * cell);
        // The grid is a square, so its corners fall outside the circle and are left out, as are
        // places above or below the play area.
        if ((place - center).Length() >= radius || place.y <= ground.y || place.y >= ground.y + ground.height)
            continue;
        // Stops on its last frame and lies there until the area ends, unlike debris and clouds.
        if (Drawable* const stays = put(names.Primary, 0.9f, place, cell * row)) {
            stays->SetStopAtEnd(true);
            stays->gotoAndPlay(0);
        }
        if (Drawable* const debris = put(names.Debris, 0.75f, near(place), cell * row))
            PlayAndRemove(*debris);
        if (Drawable* const cloud = put(names.Clouds, 0.25f, near(place), cell * row))
            PlayAndRemove(*cloud);
    }
}

// --- Effects on monsters

void GroundEffectArea::LookAtMonsters()
{
    // A monster that is not in this list, or is skipped below, keeps its effects for now: Take
    // comes with a later look, with MonsterGone or with the end.
    for (Monster* const monster : Controller().GetArea().GetTargetableMonsters()) {
        if (!monster->IsAlive() || !monster->Active())
            continue;
        const bool inside = Holds(monster->Position());
        for (const Ref<EffectDef>& effect : effects)
            if (inside)
                Give(*monster, *effect);
            else
                Take(*monster, *effect);
    }
}

// Compares by ID, so two definitions with the same ID count as one effect.
bool GroundEffectArea::HasEffect(Monster& monster, const EffectDef& def) const
{
    const auto* const list = given.Find(&monster);
    return list && std::ranges::any_of(*list, [&](const Ref<Effect>& effect) { return effect->Def().ID == def.ID; });
}

// Goes by the monster, not by the effect: a single effect from another area of the key holds back
// all of this one's. Once the other has taken its last effect away, the next look here can give.
bool GroundEffectArea::IsServedByAnother(Monster& monster) const
{
    const auto* const areas = !areaKey.IsEmpty() ? RunningAreas::Instance().byKey.Find(areaKey) : nullptr;
    return areas && std::ranges::any_of(*areas, [&](const Weak<GroundEffectArea>& area) {
        return area && area != this && area->given.Contains(&monster);
    });
}

void GroundEffectArea::Give(Monster& monster, EffectDef& def)
{
    if (HasEffect(monster, def) || IsServedByAnother(monster))
        return;
    IEffectSource* giver = source;
    if (SafeRead::Bool(def.DescriptionData, "use_hero_as_source"_sym) && giver && giver->AsHero())
        giver = giver->AsHero();
    const auto effect = New<Effect>(&Controller(), giver, &def, &monster);
    effect->CheckRequirementsAndApply();
    // Noted whatever came of the check of requirements, so the effect isn't tried again at each
    // look while the monster stays inside.
    given[&monster].push_back(effect);
    Controller().ActiveCampaign().EventDispatcher().FireGroundAreaEffectAddedToMonster(giver, monster, effect);
}

void GroundEffectArea::Take(Monster& monster, const EffectDef& def)
{
    if (!HasEffect(monster, def))
        return;
    std::vector<Ref<Effect>>& list = given[&monster];
    const auto found = std::ranges::find(list, def.ID, [](const Ref<Effect>& effect) { return effect->Def().ID; });
    // A reference of its own, because the one in the list goes next and the effect is still needed
    // for the event and for UnApplyDestroy.
    const Ref<Effect> effect = *found;
    list.erase(found);
    // IsServedByAnother takes any entry as a sign of service, so an empty list would shut out the
    // other areas of the key. After Remove, list must not be used.
    if (list.empty())
        given.Remove(&monster);
    Controller().ActiveCampaign().EventDispatcher().FireGroundAreaEffectRemovedFromMonster(source, monster, effect);
    effect->UnApplyDestroy();
}

// Serves both events. If both come for one monster, the second finds nothing to take.
void GroundEffectArea::MonsterGone(ActiveCampaignData&, Monster& monster)
{
    for (const Ref<EffectDef>& effect : effects)
        Take(monster, *effect);
}

}
