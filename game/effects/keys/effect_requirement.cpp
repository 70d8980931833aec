/*
 * Decides whether one requirement, described by JSON data, holds for an effect at this moment.
 * IsRequirementMet goes by the requirement's name: the season quest has a method of its own, the
 * names in TestOf's table lead to small functions that receive a Question, and the remaining names
 * go to the formation. Names that the formation lists as its own skip the table altogether.
 * Besides the answer, a call can leave a time in checkAgainSeconds, after which the answer has to
 * be asked for anew.
 */
#include "game/effects/keys/effect_requirement.h"

#include "base/text.h"
#include "engine/core/util/tag_parser.h"
#include "engine/foundation/mini_eval.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/battle/background_def.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/quomp/quomp_wagon_handler.h"
#include "game/effects/heroes/skelv/skelv_one_gold_piece_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_seasons_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/visuals/background/paralax_background.h"

namespace game
{

namespace
{

struct Question {
    OstvarsGameController& controller;
    Effect* effect; // or none
    const Json& data;

    IEffectSource* Source() const { return effect ? effect->Source() : nullptr; }
    Hero* SourceHero() const { return OstvarsObjects::GetThisAs<Hero>(Source()); }
};

// For a hero or a monster the tag is an expression, while for an area it is looked up as one plain
// tag of the background. Other objects, and an area without a background definition, give false.
bool HasTag(const Question& ask, IOstvarsObject* object)
{
    const std::string tag = SafeRead::GetString(ask.data, "tag"_sym);
    if (const Hero* const hero = OstvarsObjects::GetThisAs<Hero>(object))
        return hero->ParseTagExpression(tag);
    if (Monster* const monster = OstvarsObjects::GetThisAs<Monster>(object))
        return monster->Def().ParseTagExpression(tag);
    if (Area* const area = OstvarsObjects::GetThisAs<Area>(object)) {
        const BackgroundDef* const background = area->GetParalaxBackground().GetBackgroundDef();
        return background && background->HasTag(Symbol(tag));
    }
    return false;
}

bool IsAnyHeroUnavailable(const Question& ask)
{
    // One unavailable hero is enough, and an empty list gives false.
    return std::ranges::any_of(SafeRead::ListInt(ask.data, "hero_ids"_sym),
        [&](std::int32_t id) { return ask.controller.GameInstance().WasHeroInitiallyUnavailable(id); });
}

bool IsWeather(const Question& ask)
{
    // The expression works on numbers: current_weather and the names in the weather table are each
    // written as the value of their WeatherType, so that they can be compared. A result that can't
    // be turned into a bool counts as false.
    const auto number = [](WeatherType weather) { return engine::MiniValue(static_cast<double>(weather)); };
    return engine::MiniEval::Eval(SafeRead::GetString(ask.data, "weather_expr"_sym),
        [&](engine::MiniContext& context, Symbol name) {
            if (name == "current_weather"_sym)
                context.Write(name, number(ask.controller.GetWeatherType()));
            else if (const WeatherType* const weather = AreaDef::WeatherTable().Find(name))
                context.Write(name, number(*weather));
        })
        .ConvertToBool()
        .value_or(false);
}

bool AreaHasTag(const Question& ask)
{
    // This asks the tags of the area's definition, whereas HasTag asks those of an area's
    // background.
    const AreaLevel* const level = ask.controller.ActiveCampaign().CurrentArea();
    return level && TagParser::Parse(SafeRead::GetString(ask.data, "tag"_sym), level->GetAreaDef().Tags(), false);
}

bool HasUpgrade(const Question& ask)
{
    // A missing hero counts as one without the upgrade. With is_locked set, the requirement is
    // therefore met when there is no hero or no purchase; without it, only when the hero has
    // bought the upgrade.
    const Hero* const hero = ask.SourceHero();
    const bool has = hero && hero->IsUpgradePurchased(SafeRead::Int(ask.data, "upgrade_id"_sym));
    return has != SafeRead::Bool(ask.data, "is_locked"_sym);
}

bool IsQuompActive(const Question& ask)
{
    const auto type = QuompWagonHandler::TypeFromName(SafeRead::GetString(ask.data, "quomp_type"_sym, "None"));
    const auto* const wagon = ActiveEffectKeyHandler::GetHandler<QuompWagonHandler>(ask.SourceHero());
    if (!type || !wagon)
        return false;
    return SafeRead::Bool(ask.data, "is_primary"_sym) ? wagon->IsQuompTypePrimary(*type)
                                                      : wagon->IsQuompTypeActive(*type);
}

bool IsGoldPieceAsAsked(const Question& ask)
{
    Hero* const hero = OstvarsObjects::GetThisAs<Hero>(ask.effect ? ask.effect->DefaultTarget() : nullptr);
    const auto* const ability = SkelvOneGoldPieceHandler::Of(hero);
    // Without the ability the answer is false even when the data asks for no gold piece, unlike in
    // HasUpgrade, where a missing hero can meet the requirement.
    return ability && ability->HasShinyGoldPiece() == SafeRead::Bool(ask.data, "if_has_gold_piece"_sym);
}

using Test = bool (*)(const Question&);

// Requirements that don't concern the formation
Test TestOf(Symbol name)
{
    // Built on the first call and kept. The lambdas must not capture anything, or they wouldn't
    // convert to the plain function pointers of Test. Note that hero_alive and hero_killed aren't
    // opposites: both are false when the source isn't a hero.
    static const Dictionary<Symbol, Test> tests{
        {"default_target_has_tag"_sym,
            [](const Question& ask) { return HasTag(ask, ask.effect ? ask.effect->DefaultTarget() : nullptr); }},
        {"source_has_tag"_sym, [](const Question& ask) { return HasTag(ask, ask.Source()); }},
        {"has_attacked"_sym,
            [](const Question& ask) {
                const Monster* const monster = OstvarsObjects::GetThisAs<Monster>(ask.Source());
                return monster && monster->HasAttacked();
            }},
        {"hero_alive"_sym, [](const Question& ask) { return ask.SourceHero() && ask.SourceHero()->Alive(); }},
        {"hero_killed"_sym, [](const Question& ask) { return ask.SourceHero() && !ask.SourceHero()->Alive(); }},
        {"velthorna_is_duplicity_target"_sym,
            [](const Question& ask) {
                const Hero* const owner = ask.effect ? ask.effect->Owner() : nullptr;
                return owner && owner->CheckHasEffect("velthorna_invoke_duplicity"_sym, true);
            }},
        {"if_any_heroes_unavailable"_sym, IsAnyHeroUnavailable},
        {"current_weather"_sym, IsWeather},
        {"area_has_tag"_sym, AreaHasTag},
        {"is_trials"_sym,
            [](const Question& ask) {
                const AdventureDef* const adventure = ask.controller.ActiveCampaign().GetAdventureDef();
                return adventure && adventure->IsTrials();
            }},
        {"has_upgrade"_sym, HasUpgrade},
        {"quomp_active"_sym, IsQuompActive},
        {"skelv_gold_piece_changed"_sym, IsGoldPieceAsAsked},
        {"has_ds1_hero_id"_sym,
            [](const Question& ask) { return ask.controller.GameInstance().StatHandler().DSpec1HeroId > 0; }},
    };
    return tests.Get(name);
}

}

// Only "or", in upper or lower case, gives Or. Any other op_type gives And.
EffectRequirement::EffectRequirement(const Json& data)
    : data(data),
      name(SafeRead::GetSymbol(data, "requirement"_sym)),
      op(base::EqualsIgnoringCase(SafeRead::GetString(data, "op_type"_sym), "or") ? RequirementOp::Or
                                                                                  : RequirementOp::And)
{
}

bool EffectRequirement::IsFormationRequirement() const
{
    // This set decides the route in IsRequirementMet: a name that is added to it no longer reaches
    // TestOf.
    return Formation::FormationRequirementStrings().Contains(name);
}

bool EffectRequirement::IsRequirementMet(
    OstvarsGameController* controller, Effect* effect, bool isCallFromValidSpecCheck) const
{
    // Cleared first so that a time left by an earlier call isn't taken for this one's.
    checkAgainSeconds = {};
    const bool asksFormation = IsFormationRequirement();
    // This comes before the controller is checked, so outside a spec check such a requirement
    // counts as met even without a controller. Formation requirements ignore the switch.
    if (!asksFormation && !isCallFromValidSpecCheck
        && SafeRead::Bool(data, "use_requirement_only_for_valid_spec_check"_sym))
        return true;
    if (!controller)
        return false;
    // Kept out of the table because it has to write checkAgainSeconds, which a test can't reach
    // through its Question.
    if (!asksFormation && name == "last_season_quest_completed"_sym)
        return SeasonQuestCompletedLately(*controller);
    if (const Test test = asksFormation ? nullptr : TestOf(name))
        return test({*controller, effect, data});
    // For sleeping the slot is passed along when there is one, and the formation is asked even
    // without it. A formation requirement without a slot isn't met, and the formation isn't asked.
    const bool asksSlot = asksFormation || name == "sleeping"_sym;
    FormationSlot* const base = asksSlot && effect ? effect->GetOwnerFormationSlot() : nullptr;
    return (base || !asksFormation)
        && controller->GetFormation().CheckFormationRequirement(effect, const_cast<EffectRequirement&>(*this), base);
}

bool EffectRequirement::SeasonQuestCompletedLately(OstvarsGameController& controller) const
{
    const UserSeasonsHandler& seasons = controller.GetUserData().SeasonsHandler();
    if (seasons.ActiveSeasonID <= 0)
        return false;
    // With seconds_ago at 60 and a quest completed 45 seconds ago, 15 are left: the requirement is
    // met and will stay so for 15 seconds. At 75 seconds the result is -15 and the requirement
    // isn't met. checkAgainSeconds is set in both cases, so after a false answer it can be zero or
    // negative.
    const double left = SafeRead::Int(data, "seconds_ago"_sym) - seasons.GetSecondsSinceChallengeCompleted();
    checkAgainSeconds = static_cast<std::int32_t>(Quad(left));
    return *checkAgainSeconds > 0;
}

}
