/*
 * Puts a season reward into words for the player. The reward's type decides where they come from:
 * a game text with names and numbers filled in, or a definition whose id stands in the reward's
 * first effect. Buffs may read all the effects, and season buffs are merely counted. A definition
 * that isn't found gives an empty text or, for a hero's name, a gap in the sentence.
 */
#include "game/dialogs/seasons/season_reward_description.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/features/tikkor_core_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/chest_card_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/click_skin_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/season_reward_def.h"
#include "game/game_text.h"

namespace game
{

namespace
{

const OstvarsGameDataSet& Definitions()
{
    return OstvarsGameDataSet::Instance();
}

// Null without an active instance. The descriptions are asked for all the same, with that null
// passed on.
OstvarsGameController* Controller()
{
    const QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    return party ? party->Controller() : nullptr;
}

std::string NameOfHero(std::int32_t id)
{
    const HeroDef* const hero = Definitions().GetHeroDefByID(id);
    return hero ? hero->Name() : "";
}

// Needs at least one effect, which DescribeSeasonReward has checked before. A single effect gives
// the buff's own description, several give a list in the form "2x A, 1x B".
std::string DescribeBuffs(const SeasonRewardDef& reward)
{
    if (!reward.HasMultipleRewardEffects()) {
        const BuffDef* const buff = Definitions().GetBuffDefByID(SafeRead::Int(reward.Effects.front(), "buff_id"_sym));
        if (!buff)
            return {};
        if (buff->PigmentDef())
            return buff->GetPigmentEffectDesc(Controller(), nullptr);
        const std::string description = buff->GetEffectDescription(Controller());
        // Keeps what stands before the first blank line. Without one, find returns npos and substr
        // gives the whole text.
        return buff->IsTimeScaleBuff() ? description.substr(0, description.find("\n\n")) : description;
    }
    std::vector<std::string> names;
    // Buffs without a definition are left out of the list, and an effect that names no count is
    // written as 1x.
    for (const Json& effect : reward.Effects)
        if (const BuffDef* const buff = Definitions().GetBuffDefByID(SafeRead::Int(effect, "buff_id"_sym)))
            names.push_back(base::Concat(SafeRead::Int(effect, "count"_sym, 1), "x ", buff->Name));
    // The full-width comma brings its own space, so none follows it.
    return base::Join(names, GameSettings::Instance().Language() == GameLanguage::Chinese ? "，" : ", ");
}

// One and two have sentences of their own, which translators can word freely. Other counts, 0
// among them, are written as a number.
std::string DescribeSeasonBuffs(std::size_t count)
{
    if (count == 1)
        return Text("season_buff_reward_desc_1"_sym, "A season long buff");
    if (count == 2)
        return Text("season_buff_reward_desc_2"_sym, "Two season long buffs");
    return Text("season_buff_reward_desc"_sym, "$count season long buffs", {{"$count", count}});
}

}

std::string DescribeSeasonReward(const SeasonRewardDef& reward)
{
    // Has to come first, because number reads front(), which needs an element. It holds for season
    // buffs too, though their text is made from another list.
    if (reward.Effects.empty())
        return {};
    const auto number = [&reward](Symbol key) { return SafeRead::Int(reward.Effects.front(), key); };
    // May be null, so each case that uses it asks first.
    const ChestCardDef* const card = reward.GetChestCardDef();
    switch (reward.Type) {
    case SeasonRewardType::SeasonBuff:
        return DescribeSeasonBuffs(reward.UnlockSeasonBuffIDs.size());
    case SeasonRewardType::Chests: {
        const ChestTypeDef* const chest = Definitions().GetChestTypeDefByID(number("chest_type_id"_sym));
        return chest ? chest->CardDescription : "";
    }
    case SeasonRewardType::Buff:
        return DescribeBuffs(reward);
    case SeasonRewardType::ItemLevels:
        // An amount of 10 begins the sentence with "+10 item levels". If the hero isn't found, the
        // sentence stays and just lacks the name.
        return Text("season_ilvl_reward_desc"_sym, "+$amount item levels for all equipment belonging to $heroName",
            {{"$amount", number("count"_sym)}, {"$heroName", NameOfHero(number("hero_id"_sym))}});
    case SeasonRewardType::ValdrunSkin: {
        const HeroSkinDef* const skin = Definitions().GetHeroSkinDefByID(number("skin_id"_sym));
        // The hero is found through the skin's definition, not through the effect.
        return skin
            ? Text("season_skin_reward_desc"_sym, "A skin for $heroName", {{"$heroName", NameOfHero(skin->HeroID)}})
            : "";
    }
    case SeasonRewardType::Feat: {
        const HeroFeatDef* const feat = Definitions().GetHeroFeatDefByID(number("feat_id"_sym));
        return feat ? feat->GetEffectDescription(Controller()) : "";
    }
    case SeasonRewardType::TikkorCore: {
        const TikkorCoreDef* const core = Definitions().GetTikkorCoreDefByID(number("tikkor_core_id"_sym));
        return core ? core->Description : "";
    }
    case SeasonRewardType::Familiar:
        return Text("familiar_item_description"_sym);
    case SeasonRewardType::Loot:
        return card ? card->GetEffectText(Controller(), card->CardShininess, 0) : "";
    case SeasonRewardType::Gems:
        return card ? card->CardName : "";
    case SeasonRewardType::ClickSkin: {
        const ClickSkinDef* const skin = Definitions().GetClickSkinDefByID(number("click_skin_id"_sym));
        return skin ? skin->Description : "";
    }
    default: // currencies: their cards tell what they are for
        return card ? card->CardDescription : "";
    }
}

}
