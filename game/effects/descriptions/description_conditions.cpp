/*
 * Answers the conditions that description templates ask, such as whether a hero is owned or how a
 * value compares with a number. CheckCondition looks at the flags of the description first, then
 * finds the name in a fixed table and calls the function behind it with the description and the
 * parameters. Those functions reach the account, the running instance or the described hero
 * through the description. A name that is neither a flag nor in the table gives false, not an
 * error.
 */
#include "engine/core/util/utils_comparison.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/descriptions/description_keywords.h"
#include "game/effects/generic/jewel_thief_handler.h"
#include "game/effects/heroes/oshvel/oshvel_fa1_handler.h"
#include "game/effects/heroes/quivan/quivan_in_the_grip_of_morvek_rex_handler.h"
#include "game/effects/heroes/rexa/rexa_im_to_old_for_this_handler.h"
#include "game/effects/heroes/tovra/tovra_way_of_the_brush_handler.h"
#include "game/effects/heroes/varrathon/varrathon_perfect_imitation_handler.h"
#include "game/effects/heroes/zhelvanna/zhelvanna_find_a_feast_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_feat_handler.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_buff_handler.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

namespace
{

using Text = const EffectDescription&;
using Words = EffectDescription::Words;
using DescriptionKeywords::SourceHero;

constexpr std::int32_t jewelThiefUpgrade = 2110;
constexpr std::int32_t wizzik = 43;
constexpr std::int32_t wizzikRebalanced = 132;

// Empty both when there is no parameter and when the first one can't be read as a 32-bit whole
// number. Callers that use value_or(0) send such a case through their normal lookup with id 0 and
// rely on its null check.
std::optional<std::int32_t> Id(Words parameters)
{
    return parameters.empty() ? std::nullopt : Json(parameters[0]).As<std::int32_t>();
}

Hero* HeroOfAccount(Text text, std::int32_t id)
{
    return text.Controller()->GetUserData().HeroHandler().GetHeroByID(id);
}

bool HeroHas(Text text, std::int32_t id, Symbol key)
{
    const Hero* const hero = HeroOfAccount(text, id);
    return hero && hero->CheckHasEffect(key, true);
}

// Takes exactly three words: a data key, an operator and a number. The left side comes from
// GetValue, so it includes the bonus: an "amount" of 10 with a bonus of 2, and no other factor, is
// compared as 20. If the value is a text it has no Number, and the answer is false whatever the
// operator.
bool Compare(Text text, Words parameters)
{
    if (parameters.size() != 3)
        return false;
    const auto value = text.GetValue(parameters[0]).Number;
    const auto other = Quad::Parse(parameters[2]);
    return value && other && engine::Utils::MakeComparison(*value, parameters[1], *other);
}

// The hero comes from the upgrade's definition and not from the source of the description, so a
// text can ask about the upgrade of another hero. The upgrade is checked before its HeroID is
// read.
bool IsUpgradePurchased(Text text, Words parameters)
{
    const UpgradeDef* const upgrade = OstvarsGameDataSet::Instance().GetUpgradeDefByID(Id(parameters).value_or(0));
    const Hero* const hero = upgrade ? HeroOfAccount(text, upgrade->HeroID) : nullptr;
    return hero && hero->IsUpgradePurchased(upgrade->ID);
}

bool IsFeatAssigned(Text text, Words parameters)
{
    const HeroFeatDef* const feat = OstvarsGameDataSet::Instance().GetHeroFeatDefByID(Id(parameters).value_or(0));
    return feat && text.Controller()->GetUserData().FeatHandler().IsFeatAssigned(*feat);
}

bool IsJewelThiefUpgradeUnlocked(Text text, Words parameters)
{
    // The handler is looked up by the upgrade it belongs to and is null when the instance has
    // none. The parameter names the permanent upgrade to ask it about, not this one.
    const auto* const handler
        = text.Controller()->GameInstance().HeroHandler().GetUpgradeHandler<JewelThiefHandler>(jewelThiefUpgrade);
    return handler && Id(parameters) && handler->PermaUpgradeUnlocked(*Id(parameters));
}

bool IsOshvelsCard(Text text, Words parameters)
{
    // A static description has no current card to go by, so each card's text counts as current
    // there. OfHero does the opposite and answers false.
    if (text.StaticDescription())
        return true;
    Hero* const hero = SourceHero(text);
    // Underscores in the parameter stand for the spaces of the card's name, since a space would
    // separate two parameters: "a_b" is compared as "a b".
    return hero && !parameters.empty()
        && OshvelFA1Handler::GetActiveCardOnHero(hero) == base::Replace(parameters[0], "_", " ");
}

// Turns the number of enemies into the yes or no that OfHero expects; zero or less means there is
// no next layer.
bool HasNextPaintLayer(Hero* hero)
{
    return TovraWayOfTheBrushHandler::GetEnemiesForNextPaintLayer(hero) > 0;
}

// A handler's answer about the described hero; false in a static description.
template <auto Question>
bool OfHero(Text text, Words)
{
    // The source need not be a hero, so the null check has to come before Question, which gets the
    // pointer as it is.
    Hero* const hero = SourceHero(text);
    return hero && !text.StaticDescription() && Question(hero);
}

}

