/*
 * Turns a tutorial script into a list of states in two passes. Parse first sorts the trimmed lines
 * into the order list and the named sections, without looking at conditions. Then it filters the
 * order, and for each name that is left filters that section once per loop and hands the lines to
 * ReadStates, which joins them into JSON objects. Conditions depend on the device, the settings
 * and the loop, so the same script can give different states. A broken number, a broken object or
 * a repeated section throws, and no list comes back.
 */
#include "game/tutorial/tutorial_parser.h"

#include "base/number.h"
#include "base/text.h"
#include "game/app/game_settings.h"
#include "game/hud/ui_settings.h"
#include "game/tutorial/tutorial_state_def.h"

#include <map>
#include <stdexcept>

namespace game
{

namespace
{

using Words = std::vector<std::string_view>;

constexpr std::int32_t mostLoops = 1000;

struct Section {
    std::vector<std::string> lines;
    std::int32_t loops = 1;
};

std::int32_t Number(std::string_view text)
{
    if (const auto number = base::ParseInteger(text))
        return std::int32_t(std::clamp<std::int64_t>(*number, 0, mostLoops));
    throw std::runtime_error(base::Concat("the tutorial's script has no number in \"", text, "\""));
}

// An unknown name counts as false, so with ! before it the condition holds. Loops count from 0:
// "loop 1" is true in the second pass.
bool Holds(std::span<const std::string_view> condition, std::int32_t loop)
{
    if (condition.empty())
        return false;
    std::string_view name = condition[0];
    const bool wanted = !name.starts_with('!');
    if (!wanted)
        name.remove_prefix(1);
    const bool is = name == "large_hero_box"     ? UISettings::LargeHeroBox
        : name == "condensed_dps_display"        ? UISettings::CondensedDPSDisplay
        : name == "mobile_device"                ? GameSettings::Instance().IsMobileDevice()
        : name == "loop" && condition.size() > 1 ? Number(condition[1]) == loop
                                                 : false;
    return is == wanted;
}

void ReadStates(std::span<const std::string> lines, std::vector<Ref<TutorialStateDef>>& into)
{
    std::string text;
    // Ends one object. Without collected text it does nothing, so a #NEXT at the start or end, or
    // two in a row, adds no empty state.
    const auto read = [&] {
        if (text.empty())
            return;
        std::string error;
        const std::optional<Json> details = Json::Parse(std::exchange(text, {}), &error);
        if (!details)
            throw std::runtime_error(base::Concat("the tutorial's script: ", error));
        const Ref<TutorialStateDef> state = New<TutorialStateDef>();
        state->ReadFrom(*details);
        state->Index = std::int32_t(into.size());
        into.push_back(state);
    };
    for (const std::string& line : lines)
        if (line == "#NEXT")
            read();
        else
            text += line;
    read();
}

}

// Only one block is followed at a time: one within a branch that is taken ends the block around it, too.
std::vector<std::string> TutorialParser::FilterLines(std::span<const std::string> lines, std::int32_t loop)
{
    std::vector<std::string> kept;
    constexpr std::size_t noList = std::string::npos;
    std::size_t list = noList; // the start of the list
    std::vector<bool> taken; // of each followed block: whether a branch was
    std::int32_t depth = 0;
    std::int32_t followed = 0; // its depth, 0: none
    bool skips = false;
    for (const std::string& line : lines) {
        // A lone # is plain text, and #NEXT stays among the kept lines because ReadStates needs it
        // to part the objects.
        if (!line.starts_with('#') || line.size() < 2 || (line == "#NEXT" && !skips)) {
            if (!skips)
                kept.push_back(line);
            continue;
        }
        const Words words = base::Split(std::string_view(line).substr(1), " ");
        const std::string_view directive = words[0];
        const std::span<const std::string_view> condition = std::span(words).subspan(1);
        // Each line but the last gets a comma, so an item must stand on one line: a, b and c on
        // three lines become "a,", "b," and "c".
        if (directive == "ENDLIST" && list != noList) {
            for (std::size_t i = list; i + 1 < kept.size(); ++i)
                kept[i] += ',';
            list = noList;
        }
        if (depth > 0 && followed > 0) {
            const bool isFollowed = followed == depth;
            if (directive == "END") {
                if (isFollowed) {
                    followed = 0;
                    taken.pop_back();
                    skips = false;
                }
                --depth;
            } else if (isFollowed && (directive == "ELSE" || directive == "ELIF")) {
                // Once a branch was taken the rest are skipped. With a false #IF and a true #ELIF,
                // the #ELIF is kept and sets the mark, so a following #ELSE is skipped.
                skips = taken.back() || (directive == "ELIF" && !Holds(condition, loop));
                taken.back() = taken.back() || !skips;
                continue;
            }
        }
        if (directive == "IF") {
            const std::size_t then = line.find("THEN");
            if (skips) {
                // Skipped text isn't judged, but a block in it still has its own #END, which must
                // not end the followed one. The form with THEN has no #END and isn't counted.
                depth += then == std::string::npos;
            } else if (const bool holds = Holds(condition, loop); then != std::string::npos) {
                if (holds)
                    kept.emplace_back(base::Trim(std::string_view(line).substr(then + 4)));
            } else {
                taken.push_back(holds);
                followed = ++depth;
                skips = !holds;
            }
        } else if (directive == "LIST" && !skips) {
            list = kept.size();
        }
    }
    return kept;
}

std::vector<Ref<TutorialStateDef>> TutorialParser::Parse(std::string_view script)
{
    std::vector<std::string> order;
    std::map<std::string, Section, std::less<>> sections;
    std::vector<std::string>* into = nullptr;
    for (const std::string_view untrimmed : base::Split(script, "\n")) {
        const std::string_view line = base::Trim(untrimmed);
        if (line.empty() || line.starts_with("##"))
            continue;
        const Words words = base::Split(line, " ");
        if (words[0] == "#SCRIPT") {
            into = &order;
        } else if (words[0] == "#STATES" && words.size() > 1) {
            const auto [section, isNew] = sections.try_emplace(std::string(words[1]));
            if (!isNew)
                throw std::runtime_error(base::Concat("the tutorial's script has two sections ", words[1]));
            if (words.size() == 4 && words[2] == "LOOP")
                section->second.loops = Number(words[3]);
            // The pointer stays valid while more sections are added, as std::map doesn't move its
            // entries.
            into = &section->second.lines;
        } else if (into) {
            into->emplace_back(line);
        }
    }

    std::vector<Ref<TutorialStateDef>> states;
    // A name without a section is passed over silently, one that stands twice is read twice, and a
    // section that isn't named is never parsed.
    for (const std::string& name : FilterLines(order, 0))
        if (const auto section = sections.find(name); section != sections.end())
            for (std::int32_t loop = 0; loop < section->second.loops; ++loop)
                ReadStates(FilterLines(section->second.lines, loop), states);
    return states;
}

}
