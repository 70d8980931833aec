#pragma once

#include "game/chatplay/forward.h"
#include "game/chatplay/trie_node.h"

namespace game
{

// Makes commands of what viewers write: "!level nobel 10". Owned by the TwitchPlaysHandler.
class TwitchCommandParser : public base::Object
{
public:
    explicit TwitchCommandParser(TwitchPlaysHandler& parent) : parent(parent) { }

    Ref<TwitchPlaysCommand> Parse(std::string_view message, std::string_view userName) const; // none for other texts

    // Ids by beginnings of heroes' names and by names of chests, with or without "chest"; 0 when nothing is meant.
    std::int32_t GetHeroIDFromName(std::string_view name);
    std::int32_t GetChestTypeIDFromName(std::string_view name);

    // Nothing for what isn't a number of 32 bits.
    static std::optional<std::int32_t> WholeNumber(std::string_view text);

private:
    TwitchPlaysHandler& parent;
    std::optional<TrieNode<std::int32_t>> heroNames; // filled when first asked for
    Dictionary<std::string, std::int32_t> chestNames; // filled when first asked for
};

}
