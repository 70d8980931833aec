/*
 * Completed areas set how many heroes should be gone by now, and RemoveHeroesDue chooses as many
 * as are still missing. They are handed to permaDeath at once, or after a run of kidnappers who
 * drag the first of them away. GetTarget makes the choice both for the removal and for the overlay
 * that marks who would be next. removedHeroIDs includes heroes who are chosen but not yet gone, so
 * that none is chosen or counted twice; ApplyEffects reads it anew from permaDeath.
 */
#include "game/rules/active/remove_hero_at_area.h"

#include "engine/core/util/utils_random.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/hero_def.h"
#include "game/rules/active/perma_death.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

namespace
{

// A limit on the count in the settings, as each kidnapper takes a Drawable.
constexpr std::int32_t mostKidnappers = 100;

// MarkHero builds its sources anew on each call and finds earlier overlays by them, so the same
// graphic and place must give a matching source.
OverlaySource SourceOf(std::int32_t graphicID, std::string_view location, QuellaneGameInstance* party)
{
    Json data = Json::Dictionary();
    data.Set("active_graphic_id"_sym, graphicID);
    data.Set("overlay_location"_sym, location);
    return OverlaySource(data, party);
}

}

// Without an "area" nobody is removed by default: -1 together with "repeat" makes RemoveHeroesDue
// return at once.
RemoveHeroAtArea::RemoveHeroAtArea(const Json& details, Ref<PermaDeath> permaDeath)
    : permaDeath(std::move(permaDeath)),
      takeable(details),
      area(SafeRead::Int(details, "area"_sym, -1)),
      repeat(SafeRead::Bool(details, "repeat"_sym, true)),
      removeTarget(SafeRead::GetSymbol(details, "remove_target"_sym, "highest_dps"_sym)),
      stat(SafeRead::GetSymbol(details, "stat"_sym, "int"_sym)),
      byHighestStat(SafeRead::Bool(details, "by_highest_stat"_sym, true)),
      overlayGraphic(SafeRead::Int(details, "overlay_id"_sym, -1)),
      kidnapHero(SafeRead::Bool(details, "kidnap_hero"_sym)),
      kidnapping(details)
{
}

void RemoveHeroAtArea::ApplyEffects(OstvarsGameController& to)
{
    controller = &to;
    ActiveCampaignEventDispatcher& events = to.ActiveCampaign().EventDispatcher();
    // Read before heroes are counted below, or those already removed would be missing from the
    // count and others taken for them.
    removedHeroIDs = permaDeath->GetRemovedHeroIDs();
    listen(events.AreaCompleted, Bind<&RemoveHeroAtArea::AreaCompleted>(this));
    // The mark is renewed on events that can change the choice: attacks for damage, changes of the
    // formation for a stat.
    if (removeTarget == "highest_dps"_sym)
        listen(events.HeroAttackEnded, Bind<&RemoveHeroAtArea::UpdateOverlay>(this));
    else if (removeTarget == "by_stat"_sym)
        for (CampaignEvent<Hero&>* const event : {&events.HeroSlotChanged, &events.HeroUnbenched, &events.HeroBenched})
            listen(*event, Bind<&RemoveHeroAtArea::UpdateOverlay>(this));
    // Catches up on areas completed before the rules acted, without kidnappers. With 101 as the
    // highest available level and an area of 50, 100 / 50 = 2 heroes are due.
    RemoveHeroesDue(to.ActiveCampaign().HighestAvailableAreaLevel() - 1, false);
    UpdateOverlay();
}

void RemoveHeroAtArea::RemoveEffects()
{
    listen.Clear();
    // Stopped first, so that KidnappersGone cannot follow and remove the hero after all.
    kidnapperTween.Stop();
    RemoveKidnappers();
    heroesToRemove.clear(); // the heroes are chosen again when the rules act anew
    MarkHero(nullptr);
}

void RemoveHeroAtArea::AreaCompleted(ActiveCampaignData&, AreaLevel& completed)
{
    RemoveHeroesDue(completed.Level(), kidnapHero);
}

