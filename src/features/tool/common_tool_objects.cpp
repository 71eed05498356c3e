#include "core/logger.h"
#include "engine/objects/app.h"
#include "engine/objects/scene_object.h"
#include "features/tool/common_tool.h"

void CCommonTool::SetLayer(const engine::Ref<engine::SceneObject>& obj, const std::string& layerName) {
    if (!obj) return Logger::LogError("function name:::SetLayer::obj is null");
    int layer = engine::App::Get().LayerNumber(layerName);
    if (layer < 0)
        return Logger::LogError("function name:::SetLayer::this layer name::::" + layerName + "does not exist");
    obj->SetLayerOfAll(layer);
}
