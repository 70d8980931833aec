/*
 * Keeps a path of clickable names that wraps onto further lines when it gets too wide. Push adds a
 * name or shortens the path to one that is already there, and GoBack drops the last and runs the
 * action of the one before. A click just runs the action and leaves the path alone. Layout has to
 * follow a change, as it settles which crumb is last, and with it colours and arrows.
 */
#include "game/dialogs/collections/breadcrumb.h"

#include "engine/core/util/utils_font.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/kit.h"
#include "game/dialogs/collections/collection_colors.h"
#include "game/dialogs/collections/data_summary_utils.h"

namespace game
{

namespace
{

constexpr float arrowSize = 12, arrowGap = 4, gap = 8;

}

class Breadcrumb::Crumb : public engine::Drawable
{
public:
    Crumb(std::string_view name, Callback<void()> open)
        : open(std::move(open)),
          text(engine::AddLabel(*this, name, "Verdana16")),
          arrow(engine::AddIcon(*this, "WeeklyChallenge_Arrow", {arrowSize, arrowSize}))
    {
        arrow->SetTint(CollectionColors::Line);
        arrow->SetMouseEnabled(false);
        Events().MouseClick.Add(Bind<&Crumb::Open>(this));
        Events().MouseEnter.Add(Bind<&Crumb::Entered>(this));
        Events().MouseExit.Add(Bind<&Crumb::Left>(this));
    }

    const std::string& Name() const { return text->Text(); }
    void Open() { open(); }
    void Layout(bool last, float maxWidth)
    {
        isLast = last;
        // Room for the arrow is kept even on the last crumb, which hides it.
        text->SetTextAreaWidth(maxWidth - arrowGap - arrowSize);
        text->FitTextOnLines(1, engine::Utils::GetFontList(DataSummaryUtils::ScaledFont("Verdana16")));
        const Vector2 room = TextSize();
        Sprite().SetAsBox(std::int32_t(room.x), std::int32_t(room.y), Color::Clear);
        arrow->SetPosition({room.x + arrowGap, std::floor((room.y - arrowSize) / 2)});
        arrow->SetVisible(!isLast);
        // Picks the colour anew, as a crumb may have become the last one or ceased to be it.
        Left();
    }
    Vector2 Room() const { return TextSize() + Vector2{isLast ? 0 : arrowGap + arrowSize, 0}; }

private:
    Vector2 TextSize() const { return {std::ceil(text->TextWidth()), std::ceil(text->TextHeight())}; }
    void Entered() { text->SetTint(CollectionColors::TextOrange); }
    void Left() { text->SetTint(isLast ? Color::White : CollectionColors::BoxItemHighlightBlue); }

    Callback<void()> open;
    Ref<engine::Drawable> text;
    Ref<engine::UniformScaledGraphic> arrow;
    bool isLast = false;
};

void Breadcrumb::Push(std::string_view name, Callback<void()> open)
{
    // The name identifies a crumb. If it is found at index 1 of four, Cut(2) leaves two.
    const auto found = std::ranges::find(crumbs, name, &Crumb::Name);
    if (found != crumbs.end())
        return Cut(std::size_t(found - crumbs.begin()) + 1);
    crumbs.push_back(New<Crumb>(name, std::move(open)));
    addChild(crumbs.back());
}

void Breadcrumb::GoBack()
{
    if (crumbs.size() < 2)
        return;
    // Cut before opening: an action that pushes its own name then finds it at the end, and nothing
    // changes.
    Cut(crumbs.size() - 1);
    crumbs.back()->Open();
}

void Breadcrumb::Clear()
{
    Cut(0);
}

void Breadcrumb::Cut(std::size_t length)
{
    for (; crumbs.size() > length; crumbs.pop_back())
        crumbs.back()->RemoveFromParent();
}

void Breadcrumb::Layout(float maxWidth)
{
    size = {};
    Vector2 at;
    for (const Ref<Crumb>& crumb : crumbs) {
        crumb->Layout(crumb == crumbs.back(), maxWidth);
        const Vector2 room = crumb->Room();
        // The first test keeps a crumb that is too wide by itself from leaving an empty line. At
        // 300, two crumbs of 160 do not fit: the second would end at 168 + 160 = 328.
        if (at.x > 0 && at.x + room.x > maxWidth)
            at = {0, size.y};
        crumb->SetPosition(at);
        at.x += room.x + gap;
        size = {std::max(size.x, at.x - gap), at.y + room.y};
    }
}

}
