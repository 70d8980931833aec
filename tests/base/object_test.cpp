#include "base/callback.h"
#include "base/event.h"
#include "base/object.h"

#include <gtest/gtest.h>

using namespace base;

namespace
{

struct Part : Object {
};
struct Whole : Object {
    Part part;
    Ref<Whole> next;
};

TEST(Object, LivesUntilTheSweepAfterItsLastRef)
{
    Ref<Whole> whole = New<Whole>();
    const Weak<Whole> weak = whole;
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

TEST(Object, APartKeepsItsWhole)
{
    Ref<Whole> whole = New<Whole>();
    const Weak<Whole> weak = whole;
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
            Ref<Unlucky> self = this;
            self = nullptr;
            throw 1;
        }
    };
    EXPECT_THROW(New<Unlucky>(), int);
    EXPECT_EQ(Object::Sweep(), 0u);
    EXPECT_NE(New<Whole>()->part.GetIdentity(), Identity());
}

}
