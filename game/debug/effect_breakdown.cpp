/*
 * Writes an HTML page that splits a party's damage and gold into steps, each step into pools of
 * effects, and those into single keys. Show makes a report that waits for the portraits of the
 * heroes; once they have loaded or failed, Finish writes the page, saves it, opens it and lets the
 * report go. The figures of steps, headings and keys come from ValueOf, which runs the game's own
 * calculation with a filter that lets only chosen keys through. Lines nest by Begin and End on the
 * shared page, so each Begin needs its End.
 */
#include "game/debug/effect_breakdown.h"

#include "base/codec.h"
#include "base/log.h"
#include "base/text.h"
#include "engine/core/util/local_files.h"
#include "engine/display/render_to_texture_utils.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/effects/level_effect.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/progress/achievement_def.h"
#include "game/defs/progress/patron_perk_def.h"
#include "game/defs/progress/reset_effect.h"
#include "game/defs/progress/reset_upgrade_def.h"
#include "game/defs/server_dates.h"
#include "game/effects/collection/effect_key_chains.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/user/account/user_data.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/user_special_events.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "platform/app/system.h"

namespace game
{

namespace
{

constexpr std::int32_t portraitWidth = 30, portraitHeight = 20;

// The middle of the figure's upper edge: for heroes without a portrait.
Ref<platform::Texture2D> RenderHead(engine::Drawable& figure)
{
    figure.SetSequence(1);
    figure.gotoAndStop(0);
    const Rect bounds = figure.GetBounds();
    // Centres the figure and puts its upper edge at 0. With bounds from x = -25 and a width of 50,
    // the offset is trunc(-10) + 25 = 15, so the figure spans -10 to 40 and its middle falls on
    // 15, half of the picture's width.
    figure.SetPosition({std::trunc((portraitWidth - bounds.width) / 2) - bounds.x, -bounds.y});
    return engine::RenderToTextureUtils::RenderToTexture(figure, portraitWidth, portraitHeight);
}

// The key's source, also if it counts by its level.
template <class T>
T* SourceOf(const EffectKey& key)
{
    IEffectSource* source = key.Source();
    // A level effect only wraps the real source, so it is taken off before the cast. The result is
    // null for a key without a source or with one of another type.
    if (const LevelEffect* const leveled = OstvarsObjects::GetThisAs<LevelEffect>(source))
        source = leveled->Source;
    return source ? dynamic_cast<T*>(&source->AsObject()) : nullptr;
}

template <class T, auto Name>
std::optional<std::string> NameOf(const EffectKey& key)
{
    // No name means that the key doesn't belong under this heading; WriteHeading sorts by that.
    T* const source = SourceOf<T>(key);
    return source ? std::optional<std::string>(std::invoke(Name, *source)) : std::nullopt;
}

std::optional<std::string> NameOfTarget(const EffectKey& key)
{
    // Unlike the other name functions, this one always has an answer: a target that isn't a hero
    // reads as "Buff on all".
    Hero* const hero = OstvarsObjects::GetThisAs<Hero>(key.Target());
    return base::Concat("Buff on ", hero ? hero->Def().Name() : "all");
}

template <bool OfHero>
std::optional<std::string> NameOfLoot(const EffectKey& key)
{
    // Splits one pool in two: items with a hero's ID belong to the hero's loot, items with ID 0
    // are trinkets.
    const LootDef* const loot = SourceOf<LootDef>(key);
    return loot && (loot->HeroID != 0) == OfHero ? std::optional(loot->Name) : std::nullopt;
}

}

// Several headings may share a pool. Their name functions then decide which of them takes a key.
struct EffectBreakdown::Heading {
    Symbol Pool; // of the effects that may stand below it
    std::string_view Title;
    KeyName Name; // none: it stands below another one
};

std::span<const EffectBreakdown::Heading> EffectBreakdown::Headings()
{
    // Static, because the returned span only points to the table.
    static const Heading headings[]{
        {"HeroFeatDef"_sym, "Feats", NameOf<HeroFeatDef, &HeroFeatDef::Name>},
        {"LootDef"_sym, "Loot", NameOfLoot<true>},
        {"LootDef"_sym, "Trinkets", NameOfLoot<false>},
        {"AchievementDef"_sym, "Achievements", NameOf<AchievementDef, &AchievementDef::Name>},
        {"UpgradeDef"_sym, "Upgrades", NameOf<UpgradeDef, &UpgradeDef::Name>},
        {"SpecialEventHandler"_sym, "Events", NameOf<SpecialEventHandler, &SpecialEventHandler::Name>},
        {"ResetEffect"_sym, "Blessings",
            [](const EffectKey& key) -> std::optional<std::string> {
                // The effect is shown under the name of the upgrade that it is part of.
                const ResetEffect* const blessing = SourceOf<ResetEffect>(key);
                return blessing ? std::optional(blessing->ParentUpgrade->Name) : std::nullopt;
            }},
        {"PatronPerkDef"_sym, "Patron Perks", NameOf<PatronPerkDef, &PatronPerkDef::Name>},
        {"BuffDef"_sym, "Buffs", NameOf<BuffDef, &BuffDef::Name>},
    };
    return headings;
}

void EffectBreakdown::Show(OstvarsGameController& controller)
{
    const auto report = New<EffectBreakdown>(controller);
    // Must come before LoadPortraits: Finish takes the report out again, and may do so before that
    // call returns if nothing is left to wait for.
    controller.Lingering().Add(report); // until the portraits are there
    report->LoadPortraits();
}

EffectBreakdown::EffectBreakdown(OstvarsGameController& controller) : controller(controller)
{
    for (Hero* const hero : controller.GameInstance().HeroHandler().HeroesInInstance())
        if (!hero->Benched())
            heroes.push_back(hero);
}

void EffectBreakdown::LoadPortraits()
{
    loading.Init(Bind<&EffectBreakdown::Finish>(this));
    for (Hero* const hero : heroes) {
        const auto portrait = New<engine::Drawable>();
        portraits[hero] = portrait;
        // Counted before the load begins, as a load may end at once. Loaded and failed both count
        // down, so one broken portrait can't keep the page from being written.
        loading.Wait();
        portrait->OnGraphicLoaded.Add(Bind<&engine::CountWaiter::WaitDone>(&loading));
        portrait->OnGraphicFailed.Add(Bind<&engine::CountWaiter::WaitDone>(&loading));
        // A hero without a portrait loads its whole figure, which RenderHead crops later.
        const std::int32_t own = hero->HeroPortraitGraphic();
        portrait->LoadFromGraphicID(own > 0 ? own : hero->HeroGraphic());
    }
    // Until this call the waiter can't finish, even if the first portrait is there before the
    // second one is asked for.
    loading.Go();
}

std::string EffectBreakdown::NameWithPortrait(Hero& hero) const
{
    // There must be an entry for the hero. LoadPortraits makes one for each in `heroes`, and
    // Finish only takes heroes out of that list.
    engine::Drawable& shown = **portraits.Find(&hero);
    const Ref<platform::Texture2D> picture = hero.HeroPortraitGraphic() > 0
        ? engine::RenderToTextureUtils::RenderToTextureScaled(shown, portraitWidth, portraitHeight)
        : RenderHead(shown);
    // The picture is written into the page itself, so the page needs no files beside it. The
    // result is markup, which is why the name is escaped here and not by the caller.
    return base::Concat("<img class='portrait' src='data:image/png;base64,",
        base::ToBase64(base::AsBytes(picture->EncodePng())), "'> ", BreakdownPage::Escaped(hero.Def().Name()));
}

void EffectBreakdown::Finish()
{
    std::erase_if(heroes, [](const Hero* hero) { return hero->Benched(); }); // since their portrait began to load
    WriteDPS();
    WriteGold();
    const base::Date now = ServerDates::LocalNow();
    const std::int32_t user = GameSettings::Instance().UserID;
    const ActiveCampaignData& campaign = controller.ActiveCampaign();
    const AdventureDef* const adventure = campaign.CurrentObjective();
    const std::string html = page.Write(base::Concat("DPS Breakdown of User ", user, ", Area ",
        campaign.CurrentAreaID(), " of ", adventure ? adventure->Name : "", " ", now.Format("dddd, MMMM d, yyyy")));

    const engine::LocalFiles& files = engine::LocalFiles::Instance();
    const std::string name = base::Concat("Breakdown_U", user, "_", now.Format("MM-dd-yyyy_HH-mm"));
    std::string file = name + ".html";
    // The name is exact to the minute. A second report within the same minute gets "_0" at its
    // end, a third one "_1".
    for (std::int32_t i = 0; files.FileExists(file); ++i)
        file = base::Concat(name, "_", i, ".html");
    if (files.SaveFileContentsToCache(file, html)) {
        base::Log::Info(base::Concat("Breakdown: ", files.CacheDir(), file));
        platform::System::OpenFile(files.CacheDir() + file);
    }
    // Has to stay last: this may drop the last reference to the report, and no member may be used
    // after it.
    controller.Lingering().Remove(this);
}

// --- What the values are made of

void EffectBreakdown::WriteDPS()
{
    ActiveCampaignData& campaign = controller.ActiveCampaign();
    const EffectKeyChains& chains = EffectKeyChains::Instance();
    // The total is the campaign's own figure and isn't added up from the lines below it.
    page.Begin(Kind::TotalDPS, "Total DPS", campaign.BaseDPS());
    WriteStep("Global DPS Mult", {campaign.EffectKeys(), chains.GlobalDpsMult});
    WriteStep("Global DPS Mult Add", {.On = campaign.EffectKeys(), .Group = chains.GlobalDpsMultAdd, .AddsUp = true});
    WriteHeroesDPS();
    WriteAddedDPS();
    page.End();
}

void EffectBreakdown::WriteHeroesDPS()
{
    const EffectKeyChains& chains = EffectKeyChains::Instance();
    // A hero's figure is its base DPS run through both groups. The two steps below show each group
    // alone, starting from 1 instead of the base.
    const EffectKeyApplicationGroup* const own[]{&chains.HeroDpsMult, &chains.HeroDpsMultAdd};
    const auto baseDPS = [](const Hero* hero) { return hero->Def().GetBaseDPSAtLevel(hero->Level()); };
    const auto dps = [&](Hero* hero) {
        return hero->EffectKeys().ProcessValueWithEffectGroups(own, baseDPS(hero), controller.ControllerQueryParams());
    };
    // Begin wants the total together with the title, so the heroes are summed up before any of
    // them is written, and calculated once more for their own lines.
    Quad all;
    for (Hero* const hero : heroes)
        all += dps(hero);
    page.Begin(Kind::DPS, "Ostvars", all);
    for (Hero* const hero : heroes) {
        page.Begin(Kind::DPS, NameWithPortrait(*hero), dps(hero));
        page.Add(Kind::DPS, "Base", baseDPS(hero));
        WriteStep("DPS Mult", {hero->EffectKeys(), chains.HeroDpsMult});
        WriteStep("DPS Mult Add", {.On = hero->EffectKeys(), .Group = chains.HeroDpsMultAdd, .AddsUp = true});
        page.End();
    }
    page.End();
}

void EffectBreakdown::WriteAddedDPS()
{
    const EffectKeyApplicationGroup* const group = &EffectKeyChains::Instance().HeroDpsAdd;
    const auto added = [&](Hero* hero) {
        return hero->EffectKeys().ProcessValueWithEffectGroups({&group, 1}, 0, controller.ControllerQueryParams());
    };
    Quad all;
    for (Hero* const hero : heroes)
        all += added(hero);
    page.Begin(Kind::AddedDPS, "Additional", all);
    for (Hero* const hero : heroes) {
        page.Begin(Kind::AddedDPS, NameWithPortrait(*hero), added(hero));
        // These effects add damage instead of multiplying it, so the step starts from 0. With the
        // usual input of 1, each value would be too high by 1.
        WriteStep("Added DPS", {.On = hero->EffectKeys(), .Group = *group, .Input = 0, .Shown = Kind::AddedDPS});
        page.End();
    }
    page.End();
}

void EffectBreakdown::WriteGold()
{
    ActiveCampaignData& campaign = controller.ActiveCampaign();
    const EffectKeyChains& chains = EffectKeyChains::Instance();
    page.Begin(Kind::TotalFactor, "Total Gold Bonus", campaign.GoldMultiplier());
    WriteStep("Gold Mult Add", {.On = campaign.EffectKeys(), .Group = chains.GoldMultAdd, .AddsUp = true});
    WriteStep("Gold Mult", {campaign.EffectKeys(), chains.GoldMultMult});
    page.End();
}

// --- One step

void EffectBreakdown::WriteStep(std::string_view title, const Step& step)
{
    const EffectKeyApplicationGroup* const group = &step.Group;
    Dictionary<Symbol, Keys> pools;
    Keys all;
    for (EffectKey* const key : step.On.GetEffectsForOutput({&group, 1}, ParentMode::IncludeParents)) {
        // The query may name a key more than once; a second entry would give it a second line on
        // the page.
        if (std::ranges::find(all, key) != all.end())
            continue;
        all.push_back(key);
        pools[key->ParentEffect().PoolName()].push_back(key);
    }
    const auto counts = [this](const EffectKey* key) { return key->AllowForQuery(controller.ControllerQueryParams()); };
    // A step is left out if none of its keys counts at present. If one does, the others stay in
    // the lists, and WriteKeys passes over them.
    if (std::ranges::none_of(all, counts))
        return;
    page.Begin(step.Shown, title, ValueOf(step, all));
    for (const auto& [pool, keys] : pools) {
        bool hasHeading = false;
        // The loop goes on after a match, because a pool can have more than one heading, as loot
        // and trinkets do.
        for (const Heading& heading : Headings())
            if (heading.Pool == pool) {
                WriteHeading(step, heading, keys);
                hasHeading = true;
            }
        // A pool without a heading still gets one line with its total, under the pool's own name,
        // so a new kind of source shows up without a change here.
        if (!hasHeading)
            page.Add(step.Shown, BreakdownPage::Escaped(pool.Text()), ValueOf(step, keys));
    }
    page.End();
}

void EffectBreakdown::WriteHeading(const Step& step, const Heading& heading, const Keys& ofPool)
{
    Keys keys;
    // Keys without a name under this heading are dropped; another heading of the same pool may
    // take them.
    std::ranges::copy_if(
        ofPool, std::back_inserter(keys), [&](EffectKey* key) { return heading.Name(*key).has_value(); });
    if (keys.empty())
        return;
    // Calculated before WriteEvents takes keys out of the list, so the heading's value covers the
    // events as well.
    page.Begin(step.Shown, heading.Title, ValueOf(step, keys));
    if (heading.Pool == "SpecialEventHandler"_sym)
        WriteEvents(step, keys);
    // With this line the parts add up to the heading's value. Two keys worth 50% and 25% give 1 +
    // 0.5 + 0.25 = 1.75.
    if (step.AddsUp)
        page.Add(Kind::Sum, "Base", 1);
    WriteKeys(step, heading.Name, keys);
    page.End();
}

void EffectBreakdown::WriteKeys(const Step& step, KeyName nameOf, const Keys& keys)
{
    // Each key must have a name by `nameOf`, since the result is used unchecked. Where keys add
    // up, the input of 1 is taken off again: a key that makes 1.5 of 1 shows 0.5.
    for (EffectKey* const key : keys)
        if (key->AllowForQuery(controller.ControllerQueryParams()))
            page.Add(step.AddsUp ? Kind::Sum : step.Shown, BreakdownPage::Escaped(*nameOf(*key)),
                ValueOf(step, {key}) - (step.AddsUp ? 1 : 0));
}

// Takes the keys that it wrote out of `keys`.
void EffectBreakdown::WriteEvents(const Step& step, Keys& keys)
{
    for (SpecialEventHandler* const event : UserData::Instance().SpecialEvents().Events()) {
        // Compares the handlers themselves, not their names, so two events of the same name stay
        // apart.
        const auto isOfEvent = [&](const EffectKey* key) { return SourceOf<SpecialEventHandler>(*key) == event; };
        Keys ofEvent;
        std::ranges::copy_if(keys, std::back_inserter(ofEvent), isOfEvent);
        if (ofEvent.empty())
            continue;
        std::erase_if(keys, isOfEvent);
        page.Begin(step.AddsUp ? Kind::Sum : step.Shown, BreakdownPage::Escaped(event->Name),
            ValueOf(step, ofEvent) - (step.AddsUp ? 1 : 0));
        // All of these keys come from the same event, so they are told apart by whom they affect.
        WriteKeys(step, NameOfTarget, ofEvent);
        page.End();
    }
}

Quad EffectBreakdown::ValueOf(const Step& step, const Keys& keys)
{
    const EffectKeyApplicationGroup* const group = &step.Group;
    // A copy, so the filter doesn't get into the controller's own parameters. The filter refers to
    // `keys` and must not be used after this call.
    EffectKeyQueryParams query = controller.ControllerQueryParams();
    query.FilterFunc = Bind(this, [&keys](EffectKey& key) { return std::ranges::find(keys, &key) != keys.end(); });
    return step.On.ProcessValueWithEffectGroups({&group, 1}, step.Input, query);
}

}
