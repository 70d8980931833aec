/*
 * Turns the area number into a darkness and sets it as the formation's overlay tint, under this
 * object as the key. ApplyEffects does so for the current area and HandleAreaChanged for later
 * ones. If effects are listed as exceptions, the overlay also gets holes at the slots of heroes
 * who have one of them. For that there are two sets of subscriptions: one to slot changes, and one
 * to the effect keys of the present heroes, rebuilt at each slot change.
 */
#include "game/rules/active/darken_by_area.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/effects/collection/effect_key_collection.h"

namespace game
{

DarkenByArea::DarkenByArea(const Json& details)
    : exceptWithEffects(SafeRead::ListSymbol(details, "except_with_effects"_sym)),
      cutoutGraphic(SafeRead::GetString(details, "cutout_graphic_name"_sym, "FormationSlotCutout")),
      flicker(SafeRead::Bool(details, "flicker"_sym, true)),
      cutoutOffset{SafeRead::Float(details, "cutout_offset_x"_sym), SafeRead::Float(details, "cutout_offset_y"_sym)}
{
    const float scale = SafeRead::Float(details, "cutout_scale"_sym, 1);
    // The single scale wins over the separate x and y scales when the data has both.
    cutoutScale = details.Has("cutout_scale"_sym)
        ? Vector2{scale, scale}
        : Vector2{SafeRead::Float(details, "cutout_scale_x"_sym, 1), SafeRead::Float(details, "cutout_scale_y"_sym, 1)};
    // Plain "darken" keeps the defaults of the fields: 80 percent, no growth and no end, so 0.8 in
    // every area.
    if (SafeRead::GetSymbol(details, "type"_sym) == "darken"_sym)
        return;
    startArea = SafeRead::Int(details, "start_area"_sym);
    endArea = SafeRead::Int(details, "end_area"_sym);
    everyAreas = SafeRead::Int(details, "every_areas"_sym);
    baseAmount = SafeRead::Double(details, "base"_sym);
    growthAmount = SafeRead::Double(details, "growth"_sym);
    maxValue = SafeRead::Double(details, "max_value"_sym);
}

void DarkenByArea::ApplyEffects(OstvarsGameController& party)
{
    controller = &party;
    HandleAreaChanged(party.ActiveCampaign().CurrentAreaID());
    if (exceptWithEffects.empty())
        return;
    listen(party.ActiveCampaign().EventDispatcher().HeroSlotChanged, Bind<&DarkenByArea::WatchHeroes>(this));
    WatchHeroes();
}

void DarkenByArea::RemoveEffects()
{
    listen.Clear();
    listenToHeroes.Clear();
    // Without a controller the rule was never applied, so there is no tint to take back.
    if (!controller)
        return;
    controller->GetFormation().SetOverlayTint(*this, 0);
    if (!exceptWithEffects.empty()) // else the next darkness would have the same holes
        controller->GetFormation().SetOverlayCutoutSlots({}, cutoutGraphic, false, cutoutOffset, cutoutScale);
}

void DarkenByArea::HandleAreaChanged(std::int32_t level)
{
    if (controller)
        controller->GetFormation().SetOverlayTint(*this, GetDarkness(level));
}

// The steps count from the start area. With start 1, every 100, base 20, growth 10 and maximum 80,
// level 250 has floor(249 / 100) = 2 steps, so 20 + 2 * 10 = 40 percent, or 0.4. The result is cut
// to the maximum first and then kept from going below 0.
double DarkenByArea::GetDarkness(std::int32_t level) const
{
    const AdventureDef* const adventure = controller->ActiveCampaign().GetAdventureDef();
    const std::int32_t areas = adventure ? adventure->BaseNumAreas() : 0;
    // The end is compared with the area inside the adventure, while the steps use the full level.
    // With 50 areas and an end of 30, level 120 counts as 20 and is still dark, but level 135
    // counts as 35 and is not.
    if (endArea && *endArea < (areas > 0 ? level % areas : level))
        return 0;
    const double steps = everyAreas > 0 ? std::floor(double(level - startArea) / everyAreas) : 0;
    return std::max(0.0, std::min(maxValue, baseAmount + steps * growthAmount) / 100);
}

// --- Heroes in a light

void DarkenByArea::WatchHeroes()
{
    // Starting afresh drops heroes who have left and keeps those who stay from being listened to
    // twice.
    listenToHeroes.Clear();
    for (Hero* hero : controller->GetFormation().GetHeroes())
        for (const Symbol key : exceptWithEffects)
            listenToHeroes(hero->EffectKeys(), key, Bind<&DarkenByArea::UpdateCutoutSlots>(this));
    UpdateCutoutSlots();
}

void DarkenByArea::UpdateCutoutSlots()
{
    std::vector<FormationSlot*> slots;
    for (FormationSlot* slot : controller->GetFormation().Slots())
        if (const Hero* const hero = slot->GetHero(); hero
            && std::ranges::any_of(exceptWithEffects, [hero](Symbol key) { return hero->CheckHasEffect(key, true); }))
            slots.push_back(slot);
    controller->GetFormation().SetOverlayCutoutSlots(slots, cutoutGraphic, flicker, cutoutOffset, cutoutScale);
}

}
