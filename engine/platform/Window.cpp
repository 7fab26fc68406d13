#include "engine/platform/Window.h"

#include <SDL.h>
#include <dlfcn.h>
#include <epoxy/egl.h>
#include <epoxy/gl.h>
#include <pthread.h>

#include <utility>

#include "engine/base/Log.h"

/// Stands before the C library's own. Mesa's software renderer frees a fence as soon as its last thread has counted,
/// though that thread may not have let go of the fence's lock yet: it would then write into memory that's somebody
/// else's. So whoever frees a lock waits for its holder, but not for one that isn't there any more (after a fork).
extern "C" int pthread_mutex_destroy(pthread_mutex_t* mutex) noexcept {
  constexpr int Longest = 1;  // seconds
  timespec end{};
  clock_gettime(CLOCK_MONOTONIC, &end);
  end.tv_sec += Longest;
  if (pthread_mutex_clocklock(mutex, CLOCK_MONOTONIC, &end) == 0) pthread_mutex_unlock(mutex);
  static const auto destroy =
      reinterpret_cast<decltype(&pthread_mutex_destroy)>(dlsym(RTLD_NEXT, "pthread_mutex_destroy"));
  return destroy(mutex);
}

namespace vorlix {
namespace {

/// Draws without any display: on the graphics device where there is one, else by Mesa's software renderer.
void OpenOffScreenDevice() {
  static EGLContext context = EGL_NO_CONTEXT;
  if (context != EGL_NO_CONTEXT) return;
  EGLDisplay display = eglGetPlatformDisplayEXT(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
  if (!eglInitialize(display, nullptr, nullptr) || !eglBindAPI(EGL_OPENGL_API))
    throw std::runtime_error("Off-screen drawing needs Mesa's EGL (package libegl1, libgl1-mesa-dri).");
  const EGLint wanted[] = {EGL_RENDERABLE_TYPE, EGL_OPENGL_BIT, EGL_SURFACE_TYPE, EGL_PBUFFER_BIT, EGL_NONE};
  const EGLint version[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_CONTEXT_MINOR_VERSION, 3, EGL_NONE};
  EGLConfig config = nullptr;
  EGLint count = 0;
  eglChooseConfig(display, wanted, &config, 1, &count);
  context = eglCreateContext(display, count ? config : nullptr, EGL_NO_CONTEXT, version);
  if (context == EGL_NO_CONTEXT || !eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, context))
    throw std::runtime_error("This machine can't draw with OpenGL 3.3, not even off-screen.");
}

/// Smaller than asked for where the screen has no room for that: a title bar out of reach can't be moved or closed.
void FitOnScreen(int& width, int& height) {
  constexpr int TitleBar = 48;
  SDL_Rect room;
  if (SDL_GetDisplayUsableBounds(0, &room) || room.w < 1 || room.h <= TitleBar) return;
  const double share = std::min({1.0, double(room.w) / width, double(room.h - TitleBar) / height});
  width = std::max(int(width * share), 1), height = std::max(int(height * share), 1);
}

struct Screen {
  SDL_Window* window = nullptr;
  SDL_GLContext context = nullptr;
};

Screen& OpenScreen(const Window::Setup& setup) {
  static Screen screen;
  if (screen.window) return screen;
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
  if (SDL_InitSubSystem(SDL_INIT_VIDEO)) throw std::runtime_error(fmt::format("No display: {}", SDL_GetError()));
  const std::string_view driver = SDL_GetCurrentVideoDriver();
  if (driver == "offscreen" || driver == "dummy") {  // SDL's last resort, where nobody would see the window
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    throw std::runtime_error("No display");
  }
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
  SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
  screen.window = SDL_CreateWindow(setup.Title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, setup.Width,
                                   setup.Height, SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
  if (screen.window) screen.context = SDL_GL_CreateContext(screen.window);
  if (!screen.context) {
    const std::string reason = SDL_GetError();
    if (screen.window) SDL_DestroyWindow(screen.window);
    screen.window = nullptr;
    throw std::runtime_error(fmt::format("The window can't be drawn with OpenGL 3.3: {}", reason));
  }
  SDL_StopTextInput();
  return screen;
}

/// Numbers fingers from 1, as long as they touch.
class Fingers {
 public:
  int Number(SDL_FingerID id) {
    auto place = std::find(m_ids.begin(), m_ids.end(), id);
    if (place == m_ids.end()) place = std::find(m_ids.begin(), m_ids.end(), FREE);
    if (place == m_ids.end()) place = m_ids.insert(place, FREE);
    *place = id;
    return int(place - m_ids.begin()) + 1;
  }
  void Lift(int number) { m_ids[size_t(number) - 1] = FREE; }

 private:
  static constexpr SDL_FingerID FREE = -1;
  std::vector<SDL_FingerID> m_ids;
};

}  // namespace

struct Window::Body {
  SDL_Window* window = nullptr;  // none when off-screen
  int width, height;
  unsigned framebuffers[2] = {}, picture = 0, depth = 0;  // the second framebuffer has the depth
  std::vector<InputEvent> injected;
  std::string copied;  // off-screen
  bool isClosed = false, isUncovered = true;
  bool isMinimized = false;  // when off-screen
  Mode mode = Mode::Plain;
  Vec2 pointer{0, 0};
  Fingers fingers;

