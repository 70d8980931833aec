/*
 * A selector in two layers: a base without template parameters keeps the index, the buttons and
 * the layout, while the template on top holds the values. Whenever the base shows an index it
 * calls TakeValue, and the template answers with the text and stores the value in
 * CurrentlySelectedValue as well, so that is up to date before onChange runs. Init must come
 * first, since it brings the values that indices refer to.
 */
#pragma once

#include "base/text.h"
#include "engine/display/node/drawable.h"
#include "engine/names.h"
#include "engine/ui/widgets/hover_keys.h"

namespace engine
{

class DrawableButton;

// The buttons and the text of ButtonScrollable.
class ButtonScrollableBase : public Drawable
{
public:
    void Layout(std::int32_t width, std::int32_t height);
    void SetCurrentIndex(std::int32_t to);
    std::int32_t SpaceBetweenButtonsAndBackground = 10;

protected:
    ButtonScrollableBase();
    void Start(std::int32_t count, std::int32_t first, bool loop, std::string_view font);
    virtual std::string TakeValue(std::int32_t index) = 0; // returns its text
    Callback<void()> onChange;

private:
    void Show();
    void Step(std::int32_t by);
    void NextClicked() { Step(1); }
    void PrevClicked() { Step(-1); }
    bool KeyPressed(platform::KeyCode key);

    Ref<Drawable> background;
    Ref<DrawableButton> next;
    Ref<DrawableButton> prev;
    Ref<Drawable> nextIcon;
    Ref<Drawable> prevIcon;
    Ref<Drawable> text;
    std::string font;
    std::int32_t count = 0;
    std::int32_t current = 0;
    bool loops = false;
    // Kept from the last Layout, because a new text has another width and Show has to centre it
    // again.
    std::int32_t lastWidth = 0;
    std::int32_t lastHeight = 0;
    HoverKeys keys;
};

// Shows one of several values, with buttons to its neighbours.
template <class T>
class ButtonScrollable : public ButtonScrollableBase
{
public:
    // Without `toText` values are written as they are. With `loop` the first follows the last.
    void Init(std::vector<T> all, std::int32_t firstIndex, bool loop, std::string_view font,
        Callback<void()> changed = {}, Callback<std::string(const T&)> toText = {})
    {
        // Start just logs an error for size 0, so values and callbacks of an earlier Init stay in
        // use.
        if (all.empty())
            return Start(0, 0, loop, font);
        values = std::move(all);
        onChange = std::move(changed);
        valueToText = std::move(toText);
        // Comes last, as it already calls TakeValue, which reads the values and valueToText.
        Start(std::int32_t(values.size()), firstIndex, loop, font);
    }
    T CurrentlySelectedValue = {};

private:
    std::string TakeValue(std::int32_t index) override
    {
        CurrentlySelectedValue = values[std::size_t(index)];
        // A type that Concat can't take has no fallback, so it needs a `toText`.
        if constexpr (requires(const T& value) { base::Concat(value); })
            if (!valueToText)
                return base::Concat(CurrentlySelectedValue);
        return valueToText(CurrentlySelectedValue);
    }

    std::vector<T> values;
    Callback<std::string(const T&)> valueToText;
};

}
