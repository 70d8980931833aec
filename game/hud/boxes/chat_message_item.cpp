/*
 * Turns a chat message into one label with coloured parts and lays a clear box over it that takes
 * the clicks. A user link shows the name alone; other messages show prefix and name in one colour
 * and the words in another.
 */
#include "game/hud/boxes/chat_message_item.h"

#include "base/text.h"
#include "engine/core/util/utils_text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/ui/kit.h"
#include "game/server/chat_message_def.h"

namespace game
{

namespace
{

// White names and those of the user stand out from what they say.
std::string_view MessageColor(std::string_view nameColor)
{
    return nameColor == "#FFFFFF" ? "#CCCCCC" : nameColor == "#0099FF" ? "#0099EE" : nameColor;
}

std::string Colored(std::string_view code, std::string_view typed)
{
    // Markup is removed from the typed text first and the colour added afterwards; the other way
    // round the colour would be lost, too.
    return engine::Drawable::WithColor(engine::Utils::HexToColor(code), engine::Drawable::WithoutMarkup(typed));
}

std::string TextOf(const ChatMessageDef& message)
{
    if (message.UserLinkOnly)
        return Colored(message.HexColor, message.Name);
    // Prefix "A" and name "Bo" give "[A]Bo", and the message "hi" follows as ": hi".
    const std::string prefix = message.Prefix.empty() ? "" : base::Concat('[', message.Prefix, ']');
    return Colored(message.HexColor, prefix + message.Name)
        + Colored(MessageColor(message.HexColor), ": " + message.Message);
}

}

ChatMessageItem::ChatMessageItem(ChatMessageDef& shown, float width)
    : message(&shown),
      text(engine::AddLabel(*this, "", "Verdana10", {.width = width, .color = Color::White}))
{
    text->SetTextWithHighlightFormating(TextOf(shown), Color::White, "Verdana10");
    // Made after the text is set, because its height comes from the finished label.
    clickRegion = engine::AddBox(*this, {0, 0, width, text->TextHeight()}, Color::Clear);
    clickRegion->Events().MouseClick.Add(Bind<&ChatMessageItem::Clicked>(this));
}

}