  /// Off-screen only. The format is the one that Mesa's software renderer is quick with.
  void MakePicture() {
    isUncovered = true;
    if (!picture) glGenTextures(1, &picture), glGenFramebuffers(2, framebuffers), glGenRenderbuffers(1, &depth);
    glBindTexture(GL_TEXTURE_2D, picture);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_BGRA, GL_UNSIGNED_INT_8_8_8_8_REV, nullptr);
    glBindRenderbuffer(GL_RENDERBUFFER, depth);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, width, height);
    for (int withDepth = 0; withDepth < 2; ++withDepth) {
      glBindFramebuffer(GL_FRAMEBUFFER, framebuffers[withDepth]);
      glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, picture, 0);
    }
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, depth);
  }

  Vec2 ToPixels(float x, float y) const {
    int pointsWide = 1, pointsHigh = 1;
    SDL_GetWindowSize(window, &pointsWide, &pointsHigh);
    return {x * float(width) / float(std::max(pointsWide, 1)),
            float(height) - y * float(height) / float(std::max(pointsHigh, 1))};
  }

  void Take(const SDL_Event& event, std::vector<InputEvent>& events);
  void TakeButton(const SDL_MouseButtonEvent& button, std::vector<InputEvent>& events);
  void TakeFinger(const SDL_TouchFingerEvent& finger, std::vector<InputEvent>& events);
};

void Window::Body::TakeButton(const SDL_MouseButtonEvent& button, std::vector<InputEvent>& events) {
  if (button.button != SDL_BUTTON_LEFT) {  // the others press nothing: they're like keys
    const char* key = button.button == SDL_BUTTON_RIGHT    ? "Mouse 1"
                      : button.button == SDL_BUTTON_MIDDLE ? "Mouse 2"
                                                           : nullptr;
    const auto what = button.type == SDL_MOUSEBUTTONDOWN ? InputEvent::KeyDown : InputEvent::KeyUp;
    if (key) events.push_back({.What = what, .Key = key});
    return;
  }
  const auto what = button.type == SDL_MOUSEBUTTONDOWN ? InputEvent::PointerDown : InputEvent::PointerUp;
  pointer = ToPixels(float(button.x), float(button.y));
  events.push_back({.What = what, .Clicks = button.clicks, .Position = pointer});
}

void Window::Body::TakeFinger(const SDL_TouchFingerEvent& finger, std::vector<InputEvent>& events) {
  const int number = fingers.Number(finger.fingerId);
  const auto what = finger.type == SDL_FINGERDOWN ? InputEvent::PointerDown
                    : finger.type == SDL_FINGERUP ? InputEvent::PointerUp
                                                  : InputEvent::PointerMove;
  if (finger.type == SDL_FINGERUP) fingers.Lift(number);
  const Vec2 position{finger.x * float(width), (1 - finger.y) * float(height)};
  events.push_back({.What = what, .Pointer = number, .Position = position});
}

