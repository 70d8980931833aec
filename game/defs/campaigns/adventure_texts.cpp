/*
 * Builds the names, objective lines, restrictions, requirements and colours that the screens show
 * for an adventure. The conditions write their own lines through GetString, and GetTextColour and
 * IsConditionComplete later find the condition again by comparing that text, so lines must be
 * passed back unchanged and for the same party. Patron texts appear when PatronApplies holds.
 * Requirements come as a dictionary from line to whether it is met, built from the progress of the
 * party's loaded campaigns.
 */
#include "base/text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/battle/objective_condition.h"
#include "game/defs/campaigns/account_requirement_names.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/patron_def.h"
#include "game/game_text.h"
#include "game/rules/byarea/hero_rules.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/special_event_token_info.h"
#include "game/user/features/time_gate_data.h"
#include "game/user/features/user_special_events.h"
#include "game/user/features/user_time_gate_handler.h"
#include "game/user/party/instance_summary.h"
#include "game/user/party/user_instance_data.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_patron_handler.h"

// The texts about an adventure on the screens.
namespace game
{

namespace
{

// Shared by the Fair difficulty and the patron's objective lines, so a change here shows in both.
constexpr Color yellow{1, 0.92156863f, 0.015686275f, 1};

}

// Easy has no case of its own: it and any value outside the three cases come out green.
// DifficultyString treats them the same way, so colour and word agree.
Color AdventureDef::DifficultyColor(AdventureDifficulty difficulty)
{
    switch (difficulty) {
    case AdventureDifficulty::Fair:
        return yellow;
    case AdventureDifficulty::Challenging:
        return {1, 0.46078432f, 0.007843138f, 1};
    case AdventureDifficulty::Deadly:
        return {1, 0, 0, 1};
    default:
        return {0, 1, 0, 1};
    }
}

std::string AdventureDef::DifficultyString(AdventureDifficulty difficulty)
{
    switch (difficulty) {
    case AdventureDifficulty::Fair:
        return Text("fair"_sym, "Fair");
    case AdventureDifficulty::Challenging:
        return Text("challenging"_sym, "Challenging");
    case AdventureDifficulty::Deadly:
        return Text("deadly"_sym, "Deadly");
    default:
        return Text("easy"_sym, "Easy");
    }
}

Color AdventureDef::FreePlayColor()
{
    return {0.34509805f, 0.6901961f, 1, 1};
}

std::string AdventureDef::NoRestrictionsString()
{
    return "No restrictions";
}

AdventureDifficulty AdventureDef::Difficulty(QuellaneGameInstance& party) const
{
    const CampaignDef* const owner = GetCampaignDef();
    // The patron's id is passed without asking PatronApplies; GetAdventureDifficulty falls back to
    // the usual difficulty where the patron has none for this adventure. Without a campaign the
    // answer is Easy.
    return owner ? owner->GetAdventureDifficulty(ID, party.PatronHandler().ActivePatronID())
                 : AdventureDifficulty::Easy;
}

// --- Names

std::string AdventureDef::BaseName() const
{
    // For an adventure that is no variant the lookup is expected to find nothing, and its own name
    // is used.
    const AdventureDef* const base = OstvarsGameDataSet::Instance().GetAdventureDefByID(VariantAdventureID);
    return base ? base->Name : Name;
}

std::string AdventureDef::DisplayName(QuellaneGameInstance& party) const
{
    return DisplayName(party.InstanceUserData());
}

std::string AdventureDef::DisplayName(UserInstanceData* party) const
{
    // A free play adventure shows its base first: a base "Road" and the name "Free Play" give
    // "Road - Free Play".
    if (IsRepeatable()) {
        const AdventureDef* const base = OstvarsGameDataSet::Instance().GetAdventureDefByID(VariantAdventureID);
        return base ? base->Name + " - " + Name : Name;
    }
    // The rest concerns time gates and needs a party, as the variant depends on the objective that
    // this party is on.
    if (!IsTimeGate || !party)
        return Name;
    // The third objective of a gate is a variant that the account names.
    constexpr std::int32_t variantObjective = 3;
    const UserTimeGateHandler& gates = UserData::Instance().TimeGateHandler();
    const TimeGateData* const gate = gates.ActiveTimeGate();
    const std::string* const variant = gates.VariantDetails.Find("name"_sym);
    // The variant's name is shown only if a gate is active, the account names a variant, the party
    // is on this very adventure object and its current objective is the third. The adventures are
    // compared by address, so another copy with the same ID keeps its plain name.
    if (!gate || !variant || party->GetInstanceSummary().Adventure != this
        || gates.GetCurrentObjectiveByInstanceId(party->InstanceId()) != variantObjective)
        return Name;
    return base::Concat(Text("time_gate"_sym, "Time Gate"), " (", gate->ValdrunName(), ") - ", *variant);
}

// --- Objectives

std::string AdventureDef::ObjectivesText(QuellaneGameInstance& party) const
{
    // Without a patron that applies, the text from the data is used as it stands and no condition
    // is asked.
    if (IsRepeatable() || !PatronApplies(party))
        return BaseObjectivesText;
    std::vector<std::string> lines;
    // Holds the patron's conditions alone; GetObjectiveStrings is the one that also lists the
    // adventure's own.
    for (const ObjectiveCondition* condition : PatronObjective(party))
        lines.push_back(condition->GetString(party));
    return base::Join(lines, "\n");
}

std::vector<std::string> AdventureDef::GetObjectiveStrings(QuellaneGameInstance& party) const
{
    std::vector<std::string> lines;
    for (const ObjectiveCondition* condition : ObjectiveConditions(party))
        if (std::string line = condition->GetString(party); !line.empty())
            lines.push_back(std::move(line));
    // Guarantees at least one line, so callers may use the first without a test.
    if (lines.empty())
        lines.push_back(BaseObjectivesText);
    return lines;
}

// The patron's conditions have a colour of their own.
Color AdventureDef::GetTextColour(QuellaneGameInstance& party, std::string_view line) const
{
    // The line is matched by its text, which is built anew for each condition. If a condition's
    // text has changed since the line was made, for example with a counter, it no longer matches
    // and the line turns white.
    const bool ofPatron = !IsRepeatable()
        && std::ranges::any_of(PatronObjective(party),
            [&](const ObjectiveCondition* condition) { return condition->GetString(party) == line; });
    return ofPatron ? yellow : Color::White;
}

bool AdventureDef::IsConditionComplete(QuellaneGameInstance& party, std::string_view line) const
{
    // The patron's conditions are asked first, so if a plain condition has the same text, the
    // patron's one decides.
    if (!IsRepeatable())
        for (const ObjectiveCondition* condition : PatronObjective(party))
            if (condition->GetString(party) == line)
                return condition->ConditionMet(party);
    const auto conditions = ObjectiveConditions(party);
    // The adventure's other conditions are reported only when one of the merged list is of the
    // kind DistractionsClicked. Without it the answer is false even for a line whose condition is
    // met.
    if (std::ranges::find(conditions, ConditionType::DistractionsClicked, &ObjectiveCondition::Condition)
        == conditions.end())
        return false;
    for (const ObjectiveCondition* condition : conditions)
        if (condition->GetString(party) == line)
            return condition->ConditionMet(party);
    // A line that belongs to no condition, such as the fallback text of GetObjectiveStrings, is
    // never complete.
    return false;
}

// --- Restrictions and requirements

std::string AdventureDef::RestrictionsText() const
{
    // The restrictions from the data alone; GetRestrictionsText adds what the party's rules ask
    // for.
    return restrictionsText.empty() ? NoRestrictionsString() : restrictionsText;
}

std::string AdventureDef::GetRestrictionsText(QuellaneGameInstance* party) const
{
    std::string text = restrictionsText;
    // The rules are built for a party, so without one just the text from the data is given.
    if (party)
        if (const Ref<GameRules> rules = GetGameRules(party); rules->KeyValdrun)
            text += "\n" + rules->KeyValdrun->GetRestrictionText(*rules, *party);
    return text.empty() ? NoRestrictionsString() : text;
}

std::string AdventureDef::PatronRestrictionsText(QuellaneGameInstance& party) const
{
    // Also makes sure that a patron is active before ActivePatron is used below.
    if (!PatronApplies(party))
        return {};
    return base::Concat(Text("patron_restrictions"_sym, "Patron restrictions:"), " \r\n",
        party.PatronHandler().ActivePatron()->GetRestrictionsString(""));
}

Dictionary<std::string, bool> AdventureDef::GetRequirements(QuellaneGameInstance& party) const
{
    // Searches the party's own campaigns, as the flags for met conditions are stored with its
    // progress. If the campaign isn't loaded, there is nothing to list.
    const auto& campaigns = party.ObjectiveHandler().LoadedCampaignDefs();
    const auto owner = std::ranges::find(campaigns, CampaignID, &CampaignDef::ID);
    if (owner == campaigns.end())
        return {};
    // A patron replaces the whole list: neither the usual requirements nor the token cost are
    // shown then.
    if (PatronApplies(party))
        return GetPatronRequirements(**owner);
    Dictionary<std::string, bool> lines;
    // The flags come from the server and go with Requirements. An adventure without flags lists no
    // requirements, though it may still get the cost line below.
    if (const std::vector<bool>* const met = (*owner)->AdventureConditionsMet.Find(ID))
        lines = ConditionUtil::GetRequirementList(
            Requirements, *met, AccountRequirementNames(campaigns), ConditionUtil::Campaigns::Named);
    const SpecialEventHandler* const event
        = IsEvent() ? UserData::Instance().SpecialEvents().GetEvent(EventID) : nullptr;
    // The cost is listed like a requirement, met when UserSatisfiesCost says so: a cost of 1 uses
    // the token's singular name, 5 its plural.
    if (event && event->EventToken)
        lines[base::Concat("Costs ", EventTokenCost, " ",
            EventTokenCost == 1 ? event->EventToken->Name : event->EventToken->NamePlural)] = UserSatisfiesCost();
    return lines;
}

// With a patron, only variants ask for something: that the adventure was done without one.
Dictionary<std::string, bool> AdventureDef::GetPatronRequirements(const CampaignDef& owner) const
{
    if (!IsVariant())
        return {};
    const AdventureDef* wanted = this;
    // A free play adventure isn't itself the one to finish, so its base is asked for instead.
    // Other variants ask for themselves.
    if (IsRepeatable()) {
        // Taken from the campaign's own copies and not from the shared definitions, since a copy
        // knows its campaign and BaseCompleted reads the progress there.
        const auto& adventures = owner.Adventures();
        const auto base = std::ranges::find(adventures, VariantAdventureID, &AdventureDef::ID);
        if (base == adventures.end())
            return {};
        wanted = *base;
    }
    const std::string line
        = Text("must_have_completed_base_adventure"_sym, "Must have completed \"$baseAdventureName\" with no patron");
    // BaseCompleted looks at the progress without a patron, which is just what the line asks for.
    return {{base::Replace(line, "$baseAdventureName", wanted->Name), wanted->BaseCompleted()}};
}

}
