/*
 * Checks when the one GUIManager calls its listeners: changes made during a pass count from the
 * next one, and an owner that is gone is no longer called.
 */
#include "engine/display/gui_manager.h"

#include <gtest/gtest.h>

namespace engine
{

struct Field : base::Object {
    int passes = 0;
    Field* leavesWith = nullptr;
    void Pass()
    {
        ++passes;
        if (leavesWith) {
            GUIManager::Instance().Remove(leavesWith);
            GUIManager::Instance().Remove(this);
        }
    }
};

TEST(GUIManager, ChangesCountFromTheNextPass)
{
    GUIManager& manager = GUIManager::Instance();
    const auto a = base::New<Field>(), b = base::New<Field>(), never = base::New<Field>();
    for (Field* field : {a.Get(), b.Get(), never.Get()})
        manager.Add(field, base::Bind<&Field::Pass>(field));
    manager.Remove(never);
    // a removes b and itself during the first pass, yet b still gets its turn in it; the second
    // pass calls neither.
    a->leavesWith = b;
    manager.GUIEvent();
    manager.GUIEvent();
    EXPECT_EQ(a->passes, 1);
    EXPECT_EQ(b->passes, 1);
    EXPECT_EQ(never->passes, 0);

    manager.Add(b, base::Bind<&Field::Pass>(b));
    manager.Remove(b);
    manager.Add(b, base::Bind<&Field::Pass>(b));
    manager.GUIEvent();
    EXPECT_EQ(b->passes, 2);
}

TEST(GUIManager, ForgetsOwnersThatAreGone)
{
    GUIManager& manager = GUIManager::Instance();
    static int passes;
    passes = 0;
    base::Ref<Field> gone = base::New<Field>();
    manager.Add(gone, [] { ++passes; });
    manager.GUIEvent();
    // Once the last reference is dropped and swept, the second event must skip the listener, so
    // passes stays 1.
    gone = nullptr;
    base::Object::Sweep();
    manager.GUIEvent();
    EXPECT_EQ(passes, 1);
}

}
