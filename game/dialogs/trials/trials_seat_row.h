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

// A row with the pictures of a role and of the hero who takes it, and three lines about them. Its users add what they
// need on its right.
class TrialsSeatRow : public engine::Drawable
{
public:
    enum class Look : std::int32_t { Free, Taken, Own };

    TrialsSeatRow();
    void SetLook(Look look);
    void ShowPictures(const TrialsRoleDef* role, const HeroDef* hero); // none: an empty place
    void Layout(std::int32_t width, std::int32_t height);
    float Height() const override { return size.y; }

protected:
    void PlaceLines(); // after they have changed

    Ref<engine::Drawable> frame;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> second;
    Ref<engine::Drawable> third;
    Vector2 size;

private:
    struct Picture {
        Ref<engine::Drawable> ground;
        Ref<engine::UniformScaledGraphic> icon;
    };
    Picture AddPicture();
    static void Show(const Picture& picture, std::int32_t graphicID, std::string_view empty);

    Picture rolePicture;
    Picture heroPicture;
};

}
