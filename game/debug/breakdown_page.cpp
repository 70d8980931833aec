/*
 * Builds a web page with its own styles and script as one string. Begin, Add and End append markup
 * to contents in the order of the calls, and Write sets that between a fixed head and tail.
 * Nesting is not tracked, so the caller must match each Begin with an End, inner sections first.
 * Write changes nothing and can be called again as contents grows.
 */
#include "game/debug/breakdown_page.h"

#include "base/text.h"
#include "engine/foundation/utils_number.h"

namespace game
{

namespace
{

// Write replaces the marks $heading, $letters, $symbols and $powers; a new mark needs an entry
// there. The script's letters come from the same symbols as the table. withoutLetters turns a
// number with the second symbol into e6, as 3 * (1 + 1) = 6, and tries the exact case before
// ignoring case. withLetters cuts to three digits instead of rounding: 45678 becomes 45.6 with the
// first symbol. The factor 1 + 1e-12 keeps a product just below a whole digit from losing it.
constexpr std::string_view before = R"html(<!DOCTYPE html>
<html>
<head>
<meta charset="utf-8">
<title>$heading</title>
<style>
body { background: #ccc; font-family: arial, sans-serif; margin: 0; min-width: 900px; white-space: nowrap }
header, main { margin: 5px }
details { border: 1px solid black; margin: 5px }
details > details, .line { margin-left: 15px }
summary { border-bottom: 1px solid grey; cursor: pointer; line-height: 22px; list-style: none }
summary::before { background: white; content: '+'; display: inline-block; margin-right: 5px; text-align: center; width: 20px }
details[open] > summary::before { content: '-' }
.line { padding-left: 16px }
.value { font-family: monospace; left: 400px; position: absolute }
.sign { position: absolute; right: 100% }
.total { font-size: 15pt; font-weight: bold }
.total.dps { color: navy }
.total.factor { color: #090 }
.dps > .value { color: blue }
.factor > .value { color: green }
.sum > .value { color: #156 }
.added > .value { color: #740 }
.portrait { vertical-align: middle }
.bar { background: #ddd; padding: 10px; position: sticky; z-index: 1 }
table { border-collapse: collapse }
td { border: 1px solid black; padding: 4px }
input { width: 500px }
.wrong { background: pink }
</style>
<script>
// Numbers may have the game's letters: 1.5M * 3
const letters = [$letters];
function withoutLetters(text) {
    if (!/\w\(/.test(text)) text = text.replace(/,(?=\d{3})/g, ''); // 4,545; a function's arguments have commas too
    return text.replace(/([\d.])([a-z]+)/gi, (all, digit, letter) => {
        const same = letters.indexOf(letter), power = same >= 0 ? same : letters.findIndex(l => l.toLowerCase() == letter.toLowerCase());
        return power >= 0 ? `${digit}e${3 * (power + 1)}` : all;
    });
}
function withLetters(number) {
    if (number < 0) return '-' + withLetters(-number);
    const power = Math.floor(Math.log10(number) / 3 + 1e-12);
    if (!(power >= 1)) {
        const shown = number.toFixed(number < 100 ? 2 : 1);
        return shown == Math.round(number) ? Math.round(number) + '' : shown;
    }
    if (power > letters.length) return number.toExponential().replace(/^(.{1,4}).*e\+/, '$1e');
    const amount = number / 10 ** (3 * power), digits = 3 - Math.trunc(amount).toString().length;
    return (Math.trunc(amount * 10 ** digits * (1 + 1e-12)) / 10 ** digits).toFixed(digits) + letters[power - 1];
}
function calculate(input) {
    const result = document.getElementById('result');
    let number;
    try { number = Function(`return (${withoutLetters(input.value)})`)(); } catch { }
    const known = typeof number == 'number';
    result.textContent = known ? `${withLetters(number)}  (${number})` : '';
    input.className = known || !input.value ? '' : 'wrong';
}
</script>
</head>
<body>
<header><p><a href="" download>Save</a></p><p>$heading</p></header>
<div class="bar" style="top: 0"><table><tr>$symbols</tr><tr>$powers</tr></table></div>
<main>
)html";

// Joined on as it stands: marks are not replaced here.
constexpr std::string_view after = R"html(</main>
<div class="bar" style="bottom: 0"><input placeholder="Expression Here" oninput="calculate(this)"> = <span id="result"></span></div>
</body>
</html>
)html";

struct Look {
    std::string_view Classes;
    std::string_view Sign;
    std::string_view Unit;
};
// In the order of Kind, whose number is the index: Factor is 4 and finds "factor" with the sign x.
// A new kind needs its look at the same place.
constexpr Look looks[]{{"total dps", "", " DPS"}, {"total factor", "x", ""}, {"dps", "", " DPS"},
    {"added", "+", " DPS"}, {"factor", "x", ""}, {"sum", "+", ""}};

// The title goes in as HTML, so plain text must pass through Escaped first. The style hangs the
// sign to the left of the value, so that numbers line up with or without one.
std::string TitleAndValue(const Look& look, std::string_view title, Quad value)
{
    return base::Concat(title, "<span class='value'><span class='sign'>", look.Sign, "</span>",
        engine::Utils::FormatBigNumber(value), "  (", value.ToString(), ")", look.Unit, "</span>");
}

}

void BreakdownPage::Begin(Kind kind, std::string_view title, Quad value)
{
    const Look& look = looks[std::size_t(kind)];
    // Only the looks of the two total kinds start with "total", so those sections start open and
    // the others closed.
    contents += base::Concat("<details", look.Classes.starts_with("total") ? " open" : "", "><summary class='",
        look.Classes, "'>", TitleAndValue(look, title, value), "</summary>\n");
}

void BreakdownPage::Add(Kind kind, std::string_view title, Quad value)
{
    const Look& look = looks[std::size_t(kind)];
    // A line is complete in itself and takes no End.
    contents += base::Concat("<div class='line ", look.Classes, "'>", TitleAndValue(look, title, value), "</div>\n");
}

void BreakdownPage::End()
{
    contents += "</details>\n";
}

std::string BreakdownPage::Write(std::string_view heading) const
{
    std::string letters, symbols, powers;
    std::int32_t power = 0;
    for (const std::string& symbol : engine::Utils::NumberSymbols()) {
        // The comma after the last symbol does no harm, as a JavaScript array may end with one.
        letters += base::Concat("'", symbol, "', ");
        symbols += base::Concat("<td>", symbol, "</td>");
        // Each symbol stands for three more powers of ten: the first column says 3, the second 6.
        powers += base::Concat("<td>10<sup>", power += 3, "</sup></td>");
    }
    // Only the head is searched for marks, so a title in contents may hold such a text. The
    // heading goes in last; otherwise a "$letters" inside it would be replaced too.
    std::string page(before);
    for (const auto& [mark, text] : std::initializer_list<std::pair<std::string_view, std::string>>{
             {"$letters", letters}, {"$symbols", symbols}, {"$powers", powers}, {"$heading", Escaped(heading)}})
        page = base::Replace(page, mark, text);
    return base::Concat(page, contents, after);
}

std::string BreakdownPage::Escaped(std::string_view text)
{
    // The ampersand has to go first, or the one in a new &lt; would be escaped again to &amp;lt;.
    // Quotes stay, so the result suits text between tags, not an attribute.
    return base::Replace(base::Replace(text, "&", "&amp;"), "<", "&lt;");
}

}
