/*
 * Extends the arrow picker with a button by which the player narrows the hero tag to one hero. The
 * choice lives in two places, the picker's Index and heroID, and Filter joins them into one string
 * that Init can read back. ShowHero brings button and text in line with both, so it follows each
 * change of either before OnFilterChanged tells the owner.
 */
#include "game/dialogs/shop3/filter_item.h"

#include "base/number.h"
#include "base/text.h"
#include "engine/display/scaling_text.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"

namespace game
{

namespace
{

const Symbol& heroKey = "hero"_sym;
constexpr std::string_view namedHero = "hero_";
constexpr float buttonSize = 26;

}

FilterItem::FilterItem() : heroButton(engine::AddButton(*picker, "Button_TinyBlue", "", {buttonSize, buttonSize}))
{
    heroButton->SetName("hero filter");
    heroButton->OnClick = Bind<&FilterItem::HeroButtonClicked>(this);
}

void FilterItem::Init(std::vector<Symbol> keys, std::string_view active)
{
    const bool named = active.starts_with(namedHero);
    TextArrowDisplayHorizontal::Init(std::move(keys), named ? heroKey : Symbol(active));
    OnChanged = Bind<&FilterItem::Changed>(this);
    // "hero_12" selects the tag "hero" with heroID 12. If no number can be read after the prefix,
    // it becomes 0 and any hero will do.
    heroID = named ? std::int32_t(base::ParseInteger(active.substr(namedHero.size())).value_or(0)) : 0;
    ShowHero();
}

bool FilterItem::IsForHeroes() const
{
    // The cast turns a negative Index into a huge number, so this one comparison rejects both
    // ends, and an empty list too.
    return std::size_t(Index) < FilterKeys.size() && FilterKeys[std::size_t(Index)] == heroKey;
}

std::string FilterItem::Filter() const
{
    if (std::size_t(Index) >= FilterKeys.size())
        return "";
    return IsForHeroes() && heroID > 0 ? base::Concat(namedHero, heroID)
                                       : std::string(FilterKeys[std::size_t(Index)].Text());
}

void FilterItem::Changed()
{
    // Moving to another tag forgets the hero, or he would still be named when the player comes
    // back to "hero".
    heroID = 0;
    ShowHero();
    OnFilterChanged();
}

void FilterItem::HeroButtonClicked()
{
    // The same button does both: with a hero named it drops him, otherwise it asks the owner for
    // one, who answers through SetHero.
    if (heroID > 0)
        SetHero(0);
    else
        OnHeroWanted(*this);
}

void FilterItem::SetHero(std::int32_t id)
{
    heroID = id;
    // ShowHero writes a text only if it finds a hero, so for id 0 the tag's own words have to be
    // put back here.
    SetIndex(Index);
    ShowHero();
    OnFilterChanged();
}

void FilterItem::ShowHero()
{
    heroButton->SetVisible(IsForHeroes());
    heroButton->SetIcon(heroID > 0 ? "CrossIcon" : "Icon_Details");
    if (const HeroDef* const hero = OstvarsGameDataSet::Instance().GetHeroDefByID(heroID))
        text->SetText(hero->Name());
    // Before the first Layout there is no width to fit the text into; Layout calls this again.
    if (width > 0)
        LayoutText(heroButton->Visible() ? buttonSize * scale : 0);
}

void FilterItem::Layout(float toWidth, float toScale)
{
    TextArrowDisplayHorizontal::Layout(toWidth, toScale);
    // Leaves 2 above and below: at scale 2 the button would be 52, but a background 40 high holds
    // it to 36.
    const float size = std::min(buttonSize * scale, background->Height() - 4);
    heroButton->SetDimensions(std::int32_t(size), std::int32_t(size));
    // Keeps a square as wide as the background is high free at the right end. With a width of 220
    // that button starts at 144.
    heroButton->SetPosition({width - background->Height() - size, (background->Height() - size) / 2});
    ShowHero();
}

bool FilterItem::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (button != engine::GamepadButton::A || mode != engine::GamepadButtonMode::Down || !IsForHeroes())
        return false;
    HeroButtonClicked();
    return true;
}

}
