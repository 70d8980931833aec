#pragma once

#include "engine/display/drawable_button.h"
#include "engine/ui/dialogs/dialog_manager.h"

#include <gtest/gtest.h>

namespace game
{

// Dialogs open on layers of this node, as they do on those of the game's screen.
inline void MakeDialogLayers(engine::Drawable& root)
{
    engine::DialogManager& manager = engine::DialogManager::Instance();
    for (const auto set : {&engine::DialogManager::SetUILayer, &engine::DialogManager::SetTooltipLayer,
             &engine::DialogManager::SetMidLayer, &engine::DialogManager::SetTutorialLayer,
             &engine::DialogManager::SetOverLayer}) {
        const auto layer = base::New<engine::Drawable>();
        root.addChild(layer);
        (manager.*set)(*layer);
    }
    manager.Enable();
}

// A visible one with this name or label.
inline engine::DrawableButton* FindButton(engine::Drawable& in, std::string_view nameOrLabel)
{
    if (!in.Visible())
        return nullptr;
    if (auto* const button = dynamic_cast<engine::DrawableButton*>(&in);
        button && (button->Name() == nameOrLabel || (button->GetText() && button->GetText()->Text() == nameOrLabel)))
        return button;
    for (engine::Drawable* const child : in.GetAllChildren())
        if (engine::DrawableButton* const found = FindButton(*child, nameOrLabel))
            return found;
    return nullptr;
}

inline bool CanClick(engine::Drawable& in, std::string_view nameOrLabel)
{
    const engine::DrawableButton* const button = FindButton(in, nameOrLabel);
    return button && button->Enabled();
}

// Fails the test if nobody could.
inline void Click(engine::Drawable& in, std::string_view nameOrLabel)
{
    ASSERT_TRUE(CanClick(in, nameOrLabel)) << nameOrLabel;
    FindButton(in, nameOrLabel)->Clicked();
}

// A visible node that shows this text.
inline engine::Drawable* FindText(engine::Drawable& in, std::string_view text)
{
    if (!in.Visible())
        return nullptr;
    if (in.Text() == text)
        return &in;
    for (engine::Drawable* const child : in.GetAllChildren())
        if (engine::Drawable* const found = FindText(*child, text))
            return found;
    return nullptr;
}

// Whether it or a visible node below it says so.
inline bool Shows(const engine::Drawable& in, std::string_view text)
{
    const auto children = in.GetAllChildren();
    return in.Visible() && (in.Text() == text || std::ranges::any_of(children, [&](const engine::Drawable* child) {
        return Shows(*child, text);
    }));
}

}
