/*
 * Lets the hero spend saved sprint stacks to skip areas. When an area is completed, AreaCompleted
 * rolls for the number of areas, notes the price and hands the skips to the area skip handler; the
 * price is paid in AreaSkipped, once a skip really happens. ReadSkips turns the effect's amount
 * into a chance and a number of areas, for the roll as well as for the description. A reset of the
 * adventure turns Steelbones stacks into sprint stacks. When skipped levels are reported, two
 * overrides replace his next way out of and into the play area with leaps.
 */
#include "game/effects/heroes/tarvu/tarvu_unnatural_haste_handler.h"

#include "base/number.h"
#include "base/text.h"
#include "engine/core/util/utils_random.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_skip_handler.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/stacks_data_binder_handler.h"
#include "game/effects/heroes/tarvu/tarvu_steelbones_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/characters/heroes/leap.h"

namespace game
{

namespace
{

constexpr std::int32_t steelbonesUpgrade = 3450;
const Symbol& otherConsumption = "tarvu_unnatural_haste_stack_consume_percent_override"_sym;
constexpr auto source = AreaSkipSourceFlag::Tarvu_UnnaturalHaste;
constexpr std::int32_t runUpFrames = 35, landingFrame = 22; // of his special sequence
constexpr float jumpSpeed = 2000;
constexpr float partOff = 0.6f; // of the arc that he jumps until he is out of sight

}

void TarvuUnnaturalHasteHandler::AddEffect()
{
    using H = TarvuUnnaturalHasteHandler;
    if (!hero || !effectStacks)
        return;
    // Loaded before SprintStacksChanged listens, so the saved count isn't written back just for
    // being read.
    effectStacks->SetStackCount(
        double(StacksDataBinderHandler::GetAccountStat(*gameInstance, "TarvuSprintStacks"_sym)));
    DescribeSkips();
    listen(effectStacks->OnStacksUpdated, Bind<&H::SprintStacksChanged>(this));
    listen(campaignEvents->AreaCompleted, Bind<&H::AreaCompleted>(this));
    listen(campaignEvents->BonusHighestAreaLevels, Bind<&H::BonusLevels>(this));
    listen(campaignEvents->AdventureReset, Bind<&H::AdventureReset>(this));
    listen(hero->EffectKeys().EffectKeyAmountChanged, Bind<&H::KeyAmountChanged>(this));
    // This effect changes the price that the description names, so it has to be written anew.
    listen(hero->EffectKeys(), otherConsumption, Bind<&H::DescribeSkips>(this));
}

void TarvuUnnaturalHasteHandler::RemoveEffect()
{
    RemoveJumps();
}

// --- Which areas

// More than 100 % buys more areas: each of them needs twice as much as the one before.
TarvuUnnaturalHasteHandler::Skips TarvuUnnaturalHasteHandler::ReadSkips() const
{
    constexpr float most = std::numeric_limits<float>::max(); // half of infinity is infinity
    Skips skips{.chance = std::min(static_cast<float>(effectKey->GetDefaultComputedAmount()) * 0.01f, most)};
    if (skips.chance <= 1)
        return skips;
    // At 300 % the chance goes from 3 to 1.5 to 0.75, which adds two areas.
    for (; skips.chance > 1; skips.chance /= 2)
        ++skips.areas;
    // After the loop the chance lies above 0.5 and up to 1, and is spread over 0.01 to 1: 0.75
    // becomes 0.505. Thus just over 100 % gives about 1 % for the additional area, and the chance
    // grows from there up to the next doubling.
    skips.chance = (skips.chance - 0.5f) / 0.5f * 0.99f + 0.01f;
    return skips;
}

void TarvuUnnaturalHasteHandler::KeyAmountChanged(EffectKeyCollection&, EffectKey& key)
{
    // The event comes for all keys on the hero, but only this one sets the chance.
    if (&key == effectKey)
        DescribeSkips();
}

void TarvuUnnaturalHasteHandler::DescribeSkips()
{
    const Skips skips = ReadSkips();
    Json& data = effect->CustomDescriptionData();
    data.Set("desc_version"_sym, 2.0);
    data.Set("skip_chance"_sym, static_cast<double>(skips.chance) * 100);
    data.Set("skip_amount"_sym, static_cast<double>(skips.areas));
    // A failed roll costs just one area, so the rest is certain.
    data.Set("guaranteed_skip_amount"_sym, static_cast<double>(skips.areas - 1));
    data.Set("stack_consume_percent"_sym, ConsumedPart() * 100);
    effect->FireDescriptionUpdated();
}

void TarvuUnnaturalHasteHandler::AreaCompleted()
{
    AreaSkipHandler& handler = controller->GetAreaSkipHandler();
    // No new roll while skips from this ability are still waiting, as it would overwrite their
    // unpaid price.
    if (handler.HasPendingSkipsBySource(source) || gameInstance->InOfflineMode() || !hero->Slot())
        return;
    const double luck = engine::Utils::RandomDouble();
    const std::int64_t sprint = effectStacks->StackCount();
    const Skips skips = ReadSkips();
    // Luck decides on the last area only; the ones before it are sure.
    const std::int32_t areas = luck < skips.chance ? skips.areas : skips.areas - 1;
    if (sprint < SafeRead::Int(Data(), "required_stacks"_sym) || areas < 1)
        return;
    // The price is fixed by the stacks held now, but not yet taken: 20 % of 85 stacks are 17.
    unpaid = base::ToInt32(base::RoundEven(static_cast<float>(ConsumedPart()) * static_cast<float>(sprint)));
    handler.AddSkipStacks(source, areas, Bind<&TarvuUnnaturalHasteHandler::AreaSkipped>(this));
}

double TarvuUnnaturalHasteHandler::ConsumedPart() const
{
    // Without the other effect the percentage comes from the data, where 20 means 0.2.
    if (!hero->EffectKeys().HasEffect(otherConsumption, ParentMode::DontIncludeParents))
        return SafeRead::Double(Data(), "stack_consume_percent"_sym) / 100;
    // The other effect replaces that percentage instead of adding to it. Its amounts are
    // multiplied together and hold 1 more than the part, so 1.25 means 0.25.
    return static_cast<double>(hero->EffectKeys().GetEffectKeyValue(otherConsumption, "amount"_sym, 1,
               EffectKeyCombineMode::Multiplicative, controller->ControllerQueryParams()))
        - 1;
}

void TarvuUnnaturalHasteHandler::AreaSkipped(bool isRealSkip)
{
    // A skip that wasn't real costs nothing and isn't counted, nor is one after the ability has
    // ended.
    if (!isRealSkip || !Active())
        return;
    // The price is set to 0 as it is taken, so another call for the same skips only raises the
    // statistic.
    effectStacks->RemoveStacks(std::exchange(unpaid, 0)); // once for all areas
    StatHandler().IncrementStatValue("TarvuAreasSkipped"_sym, gameInstance);
}

void TarvuUnnaturalHasteHandler::AdventureReset()
{
    if (auto* const steelbones
        = gameInstance->HeroHandler().GetUpgradeHandler<TarvuSteelbonesHandler>(steelbonesUpgrade)) {
        // Has to be read before the reset, which sets it to 0. With 25 there and 40 sprint stacks
        // he has 65 afterwards.
        const std::int64_t count = steelbones->SteelbonesStackCount();
        steelbones->ResetStacks();
        effectStacks->SetStackCount(static_cast<double>(effectStacks->StackCount() + count));
    }
    // The count of skipped areas belongs to one adventure.
    StacksDataBinderHandler::SetAccountStat(*gameInstance, "TarvuAreasSkipped"_sym, 0);
}

void TarvuUnnaturalHasteHandler::SprintStacksChanged()
{
    if (HasEffectStacks()) // the stacks end with the ability, the saved count stays
        StacksDataBinderHandler::SetAccountStat(*gameInstance, "TarvuSprintStacks"_sym, effectStacks->StackCount());
}

// --- Texts

std::string TarvuUnnaturalHasteHandler::GetEffectDescription(bool shortForm) const
{
    if (shortForm)
        return {};
    std::string text;
    if (!controller->GetAreaSkipHandler().CanSkipBossLevels())
        text = base::Concat(
            Text("tarvu_skip_note"_sym, "Note: Tarvu will stop and fight any available bosses along the way."), "\n\n");
    return base::Concat(text, Text("sprint_stacks"_sym, "Sprint Stacks"), ": ",
        effectStacks ? effectStacks->StackCount() : 0, "\n", Text("areas_skipped"_sym, "Areas Skipped"), ": ",
        UserData::Instance().StatHandler().TarvuAreasSkipped);
}

// --- His leap

void TarvuUnnaturalHasteHandler::BonusLevels(
    ActiveCampaignData&, std::int32_t, std::int32_t, AreaSkipSourceFlag sources)
{
    // Several sources can share in one jump of levels; his bit among them is enough.
    if (!hero->Slot() || (static_cast<int>(sources) & static_cast<int>(source)) == 0)
        return;
    // Overrides from an earlier skip may not have been used yet, and would be there twice.
    RemoveJumps();
    formation->AddTransitionOverride(TransitionDirection::OffToRight, Bind<&TarvuUnnaturalHasteHandler::JumpOff>(this));
    formation->AddTransitionOverride(TransitionDirection::OnFromLeft, Bind<&TarvuUnnaturalHasteHandler::JumpIn>(this));
}

void TarvuUnnaturalHasteHandler::RemoveJumps()
{
    formation->RemoveTransitionOverride(
        TransitionDirection::OffToRight, Bind<&TarvuUnnaturalHasteHandler::JumpOff>(this));
    formation->RemoveTransitionOverride(
        TransitionDirection::OnFromLeft, Bind<&TarvuUnnaturalHasteHandler::JumpIn>(this));
}

void TarvuUnnaturalHasteHandler::JumpOff(Callback<void()> done)
{
    // Good for one transition only, so the next ordinary one goes its usual way.
    formation->RemoveTransitionOverride(
        TransitionDirection::OffToRight, Bind<&TarvuUnnaturalHasteHandler::JumpOff>(this));
    FormationCharacter* const figure = Character();
    // The transition waits for this callback, so it has to be called even if there is nobody to
    // leap.
    if (!figure)
        return done();
    const Vector2 place = hero->Slot()->SlotBasePosition();
    const auto right = static_cast<float>(controller->PlayAreaRect().PlayAreaRight());
    engine::Drawable& graphic = figure->HeroGraphic();
    figure->Idle();
    auto* const leap = figure->GetAnimation<FormationCharacterAnimationLeap>();
    figure->SetAnimation(leap);
    graphic.SetStopAtEnd(true);
    graphic.SetSequence(figure->AniFrames().Special());
    // The run-up plays while the leap is delayed: 35 frames at 25 per second are 1.4 seconds. The
    // lower limit of 1 keeps a frame rate of 0 from being a divisor.
    graphic.gotoAndPlay(0);
    // The target mirrors his place at the right edge, so the top of the arc lies there. From 300
    // with the edge at 1000 he aims at 1700 and stops after 0.6 of the way, at 1140, out of sight.
    // The callback is bound to the formation, so it doesn't depend on this handler.
    leap->Start({2 * right - place.x, place.y}, jumpSpeed, place.y / 2, Bind(formation, [done](bool) { done(); }),
        {.ShowDust = true,
            .Delay = static_cast<float>(runUpFrames) / std::max(graphic.Framerate(), 1.f),
            .EndPercent = partOff});
}

void TarvuUnnaturalHasteHandler::JumpIn(Callback<void()> done)
{
    formation->RemoveTransitionOverride(
        TransitionDirection::OnFromLeft, Bind<&TarvuUnnaturalHasteHandler::JumpIn>(this));
    FormationCharacter* const figure = Character();
    // Without a figure he gets no entrance of his own, and all slots come in as usual.
    if (!figure)
        return formation->TransitionSlots(std::move(done));
    const Vector2 place = hero->Slot()->SlotBasePosition();
    const auto right = static_cast<float>(controller->PlayAreaRect().PlayAreaRight());
    figure->Idle();
    auto* const leap = figure->GetAnimation<FormationCharacterAnimationLeap>();
    figure->SetAnimation(leap);
    figure->HeroGraphic().SetSequence(figure->AniFrames().Special());
    figure->HeroGraphic().gotoAndStop(landingFrame);
    // The arc begins one width of the play area to the left of his place, and he joins it at 0.6.
    // For a place at 300 and a width of 1000 that is from -700, entering at -100.
    figure->SetHeroPos({place.x - right, place.y}, true);
    hero->Slot()->ShowHero();
    // The others run in when he is there, whatever has become of this ability.
    const auto landed = [all = formation, jumper = hero, done](bool) {
        // He may have been taken out of the formation during the leap; the others still have to
        // come in.
        if (!jumper->Slot())
            return all->TransitionSlots(done);
        jumper->Slot()->HeroGraphic().SetNormalGraphicState();
        // He already stands at his place, so the common transition must pass him over.
        all->SkipTransitionHeroes.push_back(jumper);
        all->TransitionSlots(Bind(all, [all, jumper, done] {
            // Taken off the list again, or he would be left out of later transitions as well.
            std::erase(all->SkipTransitionHeroes, jumper);
            done();
        }));
    };
    leap->Start(place, jumpSpeed, place.y / 2, Bind(formation, landed), {.ShowDust = true, .StartPercent = partOff});
}

}
