#pragma once

#include <memory>
#include <string>

#include "engine/base/ordered_map.h"
#include "engine/objects/object.h"

class CAnimatorExtend;
struct CHandleParam;

// Keeps the animation extensions, by name, for the whole run. A script says which ones there are.
class CAnimatorExtendManage : public engine::Referable {
 public:
    // The manager that was made last, as long as it lives; else the run's own.
    static CAnimatorExtendManage& Instance();
    CAnimatorExtendManage();

    // Asks the script for the list, and queues all of it.
    void Startup();
    void Shutdown();

    // Called by the script that lists the extensions.
    void SetFilePath(const std::string& path) { _filePath = path; }
    void AddExtension(const std::string& fileName) { _loadList.Add(fileName, true); }

    // Queues all that are listed.
    void LoadExtension();
    // Loads one and reports it to the creation queue.
    void LoadExtension(const std::string& fileName);
    float GetLoadProgress() const;
    bool IsLoadComplete() const { return _animExtensionList.Count() >= _loadList.Count(); }

    // Null when the extension is not loaded.
    engine::Ref<CAnimatorExtend> GetExtension(const std::string& fileName);
    // Takes the place of an older extension of that name.
    void SetExtension(const std::string& fileName, const engine::Ref<CAnimatorExtend>& extension);

 private:
    void OnLoadExtension(const engine::Ref<engine::Object>& loaded, const std::shared_ptr<CHandleParam>& param);

    engine::OrderedMap<std::string, engine::Ref<CAnimatorExtend>> _animExtensionList;
    engine::OrderedMap<std::string, bool> _loadList;
    std::string _filePath;
};
