#include "game/hud/notices/welcome_back_inventory_panel.h"

#include "base/text.h"
#include "engine/display/outline_text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"

namespace game
{

namespace
{

constexpr Color bannerTint{0.7058824f, 0.827451f, 0.9882353f, 1}, outline{0.21568628f, 0.27450982f, 0.3529412f, 1};
constexpr float padding = 5;

}

WelcomeBackInventoryPanel::WelcomeBackInventoryPanel(std::string_view amount)
    : background(engine::AddPanel(*this, engine::IsConsole() ? "ConsoleBorder" : "BGThin")),
      icon(engine::AddIcon(*this, "", {1, 1})),
      banner(engine::AddPanel(*this, "Shop2ButtonBanner")),
      text(New<engine::OutlineText>(1.f, 1.f, Color::White, outline))
{
    banner->SetTint(bannerTint);
    text->SetText(base::Concat('x', amount), "Zhavarr18");
    addChild(text);
}

void WelcomeBackInventoryPanel::Layout(float size)
{
    background->SetWidth(size);
    background->SetHeight(size);
    icon->SetSize(size - 2 * padding, size - 2 * padding);
    icon->SetPosition({padding, padding});
    text->SetPosition({size - text->TextWidth() - padding, size - text->TextHeight() - padding});
    banner->SetWidth(text->TextWidth() + 15);
    banner->SetPosition({size - banner->Width() + 2, text->Y() + (text->TextHeight() - banner->Height()) / 2 + 3});
}

}
