#pragma once

#include "engine/display/assets/graphic_loader_json.h"

namespace engine
{

// Loads scenes: graphics at positions, with their sheet and animations.
class SceneLoader : public GraphicLoader
{
public:
    SceneLoader() : GraphicLoader({false, 1, [](ByteReader&) { return std::vector<base::Bytes>(); }}) { }

protected:
    bool Read(ByteReader& file) override;
};

// The same from JSON, which names the two other files in its folder.
class SceneLoaderJSON : public GraphicLoaderJSON
{
protected:
    bool ReadJSON(const base::Json& scene) override;
};

}
