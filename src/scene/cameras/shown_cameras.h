// Switch the cameras of the world and of the widgets. Scripts know these under the same names.
#pragma once

// With its controller.
void OnSetMainCameraShow(bool state);
void OnSetUICameraShow(bool state);
