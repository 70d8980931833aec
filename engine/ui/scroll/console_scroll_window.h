#pragma once

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "engine/ui/scroll/scroll_window.h"

namespace engine
{

// A list's part in gamepad navigation. In its dialog it is one element; A enters it, and then its nodes are the
// elements, the selected one in the middle of the view, until B leaves it.
class ConsoleScrollFocus : public IGamepadElementOwner, public IGamepadElement
{
public:
    Callback<void(bool)> OnSelected;
    Callback<void()> OnEnterFocus;
    Callback<void()> OnExitFocus;
    bool SnaplessScroll = false; // the stick scrolls, nodes aren't elements
    bool Reactive = false; // takes the stick while merely selected

    GamepadElements GetAllGamepadElements() const override;
    IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerButton(GamepadButton button, GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(GamepadAxis axis, GamepadAxisMode mode, Vector2 stick) override;
    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(GamepadButton button, GamepadButtonMode mode) override;
    bool OnGamepadAxis(GamepadAxis axis, GamepadAxisMode mode, Vector2 stick) override;

protected:
    explicit ConsoleScrollFocus(ScrollWindowBase& list) : list(list) { list.GlidesToSelection = false; }
    ~ConsoleScrollFocus() = default;
    void GiveFocusBack();
    static void Focus(IGamepadElement& node);
    static IGamepadElementOwner* OwnerThatSelects(const IGamepadElement& node);
    static void SelectFor(IGamepadElementOwner& owner, IGamepadElement& node);
    void Shown(IGamepadElement& node);
    void Returned(IGamepadElement& node);

private:
    ScrollWindowBase& list;
    std::vector<Weak<IGamepadElement>> active; // nodes in view, the first shown in front
};

// A list whose nodes can be selected with a gamepad. TClip is an IGamepadElement.
template <class TData, class TClip>
class ConsoleScrollWindow : public ScrollWindow<TData, TClip>, public ConsoleScrollFocus
{
public:
    ConsoleScrollWindow() : ConsoleScrollFocus(static_cast<ScrollWindowBase&>(*this))
    {
        this->Events().Deactivated.Add(Bind<&ConsoleScrollWindow::Closed>(this));
    }
    base::Object& AsObject() override { return *this; }
    // Replaces all. The gamepad's selection stays on its entry, or on the one in its place if that isn't in view now.
    void SetItems(std::span<const TData> data, std::int32_t itemWidth, std::int32_t itemHeight)
    {
        Weak<IGamepadElementOwner> owner;
        std::optional<TData> selected;
        std::size_t place = 0; // among those in view
        for (const auto* const item : this->ScrollPane().Items())
            if (!owner && item->Clip()) {
                owner = OwnerThatSelects(*item->Clip());
                selected = item->Data();
                place += owner ? 0 : 1;
            }
        ScrollWindow<TData, TClip>::SetItems(data, itemWidth, itemHeight);
        const std::vector<TClip*> nodes = this->ShownRows();
        if (!owner || nodes.empty())
            return;
        const auto* const same = this->ScrollPane().FindItem(*selected);
        SelectFor(*owner, same && same->Clip() ? *same->Clip() : *nodes[std::min(place, nodes.size() - 1)]);
    }
    // For a list that was filled anew: its nodes stand for others now. `wanted` tells by the data which one it is.
    template <class Wanted>
    void SelectNode(const Wanted& wanted)
    {
        for (auto* const item : this->ScrollPane().Items())
            if (item->Clip() && wanted(item->Data()))
                Focus(*item->Clip());
    }

protected:
    Ref<TClip> GetItem(const TData& data) override
    {
        Ref<TClip> node = ScrollWindow<TData, TClip>::GetItem(data);
        if (node)
            Shown(*node);
        return node;
    }
    void ReturnItem(TClip* node) override
    {
        Returned(*node);
        ScrollWindow<TData, TClip>::ReturnItem(node);
    }

private:
    void Closed() { GiveFocusBack(); } // with its dialog, perhaps while it is entered
};

}
