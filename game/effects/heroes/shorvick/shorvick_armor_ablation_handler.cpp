/*
 * Weakens the armor of monsters that the hero hits, by stacks that each have their own end.
 * MonsterDamaged picks the hits that count, Ablate adds a stack, and StacksChanged passes the new
 * count to the debuff and the gauge. Update moves a clock that stands still with the game timers
 * and drops stacks that are over. Whatever ends an ablation goes through End, which takes its
 * table entry, gauge and debuff away together.
 */
#include "game/effects/heroes/shorvick/shorvick_armor_ablation_handler.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/overlay.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/stats/user_stat_handler.h"

#include <ranges>

namespace game
{

// Over the monster: a graphic with a sequence for each level.
class ShorvickArmorAblationHandler::Gauge : public engine::Drawable
{
public:
    // The number of sequences may still be 0 when the stacks are first set, so the level is shown
    // again once the graphic is ready.
    Gauge() : Drawable(13586) { OnGraphicReady.Add(Bind<&Gauge::ShowLevel>(this)); }
    void SetStacks(std::int32_t now, std::int32_t most)
    {
        stacks = static_cast<float>(now);
        maximum = static_cast<float>(most);
        ShowLevel();
    }

private:
    void ShowLevel()
    {
        // With 6 levels and at most 60 stacks, 30 stacks show sequence 3. A full 60 would give 6,
        // which is held to 5, the last one.
        if (const std::int32_t levels = NumSequences(); levels > 0)
            SetSequence(
                std::min(static_cast<std::int32_t>(std::nearbyint(float(levels) / maximum * stacks)), levels - 1));
    }