void RemoveHeroAtArea::RemoveHeroesDue(std::int32_t completedLevel, bool kidnap)
{
    // Repeating divides by the area, so zero and negative ones are ruled out.
    if (repeat && area < 1)
        return;
    // Repeating every 50 areas, level 149 makes 149 / 50 = 2 heroes due. Without repeating it is 1
    // from that area on and 0 before.
    const std::int32_t due = repeat ? completedLevel / area : completedLevel >= area;
    for (std::int32_t missing = due - static_cast<std::int32_t>(removedHeroIDs.size()); missing > 0; --missing) {
        Hero* const target = GetTarget();
        // With nobody left to take, the rest stays missing and is tried again at the next
        // completed area.
        if (!target)
            break;
        // Noted at once, so that the next GetTarget in this loop passes him over.
        removedHeroIDs.push_back(target->Def().ID);
        heroesToRemove.push_back(target);
    }
    if (heroesToRemove.empty())
        return;
    // Just the first hero is dragged off. Any others wait and are removed with him when the run is
    // over.
    if (kidnap)
        StartKidnapping(*heroesToRemove.front());
    else
        RemoveHeroes();
}

// An unknown "remove_target" chooses nobody.
Hero* RemoveHeroAtArea::GetTarget() const
{
    const std::vector<Hero*> heroes = takeable.In(controller->GetFormation(), removedHeroIDs);
    if (removeTarget == "highest_dps"_sym)
        return GetTargetByDPS(heroes);
    return removeTarget == "by_stat"_sym ? GetTargetByStat(heroes) : nullptr;
}

// Heroes without a measured value are passed over, so there may be no target even when heroes are
// at hand. Starting from the least value lets a DPS of 0 win, and equal values keep the earlier
// hero.
Hero* RemoveHeroAtArea::GetTargetByDPS(const std::vector<Hero*>& heroes) const
{
    Hero* best = nullptr;
    Quad most = Quad::MinValue;
    for (Hero* const hero : heroes)
        if (const std::optional<Quad> dps = hero->InstrumentedAverageDPS(); dps && *dps > most) {
            best = hero;
            most = *dps;
        }
    return best;
}

Hero* RemoveHeroAtArea::GetTargetByStat(const std::vector<Hero*>& heroes) const
{
    const auto value = [this](const Hero* hero) { return hero->StatFromString(stat); };
    if (heroes.empty())
        return nullptr;
    // Both take the first of equal ones.
    return byHighestStat ? *std::ranges::max_element(heroes, {}, value) : *std::ranges::min_element(heroes, {}, value);
}

void RemoveHeroAtArea::RemoveHeroes()
{
    // The list is emptied before the first hero goes, so nothing that runs during a removal can
    // take him twice.
    for (Hero* const hero : std::exchange(heroesToRemove, {}))
        permaDeath->PermaKillHero(controller->ActiveCampaign(), *hero);
}

void RemoveHeroAtArea::UpdateOverlay()
{
    // Without a graphic the choice itself is spared too.
    if (overlayGraphic != -1)
        MarkHero(GetTarget());
}

void RemoveHeroAtArea::MarkHero(Hero* target)
{
    // Attacks end often and mostly leave the choice as it was, so nothing is rebuilt then.
    if (target == heroWithOverlay)
        return;
    Hero* const before = std::exchange(heroWithOverlay, target);
    const OverlaySource onPortrait = SourceOf(overlayGraphic, "portrait", &controller->GameInstance());
    const OverlaySource onHero = SourceOf(overlayGraphic, "hero", nullptr);
    // Both marks are taken from the former hero before the new one gets his. A null target ends
    // here, with no one marked.
    for (const OverlaySource& overlay : {onPortrait, onHero})
        if (before && before->HasOverlayGraphic(overlay))
            before->RemoveOverlayGraphic(overlay);
    if (!target)
        return;
    if (!target->HasOverlayGraphic(onPortrait))
        target->AddOverlayGraphic(onPortrait);
    if (!target->HasOverlayGraphic(onHero)) {
        OverlayDef looks;
        looks.GraphicID = overlayGraphic;
        looks.OffsetY = -60;
        looks.Frame = 0;
        target->AddOverlayGraphic(onHero, false, false, looks);
    }
}

// --- Kidnappers run through the party from right to left and drag the hero along.

