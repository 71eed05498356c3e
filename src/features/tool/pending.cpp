/*
 * Empty bodies for camera, blur, grayscale and effect calls of CCommonTool; calling them returns
 * at once and changes nothing.
 */
#include "features/tool/common_tool.h"
void CCommonTool::GoShakeCamera(int, bool) {}
void CCommonTool::OnSetMainCameraShow(bool) {}
void CCommonTool::OnSetUICameraShow(bool) {}
void CCommonTool::HandleMotionBlur(int) {}
void CCommonTool::HandleGrayscale(int) {}
void CCommonTool::CreateSceneEffect(int, float, float, float) {}
void CCommonTool::CreateUIEffect(const Ref<engine::Transform>&, int, int, int) {}
