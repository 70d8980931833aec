/*
 * Favors one monster type for each newly reached area. Completing an area with the hero in the
 * formation arms a look-out: on the way on, the party waits while he plays an animation, and on
 * arrival a type is picked, two effects are begun for it and it is added to the account's list of
 * seen types. The pick for each area lives in the simulation context and so outlasts the handler.
 * Offline progress fills the same list without the animation and leaves the type of the highest
 * area for the next AddEffect.
 */
#include "game/effects/heroes/wexo/wexo_starfarers_spyglass_handler.h"

#include "base/text.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/sim_context.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

namespace
{

// The monster types seen in the party's areas, also while the ability is away.
struct SpottedTypes : base::Object {
    Dictionary<std::int32_t, Symbol> ByArea;
    Symbol Next; // found in a catch-up, for when the ability comes back
};

}

void WexoStarfarersSpyglassHandler::AddEffect()
{
    using H = WexoStarfarersSpyglassHandler;
    looksOut = false;
    if (!hero)
        return;
    listen(campaignEvents->AreaCompleted, Bind<&H::AreaCompleted>(this));
    listen(campaignEvents->AreaChangedTransitionStart, Bind<&H::LeaveArea>(this));
    listen(campaignEvents->AreaChanged, Bind<&H::AreaChanged>(this));
    listen(effect->OnBonusesChanged, Bind<&H::UpdateDamage>(this));
    // The exchange empties the stored type, so a catch-up is applied once and not again each time
    // the effect is added.
    if (const Symbol next = std::exchange(controller->GetSimContext().Get<SpottedTypes>().Next, {}); !next.IsEmpty())
        Favor(next);
}

void WexoStarfarersSpyglassHandler::RemoveEffect()
{
    looking.Stop();
    // The party may still be waiting for the look to end. With the timer stopped, nothing else
    // would let it go on.
    afterLook.CallOnce();
}

// --- Choosing a type

Symbol WexoStarfarersSpyglassHandler::TypeIn(AreaLevel& area) const
{
    // The index creates an empty entry for a new level, and the reference writes the choice into
    // it. Asking again for the same area gives the same type, although the choice is random.
    Symbol& type = controller->GetSimContext().Get<SpottedTypes>().ByArea[area.Level()];
    if (type.IsEmpty())
        type = ChooseType(area.GetAreaDef());
    return type;
}

// The type of a random monster of the area, if possible one that he hasn't seen yet.
Symbol WexoStarfarersSpyglassHandler::ChooseType(const AreaDef& area) const
{
    const std::vector<Symbol> known = SafeRead::ListSymbol(Data(), "valid_monster_types"_sym);
    const auto isKnown = [&](Symbol tag) { return std::ranges::find(known, tag) != known.end(); };
    // A set, so a monster that appears in several waves is no likelier to be drawn.
    Set<MonsterDef*> monsters;
    const auto add = [&](std::span<const std::int32_t> ids) {
        for (const std::int32_t id : ids)
            if (MonsterDef* const def = OstvarsGameDataSet::Instance().GetMonsterDefByID(id))
                if (std::ranges::any_of(def->Tags(), isKnown))
                    monsters.Add(def);
    };
    add(area.Monsters);
    for (const std::vector<std::int32_t>& wave : area.Bosses)
        add(wave);
    const auto monster = engine::Utils::GetRandom(monsters);
    // No monster of the area has a valid type.
    if (!monster)
        return "humanoid"_sym;
    std::vector<Symbol> types, unseen;
    std::ranges::copy_if((*monster)->Tags(), std::back_inserter(types), isKnown);
    const Set<Symbol>& seen = UserData::Instance().StatHandler().WexoStarfarersSpyglassTypes;
    std::ranges::copy_if(types, std::back_inserter(unseen), [&](Symbol type) { return !seen.Contains(type); });
    // The first type is there without a check, since monsters without a valid tag were never
    // added. If he has seen all of this monster's types, the first is taken and not a random one.
    return unseen.empty() ? types.front() : *engine::Utils::GetRandom(unseen);
}

// --- On the way

void WexoStarfarersSpyglassHandler::AreaCompleted()
{
    // Once set it stays set: leaving the formation later doesn't undo it.
    looksOut |= hero->Slot() != nullptr;
}

void WexoStarfarersSpyglassHandler::LeaveArea(ActiveCampaignData& campaign, AreaLevel& to)
{
    using H = WexoStarfarersSpyglassHandler;
    // Going back to an area below the highest one brings no look.
    if (gameInstance->InOfflineMode() || !looksOut || to.Level() < campaign.HighestAvailableAreaLevel())
        return;
    // The party calls the one that suits its way out of the area, and drops both when it has left.
    formation->AddTransitionOverride(TransitionDirection::OffToRight, Bind<&H::Look>(this));
    formation->AddStaticTransitionOverride(StaticTransitionType::LeavingArea, Bind<&H::Look>(this));
}

void WexoStarfarersSpyglassHandler::Look(Callback<void()> then)
{
    // Lets a look that is still pending finish first; otherwise its continuation would be
    // overwritten and never called.
    afterLook.CallOnce();
    // The party waits for this call, so without a figure to animate it has to come at once.
    if (!Active() || !Character())
        return then();
    Character()->StopAnimation(); // an attack would wait for its own frames
    engine::Drawable& figure = Character()->HeroGraphic();
    figure.SetSequence(Character()->AniFrames().Special());
    // The figure holds its last frame; the timer, not the animation, decides when the party goes
    // on.
    figure.SetStopAtEnd(true);
    figure.gotoAndPlay(0);
    afterLook = std::move(then);
    // The party's own time stands still between areas.
    looking.Start(SafeRead::Float(Data(), "animation_play_time"_sym), Bind(this, [this] { afterLook.CallOnce(); }));
}

