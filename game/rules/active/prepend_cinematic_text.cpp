/*
 * Writes randomly chosen words in front of the texts in the adventure's cinematics, and takes them
 * out again when the rule ends. The texts are changed in place in the cinematic definitions, so
 * each change is recorded in added, which also shows whether the rule is in force.
 */
#include "game/rules/active/prepend_cinematic_text.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area_level.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/cinematic_def.h"

namespace game
{

PrependCinematicText::PrependCinematicText(const Json& details)
    : options(SafeRead::ListString(details, "text_options"_sym))
{
}

void PrependCinematicText::ApplyEffects(OstvarsGameController& controller)
{
    ActiveCampaignData& campaign = controller.ActiveCampaign();
    const AdventureDef* const adventure = campaign.GetAdventureDef();
    // A second call while the words are in place would put more in front, hence the check of
    // added. GetRandom needs at least one option.
    if (options.empty() || !added.empty() || !adventure)
        return;
    Set<CinematicDef*> cinematics; // several areas may share one
    for (std::int32_t level = 1; level <= adventure->BaseNumAreas(); ++level)
        if (const Ref<AreaLevel> area = adventure->GetAreaByLevel(campaign, level))
            if (CinematicDef* const cinematic = area->GetAreaDef().GetCinematicDef())
                cinematics.Add(cinematic);
    for (CinematicDef* cinematic : cinematics)
        for (const Ref<CinematicSequence>& sequence : cinematic->Sequences)
            for (const Ref<CinematicSequenceItem>& item : sequence->SequenceItems) {
                // Drawn anew for each item and kept as a copy, because RemoveEffects must look for
                // exactly these words.
                const std::string words = *engine::Utils::GetRandom(options);
                added.emplace_back(item, words);
                item->Text = words + item->Text;
            }
}

void PrependCinematicText::RemoveEffects()
{
    // Empties the record, so that ApplyEffects can work again. Only the first occurrence is
    // erased: with "Arr, " recorded, "Oh, Arr, Hello" becomes "Oh, Hello". If the words aren't
    // found, the text stays as it is.
    for (const auto& [item, words] : std::exchange(added, {}))
        if (const std::size_t at = item->Text.find(words); at != std::string::npos)
            item->Text.erase(at, words.size()); // other rules and parties may have put theirs before it since
}

}
