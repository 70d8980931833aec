#pragma once

#include "base/text.h"
#include "game/names.h"

#include <map>

namespace game
{

// Finds values by the beginnings of their names, as far as these are clear.
template <class T>
class TrieNode
{
public:
    void Add(std::string_view name, const T& value)
    {
        TrieNode* node = this;
        for (std::size_t at = 0; at < name.size();) {
            node = &node->children[base::NextCharacter(name, at)];
            // When a second name branches off here, the beginning now means that one; with a third it is unclear.
            node->payload = node->children.size() > 1 ? std::nullopt : std::optional(value);
        }
    }

    std::optional<T> Find(std::string_view beginning) const
    {
        const TrieNode* node = this;
        for (std::size_t at = 0; at < beginning.size();) {
            const auto next = node->children.find(base::NextCharacter(beginning, at));
            if (next == node->children.end())
                return {};
            node = &next->second;
        }
        return node->payload;
    }

private:
    std::map<char32_t, TrieNode> children;
    std::optional<T> payload;
};

}
