#pragma once

#include "base/callback.h"
#include "engine/display/assets/byte_reader.h"
#include "engine/display/graphic_def.h"
#include "platform/graphics/picture.h"
#include "platform/graphics/texture_2d.h"

namespace engine
{

enum class GraphicLoadResult : std::uint8_t { Success, NotFound, DataError };

// Loads one file of graphics: a worker unpacks it and decodes its pictures, then the main thread reads the rest, and
// all its graphics join the factory at once. Each kind of file has a class of its own. A loader lives until it is done;
// one whose file is on its way already waits for the other and ends as it does.
class GraphicLoader : public base::Object
{
public:
    base::Callback<void(GraphicLoader&, GraphicLoadResult)> OnComplete;
    std::string GraphicNamePrefix; // before the name of every graphic in the file
    bool AllowScale = true; // its pictures are made smaller where ScaleSpriteTextures is set

    void LoadFromURL(std::string url, std::int32_t version, bool forceDownload = false);
    // Packaged with the program; done when it returns.
    virtual void LoadFromResource(std::string_view resource, bool allowUnload = true);
    void LoadFromBytes(std::string name, std::string bytes, bool allowUnload = true);
    void RetryLoadFromURL();

    const std::string& Name() const { return name; } // the file's
    std::int32_t RetryCount() const { return retryCount; }
    bool HasAnyDefThatMatches(const GraphicDef& definition) const;

    static bool ScaleSpriteTextures; // for machines with little memory

protected:
    // What the worker does. It must not touch the loader.
    struct File {
        std::string data; // unpacked
        std::string packed; // as it was downloaded, if it differs
        std::vector<platform::Picture> pages;
        std::vector<std::pair<int, int>> sizes; // of the pages as they are in the file
        bool sound = false;
    };
    struct Format {
        bool compressed;
        float smallScale; // of pictures on machines with little memory
        std::vector<base::Bytes> (*findPages)(ByteReader& file);
    };
    explicit GraphicLoader(const Format& format) : format(format) { }

    // Reads the whole file anew, after the pictures were decoded; fills graphicDefs. False when something is wrong.
    virtual bool Read(ByteReader& file) = 0;

    GraphicDef& AddGraphic(std::string_view graphicName);
    base::Vector2 PageSize(std::int32_t page) const; // in the file; none for a wrong number
    void AddToGraphicFactory();
    void Finish(GraphicLoadResult result);

    std::string name;
    std::vector<base::Ref<platform::Texture2D>> textures;
    std::vector<std::pair<int, int>> pageSizes;
    std::vector<base::Ref<GraphicDef>> graphicDefs;
    float textureScale = 1; // pixels of the file's pictures for each logical one
    bool allowUnload = true;

private:
    class Arrivals;

    static File Open(std::string bytes, Format format, bool small);
    void Arrived(File file);
    void Opened(File file);
    void KeepDownload(File& file);
    bool HasAllPages() const;
    bool Begin(std::string request);

    Format format;
    std::string requestID;
    std::vector<base::Ref<GraphicLoader>> followers; // that want the same file
    std::int32_t version = 0;
    bool isDownload = false; // not a copy on this machine
    std::int32_t retryCount = 0;
    File arrived; // until its turn comes
};

}
