/*
 * Turns an achievement's record into a statistic, a comparison and a required value, and writes
 * the texts shown for it. Reading keeps the effect as a string; AllDataLoaded later resolves it to
 * an EffectDef, and until then the achievement describes itself as having no effect. Progress
 * isn't stored here: Value and IsComplete ask the user's achievement handler by ID. The
 * description keeps its placeholder, which is filled with the goal at each request.
 */
#include "game/defs/progress/achievement_def.h"

#include "base/text.h"
#include "engine/display/graphic_factory.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/utils_number.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/field_reader.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/game_text.h"
#include "game/user/account/user_achievement_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

namespace
{

// Consoles have achievements of their own.
std::string CallMilestone(std::string_view text)
{
    // Case matters, so two passes are needed; "Achievements" becomes "Milestones", while a word in
    // capitals stays.
    return base::Replace(base::Replace(text, "achievement", "milestone"), "Achievement", "Milestone");
}

bool IsWordCharacter(char c)
{
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_';
}

}

void AchievementDef::ReadData(const Json& record)
{
    const FieldReader read(record);
    read("id"_sym, ID);
    read("name"_sym, Name);
    read("description"_sym, description);
    read("graphic_id"_sym, Graphic);
    read("effect"_sym, BaseEffectString);
    if (record.Has("requirements"_sym))
        ReadRequirement(SafeRead::GetString(record, "requirements"_sym));
    // Has to follow the reads of both texts. Doing it here means that the methods below need no
    // console case.
    if (engine::IsConsole()) {
        Name = CallMilestone(Name);
        description = CallMilestone(description);
    }
    if (record.Has("properties"_sym)) {
        read("properties"_sym, Properties);
        // A record that has properties but names no category is filed under "Other".
        Category = SafeRead::GetString(Properties, "category"_sym, "Other");
    }
}

// "MonsterKills>=1,000"
void AchievementDef::ReadRequirement(std::string_view text)
{
    // In the example the operator is found at 12 and is 2 long, which leaves "MonsterKills" before
    // it and "1,000" after it.
    const std::size_t operation = text.find_first_of("=<>");
    if (operation == std::string_view::npos)
        return;
    const std::size_t length
        = text.substr(operation).starts_with(">=") || text.substr(operation).starts_with("<=") ? 2 : 1;
    // Walks back over one word, so a bracket or space ahead of the name is left out. With a space
    // right before the operator there is no name, and the method returns before it has set a
    // field.
    std::size_t begin = operation;
    while (begin > 0 && IsWordCharacter(text[begin - 1]))
        --begin;
    if (begin == operation)
        return;
    AchievementStatName = UserStatHandler::TranslateStatNameForBetterAccess(text.substr(begin, operation - begin));
    Comparison
        = engine::Utils::GetComparisonOp(text.substr(operation, length)).value_or(engine::Utils::ComparisonOp::GTE);
    // A value that can't be parsed becomes 0.
    RequiredAchievementValue
        = engine::Utils::ParseBigNumberString(base::Trim(text.substr(operation + length))).value_or(0);
}

void AchievementDef::AllDataLoaded()
{
    effect = EffectDef::GetEffectDefFromString(BaseEffectString);
}

std::optional<std::int32_t> AchievementDef::GetEventID() const
{
    // An empty result means no event, which keeps it apart from an event with id 0.
    return Properties.Has("for_event"_sym) ? std::optional(SafeRead::Int(Properties, "for_event"_sym)) : std::nullopt;
}

Ref<AchievementDef> AchievementDef::Copy() const
{
    // The copy shares the resolved EffectDef, so it still has its effect after the string is
    // cleared.
    const auto copy = New<AchievementDef>(*this);
    copy->Category.clear();
    copy->BaseEffectString.clear();
    return copy;
}

// --- Texts

std::string AchievementDef::FormattedGoal() const
{
    return engine::Utils::FormatBigNumber(RequiredAchievementValue, false, 4, 4, 3);
}

std::string AchievementDef::Description() const
{
    const std::string goal = FormattedGoal();
    return base::Replace(base::Replace(description, "$(amount)", goal), "$amount", goal);
}

bool AchievementDef::IsSimpleGlobalDPS() const
{
    // The null test must come first, as the other two look into the effect.
    return effect && effect->KeyParams().size() == 1
        && effect->BaseEffectKeyParams->OriginalEffectKey == "global_dps_multiplier_mult"_sym;
}

std::string AchievementDef::GetEffectDescription(OstvarsGameController* controller, bool showSpecialShortForms) const
{
    // The effect's methods take a non-const source, while this method is const for its callers.
    auto* const source = const_cast<AchievementDef*>(this);
    if (showSpecialShortForms && IsSimpleGlobalDPS()) {
        // $amount is added after the change to capitals, which would have turned it into $AMOUNT.
        // It stays in the text for the effect to fill.
        const std::string damage = base::ToUpper(Text("valdrun_dmg_buffs_title"_sym, "Valdrun Damage")) + " $amount%";
        return effect->GetCustomEffectDescription(controller, Json(damage), effect->DescriptionData, source);
    }
    if (!effect || effect->BaseEffectKeyParams->OriginalEffectString.empty())
        return Text("achievement_no_effect"_sym, "NO EFFECT");
    return effect->GetEffectDescription(controller, source);
}

// --- In the quest log

std::string AchievementDef::Key() const
{
    // The prefix keeps achievement 12 apart from a challenge with the same number.
    return base::Concat("AchievementDef_", ID);
}

Quad AchievementDef::Value() const
{
    return UserData::Instance().AchievementHandler().GetUserAchievementValue(ID);
}

Quad AchievementDef::Goal() const
{
    return RequiredAchievementValue;
}

bool AchievementDef::IsComplete() const
{
    return UserData::Instance().AchievementHandler().IsAchievementUnlocked(ID);
}

engine::GraphicDef* AchievementDef::GetQuestLogGraphic() const
{
    // One icon serves all achievements here; their own Graphic isn't used.
    return engine::GraphicFactory::Instance().GetGraphicDefByName("Icon_Achieve");
}

std::string AchievementDef::GetQuestLogDescription(bool boldGoalAmount) const
{
    // With one spelling left, a single search finds the place. The bold tags must go in before the
    // number does, since afterwards the place can't be found; the first place alone gets them.
    std::string text = base::Replace(description, "$(amount)", "$amount");
    const std::size_t place = text.find("$amount");
    if (place != std::string::npos && boldGoalAmount)
        text.replace(place, std::string_view("$amount").size(), "<b>$amount</b>");
    return base::Replace(text, "$amount", FormattedGoal());
}

std::string AchievementDef::QuestLogTrackText() const
{
    return Text("track_this_achievement"_sym, "Track this achievement");
}

std::string AchievementDef::QuestLogUntrackText() const
{
    return Text("untrack_this_achievement"_sym, "Untrack this achievement");
}

}