void Window::Body::Take(const SDL_Event& event, std::vector<InputEvent>& events) {
  switch (event.type) {
    case SDL_MOUSEMOTION:
      pointer = ToPixels(float(event.motion.x), float(event.motion.y));
      events.push_back({.What = InputEvent::PointerMove, .Position = pointer});
      break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      TakeButton(event.button, events);
      break;
    case SDL_MOUSEWHEEL: {
      const float sign = event.wheel.direction == SDL_MOUSEWHEEL_FLIPPED ? -1 : 1;
      events.push_back({.What = InputEvent::Wheel,
                        .Position = pointer,
                        .Scroll = {event.wheel.preciseX * sign, event.wheel.preciseY * sign}});
      break;
    }
    case SDL_FINGERDOWN:
    case SDL_FINGERUP:
    case SDL_FINGERMOTION:
      TakeFinger(event.tfinger, events);
      break;
    case SDL_KEYDOWN:
    case SDL_KEYUP: {
      const int modifiers = event.key.keysym.mod;
      const SDL_Keycode key = event.key.keysym.sym == SDLK_KP_ENTER ? SDLK_RETURN : event.key.keysym.sym;
      events.push_back({.What = event.type == SDL_KEYDOWN ? InputEvent::KeyDown : InputEvent::KeyUp,
                        .Key = SDL_GetKeyName(key),
                        .Repeated = event.key.repeat != 0,
                        .Shift = (modifiers & KMOD_SHIFT) != 0,
                        .Control = (modifiers & KMOD_CTRL) != 0,
                        .Alt = (modifiers & KMOD_ALT) != 0});
      break;
    }
    case SDL_TEXTINPUT:
      events.push_back({.What = InputEvent::TextTyped, .Text = event.text.text});
      break;
    case SDL_WINDOWEVENT:
      if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) SDL_GL_GetDrawableSize(window, &width, &height);
      if (event.window.event == SDL_WINDOWEVENT_EXPOSED) isUncovered = true;
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) events.push_back({.What = InputEvent::FocusLost});
      break;
    case SDL_QUIT:
      events.push_back({.What = InputEvent::Quit});
      break;
    default:
      break;
  }
}

Window::Window(const Setup& setup) : m_body(new Body{.width = setup.Width, .height = setup.Height}) {
  static bool isOpen = false, wasOffScreen = false;
  if (isOpen && wasOffScreen != setup.OffScreen)
    throw std::runtime_error("A process draws either on the screen or off it.");
  if (setup.OffScreen) {
    OpenOffScreenDevice();
    m_body->MakePicture();
  } else {
    m_body->window = OpenScreen(setup).window;
    FitOnScreen(m_body->width, m_body->height);
    SDL_SetWindowSize(m_body->window, m_body->width, m_body->height);
    SDL_SetWindowPosition(m_body->window, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED);
    SDL_ShowWindow(m_body->window);
    SDL_GL_GetDrawableSize(m_body->window, &m_body->width, &m_body->height);
    SDL_GL_SetSwapInterval(1);
  }
  isOpen = true, wasOffScreen = setup.OffScreen;
}

Window::~Window() {
  if (m_body->window) {
    SDL_HideWindow(m_body->window);
  } else {
    glDeleteFramebuffers(2, m_body->framebuffers);
    glDeleteRenderbuffers(1, &m_body->depth);
    glDeleteTextures(1, &m_body->picture);
  }
}

bool Window::IsOffScreen() const { return !m_body->window; }
int Window::Width() const { return m_body->width; }
int Window::Height() const { return m_body->height; }

