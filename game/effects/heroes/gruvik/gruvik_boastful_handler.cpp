/*
 * After each wave outside boss areas, draws a number from weighted chances and spawns that many
 * additional favored foes of the hero. Each one is picked at random from the ids listed for the
 * foe, created for the current area level and passed to Mark through a callback, which may begin
 * an effect on it.
 */
#include "game/effects/heroes/gruvik/gruvik_boastful_handler.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/heroes/favored_foes_handler.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"

namespace game
{

void GruvikBoastfulHandler::AddEffect()
{
    listen(campaignEvents->WaveSpawned, Bind<&GruvikBoastfulHandler::WaveSpawned>(this));
}

void GruvikBoastfulHandler::WaveSpawned(ActiveCampaignData&, bool isBossArea)
{
    if (!hero || !hero->Slot() || isBossArea)
        return;
    for (std::int32_t left = DrawCount(); left > 0; --left)
        SpawnFavoredFoe();
}

std::int32_t GruvikBoastfulHandler::DrawCount() const
{
    std::vector<std::pair<std::int32_t, float>> chances; // by the number of monsters
    float none = 1;
    // The position in the list is the number of monsters: entries of 20 and 10 give a weight of
    // 0.2 to one monster, 0.1 to two and the remaining 0.7 to none.
    for (const float percent : SafeRead::ListFloat(Data(), "chances"_sym)) {
        chances.emplace_back(static_cast<std::int32_t>(chances.size()) + 1, percent / 100);
        none -= percent / 100;
    }
    // Chances that add up to more than 100 leave no entry for zero monsters.
    if (none > 0)
        chances.emplace_back(0, none);
    return engine::Utils::WeightedRandomSelector(chances, 0);
}

void GruvikBoastfulHandler::SpawnFavoredFoe()
{
    const Symbol foe = FavoredFoesHandler::FindFavoredFoe(*hero);
    Area& area = controller->GetArea();
    if (foe.IsEmpty() || !area.GetAreaLevel())
        return;
    const auto id = engine::Utils::GetRandom(SafeRead::IntSet(Data()["favored_monsters"_sym], foe));
    // Without an id or a definition this one monster is left out, and the loop in WaveSpawned goes
    // on with the next.
    MonsterDef* const def = id ? OstvarsGameDataSet::Instance().GetMonsterDefByID(*id) : nullptr;
    if (!def)
        return;
    area.SpawnMonster(area.GetAreaLevel()->CreateMonsterDef(*def), Bind<&GruvikBoastfulHandler::Mark>(this));
    campaignEvents->FireAdditionalMonsterSpawned(EffectSource());
}

void GruvikBoastfulHandler::Mark(Monster& monster)
{
    const Symbol mark = "overlay_effect_id"_sym;
    // The effect is optional: without an id in the data the monster is spawned all the same.
    if (Data().Has(mark))
        Begin(OstvarsGameDataSet::Instance().GetEffectDefByID(SafeRead::Int(Data(), mark)), monster, {.Owner = hero});
}

}
