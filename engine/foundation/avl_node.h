#pragma once

#include "base/text.h"

#include <compare>

namespace engine
{

template <class T>
class AVLTree;

// A value with its node in an AVLTree. Owned by the value's owner; in one tree at most. Removes itself when it is
// destroyed.
template <class T>
class AVLNode
{
public:
    explicit AVLNode(T value) : Value(std::move(value)) { }
    AVLNode(const AVLNode&) = delete;
    ~AVLNode()
    {
        if (tree)
            tree->Remove(*this);
    }

    T Value; // insert the node again after changing its order

    AVLTree<T>* Tree() const { return tree; }
    // In the order of the tree; null at the ends.
    AVLNode* GetNext() const { return next ? next : first->Neighbour(Right); }
    AVLNode* GetPrev() const
    {
        if (this != first)
            return previous;
        AVLNode* group = Neighbour(Left);
        return group ? group->previous : nullptr;
    }
    std::int32_t GetIndex() const
    {
        std::int32_t index = CountOf(first->child[Left]);
        for (const AVLNode* node = this; node != first; node = node->previous)
            ++index;
        for (const AVLNode* node = first; node->parent; node = node->parent)
            if (node == node->parent->child[Right])
                index += node->parent->count - node->count;
        return index;
    }

private:
    friend class AVLTree<T>;
    enum Side { Left, Right };

    static std::int32_t HeightOf(const AVLNode* node) { return node ? node->height : 0; }
    static std::int32_t CountOf(const AVLNode* node) { return node ? node->count : 0; }

    AVLNode* End(int side) // the first or last node of the subtree
    {
        AVLNode* node = this;
        while (node->child[side])
            node = node->child[side];
        return node;
    }
    AVLNode* Neighbour(int side) const // the nearest group on that side
    {
        if (child[side])
            return child[side]->End(!side);
        const AVLNode* node = this;
        while (node->parent && node == node->parent->child[side])
            node = node->parent;
        return node->parent;
    }

    // Equal values form a group: the first node is in the tree, the others are linked to it.
    AVLTree<T>* tree = nullptr;
    AVLNode* first = this;
    AVLNode* next = nullptr;
    AVLNode* previous = this; // for the first node: the last of its group
    std::int32_t groupSize = 1;
    // Used by first nodes only.
    AVLNode* parent = nullptr;
    AVLNode* child[2] = {};
    std::int32_t height = 1;
    std::int32_t count = 1; // including its subtree
};

// Sorted values; equal ones keep their insertion order. Never allocates. Size and index of a value are found without a
// walk. Don't insert or remove during a loop. Nothing in the game makes one yet.
template <class T>
class AVLTree
{
public:
    using Node = AVLNode<T>;
    using Comparison = int (*)(const T&, const T&); // negative if the first value is smaller

    explicit AVLTree(Comparison compare = Naturally) : compare(compare) { }
    AVLTree(const AVLTree&) = delete;
    ~AVLTree() { Clear(); }

    // A node that is in this tree already moves to its new place. Returns false for nodes of other trees.
    bool Insert(Node& node)
    {
        if (node.tree && !Remove(node))
            return false;
        node.tree = this;
        Node* above = nullptr;
        int side = Node::Left;
        for (Node* at = root; at; at = at->child[side]) {
            const int order = compare(node.Value, at->Value);
            if (order == 0) {
                Join(*at, node);
                return true;
            }
            above = at;
            side = order < 0 ? Node::Left : Node::Right;
        }
        Link(above, side, &node);
        Balance(above);
        return true;
    }

    // Works even if the value has changed.
    bool Remove(Node& node)
    {
        if (node.tree != this)
            return false;
        if (node.first != &node) {
            Node& first = *node.first;
            node.previous->next = node.next;
            (node.next ? node.next : &first)->previous = node.previous;
            --first.groupSize;
            Balance(&first);
        } else if (Node* heir = node.next) {
            heir->previous = node.previous;
            heir->groupSize = node.groupSize - 1;
            for (Node* member = heir; member; member = member->next)
                member->first = heir;
            TakePlace(node, heir);
            Balance(heir);
        } else if (!node.child[Node::Left] || !node.child[Node::Right]) {
            Node* below = node.child[Node::Left] ? node.child[Node::Left] : node.child[Node::Right];
            Link(node.parent, SideOf(node), below);
            Balance(node.parent);
        } else {
            Node* heir = node.child[Node::Right]->End(Node::Left);
            Node* changed = heir->parent == &node ? heir : heir->parent;
            Link(heir->parent, SideOf(*heir), heir->child[Node::Right]);
            TakePlace(node, heir);
            Balance(changed);
        }
        Reset(node);
        return true;
    }

