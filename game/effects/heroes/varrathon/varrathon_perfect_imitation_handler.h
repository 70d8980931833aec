#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/generic/held_animation.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// After his ultimate he is a monster for a while: stronger, but without base attacks. Then he plays the rest of the
// ultimate. The account remembers the kinds of monsters.
class VarrathonPerfectImitationHandler : public BaseActiveEffectKeyHandler
{
public:
    static constexpr std::int32_t TransitionFrame = 13; // of the ultimate: then he changes

    VarrathonPerfectImitationHandler();
    Ref<MonsterDef> ChooseMonster() const; // from the field, else from the adventure; or none
    void Imitate(MonsterDef&);
    const std::optional<std::string>& ImitationName() const { return name; } // none: he is himself
    // Raised when an imitation begins, begins anew or ends; in any party.
    static Event<void(VarrathonPerfectImitationHandler&)>& OnImitationChanged()
    {
        static Event<void(VarrathonPerfectImitationHandler&)> event;
        return event;
    }

    static std::string GetPerfectImitationTargetName(Hero*); // or "None"
    static bool IsPerfectImitationActive(Hero*);
    static std::int32_t GetPerfectImitationTimer(Hero*); // seconds

protected:
    void AddEffect() override { }
    void RemoveEffect() override;

private:
    void Remember(const MonsterDef&);
    void End();
    void Tell();
    EffectKeyHandler* Buff() const; // or none

    std::optional<std::string> name;
    engine::SimpleTimer time;
    const Ref<AnimationSequencesDef> ownPoses;
    HeldAnimation wayBack;
};

}
