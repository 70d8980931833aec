#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// A row of the welcome back: an icon, a text, and perhaps a small line below.
class WelcomeBackPanel : public engine::Drawable
{
public:
    enum class Style { Framed, Filled };

    WelcomeBackPanel();
    void Init(std::string_view icon, std::string_view text, Style, std::string_view underText = {});
    // For an automation core that ended adventures: "21 to 80 > 3 Resets > 1 to 45".
    void InitTikkorResets(const NotificationDef&);
    void Layout(std::int32_t width);
    float Height() const override { return height; }

private:
    float LayoutChain(float width, float top);

    Ref<engine::Drawable> background;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> text;
    Ref<engine::Drawable> underText;
    std::vector<Ref<engine::Drawable>> chain; // none unless there were resets
    Style style{};
    float height = 0;
};

}
