#pragma once

#include "game/names.h"

namespace game
{

// One word of a filter: tests an object with the parameters that follow the word's comma.
template <class T>
struct FilterWord {
    std::string_view Name;
    bool (*Passes)(T&, std::string_view parameters);
};

// Parameters with commas between them. Those that are missing read as empty.
class FilterParameters
{
public:
    explicit FilterParameters(std::string_view text) : text(text) { }

    std::size_t Count() const;
    std::string_view operator[](std::size_t index) const;
    std::string_view From(std::size_t index) const; // that word and all that follow, as they were written
    std::optional<std::int32_t> Int(std::size_t index) const;
    // Whether there are so many; else it says so in the log.
    bool HasAtLeast(std::size_t count, std::string_view filter) const;

private:
    std::string_view text;
};

// Two parameters, an operator and a number: whether the value stands so to the number.
bool Compares(Quad value, std::string_view parameters);
bool Compares(Quad value, std::string_view parameters, std::string_view filter); // tells the log if one is missing

bool IsID(std::int32_t id, std::string_view text);
// Whether a list has the id. It ends at the first word that is no number.
bool IsOneOf(std::int32_t id, std::string_view ids);

namespace detail
{

// Calls `passes` for the parts of a text.
bool EachPart(std::string_view text, std::string_view separator, bool stopAt, const auto& passes)
{
    for (;;) {
        const std::size_t end = text.find(separator);
        if (passes(text.substr(0, end)) == stopAt)
            return stopAt;
        if (end == text.npos)
            return !stopAt;
        text.remove_prefix(end + separator.size());
    }
}

void ReportUnknownWord(std::string_view word);

template <class T>
bool PassesTerm(T& object, std::string_view term, std::span<const FilterWord<T>> words)
{
    if (term.empty())
        return true;
    const std::size_t comma = std::min(term.find(','), term.size());
    const std::string_view name = term.substr(0, comma);
    for (const FilterWord<T>& word : words)
        if (word.Name == name)
            return word.Passes(object, term.substr(std::min(comma + 1, term.size())));
    if (!words.empty() && words.front().Name.empty())
        return words.front().Passes(object, term);
    ReportUnknownWord(name);
    return false;
}

}

// A filter has terms, joined by ",AND," or, more loosely, by ",OR,". An empty filter passes, and so does an empty term.
// A term is a word, maybe with a comma and parameters. A first word without a name judges all terms that begin with
// none of the others, whole.
template <class T, std::size_t count>
bool PassesWords(T& object, std::string_view filter, const FilterWord<T> (&words)[count])
{
    return detail::EachPart(filter, ",OR,", true, [&](std::string_view alternative) {
        return detail::EachPart(alternative, ",AND,", false,
            [&](std::string_view term) { return detail::PassesTerm<T>(object, term, words); });
    });
}

}
