/*
 * Builds an HTML page from a record of the hidden "page" table, one paragraph for each entry of
 * its text, and completes links to such pages with the server's address. Titles and paragraphs
 * pass through Escape, so tables hold plain text and no markup.
 */
#include "playserver/pages.h"

#include "base/text.h"

namespace playserver
{

namespace
{

constexpr std::string_view head = R"(<!DOCTYPE html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<style>
body { background: #2a2420; color: #f3e9d2; font: 1.1em/1.6 Georgia, serif; max-width: 34em; margin: 3em auto; padding: 0 1em }
h1 { color: #ffbd00; font-weight: normal }
</style>
)";

// The ampersand has to go first, or the one in "&lt;" would be escaped again. This serves text
// between tags, not values of attributes, as quotes stay unchanged.
std::string Escape(std::string_view text)
{
    return base::Replace(base::Replace(text, "&", "&amp;"), "<", "&lt;");
}

}

std::optional<std::string> PageText(const World& world, std::string_view name)
{
    const Json::List& pages = Items(world.hidden.Records("page"));
    const auto page = std::ranges::find_if(pages, [=](const Json& one) { return one["name"_sym].AsText() == name; });
    if (page == pages.end())
        return std::nullopt;
    const std::string title = Escape(page->Read("title"_sym, std::string()));
    std::string text = base::Concat(head, "<title>", title, "</title>\n<h1>", title, "</h1>\n");
    for (const Json& paragraph : Items((*page)["text"_sym]))
        text += base::Concat("<p>", Escape(paragraph.To<std::string>({})), "</p>\n");
    return text;
}

// Other links and missing ones are left alone. The address is joined as it stands, with no slash
// put between.
void CompleteLink(const World& world, Json& record, base::Symbol key)
{
    if (const std::string link = record.Read(key, std::string()); link.starts_with("pages/"))
        record.Set(key, world.address + link);
}

}