void Window::SetSize(int width, int height) {
  if (width == m_body->width && height == m_body->height) return;
  if (m_body->window) return SDL_SetWindowSize(m_body->window, width, height);  // the event brings the new size
  m_body->width = std::max(width, 1), m_body->height = std::max(height, 1);
  m_body->MakePicture();
}

std::pair<int, int> Window::GetScreenSize() const {
  SDL_Rect area{0, 0, Width(), Height()};
  if (m_body->window) SDL_GetDisplayBounds(std::max(SDL_GetWindowDisplayIndex(m_body->window), 0), &area);
  return {area.w, area.h};
}
void Window::SetMode(Mode mode) {
  auto* window = m_body->window;
  if (!window || std::exchange(m_body->mode, mode) == mode) return;  // whoever has sized it keeps that
  SDL_SetWindowFullscreen(window, mode == Mode::FullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
  if (mode == Mode::FullScreen) return;
  SDL_SetWindowBordered(window, mode == Mode::Plain ? SDL_TRUE : SDL_FALSE);
  const int screen = std::max(SDL_GetWindowDisplayIndex(window), 0);
  SDL_Rect area{};
  if (mode == Mode::Borderless && SDL_GetDisplayBounds(screen, &area) == 0) {
    SDL_SetWindowSize(window, area.w, area.h);
    SDL_SetWindowPosition(window, area.x, area.y);
    return;
  }
  int width = Setup().Width, height = Setup().Height;
  FitOnScreen(width, height);
  SDL_SetWindowSize(window, width, height);
  const int middle = int(SDL_WINDOWPOS_CENTERED_DISPLAY(screen));
  SDL_SetWindowPosition(window, middle, middle);
}
void Window::SetMinimized(bool on) {
  if (m_body->window) return on ? SDL_MinimizeWindow(m_body->window) : SDL_RestoreWindow(m_body->window);
  m_body->isMinimized = on;
}
bool Window::IsMinimized() const {
  return m_body->window ? SDL_GetWindowFlags(m_body->window) & SDL_WINDOW_MINIMIZED : m_body->isMinimized;
}

std::vector<InputEvent> Window::TakeEvents() {
  std::vector<InputEvent> events;
  SDL_Event event;
  while (m_body->window && SDL_PollEvent(&event)) m_body->Take(event, events);
  for (InputEvent& injected : m_body->injected) events.push_back(std::move(injected));
  m_body->injected.clear();
  for (const InputEvent& one : events) m_body->isClosed |= one.What == InputEvent::Quit;
  return events;
}

void Window::Inject(InputEvent event) { m_body->injected.push_back(std::move(event)); }
bool Window::IsClosed() const { return m_body->isClosed; }

void Window::StartTyping(Vec2 place) {
  if (!m_body->window) return;
  int pointsWide = 1, pointsHigh = 1;
  SDL_GetWindowSize(m_body->window, &pointsWide, &pointsHigh);
  const float scale = float(pointsHigh) / float(std::max(m_body->height, 1));
  const SDL_Rect at{int(place.x * scale), int((float(m_body->height) - place.y) * scale), 1, 24};
  SDL_SetTextInputRect(&at);
  SDL_StartTextInput();
}
void Window::StopTyping() {
  if (m_body->window) SDL_StopTextInput();
}

std::string Window::GetCopied() const {
  if (!m_body->window) return m_body->copied;
  char* text = SDL_GetClipboardText();
  std::string copied = text ? text : "";
  SDL_free(text);
  return copied;
}
void Window::Copy(const std::string& text) {
  m_body->window ? void(SDL_SetClipboardText(text.c_str())) : void(m_body->copied = text);
}

bool Window::TakeUncovered() { return std::exchange(m_body->isUncovered, false); }

void Window::Present() { m_body->window ? SDL_GL_SwapWindow(m_body->window) : glFlush(); }

std::string Window::GraphicsDevice() const {
  const auto* name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
  return name ? name : "";
}
unsigned Window::Framebuffer(bool withDepth) const { return m_body->framebuffers[withDepth]; }

}  // namespace vorlix
