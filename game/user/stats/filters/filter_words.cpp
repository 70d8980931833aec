/*
 * Reads filter parameters out of comma-separated text and offers the tests that the word tables
 * share, namely comparing a value and matching ids. FilterParameters only holds a view, so the
 * text must outlive it and the words taken from it. A missing word comes back empty and an
 * unreadable number as nullopt, and the tests turn both into a plain failure.
 */
#include "game/user/stats/filters/filter_words.h"

#include "base/log.h"
#include "base/number.h"
#include "base/text.h"
#include "engine/core/util/utils_comparison.h"

namespace game
{

// One more than the commas, so an empty text still counts as one parameter, which is empty.
std::size_t FilterParameters::Count() const
{
    return static_cast<std::size_t>(std::ranges::count(text, ',')) + 1;
}

std::string_view FilterParameters::From(std::size_t index) const
{
    std::string_view rest = text;
    for (; index > 0; --index) {
        const std::size_t comma = rest.find(',');
        if (comma == rest.npos)
            return {};
        rest.remove_prefix(comma + 1);
    }
    return rest;
}

std::string_view FilterParameters::operator[](std::size_t index) const
{
    const std::string_view rest = From(index);
    return rest.substr(0, rest.find(','));
}

std::optional<std::int32_t> FilterParameters::Int(std::size_t index) const
{
    // A number such as 5000000000 fits the parser but not the result, and gives nullopt instead of
    // being cut down to another id.
    const std::optional<std::int64_t> number = base::ParseInteger((*this)[index]);
    return number && std::in_range<std::int32_t>(*number) ? std::optional(static_cast<std::int32_t>(*number))
                                                          : std::nullopt;
}

// The message knows only "two" and "three", so the count asked for has to be 2 or 3.
bool FilterParameters::HasAtLeast(std::size_t count, std::string_view filter) const
{
    if (Count() >= count)
        return true;
    base::Log::Error(base::Concat(filter, " error: Expected at least ", count == 2 ? "two" : "three", " parameters."));
    return false;
}

bool Compares(Quad value, std::string_view parameters)
{
    const FilterParameters given(parameters);
    const std::optional<double> number = base::ParseReal(given[1]);
    return number && engine::Utils::MakeComparison(value, given[0], *number);
}

bool Compares(Quad value, std::string_view parameters, std::string_view filter)
{
    return FilterParameters(parameters).HasAtLeast(2, filter) && Compares(value, parameters);
}

bool IsID(std::int32_t id, std::string_view text)
{
    return base::ParseInteger(text) == id;
}

bool IsOneOf(std::int32_t id, std::string_view ids)
{
    const FilterParameters given(ids);
    for (std::size_t i = 0; i < given.Count(); ++i) {
        // In "12,x,15" the id 12 passes, but 15 does not, because x ends the search before it is
        // reached.
        const std::optional<std::int32_t> one = given.Int(i);
        if (!one || *one == id)
            return one.has_value();
    }
    return false;
}

void detail::ReportUnknownWord(std::string_view word)
{
    base::Log::Error(base::Concat("No function found for key: ", word));
}

}
