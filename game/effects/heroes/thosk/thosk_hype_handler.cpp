/*
 * Adds up hype from several parts and writes the total to the stacks of another key in the same
 * effect. Game events recompute single parts, Put stores them and calls AddUp if the value is new,
 * and the update event of the stacks leads to HypeChanged. That refreshes the account's record,
 * the picture under the hero and the stacks of one more upgrade. Comparing damages is costly, so
 * DPS changes only set a flag that the next Update acts on.
 */
#include "game/effects/heroes/thosk/thosk_hype_handler.h"

#include "base/number.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/utils_collections.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/user_stat_handler.h"

#include <numeric>

namespace game
{

namespace
{

constexpr std::int32_t hypeGraphic = 11737, rallyingChordUpgrade = 6351, volumeUpUpgrade = 6354;
// Up to `fresh` a kill is worth hype, from there to `drought` nothing is, and from `drought` on
// the heroes who attack count instead.
constexpr float fresh = 10, drought = 20; // seconds since a monster died
constexpr std::int32_t highestRecord = 100;

}

void ThoskHypeHandler::AddEffect()
{
    using H = ThoskHypeHandler;
    if (!hero)
        return;
    parts = {};
    // Called directly, because Put writes only when a part changes and would leave old stacks in
    // place.
    AddUp();
    // Begins as if the drought had already been reached, so attackers count before the first kill.
    secondsSinceKill = drought;
    attackers.Clear();
    OverlayDef look;
    look.GraphicID = hypeGraphic;
    look.SortBottom = true;
    look.SortOffset = 0.5;
    look.PlayMode = OverlayPlayMode::PlayAlways;
    look.Location = SlotOverlayLocation::Slot;
    overlay = &ShowOverlay(*hero, hypeGraphic, look, OverlayShowFlags::Slot);
    if (Hype())
        listen(Hype()->OnStacksUpdated, Bind<&H::HypeChanged>(this));
    for (const Symbol ability : {"thosk_rallying_chord"_sym, "thosk_inspired_bard"_sym, "thosk_critical_moment"_sym,
             "thosk_volume_up"_sym, "thosk_backup_singer"_sym, "thosk_cream_of_the_crop"_sym})
        listen(hero->EffectKeys(), ability, Bind<&H::AbilitiesChanged>(this));
    listen(campaignEvents->MonsterKilled, Bind<&H::MonsterKilled>(this));
    listen(campaignEvents->HeroAttackEnded, Bind<&H::AttackEnded>(this));
    listen(campaignEvents->HeroSlotChanged, Bind<&H::HeroesMoved>(this));
    listen(campaignEvents->ModifiedDPSChanged, Bind<&H::DamagesChanged>(this));
    listen(campaignEvents->NumMonstersChanged, Bind<&H::MonstersChanged>(this));
    listen(campaignEvents->MonsterSpawned, Bind<&H::MonstersChanged>(this));
    listen(engine::EnterFrameManager::Instance(), Bind<&H::Update>(this));
    // Comes last: it fills the parts and draws the first sequence, for which the overlay must
    // exist.
    AbilitiesChanged();
}

bool ThoskHypeHandler::Has(Symbol ability) const
{
    return hero->EffectKeys().HasEffect(ability, ParentMode::IncludeParents);
}

// Each step puts 0 for an ability that is missing. HypeChanged is called even if the total stays
// the same, because "thosk_volume_up" matters there and has no part of its own.
void ThoskHypeHandler::AbilitiesChanged()
{
    CountAttackers();
    HeroesMoved();
    MonstersChanged();
    HypeChanged();
}

void ThoskHypeHandler::Update(float elapsed)
{
    UpdateRallyingChord(elapsed);
    // However often damages change within a frame, they are compared once. The flag is cleared
    // first, so a change reported during the comparison is kept for the next frame.
    if (std::exchange(comparesDamages, false))
        CompareDamages();
}

// --- Sources of hype

void ThoskHypeHandler::UpdateRallyingChord(float elapsed)
{
    // Without the ability the clock stands still and later goes on from the same value.
    if (!Has("thosk_rallying_chord"_sym) || secondsSinceKill >= drought)
        return;
    const float before = std::exchange(secondsSinceKill, std::min(secondsSinceKill + elapsed, drought));
    // Clearing throughout this time means that the drought starts with no attackers. At 9.5
    // seconds the part is 5, at 10.1 it is 0.
    if (secondsSinceKill < drought) {
        attackers.Clear();
        Put(RallyingChord, secondsSinceKill <= fresh ? 5 : 0);
    }
    // The text shows whole seconds, so going from 3.98 to 4.01 updates it and from 4.01 to 4.03
    // does not.
    if (std::floor(before) != std::floor(secondsSinceKill))
        RallyingChordChanged();
}

void ThoskHypeHandler::MonsterKilled()
{
    if (Has("thosk_rallying_chord"_sym))
        secondsSinceKill = 0;
}

void ThoskHypeHandler::AttackEnded(ActiveCampaignData&, Hero& attacker)
{
    // Add stands last because it changes the set, which must grow only during a drought and with
    // the ability.
    if (secondsSinceKill < drought || !Has("thosk_rallying_chord"_sym) || !attackers.Add(&attacker))
        return;
    CountAttackers();
    RallyingChordChanged();
}

// They still count when the ability comes back.
void ThoskHypeHandler::CountAttackers()
{
    // Losing the ability empties the part but not the set. Before the drought the part is left
    // alone, as UpdateRallyingChord sets it then. Twelve attackers count as 10.
    if (!Has("thosk_rallying_chord"_sym))
        Put(RallyingChord, 0);
    else if (secondsSinceKill >= drought)
        Put(RallyingChord, std::min(static_cast<std::int32_t>(attackers.Count()), 10));
}

void ThoskHypeHandler::RallyingChordChanged()
{
    for (Effect* const ability : hero->GetEffectsForUpgradeId(rallyingChordUpgrade))
        ability->FireDescriptionUpdated();
}

void ThoskHypeHandler::HeroesMoved()
{
    std::int32_t singers = 0;
    if (hero->Slot() && Has("thosk_backup_singer"_sym))
        for (const FormationSlot* const slot : formation->ProcessTargetsFromKey(effect, "ahead"_sym, hero->Slot()))
            singers += slot->HasHero();
    // Three occupied slots ahead give 6. The damages are compared as well, since a move can change
    // who the neighbors are.
    Put(BackupSinger, 2 * singers);
    CompareDamages();
}

// A neighbor inspires by 1, or by 2 if he deals more than the hero; anyone who deals less adds 2
// to the cream. With 100 of his own, neighbors at 150 and 80 and a distant hero at 50, inspiration
// is 2 + 1 = 3 and cream is 2 + 2 = 4. An equal neighbor gives 1 and no cream.
void ThoskHypeHandler::CompareDamages()
{
    const auto damageOf = [](const Hero& one) {
        AttackDef* const attack = one.BaseAttack();
        return attack ? one.AttackDamage(*attack, DamageDPSMode::UseFieldedStatus, TargetsMode::ForSingleTarget,
                            ChainedAttacksMode::HighestDamageAttackOnly)
                      : Quad::Zero;
    };
    const bool inspires = Has("thosk_inspired_bard"_sym), isBest = Has("thosk_cream_of_the_crop"_sym);
    std::int32_t inspiration = 0, cream = 0;
    if (hero->Slot() && (inspires || isBest)) {
        const Quad own = damageOf(*hero);
        const std::vector<FormationSlot*> neighbors = hero->Slot()->Neighbors();
        for (const FormationSlot* const slot : formation->Slots()) {
            const bool inspired = inspires && engine::Utils::Contains(neighbors, slot);
            // Sorts out whoever cannot matter before the slow damage query. Without
            // "thosk_cream_of_the_crop" only neighbors get that far.
            if (!slot->HasHero() || slot->GetHero() == hero || !(inspired || isBest))
                continue;
            const Quad damage = damageOf(*slot->GetHero()); // takes long
            if (inspired)
                inspiration += own < damage ? 2 : 1;
            if (isBest && damage < own)
                cream += 2;
        }
    }
    Put(InspiredBard, inspiration);
    Put(CreamOfTheCrop, cream);
}

void ThoskHypeHandler::MonstersChanged()
{
    std::int32_t moment = 0;
    if (Has("thosk_critical_moment"_sym)) {
        const Area& area = controller->GetArea();
        const bool boss = std::ranges::any_of(area.ActiveMonsters(),
            [](const Ref<Monster>& monster) { return monster->Active() && monster->Def().Boss; });
        // One for every five monsters, rounded up: 0 gives 0, 1 gives 1 and 11 gives 3, or 13 with
        // an active boss.
        moment = (area.NumMonstersOnScreen() + 4) / 5 + (boss ? 10 : 0);
    }
    Put(CriticalMoment, moment);
}

void ThoskHypeHandler::PlaySolo(Hero* of)
{
    auto* const handler = GetHandler<ThoskHypeHandler>(of);
    if (!handler)
        return;
    // The solo is the one part that no ability check resets; it lasts until the timer puts 0.
    handler->Put(Solo, 11);
    handler->StartTimer(handler->soloTimer, 30, Bind<&ThoskHypeHandler::SoloEnds>(handler));
}

// --- Total

EffectStacks* ThoskHypeHandler::Hype() const
{
    // The counter is found through the "index" in the data. Either it or its stacks may be
    // missing, so callers test for null.
    const EffectKeyHandler* const counter = effect->GetEffectKeyAtIndex(SafeRead::Int(Data(), "index"_sym));
    return counter ? counter->Stacks() : nullptr;
}

void ThoskHypeHandler::Put(Part part, std::int32_t to)
{
    // UpdateRallyingChord comes here every frame, so an unchanged value must not write the stacks
    // again.
    if (std::exchange(parts[part], to) != to)
        AddUp();
}

void ThoskHypeHandler::AddUp()
{
    // Sets the whole sum instead of adding a difference, so the stacks cannot drift from the
    // parts: 5 + 3 + 13 + 6 + 4 + 11 makes 42.
    if (Hype())
        Hype()->SetStackCount(std::accumulate(parts.begin(), parts.end(), 0));
}

void ThoskHypeHandler::HypeChanged()
{
    const std::int64_t hype = Hype() ? Hype()->StackCount() : 0;
    // A higher value is ignored and not cut down: 100 can become the record, 101 leaves it as it
    // was.
    if (hype <= highestRecord)
        StatHandlerInstanced().RaiseForAccount("ThoskAllTimeMaxHypeStacks"_sym, hype);
    if (overlay) {
        // Sequences 0 to 3: 8 hype gives 0.48 and so 0, 25 gives 1.5, which rounds to the even 2,
        // and 60 gives 3.6, which is limited to 3.
        overlay->Properties.Sequence
            = std::clamp(base::ToInt32(base::RoundEven(static_cast<double>(hype) * 3 / 50)), 0, 3);
        hero->OverlayUpdated(*overlay);
    }
    EffectStacks* const volume
        = Has("thosk_volume_up"_sym) ? hero->GetUpgradeEffectStacks(volumeUpUpgrade, 1) : nullptr;
    // Takes the stored record and not the present hype.
    if (volume)
        volume->SetStackCount(StatHandler().ThoskAllTimeMaxHypeStacks);
}

// --- For texts

std::int32_t ThoskHypeHandler::Get(Hero* of, Part part)
{
    const auto* const handler = GetHandler<ThoskHypeHandler>(of);
    return handler ? handler->parts[part] : 0;
}

std::int32_t ThoskHypeHandler::GetBackupSingerStacks(Hero* of)
{
    return Get(of, BackupSinger);
}

std::int32_t ThoskHypeHandler::GetCreamOfTheCropStacks(Hero* of)
{
    return Get(of, CreamOfTheCrop);
}

std::int32_t ThoskHypeHandler::GetCriticalMomentNumMonstersOnScreen(Hero* of)
{
    const auto* const handler = GetHandler<ThoskHypeHandler>(of);
    // The live count from the area, which does not depend on the ability as the stacks do.
    return handler ? handler->controller->GetArea().NumMonstersOnScreen() : 0;
}

std::int32_t ThoskHypeHandler::GetCriticalMomentStacks(Hero* of)
{
    return Get(of, CriticalMoment);
}

std::int32_t ThoskHypeHandler::GetInspiredBardStacks(Hero* of)
{
    return Get(of, InspiredBard);
}

std::int32_t ThoskHypeHandler::GetRallyChordSecondsSinceLastKill(Hero* of)
{
    const auto* const handler = GetHandler<ThoskHypeHandler>(of);
    // Cuts off the fraction, so 9.9 reads as 9. Without a handler the largest number stands for a
    // kill that never was.
    return handler ? static_cast<std::int32_t>(handler->secondsSinceKill) : std::numeric_limits<std::int32_t>::max();
}

std::int32_t ThoskHypeHandler::GetRallyChordStacks(Hero* of)
{
    return Get(of, RallyingChord);
}

}