void WexoStarfarersSpyglassHandler::AreaChanged(ActiveCampaignData& campaign, AreaLevel&, AreaLevel& to)
{
    if (!looksOut || to.Level() < campaign.HighestAvailableAreaLevel())
        return;
    // Used up by this arrival; the next area has to be completed with him in the formation again.
    looksOut = false;
    Dictionary<std::int32_t, Symbol>& byArea = controller->GetSimContext().Get<SpottedTypes>().ByArea;
    // Has to come before TypeIn, which enters this very level. With areas up to 50 noted, an
    // arrival in area 2 clears them all.
    if (std::ranges::any_of(byArea, [&](const auto& area) { return area.key >= to.Level(); }))
        byArea.Clear(); // of an earlier adventure
    Favor(TypeIn(to));
    // Ends the pose in which Look left him.
    if (Character())
        Character()->SetNormalGraphicState();
}

// --- The type of the area

void WexoStarfarersSpyglassHandler::Favor(Symbol type)
{
    // The type completes the definition string: "humanoid" gives "favored_foe,humanoid". Both
    // effects lie on the area, with the hero as their source.
    const auto apply = [&](std::string_view key) {
        return Begin(
            EffectDef::GetEffectDefFromString(base::Concat(key, type)), controller->GetArea(), {.Source = hero});
    };
    End(favored);
    End(moreDamage);
    favored = apply("favored_foe,");
    // Begins with 0; UpdateDamage puts in the real amount right after.
    moreDamage = apply("monster_with_tag_more_damage,0,");
    UpdateDamage();
    Remember(type);
}

void WexoStarfarersSpyglassHandler::UpdateDamage()
{
    // The bonuses can change before any type has been favored.
    if (moreDamage)
        moreDamage->BaseEffectKey().SetEffectAmount(effectKey->GetDefaultComputedAmount());
}

void WexoStarfarersSpyglassHandler::Remember(Symbol type)
{
    UserStatHandler& stats = StatHandler();
    // A type already seen ends here, so the statistic and the description change only for a new
    // one.
    if (!stats.WexoStarfarersSpyglassTypes.Add(type))
        return;
    stats.WexoNumStarfarersSpyglassTypes = static_cast<std::int32_t>(stats.WexoStarfarersSpyglassTypes.Count());
    stats.StatChanged("WexoNumStarfarersSpyglassTypes"_sym);
    effect->FireDescriptionUpdated();
}

void WexoStarfarersSpyglassHandler::CatchUp(const OfflineSpan& span)
{
    AdventureDef* const adventure = span.Campaign.GetAdventureDef();
    if (!adventure)
        return;
    const auto hasSeenAll = [this] {
        const Set<Symbol>& seen = StatHandler().WexoStarfarersSpyglassTypes;
        return std::ranges::all_of(
            SafeRead::ListSymbol(Data(), "valid_monster_types"_sym), [&](Symbol type) { return seen.Contains(type); });
    };
    // Never starts below area 2, and stops early once no type is left to find. The types are just
    // remembered here; no effect is begun for them.
    for (std::int32_t level = std::max(2, span.StartArea); level <= span.EndArea && !hasSeenAll(); ++level)
        if (const Ref<AreaLevel> area = adventure->GetAreaByLevel(span.Campaign, level))
            Remember(TypeIn(*area));
    const std::int32_t highest
        = std::max(span.Campaign.HighestAvailableAreaLevel(), span.Campaign.LoadTimeHighestAvailableAreaLevel());
    // Also goes through TypeIn, so a type already noted for this area in the loop is the one kept.
    if (const Ref<AreaLevel> last = adventure->GetAreaByLevel(span.Campaign, highest))
        controller->GetSimContext().Get<SpottedTypes>().Next = TypeIn(*last);
}

// --- Texts

std::string WexoStarfarersSpyglassHandler::GetDescription(Hero* of)
{
    const auto* const handler = GetHandler<WexoStarfarersSpyglassHandler>(of);
    return handler ? handler->Describe() : "";
}

std::string WexoStarfarersSpyglassHandler::Describe() const
{
    constexpr std::size_t hideUnseenBelow = 9;
    const Set<Symbol>& seen = UserData::Instance().StatHandler().WexoStarfarersSpyglassTypes;
    std::vector<std::string> spotted, unseen;
    // Both lists follow the order of the data, not the order in which he saw the types.
    for (const Symbol type : SafeRead::ListSymbol(Data(), "valid_monster_types"_sym)) {
        const std::string name = Text(Symbol(base::Concat("tag_", type, "_plural")));
        if (seen.Contains(type))
            spotted.push_back(name);
        else if (seen.Count() >= hideUnseenBelow)
            unseen.push_back(name);
    }
    const auto list = [](const std::vector<std::string>& names) {
        return base::Join(names, GameSettings::Instance().Language() == GameLanguage::Chinese ? "，" : ", ");
    };
    std::string text;
    if (!spotted.empty())
        text = Text("wexo_starfarers_spyglass_desc_1"_sym, "Wexo has spotted: $list.", {{"$list", list(spotted)}});
    // The blank line is put in only if the first part has text.
    if (!unseen.empty())
        text += base::Concat(text.empty() ? "" : "\n\n",
            Text("wexo_starfarers_spyglass_desc_2"_sym, "Wexo has not yet seen: $list.", {{"$list", list(unseen)}}));
    return text;
}

}
