#pragma once

#include "engine/display/node/drawable.h"
#include "game/app/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// The effect of a hero's upgrade, or when it comes.
class UpgradeTip : public engine::Drawable
{
public:
    // The upgrades to describe. Upgrades of the same level are a choice: they share a tip.
    struct Choice {
        UpgradeDef* Upgrade;
        bool Specialization; // still to be chosen
        bool DependsOnPreviousSection;
    };
    static std::vector<Choice> ChoicesOf(const Hero&, QuellaneGameInstance&);

    UpgradeTip();
    virtual void Init(UpgradeDef&, Hero*, bool specialization, bool dependsOnPreviousSection);
    virtual void Layout(std::int32_t width, std::int32_t height);
    std::int32_t GetHeight() const;

protected:
    Ref<engine::Drawable> background;
    Ref<engine::Drawable> unlockedIcon;
    Ref<engine::Drawable> lockedIcon;
    Ref<engine::Drawable> requirementText;
    Ref<engine::Drawable> descriptionText;
};

}
