/*
 * Checks how long objects live: losing the last Ref only makes an object ready to die, and
 * Object::Sweep then destroys it and reports how many went. Weak pointers show from outside
 * whether an object is still there. The tests count objects across the process, so each has to
 * leave none of its own behind in a way that disturbs the next.
 */
#include "base/callback.h"
#include "base/event.h"
#include "base/object.h"
#include "base/singleton.h"

#include <gtest/gtest.h>
#include <random>
#include <set>

using namespace base;

namespace
{

struct Part : Object {
};
// Contains one object by value and can own another of its kind, which gives the tests both a part
// and a chain.
struct Whole : Object {
    Part part;
    Ref<Whole> next;
};

TEST(Object, LivesUntilTheSweepAfterItsLastRef)
{
    Ref<Whole> whole = New<Whole>();
    const Weak<Whole> weak = whole;
    // A plain pointer keeps nothing alive, but it stays usable until the sweep, which is what
    // allows the revival below.
    Whole* plain = whole;
    whole = nullptr;
    EXPECT_EQ(weak, plain) << "nothing dies during a pass";
    whole = plain; // revived
    EXPECT_EQ(Object::Sweep(), 0u);
    EXPECT_EQ(weak, plain);
    whole = nullptr;
    EXPECT_EQ(Object::Sweep(), 1u);
    EXPECT_EQ(weak, nullptr);
}

TEST(Object, AMissingOneIsAnErrorThatCanBeCaught)
{
    // The only Ref is a temporary that ends with this statement, so the next sweep takes the
    // object.
    const Weak<Whole> gone = New<Whole>();
    Object::Sweep();
    const Ref<Whole> none;
    EXPECT_THROW((void)gone->next, MissingObject);
    EXPECT_THROW((void)*gone, MissingObject);
    EXPECT_THROW((void)*none, MissingObject);
    try {
        (void)none->next;
        FAIL();
    } catch (const std::exception& error) {
        EXPECT_TRUE(std::string_view(error.what()).ends_with("Whole")) << error.what();
    }
}

TEST(Object, APartKeepsItsWhole)
{
    Ref<Whole> whole = New<Whole>();
    const Weak<Whole> weak = whole;
    // The part lies inside the memory of its whole, so a Ref to it has to hold the whole.
    Ref<Part> part = &whole->part;
    whole = nullptr;
    Object::Sweep();
    EXPECT_NE(weak, nullptr);
    part = nullptr;
    Object::Sweep();
    EXPECT_EQ(weak, nullptr);
}

TEST(Object, TheSweepFollowsWhatAnObjectOwned)
{
    Ref<Whole> first = New<Whole>();
    Whole* last = first;
    for (int i = 0; i < 10000; ++i)
        last = last->next = New<Whole>();
    EXPECT_EQ(Object::Count<Whole>(), 10001u);
    first = nullptr;
    // Each link loses its owner only during the sweep, yet a single call must take the whole
    // chain.
    EXPECT_EQ(Object::Sweep(), 10001u);
}

TEST(Object, ANewLifeIsAnotherObjectToWeakButKeepsItsSubscriptions)
{
    struct Listener : Object {
        int heard = 0;
        void Hear() { ++heard; }
    };
    const Ref<Listener> lent = New<Listener>();
    Event<void()> event;
    event.Add(Bind<&Listener::Hear>(lent));
    const Weak<Listener> before = lent;
    const Identity identity = lent->GetIdentity();
    // The memory and the count of listeners stay, but the identity grows, so older Weak pointers
    // no longer match.
    lent->BeginNextLife();
    EXPECT_EQ(before, nullptr);
    EXPECT_FALSE(before == Weak<Listener>(lent));
    EXPECT_GT(lent->GetIdentity(), identity);
    event();
    EXPECT_EQ(lent->heard, 1);
}

TEST(Object, AThrowingConstructorLeavesNothing)
{
    struct Unlucky : Object {
        Unlucky()
        {
            // The count rises and falls back to zero before the constructor throws. The sweep must
            // not come upon this object afterwards.
            Ref<Unlucky> self = this;
            self = nullptr;
            throw 1;
        }
    };
    EXPECT_THROW(New<Unlucky>(), int);
    EXPECT_EQ(Object::Sweep(), 0u);
    EXPECT_NE(New<Whole>()->part.GetIdentity(), Identity());
}

// Owners and owned, made and dropped at random: exactly what can be reached stays.
TEST(Object, LivesAsLongAsItIsReached)
{
    struct Node : Object {
        std::vector<Ref<Node>> owned;
        Part part;
    };
    std::mt19937 random(8);
    std::vector<Weak<Node>> nodes;
    std::vector<Ref<Node>> roots;
    std::vector<Ref<Part>> parts; // of any node
    for (int step = 0; step < 3000; ++step) {
        const Ref<Node> made = New<Node>();
        nodes.push_back(made);
        // This may be null, since the node picked may have died in an earlier sweep.
        Node* owner = nodes[random() % nodes.size()];
        // An owner is older than what it owns, so no cycle can form that would keep itself alive.
        if (owner && owner != made && random() % 3)
            owner->owned.push_back(made);
        else
            (random() % 8 ? void(roots.push_back(made)) : void(parts.emplace_back(&made->part)));
        if (random() % 4 == 0 && !roots.empty())
            roots.erase(roots.begin() + static_cast<std::ptrdiff_t>(random() % roots.size()));
        if (random() % 20 == 0 && !parts.empty())
            parts.pop_back();
        // Only about one step in ten sweeps, so several changes pile up in between.
        if (random() % 10)
            continue;
        Object::Sweep();
        // From here the test works out by itself what is reachable, walking from the roots and
        // from the nodes whose parts are held.
        std::set<Node*> reached;
        std::vector<Node*> open(roots.begin(), roots.end());
        for (Node* node : nodes)
            if (node && std::find(parts.begin(), parts.end(), &node->part) != parts.end())
                open.push_back(node);
        while (!open.empty()) {
            Node* node = open.back();
            open.pop_back();
            // The newest node is held by the local Ref and is added after the walk. A node already
            // seen is not opened again.
            if (node != made && reached.insert(node).second)
                open.insert(open.end(), node->owned.begin(), node->owned.end());
        }
        reached.insert(made);
        // Equal counts, together with each living node being a reached one, show that both sets
        // are the same.
        ASSERT_EQ(Object::Count<Node>(), reached.size());
        for (Node* node : nodes)
            ASSERT_TRUE(!node || reached.contains(node));
    }
}

TEST(Singleton, IsMadeOnDemandAndReplacedByATest)
{
    struct Service : Object, Singleton<Service> {
        virtual int Answer() const { return 1; }
    };
    struct Other : Service {
        int Answer() const override { return 2; }
    };
    EXPECT_EQ(Service::Existing(), nullptr);
    EXPECT_EQ(Service::Instance().Answer(), 1);
    Service::Install(New<Other>());
    EXPECT_EQ(Service::Instance().Answer(), 2);
    Object::Sweep();
    // The replaced service is gone, and the one left is counted although its type is derived from
    // Service.
    EXPECT_EQ(Object::Count<Service>(), 1u);
    AnySingleton::DropAll();
    EXPECT_EQ(Service::Existing(), nullptr);
    // After the drop a plain Service is made anew, not the installed kind.
    EXPECT_EQ(Service::Instance().Answer(), 1);
}

}
