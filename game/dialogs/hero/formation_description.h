#pragma once

#include "base/subscriptions.h"
#include "engine/display/node/drawable.h"
#include "game/dialogs/hero/formation_ability_description_content_generator.h"

namespace game
{

// The description of a group of effects: its name, whom it comes from, and a text that follows its amounts.
class FormationDescription : public engine::Drawable
{
public:
    using CategoryType = FormationAbilityDescriptionContentGenerator::CategoryType;
    using EffectGroup = FormationAbilityDescriptionContentGenerator::EffectGroup;

    FormationDescription();
    // Without a callback it is only measured, and follows nothing.
    void Init(const EffectGroup&, CategoryType, OstvarsGameController&, Hero&, std::int32_t width,
        Callback<void()> onHeightChanged);
    void Clear(); // follows nothing any more
    void Layout(std::int32_t width);
    float BoxHeight() const { return boxHeight; }

private:
    void ShowTitle();
    void ShowArrow(); // of the effect that is told first
    void ShowDescription();
    void PlaceParts();
    void Update();

    Ref<engine::Drawable> buffIcon;
    Ref<engine::Drawable> line;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> giver;
    Ref<engine::Drawable> description;
    EffectGroup effects;
    CategoryType category{};
    Hero* hero = nullptr;
    Callback<void()> heightChanged;
    float boxHeight = 0;
    base::Subscriptions listen;
};

// "Gives" or "Receives" on a green band.
class FormationDescriptionHeader : public engine::Drawable
{
public:
    FormationDescriptionHeader();
    void Init(std::int32_t width, FormationDescription::CategoryType);
    float BoxHeight() const { return boxHeight; }

private:
    Ref<engine::Drawable> upperBand;
    Ref<engine::Drawable> lowerBand;
    Ref<engine::Drawable> text;
    float boxHeight = 0;
};

}
