#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

enum class SumQueuedMode { Damage, UniqueHits, ArmorHits };

// One hit that is on its way to a monster. The attack keeps it, to take it back when the hit lands.
class QueuedDamageToken : public base::Object
{
public:
    Quad Amount;
    std::int32_t NumUniqueHits = 0;
    Weak<game::Target> Source;
    Weak<game::Target> Target;
    double TimeLeft = 0; // seconds until it is dropped
    AttackDef* Attack = nullptr;
};

// All damage that is on its way to a monster. A field of the monster.
class QueuedDamageHelper : public base::Object
{
public:
    explicit QueuedDamageHelper(Monster& monster) : monster(monster) { }
    void QueueDamage(Ref<QueuedDamageToken>);
    bool UnqueueDamage(QueuedDamageToken*); // false if it isn't there
    Quad GetQueuedDamage(SumQueuedMode) const;
    void ClearQueuedDamage() { tokens.Clear(); }
    void Update(float elapsed);
    std::string GetDebugInfo() const;

private:
    Monster& monster;
    Set<Ref<QueuedDamageToken>> tokens;
};

}
