/*
 * Turns a template with $ tokens into finished text, either the one text for the current state or
 * each text that the template can become. GetDescription renders a plain template directly, or
 * leaves a dictionary to GetAllVariants, which runs Choose and Render repeatedly with one shared
 * Variants object. Both modes walk the tokens in the same way: without a Variants pointer the
 * conditions are really checked, with one it dictates which part is taken. An Init function must
 * have run before. The ^ signs are replaced last, so a ^ inside an inserted value breaks the line
 * too.
 */
#include "base/scoped.h"
#include "base/small_list.h"
#include "base/text.h"
#include "engine/core/util/parser.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/descriptions/effect_description.h"

namespace game
{

namespace
{

constexpr int mostNested = 20; // descriptions that tell of others
constexpr std::size_t mostVariants = 10'000;

// A token after a $: "$(word …)", "$word" or "$$".
struct Token {
    std::size_t start;
    std::size_t end;
    std::string_view keyword; // "$" for a doubled one
};

// A $ that starts no token, as in "5 $ each" or "$()", is passed over and stays in the text,
// because Render copies what lies between tokens. In "$amount%" the name ends before the %, so the
// token covers 7 characters. The keyword is a view into text, which must outlive it.
std::optional<Token> NextToken(std::string_view text, std::size_t from)
{
    constexpr std::string_view letters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_";
    for (std::size_t at = text.find('$', from); at != text.npos; at = text.find('$', at + 1)) {
        const std::string_view rest = text.substr(at + 1);
        if (rest.starts_with('$'))
            return Token{at, at + 2, rest.substr(0, 1)};
        if (const std::size_t close = rest.find(')'); rest.starts_with('(') && close != rest.npos && close > 1)
            return Token{at, at + close + 2, rest.substr(1, close - 1)};
        const std::size_t length = std::min(rest.find_first_not_of(letters), rest.size());
        if (length > 0)
            return Token{at, at + 1 + length, rest.substr(0, length)};
    }
    return {};
}

}

// Which way each choice of a template goes in the text at hand, in the order in which they are met. Choices within a
// part that isn't taken are none.
class EffectDescription::Variants
{
public:
    // Replays the part that an earlier round set for this choice, or adds a new choice that starts
    // with part 0. Callers keep an index because the vector may move its entries when it grows.
    std::size_t Enter()
    {
        if (next == choices.size())
            choices.emplace_back();
        return next++;
    }
    std::int32_t Taken(std::size_t choice) const { return choices[choice].taken; }
    void SetCount(std::size_t choice, std::int32_t count) { choices[choice].count = count; }
    // Moves on to the next variant: the last choice that has another part takes it, and the choices behind it begin
    // anew. False when all variants were made.
    bool Advance()
    {
        // Two choices of two parts each run through 0 0, 0 1, 1 0 and 1 1; then both are popped
        // and the result is false.
        choices.resize(next);
        next = 0;
        while (!choices.empty() && choices.back().taken + 1 >= choices.back().count)
            choices.pop_back();
        if (choices.empty())
            return false;
        ++choices.back().taken;
        return true;
    }

private:
    struct Choice {
        std::int32_t taken = 0;
        std::int32_t count = 1;
    };
    std::vector<Choice> choices;
    std::size_t next = 0;
};

// "has amount | not upgrade_purchased 12": ^ is and, | is or, from left to right.
class EffectDescription::Conditions : public engine::TagVisitor<std::optional<bool>, bool>
{
public:
    explicit Conditions(const EffectDescription& text) : text(text) { }
    bool Hold(std::string_view condition)
    {
        static const engine::ParseParams language("|^", "", true);
        return Parser::VisitWith(language, condition, *this);
    }

