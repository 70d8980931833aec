/*
 * Turns monster kills into two counts kept in the party's stats, hearts and brains. A live kill
 * drops a goober that adds its part through a callback, while CatchUp settles areas passed offline
 * in one go. Brains are tied to the highest level recorded, which caps them at one for five
 * levels, so the level has to be raised before they are added. An adventure reset clears both
 * counts and that level. While active, the handler also extends the text of the hero's base
 * attack.
 */
#include "game/effects/heroes/zelka/zelka_curiosity_handler.h"

#include "base/text.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/keys/effect_key.h"
#include "game/game_text.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/visuals/drops/goober_manager.h"

namespace game
{

namespace
{

constexpr std::int32_t areasForBrain = 5;

}

void ZelkaCuriosityHandler::AddEffect()
{
    using H = ZelkaCuriosityHandler;
    if (!hero)
        return;
    listen(campaignEvents->MonsterKilledPreDeactivate, Bind<&H::MonsterKilled>(this));
    listen(campaignEvents->AdventureReset, Bind<&H::AdventureReset>(this));
    listen(campaignEvents->BonusHighestAreaLevels, Bind<&H::AreasSkipped>(this));
    // Built from the base description each time, so applying the effect again doesn't append the
    // text twice. The change sits on the attack definition until RemoveEffect clears it.
    if (AttackDef* const attack = hero->BaseAttack())
        attack->OverrideDescription
            = base::Concat(attack->BaseDescription, " ", SafeRead::GetString(Data(), "attack_description_amend"_sym));
}

void ZelkaCuriosityHandler::RemoveEffect()
{
    if (AttackDef* const attack = hero ? hero->BaseAttack() : nullptr)
        attack->OverrideDescription.clear();
}

// --- Drops

double ZelkaCuriosityHandler::HeartChance() const
{
    return static_cast<double>(effectKey->GetDefaultComputedAmount()) / 100;
}

void ZelkaCuriosityHandler::MonsterKilled(ActiveCampaignData&, Monster& monster, const LastHitInfo& last)
{
    if (gameInstance->InOfflineMode() || !hero->Slot()) // CatchUp counts those
        return;
    const MonsterDef& def = monster.Def();
    // Compares IDs of hero and attack, and each pointer is checked first because a kill may come
    // without them.
    const bool byHerAttack = last.Hero && last.Hero->Def().ID == hero->Def().ID && last.AttackDef && hero->BaseAttack()
        && last.AttackDef->ID == hero->BaseAttack()->ID;
    // Her base attack makes the heart certain; other kills must win the roll. An amount of 25
    // means a chance of 0.25.
    if (!def.Boss && !def.StaticMonster && (byHerAttack || engine::Utils::RandomDouble() < HeartChance()))
        Drop(monster, "monster_heart_graphic_id"_sym, &AddHearts);

    // A boss gives a brain only in an unfinished area above the highest level so far, so repeating
    // an area yields no more.
    const AreaLevel* const area = activeCampaign->CurrentArea();
    if (!def.Boss || !area || area->IsComplete()
        || StatHandlerInstanced().ZelkaMonsterBrainsHighestLevel >= area->Level())
        return;
    // Raised at the kill and not when the goober arrives, so a second boss of this level can't
    // drop another brain, and AddBrains already finds the higher cap.
    SetHighestLevel(area->Level());
    Drop(monster, "monster_brain_graphic_id"_sym, &AddBrains);
}

void ZelkaCuriosityHandler::Drop(
    const Monster& monster, Symbol graphic, void (*add)(QuellaneGameInstance&, std::int32_t count))
{
    const std::int32_t id = SafeRead::Int(Data(), graphic, 1);
    // Looks the slot up when called, since she may have left the formation after the kill.
    const auto flyTo
        = [this] { return hero->Slot() ? hero->Slot()->GetTargetLocationGlobal() - Vector2{0, 60} : Vector2(); };
    // The second callback uses only the party and the add function, nothing of this handler, so
    // the part can still be counted if the ability has ended meanwhile.
    controller->GetGooberManager().AddGenericGoober(id, id, {std::trunc(monster.X()), std::trunc(monster.Y())},
        Bind(this, flyTo), Bind(gameInstance, [party = gameInstance, add] { add(*party, 1); }));
}

// --- Counts

void ZelkaCuriosityHandler::AddHearts(QuellaneGameInstance& party, std::int32_t count)
{
    UserInstanceStatHandler& stats = party.StatHandler();
    stats.ZelkaMonsterHearts += count;
    stats.StatChanged("ZelkaMonsterHearts"_sym);
    // Goes to the account's count as well, which AdventureReset leaves alone.
    stats.CountForAccount("ZelkaSamplesCollected"_sym, count);
    party.Events().FireZelkaMonsterPartsChanged();
}

void ZelkaCuriosityHandler::AddBrains(QuellaneGameInstance& party, std::int32_t count)
{
    UserInstanceStatHandler& stats = party.StatHandler();
    // With a highest level of 23 the cap is 23 / 5 = 4, so three brains plus two more become four.
    const std::int32_t allowed = stats.ZelkaMonsterBrainsHighestLevel / areasForBrain;
    const std::int32_t before
        = std::exchange(stats.ZelkaMonsterBrains, std::min(stats.ZelkaMonsterBrains + count, allowed));
    if (before == stats.ZelkaMonsterBrains)
        return;
    stats.StatChanged("ZelkaMonsterBrains"_sym);
    party.Events().FireZelkaMonsterPartsChanged();
}

void ZelkaCuriosityHandler::SetHighestLevel(std::int32_t to)
{
    StatHandlerInstanced().ZelkaMonsterBrainsHighestLevel = to;
    StatHandlerInstanced().StatChanged("ZelkaMonsterBrainsHighestLevel"_sym);
}

void ZelkaCuriosityHandler::AreasSkipped(ActiveCampaignData&, std::int32_t from, std::int32_t to)
{
    // Counts the multiples of five from the first area up to the one before the last, which isn't
    // passed yet. From 48 to 56 that is 55 / 5 - 47 / 5 = 11 - 9 = 2, for areas 50 and 55.
    if (!gameInstance->InOfflineMode() && from < to)
        AddBrains(*gameInstance, (to - 1) / areasForBrain - (from - 1) / areasForBrain);
}

void ZelkaCuriosityHandler::CatchUp(const OfflineSpan& span)
{
    constexpr std::int32_t monstersInArea = 25;
    if (!hero || !hero->Slot() || span.StartArea >= span.EndArea)
        return;
    // Hearts are estimated with 25 monsters an area and cut to whole ones per area: a chance of
    // 0.25 gives 6, so ten areas give 60, and a chance below 0.04 gives none.
    AddHearts(
        *gameInstance, static_cast<std::int32_t>(HeartChance() * monstersInArea) * (span.EndArea - span.StartArea));
    // Starts after whatever has already been paid out. From area 48 to 62 with a highest level of
    // 45, first is 47 and last is 60, which makes 12 - 9 = 3 brains, for areas 50, 55 and 60.
    const std::int32_t first = std::max(span.StartArea - 1, StatHandlerInstanced().ZelkaMonsterBrainsHighestLevel);
    const std::int32_t last = (span.EndArea - 1) / areasForBrain * areasForBrain;
    if (last <= first)
        return;
    // Must precede AddBrains, whose cap would otherwise still follow the old level.
    SetHighestLevel(last);
    AddBrains(*gameInstance, last / areasForBrain - first / areasForBrain);
}

void ZelkaCuriosityHandler::AdventureReset()
{
    UserInstanceStatHandler& stats = StatHandlerInstanced();
    stats.ZelkaMonsterHearts = stats.ZelkaMonsterBrains = 0;
    stats.StatChanged("ZelkaMonsterHearts"_sym);
    stats.StatChanged("ZelkaMonsterBrains"_sym);
    // Without this the bosses of the new run would give no brains until they passed the old
    // highest level.
    SetHighestLevel(0);
    campaignEvents->FireZelkaMonsterPartsChanged();
}

std::string ZelkaCuriosityHandler::GetEffectDescription(bool) const
{
    const PartyStats& stats = gameInstance->StatHandler();
    return base::Concat(Text("monster_hearts"_sym, "Monster Hearts"), ": ",
        engine::Utils::FormatBigNumber(stats.ZelkaMonsterHearts), "\n", Text("monster_brains"_sym, "Monster Brains"),
        ": ", engine::Utils::FormatBigNumber(stats.ZelkaMonsterBrains));
}

}
