/*
 * Opens the backends for a machine without a display. openOffscreen() makes an OpenGL ES 3 context
 * that has no surface, makes it current on the calling thread and hands it to the painter; the GUI
 * is then built on that painter. A failing step of the context's set-up throws with its reason.
 */
#include <EGL/egl.h>
#include <EGL/eglext.h>

#include "engine/backends/backends.h"
#include "engine/backends/freetype_glyphs.h"
#include "engine/backends/gles_painter.h"
#include "engine/backends/imgui_gui.h"
#include "engine/backends/libav_films.h"
#include "engine/backends/sdl_sound.h"

namespace engine {
namespace {

/// A context without window or display: it only draws into targets.
struct OffscreenContext {
    EGLDisplay display = eglGetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
    EGLContext context = EGL_NO_CONTEXT;

    OffscreenContext() {
        const auto must = [](bool done, const char* what) {
            if (!done) throw std::runtime_error(std::string("cannot draw into memory: ") + what);
        };
        must(display != EGL_NO_DISPLAY && eglInitialize(display, nullptr, nullptr), "no driver");
        must(eglBindAPI(EGL_OPENGL_ES_API), "no OpenGL ES");
        const EGLint wanted[] = {EGL_RENDERABLE_TYPE, EGL_OPENGL_ES3_BIT, EGL_SURFACE_TYPE, EGL_PBUFFER_BIT, EGL_NONE};
        EGLConfig config{};
        EGLint found = 0;
        // EGL reports success even when no configuration matches, so the count is checked too.
        must(eglChooseConfig(display, wanted, &config, 1, &found) && found, "no OpenGL ES 3");
        const EGLint version[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_NONE};
        context = eglCreateContext(display, config, EGL_NO_CONTEXT, version);
        must(context != EGL_NO_CONTEXT, "no context");
        // With no surface there is no default framebuffer to draw into.
        must(eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, context), "the context does not start");
    }
    ~OffscreenContext() {
        // A context that is still current would outlive eglDestroyContext(), so it is released
        // first.
        eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
        eglDestroyContext(display, context);
    }
};

}  // namespace

Backends openOffscreen() {
    Backends backends;
    backends.painter = std::make_unique<gles::GlesPainter>(std::make_shared<OffscreenContext>());
    // Needs the painter, which therefore comes first. Backends destroys its members in reverse, so
    // the GUI also goes before it.
    backends.gui = makeGui(*backends.painter);
    backends.glyphs = makeGlyphs();
    backends.sound = makeSound(false);
    backends.films = makeFilms();
    return backends;
}

}  // namespace engine
