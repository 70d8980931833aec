#pragma once

#include "engine/ui/scroll/scroll_entry.h"

namespace engine
{

// An entry of a list. Its node is borrowed from the list's owner while the entry is in view.
template <class TData, class TClip>
class RecycledScrollItem : public ScrollEntry
{
public:
    using Source = Callback<Ref<TClip>(const TData&)>; // may return none; it is asked again later
    using Return = Callback<void(TClip*)>;

    RecycledScrollItem(TData data, std::int32_t width, std::int32_t height, Source source, Return giveBack)
        : ScrollEntry(float(width), float(height)),
          data(std::move(data)),
          source(std::move(source)),
          giveBack(std::move(giveBack))
    {
    }

    const TData& Data() const { return data; }
    void SetData(TData to) { data = std::move(to); } // the node shown stays as it is
    TClip* Clip() const { return static_cast<TClip*>(clip.Get()); } // null out of view
    TClip* GetDrawable() { return static_cast<TClip*>(EnsureClip()); } // makes it

private:
    Ref<Drawable> AskForClip() override { return source(data); }
    void GiveBack(Drawable& lent) override { giveBack(static_cast<TClip*>(&lent)); }

    TData data;
    Source source;
    Return giveBack;
};

}
