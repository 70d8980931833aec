#pragma once

#include "engine/names.h"

namespace engine
{

// RecycledScrollItem<TData, TClip>: one entry of a list; its node exists only while it is in view.
template <class TData, class TClip>
class RecycledScrollItem : public base::Object
{
public:
    RecycledScrollItem(TData, std::int32_t width, std::int32_t height, Callback<Ref<TClip>(const TData&)> source,
        Callback<void(TClip*)> giveBack);
    const TData& Data() const;
    void SetData(TData); // the node shown stays as it is
    TClip* Clip() const; // none out of view
    bool HasClip() const;
    TClip* GetDrawable() const; // makes it
    float X() const;
    void SetX(float to);
    float Y() const;
    void SetY(float to);
    float Width() const;
    void SetWidth(float to);
    // Sizes count at the next layout.
    float Height() const;
    void SetHeight(float to);
};

}