    std::optional<bool> Evaluate(std::string_view words) override { return text.CheckWords(base::Split(words, " ")); }
    std::optional<bool> Error() override { return {}; }
    bool IsError(const std::optional<bool>& value) override { return !value; }
    std::optional<bool> CombineInternal(char op, std::optional<bool> a, std::optional<bool> b) override
    {
        return op == '^' ? *a && *b : *a || *b;
    }
    std::optional<bool> UnaryInternal(char, std::optional<bool>) override { return {}; }
    // A condition that can't be parsed counts as not holding.
    bool GetFinalValue(std::optional<bool> value) override { return value.value_or(false); }

private:
    const EffectDescription& text;
};

std::string EffectDescription::GetDescription() const
{
    if (!inited)
        throw std::logic_error("Please call an InitXXXXX function on this EffectDescription first!");
    // Shared by all descriptions, since the nesting runs across different objects. At 20 levels
    // the innermost text is empty, which ends the circle.
    static int nested = 0;
    if (nested == mostNested)
        return {}; // two effects that describe each other
    const base::Scoped deeper(nested, nested + 1);
    if (!rawVariants.IsNothing())
        return GetAllVariants();
    return std::string(base::Trim(base::Replace(Render(rawDescription, nullptr), "^", "\n")));
}

std::string EffectDescription::GetAllVariants() const
{
    std::vector<std::string> texts;
    Variants variants;
    do
        texts.emplace_back(base::Trim(base::Replace(Choose(rawVariants, &variants), "^", "\n")));
    while (variants.Advance() && texts.size() < mostVariants);
    if (texts.size() > 1)
        OnMultiDescription(rawVariants.Write(), texts);
    return base::Join(texts, "\n");
}

// --- Templates with conditions

std::string EffectDescription::Choose(const Json& value, Variants* variants) const
{
    // With variants the order of these calls matters, since choices are told apart only by the
    // order in which they are met. A "desc" wins over "conditions" in the same dictionary.
    std::string text = ChooseText(value["pre"_sym], variants);
    if (value.Has("desc"_sym))
        text += ChooseText(value["desc"_sym], variants);
    else
        text += ChooseByCondition(value["conditions"_sym].Items(), variants);
    return text + ChooseText(value["post"_sym], variants);
}

std::string EffectDescription::ChooseText(const Json& part, Variants* variants) const
{
    // Without variants the text goes back with its $ tokens still in it. With variants it is
    // rendered here, so that its choices are entered in the same round as those around it.
    if (const auto text = part.AsText())
        return variants ? Render(*text, variants) : std::string(*text);
    return part.AsDictionary() ? Choose(part, variants) : std::string();
}

std::string EffectDescription::ChooseByCondition(std::span<const Json> entries, Variants* variants) const
{
    std::vector<const Json*> texts;
    for (const Json& entry : entries)
        if (entry.Has("desc"_sym))
            texts.push_back(&entry);
    if (!variants) {
        for (const Json* const entry : texts) {
            const auto condition = (*entry)["condition"_sym].AsText();
            if (!condition || Conditions(*this).Hold(*condition))
                return Choose(*entry, nullptr);
        }
        return {};
    }
    if (texts.empty())
        return {};
    const bool hasElse = std::ranges::any_of(texts, [](const Json* entry) { return !entry->Has("condition"_sym); });
    const std::size_t choice = variants->Enter();
    // When each entry has a condition, one more variant stands for none of them holding: three
    // such entries make 4, and the last gives the empty text.
    variants->SetCount(choice, static_cast<std::int32_t>(texts.size() + !hasElse));
    const auto taken = static_cast<std::size_t>(variants->Taken(choice));
    return taken < texts.size() ? Choose(*texts[taken], variants) : std::string();
}

// --- Texts

std::string EffectDescription::Render(std::string_view text, Variants* variants) const
{
    enum class Part { Active, Inactive, Done }; // Done: another part of the condition was taken, or none may be
    struct Condition {
        Part part;
        std::int32_t index = 0; // of the part
        bool hasElse = false;
        std::optional<std::size_t> choice; // among the variants
    };
    std::vector<Condition> open;
    const auto isShown
        = [&] { return std::ranges::all_of(open, [](const Condition& each) { return each.part == Part::Active; }); };
    // Whether the next part of the innermost condition is taken
    const auto enterPart = [&](const auto& holds) {
        Condition& last = open.back();
        ++last.index;
        // Without a choice, holds() is asked only until a part is taken; after that the state is
        // Done and stays so. With a choice the number of the part alone decides.
        if (last.choice)
            last.part = variants->Taken(*last.choice) == last.index ? Part::Active : Part::Inactive;
        else if (last.part != Part::Inactive)
            last.part = Part::Done;
        else if (holds())
            last.part = Part::Active;
    };
    const auto leave = [&] {
        // The number of parts is known only here. An if with one elif ends with index 1 and no
        // else, so 1 + 1 + 1 = 3 variants: two parts and nothing at all. An if with an else gives
        // 2.
        if (const Condition& last = open.back(); last.choice)
            variants->SetCount(*last.choice, last.index + 1 + !last.hasElse);
        open.pop_back();
    };

    std::string result;
    std::size_t at = 0;
    while (const auto token = NextToken(text, at)) {
        if (isShown())
            result += text.substr(at, token->start - at);
        at = token->end;
        const std::string_view keyword = token->keyword;
        if (keyword == "only_when_purchased") {
            if (!IsPurchased() && (!variants || isShown()))
                return result;
        } else if (keyword.starts_with("if ")) {
            // A condition inside a hidden part must be pushed as well, or its $fi would close the
            // outer one. With variants it starts as Done and without a choice, so its parts add no
            // variants.
            const auto words = base::Split(keyword, " ");
            if (!variants)
                open.push_back({CheckWords(Words(words).subspan(1)) ? Part::Active : Part::Inactive});
            else if (!isShown())
                open.push_back({Part::Done});
            else {
                const std::size_t choice = variants->Enter();
                open.push_back({variants->Taken(choice) == 0 ? Part::Active : Part::Inactive, 0, false, choice});
            }
        } else if (keyword.starts_with("elif ") && !open.empty()) {
            const auto words = base::Split(keyword, " ");
            enterPart([&] { return CheckWords(Words(words).subspan(1)); });
        } else if ((keyword == "else" || keyword == "or") && !open.empty()) {
            open.back().hasElse = true;
            enterPart([] { return true; });
        } else if (keyword == "fi") {
            if (!open.empty())
                leave();
        } else if (isShown())
            result += keyword == "$" ? "$" : MakeReplacement(keyword);
    }
    result += text.substr(at);
    // A condition without its $fi must still report its number of parts, or Advance would see the
    // default of 1 and leave out the others.
    while (!open.empty())
        leave();
    return result;
}

bool EffectDescription::IsPurchased() const
{
    const UpgradeDef* const upgrade = OstvarsObjects::GetThisAs<UpgradeDef>(source);
    return upgrade && upgrade->IsPurchased;
}

bool EffectDescription::CheckWords(Words words) const
{
    // For "not has amount" the condition "has" gets the parameter "amount" and its answer is
    // turned round. A lone "not" is taken as the name of a condition.
    const bool isNegated = words.size() > 1 && words[0] == "not";
    if (isNegated)
        words = words.subspan(1);
    return !words.empty() && CheckCondition(Symbol(words[0]), words.subspan(1)) != isNegated;
}

}
