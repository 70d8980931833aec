/*
 * Parses a tutorial condition from JSON into a tree. Parse and Branch call each other down the
 * nesting, with a plain list read as And. Leaves walks the result depth first and returns pointers
 * into it.
 */
#include "game/tutorial/condition_tree.h"

namespace game
{

namespace
{

void Collect(const ConditionTree& tree, std::vector<const NameAndParams*>& to)
{
    if (tree.Is == ConditionTree::Kind::Leaf)
        to.push_back(&tree.Leaf);
    for (const ConditionTree& child : tree.Children)
        Collect(child, to);
}

ConditionTree Branch(ConditionTree::Kind kind, std::span<const Json> items)
{
    ConditionTree branch{.Is = kind};
    for (const Json& item : items)
        branch.Children.push_back(ConditionTree::Parse(item));
    return branch;
}

}

ConditionTree ConditionTree::Parse(const Json& value)
{
    if (value.AsList())
        return Branch(Kind::And, value.Items());
    // With both keys present, "or" wins and "and" is ignored.
    if (value["or"_sym].AsList())
        return Branch(Kind::Or, value["or"_sym].Items());
    if (value["and"_sym].AsList())
        return Branch(Kind::And, value["and"_sym].Items());
    if (value.Has("not"_sym))
        return {.Is = Kind::Not, .Children = {Parse(value["not"_sym])}};
    const std::optional<std::string_view> text = value.AsText();
    // "!gold,1000" becomes Not over the leaf "gold,1000".
    if (text && text->starts_with('!'))
        return {.Is = Kind::Not, .Children = {Parse(text->substr(1))}};
    return {.Leaf = NameAndParams::Parse(text.value_or(""))};
}

void ConditionTree::Join(Kind with, NameAndParams leaf)
{
    ConditionTree added{.Leaf = std::move(leaf)};
    // A root of the same kind gets the leaf as its last child; otherwise a new root takes the leaf
    // first and the old tree second.
    if (Is == with)
        Children.push_back(std::move(added));
    else
        *this = {.Is = with, .Children = {std::move(added), std::move(*this)}};
}

std::vector<const NameAndParams*> ConditionTree::Leaves() const
{
    std::vector<const NameAndParams*> leaves;
    Collect(*this, leaves);
    return leaves;
}

}
