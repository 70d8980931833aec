#include "game/console/menu/console_sections.h"

#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"

namespace game
{

namespace
{

constexpr float gap = 40, step = 160, scrollSpeed = 0.3f;

}

ConsoleSections::ConsoleSections() : list(New<List>())
{
    list->DisplayItemSource = Bind(this, [](ConsoleSection* const& section) { return Ref(section); });
    list->DisplayItemReturn = Bind(this, [](ConsoleSection*) {}); // they stay what they are
    addChild(list);
}

void ConsoleSections::SetSections(std::vector<Ref<ConsoleSection>> shown)
{
    for (const Ref<ConsoleSection>& section : sections)
        section->OnResized = nullptr;
    sections = std::move(shown);
    for (const Ref<ConsoleSection>& section : sections)
        section->OnResized = Bind<&ConsoleSections::Measure>(this);
    FillList();
    list->SetScrollPercent(0, true);
}

void ConsoleSections::Layout(std::int32_t newWidth, std::int32_t height)
{
    width = newWidth;
    list->Layout(width, height, 1, {0, gap}, false);
    FillList();
}

void ConsoleSections::FillList()
{
    list->Clear();
    if (width == 0)
        return;
    for (const Ref<ConsoleSection>& section : sections) {
        section->Layout(width);
        list->AddItem(section, width, std::int32_t(std::ceil(section->Height())));
    }
    list->Refresh();
    list->ScrollPane().EnsureScrollPositionValid();
    list->ShowBarIfNeeded();
}

void ConsoleSections::Measure()
{
    for (auto* const item : list->ScrollPane().Items())
        item->SetHeight(std::ceil(item->Data()->Height()));
    list->Refresh();
    list->ShowBarIfNeeded();
}

void ConsoleSections::ScrollTo(ConsoleSection& section, bool instant)
{
    const auto place = std::ranges::find(sections, &section, &Ref<ConsoleSection>::Get);
    if (place != sections.end())
        list->ScrollPane().ScrollToIndex(std::int32_t(place - sections.begin()), instant);
}

// --- Gamepad

engine::GamepadElements ConsoleSections::Elements() const
{
    engine::GamepadElements all;
    for (const Ref<ConsoleSection>& section : sections)
        std::ranges::copy(engine::GamepadManager::Instance().GetAllChildrenElements(*section), std::back_inserter(all));
    return all;
}

bool ConsoleSections::OnAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    if (axis == engine::GamepadAxis::RightStick && mode == engine::GamepadAxisMode::Sustain)
        return list->ScrollByGamepad(stick.y * scrollSpeed);
    if (axis != engine::GamepadAxis::LeftStick || mode != engine::GamepadAxisMode::Impulse)
        return false;
    if (!engine::GamepadManager::Instance().Moved(stick, false) && std::abs(stick.y) > std::abs(stick.x))
        list->ScrollPixelAmount(std::int32_t(stick.y > 0 ? -step : step), false);
    return true;
}

}