void RemoveHeroAtArea::StartKidnapping(Hero& hero)
{
    RemoveKidnappers();
    FormationSlot* const slot = hero.Slot();
    // A hero without a slot cannot be dragged. He stays in heroesToRemove and is taken up again at
    // the next completed area.
    if (!slot)
        return;
    heroBeingKidnapped = &hero;
    controller->GetFormation().SkipTransitionHeroes.push_back(&hero); // he would run to the next area with the others
    MarkHero(nullptr); // the mark would stay in his slot
    const std::int32_t graphicID = SafeRead::Int(kidnapping, "kidnapper_graphic_id"_sym, -1);
    const std::int32_t count = std::min(SafeRead::Int(kidnapping, "kidnapper_count"_sym, 7), mostKidnappers);
    const float distance = SafeRead::Float(kidnapping, "kidnapper_spacing"_sym, 40);
    const float rangeX = SafeRead::Float(kidnapping, "x_offset_range"_sym, 25);
    const float rangeY = SafeRead::Float(kidnapping, "y_offset_range"_sym, 25);
    const float startX = SafeRead::Float(kidnapping, "start_x"_sym, 2000);
    // Spreads the column around the hero's height. With the figure at 300, an offset of 50 and 7
    // kidnappers 40 apart it starts at 300 + 50 - 140 = 210 and ends at 450, before the random
    // offsets.
    const float startY = slot->HeroGraphic().Y() + SafeRead::Float(kidnapping, "y_offset"_sym, 50)
        - distance * static_cast<float>(count) / 2;
    for (std::int32_t i = 0; i < count; ++i) {
        const Ref<engine::Drawable> node = engine::Drawable::GetPoolDrawable();
        node->LoadFromGraphicID(graphicID);
        const float offsetX = engine::Utils::RandomFloatInRange(-rangeX, rangeX);
        const float offsetY = engine::Utils::RandomFloatInRange(-rangeY, rangeY);
        controller->GameScreen().CharacterLayer().addChild(node);
        node->gotoAndPlay(0);
        node->SetScaleX(-1);
        node->SetPosition({startX + offsetX, startY + distance * static_cast<float>(i) + offsetY});
        node->SetZ(node->Y());
        // Only the sideways offset is kept, since the tween moves them along X and their Y stays.
        kidnappers.push_back({node, offsetX});
    }
    // By default they cover 2200 in 2 seconds and are at 900 halfway.
    kidnapperTween.Init(Bind<&RemoveHeroAtArea::MoveKidnappers>(this), engine::SimpleTween::EaseLinear, startX,
        SafeRead::Float(kidnapping, "end_x"_sym, -200), SafeRead::Float(kidnapping, "duration"_sym, 2));
    kidnapperTween.OnFinish = Bind<&RemoveHeroAtArea::KidnappersGone>(this);
}

void RemoveHeroAtArea::MoveKidnappers(float x)
{
    for (const Kidnapper& kidnapper : kidnappers)
        kidnapper.Node->SetX(x + kidnapper.OffsetX);
    // The hero is only pulled to the left, once the run has reached him: at 600 he stands still
    // while x is 700 and goes to 590 with it. His slot is looked up each time, as he may change it
    // on the way.
    if (FormationSlot* const slot = heroBeingKidnapped ? heroBeingKidnapped->Slot() : nullptr)
        if (x < slot->HeroGraphic().X())
            slot->HeroGraphic().SetX(x);
}

void RemoveHeroAtArea::KidnappersGone()
{
    // Done before the removal, because the figure is put back through the hero's slot, which he is
    // about to lose. The next hero there would stand out of place.
    RemoveKidnappers();
    RemoveHeroes();
}

// Also fit to call when no run is under way: both members are then empty and nothing happens.
void RemoveHeroAtArea::RemoveKidnappers()
{
    for (const Kidnapper& kidnapper : std::exchange(kidnappers, {}))
        engine::Drawable::ReturnPoolDrawable(kidnapper.Node);
    Hero* const hero = std::exchange(heroBeingKidnapped, nullptr);
    if (!hero)
        return;
    std::erase(controller->GetFormation().SkipTransitionHeroes, hero);
    if (hero->Slot())
        hero->Slot()->HeroGraphic().RestoreDefaultPosition();
}

}
