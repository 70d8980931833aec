/*
 * Declares a seat that is reused for different players: Init can be called again at any refresh.
 */
#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/display_tree.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// A seat of the lobby. The leader can free those of others.
class TrialsLobbyPlayerDisplay : public engine::Drawable
{
public:
    TrialsLobbyPlayerDisplay();
    void Init(TrialsPlayerDef& shown);
    void Layout(std::int32_t width, std::int32_t height);
    // Called after the confirmation, and only if the player's name is still the one asked about.
    Callback<void(TrialsPlayerDef&)> OnKick;
    engine::DrawableButton& KickButton() const { return *kickButton; }

private:
    void AskToKick();

    Ref<engine::Drawable> frame;
    Ref<engine::UniformScaledGraphic> leaderIcon;
    Ref<engine::UniformScaledGraphic> readyIcon;
    Ref<engine::Drawable> name;
    Ref<engine::DrawableButton> kickButton;
    // Not owned; set by Init, which has to run before a click can be handled.
    TrialsPlayerDef* player = nullptr;
};

}
