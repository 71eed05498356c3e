// OpenGL with all its functions declared.
#pragma once

#define GL_GLEXT_PROTOTYPES
#include <SDL_opengl.h>
