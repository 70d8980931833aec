#pragma once

#include "base/callback.h"
#include "engine/display/assets/byte_reader.h"
#include "engine/display/graphic_def.h"
#include "platform/graphics/picture.h"
#include "platform/graphics/texture_2d.h"

namespace engine
{

enum class GraphicLoadResult : std::uint8_t { Success, NotFound, DataError };

// Loads a file of graphics. A worker unpacks it and decodes its images, the main thread reads the rest and adds all
// graphics to the factory at once. Each file format has a derived class. A loader keeps itself alive until it is done.
// Loaders for the same file share one download.
class GraphicLoader : public base::Object
{
public:
    base::Callback<void(GraphicLoader&, GraphicLoadResult)> OnComplete;
    std::string GraphicNamePrefix; // prefix for the names of the file's graphics
    bool AllowScale = true; // whether images may be reduced if ScaleSpriteTextures is set

    void LoadFromURL(std::string url, std::int32_t version, bool forceDownload = false);
    // Loads a packaged file; done when it returns.
    virtual void LoadFromResource(std::string_view resource, bool allowUnload = true);
    void LoadFromBytes(std::string name, std::string bytes, bool allowUnload = true);
    void RetryLoadFromURL();

    const std::string& Name() const { return name; } // the file's
    std::int32_t RetryCount() const { return retryCount; }
    bool HasAnyDefThatMatches(const GraphicDef& definition) const;

    static inline base::Callback<void(std::string_view message)> ErrorCallback; // the first file that can't be read
    static bool ScaleSpriteTextures; // reduces textures on machines with little memory

protected:
    // The worker's part. It must not access the loader.
    struct File {
        std::string data; // unpacked contents
        std::string packed; // downloaded contents, if different
        std::vector<platform::Picture> pages;
        std::vector<std::pair<int, int>> sizes; // original sizes of the pages
        bool small = false; // pages were reduced
        bool sound = false;
    };
    struct Format {
        bool compressed;
        float smallScale; // scale of images on machines with little memory
        std::vector<base::Bytes> (*findPages)(ByteReader& file);
        int keptWidth = 0; // images that aren't wider always keep their size
    };
    explicit GraphicLoader(const Format& format) : format(format) { }

    // Reads the whole file after its images were decoded, and fills graphicDefs. Returns false if the file is invalid.
    virtual bool Read(ByteReader& file) = 0;

    GraphicDef& AddGraphic(std::string_view graphicName);
    base::Vector2 PageSize(std::int32_t page) const; // as stored in the file; nothing for invalid numbers
    void AddToGraphicFactory();
    void Finish(GraphicLoadResult result);

    std::string name;
    std::vector<base::Ref<platform::Texture2D>> textures;
    std::vector<std::pair<int, int>> pageSizes;
    std::vector<base::Ref<GraphicDef>> graphicDefs;
    float textureScale = 1; // pixels of the images per logical pixel
    bool allowUnload = true;

private:
    class Arrivals;

    static File Open(std::string bytes, Format format, bool small);
    static std::optional<std::string> ReadResource(std::string_view resource);
    void Arrived(File file);
    void Opened(File file);
    void KeepDownload(File& file);
    bool HasAllPages() const;
    bool Begin(std::string request);

    Format format;
    std::string requestID;
    std::vector<base::Ref<GraphicLoader>> followers; // other loaders for the same file
    std::int32_t version = 0;
    bool isDownload = false; // downloaded, not from the local cache
    bool isPackaged = false;
    std::int32_t retryCount = 0;
    File arrived; // kept until it can be processed
};

}
