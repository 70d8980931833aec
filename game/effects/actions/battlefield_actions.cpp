/*
 * Carries out instant actions on the battlefield: screen shakes, visuals, traps and ground areas,
 * an attack by a copied figure, and weather. Each one that needs settings reads them from the
 * call, by name from the effect's data or, in CreateVisual, by parameter number. Where a required
 * monster, hero or attack is lacking, the action does nothing, while a ground area falls back to a
 * default place. Timers and end callbacks may run after the action has returned, so they capture
 * the controller or the slot and copies of values, never the call itself.
 */
#include "base/log.h"
#include "base/number.h"
#include "base/text.h"
#include "engine/core/simple_timer.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/area_types.h"
#include "game/battle/campaign_event_types.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/battle/weather_key.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/actions/instant_actions.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/ground/erupting_earth.h"
#include "game/visuals/ground/ground_effect_area.h"
#include "game/visuals/ground/quomp_trap_bomb.h"

namespace game::InstantActions
{

// --- Pictures and particles

void ShakeScreen(const ActionCall& call)
{
    call.Controller.GameScreen().ShakeScreen(25, 0.4f);
}

void SpawnDoodad(const ActionCall& call)
{
    const Monster* const monster = call.SourceMonster();
    if (!monster)
        return;
    // A missing or unknown type ends up as Fixed.
    const Symbol type = SafeRead::GetSymbol(call.Data(), "position_type"_sym);
    call.Controller.GetArea().AddDoodad(SafeRead::Int(call.Data(), "graphic_id"_sym), monster->Position(),
        monster->ZOffset(),
        type == "scrolling"_sym    ? DoodadPositionType::Scrolling
            : type == "static"_sym ? DoodadPositionType::Static
                                   : DoodadPositionType::Fixed,
        0, SafeRead::Bool(call.Data(), "flip"_sym));
}

// Plays a graphic once and lets it remove itself. CreateVisual calls it either at once or from a
// timer, which is why it takes plain values instead of an ActionCall.
void ShowVisual(OstvarsGameController& controller, std::string_view graphic, Vector2 place, float scale)
{
    const Ref<engine::Drawable> visual = New<engine::Drawable>(graphic);
    visual->SetPosition(place);
    visual->SetScale(scale);
    // Depth follows the vertical position: a visual at y 200 gets 201, one more than the y of its
    // place.
    visual->SetZ(place.y + 1);
    visual->SetStopAtEnd(true);
    // Set before playback starts, so the end of the animation can't be missed; without it the last
    // frame would stay on the layer.
    visual->AnimationCompleted = [](engine::Drawable& played) { played.RemoveFromParent(); };
    visual->gotoAndPlay(1);
    controller.GameScreen().CharacterLayer().addChild(visual);
}

// Parameters: the graphic's name, its scale, the longest delay, and the offset from the monster.
void CreateVisual(const ActionCall& call)
{
    const Monster* const monster = call.SourceMonster();
    if (!monster)
        return;
    const std::string graphic = call.Has(1) ? call.Text(1) : "EffectExplosion";
    const float scale = call.Real(2, 1);
    // A random share of the longest delay, so that visuals requested together don't all start at
    // once. With a longest delay of 3 and a random 0.5 it is 1.5; without the parameter it is 0
    // and the visual shows immediately.
    const float delay = call.Real(3, 0) * engine::Utils::RandomFloat();
    // Taken now and not when the timer fires: a delayed visual appears where the monster stood at
    // the time of the call, even if it has moved or gone since.
    const Vector2 place = monster->Position() + Vector2{call.Real(4, 0), call.Real(5, 0)};
    OstvarsGameController* const controller = &call.Controller;
    if (delay <= 0)
        ShowVisual(*controller, graphic, place, scale);
    else
        New<engine::SimpleTimer>(delay,
            Bind(controller, [controller, graphic, place, scale] { ShowVisual(*controller, graphic, place, scale); }));
}

// --- Ground areas

void EruptEarth(const ActionCall& call)
{
    if (const Monster* const monster = call.TargetMonster())
        EruptingEarth::Create(call.Controller, call.Owner(), monster->Position(),
            SafeRead::Float(call.Data(), "amount"_sym), SafeRead::Float(call.Data(), "length"_sym, 10), 0.5f);
}

void DropQuompTrap(const ActionCall& call)
{
    constexpr std::int32_t attackId = 449;
    Hero* const owner = call.Owner();
    const Monster* const monster = call.TargetMonster();
    // The attack is looked up on the owner, so a hero without it drops no trap.
    AttackDef* const attack = owner ? owner->OwnAttack(attackId) : nullptr;
    // The damage is worked out at the drop and handed over as a number: an attack damage of 40
    // with a dmg_mult of 1.5 gives 60.
    if (attack && monster)
        QuompTrapBomb::Create(call.Controller, owner, monster->Position(), SafeRead::Float(call.Data(), "radius"_sym),
            SafeRead::Float(call.Data(), "fuze_delay"_sym, 10),
            owner->AttackDamage(*attack) * SafeRead::Float(call.Data(), "dmg_mult"_sym, 1));
}

namespace
{

// Multiplies parameters of one of a ground area's effects by the area's properties of that name:
// "area_effects[1].amount", or "area_effects.amount" for the first.
std::string WithProperties(
    std::string effectString, std::int32_t index, Quad amount, const Dictionary<Symbol, float>& properties)
{
    // The amount goes in before the string is split, so that a parameter written as a placeholder
    // is already a number when a factor has to multiply it.
    effectString = base::Replace(effectString, "$amount", amount.ToString());
    effectString = base::Replace(effectString, "$(amount)", amount.ToString());
    const auto split = base::Split(effectString, ",");
    std::vector<std::string> parts(split.begin(), split.end());
    // The first part is the effect's key, whose definition tells the name, place and type of each
    // parameter after it.
    const EffectKeyDef& def = OstvarsGameDataSet::Instance().GetEffectKeyDefByKey(Symbol(parts.front()));
    for (const auto& [name, factor] : properties) {
        std::string_view path = name.Text();
        if (!path.starts_with("area_effects"))
            continue;
        path.remove_prefix(std::string_view("area_effects").size());
        // Stays 0 for a path without brackets, which therefore means the first effect. For
        // "area_effects[1].amount" the rest is "[1].amount": the index read is 1, and ".amount"
        // remains.
        std::int32_t wanted = 0;
        if (const std::size_t close = path.find(']'); path.starts_with('[') && close != path.npos) {
            wanted = Json(path.substr(1, close - 1)).To(0);
            path.remove_prefix(close + 1);
        }
        if (wanted != index || !path.starts_with('.'))
            continue;
        for (const auto& [place, parameter] : def.EffectParams()) {
            if (parameter.Name.Text() != path.substr(1))
                continue;
            // Places count from 0 behind the key, so place 0 is parts[1]. With a factor of 1.5 a
            // real parameter "10" there becomes "15".
            const auto at = static_cast<std::size_t>(place) + 1;
            // A string may end before its last parameters. Such a parameter counts as empty, which
            // doesn't parse, so it gets the warning and the string isn't lengthened.
            const std::string before = at < parts.size() ? parts[at] : "";
            const auto whole = parameter.Type == ParamType::Int ? base::ParseInteger(before) : std::nullopt;
            const auto real = parameter.Type == ParamType::Double ? base::ParseReal(before) : std::nullopt;
            if (whole)
                parts[at] = base::Concat(base::ToInt32(static_cast<float>(*whole) * factor)); // others would read as 0
            else if (real)
                parts[at] = base::Concat(*real * factor);
            else
                base::Log::Warning(
                    base::Concat("The property \"", name, "\" of a ground area can't change \"", effectString, "\""));
        }
    }
    return base::Join(parts, ",");
}

// Collects the area's own numbers and the factors for its effects in one dictionary.
// CreateGroundArea reads radius, duration and density from it, and WithProperties picks out the
// names that begin with "area_effects".
Dictionary<Symbol, float> GroundProperties(const ActionCall& call)
{
    Dictionary<Symbol, float> properties{{"radius"_sym, 100}, {"duration"_sym, 10}, {"density"_sym, 5}};
    // The effect's data replaces the defaults before the bonuses are applied, so that those
    // multiply the value really in use.
    for (auto& [name, value] : properties)
        value = SafeRead::Float(call.Data(), name, value);
    if (const EffectKeyCollection* const bonuses = call.GetEffect().EffectBonuses())
        for (const EffectKey* const key : bonuses->GetEffectsByKey("buff_ground_effect_property"_sym,
                 ParentMode::DontIncludeParents, &call.Controller.ControllerQueryParams())) {
            const Symbol name = SafeRead::GetSymbol(key->Data(), "property_name"_sym);
            // The amount is a percentage to add, and several bonuses multiply: 20 and 50 turn a
            // radius of 100 into 100 × 1.2 × 1.5 = 180.
            const float factor = 1 + static_cast<float>(SafeRead::Int(key->Data(), "amount"_sym)) / 100;
            // A name not yet present starts from 1, so its entry is a pure factor: a bonus of 25
            // on "area_effects.amount" stores 1.25.
            properties[name] = properties.Get(name, 1) * factor;
        }
    return properties;
}

Vector2 GroundPlace(const ActionCall& call)
{
    const Json& data = call.Data();
    const Vector2 offset{SafeRead::Float(data, "target_offset_x"_sym), SafeRead::Float(data, "target_offset_y"_sym)};
    // With drop_on_hero the place is that of the owner's figure, and the target isn't considered
    // even if the owner has no slot. Where the hero or monster is lacking, the offset is dropped
    // too.
    if (SafeRead::Bool(data, "drop_on_hero"_sym))
        return call.Owner() && call.Owner()->Slot() ? call.Owner()->Slot()->HeroGraphic().Position() + offset
                                                    : Vector2();
    const Monster* const monster = call.TargetMonster();
    return monster ? monster->Position() + offset : Vector2();
}

}

void CreateGroundArea(const ActionCall& call)
{
    const Json& data = call.Data();
    const Dictionary<Symbol, float> properties = GroundProperties(call);
    std::vector<Ref<EffectDef>> effects;
    const std::span<const Json> entries = data["area_effects"_sym].Items();
    for (const Json& entry : entries) {
        // Found by comparing values, so equal entries share the index of the first one: in A, B, A
        // the last gets 0 and takes the same factors as the first.
        const auto index = static_cast<std::int32_t>(std::ranges::find(entries, entry) - entries.begin());
        const auto rebuilt = [&](std::string_view text) {
            return WithProperties(std::string(text), index, call.Handler->Amount(), properties);
        };
        // An entry is either an effect string or a dictionary; other kinds are skipped, though
        // they still count for the index.
        if (const auto text = entry.AsText())
            effects.push_back(EffectDef::GetEffectDefFromString(rebuilt(*text)));
        else if (const Json::Dictionary* const values = entry.AsDictionary()) {
            // The definition's data is shared, so the factors go into a new dictionary. Its texts
            // are rebuilt like effect strings and other values are taken over as they are.
            Json changed = Json::Dictionary();
            for (const auto& [name, value] : *values)
                changed.Set(name.Text(), value.AsText() ? Json(rebuilt(*value.AsText())) : value);
            effects.push_back(EffectDef::GetEffectDefFromString({}, changed));
        }
    }
    // These are plain pointers; `effects` holds the references and has to live until Create
    // returns. Entries that gave no definition are left out.
    std::vector<EffectDef*> defs;
    for (const Ref<EffectDef>& effect : effects)
        if (effect)
            defs.push_back(effect);
    // The bonuses can leave a fraction in the density, which the cast cuts off: 5 with a bonus of
    // 30 is 6.5 and becomes 6.
    GroundEffectArea::Create(call.Controller, call.Owner(), SafeRead::GetSymbol(data, "area_key"_sym),
        GroundPlace(call), properties.Get("radius"_sym), properties.Get("duration"_sym), defs,
        {.Clouds = SafeRead::ListString(data, "cloud_graphics"_sym),
            .Debris = SafeRead::ListString(data, "debris_graphics"_sym),
            .Primary = SafeRead::ListString(data, "primary_graphics"_sym),
            .Density = static_cast<std::int32_t>(properties.Get("density"_sym))});
}

// --- An attack by a copy of the hero's figure

void AttackInstantly(const ActionCall& call)
{
    const Json& data = call.Data();
    Hero* const owner = call.Owner();
    FormationSlot* const slot = owner ? owner->Slot() : nullptr;
    AttackDef* const attack = OstvarsGameDataSet::Instance().GetAttackDefByID(SafeRead::Int(data, "attack_id"_sym));
    if (!slot || !attack)
        return;
    // Stays null unless the data asks for a start at the target; then, as when there is no target
    // monster, the copy starts at the hero's own figure.
    const Monster* const monster = SafeRead::Bool(data, "attack_starts_on_target"_sym) ? call.TargetMonster() : nullptr;
    FormationCharacter& copy = slot->CreateFakeFormationCharacter();
    copy.SetHeroGraphicByID(owner->HeroGraphic(), true);
    copy.SetAnimationFrames(owner->AnimationFrames());
    // Position and depth are set before RestoreDefaultPosition, which moves the copy there.
    copy.DefaultPosition = monster ? monster->Position() : slot->HeroGraphic().Position();
    copy.DefaultDepth = copy.DefaultPosition.y;
    copy.RestoreDefaultPosition();
    copy.SetParent(copy.CharacterLayer());
    // The callback at the end of the attack has the slot delete the copy. Its Ref keeps the figure
    // alive until then, as the local reference is gone by that time.
    copy.Attack(*owner, *attack, SafeRead::Bool(data, "is_real_attack"_sym),
        Bind(slot, [slot, copy = Ref<FormationCharacter>(&copy)] { slot->DeleteFakeCharacter(*copy); }));
}

// --- Weather

namespace
{

// Sets the weather named in the data and returns its key, which a caller needs to take this
// weather away again.
Ref<WeatherKey> SetWeather(const ActionCall& call)
{
    return call.Controller.SetWeather(AreaDef::GetWeatherFromString(SafeRead::GetSymbol(call.Data(), "weather"_sym)),
        call.Data()["weather_details"_sym], WeatherChangeSource::TempWeatherEffectAction);
}

}

void ChangeWeather(const ActionCall& call)
{
    // The key is dropped here, so this action arranges no end for the weather; SetTemporaryWeather
    // does.
    if (call.Data().Has("weather"_sym))
        SetWeather(call);
}

void SetTemporaryWeather(const ActionCall& call)
{
    if (!call.Data().Has("weather"_sym) || !call.Data().Has("duration"_sym))
        return;
    OstvarsGameController* const controller = &call.Controller;
    const auto timer = New<engine::SimpleTimer>();
    // Ties the countdown to the game's own timers, so it is set before the start.
    timer->PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(controller);
    // The capture calls SetWeather while the callback is being built, so the weather changes now
    // and not when the time is up. The callback keeps the key and removes the weather by it.
    timer->Start(static_cast<float>(SafeRead::Int(call.Data(), "duration"_sym, 3)),
        Bind(controller, [controller, weather = SetWeather(call)] {
            controller->RemoveWeatherByKey(*weather, WeatherChangeSource::TempWeatherEffectAction);
        }));
}

}