    void Clear()
    {
        for (Node* head = std::exchange(root, nullptr); head;) // from the leaves up
            if (Node* below = head->child[Node::Left] ? head->child[Node::Left] : head->child[Node::Right]) {
                head = below;
            } else {
                Node* above = head->parent;
                if (above)
                    above->child[SideOf(*head)] = nullptr;
                while (Node* member = head->next) {
                    head->next = member->next;
                    Reset(*member);
                }
                Reset(*head);
                head = above;
            }
    }

    std::int32_t Count() const { return Node::CountOf(root); }
    std::int32_t Height() const { return Node::HeightOf(root); }
    Node* GetMinimumElement() const { return root ? root->End(Node::Left) : nullptr; }
    Node* GetMaximumElement() const { return root ? root->End(Node::Right)->previous : nullptr; }
    Node* GetElementAt(std::int32_t index) const // null if out of range
    {
        Node* at = index >= 0 ? root : nullptr;
        while (at) {
            const std::int32_t before = Node::CountOf(at->child[Node::Left]);
            if (index < before) {
                at = at->child[Node::Left];
                continue;
            }
            index -= before;
            if (index < at->groupSize) {
                for (; index > 0; --index)
                    at = at->next;
                return at;
            }
            index -= at->groupSize;
            at = at->child[Node::Right];
        }
        return nullptr;
    }

    struct Iterator {
        Node* node;
        const T& operator*() const { return node->Value; }
        Iterator& operator++()
        {
            node = node->GetNext();
            return *this;
        }
        bool operator==(std::nullptr_t) const { return !node; }
    };
    Iterator begin() const { return {GetMinimumElement()}; }
    std::nullptr_t end() const { return nullptr; }

    // The first node of each group, level by level.
    std::vector<Node*> BreadthFirst() const
    {
        std::vector<Node*> found;
        if (root)
            found.push_back(root);
        for (std::size_t i = 0; i < found.size(); ++i)
            for (Node* below : std::to_array(found[i]->child))
                if (below)
                    found.push_back(below);
        return found;
    }
    // "4 2,2 6": the groups, level by level.
    std::string GetDebugString() const
    {
        std::string text;
        for (const Node* node : BreadthFirst()) {
            text += text.empty() ? "" : " ";
            for (; node; node = node->next)
                text += base::Concat(node->Value, node->next ? "," : "");
        }
        return text;
    }

private:
    static int Naturally(const T& a, const T& b) { return a < b ? -1 : b < a ? 1 : 0; }

    static int SideOf(const Node& node)
    {
        return node.parent && node.parent->child[Node::Right] == &node ? Node::Right : Node::Left;
    }
    void Link(Node* above, int side, Node* below)
    {
        (above ? above->child[side] : root) = below;
        if (below)
            below->parent = above;
    }
    void TakePlace(Node& of, Node* heir)
    {
        Link(of.parent, SideOf(of), heir);
        Link(heir, Node::Left, of.child[Node::Left]);
        Link(heir, Node::Right, of.child[Node::Right]);
    }
    void Join(Node& group, Node& node)
    {
        node.first = &group;
        node.previous = group.previous;
        group.previous->next = &node;
        group.previous = &node;
        ++group.groupSize;
        Balance(&group);
    }
    static void Reset(Node& node)
    {
        node.tree = nullptr;
        node.first = node.previous = &node;
        node.next = node.parent = node.child[Node::Left] = node.child[Node::Right] = nullptr;
        node.groupSize = node.height = node.count = 1;
    }

    static void Measure(Node& node)
    {
        const Node *left = node.child[Node::Left], *right = node.child[Node::Right];
        node.height = 1 + std::max(Node::HeightOf(left), Node::HeightOf(right));
        node.count = node.groupSize + Node::CountOf(left) + Node::CountOf(right);
    }
    // Moves the child on the heavier side up and the node down.
    Node& Rotate(Node& node, int heavier)
    {
        Node& riser = *node.child[heavier];
        Link(node.parent, SideOf(node), &riser);
        Link(&node, heavier, riser.child[!heavier]);
        Link(&riser, !heavier, &node);
        Measure(node);
        Measure(riser);
        return riser;
    }
    // Updates the tree above a changed node.
    void Balance(Node* node)
    {
        for (; node; node = node->parent) {
            Measure(*node);
            const auto lean = [](const Node& of, int side) {
                return Node::HeightOf(of.child[side]) - Node::HeightOf(of.child[!side]);
            };
            for (const int side : {Node::Left, Node::Right})
                if (lean(*node, side) > 1) {
                    if (lean(*node->child[side], !side) > 0)
                        Rotate(*node->child[side], !side);
                    node = &Rotate(*node, side);
                    break;
                }
        }
    }

    Comparison compare;
    Node* root = nullptr;
};

}