// Without a party only the caller's flags hold.
bool EffectDescription::CheckCondition(Symbol name, Words parameters) const
{
    using Condition = bool (*)(Text, Words);
    // Built once, at the first call, and shared by all descriptions. The lambdas must stay without
    // captures, because only then do they convert to the plain function pointer Condition.
    static const Dictionary<Symbol, Condition> conditions{
        {"has"_sym,
            [](Text text, Words parameters) {
                // Asks only whether the key is present, so a value of 0 still counts.
                return !parameters.empty() && text.Data().AsDictionary()->Find(parameters[0]);
            }},
        {"has_bonus"_sym, [](Text text, Words) { return text.GetBonus() != 1; }},
        {"compare"_sym, Compare},
        {"upgrade_purchased"_sym, IsUpgradePurchased},
        {"hero_owned"_sym,
            [](Text text, Words parameters) {
                const Hero* const hero = HeroOfAccount(text, Id(parameters).value_or(0));
                return hero && hero->Owned;
            }},
        {"feat_assigned"_sym, IsFeatAssigned},
        {"active_buff"_sym,
            [](Text text, Words) {
                // Gives null when the source isn't a buff, and the condition is then false.
                const BuffDef* const buff = OstvarsObjects::GetThisAs<BuffDef>(text.Source());
                return buff && text.Controller()->GameInstance().BuffHandler().IsActiveBuff(*buff);
            }},
        {"jewel_thief_upgrade_unlocked"_sym, IsJewelThiefUpgradeUnlocked},
        {"oshvel_current_card"_sym, IsOshvelsCard},
        {"oshvel_current_card_has_objective"_sym, OfHero<&OshvelFA1Handler::GetActiveCardHasObjectiveOnHero>},
        {"wizzik_is_spirit"_sym, [](Text text, Words) { return HeroHas(text, wizzik, "wizzik_spirit"_sym); }},
        {"wizzik_is_spirit_v2"_sym,
            [](Text text, Words) {
                // The second hero is asked only with the ADMIN setting on; otherwise the first one
                // alone decides.
                return HeroHas(text, wizzik, "wizzik_spirit_v2"_sym)
                    || (GameSettings::Instance().ADMIN() && HeroHas(text, wizzikRebalanced, "wizzik_spirit_v2"_sym));
            }},
        {"varrathon_perfect_imitation_active"_sym, OfHero<&VarrathonPerfectImitationHandler::IsPerfectImitationActive>},
        {"quivan_morvek_rex_active"_sym, OfHero<&QuivanInTheGripOfMorvekRexHandler::IsActive>},
        {"rexa_spawn_delay_reduction_active"_sym, OfHero<&RexaImToOldForThisHandler::HasSpawnDelayReduction>},
        {"tovra_has_next_paint_layer"_sym, OfHero<&HasNextPaintLayer>},
        {"zhelvanna_find_a_feast_active"_sym, OfHero<&ZhelvannaFindAFeastHandler::IsActive>},
    };
    // Flags are asked only for a name without parameters. They come before the table, so a flag
    // wins over a condition of the same name.
    if (parameters.empty() && flags.Contains(name))
        return true;
    // The functions of the table use Controller() without checking it, so none may be called
    // without one.
    const Condition condition = controller ? conditions.Get(name) : nullptr;
    return condition && condition(*this, parameters);
}

}
