#pragma once

#include "engine/names.h"

namespace engine
{

class Drawable;

// The bar of the boxes that wait for a download, with its percentage.
class DownloadProgress : public base::Object
{
public:
    static constexpr Vector2 Size{160, 24};

    DownloadProgress(Drawable& box, Vector2 at);
    void Show(float fraction);

private:
    Ref<Drawable> bar;
    Ref<Drawable> percent;
};

}
