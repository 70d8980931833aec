#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// An upgrade of a hero: its kind, the level that it needs, and what it does. Grey until it is bought.
class HeroInfoLevelUpgradeItem : public engine::Drawable
{
public:
    explicit HeroInfoLevelUpgradeItem(float width = 288);
    std::string LevelWord; // before the number; set it before Init
    // With a title of its own, or else the name of the specialization or of the upgrade. Without a hero the amounts
    // leave out what only that hero gets more of.
    void Init(const UpgradeDef&, OstvarsGameController*, Hero*, std::string_view title = {});
    void InitChoice(const UpgradeDef& option); // of a specialization that the player has still to choose
    float Height() const override;

private:
    void Show(const UpgradeDef&, std::string_view name, std::string_view words);

    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> description;
    Ref<engine::Drawable> level;
};

}