    float stacks = 0, maximum = 1;
};

// What is kept for one monster from its first stack to its last. The overlay is part of it because
// RemoveOverlay has to be given the same one as AddOverlay.
struct ShorvickArmorAblationHandler::Ablation : base::Object {
    Quad percent; // of each stack, as it was at the first
    Ref<Effect> weakness;
    std::vector<double> stacks; // when each ends, the oldest first
    OverlayDef overlay;
    Ref<Gauge> gauge; // none as long as nobody sees the party
};

void ShorvickArmorAblationHandler::AddEffect()
{
    listen(campaignEvents->MonsterDamaged, Bind<&ShorvickArmorAblationHandler::MonsterDamaged>(this));
    // A killed monster may pass through both events. The second call finds no entry and does
    // nothing.
    listen(campaignEvents->MonsterKilledPreDeactivate, Bind<&ShorvickArmorAblationHandler::End>(this));
    listen(campaignEvents->MonsterDeactivated, Bind<&ShorvickArmorAblationHandler::End>(this));
    listen(campaignEvents->AreaChanged, Bind<&ShorvickArmorAblationHandler::EndAll>(this));
    listen(engine::EnterFrameManager::Instance(), Bind<&ShorvickArmorAblationHandler::Update>(this));
}

void ShorvickArmorAblationHandler::RemoveEffect()
{
    EndAll();
}

void ShorvickArmorAblationHandler::MonsterDamaged(
    ActiveCampaignData&, Monster& monster, Quad, Quad, IEffectSource* source)
{
    // Just the health that is being hit now counts: once the armor is gone, hits on the rest add
    // no stack.
    if (hero && OstvarsObjects::GetThisAs<Hero>(source) == hero && monster.IsAlive()
        && monster.CurrentHealthRange().HealthType == MonsterHealthType::ArmorBased)
        Ablate(monster);
}

void ShorvickArmorAblationHandler::Ablate(Monster& monster)
{
    const std::int32_t most = SafeRead::Int(Data(), "max_ablation_stacks"_sym, 60);
    const EffectKeyHandler* const duration = effect->GetEffectKeyByKey("shorvick_armor_ablation"_sym);
    if (most <= 0 || !duration)
        return;
    Ref<Ablation> ablation = ablations.Get(&monster);
    if (!ablation)
        ablation = Begin(monster);
    if (!ablation->gauge && !gameInstance->IsHeadless()) // the party may have come to the screen since it began
        ShowGauge(monster, *ablation);
    std::vector<double>& stacks = ablation->stacks;
    // Each stack takes the duration of this moment along, so a later change of the ability leaves
    // older stacks as they are. Beyond the maximum the oldest gives way: at 60 of 60 a hit renews
    // rather than adds.
    stacks.push_back(now + static_cast<double>(duration->GetSampleEffectAmount()));
    if (stacks.size() > std::size_t(most))
        stacks.erase(stacks.begin());
    StacksChanged(*ablation);
    const auto count = static_cast<std::int32_t>(stacks.size());
    // The statistic is a record, so it changes just when one monster carries more stacks than any
    // before.
    if (count > StatHandler().ShorvickEvenThePlayingField) {
        StatHandler().ShorvickEvenThePlayingField = count;
        StatHandler().StatChanged("ShorvickEvenThePlayingField"_sym);
    }
}

Ref<ShorvickArmorAblationHandler::Ablation> ShorvickArmorAblationHandler::Begin(Monster& monster)
{
    const auto ablation = New<Ablation>();
    ablations[&monster] = ablation;
    // Read once, so all stacks of this ablation count alike even if the ability grows meanwhile.
    // Without the key the percentage is left as it was made.
    if (const EffectKeyHandler* const amount = effect->GetEffectKeyByKey("shorvick_ablation_amount"_sym))
        ablation->percent = amount->GetSampleEffectAmount();
    ablation->weakness = BaseActiveEffectKeyHandler::Begin(
        EffectDef::GetEffectDefFromString("reduce_armor_section_health"), monster, {.Source = hero});
    return ablation;
}

void ShorvickArmorAblationHandler::ShowGauge(Monster& monster, Ablation& ablation)
{
    ablation.gauge = New<Gauge>();
    ablation.overlay.ManualGraphic = "shorvick_debuff";
    // A third of the monster's height, but no more than 150: a height of 300 gives -100, one of
    // 600 gives -150.
    ablation.overlay.OffsetY = -std::min(monster.MonsterGraphic().Height() / 3, 150.f);
    monster.AddOverlay(ablation.overlay).SetManualGraphic(*ablation.gauge);
}

void ShorvickArmorAblationHandler::StacksChanged(Ablation& ablation) const
{
    const auto count = static_cast<std::int32_t>(ablation.stacks.size());
    // Stacks multiply what is left of the armor rather than add up: two of 10 percent leave 0.9 *
    // 0.9 = 0.81, so the amount is 19. No stacks give 0.
    if (ablation.weakness)
        ablation.weakness->BaseEffectKey().SetEffectAmount((1 - Quad::Pow(1 - ablation.percent / 100, count)) * 100);
    if (ablation.gauge)
        ablation.gauge->SetStacks(count, SafeRead::Int(Data(), "max_ablation_stacks"_sym, 60));
}

void ShorvickArmorAblationHandler::Update(float elapsed)
{
    if (!controller->ShouldGameTimersRun())
        return;
    now += elapsed;
    // The loop runs over a copy, since End removes entries from the table.
    for (const auto& [monster, ablation] : Dictionary(ablations)) {
        // When a stack ends all older ones end with it, though some may last longer, from when the ability was
        // stronger.
        const auto ended
            = std::ranges::find_if(ablation->stacks | std::views::reverse, [this](double end) { return end <= now; });
        // The search runs from the newest stack back, and base() points just behind the one it
        // found. With ends at 5, 9 and 7 and the clock at 7, all three go. If none has ended, this
        // is the beginning and nothing is erased.
        const auto left = ended.base();
        if (left == ablation->stacks.begin())
            continue;
        ablation->stacks.erase(ablation->stacks.begin(), left);
        StacksChanged(*ablation);
        // With the last stack the whole ablation goes, so the next hit begins a new one with the
        // percentage of that time.
        if (ablation->stacks.empty() && monster)
            End(*activeCampaign, *monster);
    }
}

void ShorvickArmorAblationHandler::End(ActiveCampaignData&, Monster& monster)
{
    // This reference keeps the ablation alive after its entry is gone, as the overlay and the
    // debuff are still needed below.
    const Ref<Ablation> ablation = ablations.Get(&monster);
    if (!ablation)
        return;
    ablations.Remove(Weak<Monster>(&monster));
    if (ablation->gauge)
        monster.RemoveOverlay(ablation->overlay, false);
    ActiveEffectKeyHandler::End(ablation->weakness);
}

void ShorvickArmorAblationHandler::EndAll()
{
    for (const auto& [monster, ablation] : Dictionary(ablations))
        if (monster)
            End(*activeCampaign, *monster);
    // Drops the entries whose monster no longer exists, which the loop has passed over.
    ablations.Clear();
}

}
