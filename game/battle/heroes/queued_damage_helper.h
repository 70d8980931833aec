#pragma once

#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

enum class SumQueuedMode { Damage, UniqueHits, ArmorHits };

// Damage on its way; the helper is a field of each monster.
class QueuedDamageToken : public base::Object
{
public:
    Quad Amount;
    std::int32_t NumUniqueHits = 0;
    Weak<game::Target> Source;
    Weak<game::Target> Target;
    double TimeLeft = 0;
    AttackDef* Attack = nullptr;
};

class QueuedDamageHelper : public base::Object
{
public:
    void QueueDamage(Ref<QueuedDamageToken>);
    bool UnqueueDamage(QueuedDamageToken*);
    Quad GetQueuedDamage(SumQueuedMode) const;
    void ClearQueuedDamage();
    void Update(float);
    std::string GetDebugInfo() const;
};

}
