/*
 * Collects the images of a file in one pass, and in another turns its named entries into graphics
 * that show them.
 */
#pragma once

#include "engine/display/graphic_loader.h"

namespace engine
{

// Loads animations exported as one image per frame.
class CachedClipLoader : public GraphicLoader
{
public:
    CachedClipLoader() : GraphicLoader({false, 1, FindPages}) { }

protected:
    bool Read(ByteReader& file) override;

private:
    static std::vector<base::Bytes> FindPages(ByteReader& file);
    base::Ref<SpriteSequenceDef> ReadCachedMovieClip(ByteReader& clip) const;
};

}
