#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// An adventure in the list of those at a place. Variants hang below the adventure that they belong to.
class LocationAdventureListItem : public engine::Drawable, public engine::IGamepadElement
{
public:
    static std::int32_t HeightOf(const AdventureDef&);

    LocationAdventureListItem();
    base::Object& AsObject() override { return *this; }

    void Init(QuellaneGameInstance&, AdventureDef&, Callback<void(AdventureDef&)> onSelect, bool isNotFirstVariant);
    void Layout(std::int32_t width, std::int32_t height);
    void SetBounds(const engine::Drawable& list) { bounds = &list; } // the pointer counts only in it
    void SetSelected(bool to);
    AdventureDef* CurrentDef() const { return adventure; }
    void Clicked();

    bool OnGamepadSelectionChanged(bool selected) override;
    const engine::Drawable* RingedPart() const override { return background; } // without the arrow to the row above
    void StopHighlightInstant();

private:
    enum class Status { Ready, Locked, Complete };

    void ShowTexts();
    void ShowDifficulty(AdventureDifficulty);
    void ShowLook();
    void MouseOver();
    void MouseExit();
    bool WithinBounds() const;

    Ref<engine::Drawable> background;
    Ref<engine::Drawable> shine; // in the colour of the difficulty
    Ref<engine::UniformScaledGraphic> picture;
    Ref<engine::Drawable> nameText;
    Ref<engine::Drawable> difficultyIcon;
    Ref<engine::Drawable> difficultyText;
    Ref<engine::UniformScaledGraphic> statusIcon;
    Ref<engine::Drawable> indentArrow;
    Ref<engine::Drawable> focusFrame; // only on consoles
    engine::SimpleTween focusFade;

    Ref<AdventureDef> adventure;
    Callback<void(AdventureDef&)> onSelect;
    Weak<const engine::Drawable> bounds;
    Color difficultyColor;
    Status status{};
    bool isVariant = false;
    bool isFirstVariant = false;
    bool selected = false;
    bool hovered = false;
};

}
